package app.pevanto.speech;

import android.content.Context;
import app.pevanto.files.Assets;
import app.pevanto.files.SafeFile;
import java.io.File;
import java.io.IOException;
import java.nio.charset.StandardCharsets;
import java.nio.file.Files;
import org.json.JSONException;
import org.json.JSONObject;

/** Writes down one recording, in the model's own process. */
public final class Transcriber {

    /** Tells speech from silence, where nothing is written down. */
    private static final String ACTIVITY = "voz/ggml-silero-v6.2.0.bin";

    private Transcriber() {}

    static JSONObject request(File recording, File model, String language) throws JSONException {
        return new JSONObject().put("gravacao", recording.getPath()).put("modelo", model.getPath()).put("idioma", language);
    }

    public static JSONObject answer(Context context, JSONObject request) throws IOException, JSONException {
        long started = System.nanoTime();
        float[] samples = Wav.samples(Files.readAllBytes(new File(request.getString("gravacao")).toPath()));
        if (samples == null) return refusal("formato");
        int threads = Math.min(6, Math.max(2, Runtime.getRuntime().availableProcessors() - 2));
        byte[] text = Whisper.transcribe(
            request.getString("modelo"),
            activityModel(context),
            samples,
            request.getString("idioma"),
            threads
        );
        if (text == null) return refusal("saida");
        return new JSONObject()
            .put("ok", true)
            .put("text", new String(text, StandardCharsets.UTF_8))
            .put("audioSeconds", Math.round((samples.length * 2.0) / Wav.BYTES_PER_SECOND))
            .put("tookMs", (System.nanoTime() - started) / 1_000_000);
    }

    static JSONObject refusal(String reason) throws JSONException {
        return new JSONObject().put("ok", false).put("reason", reason);
    }

    /** The engine opens it by its path; "" when the app came without it. */
    private static String activityModel(Context context) throws IOException {
        if (!Assets.has(context, ACTIVITY)) return "";
        File file = new File(context.getCacheDir(), new File(ACTIVITY).getName());
        if (!file.exists()) SafeFile.write(file, Assets.bytes(context, ACTIVITY));
        return file.getPath();
    }
}
