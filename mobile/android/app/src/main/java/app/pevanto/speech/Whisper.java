package app.pevanto.speech;

/** The speech engine, `src/main/cpp/voz.cpp`. */
final class Whisper {

    static {
        System.loadLibrary("voz");
    }

    private Whisper() {}

    /** What was said as UTF-8, one segment a line; null when the engine failed. `activity` may be "". */
    static native byte[] transcribe(String model, String activity, float[] samples, String language, int threads);
}
