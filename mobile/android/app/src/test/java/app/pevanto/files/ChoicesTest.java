package app.pevanto.files;

import static org.junit.Assert.assertEquals;
import static org.junit.Assert.assertFalse;
import static org.junit.Assert.assertTrue;

import java.io.File;
import java.io.IOException;
import java.util.Set;
import org.junit.Rule;
import org.junit.Test;
import org.junit.rules.TemporaryFolder;

public class ChoicesTest {

    @Rule
    public final TemporaryFolder folder = new TemporaryFolder();

    private Choices choices(String json) throws IOException {
        File file = folder.newFile();
        SafeFile.write(file, json);
        return new Choices(file);
    }

    @Test
    public void theRadarIsOnUnlessItWasTurnedOffAndInEnglishOnlyWhenAskedFor() throws IOException {
        String[][] cases = {
            { "{\"language\":\"pt\"}", "true" },
            { "{\"language\":\"pt\",\"radar_consent\":false}", "false" },
            { "{\"language\":\"en\"}", "false" },
            { "{\"language\":\"en\",\"radar_consent\":true}", "true" },
        };
        for (String[] one : cases) assertEquals(one[0], one[1], String.valueOf(choices(one[0]).radarOn()));
    }

    @Test
    public void nothingWasAgreedToWithoutAReadableYes() throws IOException {
        File file = new File(folder.getRoot(), "settings.json");
        Choices choices = new Choices(file);
        assertFalse("no file", choices.agreed());
        SafeFile.write(file, "{\"acessibilidade_aceita_em\":");
        choices.readAgain();
        assertFalse("damaged", choices.agreed());
        SafeFile.write(file, "{\"acessibilidade_aceita_em\":1766483000000}");
        choices.readAgain();
        assertTrue("the page wrote it meanwhile", choices.agreed());
    }

    @Test
    public void theWarningKeepsToItsHours() throws IOException {
        assertTrue(choices("{}").focusAt(3));
        Choices day = choices("{\"focus_guard_start_hour\":9,\"focus_guard_end_hour\":18}");
        assertEquals("false true false", day.focusAt(8) + " " + day.focusAt(9) + " " + day.focusAt(18));
        Choices night = choices("{\"focus_guard_start_hour\":20,\"focus_guard_end_hour\":2}");
        assertEquals("true true false", night.focusAt(23) + " " + night.focusAt(1) + " " + night.focusAt(2));
        assertEquals(Set.of("youtube", "instagram", "tiktok", "reddit", "x", "facebook"), day.focusSites());
    }
}
