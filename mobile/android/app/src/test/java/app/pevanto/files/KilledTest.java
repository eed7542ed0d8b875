package app.pevanto.files;

import static org.junit.Assert.assertEquals;
import static org.junit.Assert.assertTrue;

import java.io.BufferedReader;
import java.io.File;
import java.io.InputStreamReader;
import java.time.LocalDate;
import java.util.List;
import org.json.JSONArray;
import org.json.JSONObject;
import org.junit.Rule;
import org.junit.Test;
import org.junit.rules.TemporaryFolder;

/** Android may end the app at any moment: here a process that saves without a pause is killed after each of its writes. */
public class KilledTest {

    private static final LocalDate DAY = LocalDate.of(2026, 12, 23);
    private static final String LONG = "renovar o seguro · ".repeat(3000); // several pages on the disk

    @Rule
    public final TemporaryFolder folder = new TemporaryFolder();

    public static void main(String[] args) throws Exception {
        DataFolder data = new DataFolder(new File(args[0], "data"));
        PromiseStore promises = new PromiseStore(new File(args[0], "promessas.json"));
        Counts counts = new Counts(new File(args[0], "contagens.json"));
        for (int n = 1; ; n++) {
            data.write("/data/brivane.json", n + "\n" + LONG + "\n" + n);
            System.out.println(n);
            promises.add(new JSONObject().put("tarefa", "Tarefa " + n));
            System.out.println(n);
            counts.add("bubble_tapped", DAY);
            System.out.println(n);
        }
    }

    @Test
    public void whatWasSavedIsThereAfterEachWriteAndWhole() throws Exception {
        for (int write = 1; write <= 6; write++) {
            File root = folder.newFolder();
            assertTrue(new File(root, "data").mkdir());
            killAfter(write, root);

            List<String> text = List.of(new DataFolder(new File(root, "data")).read().texts.get("/data/brivane.json").split("\n"));
            assertEquals(List.of(text.get(0), LONG, text.get(0)), text);
            assertTrue(Integer.parseInt(text.get(0)) >= (write + 2) / 3);

            JSONArray kept = new PromiseStore(new File(root, "promessas.json")).all();
            assertTrue(kept.length() >= (write + 1) / 3);
            for (int i = 0; i < kept.length(); i++) assertEquals("Tarefa " + (i + 1), kept.getJSONObject(i).getString("tarefa"));

            JSONObject counted = new Counts(new File(root, "contagens.json")).take().optJSONObject(DAY.toString());
            assertTrue((counted == null ? 0 : counted.getInt("bubble_tapped")) >= write / 3);
        }
    }

    private static void killAfter(int writes, File root) throws Exception {
        String java = System.getProperty("java.home") + "/bin/java";
        Process process = new ProcessBuilder(
            java,
            "-XX:TieredStopAtLevel=1",
            "-Xshare:auto",
            "-cp",
            System.getProperty("java.class.path"),
            KilledTest.class.getName(),
            root.getPath()
        )
            .redirectError(ProcessBuilder.Redirect.INHERIT)
            .start();
        try (BufferedReader saved = new BufferedReader(new InputStreamReader(process.getInputStream()))) {
            for (int n = 0; n < writes; n++) saved.readLine();
        } finally {
            process.destroyForcibly().waitFor();
        }
    }
}
