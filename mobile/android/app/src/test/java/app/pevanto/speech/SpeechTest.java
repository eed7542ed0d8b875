package app.pevanto.speech;

import static org.junit.Assert.assertArrayEquals;
import static org.junit.Assert.assertEquals;
import static org.junit.Assert.assertFalse;
import static org.junit.Assert.assertNull;
import static org.junit.Assert.assertThrows;
import static org.junit.Assert.assertTrue;

import com.sun.net.httpserver.HttpServer;
import java.io.File;
import java.io.IOException;
import java.math.BigInteger;
import java.net.InetAddress;
import java.net.InetSocketAddress;
import java.nio.file.Files;
import java.security.MessageDigest;
import java.util.ArrayList;
import java.util.Arrays;
import java.util.Base64;
import java.util.List;
import java.util.Random;
import org.json.JSONObject;
import org.junit.After;
import org.junit.Before;
import org.junit.Rule;
import org.junit.Test;
import org.junit.rules.TemporaryFolder;

public class SpeechTest {

    @Rule
    public final TemporaryFolder folder = new TemporaryFolder();

    private final byte[] published = new byte[300_000];
    private HttpServer server;
    private byte[] served = published;
    private int cutAfter = Integer.MAX_VALUE; // bytes of one answer
    private final List<String> ranges = new ArrayList<>();

    @Before
    public void start() throws IOException {
        new Random(7).nextBytes(published);
        server = HttpServer.create(new InetSocketAddress(InetAddress.getLoopbackAddress(), 0), 0);
        server.createContext("/", request -> {
            String range = request.getRequestHeaders().getFirst("Range");
            ranges.add(String.valueOf(range));
            int start = range == null ? 0 : Integer.parseInt(range.replaceAll("\\D", ""));
            boolean isThere = request.getRequestURI().getPath().equals("/m");
            request.sendResponseHeaders(!isThere ? 404 : range == null ? 200 : 206, 0);
            int length = served.length - start;
            request.getResponseBody().write(served, start, Math.min(length, cutAfter));
            if (length <= cutAfter) request.getResponseBody().close();
            else throw new IOException("cut");
        });
        server.start();
    }

    @After
    public void stop() {
        server.stop(0);
    }

    @Test
    public void aDownloadThatWasCutGoesOnWhereItWas() throws Exception {
        cutAfter = 200_000;
        assertEquals("", model("/m").download(received -> {}));
        assertTrue(ranges.toString(), ranges.toString().matches("\\[null, bytes=1\\d{5}-]"));

        ranges.clear();
        assertTrue(model("/m").remove());
        Files.write(folder.getRoot().toPath().resolve("m.bin.part"), Arrays.copyOf(published, 150_000)); // by an app that was ended
        SpeechModel model = model("/m");
        assertEquals("http-404", model("/elsewhere").download(received -> {}));
        assertEquals("", model.download(received -> assertTrue(received > 150_000)));
        assertEquals(List.of("bytes=150000-", "bytes=150000-"), ranges);
        assertArrayEquals(published, Files.readAllBytes(model.file.toPath()));
    }

    private SpeechModel model(String path) throws Exception {
        String digest = String.format("%064x", new BigInteger(1, MessageDigest.getInstance("SHA-256").digest(published)));
        String url = "http://127.0.0.1:" + server.getAddress().getPort() + path;
        return new SpeechModel(
            folder.getRoot(),
            folder.getRoot(),
            new JSONObject().put("file", "m.bin").put("url", url).put("bytes", published.length).put("sha256", digest)
        );
    }

    @Test
    public void onlyTheWholeAndUnalteredModelGetsItsName() throws Exception {
        assertEquals("http-404", model("/elsewhere").download(received -> {}));
        served = published.clone();
        served[5]++;
        assertEquals("verificacao", model("/m").download(received -> {}));
        served = new byte[published.length - 1];
        assertEquals("tamanho", model("/m").download(received -> {}));
        served = new byte[published.length + 1];
        assertEquals("tamanho", model("/m").download(received -> {}));
        assertEquals(0, folder.getRoot().list().length);

        served = published;
        SpeechModel model = model("/m");
        long[] last = new long[1];
        assertEquals("", model.download(received -> last[0] = received));
        assertEquals(published.length, last[0]);
        assertArrayEquals(published, Files.readAllBytes(model.file.toPath()));
        assertTrue(model.isReady() && model.remove() && !model.isReady());
    }

    @Test
    public void aDownloadCanBeCancelledAndHasNoSecondBesideIt() throws Exception {
        SpeechModel model = model("/m");
        String[] second = new String[1];
        String first = model.download(received -> {
            second[0] = model.download(other -> {});
            assertFalse(model.remove());
            assertTrue(model.cancel());
        });
        assertEquals("cancelado ocupado", first + " " + second[0]);
        assertFalse(model.cancel());
        assertEquals(0, folder.getRoot().list().length);
    }

    @Test
    public void aRecordingArrivesInPiecesAndIsNeverTooLong() throws IOException {
        byte[] wav = new byte[Wav.HEADER + 6];
        System.arraycopy("RIFF....WAVE".getBytes(), 0, wav, 0, 12);
        wav[Wav.HEADER + 1] = 0x40; // 16384, little end first
        wav[Wav.HEADER + 3] = (byte) 0x80;
        String text = Base64.getEncoder().encodeToString(wav);
        Recordings recordings = new Recordings(folder.getRoot());
        recordings.add("v1", text.substring(0, 32));
        recordings.add("v1", text.substring(32));
        byte[] arrived = Files.readAllBytes(recordings.fileOf("v1").toPath());
        assertArrayEquals(wav, arrived);
        assertArrayEquals(new float[] { 0.5f, -1, 0 }, Wav.samples(arrived), 0);
        assertNull(Wav.samples("no recording, but long enough to be taken for one".getBytes()));

        String much = Base64.getEncoder().encodeToString(new byte[(int) Wav.LONGEST - 40]);
        assertEquals("longo", assertThrows(IOException.class, () -> recordings.add("v1", much)).getMessage());
        assertThrows(IOException.class, () -> recordings.add("../x", text));

        recordings.forgetAll();
        assertEquals(0, folder.getRoot().list().length);
    }
}
