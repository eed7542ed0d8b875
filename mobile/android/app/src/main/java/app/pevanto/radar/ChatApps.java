package app.pevanto.radar;

import java.util.Map;

/** The apps whose sent messages are read. Their names stand here, since Android tells no app of the others. */
public final class ChatApps {

    private static final Map<String, String> CHATS = Map.ofEntries(
        Map.entry("com.whatsapp", "WhatsApp"),
        Map.entry("com.whatsapp.w4b", "WhatsApp Business"),
        Map.entry("org.telegram.messenger", "Telegram"),
        Map.entry("org.thunderdog.challegram", "Telegram X"),
        Map.entry("com.microsoft.teams", "Teams"),
        Map.entry("com.Slack", "Slack"),
        Map.entry("com.discord", "Discord"),
        Map.entry("com.google.android.apps.messaging", "Google Messages"),
        Map.entry("com.samsung.android.messaging", "Samsung Messages"),
        Map.entry("com.instagram.android", "Instagram"),
        Map.entry("com.facebook.orca", "Messenger"),
        Map.entry("com.google.android.apps.dynamite", "Google Chat")
    );
    private static final Map<String, String> MAILS = Map.of("com.google.android.gm", "Gmail", "com.microsoft.office.outlook", "Outlook");

    private ChatApps() {}

    public static boolean isChat(String app) {
        return CHATS.containsKey(app);
    }

    public static boolean isMail(String app) {
        return MAILS.containsKey(app);
    }

    public static String label(String app) {
        return isMail(app) ? MAILS.get(app) : CHATS.get(app);
    }
}
