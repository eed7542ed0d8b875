/*
 * Checks reading and saving of JSON files on a real disk: recovery from a backup or a leftover
 * temporary file, copies of damaged bytes, and saves that either happen whole or not at all. The
 * module remembers what it has read during a run, so forgetReads before each test plays a new
 * start of the program. Reading reports a value, a problem and whether the file may be written,
 * and the tests compare these with what is really in the folder. Failures come from real
 * obstacles, or from hold, which makes chosen file calls fail for a while.
 */
import fs, {
  existsSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  statSync,
  symlinkSync,
  utimesSync,
  writeFileSync,
} from 'node:fs';
import { syncBuiltinESMExports } from 'node:module';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import {
  forgetReads,
  keepUnusable,
  readJson,
  renewBackup,
  setWriteFailListener,
  type WriteFailReport,
  writeAll,
  writeAtomic,
} from '../../../desktop/files/safe-json.ts';

let folder: string;
let file: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'safe-json-'));
  file = join(folder, 'brivane.json');
  forgetReads();
});
afterEach(() => {
  // The listener is shared by the whole module and would otherwise hear the failures of the next
  // test.
  setWriteFailListener(null);
  rmSync(folder, { recursive: true, force: true });
});

/**
 * Month 2 is March, so copies set aside at this moment carry 20260304-050607 in their names.
 */
const now = new Date(2026, 2, 4, 5, 6, 7);
const aside = () => readdirSync(folder).filter((name) => name.includes('.corrompido-'));
/**
 * The modification time is set by hand, in seconds, because the choice between backup and
 * temporary file depends on it.
 */
const put = (name: string, text: string, time = 1_000) => {
  writeFileSync(join(folder, name), text);
  utimesSync(join(folder, name), time, time);
};
const damaged = '{"tasks":[{"text":"Lig';

test('a missing file is a first run, not a problem', () => {
  for (const path of [file, join(folder, 'not', 'there.json')]) {
    expect(readJson(path)).toEqual({ value: null, problem: null, canWrite: true });
  }
  // Looking for a missing file must create neither the file nor its folder.
  expect(readdirSync(folder)).toEqual([]);
});

test('data files are indented, without a last line break, and their folder is made', () => {
  const deep = join(folder, 'a', 'b', 'x.json');
  expect(writeAtomic(deep, { a: [1] })).toBe(true);
  expect(readFileSync(deep, 'utf8')).toBe('{\n  "a": [\n    1\n  ]\n}');
  expect(readdirSync(join(folder, 'a', 'b'))).toEqual(['x.json']);
});

test('the first good read of a run leaves a backup, later ones none', () => {
  put('brivane.json', '{"n":1}');
  readJson(file);
  put('brivane.json', '{"n":2}');
  readJson(file);
  // The backup keeps the state from the start of the run, so the second read must leave n at 1.
  expect(readFileSync(`${file}.bak`, 'utf8')).toBe('{"n":1}');
});

