package app.pevanto.radar;

import android.content.Context;
import android.content.pm.PackageManager;
import android.os.Handler;
import android.os.Looper;
import android.view.accessibility.AccessibilityEvent;
import android.view.accessibility.AccessibilityNodeInfo;
import app.pevanto.files.Kept;
import java.util.function.Supplier;
import org.json.JSONException;

/** Follows what is typed in the known chat and mail apps, and has it read once it was sent. */
public final class Radar {
    private static final int FEWEST_LETTERS = 4; // "ok" promises nothing
    private static final long[] LOOK_AFTER_MS = { 150, 500, 1200, 3000 }; // a slow phone draws a sent message late

    private final Context context;
    private final Supplier<AccessibilityNodeInfo> screen;
    private final Handler main = new Handler(Looper.getMainLooper());
    private final MailDraft mail = new MailDraft();
    private final Reading reading;

    public Radar(Context context, Supplier<AccessibilityNodeInfo> screen, Runnable onPromise) {
        this.context = context;
        this.screen = screen;
        RadarPage page = new RadarPage(context);
        Kept kept = Kept.of(context);
        reading = new Reading(page, kept.promises, kept.counts, onPromise);
        page.answerTo(reading);
    }

    public void typed(String app, AccessibilityEvent event) {
        if (event.isPassword() || !(ChatApps.isChat(app) || ChatApps.isMail(app))) return;
        AccessibilityNodeInfo box = event.getSource();
        if (box == null || box.isPassword()) return;
        SeenNode seen = new SeenNode(box);
        String hint = SeenNode.textOf(box.getHintText());
        if (ChatApps.isMail(app)) {
            mail.typed(seen.id(), hint, seen.text());
            return;
        }
        if (!MessageBox.is(seen.id(), hint)) return;
        String before = SeenNode.textOf(event.getBeforeText());
        if (event.getAddedCount() > 0 || event.getRemovedCount() < before.length()) return;
        if (before.codePoints().filter(Character::isLetter).count() >= FEWEST_LETTERS) look(app, before.trim(), 0);
    }

    public void pressed(String app, AccessibilityEvent event) {
        if (!ChatApps.isMail(app)) return;
        AccessibilityNodeInfo control = event.getSource();
        String label = SeenNode.textOf(event.getContentDescription());
        if (label.isEmpty() && !event.getText().isEmpty()) label = SeenNode.textOf(event.getText().get(0));
        if (label.isEmpty() && control != null) label = SeenNode.textOf(control.getViewIdResourceName());
        String message = mail.pressed(label);
        if (!message.isEmpty()) read(app, new Sent(message, ""));
    }

    public void end() {
        main.removeCallbacksAndMessages(null);
        mail.forget();
        reading.end();
    }

    /** The box emptied at once: the message was sent when it now stands in the conversation. */
    private void look(String app, String message, int time) {
        if (time == LOOK_AFTER_MS.length) return;
        main.postDelayed(() -> {
            AccessibilityNodeInfo root = screen.get();
            if (root == null || !app.equals(SeenNode.textOf(root.getPackageName()))) return;
            Sent sent = ChatScreen.find(new SeenNode(root), message);
            if (sent == null) look(app, message, time + 1);
            else read(app, sent);
        }, LOOK_AFTER_MS[time]);
    }

    private void read(String app, Sent sent) {
        try {
            reading.read(sent, app, labelOf(app), System.currentTimeMillis());
        } catch (JSONException e) {
            throw new IllegalStateException(e);
        }
    }

    private String labelOf(String app) {
        PackageManager apps = context.getPackageManager();
        try {
            return apps.getApplicationLabel(apps.getApplicationInfo(app, 0)).toString();
        } catch (PackageManager.NameNotFoundException e) {
            return app;
        }
    }
}
