package app.pevanto.radar;

/** A message that the person sent. */
public final class Sent {

    public final String message;
    public final String conversation; // the chat's name, usually the other person's; "" when the screen doesn't tell

    public Sent(String message, String conversation) {
        this.message = message;
        this.conversation = conversation;
    }
}
