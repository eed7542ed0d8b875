package app.pevanto.radar;

import android.annotation.SuppressLint;
import android.content.Context;
import android.os.Handler;
import android.os.Looper;
import android.webkit.JavascriptInterface;
import android.webkit.RenderProcessGoneDetail;
import android.webkit.WebView;
import android.webkit.WebViewClient;
import app.pevanto.model.NativeObject;
import org.json.JSONException;

/** The page without a screen that reads sent messages. It has no way to the internet. */
final class RadarPage implements Reading.Page {

    private static final String PAGE = "file:///android_asset/public/radar.html";

    private final Context context;
    private final Handler main = new Handler(Looper.getMainLooper());
    private Reading reading;
    private WebView page;
    private Answers answers;

    /** What the page answers, on a thread of its own. */
    private final class Answers extends NativeObject {

        Answers(WebView page) {
            super(page);
        }

        @JavascriptInterface
        public void pronto() {
            main.post(reading::ready);
        }

        @JavascriptInterface
        public void resultado(String id, String json) {
            main.post(() -> {
                try {
                    reading.answered(id, json);
                } catch (JSONException e) {
                    throw new IllegalStateException(e);
                }
            });
        }

        void read(String id, String request) {
            call("lerRadar", id, request);
        }
    }

    RadarPage(Context context) {
        this.context = context;
    }

    void answerTo(Reading reading) {
        this.reading = reading;
    }

    @Override
    @SuppressLint("SetJavaScriptEnabled")
    public void open() {
        page = new WebView(context);
        page.getSettings().setJavaScriptEnabled(true);
        page.getSettings().setBlockNetworkLoads(true);
        page.setWebViewClient(
            new WebViewClient() {
                @Override
                public boolean onRenderProcessGone(WebView gone, RenderProcessGoneDetail detail) {
                    gone.destroy();
                    if (gone == page) reading.crashed();
                    return true; // else Android ends the whole app
                }
            }
        );
        answers = new Answers(page);
        page.addJavascriptInterface(answers, NativeObject.NAME);
        page.loadUrl(PAGE);
    }

    @Override
    public void read(String id, String request) {
        answers.read(id, request);
    }

    @Override
    public void close() {
        page.destroy();
        page = null;
    }

    @Override
    public void later(long ms, Runnable what) {
        main.postDelayed(what, ms);
    }
}
