package app.pevanto.files;

import static org.junit.Assert.assertEquals;

import java.io.File;
import java.io.IOException;
import java.time.LocalDate;
import java.util.List;
import org.json.JSONArray;
import org.json.JSONException;
import org.json.JSONObject;
import org.junit.Rule;
import org.junit.Test;
import org.junit.rules.TemporaryFolder;

/** What this side keeps for the page until the page takes it. */
public class HandOverTest {

    @Rule
    public final TemporaryFolder folder = new TemporaryFolder();

    @Test
    public void aPromiseStaysUntilItIsConfirmed() throws IOException, JSONException {
        File file = new File(folder.getRoot(), "promessas.json");
        PromiseStore promises = new PromiseStore(file);
        promises.add(new JSONObject().put("tarefa", "Mandar o relatório"));
        promises.add(new JSONObject().put("tarefa", "Ligar pra Gilda"));
        String first = promises.all().getJSONObject(0).getString("id");
        assertEquals(2, new PromiseStore(file).all().length()); // handed over, and still there after a restart

        promises.confirm(List.of(first, "unknown"));
        JSONArray rest = new PromiseStore(file).all();
        assertEquals(1, rest.length());
        assertEquals("Ligar pra Gilda", rest.getJSONObject(0).getString("tarefa"));
    }

    @Test
    public void whatIsFoundWithoutAPageIsCountedUntilThePageCountsAnew() throws JSONException {
        Shown shown = new Shown(folder.getRoot());
        shown.addWaiting(2);
        assertEquals(2, shown.waiting());
        shown.setSummary(new JSONObject().put("abertas", 3).put("entrada", 1), true);
        shown.addWaiting(1);
        Shown again = new Shown(folder.getRoot());
        assertEquals("3 2", again.open() + " " + again.waiting());
    }

    @Test
    public void aDamagedFileIsSetAsideAndTheRadarGoesOn() throws IOException, JSONException {
        File file = new File(folder.getRoot(), "promessas.json");
        SafeFile.write(file, "[{\"tarefa\":");
        PromiseStore promises = new PromiseStore(file);
        promises.add(new JSONObject().put("tarefa", "Ligar pra Gilda"));
        assertEquals(1, promises.all().length());
        assertEquals("[{\"tarefa\":", SafeFile.read(new File(file.getPath() + ".ruim")));
    }

    @Test
    public void eachCountIsHandedOverOnceOnTheDayThatItHappened() throws IOException, JSONException {
        File file = new File(folder.getRoot(), "contagens.json");
        Counts counts = new Counts(file);
        counts.add("bubble_tapped", LocalDate.of(2026, 12, 22));
        counts.add("bubble_tapped", LocalDate.of(2026, 12, 23));
        counts.add("bubble_tapped", LocalDate.of(2026, 12, 23));
        JSONObject days = new Counts(file).take();
        assertEquals(1, days.getJSONObject("2026-12-22").getInt("bubble_tapped"));
        assertEquals(2, days.getJSONObject("2026-12-23").getInt("bubble_tapped"));
        assertEquals(0, counts.take().length());
    }
}
