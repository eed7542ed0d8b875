package app.pevanto.pet;

import android.appwidget.AppWidgetManager;
import android.appwidget.AppWidgetProvider;
import android.content.ComponentName;
import android.content.Context;
import android.content.res.Resources;
import android.graphics.Bitmap;
import android.view.View;
import android.widget.RemoteViews;
import app.pevanto.R;
import app.pevanto.files.Kept;
import app.pevanto.files.Shown;

/** The pet on the home screen, with the day's open tasks and what waits for a decision. */
public class PetWidget extends AppWidgetProvider {

    @Override
    public void onUpdate(Context context, AppWidgetManager widgets, int[] ids) {
        for (int id : ids) widgets.updateAppWidget(id, view(context));
    }

    @Override
    public void onEnabled(Context context) {
        Kept.of(context).counts.add("widget_added");
    }

    @Override
    public void onDisabled(Context context) {
        Kept.of(context).counts.add("widget_removed");
    }

    public static boolean isPlaced(Context context) {
        return AppWidgetManager.getInstance(context).getAppWidgetIds(name(context)).length > 0;
    }

    /** False when this home screen takes no widget from an app. */
    public static boolean place(Context context) {
        AppWidgetManager widgets = AppWidgetManager.getInstance(context);
        return widgets.isRequestPinAppWidgetSupported() && widgets.requestPinAppWidget(name(context), null, null);
    }

    public static void refresh(Context context) {
        if (isPlaced(context)) AppWidgetManager.getInstance(context).updateAppWidget(name(context), view(context));
    }

    private static ComponentName name(Context context) {
        return new ComponentName(context, PetWidget.class);
    }

    private static RemoteViews view(Context context) {
        Shown shown = Kept.of(context).shown;
        Resources texts = Texts.in(context).getResources();
        RemoteViews view = new RemoteViews(context.getPackageName(), R.layout.widget);
        Bitmap picture = PetPicture.read(shown.picture);
        if (picture != null) view.setImageViewBitmap(R.id.pet, picture);
        show(view, R.id.open, shown.open() == 0 ? texts.getString(R.string.none_open) : counted(texts, R.plurals.open, shown.open()));
        show(view, R.id.tasks, shown.tasks());
        show(view, R.id.waiting, shown.waiting() == 0 ? "" : counted(texts, R.plurals.waiting, shown.waiting()));
        boolean needsSwitch = shown.radarOn() && !AccessibilitySwitch.isOn(context);
        show(view, R.id.radar_off, needsSwitch ? texts.getString(R.string.radar_off) : "");
        view.setOnClickPendingIntent(R.id.widget, Opening.pressed(context, "hoje", "widget_tapped"));
        view.setOnClickPendingIntent(R.id.radar_off, Opening.pressed(context, "ajustes", "widget_tapped"));
        return view;
    }

    private static String counted(Resources texts, int text, int n) {
        return texts.getQuantityString(text, n, n);
    }

    private static void show(RemoteViews view, int part, String text) {
        view.setTextViewText(part, text);
        view.setViewVisibility(part, text.isEmpty() ? View.GONE : View.VISIBLE);
    }
}
