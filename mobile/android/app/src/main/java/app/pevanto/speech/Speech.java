package app.pevanto.speech;

import android.content.Context;
import android.os.Process;
import app.pevanto.R;
import app.pevanto.files.Assets;
import app.pevanto.files.Kept;
import app.pevanto.model.ModelClient;
import java.io.File;
import java.io.IOException;
import java.util.function.BiConsumer;
import java.util.function.Consumer;
import org.json.JSONException;
import org.json.JSONObject;

/** A spoken dump becomes text on this phone. There is one in the app's process: a download goes on while the page is closed. */
public final class Speech {

    private static Speech speech;

    private final Context context;
    private final SpeechModel model;
    private final Recordings recordings;
    private volatile boolean isTranscribing;

    public static synchronized Speech of(Context context) throws JSONException {
        if (speech == null) speech = new Speech(context.getApplicationContext());
        return speech;
    }

    private Speech(Context context) throws JSONException {
        this.context = context;
        JSONObject pin = Assets.published(context).getJSONObject("fala");
        model = new SpeechModel(new File(context.getFilesDir(), "voz"), context.getCacheDir(), pin);
        recordings = new Recordings(new File(context.getCacheDir(), "fala"));
    }

    public JSONObject status() throws JSONException {
        JSONObject downloading = model.downloading();
        return new JSONObject()
            .put("supported", isSupported())
            .put("modelReady", model.isReady())
            .put("modelBytes", model.bytes)
            .put("downloading", downloading == null ? JSONObject.NULL : downloading)
            .put("transcribing", isTranscribing);
    }

    /** Answers from a thread of its own, so that it can be cancelled. */
    public void download(BiConsumer<Long, Long> progress, Consumer<JSONObject> answer) throws JSONException {
        if (model.isReady()) {
            answer.accept(new JSONObject().put("ok", true).put("already", true));
            return;
        }
        if (!isSupported()) {
            answer.accept(Transcriber.refusal("sem-programa"));
            return;
        }
        new Thread(() -> {
            String reason = model.download(received -> progress.accept(received, model.bytes));
            try {
                answer.accept(reason.isEmpty() ? new JSONObject().put("ok", true) : Transcriber.refusal(reason));
            } catch (JSONException e) {
                throw new IllegalStateException(e);
            }
        }, "speech-model").start();
    }

    public boolean cancelDownload() {
        return model.cancel();
    }

    public JSONObject removeModel() throws JSONException {
        boolean removed = !isTranscribing && model.remove();
        return new JSONObject().put("ok", removed).put("status", status());
    }

    public void add(String id, String piece) throws IOException {
        recordings.add(id, piece);
    }

    /** A page starts: the one before it may have ended in the middle of a recording. */
    public void forgetUnfinished() {
        if (!isTranscribing) recordings.forgetAll();
    }

    public void forget(String id) throws IOException {
        recordings.forget(id);
    }

    public void transcribe(String id, String language, Consumer<JSONObject> answer) throws IOException, JSONException {
        String refused = !isSupported() ? "sem-programa" : !model.isReady() ? "sem-modelo" : isTranscribing ? "ocupado" : "";
        if (!refused.isEmpty()) {
            recordings.forget(id);
            answer.accept(Transcriber.refusal(refused));
            return;
        }
        String request = Transcriber.request(recordings.fileOf(id), model.file, language).toString();
        isTranscribing = true;
        ModelClient.of(context).ask(ModelClient.SPEECH, request, json -> {
            isTranscribing = false;
            try {
                recordings.forget(id);
                JSONObject heard = new JSONObject(json);
                if (heard.has("erro")) Kept.of(context).counts.add("voice_crashed");
                answer.accept(heard.has("ok") ? heard : Transcriber.refusal("saida"));
            } catch (IOException | JSONException e) {
                throw new IllegalStateException(e);
            }
        });
    }

    /** An old 32-bit phone has too little room for the model. */
    private boolean isSupported() {
        return model.isPinned() && Process.is64Bit() && context.getResources().getBoolean(R.bool.speech);
    }
}
