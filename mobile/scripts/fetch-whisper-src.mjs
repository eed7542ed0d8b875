// The speech engine's source for the Android build, in the version that the desktop runs: `node mobile/scripts/fetch-whisper-src.mjs`.
import { execFileSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { basename, join } from 'node:path';

const PINS = JSON.parse(readFileSync(new URL('../../desktop/speech/pins.json', import.meta.url), 'utf8'));
const VERSION = basename(PINS.release);
const SOURCE = PINS.release.replace('releases/download', 'archive/refs/tags').concat('.tar.gz');

/** Nothing unchecked is built: the archive is pinned beside the other speech files. */
export async function fetchWhisperSource({ root = '.', sha256 = PINS.source.sha256, get = fetch } = {}) {
  const vendor = join(root, 'mobile/vendor');
  const folder = join(vendor, 'whisper.cpp');
  const marker = join(folder, '.versao');
  if (existsSync(marker) && readFileSync(marker, 'utf8').trim() === VERSION) return `whisper.cpp ${VERSION} já está em ${folder}`;

  const archive = join(vendor, `whisper-${VERSION}.tar.gz`);
  mkdirSync(vendor, { recursive: true });
  if (!existsSync(archive)) {
    const answer = await get(SOURCE);
    if (!answer.ok) throw new Error(`download ${answer.status}`);
    writeFileSync(archive, Buffer.from(await answer.arrayBuffer()));
  }
  const digest = createHash('sha256').update(readFileSync(archive)).digest('hex');
  if (digest !== sha256) {
    rmSync(archive);
    throw new Error(`SHA-256 não confere: ${digest}`);
  }
  rmSync(folder, { recursive: true, force: true });
  execFileSync('tar', ['-xzf', archive, '-C', vendor]);
  renameSync(join(vendor, `whisper.cpp-${VERSION.slice(1)}`), folder);
  writeFileSync(marker, `${VERSION}\n`);
  return `whisper.cpp ${VERSION} em ${folder}`;
}

if (process.argv[1]?.endsWith('fetch-whisper-src.mjs')) console.log(await fetchWhisperSource());
