/*
 * Feeds plans and quick captures into a day store and checks which list each entry lands in and
 * which identity it keeps. `savePlan` matches entries by their text with what is already open,
 * parked or waiting to be chosen, so a task named again keeps its id, its person and the values
 * that were set by hand. `addTasksDetailed` and `addTasks` add to the day without replacing it,
 * and skip what is already there. Today holds 6 tasks; a larger plan waits in the choosing list,
 * and a capture beyond that is parked. Dates count in the matching, and a change of day is handled
 * before a plan is saved.
 */
import { expect, test } from 'vitest';
import type { Task } from '../../../desktop/bridge/records/day.ts';
import { aDay, DAY, HOUR, MORNING, parked, plan, task } from './a-day.ts';

const ids = (list: { id: string }[]) => list.map(({ id }) => id);
const texts = (list: { text: string }[]) => list.map(({ text }) => text);

test('a plan that fits becomes the day, with everything that a task shows', () => {
  const day = aDay();
  const entry = {
    text: ' Pagar a luz ',
    project: 'Minha Casa',
    kind: 'admin',
    importance: 4,
    timebox_min: 20,
    before: '18:00',
    reason: 'rank 2',
  };
  const theirs = { text: 'Assinar', ownership: 'them', timebox_min: 5, reason: 'espera o Valdemar' };
  const later = { text: 'Dentista', due: '2026-03-09', why: ' é na segunda ' };
  const saved = day.savePlan(
    plan([entry, theirs, { text: ' ' }, 'Ler'], { parked: [later], pushback: [{ text: 'x', message: ' y ' }, { text: '' }], note: ' oi ' }),
  );
  // Just the tasks that land in today are counted: 'Pagar a luz' and 'Ler'. The blank entry is
  // dropped and 'Assinar', which is somebody else's, goes to the parked list.
  expect(saved).toBe(2);
  // `toEqual` compares the whole record, so a new field must be added here as well. The planner's
  // reason 'rank 2' is not shown; the deadline at 18:00 gives the reason and the evening block
  // instead.
  expect(day.getTasks()[0]).toEqual({
    id: expect.stringMatching(/^t/),
    text: 'Pagar a luz',
    project: 'Minha Casa',
    projectId: 'minhacasa',
    tint: '#e8b24e',
    mine: true,
    isMeeting: false,
    isBigRock: false,
    kind: 'admin',
    ownership: 'me',
    importance: 4,
    urgency: 'stirring',
    before: '18:00',
    block: 'evening',
    reason: 'deadline',
    reasonText: 'no seu tempo',
    done: false,
    modelTimebox: 20,
    timebox: 20,
    timeboxSource: 'model',
    sortOrder: 0,
    orderSource: 'model',
  } satisfies Task);
  // A bare string is a full entry: 'Ler' has just a text, and the rest are the defaults.
  expect(day.getTasks()[1]).toMatchObject({ project: 'Geral', kind: 'deep', importance: 3, timebox: 0, block: 'evening' });
  // The plan's own parked entries come first. For the other person's task the planned minutes
  // become `est_min` and the reason becomes `why`.
  expect(day.getParked()).toMatchObject([
    { text: 'Dentista', project: '', due: '2026-03-09', why: 'é na segunda', importance: 2, urgency: 'calm', ownership: 'unclear' },
    { text: 'Assinar', est_min: 5, why: 'espera o Valdemar', ownership: 'them' },
  ]);
  expect([day.getPushback(), day.getNote(), day.getCapturedAt()]).toEqual([[{ text: 'x', message: 'y' }], 'oi', MORNING]);
});

test('what is open and named again stays the same task, whatever it is', () => {
  const day = aDay();
  day.savePlan(plan(['a', 'b']));
  const [a, b] = day.getTasks() as [Task, Task];
  // A timebox set by hand is marked as the user's, so the next plan that names this task must not
  // overwrite it.
  day.updateTask(a.id, { urgency: 'charged', timebox: 50 });
  const radar = { text: 'promessa', person: 'Valdemar' };
  const [capture] = day.addTasksDetailed([radar], { origin: 'commitment-radar', to: 'inbox' })!;
  day.decideInbox(capture!.id, 'today');
  day.setDone(b.id, true);

  // Case is ignored, so 'A' takes the open task `a`. That task is then used up, and the second 'a'
  // becomes a new one. The done task is not counted in the 4, but stays at the end of the list.
  expect(day.savePlan(plan(['novo', 'A', 'promessa', 'a']))).toBe(4);
  const [fresh, again, promise, twin, done] = day.getTasks() as Task[];
  expect(again).toMatchObject({ id: a.id, text: 'a', urgency: 'charged', timebox: 50, timeboxSource: 'user' });
  expect(promise).toMatchObject({ id: capture!.id, person: 'Valdemar', captureOrigin: 'commitment-radar' });
  expect(done).toMatchObject({ id: b.id, done: true, doneAt: MORNING });
  expect(new Set(ids([fresh!, again!, promise!, twin!, done!])).size).toBe(5);
});

