package app.pevanto.files;

import java.io.File;
import java.io.IOException;
import java.time.LocalDate;
import java.util.concurrent.ExecutorService;
import java.util.concurrent.Executors;
import org.json.JSONException;
import org.json.JSONObject;

/** What this side counts, by day, until the page takes it over. Each count is handed over once. */
public final class Counts {

    private final ExecutorService disk = Executors.newSingleThreadExecutor();
    private final File file;

    public Counts(File file) {
        this.file = file;
    }

    /** Returns at once: it is asked for while somebody types. */
    public void add(String name) {
        LocalDate today = LocalDate.now();
        disk.execute(() -> add(name, today));
    }

    synchronized void add(String name, LocalDate day) {
        try {
            JSONObject days = read();
            JSONObject counts = days.optJSONObject(day.toString());
            if (counts == null) counts = new JSONObject();
            days.put(day.toString(), counts.put(name, counts.optInt(name) + 1));
            SafeFile.write(file, days.toString());
        } catch (IOException | JSONException e) {
            // a number less: nothing that the person would miss
        }
    }

    /** Forgotten here before they are told: a count may be lost, never doubled. */
    public synchronized JSONObject take() throws IOException {
        JSONObject days = read();
        if (days.length() > 0) SafeFile.delete(file);
        return days;
    }

    private JSONObject read() {
        try {
            return new JSONObject(SafeFile.read(file));
        } catch (IOException | JSONException e) {
            return new JSONObject();
        }
    }
}
