package app.pevanto.files;

import java.io.File;
import java.io.IOException;
import org.json.JSONArray;
import org.json.JSONException;
import org.json.JSONObject;

/** What the widget and the floating pet show while the page isn't there. It outlives the app's process. */
public final class Shown {

    public final File picture;
    private final File file;
    private JSONObject state;

    public Shown(File folder) {
        picture = new File(folder, "pet.png");
        file = new File(folder, "pet.json");
        try {
            state = new JSONObject(SafeFile.read(file));
        } catch (IOException | JSONException e) {
            state = new JSONObject();
        }
    }

    public void setSummary(JSONObject summary, boolean radarOn) {
        set("radar", radarOn, "resumo", summary);
    }

    /** Until the page counts anew. */
    public synchronized void addWaiting(int more) {
        try {
            JSONObject summary = state.optJSONObject("resumo");
            set("resumo", (summary == null ? new JSONObject() : summary).put("entrada", waiting() + more));
        } catch (JSONException e) {
            throw new IllegalArgumentException(e);
        }
    }

    public void setFloating(boolean on) {
        set("some_ate", 0, "bolha", on);
    }

    public void hideUntil(long time) {
        set("some_ate", time);
    }

    public void setPlace(int x, int y) {
        set("x", x, "y", y);
    }

    public synchronized boolean isFloating() {
        return state.optBoolean("bolha");
    }

    public synchronized boolean isHidden(long now) {
        return now < state.optLong("some_ate");
    }

    public synchronized boolean radarOn() {
        return state.optBoolean("radar");
    }

    public synchronized int x() {
        return state.optInt("x");
    }

    public synchronized int y() {
        return state.optInt("y", 400);
    }

    public int open() {
        return number("abertas");
    }

    /** What waits for the person's decision. */
    public int waiting() {
        return number("entrada");
    }

    /** The open tasks, one a line. */
    public synchronized String tasks() {
        JSONObject summary = state.optJSONObject("resumo");
        JSONArray texts = summary == null ? null : summary.optJSONArray("textos");
        StringBuilder lines = new StringBuilder();
        for (int i = 0; texts != null && i < texts.length(); i++) lines.append(i == 0 ? "" : "\n").append(texts.optString(i));
        return lines.toString();
    }

    private synchronized int number(String name) {
        JSONObject summary = state.optJSONObject("resumo");
        return summary == null ? 0 : summary.optInt(name);
    }

    /** Names with their values, saved at once. */
    private synchronized void set(Object... values) {
        try {
            for (int i = 0; i < values.length; i += 2) state.put((String) values[i], values[i + 1]);
            SafeFile.write(file, state.toString());
        } catch (IOException e) {
            // the page sends it again with the next change
        } catch (JSONException e) {
            throw new IllegalArgumentException(e);
        }
    }
}
