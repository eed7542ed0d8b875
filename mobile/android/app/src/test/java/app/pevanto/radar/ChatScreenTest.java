package app.pevanto.radar;

import static app.pevanto.radar.Screen.box;
import static app.pevanto.radar.Screen.group;
import static app.pevanto.radar.Screen.list;
import static app.pevanto.radar.Screen.readOut;
import static app.pevanto.radar.Screen.text;
import static org.junit.Assert.assertEquals;
import static org.junit.Assert.assertNotNull;
import static org.junit.Assert.assertNull;

import java.util.LinkedHashMap;
import java.util.Map;
import org.junit.Test;

public class ChatScreenTest {

    private static final String MESSAGE = "Te mando o relatório amanhã cedo";

    private static Screen whatsApp(String last, String typed) {
        return Screen.of(
            group(readOut("Voltar"), text("com.whatsapp:id/conversation_contact_name", "Gilda Prates"), text("online")),
            list(group(text("Oi, e o relatório?"), text("09:41")), group(text(last), text("09:42"), readOut("Enviada"))),
            group(readOut("Emoji"), box(typed), readOut("Mensagem de voz"))
        );
    }

    @Test
    public void eachAppShowsASentMessageInItsOwnWay() {
        Map<String, Screen> screens = new LinkedHashMap<>();
        screens.put("WhatsApp", whatsApp(MESSAGE, "Mensagem"));
        // draws its rows itself and reads each out as one; its title comes last and stands on top
        screens.put(
            "Telegram",
            Screen.of(
                list(readOut("Oi, e o relatório?\nRecebida às 09:41"), readOut(MESSAGE + "\nEnviada às 09:42, não lida")),
                box("Mensagem"),
                group(readOut("Voltar"), text("Gilda Prates").at(5), text("visto por último às 09:40").at(15))
            )
        );
        screens.put(
            "Teams",
            Screen.of(
                group(readOut("Navegar para cima"), text("Gilda Prates"), text("Disponível")),
                list(group(readOut("Você, " + MESSAGE + ", 09:42"))),
                group(box("Digite uma mensagem"), readOut("Enviar"))
            )
        );
        screens.put(
            "Slack",
            Screen.of(
                group(text("3"), text("Gilda Prates")), // how many are unread
                list(group(text("eu"), text("9:42"), text(MESSAGE))),
                box("")
            )
        );
        screens.put(
            "Discord",
            Screen.of(text("Gilda Prates"), list(group(readOut("eu, " + MESSAGE + " 09:42"))), box("Conversar com @gilda"))
        );
        screens.put(
            "Mensagens",
            Screen.of(group(text("Gilda Prates")), list(group(readOut("Você disse " + MESSAGE + " 09:42"))), box("Mensagem de texto"))
        );
        screens.put("Instagram", Screen.of(group(text("Gilda Prates"), text("gilda.p")), list(text(MESSAGE)), box("Mensagem...")));
        screens.put("Messenger", Screen.of(group(text("Gilda Prates"), text("Ativa agora")), list(group(text(MESSAGE))), box("Aa")));
        screens.put(
            "Google Chat",
            Screen.of(group(text("Gilda Prates")), list(group(text("Você"), text("agora"), text(MESSAGE))), box("Histórico ativado"))
        );
        screens.forEach((app, screen) -> {
            Sent sent = ChatScreen.find(screen, MESSAGE);
            assertNotNull(app, sent);
            assertEquals(app, MESSAGE + " → Gilda Prates", sent.message + " → " + sent.conversation);
        });
    }

    @Test
    public void aLongOrFormattedMessageIsKnownByHowItIsShown() {
        String body = "vou mandar o relatório ".repeat(40);
        assertNotNull(ChatScreen.find(whatsApp(body.substring(0, 700) + "… Ler mais", ""), body));
        assertNotNull(ChatScreen.find(whatsApp("Mando hoje\nsem falta", ""), "Mando *hoje*\nsem  falta"));
    }

    @Test
    public void whatWasOnlyDeletedOrLeftAsADraftWasNotSent() {
        assertNull("deleted", ChatScreen.find(whatsApp("Oi, e o relatório?", ""), MESSAGE));
        assertNull("still in the box", ChatScreen.find(whatsApp(MESSAGE, MESSAGE), MESSAGE));
        assertNull(
            "back in the list of chats",
            ChatScreen.find(Screen.of(text("WhatsApp"), list(group(text("Gilda Prates"), text("Rascunho: " + MESSAGE)))), MESSAGE)
        );
        assertNull(
            "a list with a search above it",
            ChatScreen.find(Screen.of(box("Pesquisar"), list(group(text("Gilda Prates"), readOut("Draft: " + MESSAGE)))), MESSAGE)
        );
    }
}
