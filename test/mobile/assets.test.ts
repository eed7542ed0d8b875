/*
 * Checks the scripts that gather what the Android app is built with: the release note, the model
 * files, the speech file and the speech engine's source. A temporary folder stands for the
 * repository; put lays files in it, and the scripts receive its path as root, so the real tree is
 * not touched. A fresh folder for each test matters, because the scripts decide from what is
 * already there.
 */
import { execFileSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { checkNotes, copyModel, copySpeechFile } from '../../mobile/scripts/assets.ts';
import { main as fetchWhisperSource } from '../../mobile/scripts/fetch-whisper-src.ts';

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
  // The version comes from build.gradle and must be a key in novidades.ts: with 0.2.0 against a
  // note for 0.1.0 the error names 0.2.0.
  expect(() => checkNotes(root)).toThrow('falta a nota da versão 0.2.0');
  put('mobile/src/novidades.ts', "'0.2.0': {}");
  checkNotes(root);
});

test("a model of the phone's own goes into the app, else the desktop's; only what changed is copied", () => {
  expect(() => copyModel(root)).toThrow('osterlo.onnx');
  for (const name of FILES) put(`vendor/osterlo/${name}`, 'pc');
  expect(copyModel(root)).toEqual(FILES);
  // Both texts are two bytes long, so comparing sizes would miss the new osterlo.onnx. The other
  // three equal what was copied before and are left out of the answer.
  for (const name of FILES) put(`mobile/vendor/osterlo-int8/${name}`, name === 'osterlo.onnx' ? '8b' : 'pc'); // of the same size
  expect(copyModel(root)).toEqual(['osterlo.onnx']);
  expect(copyModel(root)).toEqual([]);
  // The desktop's verbos.json is still in vendor/osterlo, yet it does not fill the gap: files of
  // two models are never mixed.
  rmSync(join(root, 'mobile/vendor/osterlo-int8/verbos.json'));
  expect(() => copyModel(root)).toThrow('verbos.json');
});

const SPEECH_FILE = 'ggml-silero-v6.2.0.bin';
test('the file that tells speech from silence comes from wherever it was fetched to', () => {
  expect(() => copySpeechFile(root)).toThrow(`falta ${SPEECH_FILE}`);
  // In the second round the file from the first is still there, so this also shows that
  // vendor/whisper/linux wins over mobile/vendor and that an earlier copy is replaced.
  for (const folder of ['mobile/vendor', 'vendor/whisper/linux']) {
    put(`${folder}/${SPEECH_FILE}`, folder);
    copySpeechFile(root);
    expect(readFileSync(join(root, 'mobile/android/app/src/main/assets/voz', SPEECH_FILE), 'utf8')).toBe(folder);
  }
});

test('what the speech engine is built from is checked, and fetched once', async () => {
  put('whisper.cpp-1.9.2/CMakeLists.txt', 'project(whisper)');
  execFileSync('tar', ['-czf', 'source.tgz', 'whisper.cpp-1.9.2'], { cwd: root });
  const bytes = readFileSync(join(root, 'source.tgz'));
  const get = vi.fn(async (address: string | URL | Request) => new Response(String(address).endsWith(SPEECH_FILE) ? 'vad' : bytes));
  const sha256 = (content: string | Buffer) => createHash('sha256').update(content).digest('hex');
  const said: string[] = [];
  const bring = (source: string) =>
    fetchWhisperSource([], { root, source, vad: sha256('vad'), get, log: (line: string) => said.push(line) });
  await expect(bring('other')).rejects.toThrow(`SHA-256 não confere: ${sha256(bytes)}`);
  // An archive with the wrong hash must not stay on disk, or a later run could take it for one
  // already fetched.
  expect(existsSync(join(root, 'mobile/vendor/whisper-v1.9.2.tar.gz'))).toBe(false);
  await bring(sha256(bytes));
  await bring(sha256(bytes));
  expect(said).toEqual([expect.stringContaining('whisper.cpp v1.9.2 em'), expect.stringContaining('já está')]);
  // The three requests are the refused archive, the accepted archive and the speech file, so the
  // last run asked for nothing.
  expect([get.mock.calls.length, existsSync(join(root, 'mobile/vendor/whisper.cpp/CMakeLists.txt'))]).toEqual([3, true]);
  expect(readFileSync(join(root, 'mobile/vendor', SPEECH_FILE), 'utf8')).toBe('vad');
});
