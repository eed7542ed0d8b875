package app.pevanto.files;

import java.io.File;
import java.io.IOException;
import java.util.LinkedHashSet;
import java.util.Set;
import org.json.JSONArray;
import org.json.JSONException;
import org.json.JSONObject;

/** What the person chose, in the settings file that the page writes. Without that file nothing was agreed to. */
public final class Choices {

    private static final String[] USUAL_SITES = { "youtube", "instagram", "tiktok", "reddit", "x", "facebook" };
    private static final int USUAL_MINUTES = 30;

    private final File file;
    private JSONObject settings; // null: not read since the page wrote it

    public Choices(File file) {
        this.file = file;
    }

    /** The page wrote a file. */
    public synchronized void readAgain() {
        settings = null;
    }

    /** To what the Accessibility service may see. */
    public boolean agreed() {
        return settings().optLong("acessibilidade_aceita_em") > 0;
    }

    public boolean isEnglish() {
        return settings().optString("language").equals("en");
    }

    /** The model reads Portuguese: in English the radar waits to be asked for. */
    public boolean radarOn() {
        Object consent = settings().opt("radar_consent");
        return Boolean.TRUE.equals(consent) || (!Boolean.FALSE.equals(consent) && !isEnglish());
    }

    public boolean focusOn() {
        return !Boolean.FALSE.equals(settings().opt("focus_guard_consent"));
    }

    /** Nobody chose yet: the usual ones; an empty list stays empty. */
    public Set<String> focusSites() {
        JSONArray chosen = settings().optJSONArray("focus_guard_sites");
        Set<String> sites = new LinkedHashSet<>();
        if (chosen == null) sites.addAll(Set.of(USUAL_SITES));
        else for (int i = 0; i < chosen.length(); i++) sites.add(chosen.optString(i));
        return sites;
    }

    public int focusMinutes() {
        int minutes = settings().optInt("focus_guard_minutes", USUAL_MINUTES);
        return minutes == 10 || minutes == 20 || minutes == 45 ? minutes : USUAL_MINUTES;
    }

    /** Whether the warning may come at this hour; it may at any while no hours are set. */
    public boolean focusAt(int hour) {
        double start = settings().optDouble("focus_guard_start_hour");
        double end = settings().optDouble("focus_guard_end_hour");
        if (Double.isNaN(start) || Double.isNaN(end) || start == end) return true;
        return start < end ? hour >= start && hour < end : hour >= start || hour < end;
    }

    private synchronized JSONObject settings() {
        if (settings == null) {
            try {
                settings = new JSONObject(SafeFile.read(file));
            } catch (IOException | JSONException e) {
                settings = new JSONObject();
            }
        }
        return settings;
    }
}
