package app.pevanto.speech;

import java.io.File;
import java.io.FileOutputStream;
import java.io.IOException;
import java.util.Base64;

/** What is spoken arrives in pieces of base64. It lies on the disk only until it is written down. */
final class Recordings {

    private final File folder;

    Recordings(File folder) {
        this.folder = folder;
    }

    void forgetAll() {
        File[] left = folder.listFiles();
        if (left != null) for (File file : left) file.delete();
    }

    /** A piece holds whole groups of four characters. */
    void add(String id, String piece) throws IOException {
        File file = fileOf(id);
        byte[] bytes;
        try {
            bytes = Base64.getDecoder().decode(piece);
        } catch (IllegalArgumentException e) {
            throw new IOException("formato");
        }
        if (file.length() + bytes.length > Wav.LONGEST) throw new IOException("longo");
        folder.mkdirs();
        try (FileOutputStream out = new FileOutputStream(file, true)) {
            out.write(bytes);
        }
    }

    void forget(String id) throws IOException {
        fileOf(id).delete();
    }

    File fileOf(String id) throws IOException {
        if (id == null || !id.matches("\\w+")) throw new IOException("id");
        return new File(folder, id + ".wav");
    }
}
