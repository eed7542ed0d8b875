package app.pevanto.pet;

import android.accessibilityservice.AccessibilityService;
import android.content.Context;
import android.content.Intent;
import android.content.res.Resources;
import android.graphics.Bitmap;
import android.graphics.PixelFormat;
import android.os.Handler;
import android.os.Looper;
import android.view.Gravity;
import android.view.LayoutInflater;
import android.view.View;
import android.view.WindowManager;
import android.widget.ImageView;
import android.widget.TextView;
import app.pevanto.R;
import app.pevanto.files.Kept;
import java.util.function.BooleanSupplier;
import java.util.function.Consumer;
import org.json.JSONObject;

/** The pet above the other apps. It steps aside while somebody types, and comes by itself only to ask about a distraction. */
public final class FloatingPet implements PetTouch.Pet {

    private static final long HIDDEN_MS = 60 * 60_000;
    private static final long QUESTION_MS = 20_000;

    private final Context context;
    private final Kept kept;
    private final BooleanSupplier isAtHome; // the app itself is on the screen, where the page draws the pet
    private final Consumer<JSONObject> onQuestion; // the person wants to answer it
    private final WindowManager windows;
    private final Handler main = new Handler(Looper.getMainLooper());
    private final WindowManager.LayoutParams place = new WindowManager.LayoutParams(
        WindowManager.LayoutParams.WRAP_CONTENT,
        WindowManager.LayoutParams.WRAP_CONTENT,
        WindowManager.LayoutParams.TYPE_ACCESSIBILITY_OVERLAY,
        WindowManager.LayoutParams.FLAG_NOT_FOCUSABLE,
        PixelFormat.TRANSLUCENT
    );
    private final Runnable unanswered = this::ignored;
    private View pet; // null while it isn't on the screen
    private JSONObject question;
    private boolean isTyping;
    private boolean isOver;

    public FloatingPet(AccessibilityService service, Kept kept, BooleanSupplier isAtHome, Consumer<JSONObject> onQuestion) {
        context = service;
        this.kept = kept;
        this.isAtHome = isAtHome;
        this.onQuestion = onQuestion;
        windows = (WindowManager) service.getSystemService(Context.WINDOW_SERVICE);
        place.gravity = Gravity.TOP | Gravity.START;
        place.x = kept.shown.x();
        place.y = kept.shown.y();
    }

    public void setTyping(boolean typing) {
        if (typing == isTyping) return;
        isTyping = typing;
        refresh();
    }

    /** "YouTube · 30 min": a press opens the app, which asks the rest. */
    public void ask(JSONObject asked) {
        endQuestion();
        question = asked;
        main.postDelayed(unanswered, QUESTION_MS);
        refresh();
    }

    /** On any thread. */
    public void refresh() {
        main.post(() -> {
            if (isOver) return;
            boolean isWanted = question != null || (kept.shown.isFloating() && !kept.shown.isHidden(System.currentTimeMillis()));
            if (!isWanted || isTyping || isAtHome.getAsBoolean() || !kept.choices.agreed()) remove();
            else show();
        });
    }

    /** The service ends, and nothing can be shown without it. */
    public void end() {
        isOver = true;
        main.removeCallbacksAndMessages(null);
        remove();
    }

    private void remove() {
        if (pet != null) windows.removeView(pet);
        pet = null;
    }

    @Override
    public void pressed() {
        kept.counts.add("bubble_tapped");
        if (question != null) onQuestion.accept(question);
        endQuestion();
        context.startActivity(Opening.at(context, "hoje"));
    }

    @Override
    public void moved(int x, int y) {
        place.x = x;
        place.y = y;
        if (pet != null) windows.updateViewLayout(pet, place);
    }

    @Override
    public void dropped() {
        kept.counts.add("bubble_moved");
        kept.shown.setPlace(place.x, place.y);
    }

    @Override
    public void held() {
        kept.counts.add("bubble_hidden");
        kept.shown.hideUntil(System.currentTimeMillis() + HIDDEN_MS);
        main.postDelayed(this::refresh, HIDDEN_MS);
        endQuestion();
        refresh();
    }

    private void ignored() {
        kept.counts.add("focus_ignored");
        endQuestion();
        refresh();
    }

    private void endQuestion() {
        main.removeCallbacks(unanswered);
        question = null;
    }

    private void show() {
        if (pet == null) {
            pet = LayoutInflater.from(context).inflate(R.layout.floating_pet, null);
            pet.setOnTouchListener(new PetTouch(this, place));
            windows.addView(pet, place);
        }
        Bitmap picture = PetPicture.read(kept.shown.picture);
        if (picture != null) ((ImageView) pet.findViewById(R.id.pet)).setImageBitmap(picture);
        int waiting = kept.shown.waiting();
        write(R.id.waiting, waiting == 0 ? "" : String.valueOf(waiting));
        Resources texts = Texts.in(context).getResources();
        write(
            R.id.question,
            question == null ? "" : texts.getString(R.string.was_it_meant, question.optString("label"), question.optInt("minutes"))
        );
    }

    private void write(int part, String text) {
        TextView view = pet.findViewById(part);
        view.setText(text);
        view.setVisibility(text.isEmpty() ? View.GONE : View.VISIBLE);
    }
}
