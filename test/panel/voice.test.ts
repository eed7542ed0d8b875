/*
 * Checks three helpers around voice input: WAV packing, the sentence for a microphone error, and
 * the size shown for a model.
 */
import { expect, test } from 'vitest';
import { micError } from '../../panel/voice/recorder.ts';
import { megabytes } from '../../panel/voice/voice-model.ts';
import { wavFromSamples } from '../../panel/voice/wav.ts';

test('samples become a WAV with a header of 44 bytes; what is too loud is cut, never wrapped', () => {
  const wav = wavFromSamples(Float32Array.of(0, 1, -1, 0.5, 7, -7, Number.NaN), 16_000);
  const view = new DataView(wav.buffer);
  expect(new TextDecoder('latin1').decode(wav.subarray(0, 44))).toMatch(/^RIFF.{4}WAVEfmt .{20}data.{4}$/s);
  // Seven samples of 2 bytes make 14 bytes of data; the RIFF size adds the other 36 and is 50, and
  // 16,000 samples a second make 32,000 bytes.
  expect([4, 16, 24, 28, 40].map((at) => view.getUint32(at, true))).toEqual([50, 16, 16_000, 32_000, 14]);
  expect([20, 22, 32, 34].map((at) => view.getUint16(at, true))).toEqual([1, 1, 2, 16]);
  expect([...new Int16Array(wav.buffer, 44)]).toEqual([0, 32_767, -32_768, 16_384, 32_767, -32_768, 0]);
});

test.each([
  ['SecurityError', 'O microfone está bloqueado'],
  ['OverconstrainedError', 'Não achei um microfone'],
  ['TypeError', 'Não consegui usar o microfone agora'],
])('%s', (name, sentence) => expect(micError({ name })).toContain(sentence));

// A megabyte is a million bytes here: 487.6 rounds to 488.
test('the size is told in whole megabytes', () => expect(megabytes({ modelBytes: 487_601_967 })).toBe(488));
