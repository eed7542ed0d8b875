/*
 * Tests the download, check and unpacking of the speech program without a network. A test first
 * calls release, which packs a real tar archive and fills both served and pins; run then fetches
 * through get, which answers from served. In between, a test may change a pin to cause a failure.
 * Each test has its own root with the licence texts already in place.
 */
import { execFileSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { chmodSync, lstatSync, mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { beforeEach, expect, test } from 'vitest';
import { fetchWhisper, publishedPins, type SpeechPins } from '../../scripts/speech/speech-downloads.ts';

const sha256 = (bytes: Uint8Array) => createHash('sha256').update(bytes).digest('hex');
const VAD = Buffer.from('vad');
let root = '';
let served: Record<string, Buffer>;
let pins: SpeechPins;
/**
 * An address that served doesn't hold gets a 404 without a body, so a wrong address shows up as a
 * failed download.
 */
const get = async (address: string | URL | Request) => {
  const body = served[String(address)];
  return new Response((body ?? null) as BodyInit, { status: body ? 200 : 404 });
};

/**
 * The argument becomes the body of a shell script that stands in for whisper-cli, so its exit code
 * and stderr can be chosen. A falsy one leaves the program out of the archive.
 */
function release(program: string) {
  const top = join(root, 'whisper-bin-ubuntu-x64');
  mkdirSync(top);
  const write = (name: string, text: string) => writeFileSync(join(top, name), text);
  if (program) write('whisper-cli', `#!/bin/sh\n${program}\n`);
  for (const name of ['libwhisper.so.1.9.2', 'libggml.so.0', 'libggml-base.so.0', 'libggml-cpu-x64.so', 'whisper-server'])
    write(name, name);
  // The archive holds the library under its full version and a link under the short name. The
  // result must have a plain file under the short name.
  symlinkSync('libwhisper.so.1.9.2', join(top, 'libwhisper.so.1'));
  execFileSync('tar', ['-czf', 'a.tgz', 'whisper-bin-ubuntu-x64'], { cwd: root });
  const archive = readFileSync(join(root, 'a.tgz'));
  served = { 'https://host.test/v1/linux.tgz': archive, 'https://hub.test/vad.bin': VAD };
  // The digests are taken from the archive just packed, so they match until a test alters them.
  pins = {
    release: 'https://host.test/v1',
    linux: { file: 'linux.tgz', sha256: sha256(archive) },
    win32: { file: 'win.zip', sha256: '' },
    vad: { file: 'vad.bin', url: 'https://hub.test/vad.bin', sha256: sha256(VAD) },
    model: { file: 'm', url: '', bytes: 0, sha256: '' },
  };
}
beforeEach(() => {
  root = mkdtempSync(join(tmpdir(), 'whisper-'));
  mkdirSync(join(root, 'build', 'licenses'), { recursive: true });
  for (const name of ['whisper.cpp', 'silero-vad']) writeFileSync(join(root, 'build', 'licenses', `${name}-LICENSE.txt`), 'MIT');
  // Vitest runs a function returned from beforeEach as the clean-up after the test.
  return () => rmSync(root, { recursive: true });
});
const run = () => fetchWhisper({ target: 'linux', root, pins, fetch: get });
const out = () => join(root, 'vendor', 'whisper', 'linux');

test('keeps the program and its libraries, links resolved', async () => {
  release('exit 0');
  // The folder lists eight names but the message says six: the program, four libraries and vad.bin
  // make six, and the two licences come on top. The server program and the library's long name
  // must not be there.
  expect(await run()).toMatch(/^fetch-whisper: v1 linux\.tgz verified; 6 files, 0\.0 MB → vendor\/whisper\/linux$/);
  expect(readdirSync(out()).sort()).toEqual([
    'LICENSE-silero-vad.txt',
    'LICENSE-whisper.cpp.txt',
    'libggml-base.so.0',
    'libggml-cpu-x64.so',
    'libggml.so.0',
    'libwhisper.so.1',
    'vad.bin',
    'whisper-cli',
  ]);
  const library = join(out(), 'libwhisper.so.1');
  // lstat doesn't follow links, so this proves that the entry itself is a file, with mode 755.
  expect([lstatSync(library).isSymbolicLink(), lstatSync(library).mode & 0o777]).toEqual([false, 0o755]);
});

test('a changed archive stops before anything is written', async () => {
  release('exit 0');
  mkdirSync(out(), { recursive: true });
  writeFileSync(join(out(), 'earlier'), '');
  chmodSync(out(), 0o755);
  // A well-formed digest, but of other bytes, so the comparison fails and not the reading of the
  // pin. The file from an earlier run must survive.
  pins.linux.sha256 = sha256(VAD);
  await expect(run()).rejects.toThrow(/linux\.tgz: SHA-256 \w{64} does not match the pinned/);
  expect(readdirSync(out())).toEqual(['earlier']);
});

test('without a network it names the file that it wanted', async () => {
  release('exit 0');
  // Node's fetch hides the real reason in cause, so the message has to take ENOTFOUND from there
  // and add the address.
  const offline = () => Promise.reject(new TypeError('fetch failed', { cause: new Error('ENOTFOUND') }));
  const wanted = 'no answer from the network for https://host.test/v1/linux.tgz (ENOTFOUND)';
  await expect(fetchWhisper({ target: 'linux', root, pins, fetch: offline })).rejects.toThrow(wanted);
});

test.each([
  ['echo "no library" >&2; exit 127', /whisper-cli --help exited 127: no library/],
  ['', /whisper-cli missing from linux\.tgz/],
])('a program that can’t run stops the build: %s', async (program, error) => {
  release(program);
  await expect(run()).rejects.toThrow(error);
});

test('the publishers’ own digests become the pins', async () => {
  release('');
  const digest = 'a'.repeat(64);
  // A HEAD request gets the digest and size in headers, as for a linked file; other requests get a
  // list of release assets. The quotes and the sha256: prefix must be stripped, and the size "7"
  // must become the number 7.
  const published = async (address: string | URL | Request, options?: RequestInit) =>
    options?.method === 'HEAD'
      ? new Response(null, { headers: { 'x-linked-etag': `"${digest}"`, 'x-linked-size': '7' } })
      : Response.json({ assets: ['linux.tgz', 'win.zip'].map((name) => ({ name, digest: `sha256:${digest}`, at: String(address) })) });
  pins.release = 'https://github.com/a/b/releases/download/v1';
  expect(await publishedPins(pins, published)).toMatchObject({
    model: { sha256: digest, bytes: 7 },
    vad: { sha256: digest },
    linux: { sha256: digest },
  });
  // An answer without assets or digest headers must fail instead of leaving an empty pin.
  await expect(publishedPins(pins, async () => Response.json({}))).rejects.toThrow('no digest published');
});
