/*
 * Moves the clock of a store over midnight, over a week and backwards, and checks what the turn of
 * the day does to each list. Open tasks go to the morning review, unchosen ones are parked, dated
 * ones wake, and the day that ended leaves a snapshot. The turn happens in rollDayIfNeeded or when
 * a store starts, so a test sets the clock first and then calls one of them. The last tests cover
 * the limit of six places in the review and a turn whose save fails.
 */
import { mkdirSync, rmSync } from 'node:fs';
import { expect, test } from 'vitest';
import { aDay, DAY, HOUR, MORNING, parked, plan, task } from './a-day.ts';

const ids = (list: { id: string }[]) => list.map(({ id }) => id);

test('midnight closes the day into a snapshot and leaves the open tasks to the morning review', () => {
  const day = aDay({
    savedAt: MORNING,
    tasks: [
      task('a', { rollCount: 2 }),
      task('done', { done: true, doneAt: MORNING }),
      task('long ago', { done: true }),
      task('meeting', { isMeeting: true }),
      task('b'),
    ],
    choosing: [task('x')],
    inbox: [{ ...task('i'), capturedAt: MORNING }],
    closedDays: [{ day: '2026-02-13', tasks_today: 0, tasks_done: 0, tasks_pending: 0, tasks_parked: 0, max_roll_days: 0 }],
  });
  // The morning is at 10:00, so 14 hours later is midnight. One second earlier it is still the
  // same day.
  day.at(14 * HOUR - 1000);
  expect(day.rollDayIfNeeded()).toBe(false);
  day.at(14 * HOUR);
  // The second call finds the day already turned and answers false.
  expect([day.rollDayIfNeeded(), day.rollDayIfNeeded()]).toEqual([true, false]);

  expect(day.getTriage()).toMatchObject([
    { id: 'a', rollCount: 3 },
    { id: 'b', rollCount: 1 },
  ]);
  // The meeting stays in the list but is not asked about in the review, and both done tasks are
  // gone.
  expect(ids(day.getTasks())).toEqual(['a', 'meeting', 'b']);
  expect(day.getParked()).toMatchObject([{ originalTaskId: 'x', why: 'ficou do despejo de ontem, sem escolha' }]);
  expect([ids(day.getInbox()), day.getChoosing()]).toEqual([['i'], []]);
  // Three tasks count: "a", "b" and "done". The meeting does not, nor does "long ago", which has
  // no time at which it was done. The 2 is the roll count of "a" before the turn raised it to 3.
  // The old entry of February has dropped out.
  expect(day.getClosedDays()).toEqual([
    { day: '2026-03-04', tasks_today: 3, tasks_done: 1, tasks_pending: 2, tasks_parked: 0, max_roll_days: 2 },
  ]);
  // The ids of cleared tasks are handed over once; a second call gets an empty list.
  expect([day.takeClearedDone(), day.takeClearedDone()]).toEqual([['done', 'long ago'], []]);
  expect(day.forgetClosedDays(['2026-03-04'])).toBe(true);
  expect(day.onDisk().closedDays).toEqual([]);
});

test('of a dump that nobody chose from, what had stood in today before it is a leftover like any other', () => {
  const day = aDay({ savedAt: MORNING, tasks: [task('a'), task('b')] });
  // Seven entries are more than the six places of a day, so they wait for a choice instead of
  // filling today.
  day.savePlan(plan(['a', 'b', ...'34567']));
  day.savePlan(plan(['a', 'b', ...'345678'])); // and another dump meanwhile
  day.at(DAY);
  expect(day.rollDayIfNeeded()).toBe(true);
  expect(day.getTriage()).toMatchObject([{ id: 'a', rollCount: 1 }, { id: 'b' }]);
  // The mark that a task stood in today before the dump must not stay on it after the turn.
  expect(day.getTriage()[0]).not.toHaveProperty('stood');
  // The entries that both dumps named are parked once, and "8" comes from the second dump alone.
  expect(day.getParked().map((item) => item.text)).toEqual([...'345678']);
});

test('a week away is one turn, also when the program was closed', () => {
  const day = aDay({ savedAt: MORNING, tasks: [task('a'), task('old', { rollCount: 3 })], choosing: [task('x')] });
  day.at(7 * DAY);
  const restarted = day.restart();
  // Seven days away raise the count by one, not by seven. For a task without a date, the day it
  // was left open is counted back from its rolls: 4 March less 3 days is 1 March.
  expect(restarted.getTriage()).toMatchObject([
    { id: 'a', rollCount: 1, leftOpen: '2026-03-04' },
    { id: 'old', leftOpen: '2026-03-01' },
  ]);
  expect(restarted.getParked()).toMatchObject([{ why: 'ficou de um despejo anterior, sem escolha' }]);
  expect(restarted.getClosedDays()).toHaveLength(1);
  // The start has already made the turn, so nothing is left to do.
  expect(restarted.rollDayIfNeeded()).toBe(false);
  restarted.triageKeep('a');
  restarted.at(9 * DAY);
  restarted.rollDayIfNeeded();
  // Kept and left open again, the task rolls a second time but keeps the date on which it was
  // first left.
  expect(restarted.getTriage()[0]).toMatchObject({ rollCount: 2, leftOpen: '2026-03-04' });
});

