package app.pevanto.radar;

import java.util.LinkedHashMap;
import java.util.Map;
import java.util.regex.Matcher;
import java.util.regex.Pattern;

/** A mail while it is written. It leaves the screen when it is sent, so the press on "Enviar" tells. */
public final class MailDraft {
    private static final Pattern NO_BODY = Pattern.compile(
        "subject|assunto|search|pesquis|busca|recipient|destinat|^(?:to|cc|bcc|para|cco|from|de)\\b|:id/(?:to|cc|bcc|peoplekit\\w*)\\b",
        Pattern.CASE_INSENSITIVE
    );
    private static final Pattern SEND = Pattern.compile("^(?:enviar|send)(?: e-?mail| mensagem| message| agora| now)?$|:id/(?:send|menu_send)$", Pattern.CASE_INSENSITIVE);
    /** Where the answered mail or the signature begins. */
    private static final Pattern END = Pattern.compile(
        "^\\s*(?:>|-- *$|_{10,}|-{3,}|(?:On|Em) .{6,200}(?:wrote|escreveu):|(?:From|De): |Sent from |Enviado d[eo] |Get Outlook |Obter o Outlook )",
        Pattern.CASE_INSENSITIVE | Pattern.MULTILINE
    );

    private final Map<String, String> boxes = new LinkedHashMap<>();

    /** `name` is what the box is called on the screen or by its app. */
    public void typed(String name, String text) {
        if (!NO_BODY.matcher(name).find()) boxes.put(name, text);
    }

    /** What was written, when the pressed control sends it; else "". */
    public String pressed(String control) {
        if (!SEND.matcher(control.trim()).find()) return "";
        String body = "";
        for (String text : boxes.values()) if (text.length() > body.length()) body = text;
        boxes.clear();
        Matcher end = END.matcher(body);
        return (end.find() ? body.substring(0, end.start()) : body).trim();
    }

    public void forget() {
        boxes.clear();
    }
}
