/*
 * Checks the words and numbers the day page shows for hours, days, meetings and tasks. The texts
 * come from a global that speak replaces, and the functions are asked again after each change of
 * language. "Today" is the faked clock, set anew before every test, so the expected weekdays and
 * dates follow from it. Tasks and records are given only the fields that matter and are cast to
 * the full types.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import type { Task } from '../../desktop/bridge/records/day.ts';
import type { PageData } from '../../desktop/bridge/records/page.ts';
import { EN } from '../../panel/i18n-en.ts';
import * as day from '../../panel/page/day-texts.ts';
import { createTexts } from '../../panel/texts.ts';

const english = createTexts(EN);
english.setLang('en');
/**
 * English uses one instance that was switched once; any other language gets a new one, which
 * speaks Portuguese until told otherwise.
 */
const speak = (lang: string) => vi.stubGlobal('PEVANTO_I18N', lang === 'en' ? english : createTexts(EN));

beforeEach(() => vi.useFakeTimers({ now: new Date('2026-03-10T10:00') })); // a Tuesday
afterEach(() => vi.useRealTimers());

// Full hours lose their minutes. 0:00 and 12:00 are the two hours where am and pm are easily
// swapped, and minutes of one digit are no hour at all.
test.each([
  ['09:00', 'até 9h', 'by 9am'],
  ['14:30', 'até 14:30', 'by 2:30pm'],
  ['0:00', 'até 0h', 'by 12am'],
  ['12:00', 'até 12h', 'by 12pm'],
  ['9:5', '', ''],
  [undefined, '', ''],
])('an hour limit of %s', (before, pt, en) => {
  speak('pt');
  expect(day.ateHora(before)).toBe(pt);
  speak('en');
  expect(day.ateHora(before)).toBe(en);
});

// Only today and tomorrow have a word. Yesterday and a day ten days ahead both show just their
// weekday.
test.each([
  ['2026-03-10T18:05', 'hoje 18:05', 'today 06:05 PM'],
  ['2026-03-11T09:00', 'amanhã 09:00', 'tomorrow 09:00 AM'],
  ['2026-03-09T09:00', 'seg 09:00', 'Mon 09:00 AM'],
  ['2026-03-20T09:00', 'sex 09:00', 'Fri 09:00 AM'],
])('a meeting at %s', (when, pt, en) => {
  speak('pt');
  expect(day.fmtWhen(new Date(when).getTime())).toBe(pt);
  speak('en');
  expect(day.fmtWhen(new Date(when).getTime())).toBe(en);
});

// The weekday serves up to six days ahead; the seventh, the 17th, would be a Tuesday like today
// and gets its date. Past days show their date and count as due, and another year is written out.
test.each([
  ['2026-03-10', 'hoje', true],
  ['2026-03-11', 'amanhã', false],
  ['2026-03-16', 'seg', false],
  ['2026-03-17', '17 de mar.', false],
  ['2026-03-09', '9 de mar.', true],
  ['2027-01-05', '5 de jan. de 2027', false],
  ['depois', '', true], // an unreadable date hides nothing
])('due on %s', (due, label, now) => {
  expect([day.dueLabel(due), day.isDueNow(due)]).toEqual([label, now]);
});

test('a day that is an hour shorter still counts as one', () => {
  vi.setSystemTime(new Date('2018-11-03T10:00')); // clocks went forward that night
  // Where the clocks changed, the midnights of the 3rd and the 5th lie 47 hours apart. Cutting
  // that down to whole days of 24 hours would give 1 and call Monday "amanhã"; it has to count as
  // 2. In other time zones these are ordinary days.
  expect([day.dueLabel('2018-11-04'), day.dueLabel('2018-11-05'), day.localDayKey()]).toEqual(['amanhã', 'seg', '2018-11-03']);
});

