package app.pevanto.radar;

import java.util.List;

/** One thing on another app's screen, as far as the radar looks at it. A text that there isn't is "". */
public interface ScreenNode {
    String id(); // the app's own name for it, such as "com.whatsapp:id/entry"

    String text();

    String description(); // what is read out for it

    boolean isEditable();

    boolean isList();

    int top();

    List<ScreenNode> children();
}
