/*
 * Checks that the words of a deadline lose the name of the day but keep the hour, since the day
 * itself is held as a date. The first table tries the cutting alone. The other tests send tasks
 * through plans, the inbox, the parked list and a turn of the day, and check that date and words
 * travel with them.
 */
import { expect, test } from 'vitest';
import { besidesTheDay } from '../../../desktop/day/deadline.ts';
import { aDay, DAY, plan } from './a-day.ts';

// Where no day is named the words stay whole, and where there is nothing but the day an empty text
// is left. The date given is the same for each row, though the words name different days.
test.each([
  ['amanhã às 10h', 'às 10h'],
  ['na sexta que vem, 9:30', '9:30'],
  ['às 10h de sábado', 'às 10h'],
  ['dia 12 de outubro de manhã', 'de manhã'],
  ['by friday 3pm', '3pm'],
  ['antes do almoço', 'antes do almoço'],
  ['até quinta', ''],
])('beside its day, "%s" says "%s"', (words, rest) => expect(besidesTheDay(words, '2026-03-06')).toBe(rest));

test('a later day by which a task of today must be done stays with it', () => {
  const day = aDay();
  const friday = { text: 'entregar', due: '2026-03-06', deadline_text: 'até sexta' };
  const far = { text: 'passaporte', due: '2040-01-01', deadline_text: 'em 2040' };
  day.savePlan(plan([friday, far, 'ligar']));
  // Named again without a date, the first two keep what the first plan gave them. "ligar" gets a
  // deadline only now, and its "hoje" is cut at once because the date says it.
  day.savePlan(plan(['entregar', 'passaporte', { text: 'ligar', before: '15:00', due: '2026-03-04', deadline_text: 'hoje às 15h' }]));
  expect(day.getTasks()).toMatchObject([{ due: '2026-03-06' }, { deadlineText: 'em 2040' }, { before: '15:00', deadlineText: 'às 15h' }]);
  day.parkTask(day.getTasks()[0]!.id);
  expect(day.getParked()).toMatchObject([{ text: 'entregar', due: '2026-03-06' }]);
});

test('the hour of a later day is there when the day has come, whichever way the task took', () => {
  const day = aDay();
  const due = '2026-03-05';
  day.savePlan(plan(['hoje'], { parked: [{ text: 'dentista', due, deadline_text: 'às 9h' }] }));
  const about = { due, deadline_text: 'amanhã às 10h' };
  // Both wait in the inbox with the same date and words; one is then parked and the other taken
  // into today, to compare the two ways.
  const [call, bring] = ['ligar', 'levar o bolo'].map((text) => day.addTasksDetailed([{ text, ...about }], { to: 'inbox' })![0]!.id);
  day.decideInbox(call!, 'park');
  day.decideInbox(bring!, 'today');
  expect(day.getParked()).toMatchObject([
    { text: 'dentista', deadlineText: 'às 9h' },
    { text: 'ligar', due, deadlineText: 'às 10h' },
  ]);
  day.savePlan(plan(['hoje', 'levar o bolo'], { parked: [{ text: 'ligar' }] })); // named again, it keeps its day and hour
  day.promoteParked(day.getParked().find((item) => item.text === 'ligar')!.id);
  // Works with the id from the inbox because the promoted task took its old id back.
  day.parkTask(call!);

  day.at(DAY);
  // The new store starts on 5 March, so the turn is made at the start and both parked items wake
  // behind the tasks that were there.
  const restarted = day.restart();
  expect(restarted.getTasks().map(({ text, deadlineText }) => [text, deadlineText])).toEqual([
    ['hoje', undefined],
    ['levar o bolo', 'às 10h'],
    ['dentista', 'às 9h'],
    ['ligar', 'às 10h'],
  ]);

  restarted.parkTask(restarted.getTasks()[2]!.id); // put away on its day
  restarted.at(3 * DAY);
  restarted.promoteParked(restarted.getParked()[0]!.id);
  // Two days after its date the task still has its hour, and it still knows the day for which it
  // was put away.
  expect(restarted.getTasks().find(({ text }) => text === 'dentista')).toMatchObject({ deadlineText: 'às 9h', wokeFrom: due });
});

test('what was promised for "hoje" does not say so on the next day, wherever it waits', () => {
  const day = aDay();
  const words = ['hoje', 'hoje às 17h', 'Hoje à noite', 'em abril'];
  const ids = words.map((deadline_text) => day.addTasksDetailed([{ text: deadline_text, deadline_text }], { to: 'inbox' })![0]!.id);
  // One goes to today, one is parked and two stay in the inbox, so the turn has to reach all three
  // lists.
  day.decideInbox(ids[0]!, 'today');
  day.decideInbox(ids[1]!, 'park');
  // On the same day "hoje" is still true and stays.
  expect(day.getParked()).toMatchObject([{ deadlineText: 'hoje às 17h' }]);
  day.at(DAY);
  day.rollDayIfNeeded();
  const all = [...day.getTasks(), ...day.getParked(), ...day.getInbox()];
  // Today, parked and inbox, joined in this order, match the order of the words above. A bare
  // "hoje" leaves nothing, the capital letter makes no difference, and "em abril" is not touched.
  expect(all.map(({ deadlineText }) => deadlineText)).toEqual(['', 'às 17h', 'à noite', 'em abril']);
});