test('the deadline beside an item: its day, else its hour, else the words it came with', () => {
  const item = (more: object) => day.prazoDe(more as Task);
  expect(item({ due: '2026-03-11', before: '18:00' })).toBe('amanhã');
  // The hour wins over the words, although both are there.
  expect(item({ before: '18:00', deadlineText: 'fim do dia' })).toBe('até 18h');
  expect(item({ deadlineText: 'antes da feira' })).toBe('antes da feira');
  expect(item({})).toBe('');
});

test('by when a task of today must be done, with the day where it is another one', () => {
  const task = (more: object) => day.byWhen(more as Task);
  // An exact hour goes before the words the task came with.
  expect(task({ before: '18:00', deadlineText: 'às 18h' })).toBe('até 18h');
  // The day it woke from is not a due day and adds nothing.
  expect(task({ deadlineText: 'às 9h', wokeFrom: '2026-03-10' })).toBe('às 9h');
  // The words name no day, so the due day is put in front.
  expect(task({ deadlineText: 'às 9h', due: '2026-03-11' })).toBe('amanhã, às 9h');
  // Here the words already say "amanhã", which must not be said twice.
  expect(task({ deadlineText: 'amanhã às 9h', due: '2026-03-11' })).toBe('amanhã às 9h');
  expect(task({ due: '2026-03-11' })).toBe('até amanhã');
});

test('minutes, and how near a meeting is', () => {
  // Zero and below are both "agora", and a full hour drops its "0m".
  expect([-1, 0, 59, 60, 61, 120].map(day.fmtMins)).toEqual(['agora', 'agora', '59m', '1h', '1h 1m', '2h']);
  // Each limit belongs to the nearer band: 5, 30, 120 and 480 are the last minutes of theirs.
  // Without a meeting there is no band.
  const bands = [5, 6, 30, 31, 120, 480, 481, null].map(day.mtgBand);
  expect(bands).toEqual(['imminent', 'charged', 'charged', 'stirring', 'stirring', 'settled', 'calm', null]);
});

test('what looks big, and the four priorities', () => {
  // Either 45 minutes or 3 rolls are enough alone; 44 minutes with 2 rolls miss both. An empty
  // task and null are not big.
  const big = [{ timebox: 45 }, { timebox: 44, rollCount: 2 }, { timebox: 10, rollCount: 3 }, {}, null];
  expect(big.map(day.isTooBig)).toEqual([true, false, true, false, false]);
  // Importance counts from 4, and urgency from charged on. 3 with charged is quick, 3 with
  // stirring is later.
  const key = (importance: number, urgency: string) => day.matrixKey({ importance, urgency });
  expect([key(4, 'imminent'), key(5, 'stirring'), key(3, 'charged'), key(3, 'stirring')]).toEqual(['do', 'plan', 'quick', 'later']);
});

describe('the record', () => {
  const at = (when: string) => new Date(when).getTime();
  const record = (...tasks: object[]) => ({ allTasks: () => tasks }) as unknown as PageData;

  test('counts what was done today, by its own time', () => {
    // The one task that counts. Each variation below breaks a single condition: it was done a
    // minute before today, has no time, is a meeting, or is someone else's.
    const done = { mine: true, done: true, doneAt: at('2026-03-10T08:00') };
    expect(
      day.doneTodayCount(
        record(
          done,
          { ...done, doneAt: at('2026-03-09T23:59') },
          { ...done, doneAt: undefined },
          { ...done, isMeeting: true },
          { ...done, mine: false },
        ),
      ),
    ).toBe(1);
    // A record without allTasks counts as empty and does not throw.
    expect(day.doneTodayCount({} as PageData)).toBe(0);
  });
  test('keeps only those that still sleep', () => {
    // It is 10:00: a sleeps until 11:00, b woke at 09:00 and c was never put to sleep.
    const sleeping = day.snoozeMap(
      record({ id: 'a', snoozedUntil: at('2026-03-10T11:00') }, { id: 'b', snoozedUntil: at('2026-03-10T09:00') }, { id: 'c' }),
    );
    expect([...sleeping.keys()]).toEqual(['a']);
  });
});
