package app.pevanto.focus;

import static org.junit.Assert.assertEquals;
import static org.junit.Assert.assertNotNull;
import static org.junit.Assert.assertNull;

import app.pevanto.files.Choices;
import app.pevanto.files.Counts;
import app.pevanto.files.SafeFile;
import java.io.File;
import java.io.IOException;
import org.json.JSONException;
import org.json.JSONObject;
import org.junit.Before;
import org.junit.Rule;
import org.junit.Test;
import org.junit.rules.TemporaryFolder;

public class FocusWatchTest {

    private static final String YOUTUBE = "com.google.android.youtube";
    private static final String INSTAGRAM = "com.instagram.android";

    @Rule
    public final TemporaryFolder folder = new TemporaryFolder();

    private FocusWatch watch;
    private int openTasks = 2;
    private long now = 1_766_483_000_000L;

    @Before
    public void start() throws IOException {
        settings("{}");
    }

    private void settings(String json) throws IOException {
        File file = folder.newFile();
        SafeFile.write(file, json);
        watch = new FocusWatch(new Choices(file), new Counts(new File(folder.getRoot(), "contagens.json")), () -> openTasks);
    }

    /** Touches the app every so many seconds; the first question that this brings, or null. */
    private JSONObject use(String app, int minutes, int everySeconds) throws JSONException {
        watch.cameToFront(app);
        for (long end = now + minutes * 60_000L; now < end; now += everySeconds * 1000L) {
            JSONObject question = watch.touched(app, now);
            if (question != null) return question;
        }
        return null;
    }

    @Test
    public void halfAnHourInTheMarkedAppsTogetherBringsTheQuestion() throws JSONException {
        assertNull(use(YOUTUBE, 20, 10));
        JSONObject question = use(INSTAGRAM, 15, 10);
        assertEquals(
            "focus-drift instagram Instagram 30 2",
            question.get("kind") +
                " " +
                question.get("site") +
                " " +
                question.get("label") +
                " " +
                question.get("minutes") +
                " " +
                question.get("open")
        );
        assertNull("not again so soon", use(INSTAGRAM, 40, 10));
        assertNotNull(use(INSTAGRAM, 40, 10));
    }

    @Test
    public void aVideoThatPlaysUntouchedAndOtherAppsDoNotCount() throws JSONException {
        assertNull(use(YOUTUBE, 55, 300)); // at most half a minute for each touch
        assertNull(use("com.whatsapp", 55, 5));
    }

    @Test
    public void theSettingsDecide() throws IOException, JSONException {
        settings("{\"focus_guard_consent\":false}");
        assertNull("off", use(YOUTUBE, 40, 10));
        settings("{\"focus_guard_sites\":[\"reddit\"]}");
        assertNull("not marked", use(YOUTUBE, 40, 10));
        settings("{\"focus_guard_sites\":[]}");
        assertNull("none marked", use(YOUTUBE, 40, 10));
        settings("{\"focus_guard_minutes\":10}");
        assertNotNull("sooner", use(YOUTUBE, 11, 10));
    }

    @Test
    public void nobodyIsAskedDuringAFocusBlockOrWithNothingOpenButSoonAfter() throws JSONException {
        watch.setSession(true);
        assertNull(use(YOUTUBE, 31, 10));
        watch.setSession(false);
        assertNotNull(use(YOUTUBE, 1, 10));

        openTasks = 0;
        assertNull(use(YOUTUBE, 90, 10));
    }

    @Test
    public void theAnswerGivesPeaceForAWhile() throws JSONException {
        assertNotNull(use(YOUTUBE, 31, 10));
        watch.answered("work", now);
        assertNull("that one for two hours", use(YOUTUBE, 110, 10));
        assertNotNull("another one not", use(INSTAGRAM, 31, 10));
        watch.answered("return", now);
        assertNull(use(INSTAGRAM, 59, 10));
        assertNotNull(use(INSTAGRAM, 35, 10));
    }
}
