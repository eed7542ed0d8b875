/**
 * JSON data files that neither a crash, a power cut nor a full disk takes from the person.
 *
 * - `writeAtomic` and `writeAll` write temporary files first and then rename them over the real ones: what is on the
 *   disk is always the old content or the new. `writeAll` changes several files together or none of them.
 * - `readJson` puts aside the bytes of a damaged file before anything can replace them, and takes its newest readable
 *   copy: the temporary file of a save that was cut short, or the backup of the last good start. Only text that doesn't
 *   parse is damage: a file that another program holds for a moment is asked for again.
 *
 * Stores don't call the writing half themselves: `kept-state` keeps their memory and their file the same.
 * Nothing here throws, logs or shows anything, since the stores load before the log exists.
 */
import { constants, copyFileSync, existsSync, mkdirSync, readFileSync, renameSync, statSync, unlinkSync, writeFileSync } from 'node:fs';
import { basename, dirname, extname } from 'node:path';
import type { LoadProblem } from '../bridge/records/health.ts';
import { tryTo } from './try-to.ts';

interface ReadOptions {
  now?: Date; // names the copy of a damaged file
  /** Whether the caller can work with this value; one that it can't never becomes the backup nor comes back from one. */
  usable?: (value: unknown) => boolean;
}
interface ReadResult {
  value: any; // null when there is nothing to use
  problem: LoadProblem | null;
  canWrite: boolean; // false: a write would replace the only copy of the person's data
}
export interface WriteFailReport {
  arquivo: string;
  code: string;
}
export interface FileText {
  file: string;
  text: string;
}

/** While it lies in a folder, a change of several files there is decided and only renames are left. */
const DECIDED = 'juntos.tmp';
const backedUp = new Set<string>();
const stayedHeld = new Set<string>(); // waited for in vain: nobody waits for it again before it could be read
const putAside = new Map<string, { version: string; copy: string }>();
let tellFailure: (report: WriteFailReport) => void = () => {};

export function readJson(file: string, { now = new Date(), usable = () => true }: ReadOptions = {}): ReadResult {
  finishRenames(dirname(file));
  let value: unknown;
  try {
    value = stayedHeld.has(file) ? parsed(file) : patiently(() => parsed(file));
    stayedHeld.delete(file);
  } catch (error) {
    if (HELD.includes(codeOf(error))) stayedHeld.add(file);
    return isMissing(error) ? restoreMissing(file, usable) : restoreDamaged(file, now, usable);
  }
  if (!backedUp.has(file) && usable(value)) {
    backedUp.add(file);
    tryTo(() => copyFileSync(file, `${file}.bak`));
  }
  return { value, problem: null, canWrite: true };
}

/** For a file that is valid JSON of a shape that the caller can't work with. */
export function keepUnusable(file: string, { now = new Date() }: ReadOptions = {}): { problem: LoadProblem; canWrite: boolean } {
  const copy = copyAside(file, now);
  return {
    problem: { file: basename(file), kind: copy ? 'unusable' : 'held', from: '', backupTime: 0, copy: copy && basename(copy) },
    canWrite: copy !== '',
  };
}

export function writeAtomic(file: string, value: unknown): boolean {
  const text = tryTo(() => toText(value));
  if (text !== undefined) return writeAll([{ file, text }]);
  report(file, null);
  return false;
}

/** After something was taken away for good: it leaves the backup too. */
export function renewBackup(file: string) {
  const backup = `${file}.bak`;
  if (tryTo(() => copyFileSync(file, backup) ?? true) === undefined) tryTo(() => unlinkSync(backup));
}

/** The form of all data files. */
export function toText(value: unknown): string {
  return JSON.stringify(value, null, 2);
}