test('two open tasks that say the same stay two', () => {
  const day = aDay({ savedAt: MORNING, tasks: [task('c1', { text: 'Responder', person: 'Valdemar' }), task('c2', { text: 'Responder' })] });
  // Each open task can be taken once, in list order: the first entry gets `c1`, the second `c2`,
  // and the third finds none left.
  day.savePlan(plan(['Responder', 'Responder', 'responder']));
  expect(day.getTasks()).toMatchObject([{ id: 'c1', person: 'Valdemar' }, { id: 'c2' }, { id: expect.stringMatching(/^t/) }]);
});

test('a task of somebody else that the person brought back stays theirs through a dump', () => {
  const day = aDay({ savedAt: MORNING, parked: [parked('p', { text: 'cobrar', kind: 'delegated', originalTaskId: 'c1' })] });
  day.promoteParked('p');
  // A delegated task named in a plan would normally be parked. This one was brought back by hand,
  // so it stays in today, also when the next start sorts out other people's work.
  day.savePlan(plan([{ text: 'cobrar', kind: 'delegated' }, 'novo']));
  expect(day.restart().texts()).toEqual(['cobrar', 'novo']);
  expect(day.getTasks()[0]!.id).toBe('c1');
});

test('a plan of 8 waits in the choosing list, the next one parks it', () => {
  const day = aDay({ savedAt: MORNING, tasks: [task('a'), task('b')], inbox: [{ ...task('i'), capturedAt: MORNING }] });
  const eight = ['a', 'b', '3', '4', '5', '6', '7', '8'];
  // Eight is more than today can hold, so nothing enters it and the answer is 0. The open `a` and
  // `b` move into the choosing list with their ids, and the inbox is left alone.
  expect(day.savePlan(plan(eight))).toBe(0);
  expect([day.texts(), texts(day.getChoosing()), ids(day.getInbox())]).toEqual([[], eight, ['i']]);
  expect(ids(day.getChoosing()).slice(0, 2)).toEqual(['a', 'b']);

  // '3' is named again and moves from the choosing list into today. The seven others are parked
  // with a reason that says where they came from, so nothing is lost.
  expect(day.savePlan(plan(['novo', '3']))).toBe(2);
  expect(day.getChoosing()).toEqual([]);
  expect(texts(day.getParked())).toEqual(eight.filter((text) => text !== '3'));
  expect(new Set(day.getParked().map((item) => item.why))).toEqual(new Set(['ficou de um despejo anterior, sem escolha']));
});

test('a parked item that a dump names again hands on its identity, its day and its person', () => {
  const was = { originalTaskId: 'c1', due: '2026-03-20', person: 'Valdemar', captureOrigin: 'commitment-radar' };
  const day = aDay({
    savedAt: MORNING,
    tasks: [task('aberta')],
    parked: [
      parked('p0', { text: 'enviar', ...was, due: '' }),
      parked('p0', { text: 'ligar', ...was, originalTaskId: 'c2' }),
      parked('p2', { text: 'ler' }),
      parked('p3', { text: 'aberta', originalTaskId: 'c3' }),
      parked('p4', { text: 'ler' }),
    ],
  });
  // 'enviar' goes into today under the id its parked item remembered. 'ligar' stays parked, and
  // though the plan gives it no date or person it keeps both. Two stored items share the id `p0`,
  // yet the ids must differ in the end.
  day.savePlan(plan(['aberta', 'enviar'], { parked: [{ text: 'ligar' }, { text: 'outra' }] }));
  expect(day.getTasks()[1]).toMatchObject({ text: 'enviar', id: 'c1', person: 'Valdemar' });
  expect(day.getParked()).toMatchObject([
    { text: 'ligar', ...was, originalTaskId: 'c2' },
    { text: 'outra' },
    { id: 'p2', text: 'ler' }, // said twice, kept once
    { id: 'p3', text: 'aberta' }, // a task of its own, with its own promise
  ]);
  expect(new Set(ids(day.getParked())).size).toBe(4);
});

