/** A recording as the speech program takes it: one channel, 16-bit samples, 16,000 a second. */
const RATE = 16_000;
const HEADER = 44;

export async function recordingToWav(recording: Blob): Promise<Uint8Array> {
  // decoding into a context resamples to its rate; this kind needs no sound card
  const audio = await new OfflineAudioContext(1, 1, RATE).decodeAudioData(await recording.arrayBuffer());
  const channels = Array.from({ length: audio.numberOfChannels }, (_, i) => audio.getChannelData(i));
  const samples = new Float32Array(audio.length);
  for (const channel of channels) for (let i = 0; i < samples.length; i++) samples[i]! += channel[i]! / channels.length;
  return wavFromSamples(samples, audio.sampleRate);
}

/** Samples outside −1 to 1 are cut there. */
export function wavFromSamples(samples: Float32Array, rate: number): Uint8Array {
  const size = samples.length * 2;
  const wav = new DataView(new ArrayBuffer(HEADER + size));
  const text = (at: number, letters: string) => {
    for (let i = 0; i < letters.length; i++) wav.setUint8(at + i, letters.charCodeAt(i));
  };
  text(0, 'RIFF');
  wav.setUint32(4, HEADER - 8 + size, true);
  text(8, 'WAVEfmt ');
  wav.setUint32(16, 16, true); // size of what describes the format
  wav.setUint16(20, 1, true); // plain samples
  wav.setUint16(22, 1, true); // channels
  wav.setUint32(24, rate, true);
  wav.setUint32(28, rate * 2, true);
  wav.setUint16(32, 2, true);
  wav.setUint16(34, 16, true);
  text(36, 'data');
  wav.setUint32(40, size, true);
  samples.forEach((sample, i) => {
    const level = Math.max(-1, Math.min(1, sample || 0));
    wav.setInt16(HEADER + 2 * i, Math.round(level * (level < 0 ? 32_768 : 32_767)), true);
  });
  return new Uint8Array(wav.buffer);
}