// The newer copy wins and a tie goes to the temporary file. Being newer does not help a copy that
// is cut short or that the caller cannot use.
test.each([
  { name: 'the backup', files: { bak: ['{"n":"bak"}', 1] }, from: 'bak' },
  { name: 'a newer temporary file', files: { bak: ['{"n":"bak"}', 1], tmp: ['{"n":"tmp"}', 2] }, from: 'tmp' },
  { name: 'the temporary file at equal times', files: { bak: ['{"n":"bak"}', 2], tmp: ['{"n":"tmp"}', 2] }, from: 'tmp' },
  { name: 'the backup when it is newer', files: { bak: ['{"n":"bak"}', 3], tmp: ['{"n":"tmp"}', 2] }, from: 'bak' },
  { name: 'the backup when the temporary file is cut', files: { bak: ['{"n":"bak"}', 1], tmp: ['{"n":', 2] }, from: 'bak' },
  { name: 'the backup when the temporary file is of no use', files: { bak: ['{"n":"bak"}', 1], tmp: ['5', 2] }, from: 'bak' },
])('a damaged file comes back from $name', ({ files, from }) => {
  put('brivane.json', damaged);
  for (const [ending, [text, time]] of Object.entries(files)) put(`brivane.json.${ending}`, text as string, time as number);

  // The text 5 is valid JSON, so it takes this check, not the parser, to pass over that temporary
  // file.
  const usable = (value: unknown) => typeof value === 'object';
  const read = readJson(file, { now, usable });
  expect(read.value).toEqual({ n: from });
  expect(read.canWrite).toBe(true);
  // File times were set in seconds and backupTime is in milliseconds, so a copy stamped 2 is
  // reported as 2000.
  expect(read.problem).toEqual({
    file: 'brivane.json',
    copy: 'brivane.corrompido-20260304-050607.json',
    kind: 'restored',
    from: `brivane.json.${from}`,
    backupTime: (files as any)[from][1] * 1000,
  });
  expect(readFileSync(join(folder, read.problem!.copy), 'utf8')).toBe(damaged);
  // The recovered value is also written back to the file itself, so the next read finds it whole.
  expect(JSON.parse(readFileSync(file, 'utf8'))).toEqual({ n: from });
});

test('with nothing readable the damaged bytes are kept aside once', () => {
  put('brivane.json', damaged);
  const first = readJson(file, { now });
  expect(first).toMatchObject({ value: null, canWrite: true, problem: { kind: 'lost', from: '', backupTime: 0 } });
  // A later read in the same run reuses the first copy, although its clock would give another
  // name.
  expect(readJson(file, { now: new Date(2027, 0, 1) }).problem?.copy).toBe(first.problem?.copy);
  forgetReads(); // another start within the same second
  // The run's memory is gone, but the name and the bytes both match the copy on disk, so no second
  // one is made.
  expect(readJson(file, { now }).problem?.copy).toBe(first.problem?.copy);
  expect(aside()).toHaveLength(1);

  // Different bytes within the same second would get the same name, so the new copy needs a name
  // of its own or it would replace the first.
  put('brivane.json', `${damaged}ar`, 2_000); // another version within that second
  const second = readJson(file, { now }).problem!.copy;
  expect(aside()).toHaveLength(2);
  expect(readFileSync(join(folder, second), 'utf8')).toBe(`${damaged}ar`);
});

test('a file that cannot be copied aside is never written over, also when its backup is readable', () => {
  mkdirSync(file); // neither readable nor copyable, for root too
  put('brivane.json.bak', '{"n":1}');
  const read = readJson(file);
  // The caller still gets the backup's value to work with, but canWrite is false because a save
  // would destroy bytes that exist nowhere else.
  expect(read).toMatchObject({ value: { n: 1 }, canWrite: false, problem: { kind: 'held', copy: '' } });
  expect(readdirSync(folder).sort()).toEqual(['brivane.json', 'brivane.json.bak']);
});

test('a shape that the caller cannot use never becomes the backup', () => {
  put('brivane.json.bak', '{"n":1}');
  put('brivane.json', '[1]');
  // The value is handed over even though usable rejects it. What the rejection prevents is that
  // the list replaces the good backup.
  expect(readJson(file, { usable: (value) => !Array.isArray(value) }).value).toEqual([1]);
  expect(readFileSync(`${file}.bak`, 'utf8')).toBe('{"n":1}');
  // Setting the file aside is a separate call by the reader of the value. It copies and does not
  // move, so the original stays, and canWrite tells that writing over it loses nothing.
  expect(keepUnusable(file, { now })).toEqual({
    canWrite: true,
    problem: { file: 'brivane.json', kind: 'unusable', from: '', backupTime: 0, copy: 'brivane.corrompido-20260304-050607.json' },
  });
  expect(readFileSync(file, 'utf8')).toBe('[1]');
});

