package app.pevanto.radar;

/** A chat's message box, as often as somebody looks at it. A sent message leaves it at once, a deleted one letter by letter. */
final class ChatDraft {

    private static final int FEWEST_LETTERS = 4; // "ok" promises nothing
    private static final int NEW_BEGINNING = 4;

    private String draft = "";

    /** What the box holds now. Answers the text that has just left it, or "". */
    String changed(String now) {
        String before = draft;
        draft = now.trim();
        // the next message was begun before the box was seen empty
        boolean isAnother = draft.length() <= NEW_BEGINNING && before.length() >= 3 * draft.length() && !before.startsWith(draft);
        boolean hasLeft = draft.isEmpty() || isAnother;
        return hasLeft && before.codePoints().filter(Character::isLetter).count() >= FEWEST_LETTERS ? before : "";
    }

    boolean isEmpty() {
        return draft.isEmpty();
    }
}
