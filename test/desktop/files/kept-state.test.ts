/*
 * Checks that state held in memory and its JSON file stay in step, for one store and for two
 * changed through both. The helper store pairs a kept state with a reader of its file, so a test
 * can compare the two sides after a save. Failures are made on the real disk by putting something
 * in the way of the temporary file or of the target. After each refusal the memory must be back
 * where it was, and a later change must work again.
 */
import fs, { existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, symlinkSync } from 'node:fs';
import { syncBuiltinESMExports } from 'node:module';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, onTestFinished, test } from 'vitest';
import { both, keepState } from '../../../desktop/files/kept-state.ts';

let folder: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'kept-state-'));
});
afterEach(() => rmSync(folder, { recursive: true, force: true }));

function store(name: string, canWrite = true) {
  const file = join(folder, name);
  // With canWrite false the store refuses its saves, which stands for a file that must not be
  // written over.
  const kept = keepState({ file, state: { words: [] as string[] }, canWrite });
  return {
    file,
    kept,
    // A saved change answers what the callback returned, here the new length from push. The second
    // argument, 0, is the answer when the save fails, and being falsy it stops an && chain.
    add: (word: string) => kept.change((state) => state.words.push(word), 0),
    onDisk: () => (existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')).words : []),
  };
}
const same = (...stores: ReturnType<typeof store>[]) =>
  stores.every((s) => JSON.stringify(s.kept.state.words) === JSON.stringify(s.onDisk()));

test('a change is on the disk when it is answered, or taken back', () => {
  const day = store('day.json');
  expect(day.add('one')).toBe(1);
  expect(day.onDisk()).toEqual(['one']);

  // Saves go through a .tmp file, and /dev/full refuses what is written to it as a full disk
  // would.
  symlinkSync('/dev/full', `${day.file}.tmp`);
  expect(day.add('two')).toBe(0);
  expect([day.kept.state.words, day.onDisk()]).toEqual([['one'], ['one']]);
  // The answer 2 shows that the refused word is gone from memory and that the failed save left no
  // link behind to block this one.
  expect(day.add('three')).toBe(2);

  const thrower = () =>
    day.kept.change((state) => {
      // The state is emptied before the throw, so passing the error on is not enough: the words
      // must be put back too.
      state.words.length = 0;
      throw new Error('half way');
    });
  expect(thrower).toThrow('half way');
  expect(day.kept.state.words).toEqual(['one', 'three']);
});

test('a change that changes nothing writes nothing, and a note waits for the next change', () => {
  const day = store('day.json');
  expect(day.kept.change(() => 'same')).toBe('same');
  // A note alters memory without a save, and its word reaches the disk together with the next
  // change.
  day.kept.note((state) => state.words.push('noted'));
  expect(existsSync(day.file)).toBe(false);
  day.add('saved');
  expect(day.onDisk()).toEqual(['noted', 'saved']);
});

test('two stores change together or not at all', () => {
  const [day, ledger] = [store('day.json'), store('ledger.json')];
  const refused: unknown[] = [];
  const change = () =>
    both(
      day,
      ledger,
      () => day.add('task') && ledger.add('promise'),
      (store) => refused.push(store),
    );
  expect(change()).toBe(1);
  expect([day.onDisk(), ledger.onDisk()]).toEqual([['task'], ['promise']]);

  // The add succeeds inside the work, but a null answer refuses the whole, so x must leave the
  // first store again.
  expect(both(day, ledger, () => day.add('x') && null)).toBe(null); // the work itself refuses
  expect(() =>
    both(day, ledger, () => {
      day.add('x');
      throw new Error('half way');
    }),
  ).toThrow('half way');
  symlinkSync('/dev/full', `${ledger.file}.tmp`);
  expect(change()).toBe(null);
  rmSync(ledger.file);
  mkdirSync(join(ledger.file, 'in the way'), { recursive: true }); // the second rename is refused
  expect(change()).toBe(null);
  symlinkSync('/dev/full', `${day.file}.tmp`);
  expect(change()).toBe(null);
  // The ledger's file is a directory at this point and cannot be read, so only its memory is
  // compared.
  expect([day.kept.state.words, day.onDisk(), ledger.kept.state.words]).toEqual([['task'], ['task'], ['promise']]);
  // The callback names the store whose save failed: the ledger for the full disk and for the
  // rename, then the day.
  expect(refused).toEqual([ledger, ledger, day]);

  rmSync(ledger.file, { recursive: true });
  // The answer is the ledger's length, so 2 proves that no promise from the refused tries stayed
  // behind.
  expect(change()).toBe(2);
  expect(same(day, ledger)).toBe(true);

  const locked = store('locked.json', false);
  expect(both(day, locked, () => day.add('x') && (locked.add('x') || null))).toBe(null);
  expect(day.kept.state.words).toEqual(['task', 'task']);
});

test('when the first file could not be put back either, the next save settles it', () => {
  const [day, ledger] = [store('day.json'), store('ledger.json')];
  const change = () => both(day, ledger, () => day.add('task') && ledger.add('promise'));
  mkdirSync(join(ledger.file, 'in the way'), { recursive: true });
  day.add('before');
  const rename = fs.renameSync;
  let renames = 0;
  onTestFinished(() => {
    fs.renameSync = rename;
    syncBuiltinESMExports();
  });
  // One rename goes through and later ones throw. The day's file is replaced, the ledger's is
  // refused, and putting the day's old text back fails as well.
  fs.renameSync = (from, to) => {
    if (++renames > 1) throw new Error('no');
    rename(from, to);
  };
  // Named imports from node:fs follow a patched fs object only after this call, so it is needed on
  // patching and on restoring.
  syncBuiltinESMExports();
  expect(change()).toBe(null);
  fs.renameSync = rename;
  syncBuiltinESMExports();
  expect(same(day)).toBe(false);
  // This callback alters nothing, and such a change normally writes nothing. It must write here
  // because the disk still holds the task that memory took back.
  day.kept.change(() => true);
  expect([day.onDisk(), same(day)]).toEqual([['before'], true]);
});
