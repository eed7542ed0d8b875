package app.pevanto.files;

import java.io.File;
import java.io.IOException;
import java.util.ArrayList;
import java.util.List;
import java.util.Map;
import java.util.TreeMap;

/** The page's files, which it names `/data/…`. It reads them all when it starts, and keeps them in memory from then on. */
public final class DataFolder {

    private static final String ROOT = "/data/";

    /** What the page is told when the folder itself can't be read; it must not take that for an empty one. */
    public static final String UNREADABLE = "pasta-ilegivel";

    public static final class Contents {

        public final Map<String, String> texts = new TreeMap<>();
        public final List<String> unreadable = new ArrayList<>();
    }

    private final File folder;

    public DataFolder(File folder) {
        this.folder = folder;
    }

    public Contents read() throws IOException {
        if (!folder.isDirectory() && !folder.mkdirs()) throw new IOException(UNREADABLE);
        File[] files = folder.listFiles();
        if (files == null) throw new IOException(UNREADABLE);
        Contents contents = new Contents();
        for (File file : files) {
            if (file.getName().endsWith(SafeFile.UNFINISHED)) continue;
            String path = ROOT + file.getName();
            try {
                contents.texts.put(path, SafeFile.read(file));
            } catch (IOException | OutOfMemoryError e) {
                contents.unreadable.add(path);
            }
        }
        return contents;
    }

    public void write(String path, String text) throws IOException {
        SafeFile.write(fileOf(path), text);
    }

    public void delete(String path) throws IOException {
        SafeFile.delete(fileOf(path));
    }

    /** Files lie in the folder itself: nothing else of the phone can be named. */
    private File fileOf(String path) throws IOException {
        String name = path != null && path.startsWith(ROOT) ? path.substring(ROOT.length()) : "";
        if (name.isEmpty() || name.contains("/") || name.equals(".") || name.equals("..")) throw new IOException("caminho");
        return new File(folder, name);
    }
}
