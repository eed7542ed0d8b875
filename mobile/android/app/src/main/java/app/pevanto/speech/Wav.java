package app.pevanto.speech;

import java.nio.ByteBuffer;
import java.nio.ByteOrder;
import java.nio.charset.StandardCharsets;

/** A recording as the page makes it: 16 kHz, one channel, 16 bits. */
final class Wav {

    static final int HEADER = 44;
    static final int BYTES_PER_SECOND = 32_000;
    static final long LONGEST = HEADER + 600L * BYTES_PER_SECOND;

    private Wav() {}

    /** Null: this is no such recording. */
    static float[] samples(byte[] wav) {
        if (wav.length <= HEADER || !"RIFF".equals(tag(wav, 0)) || !"WAVE".equals(tag(wav, 8))) return null;
        ByteBuffer sound = ByteBuffer.wrap(wav, HEADER, wav.length - HEADER).order(ByteOrder.LITTLE_ENDIAN);
        float[] samples = new float[sound.remaining() / 2];
        for (int i = 0; i < samples.length; i++) samples[i] = sound.getShort() / 32_768f;
        return samples;
    }

    private static String tag(byte[] wav, int at) {
        return new String(wav, at, 4, StandardCharsets.US_ASCII);
    }
}
