/*
 * Covers what a person changes by hand: the fields of a task, its state, its place in the list,
 * its steps and its way to the parked list and back. Edits are made on a store, and many are
 * checked both in the answer and in the saved file. Corrected minutes and moves also feed learned
 * averages, which then adjust the minutes of similar tasks. The averages are tested through the
 * store and directly on plain tables.
 */
import { expect, test } from 'vitest';
import type { LearningTables } from '../../../desktop/bridge/records/day.ts';
import { learnDuration, personalizeDuration, updateAverage } from '../../../desktop/day/learning.ts';
import { aDay, HOUR, MORNING, parked, plan, task } from './a-day.ts';

/**
 * New tables on each call, because learning writes into the ones it is given.
 */
const learning = (): LearningTables => ({ duration: {}, order: {}, durationCorrections: 0, orderCorrections: 0 });
const ids = (list: { id: string }[]) => list.map(({ id }) => id);

// Input is brought into range rather than refused. A blank text or project leaves the old one,
// minutes are rounded and end at 480, and importance ends at 5. The long text has 301 code units;
// a cut at 300 would split the emoji in two, so it is dropped whole.
test.each([
  [
    { text: '  novo  ', project: ' Minha Casa ' },
    { text: 'novo', project: 'Minha Casa', projectId: 'minhacasa' },
  ],
  [
    { text: ' ', project: '' },
    { text: 'a', project: 'Geral' },
  ],
  [{ text: `${'x'.repeat(299)}😀` }, { text: 'x'.repeat(299) }],
  [{ timebox: 12.4 }, { timebox: 12, timeboxSource: 'user' }],
  [{ timebox: 9999 }, { timebox: 480 }],
  [{ timebox: 'x' }, { timebox: 0, timeboxSource: 'user' }],
  [
    { importance: 99, urgency: 'panic' },
    { importance: 5, urgency: 'settled' },
  ],
  [
    { importance: 0, urgency: 'calm', block: 'evening' },
    { importance: 3, urgency: 'calm', block: 'evening' },
  ],
])('editing a task with %o', (patch, expected) => {
  const day = aDay({ tasks: [task('a')] });
  expect(day.updateTask('a', patch as any)).toMatchObject(expected);
  expect(day.onDisk().tasks[0]).toMatchObject(expected);
});

test('done, put off, moved to another part of the day, removed', () => {
  const day = aDay({ tasks: [task('a'), task('b')] });
  expect([day.setDone('a', true), day.onDisk().tasks[0]]).toMatchObject([true, { done: true, doneAt: MORNING }]);
  day.setDone('a', false);
  day.setSnoozedUntil('a', MORNING + HOUR);
  expect(day.onDisk().tasks[0]).toMatchObject({ done: false, snoozedUntil: MORNING + HOUR });
  // Zero ends the putting off and removes the key, instead of saving a zero.
  day.setSnoozedUntil('a', 0);
  expect(Object.keys(day.onDisk().tasks[0]!)).not.toEqual(expect.arrayContaining(['snoozedUntil']));
  expect(day.getTasks()[0]).not.toHaveProperty('doneAt');
  // An unknown part of the day and an unknown id are refused with false.
  expect([day.setBlock('a', 'night' as any), day.setBlock('a', 'evening'), day.setDone('none', true)]).toEqual([false, true, false]);
  // The removed task is given back as it last was; a second removal finds nothing.
  expect([day.removeTask('a'), day.texts(), day.removeTask('a')]).toMatchObject([{ id: 'a', block: 'evening' }, ['b'], null]);
});

// A move names the task, its new neighbour, a part of the day and a side. With no side given it
// goes before the neighbour, and with an unknown neighbour it goes to the end.
test.each([
  { move: ['c', 'a', '', undefined], order: 'cab' },
  { move: ['a', 'b', '', 'after'], order: 'bac' },
  { move: ['c', '', '', 'top'], order: 'cab' },
  { move: ['a', 'b', 'evening', 'before'], order: 'abc' },
  { move: ['a', 'none', '', 'before'], order: 'bca' },
  { move: ['c', '', 'morning', 'before'], order: 'acb' }, // after the last one of its block
  { move: ['b', 'b', '', 'before'], order: 'abc' },
])('moving a task: $move', ({ move, order }) => {
  const day = aDay({ savedAt: MORNING, tasks: [task('a'), task('b', { block: 'evening' }), task('c', { block: 'afternoon' })] });
  expect((day.reorderTask as any)(...move)).toMatchObject({ id: move[0], orderSource: 'user' });
  expect(ids(day.getTasks()).join('')).toBe(order);
  // The numbers are given anew after each move, without gaps.
  expect(day.getTasks().map((one) => one.sortOrder)).toEqual([0, 1, 2]);
  // Moves that leave the order at "abc" count as a correction too.
  expect(day.getLearningSummary().orderCorrections).toBe(1);
});

