package app.pevanto.radar;

import android.graphics.Rect;
import android.view.accessibility.AccessibilityNodeInfo;
import java.util.ArrayList;
import java.util.List;

/** A part of the screen as Android tells it. A password's text is never asked for. */
final class SeenNode implements ScreenNode {

    private final AccessibilityNodeInfo node;

    SeenNode(AccessibilityNodeInfo node) {
        this.node = node;
    }

    static String textOf(CharSequence text) {
        return text == null ? "" : text.toString();
    }

    @Override
    public String id() {
        return textOf(node.getViewIdResourceName());
    }

    @Override
    public String text() {
        return node.isPassword() ? "" : textOf(node.getText());
    }

    @Override
    public String description() {
        return node.isPassword() ? "" : textOf(node.getContentDescription());
    }

    @Override
    public boolean isEditable() {
        return node.isEditable();
    }

    @Override
    public boolean isList() {
        return node.isScrollable() || node.getCollectionInfo() != null;
    }

    @Override
    public int top() {
        Rect place = new Rect();
        node.getBoundsInScreen(place);
        return place.top;
    }

    @Override
    public List<ScreenNode> children() {
        List<ScreenNode> children = new ArrayList<>();
        for (int i = 0; i < node.getChildCount(); i++) {
            AccessibilityNodeInfo child = node.getChild(i);
            if (child != null) children.add(new SeenNode(child));
        }
        return children;
    }
}
