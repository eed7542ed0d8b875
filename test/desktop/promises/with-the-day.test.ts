/*
 * Checks that a promise keeps up with its task while the day moves that task between its lists. A
 * day store and a ledger share one folder, and `look` compares them: true means the ledger had to
 * change. A move that merely relocates or rewrites the task must leave `look` false, and a removal
 * must make it true.
 */
import { expect, test } from 'vitest';
import { createLedger } from '../../../desktop/promises/ledger.ts';
import { type ADay, aDay, DAY, plan } from '../day/a-day.ts';

const TEXT = 'Mandar a ata pra Teodora';
/** A promise that the radar found, and its task. */
function aPromise(to: 'inbox' | 'today' = 'today') {
  const day = aDay();
  const ledger = createLedger({ file: `${day.folder}/commitments.json` });
  const [added] = day.addTasksDetailed([{ text: TEXT }], { origin: 'commitment-radar', to })!;
  ledger.createFromTask(added!, { origin: 'commitment-radar' });
  const look = () => {
    // Tasks that wait outside today's list are handed over too; without them a parked task would
    // look lost and its promise would be dismissed.
    const waiting = [...day.getParked(), ...day.getInbox(), ...day.getChoosing()];
    // Reconciling runs only when the first call took nothing in.
    return ledger.bootstrapFromTasks(day.getTasks()) || ledger.reconcileTasks(day.getTasks(), waiting);
  };
  const states = () => ledger.snapshot().commitments.map((c) => `${c.status} ${c.reviewStatus}`);
  return { day, id: added!.id, look, states };
}
/**
 * A parked item is addressed by the id it has in that list, not by the task's; this relies on one
 * item being parked.
 */
const parkedId = (day: ADay) => day.getParked()[0]!.id;
const expired = (day: ADay) => {
  day.at(4 * DAY);
  return day.expireInbox();
};
const nextDay = (day: ADay) => {
  day.at(DAY);
  return day.rollDayIfNeeded();
};

/**
 * The task returns by its due date while a second task with the same words stands beside it, so
 * matching by text alone could pick the wrong one.
 */
const onItsDay = (day: ADay, id: string) => {
  day.kept.change(({ tasks }) => Object.assign(tasks.find((task) => task.id === id)!, { due: '2026-03-05' }));
  day.parkTask(id);
  day.addTasks([{ text: TEXT }]);
  return nextDay(day);
};

// A third entry in a row is passed on to aPromise; rows without one start in today's list.
test.each<[string, (day: ADay, id: string) => unknown, ...Parameters<typeof aPromise>]>([
  ['accepted from the inbox', (day, id) => day.decideInbox(id, 'today'), 'inbox'],
  ['parked from the inbox', (day, id) => day.decideInbox(id, 'park'), 'inbox'],
  ['parked by age', expired, 'inbox'],
  ['parked', (day, id) => day.parkTask(id)],
  ['parked and brought back', (day, id) => day.parkTask(id) && day.promoteParked(parkedId(day))],
  ['parked, brought back and undone', (day, id) => day.parkTask(id) && day.undoPromotion(day.promoteParked(parkedId(day)))],
  ['left over in the morning', nextDay],
  ['parked in the morning', (day, id) => nextDay(day) && day.triagePark(id)],
  ['parked in the morning and undone', (day, id) => nextDay(day) && day.undoTriage(day.triagePark(id))],
  ['named again by a new dump', (day) => day.savePlan(plan([TEXT]))],
  ['parked and named by a new dump', (day, id) => day.parkTask(id) && day.savePlan(plan([TEXT]))],
  ['left to choose from a long dump', (day) => day.savePlan(plan([TEXT, ...'abcdefghi'])) === 0 || day.getChoosing().length],
  ['brought back on its day beside a task of the same words', (day, id) => onItsDay(day, id)],
  ['rewritten', (day, id) => day.updateTask(id, { text: 'Outra coisa' })],
])('a promise stays with its task: %s', (_, move, ...start) => {
  const { day, id, look, states } = aPromise(...start);
  expect(look()).toBe(false);
  // Makes sure that the move really happened, since a refused one would also leave the promise
  // unchanged.
  expect(move(day, id)).toBeTruthy();
  expect([look(), states()]).toEqual([false, ['promised pending']]);
});

test('a removed guardada takes its promise along, and brings it back when that is undone', () => {
  const { day, id, look, states } = aPromise();
  day.parkTask(id);
  const token = day.removeParked(parkedId(day))!;
  expect([look(), states()]).toEqual([true, ['dismissed skipped']]);
  day.restoreParked(token.item, token.index);
  // The first look restores the promise and the second finds nothing left to do.
  expect([look(), states(), look()]).toEqual([true, ['promised pending'], false]);
});
