/*
 * Follows captured items from the inbox to today, to the parked list, to done or away, and then
 * the choice from a plan that is too long for one day. Both ways meet the limit of six open
 * places: what does not fit is parked with a reason, not lost. Items decided by nobody are parked
 * after three days, counted from their capture. The tests set the clock where time matters and
 * read the lists or the saved file.
 */
import { expect, test } from 'vitest';
import { aDay, DAY, MORNING, plan, task } from './a-day.ts';

/**
 * An inbox item is a task with the time of its capture, here the morning on which the clock
 * starts.
 */
const waiting = (...ids: string[]) => ids.map((id) => ({ ...task(id), capturedAt: MORNING }));

test('each decision moves the item where it says', () => {
  const day = aDay({ savedAt: MORNING, inbox: waiting('1', '2', '3', '4') });
  expect(day.decideInbox('1', 'today')).toMatchObject({ landed: 'today', taskId: '1', index: 0 });
  // The correction is applied to what is parked, with the spaces trimmed, while the answer holds
  // the item as it was before.
  expect(day.decideInbox('2', 'park', { text: ' certo ', person: 'Valdemar Quirino' })).toMatchObject({
    landed: 'parked',
    item: { text: '2' },
  });
  expect(day.decideInbox('3', 'drop')).toMatchObject({ landed: 'dropped', capped: false });
  expect(day.decideInbox('4', 'done')).toMatchObject({ landed: 'done', taskId: '4' });
  // Both items have left the inbox by now, so a second decision answers null.
  expect([day.decideInbox('1', 'today'), day.decideInbox('2', 'later' as any)]).toEqual([null, null]);

  expect(day.onDisk()).toMatchObject({
    inbox: [],
    tasks: [
      { id: '1', done: false, block: 'morning', orderSource: 'model' },
      { id: '4', done: true, doneAt: MORNING },
    ],
    parked: [{ originalTaskId: '2', text: 'certo', person: 'Valdemar Quirino', project: 'Valdemar Quirino', why: 'guardado por você' }],
  });
  // The time of capture belongs to the inbox and is taken off when the item becomes a task.
  expect(day.getTasks()[0]).not.toHaveProperty('capturedAt');
});

test('a full day parks what was decided for it, and still takes what is done', () => {
  const day = aDay({ savedAt: MORNING, tasks: [...'abcdef'].map((id) => task(id)), inbox: waiting('1', '2') });
  expect(day.decideInbox('1', 'today')).toMatchObject({ landed: 'parked', capped: true });
  // Done work takes no open place, so the limit does not hold it back.
  expect(day.decideInbox('2', 'done')).toMatchObject({ landed: 'done' });
  expect([day.todayLoadNow(), day.getParked()[0]!.why]).toEqual([6, 'hoje já tinha 6']);
});

test('undecided for three days is parked by itself, also after an undo', () => {
  const day = aDay({ savedAt: MORNING, inbox: waiting('1') });
  // One millisecond short of three days nothing is parked yet.
  day.at(3 * DAY - 1);
  expect(day.expireInbox()).toBe(0);
  const token = day.decideInbox('1', 'drop');
  // The undo brings the item back with its old time of capture. If it began to wait anew, nothing
  // would be parked at three days.
  day.undoInbox(token);
  day.at(3 * DAY);
  expect([day.expireInbox(), day.getInbox(), day.getParked()[0]!.why]).toEqual([1, [], 'guardei sozinho: 3 dias sem decisão']);
});

test('of a plan of 8 the person chooses, and the rest is parked with its reason', () => {
  const day = aDay({ savedAt: MORNING, tasks: [task('1', { carried: true, rollCount: 1 })] });
  day.savePlan(plan([...'12345678']));
  const ids = day.getChoosing().map(({ id }) => id);
  // Seven of the eight and an unknown id are chosen. Six fit, the seventh is over the limit and
  // the eighth was not marked, so two are parked for different reasons. The unknown id counts for
  // nothing.
  expect(day.chooseToday([...ids.slice(0, 7), 'none'])).toEqual({ kept: 6, parked: 2 });
  expect(day.texts()).toEqual([...'123456']);
  expect(day.getParked().map((item) => [item.text, item.why])).toEqual([
    ['7', 'hoje já tinha 6'],
    ['8', 'não marcada pra hoje'],
  ]);
  // the carried one was decided by the choice
  expect([day.todayLoadNow(), day.getTriage(), day.getTasks()[0]!.id, day.chooseToday(ids)]).toEqual([6, [], '1', null]);
});

test('choosing nothing parks everything', () => {
  const day = aDay();
  day.savePlan(plan([...'1234567']));
  // A value that is not a list counts as an empty choice.
  expect(day.chooseToday('x' as any)).toEqual({ kept: 0, parked: 7 });
});

test('a correction never cuts a text that was longer before', () => {
  // 70 times 6 characters and 3 more make 423, well over the length at which a new text is cut.
  const long = `${'regar '.repeat(70)}fim`;
  const day = aDay({
    savedAt: MORNING,
    tasks: [task('t1', { text: long })],
    inbox: [{ ...task('c1', { text: long }), capturedAt: MORNING }],
  });
  day.decideInbox('c1', 'today', { text: long, person: 'Teodora' });
  // The replaced word has as many letters as the old one, so the text is changed but no longer
  // than before, and it has to stay whole.
  day.updateTask('t1', { text: long.replace('regar', 'podar'), timebox: 10 });
  expect(day.getTasks()[1]).toMatchObject({ text: long, person: 'Teodora' });
  expect(day.getTasks()[0]!.text).toBe(long.replace('regar', 'podar'));
});
