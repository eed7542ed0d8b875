/**
 * The speech engine's source, in the version that the desktop runs, and the file that tells speech from silence:
 * `node scripts/run.mjs mobile/scripts/fetch-whisper-src.ts`.
 */
import { execFileSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import pins from '../../desktop/speech/pins.json' with { type: 'json' };
import { reach } from '../../scripts/speech/speech-downloads.ts';

const VERSION = basename(pins.release);
const SOURCE = pins.release.replace('releases/download', 'archive/refs/tags').concat('.tar.gz');

export async function main(
  _args: string[] = [],
  { root = '.', source = pins.source.sha256, vad = pins.vad.sha256, get = fetch, log = console.log as (line: string) => unknown } = {},
) {
  const vendor = join(root, 'mobile/vendor');
  const folder = join(vendor, 'whisper.cpp');
  const marker = join(folder, '.versao');
  mkdirSync(vendor, { recursive: true });
  await bring(pins.vad.url, join(vendor, pins.vad.file), vad, get);
  if (existsSync(marker) && readFileSync(marker, 'utf8').trim() === VERSION) {
    log(`whisper.cpp ${VERSION} já está em ${folder}`);
    return;
  }
  const archive = join(vendor, `whisper-${VERSION}.tar.gz`);
  await bring(SOURCE, archive, source, get);
  rmSync(folder, { recursive: true, force: true });
  execFileSync('tar', ['-xzf', basename(archive)], { cwd: vendor });
  renameSync(join(vendor, `whisper.cpp-${VERSION.slice(1)}`), folder);
  writeFileSync(marker, `${VERSION}\n`);
  log(`whisper.cpp ${VERSION} em ${folder}`);
}

/** Fetched once; nothing unchecked is built, whenever it came. */
async function bring(address: string, file: string, sha256: string, get: typeof fetch) {
  if (!existsSync(file)) {
    const answer = await reach(get)(address);
    if (!answer.ok) throw new Error(`download ${answer.status}`);
    writeFileSync(file, Buffer.from(await answer.arrayBuffer()));
  }
  const digest = createHash('sha256').update(readFileSync(file)).digest('hex');
  if (digest === sha256) return;
  rmSync(file);
  throw new Error(`SHA-256 não confere: ${digest}`);
}
