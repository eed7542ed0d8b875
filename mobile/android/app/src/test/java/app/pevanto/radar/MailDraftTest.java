package app.pevanto.radar;

import static org.junit.Assert.assertEquals;
import static org.junit.Assert.assertFalse;
import static org.junit.Assert.assertTrue;

import org.junit.Test;

public class MailDraftTest {

    private static String sent(String typed, String pressed) {
        MailDraft mail = new MailDraft();
        mail.typed("com.google.android.gm:id/to", "", "gilda@example.com, tadeu@example.com, e muita gente mais que não é o texto");
        mail.typed(
            "com.google.android.gm:id/subject",
            "Assunto",
            "O relatório que eu tinha prometido na semana passada e ainda não mandei"
        );
        mail.typed("", "Escrever e-mail", typed.substring(0, typed.length() / 2));
        mail.typed("", "Escrever e-mail", typed);
        return mail.pressed(pressed);
    }

    @Test
    public void theBodyIsTakenWhenItIsSentAndOnlyThen() {
        String body = "Oi Gilda,\nmando o relatório amanhã cedo.";
        for (String send : new String[] { "Enviar", "Send", "Enviar e-mail", "com.google.android.gm:id/send" })
            assertEquals(send, body, sent(body, send));
        for (String other : new String[] { "", "Descartar", "Anexar arquivo", "Enviar feedback", "Resend" })
            assertEquals(other, "", sent(body, other));
    }

    @Test
    public void theAnsweredMailAndTheSignatureStayOut() {
        String own = "Mando amanhã cedo.";
        for (String rest : new String[] {
            "Em qua., 23 de dez. de 2026 às 09:41, Gilda <gilda@example.com> escreveu:\n> me manda o relatório?",
            "On Wed, Dec 23, 2026 at 9:41 AM Gilda wrote:\n> I'll send mine tonight",
            "________________________________\nDe: Gilda",
            "Obter o Outlook para Android",
            "-- \nTadeu",
        })
            assertEquals(own, sent(own + "\n\n" + rest, "Enviar"));
    }

    @Test
    public void onlyMessageBoxesAreRead() {
        for (String hint : new String[] {
            "Mensagem",
            "Digite uma mensagem",
            "Conversar com @gilda",
            "Aa",
            "",
            "Message",
            "Escrever e-mail",
        })
            assertTrue(hint, MessageBox.is("com.whatsapp:id/entry", hint));
        for (String hint : new String[] { "Pesquisar…", "Search in emails", "Buscar", "Assunto", "Para", "Cc" })
            assertFalse(hint, MessageBox.is("", hint));
        assertFalse(MessageBox.is("com.whatsapp:id/search_src_text", ""));
    }

    @Test
    public void aLongerMailThatWasLeftUnsentIsNotTakenForTheNextOne() {
        MailDraft mail = new MailDraft();
        mail.typed("", "Escrever e-mail", "Prometo terminar a planilha inteira até sexta, com todos os anexos");
        mail.typed("", "Responder", "Ligo às três");
        assertEquals("Ligo às três", mail.pressed("Enviar"));
    }

    @Test
    public void aSentMailIsForgotten() {
        MailDraft mail = new MailDraft();
        mail.typed("", "", "Mando amanhã");
        assertEquals("Mando amanhã", mail.pressed("Enviar"));
        assertEquals("", mail.pressed("Enviar"));
    }
}