/** Each makes a save of `file` fail at another step, on the real file system. */
const refusals: Record<string, () => void> = {
  'its folder is a file': () => {
    rmSync(folder, { recursive: true });
    writeFileSync(folder, 'x');
  },
  'the disk is full': () => symlinkSync('/dev/full', `${file}.tmp`),
  'the temporary file cannot be made': () => mkdirSync(`${file}.tmp`),
  'the rename is refused': () => {
    // A file cannot be renamed onto a directory, so the temporary file is written well and the
    // save fails at its last step.
    rmSync(file);
    mkdirSync(join(file, 'x'), { recursive: true });
  },
};
test.each(Object.entries(refusals))('a save fails and says so when %s', (_, refuse) => {
  const heard: WriteFailReport[] = [];
  put('brivane.json', '{"n":1}');
  refuse();
  setWriteFailListener((report: WriteFailReport) => {
    heard.push(report);
    throw new Error('a listener that throws changes nothing');
  });
  expect(writeAtomic(file, { n: 2 })).toBe(false);
  // Exactly one report per failed save, with a system error code such as ENOSPC, and the
  // listener's own error does not reach the caller.
  expect(heard).toEqual([{ arquivo: 'brivane.json', code: expect.stringMatching(/^E[A-Z]+$/) }]);
  // Two of the obstacles leave no readable file at this path, so the old content is compared only
  // for the other two.
  if (existsSync(join(folder, 'brivane.json')) && !existsSync(join(file, 'x'))) expect(readFileSync(file, 'utf8')).toBe('{"n":1}');
});

test('a value that JSON cannot hold is a failed save', () => {
  const circle: { self?: unknown } = {};
  circle.self = circle;
  const heard: WriteFailReport[] = [];
  setWriteFailListener((report: WriteFailReport) => heard.push(report));
  // JSON.stringify throws on the circle but returns undefined for undefined, so the second case
  // needs a check of its own. Neither comes from the file system, hence the empty code.
  expect([writeAtomic(file, circle), writeAtomic(file, undefined)]).toEqual([false, false]);
  expect(heard).toEqual(Array(2).fill({ arquivo: 'brivane.json', code: '' }));
  expect(readdirSync(folder)).toEqual([]);
});

test('several files change together or not at all', () => {
  const other = join(folder, 'commitments.json');
  const both = () =>
    writeAll([
      { file, text: 'new' },
      { file: other, text: 'new' },
    ]);
  const texts = () => [file, other].map((path) => (existsSync(path) ? readFileSync(path, 'utf8') : null));

  // The first file did not exist before, so going back means removing it, not leaving it with the
  // new text.
  mkdirSync(join(other, 'x'), { recursive: true }); // the second rename is refused: the first file goes back
  expect(both()).toBe(false);
  expect(readdirSync(folder)).toEqual(['commitments.json']);
  put('brivane.json', 'old');
  expect(both()).toBe(false);
  expect(readFileSync(file, 'utf8')).toBe('old');

  rmSync(other, { recursive: true });
  put('commitments.json', 'old');
  symlinkSync('/dev/full', `${other}.tmp`); // the second one finds the disk full
  expect(both()).toBe(false);
  expect(texts()).toEqual(['old', 'old']);
  // This succeeds without any clearing up by the test, so the failed try has removed the link to
  // the full disk.
  expect(both()).toBe(true);
  expect(texts()).toEqual(['new', 'new']);
  expect(readdirSync(folder).sort()).toEqual(['brivane.json', 'commitments.json']);
});

/** What a virus scanner or a backup does: the next `times` uses of `step` on this file are refused. */
function hold(step: 'readFileSync' | 'renameSync', path: string, times: number) {
  const real = fs[step] as (...args: unknown[]) => unknown;
  const restore = () => {
    Object.assign(fs, { [step]: real });
    syncBuiltinESMExports();
  };
  const held = (...args: unknown[]) => {
    // Only calls that name this path use up a refusal, because the count is not touched when the
    // first test already decides. For a rename either end counts.
    if (!args.includes(path) || times-- <= 0) return real(...args);
    throw Object.assign(new Error('held'), { code: 'EBUSY' });
  };
  Object.assign(fs, { [step]: held });
  syncBuiltinESMExports();
  onTestFinished(restore);
}

