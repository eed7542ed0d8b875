package app.pevanto;

import android.accessibilityservice.AccessibilityService;
import android.provider.Settings;
import android.view.accessibility.AccessibilityEvent;
import android.view.accessibility.AccessibilityWindowInfo;
import app.pevanto.files.Kept;
import app.pevanto.focus.FocusWatch;
import app.pevanto.pet.FloatingPet;
import app.pevanto.pet.PetWidget;
import app.pevanto.radar.Radar;
import org.json.JSONException;
import org.json.JSONObject;

/**
 * Android's Accessibility service. It does nothing before the person agreed to what it sees: of the chat and mail apps the
 * message that is sent, of any other app only that it is in front and is being touched.
 */
public class SeeingService extends AccessibilityService {

    private static volatile SeeingService running; // the page's calls come on a thread of their own

    private Kept kept;
    private Radar radar;
    private FocusWatch focus;
    private FloatingPet pet;

    /** Null while it is off in Android. */
    static SeeingService running() {
        return running;
    }

    @Override
    protected void onServiceConnected() {
        kept = Kept.of(this);
        radar = new Radar(this, this::getRootInActiveWindow, this::found);
        focus = new FocusWatch(kept.choices, kept.counts, kept.shown::open);
        pet = new FloatingPet(this, kept, MainActivity::isOnScreen, question -> PevantoPlugin.tell("foco", question));
        running = this;
        kept.counts.add("a11y_connected");
        pet.refresh();
        PetWidget.refresh(this);
    }

    @Override
    public void onAccessibilityEvent(AccessibilityEvent event) {
        if (running == null || !kept.choices.agreed()) return;
        String app = String.valueOf(event.getPackageName());
        boolean radarOn = kept.choices.radarOn();
        switch (event.getEventType()) {
            case AccessibilityEvent.TYPE_WINDOW_STATE_CHANGED:
                cameToFront(app);
                return;
            case AccessibilityEvent.TYPE_WINDOWS_CHANGED:
                pet.setTyping(keyboardShows());
                return;
            case AccessibilityEvent.TYPE_VIEW_TEXT_CHANGED:
                if (radarOn) radar.typed(app, event);
                break;
            case AccessibilityEvent.TYPE_VIEW_CLICKED:
                if (radarOn) radar.pressed(app, event);
                break;
            default:
        }
        askWhetherMeant(app);
    }

    @Override
    public void onInterrupt() {}

    @Override
    public void onDestroy() {
        running = null;
        if (radar != null) {
            radar.end();
            pet.end();
            PetWidget.refresh(this);
        }
        super.onDestroy();
    }

    /** On any thread. */
    static void refreshPet() {
        SeeingService service = running;
        if (service != null) service.pet.refresh();
    }

    void answerFocus(String decision) {
        focus.answered(decision, System.currentTimeMillis());
    }

    void setFocusSession(boolean active) {
        focus.setSession(active);
    }

    /** While no page is there to count what waits, the pet does. */
    private void found(int tasks) {
        if (PevantoPlugin.tell("promessas", null)) return;
        kept.shown.addWaiting(tasks);
        pet.refresh();
        PetWidget.refresh(this);
    }

    /** Notifications, keyboards and our own pet lie over an app, which stays in front. */
    private void cameToFront(String app) {
        String keyboard = Settings.Secure.getString(getContentResolver(), Settings.Secure.DEFAULT_INPUT_METHOD);
        boolean isKeyboard = String.valueOf(keyboard).startsWith(app + "/");
        if (!isKeyboard && !app.equals("com.android.systemui") && !app.equals(getPackageName())) focus.cameToFront(app);
    }

    private boolean keyboardShows() {
        for (AccessibilityWindowInfo window : getWindows()) {
            if (window.getType() == AccessibilityWindowInfo.TYPE_INPUT_METHOD) return true;
        }
        return false;
    }

    private void askWhetherMeant(String app) {
        try {
            JSONObject question = focus.touched(app, System.currentTimeMillis());
            if (question != null) pet.ask(question);
        } catch (JSONException e) {
            throw new IllegalStateException(e);
        }
    }
}
