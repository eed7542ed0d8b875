package app.pevanto;

import android.content.Context;
import android.content.pm.ApplicationInfo;
import android.content.pm.PackageManager;
import android.os.Build;
import app.pevanto.files.Assets;
import app.pevanto.files.Kept;
import app.pevanto.pet.AccessibilitySwitch;
import app.pevanto.pet.PetWidget;
import java.util.Locale;
import org.json.JSONException;
import org.json.JSONObject;

/** What the page shows and counts of the phone. */
final class PhoneState {

    private PhoneState() {}

    static JSONObject read(Context context, Kept kept) throws PackageManager.NameNotFoundException, JSONException {
        boolean isEmulator =
            Build.FINGERPRINT.contains("generic") || Build.HARDWARE.matches("goldfish|ranchu") || Build.PRODUCT.contains("sdk");
        return new JSONObject()
            .put("versao", context.getPackageManager().getPackageInfo(context.getPackageName(), 0).versionName)
            .put("idioma", Locale.getDefault().toLanguageTag())
            .put("acessibilidade", AccessibilitySwitch.isOn(context))
            .put("consentiu", kept.choices.agreed())
            .put("bolha", kept.shown.isFloating())
            .put("widget", PetWidget.isPlaced(context))
            .put("modelo", Assets.has(context, Assets.MODEL))
            .put("depuracao", (context.getApplicationInfo().flags & ApplicationInfo.FLAG_DEBUGGABLE) != 0)
            .put("emulador", isEmulator);
    }
}
