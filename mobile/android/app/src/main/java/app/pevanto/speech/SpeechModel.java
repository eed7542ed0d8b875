package app.pevanto.speech;

import java.io.File;
import java.io.FileOutputStream;
import java.io.IOException;
import java.io.InputStream;
import java.math.BigInteger;
import java.net.HttpURLConnection;
import java.net.URL;
import java.security.DigestOutputStream;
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
    private final File part; // while it is fetched
    private final String url;
    private final String sha256;
    private volatile boolean isRunning;
    private volatile boolean isCancelled;
    private volatile long received;

    /** As it is pinned for the computer too: `{file, url, bytes, sha256}`. */
    SpeechModel(File folder, JSONObject pin) throws JSONException {
        file = new File(folder, pin.getString("file"));
        bytes = pin.getLong("bytes");
        url = pin.getString("url");
        sha256 = pin.getString("sha256");
        part = new File(folder, file.getName() + ".part");
        part.delete(); // left by an app that was ended meanwhile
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
            received = 0;
        }
        try {
            file.getParentFile().mkdirs();
            if (file.getParentFile().getUsableSpace() < bytes + SPARE_BYTES) return "espaco";
            fetchInto(part, progress);
            if (!part.renameTo(file)) throw new IOException("gravar");
            progress.accept(bytes);
            return "";
        } catch (IOException | NoSuchAlgorithmException e) {
            part.delete();
            return isCancelled ? "cancelado" : String.valueOf(e.getMessage());
        } finally {
            isRunning = false;
        }
    }

    private void fetchInto(File part, LongConsumer progress) throws IOException, NoSuchAlgorithmException {
        HttpURLConnection connection = (HttpURLConnection) new URL(url).openConnection();
        connection.setConnectTimeout(TIMEOUT_MS);
        connection.setReadTimeout(TIMEOUT_MS);
        MessageDigest digest = MessageDigest.getInstance("SHA-256");
        try (FileOutputStream out = new FileOutputStream(part); DigestOutputStream checked = new DigestOutputStream(out, digest)) {
            if (connection.getResponseCode() != 200) throw new IOException("http-" + connection.getResponseCode());
            copy(connection.getInputStream(), checked, progress);
            out.getFD().sync();
        } finally {
            connection.disconnect();
        }
        if (received != bytes) throw new IOException("tamanho");
        if (!String.format("%064x", new BigInteger(1, digest.digest())).equals(sha256)) throw new IOException("verificacao");
    }

    private void copy(InputStream in, DigestOutputStream out, LongConsumer progress) throws IOException {
        byte[] piece = new byte[64 * 1024];
        long told = 0;
        for (int n; (n = in.read(piece)) >= 0; ) {
            if (isCancelled) throw new IOException("cancelado");
            received += n;
            if (received > bytes) throw new IOException("tamanho");
            out.write(piece, 0, n);
            long now = System.nanoTime() / 1_000_000;
            if (now - told < REPORT_MS) continue;
            told = now;
            progress.accept(received);
        }
    }
}