test('the person ranks open tasks, the rest follows as it was', () => {
  const day = aDay({ savedAt: MORNING, tasks: [task('a'), task('b'), task('c', { done: true }), task('d')] });
  // Two of the five entries count. The unknown id, the second "d" and the done "c" are passed
  // over, so "d" keeps 5 and "c" keeps its 3.
  const entries: any[] = [
    { id: 'd', importance: 5, urgency: 'charged' },
    { id: 'b', importance: 99, urgency: 'x' },
    { id: 'none' },
    { id: 'd', importance: 2 },
    { id: 'c', importance: 5 },
  ];
  expect(day.arrangeToday(entries)).toEqual({ arranged: 2 });
  // "a" was not named and follows the ranked ones, yet its order now counts as the person's. The
  // done task stands last.
  expect(day.onDisk().tasks).toMatchObject([
    { id: 'd', importance: 5, urgency: 'charged' },
    { id: 'b', importance: 5, urgency: 'settled' },
    { id: 'a', orderSource: 'user' },
    { id: 'c', done: true, importance: 3 },
  ]);
  // With no usable entry the answer is null, not a count of zero.
  for (const nothing of [[], [{ id: 'none' }], 'x']) expect(day.arrangeToday(nothing as any)).toBe(null);
});

test('the steps of a split task take its place in the list and one place of the day', () => {
  const day = aDay({ savedAt: MORNING, tasks: [...'123456'].map((id) => task(id, { carried: id === '1', rollCount: 4 })) });
  expect(day.splitTaskInto('1', [{ text: ' ' }] as any)).toBe(null);
  expect(day.splitTaskInto('none', [{ text: 'x', timebox_min: 5 }])).toBe(null);
  // Six steps are offered and four are taken.
  const steps = day.splitTaskInto(
    '1',
    [...'abcdef'].map((text) => ({ text, timebox_min: 7 })),
  );
  expect(steps).toHaveLength(4);
  expect(day.texts().slice(0, 5)).toEqual(['a', 'b', 'c', 'd', '2']);
  // A step starts afresh: it is not carried and has no rolls, although the split task had both.
  // The tint comes from the split task.
  expect(day.getTasks()[0]).toMatchObject({ timebox: 7, carried: false, rollCount: 0, splitFrom: '1', tint: '#e8b24e', sortOrder: 0 });
  // Four steps and the five other tasks make nine different ids, also after a restart.
  expect(new Set(ids(day.restart().getTasks())).size).toBe(9);
  expect([day.todayLoadNow(), day.todayRoom()]).toEqual([6, 0]);
});

test('what the person corrects is learned, and forgotten on request', () => {
  const day = aDay({ savedAt: MORNING, tasks: [task('a', { project: 'Casa', projectId: 'casa' })] });
  day.updateTask('a', { timebox: 10 });
  day.updateTask('a', { timebox: 10 });
  day.updateTask('a', { timebox: 0 });
  // Three edits, one correction: the same 10 minutes again teach nothing, and neither does zero.
  expect(day.getLearningSummary()).toEqual({ durationCorrections: 1, orderCorrections: 0 });
  const [similar] = day.addTasksDetailed([{ text: 'b', project: 'Casa', kind: 'admin', timebox_min: 60 }])!;
  // The estimate of 60 is pulled towards the 10 that was learned and becomes 45. The 60 is kept
  // beside it.
  expect(similar).toMatchObject({ modelTimebox: 60, timebox: 45, timeboxSource: 'learned' });
  // Minutes that the person said count as their own choice, so learning leaves the 120 alone.
  day.savePlan(plan([{ text: 'c', project: 'Casa', kind: 'admin', timebox_min: 120, timebox_said: true }]));
  expect(day.getTasks().find(({ text }) => text === 'c')).toMatchObject({ timebox: 120, timeboxSource: 'user' });
  day.clearTasks();
  // Clearing the tasks does not clear what was learned; that takes a reset.
  expect([day.getTasks(), day.getLearningSummary().durationCorrections]).toEqual([[], 1]);
  expect([day.resetLearning(), day.getLearningSummary().durationCorrections, day.onDisk().learning.duration]).toEqual([true, 0, {}]);
});

