// Finds credentials in the repository's files and direct dependencies without an exact version.
import { execFileSync } from 'node:child_process';
import { readFileSync, statSync } from 'node:fs';
import { extname, join } from 'node:path';
import { APP_DIR } from '../desktop/files/paths.ts';

/**
 * Searches the project's files for the forms of known credentials and package.json for loose
 * versions, and gives status 1 if either turns up anything. Git supplies the list of files,
 * folders and extensions that don't matter are dropped by name, and the rest is read as text. A
 * finding names the kind of credential and the file but never the matched text, so the output
 * doesn't repeat a secret.
 */
const SKIPPED_FOLDERS = ['panel/vendor/', 'dist/', 'node_modules/', 'site/node_modules/'];
const NOT_TEXT = new Set(
  '.appimage .avi .bin .bmp .dll .exe .gif .ico .jpeg .jpg .mp3 .mp4 .pdf .png .so .webm .woff .woff2 .zip'.split(' '),
);
/**
 * In bytes; a file of exactly this size is still read.
 */
const LARGEST = 1_000_000;

/** A key never follows a letter, as "task-" does. */
const key = (form: string) => new RegExp(`(?<![A-Za-z])${form}`);
// Each prefix stands in two pieces, so that this file doesn't report itself.
const CREDENTIALS: [string, RegExp][] = [
  ['Google API key', key(`${'AI'}${'za'}[A-Za-z0-9_-]{30}`)],
  ['Google OAuth secret', key(`${'GOC'}${'SPX-'}[A-Za-z0-9_-]{20}`)],
  ['OpenAI key', key(`${'s'}${'k-'}(?:proj-)?[A-Za-z0-9_-]{20}`)],
  ['GitHub token', key(`${'g'}${'h[pousr]_'}[A-Za-z0-9_]{30}`)],
  ['Supabase secret', key(`${'sb_'}${'secret_'}[A-Za-z0-9_-]{20}`)],
  ['Vercel Blob token', key(`${'vercel_'}${'blob_rw_'}[A-Za-z0-9_]{16}`)],
  ['Turnstile secret', key(`${'0x4'}${'AAA'}[A-Za-z0-9_-]{25}`)], // longer than a whole public site key
];
/**
 * "1.2.3" and "1.2.3-beta.1" pass; "^1.2.3", "1.2" and "latest" don't.
 */
const EXACT_VERSION = /^\d+\.\d+\.\d+(?:[-+][A-Za-z0-9.-]+)?$/;

export function main(_args: string[] = [], { root = APP_DIR, log = console.log, error = console.error } = {}): number {
  // Takes tracked files and new ones that aren't ignored, so a secret is found before its first
  // commit. With -z names are separated by NUL and left unquoted, whatever characters they hold.
  // The larger maxBuffer keeps a long list from throwing.
  const listed = execFileSync('git', ['ls-files', '-z', '--cached', '--others', '--exclude-standard'], {
    cwd: root,
    encoding: 'utf8',
    maxBuffer: 2 ** 28,
  });
  // The list ends in a NUL, which leaves an empty last piece to drop.
  const files = listed.split('\0').filter(Boolean);
  const findings = [...files.flatMap((file) => credentialsIn(root, file)), ...looseVersions(root)];
  if (findings.length) {
    error(['Security check failed:', ...findings.map((finding) => `- ${finding}`)].join('\n'));
    return 1;
  }
  log(`Security check passed: ${files.length} files considered; direct dependencies are pinned.`);
  return 0;
}

function credentialsIn(root: string, file: string): string[] {
  // The lower-case form serves only the comparisons; the file is opened and reported under its own
  // name, as capitals matter on some systems.
  const path = file.replaceAll('\\', '/').toLowerCase();
  if (SKIPPED_FOLDERS.some((folder) => path.startsWith(folder)) || NOT_TEXT.has(extname(path))) return [];
  const text = smallText(join(root, file));
  // The patterns have no g flag, so test keeps no position from one file to the next.
  return CREDENTIALS.filter(([, form]) => form.test(text)).map(([label]) => `${label}: ${file}`);
}

/** Nothing for what is large, isn't text or has gone since it was listed. */
function smallText(path: string): string {
  // Git also lists a tracked file that has been deleted from the disk; here that gives undefined
  // instead of an error.
  const facts = statSync(path, { throwIfNoEntry: false });
  if (!facts?.isFile() || facts.size > LARGEST) return '';
  const text = readFileSync(path, 'utf8');
  // A NUL character marks binary content whose extension isn't in the list.
  return text.includes('\0') ? '' : text;
}

function looseVersions(root: string): string[] {
  // Only the package.json in root is read, and a group that it doesn't have counts as empty.
  const manifest = JSON.parse(readFileSync(join(root, 'package.json'), 'utf8'));
  return ['dependencies', 'devDependencies'].flatMap((group) =>
    Object.entries<string>(manifest[group] ?? {})
      .filter(([, version]) => !EXACT_VERSION.test(version))
      .map(([name, version]) => `Unpinned ${group}: ${name}@${version}`),
  );
}
