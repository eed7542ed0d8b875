/*
 * Starts a day store on a file that is missing, cut short, oddly shaped or old, and compares what
 * it holds in memory with what then lies on disk. Stored content goes in through `aDay`, and
 * `restart` reads the same folder again, so what is seen after it must have been saved. Text that
 * can't be parsed and JSON of a wrong shape differ in the `kind` of the load problem. The last
 * tests call the load count and the cleaning functions directly.
 */
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { cleanDue, cleanReason, todayLoad } from '../../../desktop/day/state.ts';
import { dayKey } from '../../../desktop/time/day-key.ts';
import { aDay, MORNING, parked, task } from './a-day.ts';

const aside = (folder: string) => readdirSync(folder).filter((name) => name.includes('.corrompido-'));

test('the program hands on every operation of its own day', async () => {
  // Functions are equal just when they are the same function, so a wrapper exported in place of
  // the store's own would fail here too.
  const { taskStore, TODAY_CAP, ...names } = await import('../../../desktop/day/store.ts');
  const { kept, ...operations } = taskStore;
  expect(names).toEqual(operations);
});

test('a first start makes an empty day', () => {
  const day = aDay();
  expect(day.onDisk()).toMatchObject({ tasks: [], parked: [], note: '', learning: { durationCorrections: 0 } });
  expect(day.getLoadProblem()).toBe(null);
});

test('a file cut in the middle comes back from the backup of the last good start', () => {
  const day = aDay({ tasks: [task('a')], savedAt: MORNING });
  // The first start left a backup beside the file, so this damages the main file alone. The
  // restart sets the cut bytes aside and writes the restored day back.
  writeFileSync(day.file, '{"tasks":[{"id":');
  const restarted = day.restart();
  expect(restarted.texts()).toEqual(['a']);
  expect(restarted.getLoadProblem()).toMatchObject({ kind: 'restored', from: 'brivane.json.bak' });
  expect(restarted.onDisk().tasks).toHaveLength(1);
  expect(aside(day.folder)).toHaveLength(1);
});

test('with no copy the day starts empty and the damaged bytes are kept', () => {
  const damaged = '{"tasks":[{"id":';
  const day = aDay(damaged);
  expect(day.getLoadProblem()).toMatchObject({ kind: 'lost' });
  expect(day.onDisk().tasks).toEqual([]);
  expect(readFileSync(join(day.folder, aside(day.folder)[0]!), 'utf8')).toBe(damaged);
});

test.each([
  { file: '{"tasks":5,"note":"oi"}', texts: [] },
  { file: '["a"]', texts: [] },
  { file: '"texto"', texts: [] },
  { file: JSON.stringify({ tasks: [task('a'), 'comprar pão'], parked: [] }), texts: ['a'] },
  { file: JSON.stringify({ tasks: [task('a', { ownership: 'them' })], parked: 'x' }), texts: ['a'] },
])('of $file what is usable is taken, a copy is kept and nothing written', ({ file, texts }) => {
  // These texts parse as JSON, so the file stays untouched until a change is saved. In the last
  // row `parked` is no list, and the other person's task stays in the day instead of being moved.
  const day = aDay(file);
  expect(day.texts()).toEqual(texts);
  expect(day.getLoadProblem()).toMatchObject({ kind: 'unusable', copy: aside(day.folder)[0] });
  expect(readFileSync(day.file, 'utf8')).toBe(file);
  expect(readdirSync(day.folder)).toHaveLength(2); // no backup of such a shape
  expect(day.addTasks([{ text: 'nova' }])).toBe(1);
});

test('an older flat file and unknown keys are taken as they are', () => {
  const day = aDay({ tasks: [task('a', { sortOrder: 7 })], savedAt: MORNING, inbox: 'x', later: 1 } as any);
  expect(day.getLoadProblem()).toBe(null);
  expect([day.getParked(), day.getInbox(), day.getNote(), day.getTasks()[0]!.sortOrder]).toEqual([[], [], '', 0]);
  day.setDone('a', true);
  expect(day.onDisk()).toMatchObject({ later: 1 });
});

test('records of older data without an id get one of their own', () => {
  const old = [{ text: 'a', mine: true }, { id: 5, text: 'b', mine: true }, { mine: true }];
  const day = aDay({ tasks: old, parked: [{ text: 'p' }, { text: 'q' }], inbox: [{ text: 'i' }], savedAt: MORNING } as any);
  const ids = [...day.getTasks(), ...day.getParked(), ...day.getInbox()].map(({ id }) => id);
  // Three tasks, two parked items and one inbox item make 6 ids. The number 5 becomes '5', and the
  // task without a text gets ''.
  expect(new Set(ids.map((id) => typeof id === 'string' && id)).size).toBe(6);
  expect([ids[1], day.texts()]).toEqual(['5', ['a', 'b', '']]);
  expect(day.setDone(ids[0]!, true) && day.restart().getTasks()[0]).toMatchObject({ id: ids[0], done: true });
});

test("somebody else's work leaves today, unless the person brought it back or its day came", () => {
  const theirs = { kind: 'delegated', ownership: 'them' } as const;
  const day = aDay({
    savedAt: MORNING,
    tasks: [
      task('a', theirs),
      task('b', { ...theirs, wokeFrom: '2026-03-04' }),
      task('c', { ...theirs, reasonText: 'trazida das guardadas' }),
      task('d', { ...theirs, done: true }),
      task('e', theirs),
    ],
    parked: [parked('p', { originalTaskId: 'e' })],
  });
  // `b` stays because it woke on its day, `c` because its reason says it was brought back, `d`
  // because it is done. `e` leaves without a new parked item, since `p` already stands for it.
  expect(day.texts()).toEqual(['b', 'c', 'd']);
  expect(day.getParked().map((item) => [item.originalTaskId, item.why])).toEqual([
    ['e', 'guardado por você'],
    ['a', 'depende de outra pessoa'],
  ]);
  expect(day.onDisk().tasks).toHaveLength(3);
});

test('the load of today counts decisions', () => {
  const step = { splitFrom: 'o relatório' };
  const tasks = [task('1', step), task('2', step), task('3', step), task('a'), task('a')];
  const none = [task('b', { carried: true }), task('c', { done: true }), task('d', { isMeeting: true }), task('e', { mine: false })];
  // Steps that share a `splitFrom` don't count one by one: the three of them alone would already
  // exceed 2.
  expect(todayLoad({ tasks: [...tasks, ...none] } as any)).toBe(2);
});

test('deadlines and reasons are cleaned', () => {
  const due = (value: unknown) => cleanDue(value, MORNING);
  // A time after the date is cut off. 2029-03-05 is a real date but lies too far ahead of
  // `MORNING`, while one long past is kept.
  expect(['  2027-01-02T10:00', '2026-02-30', '02/01/2027', '2029-03-05', '2020-01-01', null].map(due)).toEqual([
    '2027-01-02',
    '',
    '',
    '',
    '2020-01-01',
    '',
  ]);
  expect(['  porque sim ', 'BACKLOG ITEM, RANK 3', 'x (rank 2)', 'priority 1', 'pedir pro Frank 2 cópias'].map(cleanReason)).toEqual([
    'porque sim',
    '',
    '',
    '',
    'pedir pro Frank 2 cópias',
  ]);
  expect(dayKey(new Date(2026, 0, 1, 23, 59).getTime())).toBe('2026-01-01'); // already the 2nd in UTC
});
