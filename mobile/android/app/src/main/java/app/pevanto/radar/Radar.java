package app.pevanto.radar;

import android.content.Context;
import android.os.Handler;
import android.os.Looper;
import android.view.accessibility.AccessibilityEvent;
import android.view.accessibility.AccessibilityNodeInfo;
import app.pevanto.files.Kept;
import java.util.function.IntConsumer;
import java.util.function.Supplier;
import org.json.JSONException;

/** Follows what is typed in the known chat and mail apps, and has it read once it was sent. */
public final class Radar {

    private static final long[] SHOWN_AFTER_MS = { 150, 500, 1200, 3000 }; // a slow phone draws a sent message late
    private static final long LOOK_AGAIN_MS = 400; // some apps empty their box without a word
    private static final long FORGOTTEN_MS = 10 * 60_000;

    private final Supplier<AccessibilityNodeInfo> screen;
    private final Handler main = new Handler(Looper.getMainLooper());
    private final MailDraft mail = new MailDraft();
    private final Reading reading;
    private final Runnable lookAgain = this::lookAgain;
    private ChatDraft chat = new ChatDraft();
    private String chatApp = "";
    private AccessibilityNodeInfo chatBox;
    private long typedAt;

    /** `screen` gives what is in front, or null. */
    public Radar(Context context, Supplier<AccessibilityNodeInfo> screen, IntConsumer onPromise) {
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
        } else if (MessageBox.is(seen.id(), hint)) {
            if (!app.equals(chatApp)) chat = new ChatDraft();
            chatApp = app;
            chatBox = box;
            typedAt = System.currentTimeMillis();
            follow();
        }
    }

    /** A press sends a mail. */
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
        reading.end();
    }

    private void follow() {
        String text = new SeenNode(chatBox).text();
        boolean isHint = chatBox.isShowingHintText() || text.equals(SeenNode.textOf(chatBox.getHintText()));
        String left = chat.changed(isHint ? "" : text);
        if (!left.isEmpty()) find(chatApp, left, 0);
        main.removeCallbacks(lookAgain);
        if (!chat.isEmpty() && System.currentTimeMillis() - typedAt < FORGOTTEN_MS) main.postDelayed(lookAgain, LOOK_AGAIN_MS);
    }

    private void lookAgain() {
        if (chatBox.refresh()) follow(); // else the chat is closed
    }

    /** What left the box was sent when it now stands in the conversation. */
    private void find(String app, String message, int time) {
        if (time == SHOWN_AFTER_MS.length) return;
        main.postDelayed(() -> {
            AccessibilityNodeInfo root = screen.get(); // null or another's while a menu or a notification lies over the chat
            boolean isChat = root != null && app.equals(SeenNode.textOf(root.getPackageName()));
            Sent sent = isChat ? ChatScreen.find(new SeenNode(root), message) : null;
            if (sent == null) find(app, message, time + 1);
            else read(app, sent);
        }, SHOWN_AFTER_MS[time]);
    }

    private void read(String app, Sent sent) {
        try {
            reading.read(sent, app, ChatApps.label(app), System.currentTimeMillis());
        } catch (JSONException e) {
            throw new IllegalStateException(e);
        }
    }
}