test('a dated guardada outlives every dump that says the same words of another day', () => {
  const [thursday, saturday] = ['2026-03-05', '2026-03-07'];
  const friday = parked('p1', { text: 'regar as plantas', due: '2026-03-06' });
  const day = aDay({ savedAt: MORNING, tasks: [task('t1', { text: 'regar as plantas' })], parked: [friday] });
  const swim = { text: 'levar a Bia na natação' };
  // The guardada for Friday has the same words as today's task. Having a date of its own, it must
  // not be swallowed by it.
  day.savePlan(plan(['regar as plantas', 'comprar pão'], { parked: [{ ...swim, due: thursday }] }));
  // Now the swim is named without a date for today and again for Saturday, and the plants for
  // Thursday. None of these is the stored Thursday swim or the Friday plants, so both stay behind
  // the plan's two new items: four in all.
  day.savePlan(
    plan(['comprar pão', swim], {
      parked: [
        { ...swim, due: saturday },
        { text: 'regar as plantas', due: thursday },
      ],
    }),
  );
  expect(
    day
      .restart()
      .getParked()
      .map(({ text, due }) => [text, due]),
  ).toEqual([
    [swim.text, saturday],
    ['regar as plantas', thursday],
    [swim.text, thursday],
    ['regar as plantas', '2026-03-06'],
  ]);
});

test('what cannot be named by a plan stays, and older records are brought into shape', () => {
  const { mine, ...old } = task('t1', { text: 'antiga' });
  const meeting = task('m1', { isMeeting: true });
  const odd = { ...parked('p1', { text: 'guardada' }), originalTaskId: 7, due: 20260306, person: null };
  const day = aDay({ savedAt: MORNING, tasks: [old, meeting] as Task[], parked: [odd] as any });
  // Older records had no `mine`, and a task without it counts as the person's own. Ids and dates
  // stored as numbers become text.
  expect(day.getTasks()[0]!.mine).toBe(true);
  expect(day.getParked()[0]).toMatchObject({ originalTaskId: '7', due: '20260306' });
  day.savePlan(plan(['antiga', 'nova']));
  // A plan can't name a meeting, so its absence from the plan doesn't remove it. It goes behind
  // the planned tasks.
  expect(ids(day.getTasks())).toEqual(['t1', expect.stringMatching(/^t/), 'm1']);
});

test("an older planner's big rock comes first, as any other task", () => {
  const day = aDay();
  // The separate `big_rock` field just moves the entry with the same text to the front; the task
  // gets no mark of its own.
  day.savePlan(plan(['a', 'pedra'], { big_rock: { text: 'pedra' } }));
  expect(day.texts()).toEqual(['pedra', 'a']);
  expect(day.getTasks()[0]!.isBigRock).toBe(false);
});

test('the learned order moves new tasks, never those that the person arranged', () => {
  const last = { count: 5, average: 1, updatedAt: 1 };
  const learning = { duration: {}, order: { '*|admin': last }, durationCorrections: 0, orderCorrections: 5 };
  const day = aDay({ savedAt: MORNING, tasks: [task('a'), task('b')], learning });
  const entry = (text: string, kind: string) => ({ text, kind });
  // Admin tasks have been learned to go later, but here tasks already in the day lie between the
  // two new ones, so the planned order stands.
  day.savePlan(plan([entry('novo 1', 'admin'), entry('b', 'admin'), entry('a', 'admin'), entry('novo 2', 'deep')]));
  expect(day.texts()).toEqual(['novo 1', 'b', 'a', 'novo 2']);
  // Here the two new tasks are neighbours, so the admin one falls behind the deep one. `b` was in
  // the day before and keeps its place at the end.
  day.savePlan(plan([entry('novo 3', 'admin'), entry('novo 4', 'deep'), entry('b', 'admin')]));
  expect(day.texts()).toEqual(['novo 4', 'novo 3', 'b']);
});

test('a dump right after midnight closes the day before it opens its own', () => {
  const day = aDay({
    savedAt: MORNING,
    tasks: [task('a'), task('b', { done: true, doneAt: MORNING })],
    parked: [parked('p', { due: '2026-03-05' })],
  });
  day.at(14 * HOUR + 5);
  // The plan itself has to turn the day first. `b` is counted as done and cleared, `a` goes into
  // the review as carried over, and `p` wakes because it is due on the 5th. Saving first would
  // count the new tasks in the day that is over.
  day.savePlan(plan(['a', 'novo']));
  expect(day.texts()).toEqual(['a', 'novo', 'p']);
  expect(ids(day.getTriage())).toEqual(['a']);
  expect(day.getClosedDays()).toMatchObject([{ day: '2026-03-04', tasks_done: 1, tasks_pending: 1 }]);
  // False, because the day was already turned while the plan was saved. Turning it twice would
  // close the same day again.
  expect([day.takeClearedDone(), day.rollDayIfNeeded()]).toEqual([['b'], false]);
});

