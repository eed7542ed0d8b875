package app.pevanto.model;

import android.app.Service;
import android.content.Intent;
import android.os.Bundle;
import android.os.Handler;
import android.os.IBinder;
import android.os.Looper;
import android.os.Message;
import android.os.Messenger;
import android.os.Process;
import android.os.RemoteException;
import app.pevanto.files.Assets;
import app.pevanto.speech.Transcriber;
import java.nio.charset.StandardCharsets;
import java.util.concurrent.ExecutorService;
import java.util.concurrent.Executors;
import org.json.JSONException;
import org.json.JSONObject;

/** Runs the models in a process of their own: Android may end it for its memory, and the app lives on. */
public class ModelService extends Service {

    static final int INFO = 1;
    static final int RUN = 2;
    static final int SPEECH = 3;
    static final String JSON = "json";

    private final ExecutorService reader = Executors.newSingleThreadExecutor();
    private final ExecutorService listener = Executors.newSingleThreadExecutor(); // a recording takes minutes
    private OnnxModel model;

    @Override
    public IBinder onBind(Intent intent) {
        return new Messenger(
            new Handler(Looper.getMainLooper(), message -> {
                int number = message.what;
                int kind = message.arg1;
                Messenger asker = message.replyTo;
                String request = textOf(message);
                (kind == SPEECH ? listener : reader).execute(() -> send(asker, number, 0, answer(kind, request)));
                return true;
            })
        ).getBinder();
    }

    @Override
    public void onDestroy() {
        super.onDestroy();
        Process.killProcess(Process.myPid()); // nobody is asking any more: gives all the memory back
    }

    private String answer(int kind, String request) {
        try {
            if (kind == SPEECH) return Transcriber.answer(this, new JSONObject(request)).toString();
            if (model == null) model = new OnnxModel(Assets.bytes(this, Assets.MODEL));
            return (kind == INFO ? model.info() : model.run(new JSONObject(request))).toString();
        } catch (Exception | LinkageError e) {
            return failure(e.toString());
        }
    }

    /** As the page reads it, whatever was asked. */
    static String failure(String reason) {
        try {
            return new JSONObject().put("pronto", false).put("erro", reason).toString();
        } catch (JSONException e) {
            throw new IllegalStateException(e);
        }
    }

    /** As bytes: they take half the room in a message, which has little. */
    static void send(Messenger to, int number, int kind, String json) {
        send(to, null, number, kind, json);
    }

    static boolean send(Messenger to, Messenger answerTo, int number, int kind, String json) {
        Message message = Message.obtain();
        message.what = number;
        message.arg1 = kind;
        message.replyTo = answerTo;
        Bundle data = new Bundle();
        data.putByteArray(JSON, json.getBytes(StandardCharsets.UTF_8));
        message.setData(data);
        try {
            to.send(message);
            return true;
        } catch (RemoteException e) {
            return false; // the other process is gone, and so is who asked
        }
    }

    static String textOf(Message message) {
        return new String(message.getData().getByteArray(JSON), StandardCharsets.UTF_8);
    }
}
