package app.pevanto.files;

import android.content.Context;
import java.io.File;

/** What lies on the phone's disk, one of each in the app's process: the page's folder, and beside it what this side keeps. */
public final class Kept {

    private static Kept kept;

    public final DataFolder data;
    public final Choices choices;
    public final PromiseStore promises;
    public final Counts counts;
    public final Shown shown;

    public static synchronized Kept of(Context context) {
        if (kept == null) kept = new Kept(context.getFilesDir());
        return kept;
    }

    private Kept(File root) {
        File folder = new File(root, "data");
        data = new DataFolder(folder);
        choices = new Choices(new File(folder, "settings.json"));
        promises = new PromiseStore(new File(root, "promessas.json"));
        counts = new Counts(new File(root, "contagens.json"));
        shown = new Shown(root);
    }
}
