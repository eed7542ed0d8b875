package app.pevanto.pet;

import android.graphics.Bitmap;
import android.graphics.BitmapFactory;
import java.io.File;

/** The pet as the page last drew it, no larger than a home screen takes. */
final class PetPicture {

    private static final int MOST_PIXELS = 320; // on a side

    private PetPicture() {}

    /** Null: there is none yet. */
    static Bitmap read(File file) {
        BitmapFactory.Options options = new BitmapFactory.Options();
        options.inJustDecodeBounds = true;
        BitmapFactory.decodeFile(file.getPath(), options);
        options.inJustDecodeBounds = false;
        options.inSampleSize = 1;
        while (Math.max(options.outWidth, options.outHeight) / options.inSampleSize > MOST_PIXELS) options.inSampleSize *= 2;
        return BitmapFactory.decodeFile(file.getPath(), options);
    }
}