test('a clock that jumps back and forth closes a day once', () => {
  const day = aDay({ savedAt: MORNING, tasks: [task('a')] });
  // Back 400 days, to the morning, one millisecond on, and then to the next day. Only the last
  // step may close 4 March.
  for (const jump of [-400 * DAY, 0, 1, DAY]) {
    day.at(jump);
    day.rollDayIfNeeded();
  }
  expect(day.getClosedDays().map((closed) => closed.day)).toEqual(['2026-03-04']);
  expect(ids(day.getTriage())).toEqual(['a']);
  const [first] = day.addTasksDetailed([{ text: 'one' }])!;
  day.at(0);
  const [second] = day.addTasksDetailed([{ text: 'two' }])!;
  // The clock went back a day between the two, yet the later id must still sort after the earlier
  // one as a string.
  expect(second!.id > first!.id).toBe(true);
});

test('a day that was never planned is marked without a save', () => {
  const day = aDay();
  expect(day.rollDayIfNeeded()).toBe(false);
  expect(day.onDisk().savedAt).toBeUndefined();
  day.addTasks([{ text: 'a' }]);
  day.at(DAY);
  expect([day.rollDayIfNeeded(), day.getTriage().length]).toEqual([true, 1]);
  day.clearTasks();
  // Clearing makes one more turn possible on the same day; the call after it finds nothing to do.
  expect([day.rollDayIfNeeded(), day.rollDayIfNeeded()]).toEqual([true, false]);
});

// An item takes its old id only if no task has it. "past" would come back as "1", which is taken,
// so it gets a new id that begins with "w".
test('dated items wake on their day under their old id, the longest due first, as far as there is room', () => {
  const day = aDay({
    savedAt: MORNING,
    tasks: ['1', '2', '3', '4'].map((id) => task(id)),
    parked: [
      parked('today', { due: '2026-03-05', originalTaskId: 'c9', importance: 5, est_min: 30 }),
      parked('later', { due: '2026-03-06' }),
      parked('past', { due: '2026-03-01', originalTaskId: '1' }),
      parked('undated'),
      parked('1', { due: '2026-03-05' }),
    ],
  });
  expect(day.getTasks()[4]).toMatchObject({ text: 'past', id: expect.stringMatching(/^w/), wokeFrom: '2026-03-01' }); // at the start
  expect(day.getTasks()[4]!.reasonText).toBe('estava marcada pra 2026-03-01');
  // Marks 2, 3 and 4 as done and leaves 1 open, so the turn clears three places.
  for (const id of ['1', '2', '3', '4']) day.setDone(id, id !== '1');
  day.at(DAY);
  day.rollDayIfNeeded();
  expect(day.getTasks().slice(2)).toMatchObject([
    { id: 'c9', text: 'today', wokeFrom: '2026-03-05', reasonText: 'é hoje — você guardou pra hoje', urgency: 'charged', timebox: 30 },
  ]);
  expect(ids(day.getParked())).toEqual(['later', 'undated']); // "1" was open already
  // Only "today" counts. The tasks left from yesterday take no place until the review keeps them.
  expect(day.todayLoadNow()).toBe(1);
});

test('a full day lets nothing wake', () => {
  const due = { due: '2026-03-04' };
  const day = aDay({ savedAt: MORNING, tasks: [...'123456'].map((id) => task(id)), parked: [parked('p', due)] });
  expect(day.getParked()).toMatchObject([due]);
});

test('the morning review keeps six and parks what is over', () => {
  // Carried tasks do not count towards the day yet, so all eight start outside the limit and take
  // places one by one as they are kept.
  const day = aDay({ savedAt: MORNING, tasks: [...'12345678'].map((id) => task(id, { carried: true })) });
  const answers = [...'12345678'].map((id) => day.triageKeep(id));
  expect(answers.slice(0, 6)).toEqual(Array(6).fill(true));
  expect(answers.slice(6)).toMatchObject([{ kind: 'park', capped: true }, { capped: true }]);
  expect(day.getParked().map((item) => item.why)).toEqual(Array(2).fill('hoje já tinha 6'));
  expect([day.triageKeep('none'), day.triageDone('none'), day.triageDrop('none'), day.triagePark('none')]).toEqual([
    false,
    null,
    null,
    null,
  ]);
});

test('a split task of yesterday still takes one place', () => {
  const steps = ['s1', 's2', 's3'].map((id) => task(id, { splitFrom: 'o relatório', carried: true }));
  // Five tasks and the three steps, which share one origin, make six places. The carried "6" would
  // be the seventh and is parked.
  const day = aDay({ savedAt: MORNING, tasks: [...[...'12345'].map((id) => task(id)), ...steps, task('6', { carried: true })] });
  expect(['s1', 's2', 's3'].map((id) => day.triageKeep(id))).toEqual([true, true, true]);
  expect([day.todayLoadNow(), day.triageKeep('6')]).toMatchObject([6, { capped: true }]);
});

test('a turn that cannot be saved is tried again', () => {
  const day = aDay({ savedAt: MORNING, tasks: [task('a'), task('b', { done: true })] });
  day.at(DAY);
  // A folder at this path makes the save fail. The turn must then leave memory as it was: both
  // tasks are still there and no cleared ids are handed out, so the next call can do it whole.
  mkdirSync(`${day.file}.tmp`);
  expect([day.rollDayIfNeeded(), day.texts(), day.takeClearedDone()]).toEqual([false, ['a', 'b'], []]);
  rmSync(`${day.file}.tmp`, { recursive: true });
  expect([day.rollDayIfNeeded(), day.texts(), day.takeClearedDone()]).toEqual([true, ['a'], ['b']]);
});
