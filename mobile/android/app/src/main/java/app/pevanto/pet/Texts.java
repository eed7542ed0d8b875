package app.pevanto.pet;

import android.content.Context;
import android.content.res.Configuration;
import app.pevanto.files.Kept;
import java.util.Locale;

/** The native texts, in the language of the app rather than the phone's. */
public final class Texts {

    private Texts() {}

    public static Context in(Context context) {
        Configuration own = new Configuration(context.getResources().getConfiguration());
        own.setLocale(Kept.of(context).choices.isEnglish() ? Locale.ENGLISH : new Locale("pt"));
        return context.createConfigurationContext(own);
    }
}
