package app.pevanto;

import android.os.Bundle;
import android.webkit.RenderProcessGoneDetail;
import android.webkit.WebView;
import app.pevanto.files.Kept;
import com.getcapacitor.BridgeActivity;
import com.getcapacitor.WebViewListener;

/** The page's home. The app's process outlives it while the Accessibility service is on. */
public class MainActivity extends BridgeActivity {

    private static volatile boolean isOnScreen;

    /** The page itself draws the pet then. */
    static boolean isOnScreen() {
        return isOnScreen;
    }

    @Override
    protected void onCreate(Bundle saved) {
        registerPlugin(PevantoPlugin.class);
        super.onCreate(saved);
        if (getBridge() == null) return; // a phone without a WebView
        getBridge().addWebViewListener(
            new WebViewListener() {
                /** Android took the page's memory. Left unanswered, that would end the whole app, and the radar with it. */
                @Override
                public boolean onRenderProcessGone(WebView page, RenderProcessGoneDetail detail) {
                    Kept.of(page.getContext()).counts.add("renderer_crashed");
                    if (isOnScreen) recreate();
                    else finish(); // it opens anew when somebody comes back to it
                    return true;
                }
            }
        );
    }

    @Override
    public void onStart() {
        super.onStart();
        setOnScreen(true);
    }

    @Override
    public void onStop() {
        super.onStop();
        setOnScreen(false);
    }

    private static void setOnScreen(boolean now) {
        isOnScreen = now;
        SeeingService.refreshPet();
    }
}
