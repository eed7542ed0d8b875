package app.pevanto;

import android.os.Bundle;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {

    @Override
    protected void onCreate(Bundle saved) {
        registerPlugin(PevantoPlugin.class);
        super.onCreate(saved);
    }
}
