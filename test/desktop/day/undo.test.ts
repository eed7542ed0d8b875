/*
 * Takes back changes to a day and checks that the record stands again as it was, in one place. A
 * change returns a token that holds the old record, and the undo works from that token, not from a
 * memory of the store, so it also works after a restart. The large test crosses the changes in
 * `undos` with the events in `meanwhile`; the rest cover undos in another order, foreign tokens
 * and a day that has turned.
 */
import { expect, test } from 'vitest';
import type { DayState, Task } from '../../../desktop/bridge/records/day.ts';
import { type ADay, aDay, HOUR, MORNING, parked, plan, task } from './a-day.ts';

/**
 * `b` and `p` carry dates, a person or an older id, so a record that is rebuilt from its text
 * alone would be noticed. Their neighbours show whether the position comes back too.
 */
const stored: Partial<DayState> = {
  savedAt: MORNING,
  tasks: [task('a'), task('b', { carried: true, rollCount: 3, due: '2026-03-20', person: 'Valdemar' }), task('c')],
  parked: [parked('p', { originalTaskId: 'old', due: '2026-03-09' }), parked('q')],
  inbox: [
    { ...task('i'), capturedAt: MORNING - HOUR },
    { ...task('j'), capturedAt: MORNING },
  ],
};

/** What was changed, what takes it back, and the record that must stand again as it was. */
const undos: [string, (day: ADay) => any, (day: ADay, token: any) => boolean, list: 'tasks' | 'parked' | 'inbox', id: string][] = [
  ['parking a task', (day) => day.parkTask('b'), (day, token) => day.undoTriage(token), 'tasks', 'b'],
  ['parking in the review', (day) => day.triagePark('b'), (day, token) => day.undoTriage(token), 'tasks', 'b'],
  ['dropping in the review', (day) => day.triageDrop('b'), (day, token) => day.undoTriage(token), 'tasks', 'b'],
  ['"already done" in the review', (day) => day.triageDone('b'), (day, token) => day.undoTriage(token), 'tasks', 'b'],
  ['bringing back', (day) => day.promoteParked('p'), (day, token) => day.undoPromotion(token), 'parked', 'p'],
  ['finishing a parked item', (day) => day.completeParked('p'), (day, token) => day.undoPromotion(token), 'parked', 'p'],
  ['removing a parked item', (day) => day.removeParked('p'), (day, { item, index }) => day.restoreParked(item, index), 'parked', 'p'],
  ...(['today', 'park', 'drop', 'done'] as const).map((decision): (typeof undos)[number] => [
    `deciding "${decision}"`,
    (day) => day.decideInbox('i', decision, { text: 'outro texto', person: 'Amélio' }),
    (day, token) => day.undoInbox(token),
    'inbox',
    'i',
  ]),
];

/** What may happen before the person takes the change back. */
const meanwhile: [string, (day: ADay) => void][] = [
  ['at once', () => {}],
  ['after other changes', (day) => day.addTasks([{ text: 'x' }]) && day.parkTask('c') && day.setDone('a', true)],
  ['after a dump', (day) => day.savePlan(plan([...day.getTasks().filter((t) => !t.done), 'novo'] as any))],
  [
    'after it went somewhere else',
    (day) => {
      // Loops over a copy, because parking takes tasks out of the list. 'old' is the id under
      // which `p` comes back as a task.
      for (const moved of [...day.getTasks()]) if (['b', 'old', 'i'].includes(moved.id) && !moved.done) day.parkTask(moved.id);
    },
  ],
  ['after a start of the program', () => {}],
];

/**
 * A parked item has its own id and remembers the task's, so both are compared. Otherwise a task
 * and its parked twin would pass as two different things.
 */
const copies = ({ kept: { state } }: ADay, id: string) =>
  [...state.tasks, ...state.parked, ...state.inbox, ...state.choosing].filter((entry) =>
    [entry.id, (entry as any).originalTaskId].includes(id),
  );
/**
 * The order fields are left out: other changes may renumber the list, and an undo doesn't have to
 * bring the old numbers back.
 */
const place = (list: Task[]) => list.map(({ sortOrder, orderSource, ...rest }) => rest);

// Eleven changes and five events make 55 cases, each with a fresh day.
test.each(undos.flatMap((undo) => meanwhile.map(([when, change]) => ({ undo, when, change }))))(
  'undoing $undo.0 $when brings back exactly what was there, also twice',
  ({ undo: [, change, takeBack, list, id], when, change: other }) => {
    let day = aDay(stored);
    const was = structuredClone(day.kept.state);
    // the page hands back what it got, as it came over the bridge
    const token = JSON.parse(JSON.stringify(change(day)));
    other(day);
    // Done here because a restart gives a new store, and a function in `meanwhile` can't replace
    // `day`.
    if (when === 'after a start of the program') day = day.restart();

    for (let time = 0; time < 2; time++) {
      // The second round repeats the undo with the same token. It must answer true again and add
      // no second copy.
      expect(takeBack(day, token)).toBe(true);
      const find = (state: DayState) => place((state[list] as Task[]).filter((entry) => entry.id === id));
      expect(find(day.kept.state)).toEqual(find(was));
      expect(copies(day, id === 'p' ? 'old' : id)).toHaveLength(1);
      // The whole list can be compared just when nothing else has changed it in between.
      if (when === 'at once') expect(place(day.kept.state[list] as Task[])).toEqual(place(was[list] as Task[]));
    }
  },
);

test('a removed item whose task came back another way is not put back beside it', () => {
  const day = aDay(stored);
  const parking = day.parkTask('a')!;
  const removal = day.removeParked(parking.parkedId)!;
  day.undoTriage(parking);
  // The undo before has already brought `a` back into today. Restoring the parked item answers
  // true but adds nothing, or the same task would stand in two lists.
  expect(day.restoreParked(removal.item, removal.index)).toBe(true);
  expect(copies(day, 'a')).toHaveLength(1);
});

test('an undo refuses what it did not make', () => {
  const day = aDay(stored);
  const before = structuredClone(day.kept.state);
  const capped = { kind: 'promote', capped: true } as const;
  for (const token of [
    null,
    undefined,
    {} as any,
    capped,
    { kind: 'promote', taskId: 'a' },
    { kind: 'inbox' },
    { kind: 'park', task: {} },
  ]) {
    // Each token goes to all four undos, also those of another kind. `capped` has the right kind
    // but carries no record that could be put back.
    expect([day.undoTriage(token), day.undoPromotion(token), day.undoInbox(token), day.restoreParked(token)]).toEqual(Array(4).fill(false));
  }
  expect(day.kept.state).toEqual(before);
});

test('a done task that the day turned out of the list does not come back', () => {
  const day = aDay(stored);
  const token = day.triageDone('b');
  // On the next day the done `b` is cleared from the list. The token still holds it, but the undo
  // must not bring finished work back into a new day.
  day.at(24 * HOUR);
  day.rollDayIfNeeded();
  expect(day.undoTriage(token)).toBe(false);
});

test('decisions that are taken back in another order leave the task in one place', () => {
  const day = aDay({ savedAt: MORNING, inbox: [{ ...task('c1'), capturedAt: MORNING }] });
  const parked = day.decideInbox('c1', 'park');
  const promoted = day.promoteParked(day.getParked()[0]!.id);
  // The first undo fetches the task from today back into the inbox. The second then finds it there
  // and must not park it again, though it still answers true.
  expect([day.undoInbox(parked), day.undoPromotion(promoted)]).toEqual([true, true]);
  expect([day.getInbox().length, day.getParked(), day.getTasks()]).toEqual([1, [], []]);
});
