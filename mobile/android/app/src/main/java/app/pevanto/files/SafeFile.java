package app.pevanto.files;

import java.io.File;
import java.io.FileOutputStream;
import java.io.IOException;
import java.nio.channels.FileChannel;
import java.nio.charset.StandardCharsets;
import java.nio.file.Files;
import java.nio.file.StandardCopyOption;
import java.nio.file.StandardOpenOption;

/** A save is finished only when it is safe: whatever ends the app, the file holds the old text or the new one, whole. */
public final class SafeFile {

    static final String UNFINISHED = ".tmp";

    private SafeFile() {}

    public static String read(File file) throws IOException {
        return new String(Files.readAllBytes(file.toPath()), StandardCharsets.UTF_8);
    }

    public static void write(File file, String text) throws IOException {
        write(file, text.getBytes(StandardCharsets.UTF_8));
    }

    public static void write(File file, byte[] bytes) throws IOException {
        File unfinished = new File(file.getPath() + UNFINISHED);
        try (FileOutputStream out = new FileOutputStream(unfinished)) {
            out.write(bytes);
            out.getFD().sync();
        }
        Files.move(unfinished.toPath(), file.toPath(), StandardCopyOption.ATOMIC_MOVE, StandardCopyOption.REPLACE_EXISTING);
        syncFolder(file);
    }

    public static void delete(File file) throws IOException {
        if (Files.deleteIfExists(file.toPath())) syncFolder(file);
    }

    /** Else a power cut could bring back the folder's old entry. A system that can't do it has saved the file all the same. */
    private static void syncFolder(File file) {
        try (FileChannel folder = FileChannel.open(file.getAbsoluteFile().getParentFile().toPath(), StandardOpenOption.READ)) {
            folder.force(true);
        } catch (IOException e) {
            // as said
        }
    }
}
