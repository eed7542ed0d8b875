package app.pevanto.radar;

import static org.junit.Assert.assertEquals;

import app.pevanto.files.Counts;
import app.pevanto.files.PromiseStore;
import java.io.File;
import java.util.ArrayList;
import java.util.Collections;
import java.util.List;
import java.util.PriorityQueue;
import org.json.JSONArray;
import org.json.JSONException;
import org.json.JSONObject;
import org.junit.Before;
import org.junit.Rule;
import org.junit.Test;
import org.junit.rules.TemporaryFolder;

public class ReadingTest {

    private static final String PROMISE =
        "{\"ok\":true,\"promessa\":true,\"confianca\":0.9,\"tarefa\":\"Mandar o relatório\",\"tarefas\":[{\"tarefa\":\"Mandar o relatório\",\"frase\":\"mando\"}]}";
    private static final String NOTHING = "{\"ok\":true,\"promessa\":false,\"confianca\":0.1,\"tarefa\":\"\",\"tarefas\":[]}";

    @Rule
    public final TemporaryFolder folder = new TemporaryFolder();

    private static final class Timer {

        final long at;
        final Runnable what;

        Timer(long at, Runnable what) {
            this.at = at;
            this.what = what;
        }
    }

    /** Notes what is asked of the page, and has a clock of its own. */
    private final class Page implements Reading.Page {

        final List<String> calls = new ArrayList<>();
        final PriorityQueue<Timer> timers = new PriorityQueue<>((a, b) -> Long.compare(a.at, b.at));
        long now;

        @Override
        public void open() {
            calls.add("open");
        }

        @Override
        public void read(String id, String request) {
            try {
                calls.add(id + " " + new JSONObject(request).getString("mensagem"));
            } catch (JSONException e) {
                throw new AssertionError(e);
            }
        }

        @Override
        public void close() {
            calls.add("close");
        }

        @Override
        public void later(long ms, Runnable what) {
            timers.add(new Timer(now + ms, what));
        }

        void pass(long minutes) {
            now += minutes * 60_000;
            while (!timers.isEmpty() && timers.peek().at <= now) timers.remove().what.run();
        }
    }

    private final Page page = new Page();
    private PromiseStore promises;
    private Reading reading;
    private int told;

    @Before
    public void start() {
        promises = new PromiseStore(new File(folder.getRoot(), "promessas.json"));
        reading = new Reading(page, promises, new Counts(new File(folder.getRoot(), "contagens.json")), tasks -> told += tasks);
    }

    private void send(String message) throws JSONException {
        reading.read(new Sent(message, "Gilda Prates"), "com.whatsapp", "WhatsApp", 1_766_483_000_000L);
    }

    @Test
    public void aPromiseIsKeptAsThePageTakesItAndAnythingElseIsForgotten() throws Exception {
        send("mando amanhã");
        send("tudo bem?");
        reading.ready();
        reading.answered("r1", PROMISE);
        reading.answered("r2", NOTHING);
        reading.answered("r1", PROMISE); // twice
        assertEquals(List.of("open", "r1 mando amanhã", "r2 tudo bem?"), page.calls);
        JSONArray kept = promises.all();
        assertEquals("1 1", kept.length() + " " + told);
        JSONObject entry = kept.getJSONObject(0);
        assertEquals(
            "true 0.9 Mandar o relatório mando mando amanhã com.whatsapp WhatsApp Gilda Prates 1766483000000",
            entry.get("promessa") +
                " " +
                entry.get("confianca") +
                " " +
                entry.get("tarefa") +
                " " +
                entry.getJSONArray("tarefas").getJSONObject(0).get("frase") +
                " " +
                entry.get("mensagem") +
                " " +
                entry.get("pacote") +
                " " +
                entry.get("app") +
                " " +
                entry.get("conversa") +
                " " +
                entry.get("em")
        );
    }

    @Test
    public void thePageEndsAfterThreeMinutesWithoutAMessageAndOpensAgain() throws Exception {
        send("um");
        reading.ready();
        page.pass(2);
        send("dois");
        page.pass(2);
        assertEquals(List.of("open", "r1 um", "r2 dois"), page.calls);
        page.pass(1);
        send("três");
        assertEquals(List.of("open", "r1 um", "r2 dois", "close", "open"), page.calls);
    }

    @Test
    public void whatACrashedPageHadNotReadIsReadOnceMore() throws Exception {
        send("mando amanhã");
        reading.ready();
        reading.crashed();
        reading.ready();
        reading.crashed(); // it may be this message
        assertEquals(List.of("open", "r1 mando amanhã", "open", "r1 mando amanhã"), page.calls);
        send("outra");
        assertEquals("open", page.calls.get(4));
    }

    @Test
    public void aReadingThatFailsIsTriedOnceMore() throws Exception {
        send("mando amanhã");
        reading.ready();
        reading.answered("r1", "{\"ok\":false,\"erro\":\"osterlo: sem resposta\"}");
        page.pass(1);
        reading.answered("r1", PROMISE);
        assertEquals(List.of("open", "r1 mando amanhã", "r1 mando amanhã"), page.calls);
        assertEquals(1, promises.all().length());

        send("tudo bem?");
        for (int i = 0; i < 3; i++, page.pass(1)) reading.answered("r2", "{\"ok\":false}");
        assertEquals(2, Collections.frequency(page.calls, "r2 tudo bem?"));
    }

    @Test
    public void aPromiseOnAFullDiskIsKeptOnceThereIsRoom() throws Exception {
        File blocked = new File(folder.getRoot(), "promessas.json.tmp");
        blocked.mkdir(); // nothing can be written
        send("mando amanhã");
        reading.answered("r1", PROMISE);
        assertEquals("0 0", promises.all().length() + " " + told);
        blocked.delete();
        page.pass(1);
        assertEquals("1 1", promises.all().length() + " " + told);
    }
}
