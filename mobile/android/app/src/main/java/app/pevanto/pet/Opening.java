package app.pevanto.pet;

import android.app.PendingIntent;
import android.content.Context;
import android.content.Intent;

/** Opens the app at one of its screens, "hoje" or "ajustes". */
public final class Opening {

    public static final String SCREEN = "abrir";
    public static final String COUNTED = "contar"; // what the press is counted as

    private Opening() {}

    static Intent at(Context context, String screen) {
        return context
            .getPackageManager()
            .getLaunchIntentForPackage(context.getPackageName())
            .putExtra(SCREEN, screen)
            .addFlags(Intent.FLAG_ACTIVITY_NEW_TASK);
    }

    static PendingIntent pressed(Context context, String screen, String counted) {
        Intent open = at(context, screen).putExtra(COUNTED, counted);
        return PendingIntent.getActivity(
            context,
            screen.hashCode(),
            open,
            PendingIntent.FLAG_UPDATE_CURRENT | PendingIntent.FLAG_IMMUTABLE
        );
    }
}