/** All files get their new text, or each of them keeps its old one and `refused` hears which couldn't be written. */
export function writeAll(files: FileText[], refused: (file: string) => void = () => {}): boolean {
  const earlier: { file: string; text: string | null }[] = [];
  const decided = files.length > 1 ? `${dirname(files[0]!.file)}/${DECIDED}` : '';
  let current = '';
  try {
    for (const { file, text } of files) {
      current = file;
      mkdirSync(dirname(file), { recursive: true, mode: 0o700 });
      writeFileSync(`${file}.tmp`, text, { encoding: 'utf8', flush: true, mode: 0o600 }); // nobody else reads it
    }
    if (decided) writeFileSync(decided, toText(files.map(({ file }) => basename(file))), { flush: true });
    for (const { file } of files) {
      current = file;
      const before = files.length > 1 ? textOf(file) : null;
      patiently(() => renameSync(`${file}.tmp`, file));
      earlier.push({ file, text: before });
    }
    if (decided) tryTo(() => unlinkSync(decided));
    return true;
  } catch (error) {
    if (decided) tryTo(() => unlinkSync(decided));
    // refused content must not come back later as a copy to restore from
    for (const { file } of files) tryTo(() => unlinkSync(`${file}.tmp`));
    for (const { file, text } of earlier) {
      if (text === null) tryTo(() => unlinkSync(file));
      else writeAll([{ file, text }]);
    }
    report(current, error);
    refused(current);
    return false;
  }
}

/** What a program that ended between the renames of `writeAll` had left to do. */
function finishRenames(folder: string) {
  const decided = `${folder}/${DECIDED}`;
  if (!existsSync(decided)) return;
  tryTo(() => {
    // one that was cut short doesn't parse: nothing was decided
    for (const name of JSON.parse(readFileSync(decided, 'utf8'))) tryTo(() => finishRename(`${folder}/${name}`));
  });
  tryTo(() => unlinkSync(decided));
}

function finishRename(file: string) {
  parsed(`${file}.tmp`); // never half a file
  patiently(() => renameSync(`${file}.tmp`, file));
}

/** One listener; anything that isn't a function silences it. */
export function setWriteFailListener(listener: unknown) {
  tellFailure = typeof listener === 'function' ? (listener as typeof tellFailure) : () => {};
}

/** As if the process had just started. */
export function forgetReads() {
  backedUp.clear();
  stayedHeld.clear();
  putAside.clear();
}

/** The program never deletes these files: with a copy beside it, a missing one was lost. */
function restoreMissing(file: string, usable: (value: unknown) => boolean): ReadResult {
  const copy = newestCopy(file, usable);
  if (!copy) return { value: null, problem: null, canWrite: true };
  wait(100);
  const replaced = tryTo(() => ({ value: parsed(file) })); // a sync program takes the old one away first
  if (replaced) return { ...replaced, problem: null, canWrite: true };
  putBack(file, copy);
  return { value: copy.value, problem: { file: basename(file), copy: '', kind: 'restored', ...copy.origin }, canWrite: true };
}

function restoreDamaged(file: string, now: Date, usable: (value: unknown) => boolean): ReadResult {
  const aside = copyAside(file, now);
  const whole = tryTo(() => ({ value: parsed(aside) }));
  if (whole) {
    // it could be copied, so it only was held, or half written by another program, while it was read
    putAside.delete(file);
    tryTo(() => unlinkSync(aside));
    return { ...whole, problem: null, canWrite: true };
  }
  const canWrite = aside !== '';
  const found = { file: basename(file), copy: aside && basename(aside) };
  const copy = newestCopy(file, usable);
  if (!copy) return { value: null, problem: { ...found, kind: canWrite ? 'lost' : 'held', from: '', backupTime: 0 }, canWrite };
  if (canWrite) putBack(file, copy);
  return { value: copy.value, problem: { ...found, kind: canWrite ? 'restored' : 'held', ...copy.origin }, canWrite };
}

