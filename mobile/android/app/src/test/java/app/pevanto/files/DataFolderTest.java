package app.pevanto.files;

import static org.junit.Assert.assertEquals;
import static org.junit.Assert.assertThrows;
import static org.junit.Assert.assertTrue;

import java.io.File;
import java.io.IOException;
import java.util.List;
import java.util.Map;
import org.junit.Before;
import org.junit.Rule;
import org.junit.Test;
import org.junit.rules.TemporaryFolder;

public class DataFolderTest {

    @Rule
    public final TemporaryFolder folder = new TemporaryFolder();

    private File root;
    private DataFolder data;

    @Before
    public void start() {
        root = new File(folder.getRoot(), "data");
        data = new DataFolder(root);
    }

    @Test
    public void theFirstStartFindsNothingAndWhatIsWrittenComesBack() throws IOException {
        assertEquals(Map.of(), data.read().texts);
        data.write("/data/settings.json", "{\"language\":\"pt\"}");
        data.write("/data/brivane.json", "ligar pro contador amanhã 🪐\u2028");
        data.write("/data/settings.json", "{}");
        data.write("/data/despejo-pendente.json", "x");
        data.delete("/data/despejo-pendente.json");
        data.delete("/data/despejo-pendente.json"); // gone is gone
        assertEquals(Map.of("/data/settings.json", "{}", "/data/brivane.json", "ligar pro contador amanhã 🪐\u2028"), data.read().texts);
    }

    @Test
    public void anUnreadableFileIsNamedAndAnUnreadableFolderIsNoEmptyOne() throws IOException {
        data.read();
        assertTrue(new File(root, "brivane.json").mkdir()); // reading it fails, as it does for a damaged disk
        DataFolder.Contents contents = data.read();
        assertEquals(List.of("/data/brivane.json"), contents.unreadable);
        assertEquals(Map.of(), contents.texts);

        File file = folder.newFile("no folder");
        assertEquals("pasta-ilegivel", assertThrows(IOException.class, () -> new DataFolder(file).read()).getMessage());
    }

    @Test
    public void aWriteThatFailsSaysSoAndLeavesTheOldText() throws IOException {
        data.read();
        data.write("/data/brivane.json", "old");
        assertTrue(new File(root, "brivane.json.tmp").mkdir()); // nothing can be written there
        assertThrows(IOException.class, () -> data.write("/data/brivane.json", "new"));
        assertEquals("old", data.read().texts.get("/data/brivane.json"));
    }

    @Test
    public void onlyFilesOfTheFolderCanBeNamed() {
        for (String path : new String[] {
            null,
            "",
            "/data/",
            "/data/..",
            "/data/../promessas.json",
            "/data/a/b",
            "/modelo/x",
            "brivane.json",
        }) {
            assertThrows(path, IOException.class, () -> data.write(path, "x"));
            assertThrows(path, IOException.class, () -> data.delete(path));
        }
    }
}
