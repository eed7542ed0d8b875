package app.pevanto.radar;

import app.pevanto.files.Counts;
import app.pevanto.files.PromiseStore;
import java.io.IOException;
import java.util.HashSet;
import java.util.LinkedHashMap;
import java.util.Map;
import java.util.Set;
import java.util.function.IntConsumer;
import org.json.JSONArray;
import org.json.JSONException;
import org.json.JSONObject;

/**
 * Has each sent message read by a page without a screen. The page opens with the first message and ends after three minutes
 * without one. A message that promises nothing is forgotten.
 */
public final class Reading {

    /** The page, and the thread that it lives on. */
    public interface Page {
        void open();

        void read(String id, String request);

        void close();

        void later(long ms, Runnable what);
    }

    private static final long IDLE_MS = 3 * 60_000;
    private static final long READ_AGAIN_MS = 5000; // Android may have ended the model's process, and starts it again
    private static final long SAVE_AGAIN_MS = 30_000;

    private final Page page;
    private final PromiseStore promises;
    private final Counts counts;
    private final IntConsumer onPromise; // with the number of its tasks
    private final Map<String, JSONObject> waiting = new LinkedHashMap<>();
    private final Set<String> failedOnce = new HashSet<>();
    private boolean isOpen;
    private boolean isReady;
    private int read;

    public Reading(Page page, PromiseStore promises, Counts counts, IntConsumer onPromise) {
        this.page = page;
        this.promises = promises;
        this.counts = counts;
        this.onPromise = onPromise;
    }

    public void read(Sent sent, String app, String label, long now) throws JSONException {
        counts.add("radar_observed");
        String id = "r" + ++read;
        waiting.put(
            id,
            new JSONObject()
                .put("mensagem", sent.message)
                .put("pacote", app)
                .put("app", label)
                .put("conversa", sent.conversation)
                .put("em", now)
        );
        int upToNow = read;
        page.later(IDLE_MS, () -> {
            if (read == upToNow) end();
        });
        if (!isOpen) open();
        else ask(id);
    }

    /** The page has loaded. */
    public void ready() {
        isReady = true;
        for (String id : waiting.keySet()) ask(id);
    }

    public void answered(String id, String json) throws JSONException {
        JSONObject message = waiting.get(id);
        if (message == null) return;
        JSONObject answer = new JSONObject(json);
        if (!answer.optBoolean("ok")) {
            counts.add("radar_errors");
            if (failedOnce.add(id)) {
                page.later(READ_AGAIN_MS, () -> ask(id));
                return;
            }
        }
        waiting.remove(id);
        if (!answer.optBoolean("promessa")) return;
        counts.add("radar_candidates");
        keep(
            message
                .put("promessa", true)
                .put("confianca", answer.optDouble("confianca", 0))
                .put("tarefa", answer.optString("tarefa"))
                .put("tarefas", answer.optJSONArray("tarefas"))
        );
    }

    /** Android took the page's memory: what it hadn't read yet is read by a new one, once. */
    public void crashed() {
        counts.add("radar_reader_crashed");
        isOpen = false;
        waiting.keySet().removeAll(failedOnce);
        failedOnce.addAll(waiting.keySet());
        if (!waiting.isEmpty()) open();
    }

    public void end() {
        waiting.clear();
        failedOnce.clear();
        if (isOpen) page.close();
        isOpen = false;
    }

    private void open() {
        isOpen = true;
        isReady = false;
        page.open();
    }

    private void ask(String id) {
        if (!isReady || !waiting.containsKey(id)) return;
        try {
            Object message = waiting.get(id).get("mensagem");
            page.read(id, new JSONObject().put("mensagem", message).put("contexto", new JSONArray()).toString());
        } catch (JSONException e) {
            throw new IllegalStateException(e); // it holds a message
        }
    }

    /** On a full disk it is tried again for as long as the app lives. */
    private void keep(JSONObject promise) {
        try {
            promises.add(promise);
            JSONArray tasks = promise.optJSONArray("tarefas");
            onPromise.accept(tasks == null ? 1 : tasks.length());
        } catch (IOException | JSONException e) {
            page.later(SAVE_AGAIN_MS, () -> keep(promise));
        }
    }
}
