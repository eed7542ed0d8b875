/*
 * Makes saving fail in various ways and checks that the day is then either the old one or the new
 * one, in memory and on disk. Most of it rests on how the store writes: first a `.tmp` file beside
 * the day, then a rename over it. The table runs one change per operation against a blocked
 * `.tmp`; two further tests cut a save by hand and kill a real process in the middle of saving.
 * The last puts a file where the folder should be.
 */
import { spawn } from 'node:child_process';
import { mkdirSync, readdirSync, readFileSync, renameSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { build } from 'esbuild';
import { expect, test } from 'vitest';
import type { DayState } from '../../../desktop/bridge/records/day.ts';
import { createTaskStore } from '../../../desktop/day/task-store.ts';
import { type ADay, aDay, DAY, MORNING, parked, plan, task } from './a-day.ts';

/**
 * Each change in the table must find something to do here, or its success could not be told from
 * its failure. The inbox item is four days old so that it can expire, `b` is carried so that it
 * can be reviewed, and one correction is there to be reset.
 */
const full: DayState = {
  tasks: [task('a'), task('b', { carried: true }), task('c', { done: true, doneAt: MORNING })],
  parked: [parked('p', { originalTaskId: 'old' }), parked('q')],
  inbox: [{ ...task('i'), capturedAt: MORNING - 4 * DAY }],
  choosing: [task('x'), task('y')],
  pushback: [],
  note: '',
  learning: { duration: {}, order: {}, durationCorrections: 1, orderCorrections: 0 },
  savedAt: MORNING,
  closedDays: [{ day: '2026-03-03', tasks_today: 1, tasks_done: 1, tasks_pending: 0, tasks_parked: 0, max_roll_days: 0 }],
};

/** Every operation that changes the day, and what it answers when it can't be saved. */
const changes: [name: string, change: (day: ADay) => unknown, failure: unknown][] = [
  ['savePlan', (day) => day.savePlan(plan(['new'])), null],
  ['addTasksDetailed', (day) => day.addTasksDetailed([{ text: 'new' }]), null],
  ['addTasks', (day) => day.addTasks([{ text: 'new' }]), null],
  ['splitTaskInto', (day) => day.splitTaskInto('a', [{ text: 'step', timebox_min: 5 }]), null],
  ['resetLearning', (day) => day.resetLearning(), false],
  ['forgetClosedDays', (day) => day.forgetClosedDays(['2026-03-03']), false],
  ['rollDayIfNeeded', (day) => day.rollDayIfNeeded(MORNING + DAY), false],
  ['triageKeep', (day) => day.triageKeep('b'), false],
  ['triagePark', (day) => day.triagePark('b'), null],
  ['triageDrop', (day) => day.triageDrop('b'), null],
  ['triageDone', (day) => day.triageDone('b'), null],
  ['undoTriage', (day) => day.undoTriage({ kind: 'drop', task: task('gone'), taskIndex: 0 }), false],
  ['setDone', (day) => day.setDone('a', true), false],
  ['setSnoozedUntil', (day) => day.setSnoozedUntil('a', MORNING + DAY), false],
  ['setBlock', (day) => day.setBlock('a', 'evening'), false],
  ['removeTask', (day) => day.removeTask('a'), null],
  ['clearTasks', (day) => day.clearTasks(), false],
  ['updateTask', (day) => day.updateTask('a', { text: 'changed' }), null],
  ['reorderTask', (day) => day.reorderTask('a', 'c', '', 'after'), null],
  ['arrangeToday', (day) => day.arrangeToday([{ id: 'b' }]), null],
  ['parkTask', (day) => day.parkTask('a'), null],
  ['promoteParked', (day) => day.promoteParked('p'), null],
  ['completeParked', (day) => day.completeParked('p'), null],
  [
    'undoPromotion',
    (day) => day.undoPromotion({ kind: 'promote', parked: parked('gone'), parkedIndex: 0, taskId: 'a', taskIndex: 0 }),
    false,
  ],
  ['removeParked', (day) => day.removeParked('p'), null],
  ['restoreParked', (day) => day.restoreParked(parked('gone'), 0), false],
  ['decideInbox', (day) => day.decideInbox('i', 'today'), null],
  [
    'undoInbox',
    (day) => day.undoInbox({ kind: 'inbox', item: { ...task('gone'), capturedAt: 1 }, index: 0, decision: 'drop', landed: 'dropped' }),
    false,
  ],
  ['expireInbox', (day) => day.expireInbox(), 0],
  ['chooseToday', (day) => day.chooseToday(['x']), null],
];

test('every operation of the store that changes the day is in the table', () => {
  // What isn't named as a read or as a helper counts as a change, so a new operation fails this
  // test until it gets a row.
  const reads = /^(get|today|kept|takeClearedDone|at$|restart|onDisk|texts|folder|file)/;
  const named = Object.keys(aDay()).filter((name) => !reads.test(name));
  expect(changes.map(([name]) => name).sort()).toEqual(named.sort());
});

test.each(changes)('%s is saved, or answers its failure with the day as it was', (_, change, failure) => {
  const day = aDay(full);
  // A clone, because a change may alter the state in place, and the comparison would then compare
  // the object with itself.
  const before = structuredClone(day.kept.state);
  const bytes = readFileSync(day.file, 'utf8');

  // On Linux this device can be opened but refuses each write as if the disk were full, so the
  // save fails after the temporary file was opened.
  symlinkSync('/dev/full', `${day.file}.tmp`);
  expect(change(day)).toEqual(failure);
  // Making the folder works just because the failed save has removed its temporary file; a link
  // left behind would make `mkdirSync` throw.
  mkdirSync(`${day.file}.tmp`); // a folder that refuses the file
  expect(change(day)).toEqual(failure);
  expect(day.kept.state).toEqual(before);
  expect(readFileSync(day.file, 'utf8')).toBe(bytes);

  rmSync(`${day.file}.tmp`, { recursive: true });
  // The same store gets the same change once more, so a failure must not leave it unable to save.
  expect(change(day)).not.toEqual(failure);
  // The state goes through JSON too, because fields that are undefined in memory are missing on
  // disk.
  expect(day.onDisk()).toEqual(JSON.parse(JSON.stringify(day.kept.state)));
  expect(day.onDisk()).not.toEqual(JSON.parse(bytes));
});

test('a save that is cut at any step leaves the old day or the new one', () => {
  const day = aDay(full);
  day.addTasks([{ text: 'old' }]);
  const old = readFileSync(day.file, 'utf8');
  day.addTasks([{ text: 'new' }]);
  const fresh = readFileSync(day.file, 'utf8');
  const tmp = `${day.file}.tmp`;
  // The order of the rows matters: the last one renames the complete temporary file that the row
  // before it left. It also shows that a start on a good file leaves a stray `.tmp` alone.
  const cuts: [string, () => void, boolean][] = [
    ['before the temporary file', () => {}, false],
    ['in the middle of it', () => writeFileSync(tmp, fresh.slice(0, 500)), false],
    ['before the rename', () => writeFileSync(tmp, fresh), false],
    ['after the rename', () => renameSync(tmp, day.file), true],
  ];
  for (const [cut, leave, isNew] of cuts) {
    if (!isNew) writeFileSync(day.file, old);
    leave();
    const restarted = day.restart();
    expect(restarted.texts(), cut).toEqual(['a', 'b', 'c', 'old', ...(isNew ? ['new'] : [])]);
    expect(restarted.getLoadProblem(), cut).toBe(null);
  }
  // The rename used up the temporary file, and no start took the day for damaged, so no copy was
  // set aside.
  expect(readdirSync(day.folder).sort()).toEqual(['brivane.json', 'brivane.json.bak']);
});

test('a program that is killed while it saves loses no task it had answered for', async () => {
  const day = aDay();
  const program = join(day.folder, 'program.mjs');
  // The child needs the store as plain JavaScript, so it is bundled into one file. It prints a
  // number just after `addTasks` has answered, which makes each printed line a promise that the
  // task is on disk.
  await build({
    stdin: {
      contents: `
        import { createTaskStore } from './desktop/day/task-store.ts';
        const day = createTaskStore({ file: process.argv[2] });
        for (let n = 0; ; n++) if (day.addTasks([{ text: process.argv[3] + ' ' + n }])) process.stdout.write(n + '\\n');`,
      resolveDir: resolve('.'),
      loader: 'ts',
    },
    outfile: program,
    bundle: true,
    platform: 'node',
    format: 'esm',
  });
  // The runs share one file, so each starts on what the killed one before it left. The growing
  // limit shifts the moment of the kill.
  for (let run = 0; run < 6; run++) {
    const child = spawn(process.execPath, [program, day.file, `run ${run}`], { stdio: ['ignore', 'pipe', 'inherit'] });
    let said = '';
    child.stdout.on('data', (data) => {
      said += data;
      if (said.length > 20 + run * 7) child.kill('SIGKILL');
    });
    // 'close' comes after the output has ended, while 'exit' may come before the last lines are
    // read and would make `answered` too small.
    await new Promise((done) => child.once('close', done));

    const restarted = day.restart();
    expect(restarted.getLoadProblem()).toBe(null);
    // Today is soon full, so later tasks are found among the parked ones.
    const kept = [...restarted.getTasks(), ...restarted.getParked()].filter(({ text }) => text.startsWith(`run ${run} `));
    const answered = said.split('\n').filter(Boolean).length;
    expect(answered).toBeGreaterThan(5);
    // One more than answered is right as well: the kill can fall between the save and the printed
    // line. One fewer would be a lost task.
    expect([answered, answered + 1]).toContain(kept.length);
  }
});

test("below a file that stands in the folder's place the store starts empty and refuses every change", () => {
  const { folder } = aDay();
  // No folder can be made where a file stands, so neither reading nor saving can work below it.
  writeFileSync(join(folder, 'data'), 'in the way');
  const day = createTaskStore({ file: join(folder, 'data', 'brivane.json') });
  expect(day.addTasks([{ text: 'new' }])).toBe(null);
  expect(day.getTasks()).toEqual([]);
});
