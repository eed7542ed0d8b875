package app.pevanto.pet;

import android.content.Context;
import android.provider.Settings;

/** Whether the app's service is on in Android's own settings. */
public final class AccessibilitySwitch {

    private AccessibilitySwitch() {}

    public static boolean isOn(Context context) {
        String services = Settings.Secure.getString(context.getContentResolver(), Settings.Secure.ENABLED_ACCESSIBILITY_SERVICES);
        return services != null && (":" + services).contains(":" + context.getPackageName() + "/");
    }
}
