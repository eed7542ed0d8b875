/*
 * Runs the built whisper-cli through createVoice on a silent recording, with a small model written
 * on the spot from three given pieces of text. The expected sentence therefore shows that
 * arguments, model file and output file fit together, not how well speech is recognised. Where the
 * program isn't built, the test is skipped.
 */
import { existsSync, mkdirSync, mkdtempSync, rmSync, statSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { createVoice, whisperFolder } from '../../../desktop/speech/voice.ts';
// @ts-expect-error a plain script
import { writeSayingModel } from '../../speech-test-model.mjs';

const binDir = whisperFolder({ project: process.cwd() });
const present = existsSync(join(binDir, 'whisper-cli')); // scripts/speech/build-whisper.mjs brings it

test.runIf(present)('the real speech program takes our arguments and files', { timeout: 120_000 }, async () => {
  const folder = mkdtempSync(join(tmpdir(), 'voz é '));
  try {
    mkdirSync(join(folder, 'voz'));
    const path = join(folder, 'voz', 'm.bin');
    writeSayingModel(path, [' Comprar', ' pão', ' amanhã']);
    // 44 bytes of header, then 3 seconds at 32,000 bytes each (16,000 samples of 2 bytes).
    // Buffer.alloc fills with zeros, which is silence.
    const wav = Buffer.alloc(44 + 3 * 32_000);
    wav.write('RIFF');
    wav.writeUInt32LE(wav.length - 8, 4);
    wav.write('WAVEfmt ', 8);
    wav.writeUInt32LE(16, 16);
    wav.writeUInt16LE(1, 20); // PCM
    wav.writeUInt16LE(1, 22); // mono
    wav.writeUInt32LE(16_000, 24);
    wav.writeUInt32LE(32_000, 28);
    wav.writeUInt16LE(2, 32);
    wav.writeUInt16LE(16, 34);
    wav.write('data', 36);
    wav.writeUInt32LE(wav.length - 44, 40);
    // The size is the real one but the hash isn't, and the transcription still succeeds.
    const model = { file: 'm.bin', url: '', bytes: statSync(path).size, sha256: 'x' };
    const answer = await createVoice({ folder, binDir, model }).transcribe(wav);
    expect(answer).toMatchObject({ ok: true, text: 'Comprar pão amanhã', audioSeconds: 3 });
  } finally {
    rmSync(folder, { recursive: true });
  }
});
