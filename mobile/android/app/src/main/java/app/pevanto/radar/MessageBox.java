package app.pevanto.radar;

import java.util.regex.Pattern;

/** Which boxes hold a message: a search, an address or a subject is never read. */
final class MessageBox {

    private static final Pattern OTHER_ID = Pattern.compile(":id/(?:\\w*(?:search|subject|recipient)\\w*|to|cc|bcc|peoplekit\\w*)$");
    private static final Pattern OTHER_HINT = Pattern.compile(
        "search|pesquis|procur|busca|subject|assunto|recipient|destinat|^(?:to|cc|bcc|para|cco|from|de)\\b",
        Pattern.CASE_INSENSITIVE
    );

    private MessageBox() {}

    static boolean is(String id, String hint) {
        return !OTHER_ID.matcher(id).find() && !OTHER_HINT.matcher(hint).find();
    }
}
