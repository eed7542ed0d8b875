package app.pevanto.focus;

import java.util.ArrayDeque;
import java.util.Deque;
import java.util.HashMap;
import java.util.Map;

/**
 * Adds up how long somebody is busy in the marked apps. A video that plays untouched doesn't count, and going from one marked
 * app to another begins nothing anew.
 */
public final class DriftDetector {

    private static final long SECOND = 1000;
    private static final long MINUTE = 60 * SECOND;
    private static final long HOUR = 60 * MINUTE;
    private static final long LONGEST_STILL = 30 * SECOND; // between two touches of somebody who is busy
    private static final long ASK_AGAIN = 30 * SECOND;

    private static final class Busy {

        final long at;
        final long ms;

        Busy(long at, long ms) {
            this.at = at;
            this.ms = ms;
        }
    }

    private final Deque<Busy> busy = new ArrayDeque<>();
    private final Map<String, Long> quietUntil = new HashMap<>();
    private long touchedAt;
    private long snoozedUntil;
    private long askAt;

    /** The marked app in front was touched. True: it is time to ask whether that was meant. */
    public boolean touched(String site, int minutes, long now) {
        long still = touchedAt == 0 ? 0 : Math.min(now - touchedAt, LONGEST_STILL);
        touchedAt = now;
        if (now < snoozedUntil || now < quietUntil.getOrDefault(site, 0L)) return false;
        busy.add(new Busy(now, still));
        long from = now - Math.max(HOUR, 2 * minutes * MINUTE);
        while (busy.getFirst().at <= from) busy.removeFirst();
        return now >= askAt && activeMs() >= minutes * MINUTE;
    }

    /** Another app came to the front. */
    public void left() {
        touchedAt = 0;
    }

    public long activeMs() {
        return busy
            .stream()
            .mapToLong(one -> one.ms)
            .sum();
    }

    /** It couldn't be asked just now. */
    public void notNow(long now) {
        askAt = now + ASK_AGAIN;
    }

    /** It was asked. */
    public void startOver() {
        busy.clear();
        askAt = 0;
    }

    public void answered(String site, String decision, long now) {
        if (decision.equals("work")) quietUntil.put(site, now + 2 * HOUR);
        if (decision.equals("break")) snoozedUntil = now + 30 * MINUTE;
        if (decision.equals("return")) snoozedUntil = now + HOUR;
        startOver();
    }
}