test('a good file that is held for a moment is no damage, and a save waits for it', () => {
  put('brivane.json', '{"n":"now"}');
  put('brivane.json.bak', '{"n":"last start"}');
  // Three refusals are outlasted by trying again. Falling back at once would give the value of the
  // last start and lose newer work.
  hold('readFileSync', file, 3);
  expect(readJson(file)).toEqual({ value: { n: 'now' }, problem: null, canWrite: true });
  // The hold outlasts the tries, so the content has to come through a copy under another path,
  // which the hold does not refuse.
  hold('readFileSync', file, 100); // it can only be copied
  expect(readJson(file)).toEqual({ value: { n: 'now' }, problem: null, canWrite: true });
  hold('renameSync', file, 3);
  expect(writeAtomic(file, { n: 'new' })).toBe(true);
  expect(readdirSync(folder).sort()).toEqual(['brivane.json', 'brivane.json.bak']);
});

test('a file that stays held is waited for once, until it could be read again', () => {
  put('brivane.json', '{"n":1}');
  // The pause between tries is an Atomics.wait. The mock returns at once, which keeps the test
  // quick and lets the pauses be counted.
  const wait = vi.spyOn(Atomics, 'wait').mockReturnValue('timed-out');
  onTestFinished(() => wait.mockRestore());
  const waits = () => {
    wait.mockClear();
    expect(readJson(file).value).toEqual({ n: 1 });
    return wait.mock.calls.length;
  };
  hold('readFileSync', file, 7);
  // The first read tries six times with five pauses between and then goes by the copy. The second
  // read meets the seventh refusal and does not pause again, and the third gets through.
  expect([waits(), waits(), waits()]).toEqual([5, 0, 0]);
  hold('readFileSync', file, 1);
  // That successful read ended the episode, so a new refusal is waited for again.
  expect(waits()).toBe(1);
});

test('a byte order mark is no damage', () => {
  // JSON.parse rejects a leading byte order mark, so it has to be removed before parsing.
  put('brivane.json', '\uFEFF{"n":1}');
  expect(readJson(file)).toEqual({ value: { n: 1 }, problem: null, canWrite: true });
});

test('a missing file beside a good copy was lost, and comes back from the newest one', () => {
  put('brivane.json.bak', '{"n":"bak"}', 2);
  // With no copy beside it, a missing file is a first run. Here it is a loss, and copy is empty
  // because there were no damaged bytes to set aside.
  expect(readJson(file)).toEqual({
    value: { n: 'bak' },
    canWrite: true,
    problem: { file: 'brivane.json', copy: '', kind: 'restored', from: 'brivane.json.bak', backupTime: 2000 },
  });
  expect(JSON.parse(readFileSync(file, 'utf8'))).toEqual({ n: 'bak' });
  rmSync(file);
  put('brivane.json.tmp', '{"n":"tmp"}', 3);
  expect(readJson(file).value).toEqual({ n: 'tmp' });
});

test('what was taken away leaves the backup too, and only the owner reads what is saved', () => {
  put('brivane.json', '{"link":"secret"}');
  readJson(file);
  writeAtomic(file, {});
  // The backup still holds the link from the first read, since a save does not touch it. Renewing
  // it is what makes the removal complete.
  renewBackup(file);
  expect(readFileSync(`${file}.bak`, 'utf8')).toBe('{}');
  const deep = join(folder, 'data', 'x.json');
  writeAtomic(deep, {});
  // The mask keeps the permission bits and drops the file type. Saved files and the backup get
  // 600, and a folder made on the way gets 700.
  expect([deep, join(folder, 'data'), `${file}.bak`].map((path) => (statSync(path).mode & 0o777).toString(8))).toEqual([
    '600',
    '700',
    '600',
  ]);
});
