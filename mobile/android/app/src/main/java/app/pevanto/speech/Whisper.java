package app.pevanto.speech;

/** The speech engine, `src/main/cpp/voz.cpp`. */
final class Whisper {
    static {
        System.loadLibrary("voz");
    }

    private Whisper() {}

    /** What was said, one segment a line; null when the engine failed. `activity` may be "". */
    static native String transcribe(String model, String activity, float[] samples, String language, int threads);
}
