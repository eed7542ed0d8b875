import { execFileSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { checkNotes, copyModel, copySpeechFile } from '../../mobile/scripts/assets.mjs';
import { fetchWhisperSource } from '../../mobile/scripts/fetch-whisper-src.mjs';

let root = '';
beforeEach(() => {
  root = mkdtempSync(join(tmpdir(), 'phone-assets-'));
});
afterEach(() => rmSync(root, { recursive: true }));
const put = (file: string, text: string) => {
  mkdirSync(dirname(join(root, file)), { recursive: true });
  writeFileSync(join(root, file), text);
};
const FILES = ['osterlo.onnx', 'tokenizer.json', 'verbos.json', 'cabeca.json'];

test('a version of the app needs its release note', () => {
  put('mobile/android/app/build.gradle', 'versionName "0.2.0"');
  put('mobile/src/novidades.ts', "'0.1.0': {}");
  expect(() => checkNotes(root)).toThrow('falta a nota da versão 0.2.0');
  put('mobile/src/novidades.ts', "'0.2.0': {}");
  checkNotes(root);
});

test("a model of the phone's own goes into the app, else the desktop's; only what changed is copied", () => {
  expect(() => copyModel(root)).toThrow('osterlo.onnx');
  for (const name of FILES) put(`vendor/osterlo/${name}`, 'pc');
  expect(copyModel(root)).toEqual(FILES);
  for (const name of FILES) put(`mobile/vendor/osterlo-int8/${name}`, name === 'osterlo.onnx' ? '8b' : 'pc'); // of the same size
  expect(copyModel(root)).toEqual(['osterlo.onnx']);
  expect(copyModel(root)).toEqual([]);
  rmSync(join(root, 'mobile/vendor/osterlo-int8/verbos.json'));
  expect(() => copyModel(root)).toThrow('verbos.json');
});

test('the speech file comes from whichever system has it', () => {
  expect(copySpeechFile(root)).toBe(false);
  put('vendor/whisper/linux/ggml-silero-v6.2.0.bin', 'vad');
  expect(copySpeechFile(root)).toBe(true);
  expect(readFileSync(join(root, 'mobile/android/app/src/main/assets/voz/ggml-silero-v6.2.0.bin'), 'utf8')).toBe('vad');
});

test("the speech engine's source is checked before it is unpacked, and fetched once", async () => {
  put('whisper.cpp-1.9.2/CMakeLists.txt', 'project(whisper)');
  execFileSync('tar', ['-czf', 'source.tgz', 'whisper.cpp-1.9.2'], { cwd: root });
  const bytes = readFileSync(join(root, 'source.tgz'));
  const get = vi.fn(async () => new Response(bytes));
  const sha256 = createHash('sha256').update(bytes).digest('hex');
  await expect(fetchWhisperSource({ root, sha256: 'other', get })).rejects.toThrow(`SHA-256 não confere: ${sha256}`);
  expect(existsSync(join(root, 'mobile/vendor/whisper-v1.9.2.tar.gz'))).toBe(false);
  expect(await fetchWhisperSource({ root, sha256, get })).toContain('whisper.cpp v1.9.2 em');
  expect(await fetchWhisperSource({ root, sha256, get })).toContain('já está');
  expect([get.mock.calls.length, existsSync(join(root, 'mobile/vendor/whisper.cpp/CMakeLists.txt'))]).toEqual([2, true]);
});
