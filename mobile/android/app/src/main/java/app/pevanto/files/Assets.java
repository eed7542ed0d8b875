package app.pevanto.files;

import android.content.Context;
import java.io.ByteArrayOutputStream;
import java.io.IOException;
import java.io.InputStream;
import java.nio.charset.StandardCharsets;
import org.json.JSONException;
import org.json.JSONObject;

/** What the app brings with it. */
public final class Assets {

    public static final String MODEL = "osterlo/osterlo.onnx";

    private Assets() {}

    public static boolean has(Context context, String name) {
        try (InputStream in = context.getAssets().open(name)) {
            return true;
        } catch (IOException e) {
            return false;
        }
    }

    public static byte[] bytes(Context context, String name) throws IOException {
        try (InputStream in = context.getAssets().open(name)) {
            ByteArrayOutputStream all = new ByteArrayOutputStream(Math.max(in.available(), 32));
            byte[] piece = new byte[64 * 1024];
            for (int n; (n = in.read(piece)) >= 0; ) all.write(piece, 0, n);
            return all.toByteArray();
        }
    }

    public static String text(Context context, String name) throws IOException {
        return new String(bytes(context, name), StandardCharsets.UTF_8);
    }

    /** The project's own addresses and the speech model's pin, as they were when the app was built. */
    public static JSONObject published(Context context) {
        try {
            return new JSONObject(text(context, "publicado.json"));
        } catch (IOException | JSONException e) {
            throw new IllegalStateException("built without publicado.json", e);
        }
    }
}
