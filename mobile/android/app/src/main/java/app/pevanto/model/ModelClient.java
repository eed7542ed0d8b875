package app.pevanto.model;

import android.content.ComponentName;
import android.content.Context;
import android.content.Intent;
import android.content.ServiceConnection;
import android.os.Handler;
import android.os.IBinder;
import android.os.Looper;
import android.os.Messenger;
import app.pevanto.files.Kept;
import java.util.ArrayList;
import java.util.List;
import java.util.function.Consumer;

/** The way to the model's process. It is started by the first request and ends after three minutes without one. */
public final class ModelClient {

    public static final int SPEECH = ModelService.SPEECH;
    private static final long IDLE_MS = 3 * 60_000;
    private static ModelClient client;

    private final Context context;
    private final Handler main = new Handler(Looper.getMainLooper());
    private final Waiting waiting = new Waiting();
    private final List<Runnable> unsent = new ArrayList<>();
    private final Messenger answers;
    private final Runnable rest = this::rest;
    private Messenger service;
    private boolean isBound;

    private final ServiceConnection connection = new ServiceConnection() {
        @Override
        public void onServiceConnected(ComponentName name, IBinder binder) {
            service = new Messenger(binder);
            for (Runnable request : unsent) request.run();
            unsent.clear();
        }

        @Override
        public void onServiceDisconnected(ComponentName name) {
            Kept.of(context).counts.add("model_crashed");
            unbind();
            waiting.answerAll(ModelService.failure("o processo do modelo terminou"));
        }
    };

    public static synchronized ModelClient of(Context context) {
        if (client == null) client = new ModelClient(context.getApplicationContext());
        return client;
    }

    private ModelClient(Context context) {
        this.context = context;
        answers = new Messenger(
            new Handler(Looper.getMainLooper(), message -> {
                waiting.answer(message.what, ModelService.textOf(message));
                return true;
            })
        );
    }

    /** Returns at once. The answer comes once, on the main thread. */
    public void ask(int kind, String json, Consumer<String> answer) {
        int number = waiting.add(answer);
        main.post(() -> {
            main.removeCallbacks(rest);
            main.postDelayed(rest, IDLE_MS);
            Runnable request = () -> {
                if (!ModelService.send(service, answers, number, kind, json)) waiting.answer(
                    number,
                    ModelService.failure("pedido recusado")
                );
            };
            if (service != null) request.run();
            else unsent.add(request);
            if (isBound) return;
            isBound = context.bindService(new Intent(context, ModelService.class), connection, Context.BIND_AUTO_CREATE);
            if (!isBound) {
                unbind();
                waiting.answerAll(ModelService.failure("o processo do modelo não abriu"));
            }
        });
    }

    private void rest() {
        if (waiting.isEmpty()) unbind();
        else main.postDelayed(rest, IDLE_MS);
    }

    private void unbind() {
        unsent.clear();
        service = null;
        isBound = false;
        try {
            context.unbindService(connection);
        } catch (IllegalArgumentException e) {
            // it wasn't bound any more
        }
    }
}
