package app.pevanto.radar;

import java.util.ArrayList;
import java.util.List;

/** A made-up screen: each part stands 10 below the one before it. */
final class Screen implements ScreenNode {

    private final String kind;
    private final String id;
    private final String text;
    private final String description;
    private final List<ScreenNode> children = new ArrayList<>();
    private int top;

    private Screen(String kind, String id, String text, String description, Screen... children) {
        this.kind = kind;
        this.id = id;
        this.text = text;
        this.description = description;
        for (Screen child : children) this.children.add(child);
    }

    static Screen of(Screen... parts) {
        Screen screen = new Screen("", "", "", "", parts);
        screen.place(0);
        return screen;
    }

    static Screen list(Screen... rows) {
        return new Screen("list", "", "", "", rows);
    }

    static Screen group(Screen... parts) {
        return new Screen("", "", "", "", parts);
    }

    static Screen text(String text) {
        return text("", text);
    }

    static Screen text(String id, String text) {
        return new Screen("", id, text, "");
    }

    static Screen readOut(String description) {
        return new Screen("", "", "", description);
    }

    static Screen box(String text) {
        return new Screen("box", "", text, "");
    }

    /** Drawn above what comes before it, as some apps do with their title. */
    Screen at(int y) {
        top = -1000 + y;
        return this;
    }

    private int place(int y) {
        if (top >= 0) top = y;
        for (ScreenNode child : children) y = ((Screen) child).place(y + 10);
        return y;
    }

    @Override
    public String id() {
        return id;
    }

    @Override
    public String text() {
        return text;
    }

    @Override
    public String description() {
        return description;
    }

    @Override
    public boolean isEditable() {
        return kind.equals("box");
    }

    @Override
    public boolean isList() {
        return kind.equals("list");
    }

    @Override
    public int top() {
        return top;
    }

    @Override
    public List<ScreenNode> children() {
        return children;
    }
}
