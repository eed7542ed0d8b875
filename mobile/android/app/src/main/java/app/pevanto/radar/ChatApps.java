package app.pevanto.radar;

import java.util.Set;

/** The apps whose sent messages are read. The page counts them under the same packages. */
public final class ChatApps {

    static final Set<String> CHATS = Set.of(
        "com.whatsapp",
        "com.whatsapp.w4b",
        "org.telegram.messenger",
        "org.thunderdog.challegram",
        "com.microsoft.teams",
        "com.Slack",
        "com.discord",
        "com.google.android.apps.messaging",
        "com.samsung.android.messaging",
        "com.instagram.android",
        "com.facebook.orca",
        "com.google.android.apps.dynamite"
    );
    static final Set<String> MAILS = Set.of("com.google.android.gm", "com.microsoft.office.outlook");

    private ChatApps() {}

    public static boolean isChat(String app) {
        return CHATS.contains(app);
    }

    public static boolean isMail(String app) {
        return MAILS.contains(app);
    }
}