interface Copy {
  path: string;
  value: unknown;
  origin: Pick<LoadProblem, 'from' | 'backupTime'>;
}
function newestCopy(file: string, usable: (value: unknown) => boolean): Copy | undefined {
  for (const { path, time } of copiesOf(file)) {
    const read = tryTo(() => ({ value: parsed(path) }));
    if (read && usable(read.value)) return { path, ...read, origin: { from: basename(path), backupTime: Math.round(time) } };
  }
  return undefined;
}

function putBack(file: string, { path, value }: Copy) {
  // a temporary file is moved, not written again: it may be the only good copy
  if (path.endsWith('.tmp')) tryTo(() => renameSync(path, file));
  else writeAtomic(file, value);
}

/** What a damaged file can come back from, newest first. */
function copiesOf(file: string) {
  return [`${file}.tmp`, `${file}.bak`]
    .flatMap((path) => {
      const stat = tryTo(() => statSync(path));
      return stat && stat.size !== 0 ? [{ path, time: stat.mtimeMs }] : [];
    })
    .sort((a, b) => b.time - a.time);
}

/** One copy for each damaged version, however often it is read; "" when it couldn't be made. */
function copyAside(file: string, now: Date): string {
  const stat = tryTo(() => statSync(file));
  const version = stat ? `${stat.mtimeMs} ${stat.size}` : '';
  const known = putAside.get(file);
  if (known?.version === version) return known.copy;

  const extension = extname(file);
  const stem = `${file.slice(0, file.length - extension.length)}.corrompido-${stamp(now)}`;
  for (let n = 1; n < 100; n++) {
    const copy = `${stem}${n > 1 ? `-${n}` : ''}${extension}`;
    try {
      copyFileSync(file, copy, constants.COPYFILE_EXCL);
    } catch (error) {
      if (codeOf(error) !== 'EEXIST') return '';
      // another start within this second may have copied the same version
      if (!sameBytes(file, copy)) continue;
    }
    putAside.set(file, { version, copy });
    return copy;
  }
  return '';
}

/** What a virus scanner, a backup or a sync program answers while it has the file. */
const HELD = ['EBUSY', 'EPERM', 'EACCES', 'EAGAIN', 'EIO', 'EMFILE', 'ENFILE', 'UNKNOWN'];
const PAUSES = [5, 15, 40, 90, 150]; // milliseconds
function patiently<T>(step: () => T): T {
  for (const pause of PAUSES) {
    try {
      return step();
    } catch (error) {
      if (!HELD.includes(codeOf(error))) throw error;
      wait(pause);
    }
  }
  return step();
}

/** In milliseconds; a page may not wait, and goes on at once. */
function wait(pause: number) {
  tryTo(() => Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, pause));
}

function parsed(file: string): unknown {
  return JSON.parse(readFileSync(file, 'utf8').replace(/^\uFEFF/, '')); // some editors begin a text with that mark
}

function sameBytes(a: string, b: string): boolean {
  return tryTo(() => readFileSync(a, 'latin1') === readFileSync(b, 'latin1')) ?? false;
}

/** Local time as YYYYMMDD-HHMMSS. */
function stamp(t: Date): string {
  const two = (n: number) => String(n).padStart(2, '0');
  const day = `${t.getFullYear()}${two(t.getMonth() + 1)}${two(t.getDate())}`;
  return `${day}-${two(t.getHours())}${two(t.getMinutes())}${two(t.getSeconds())}`;
}

function textOf(file: string): string | null {
  try {
    return readFileSync(file, 'utf8');
  } catch (error) {
    if (isMissing(error)) return null;
    throw error;
  }
}

function isMissing(error: unknown): boolean {
  return ['ENOENT', 'ENOTDIR'].includes(codeOf(error));
}

function report(file: string, error: unknown) {
  tryTo(() => tellFailure({ arquivo: basename(file), code: codeOf(error) }));
}

function codeOf(error: unknown): string {
  return String((error as NodeJS.ErrnoException | null)?.code ?? '');
}
