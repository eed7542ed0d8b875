package app.pevanto.focus;

import app.pevanto.files.Choices;
import app.pevanto.files.Counts;
import java.time.Instant;
import java.time.ZoneId;
import java.util.function.IntSupplier;
import org.json.JSONException;
import org.json.JSONObject;

/** Asks "was that meant?" when it may, and takes the person's answer. It knows which app is in front and nothing of its screen. */
public final class FocusWatch {

    private static final long BETWEEN_WARNINGS = 45 * 60_000;

    private final Choices choices;
    private final Counts counts;
    private final IntSupplier openTasks;
    private final DriftDetector detector = new DriftDetector();
    private String asked = ""; // the site of the last question
    private long askedAt = -BETWEEN_WARNINGS;
    private boolean inSession;

    public FocusWatch(Choices choices, Counts counts, IntSupplier openTasks) {
        this.choices = choices;
        this.counts = counts;
        this.openTasks = openTasks;
    }

    public synchronized void cameToFront(String app) {
        if (Sites.of(app).isEmpty()) detector.left();
    }

    /** Answers the question for the page, or null. */
    public synchronized JSONObject touched(String app, long now) throws JSONException {
        String site = Sites.of(app);
        if (site.isEmpty() || !choices.focusOn() || !choices.focusSites().contains(site)) return null;
        if (!detector.touched(site, choices.focusMinutes(), now)) return null;
        if (!mayAsk(now)) {
            detector.notNow(now);
            return null;
        }
        long minutes = Math.max(1, Math.round(detector.activeMs() / 60_000.0));
        detector.startOver();
        asked = site;
        askedAt = now;
        counts.add("focus_warned");
        return new JSONObject()
            .put("kind", "focus-drift")
            .put("site", site)
            .put("label", Sites.label(site))
            .put("minutes", minutes)
            .put("open", openTasks.getAsInt());
    }

    public synchronized void answered(String decision, long now) {
        detector.answered(asked, decision, now);
    }

    /** A focus block runs in the page. */
    public synchronized void setSession(boolean active) {
        inSession = active;
    }

    private boolean mayAsk(long now) {
        int hour = Instant.ofEpochMilli(now).atZone(ZoneId.systemDefault()).getHour();
        return !inSession && choices.focusAt(hour) && now - askedAt >= BETWEEN_WARNINGS && openTasks.getAsInt() > 0;
    }
}