test('whatever a planner sends is saved as far as it says something', () => {
  const day = aDay();
  // An unusable plan answers 0, not null, which stands for a save that failed.
  expect(day.savePlan(null)).toBe(0);
  expect(day.savePlan({ today: 'x', parked: 5, pushback: {}, note: null } as any)).toBe(0);
  const odd = { text: 'ok', project: 5, before: null, importance: 'muita', timebox_min: 'x', ownership: 'nobody' };
  // Of the four entries just the last has a text, so 1 is counted. A value of a wrong type falls
  // back to its default, except the project, where the number becomes '5'.
  expect(day.savePlan(plan([null as any, ['x'], 7 as any, odd], { parked: [{ text: 'p', due: '2026-02-30', urgency: 'x' }] }))).toBe(1);
  expect(day.getTasks()[0]).toMatchObject({ project: '5', before: '', importance: 3, timebox: 0, ownership: 'me' });
  expect(day.getParked()[0]).toMatchObject({ due: '', urgency: 'calm' });
  expect(day.restart().texts()).toEqual(['ok']);
});

test('captured tasks go where they belong', () => {
  const day = aDay();
  const own = { text: 'minha', due: '2026-03-05', deadline_text: 'amanhã', before: '17:00', person: 'Valdemar' };
  const theirs = { text: 'dele', ownership: 'them' as const };
  const inbox = { origin: 'commitment-radar', to: 'inbox' as const };
  // The inbox is asked for both, but somebody else's task is parked all the same. The blank one
  // leaves no result, so results can't be matched to the input by position.
  expect(day.addTasksDetailed([own, theirs, { text: ' ' }], inbox)).toMatchObject([
    { landed: 'inbox', due: '2026-03-05', deadlineText: 'amanhã', before: '17:00', capturedAt: MORNING, captureOrigin: 'commitment-radar' },
    { landed: 'parked', mine: false, why: 'depende de outra pessoa' },
  ]);
  expect(day.addTasksDetailed([own, theirs], inbox)).toEqual([]);
  expect(day.getInbox()[0]).not.toHaveProperty('block');

  // Eight texts with '1' twice leave 7. Six go into today and the seventh is parked, but it counts
  // as added.
  expect(day.addTasks(['1', '2', '3', '4', '5', '6', '7', '1'].map((text) => ({ text, before: 'logo' })))).toBe(7);
  const [full] = day.addTasksDetailed([{ text: '8' }]) as any[];
  expect([day.texts(), day.todayRoom(), full.landed]).toEqual([['1', '2', '3', '4', '5', '6'], 0, 'parked']);
  expect(day.getTasks()[0]!.before).toBe('');
  // A parked item has an id of its own and keeps the task's id beside it. Bringing it back needs
  // the first and gives the task its second again.
  expect(day.getParked().find((item) => item.id === full.parkedId)).toMatchObject({ originalTaskId: full.id, why: 'hoje já tinha 6' });
  expect(day.addTasksDetailed('x' as any)).toEqual([]);
});

test('the same words are captured again only for another day', () => {
  const day = aDay({ savedAt: MORNING, tasks: [task('t1', { text: 'regar' })] });
  const capture = (due = '') => day.addTasksDetailed([{ text: 'regar', due }], { to: 'inbox' })!.length;
  // Without a date the words match the open task: 0. For the 6th they are new, then a repeat, and
  // the 7th is new again.
  expect([capture(), capture('2026-03-06'), capture('2026-03-06'), capture(), capture('2026-03-07')]).toEqual([0, 1, 0, 0, 1]);
});

test('a quick capture is still one after it was parked and brought back, also on its day', () => {
  const day = aDay();
  day.addTasks([{ text: 'a' }, { text: 'b', due: '2026-03-05' }]);
  const [a, b] = ids(day.getTasks()) as [string, string];
  // `a` goes out and comes back by hand, while `b` stays parked until its due day turns. Both ways
  // must restore the old id and the origin.
  day.promoteParked(day.parkTask(a)!.parkedId);
  day.parkTask(b);
  day.at(DAY);
  day.rollDayIfNeeded();
  expect(day.getTasks()).toMatchObject([
    { id: a, captureOrigin: 'manual' },
    { id: b, captureOrigin: 'manual' },
  ]);
});
