package app.pevanto.model;

import android.content.Context;
import android.os.Handler;
import android.os.Looper;
import android.webkit.JavascriptInterface;
import android.webkit.WebView;
import app.pevanto.files.Assets;
import java.io.IOException;
import org.json.JSONObject;

/** `PevantoNativo` in the app's pages: what they reach without waiting. Its methods run on a thread of the page's own. */
public class NativeObject {

    public static final String NAME = "PevantoNativo";
    private static final String MODEL_FILES = "osterlo/";

    private final Context context;
    private final WebView page;
    private final Handler main = new Handler(Looper.getMainLooper()); // a page without a screen never runs its own posts

    public NativeObject(WebView page) {
        this.page = page;
        context = page.getContext();
    }

    @JavascriptInterface
    public String modeloExiste() {
        return "{\"existe\":" + Assets.has(context, Assets.MODEL) + "}";
    }

    @JavascriptInterface
    public String asset(String name) {
        try {
            return name != null && name.startsWith(MODEL_FILES) ? Assets.text(context, name) : null;
        } catch (IOException e) {
            return null;
        }
    }

    @JavascriptInterface
    public void pedir(String id, int tipo, String json) {
        if (tipo != ModelService.INFO && tipo != ModelService.RUN) return;
        ModelClient.of(context).ask(tipo, json, answer -> call("__pevantoModelo", id, answer));
    }

    /** Calls a function of the page with texts. */
    protected final void call(String function, String... texts) {
        StringBuilder script = new StringBuilder(function).append('(');
        for (int i = 0; i < texts.length; i++) script.append(i == 0 ? "" : ",").append(JSONObject.quote(texts[i]));
        main.post(() -> page.evaluateJavascript(script.append(')').toString(), null));
    }
}