test('minutes that were taught without being chosen are forgotten once, with those that they gave to tasks', () => {
  const taught = { '*|admin': { count: 1, average: 90, updatedAt: 1 } };
  const day = aDay({
    savedAt: MORNING,
    tasks: [
      task('invented', { timebox: 90, modelTimebox: 0, timeboxSource: 'learned' }),
      task('softened', { timebox: 70, modelTimebox: 60, timeboxSource: 'learned' }),
    ],
    learning: { duration: taught, order: taught, durationCorrections: 1, orderCorrections: 1 },
  });
  // The first task had no estimate, so its 90 came from learning alone and goes back to zero. The
  // second had an estimate of 60 and keeps its 70.
  expect(day.getTasks().map(({ timebox }) => timebox)).toEqual([0, 70]);
  expect(day.onDisk().learning).toEqual({ duration: {}, order: taught, durationCorrections: 0, orderCorrections: 1 });
  day.updateTask('invented', { timebox: 10 });
  // The new correction is still there after a restart, so the forgetting is not repeated.
  expect(day.restart().getLearningSummary().durationCorrections).toBe(1);
});

test('learned averages stay small and bounded', () => {
  const tables = learning();
  const casa = { kind: 'admin', project: 'Casa' };
  expect(personalizeDuration(casa, 60, tables)).toMatchObject({ timebox: 60, timeboxSource: 'model' });
  learnDuration(tables, task('a', casa), 10, 1);
  // Learned under one project, the average also serves another project with the same kind of work.
  // Where there is no estimate, none is made up: zero stays zero.
  expect([0, 60].map((minutes) => personalizeDuration({ kind: 'admin', project: 'outro' }, minutes, tables).timebox)).toEqual([0, 45]);

  // Zeros and ones in turn keep the average near one half, while the count stops at 500.
  for (let n = 0; n < 600; n++) updateAverage(tables.order, '*|admin', n % 2, 1000);
  expect(tables.order['*|admin']).toMatchObject({ count: 500, average: expect.closeTo(0.5, 1) });
  for (let n = 0; n < 500; n++) updateAverage(tables.order, `${n}|admin`, 1, n);
  // With the entry from above these are 501 keys, one too many. The one updated longest ago goes,
  // which is "0|admin" with time 0.
  expect([Object.keys(tables.order).length, '0|admin' in tables.order, '1|admin' in tables.order]).toEqual([500, false, true]);
  updateAverage(tables.order, 'x|admin', Number.NaN, 1);
  expect('x|admin' in tables.order).toBe(false);
});

test('a parked task comes back as itself, unless today is full', () => {
  const day = aDay({ savedAt: MORNING, tasks: [...'12345'].map((id) => task(id)), parked: [parked('p', { originalTaskId: '1' })] });
  day.addTasks([{ text: 'a', due: '2026-03-20' }]);
  // Five tasks were there already, so the added one is at index 5. Parking it leaves one free
  // place.
  const a = ids(day.getTasks())[5]!;
  const token = day.parkTask(a)!;
  expect(day.getParked()[1]).toMatchObject({ id: token.parkedId, originalTaskId: a, due: '2026-03-20', mine: false });

  // Takes the last free place and goes to the front. Its old id belongs to an open task, so it
  // gets a new one.
  expect(day.promoteParked('p')).toMatchObject({ taskId: expect.stringMatching(/^u/), taskIndex: 0 }); // "1" is taken
  expect(day.promoteParked(token.parkedId)).toEqual({ kind: 'promote', capped: true });
  // A full day refuses the item as an open task but takes it as a done one, at the end and under
  // its old id.
  expect(day.completeParked(token.parkedId)).toMatchObject({ taskId: a, done: true, taskIndex: 6 });
  expect(day.getTasks()[6]).toMatchObject({ id: a, done: true, doneAt: MORNING, reasonText: 'trazida das guardadas' });
  expect([day.promoteParked('none'), day.completeParked('none'), day.removeParked('none'), day.parkTask('none')]).toEqual(
    Array(4).fill(null),
  );

  day.setDone(a, false); // reopening may pass the cap
  expect([day.todayLoadNow(), day.todayRoom()]).toEqual([7, 0]);
});
