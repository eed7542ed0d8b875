package app.pevanto.radar;

import java.util.ArrayList;
import java.util.List;
import java.util.Locale;
import java.util.regex.Pattern;

/**
 * Was it sent, or only deleted? What leaves the message box and then stands in the conversation was sent. Nothing else of the
 * screen is kept but the chat's name.
 */
public final class ChatScreen {

    private static final int MOST_NODES = 3000;
    private static final int COMPARED = 200; // long messages are shown cut
    private static final Pattern MARKS = Pattern.compile("[*_~`\u200B-\u200F\u2060\uFEFF]"); // "*hoje*" is shown bold
    private static final Pattern SPACE = Pattern.compile("\\s+");
    private static final Pattern UNSENT = Pattern.compile("^(?:rascunho|draft)\\b");
    private static final Pattern CHAT_NAME = Pattern.compile(":id/conversation_contact_name$");

    private final String message;
    private final List<ScreenNode> above = new ArrayList<>();
    private int looked;
    private boolean hasBox;
    private int listTop = -1;

    private ChatScreen(String message) {
        String plain = plain(message);
        this.message = plain.substring(0, Math.min(COMPARED, plain.length()));
    }

    /** The sent message with its conversation; null while the screen doesn't show it. */
    public static Sent find(ScreenNode screen, String message) {
        ChatScreen seen = new ChatScreen(message);
        seen.look(screen, null);
        // a list of chats shows drafts too, but has no message box
        return seen.hasBox && seen.listTop >= 0 ? new Sent(message, seen.chatName()) : null;
    }

    private void look(ScreenNode node, ScreenNode list) {
        if (++looked > MOST_NODES) return;
        if (node.isEditable()) {
            hasBox |= !plain(node.text()).contains(message);
            return;
        }
        if (shows(node.text()) || shows(node.description())) listTop = (list == null ? node : list).top();
        if (list == null && node.text().codePoints().anyMatch(Character::isLetter)) above.add(node);
        for (ScreenNode child : node.children()) look(child, node.isList() ? node : list);
    }

    private boolean shows(String text) {
        String plain = plain(text);
        return plain.contains(message) && !UNSENT.matcher(plain).find();
    }

    /** The highest text above the conversation; what stands below it is "online" and the like. */
    private String chatName() {
        ScreenNode name = null;
        for (ScreenNode node : above) {
            if (CHAT_NAME.matcher(node.id()).find()) return node.text().trim();
            if (node.top() < listTop && (name == null || node.top() < name.top())) name = node;
        }
        return name == null ? "" : name.text().trim();
    }

    private static String plain(String text) {
        return SPACE.matcher(MARKS.matcher(text).replaceAll("")).replaceAll(" ").trim().toLowerCase(Locale.ROOT);
    }
}
