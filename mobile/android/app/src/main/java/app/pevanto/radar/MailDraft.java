package app.pevanto.radar;

import java.util.regex.Matcher;
import java.util.regex.Pattern;

/** A mail while it is written. It leaves the screen when it is sent, so the press on "Enviar" tells. */
public final class MailDraft {

    private static final Pattern SEND = Pattern.compile(
        "^(?:enviar|send)(?: e-?mail| mensagem| message| agora| now)?$|:id/(?:send|menu_send)$",
        Pattern.CASE_INSENSITIVE
    );
    /** Where the answered mail or the signature begins. */
    private static final Pattern END = Pattern.compile(
        "^\\s*(?:>|-- *$|_{10,}|-{3,}|(?:On|Em) .{6,200}(?:wrote|escreveu):|(?:From|De): |Sent from |Enviado d[eo] |Get Outlook |Obter o Outlook )",
        Pattern.CASE_INSENSITIVE | Pattern.MULTILINE
    );

    private String written = ""; // in the box that was typed in last

    public void typed(String id, String hint, String text) {
        if (MessageBox.is(id, hint)) written = text;
    }

    /** What was written, when the pressed control sends it; else "". */
    public String pressed(String control) {
        if (!SEND.matcher(control.trim()).find()) return "";
        String body = written;
        written = "";
        Matcher end = END.matcher(body);
        return (end.find() ? body.substring(0, end.start()) : body).trim();
    }
}
