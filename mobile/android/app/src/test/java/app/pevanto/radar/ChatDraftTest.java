package app.pevanto.radar;

import static org.junit.Assert.assertEquals;

import org.junit.Test;

public class ChatDraftTest {

    /** What left the box while it held these texts, one after the other. */
    private static String left(String... texts) {
        ChatDraft draft = new ChatDraft();
        StringBuilder left = new StringBuilder();
        for (String text : texts) left.append(draft.changed(text));
        return left.toString();
    }

    @Test
    public void aMessageLeavesTheBoxAtOnceOrMakesRoomForTheNext() {
        assertEquals("Mando amanhã", left("M", "Mando", "Mando amanhã ", ""));
        assertEquals("Mando amanhã", left("Mando amanhã", "E", "E o"));
    }

    @Test
    public void whatIsDeletedOrChangedDoesNot() {
        assertEquals("", left("Mando", "Mand", "Man", "Ma", "M", ""));
        assertEquals("", left("Mando amanhã", "Mando", "Mando hoje"));
        assertEquals("", left("ok", ""));
        assertEquals("", left("", ""));
    }
}
