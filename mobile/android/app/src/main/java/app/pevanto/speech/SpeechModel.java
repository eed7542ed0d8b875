package app.pevanto.speech;

import java.io.File;
import java.io.FileInputStream;
import java.io.FileOutputStream;
import java.io.IOException;
import java.io.InputStream;
import java.math.BigInteger;
import java.net.HttpURLConnection;
import java.net.URL;
import java.security.DigestInputStream;
import java.security.MessageDigest;
import java.security.NoSuchAlgorithmException;
import java.util.function.LongConsumer;
import org.json.JSONException;
import org.json.JSONObject;

/** The speech model: too large for the app, so it is fetched once, when the person first asks to speak. */
final class SpeechModel {

    private static final long SPARE_BYTES = 200L << 20;
    private static final long REPORT_MS = 250;
    private static final int TIMEOUT_MS = 30_000;

    final File file;
    final long bytes;
    private final File part; // not whole yet
    private final String url;
    private final String sha256;
    private volatile boolean isRunning;
    private volatile boolean isCancelled;
    private volatile long received;

    /** As it is pinned for the computer too: `{file, url, bytes, sha256}`. What has arrived waits in `cache`, where Android may clear it away. */
    SpeechModel(File folder, File cache, JSONObject pin) throws JSONException {
        file = new File(folder, pin.getString("file"));
        bytes = pin.getLong("bytes");
        url = pin.getString("url");
        sha256 = pin.getString("sha256");
        part = new File(cache, file.getName() + ".part");
    }

    /** Nothing unchecked is run. */
    boolean isPinned() {
        return !sha256.isEmpty();
    }

    boolean isReady() {
        return file.length() == bytes;
    }

    /** `{received, total}`, or null while none runs. */
    JSONObject downloading() throws JSONException {
        return isRunning ? new JSONObject().put("received", received).put("total", bytes) : null;
    }

    boolean cancel() {
        isCancelled = true;
        return isRunning;
    }

    boolean remove() {
        return !isRunning && (!file.exists() || file.delete());
    }

    /** Returns when it is over: "" once the model is there, else why it isn't. */
    String download(LongConsumer progress) {
        synchronized (this) {
            if (isRunning) return "ocupado";
            isRunning = true;
            isCancelled = false;
            received = part.length();
        }
        try {
            file.getParentFile().mkdirs();
            if (file.getParentFile().getUsableSpace() < bytes - received + SPARE_BYTES) return "espaco";
            fetch(progress);
            String altered = received != bytes ? "tamanho" : !digest().equals(sha256) ? "verificacao" : "";
            if (!altered.isEmpty()) {
                part.delete();
                return altered;
            }
            if (!part.renameTo(file)) throw new IOException("gravar");
            progress.accept(bytes);
            return "";
        } catch (IOException | NoSuchAlgorithmException e) {
            if (!isCancelled) return String.valueOf(e.getMessage());
            part.delete();
            return "cancelado";
        } finally {
            isRunning = false;
        }
    }

    /** Android freezes an app that isn't on the screen, which cuts the connection: as long as more arrives, it goes on by itself. */
    private void fetch(LongConsumer progress) throws IOException {
        while (received < bytes) {
            long start = received;
            try {
                fetchFrom(start, progress);
                return;
            } catch (IOException e) {
                if (isCancelled || received <= start) throw e;
            }
        }
    }

    private void fetchFrom(long start, LongConsumer progress) throws IOException {
        HttpURLConnection connection = (HttpURLConnection) new URL(url).openConnection();
        connection.setConnectTimeout(TIMEOUT_MS);
        connection.setReadTimeout(TIMEOUT_MS);
        if (start > 0) connection.setRequestProperty("Range", "bytes=" + start + "-");
        try {
            int status = connection.getResponseCode();
            boolean goesOn = status == HttpURLConnection.HTTP_PARTIAL;
            if (!goesOn && status != HttpURLConnection.HTTP_OK) throw new IOException("http-" + status);
            if (!goesOn) received = 0;
            try (FileOutputStream out = new FileOutputStream(part, goesOn)) {
                copy(connection.getInputStream(), out, progress);
                out.getFD().sync();
            }
        } finally {
            connection.disconnect();
        }
    }

    private void copy(InputStream in, FileOutputStream out, LongConsumer progress) throws IOException {
        byte[] piece = new byte[64 * 1024];
        long told = 0;
        for (int n; received <= bytes && (n = in.read(piece)) >= 0; ) {
            if (isCancelled) throw new IOException("cancelado");
            out.write(piece, 0, n);
            received += n;
            long now = System.nanoTime() / 1_000_000;
            if (now - told < REPORT_MS) continue;
            told = now;
            progress.accept(received);
        }
    }

    private String digest() throws IOException, NoSuchAlgorithmException {
        MessageDigest digest = MessageDigest.getInstance("SHA-256");
        try (DigestInputStream in = new DigestInputStream(new FileInputStream(part), digest)) {
            byte[] piece = new byte[64 * 1024];
            while (in.read(piece) >= 0);
        }
        return String.format("%064x", new BigInteger(1, digest.digest()));
    }
}
