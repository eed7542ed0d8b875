/*
 * Checks how English to-do text is taken apart: deadline words, durations and the task wording.
 * acharPrazo finds where a deadline stands, dataDoPrazo turns such words into a date counted from
 * a given day, and acharTempo and minutos do the like for durations. Dates written in numbers also
 * depend on a region held by the module, which is why it is set before the tests run.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import {
  acharPrazo,
  acharTempo,
  comoTarefa,
  dataDoPrazo,
  iso,
  minutos,
  RELOGIO,
  soFuncional,
} from '../../../desktop/osterlo/despejo/despejo-en.ts';
import { escreveMesPrimeiro, usarRegiao } from '../../../desktop/osterlo/quando/regiao.ts';

/**
 * Months count from 0, so this is 10 March 2027. The hour, 18, must not push any result to another
 * day.
 */
const wednesday = new Date(2027, 2, 10, 18);
beforeAll(() => usarRegiao('en-US'));
afterAll(() => usarRegiao());

// The same word can be a date or not: "sat: farmers market" has one, "they sat on the bench" has
// none. Numbers need the same care, so "at 5 tomorrow" is found while "at 4 people", "24/7" and
// "1/3 off" are passed over.
test.each([
  ['pay the gas bill today', 'today'],
  ['dentist tmrw morning', 'tmrw morning'],
  ['renew the permit by fri', 'by fri'],
  ['lunch with Omar next thursday', 'next thursday'],
  ['sat: farmers market', 'sat'],
  ['they sat on the bench', ''],
  ['the sun set', ''],
  ['file taxes by the 15th', 'by the 15th'],
  ['read the 2nd page', ''],
  ['on the 3rd floor', ''],
  ['haircut the 3rd', 'the 3rd'],
  ['vet 3/14', '3/14'],
  ['running 24/7', ''],
  ['trip Apr 2', 'Apr 2'],
  ['march 3 miles', ''],
  ['meet at 4 people', ''],
  ['book a table for 8 people', ''],
  ['call at 5 tomorrow', 'at 5 tomorrow'],
  ['tomorrow at 9am stand-up', 'tomorrow at 9am'],
  ['by EOD thursday', 'by EOD thursday'],
  ["c'mon, do it", ''],
  ['do it sometime next week', 'sometime next week'],
  ['reply within two days', 'within two days'],
  ['paint over the weekend', 'over the weekend'],
  ['fix the bug asap', ''],
  ['sun 10am brunch', 'sun 10am'],
  ['call before the 3pm', 'before the 3pm'],
  ['1/3 off', ''],
  ['dentist tomorrow at 9', 'tomorrow at 9'],
  ['smear test thurs 9.40', 'thurs 9.40'],
  ['boiler 10.30 tmrw', '10.30 tmrw'],
  ['pizza fri 7ish', 'fri 7ish'],
  ['school play Thursday week, ten past four', 'Thursday week, ten past four'],
  ['the book club on Thursday the 15th from seven', 'on Thursday the 15th from seven'],
  ['from two to four people', ''],
  ['talk about one thing', ''],
  ['get the parcel before it shuts at 2', 'before it shuts at 2'],
  ['flight 2 Oct 06:40', '2 Oct 06:40'],
  ['flight Oct 2 6.40', 'Oct 2 6.40'],
  ['choir friday 2nd of October 7.30', 'friday 2nd of October 7.30'],
  ['scan Wed. Oct 21 at 7:30 AM', 'Wed. Oct 21 at 7:30 AM'],
  ['parents evening 4 till 7', '4 till 7'],
  ['lesson sat 12 till 2', 'sat 12 till 2'],
  ['parade is sat 31st 7pm', 'sat 31st 7pm'],
  ['closing is October ninth at one PM', 'October ninth at one PM'],
  ['home visit at two this afternoon', 'at two this afternoon'],
])('deadline words in "%s": %s', (text, words) => {
  // No deadline is compared as an empty string, so the table needs no second kind of row.
  expect(acharPrazo(text)?.texto ?? '').toBe(words);
});

// ateh tells a limit ("by fri") from a day ("friday"), and can be true without a date, as in "by
// noon". "next" means the week that starts on the coming Monday: "next monday" is the 15th like
// "monday", but "next sunday" is the 21st and not the 14th. A day already gone moves on, so "on
// the 5th" is in April and "Jan 15" in 2028. "2/29" gives nothing because 2027 has no such day.
test.each([
  ['today', '2027-03-10', false],
  ['tonight', '2027-03-10', false],
  ['this afternoon', '2027-03-10', false],
  ['by EOD', '2027-03-10', true],
  ['tomorrow', '2027-03-11', false],
  ['by tomorrow', '2027-03-11', true],
  ['day after tomorrow', '2027-03-12', false],
  ['tomorrow week', '2027-03-18', false],
  ['saturday fortnight', '2027-03-27', false],
  ['sat. the 27th', '2027-03-27', false],
  ['next week, thursday', '2027-03-18', false],
  ['the last friday of april', '2027-04-30', false],
  ['first monday in april', '2027-04-05', false],
  ['the day after halloween', '2027-11-01', false],
  ['9.10.27', '2027-10-09', false],
  ['16-10-2027', '2027-10-16', false],
  ['friday', '2027-03-12', false],
  ['by fri', '2027-03-12', true],
  ['friday night at the latest', '2027-03-12', true],
  ['it runs out on the fifteenth', '2027-03-15', true],
  ['wednesday', '2027-03-10', false],
  ['next wednesday', '2027-03-17', false],
  ['monday', '2027-03-15', false],
  ['next monday', '2027-03-15', false],
  ['sunday', '2027-03-14', false],
  ['next sunday', '2027-03-21', false],
  ['nxt sat', '2027-03-20', false],
  ['saturday next week', '2027-03-20', false],
  ['next week', '2027-03-15', false],
  ['next month', '2027-04-01', false],
  ['end of next month', '2027-04-30', true],
  ['this weekend', '2027-03-13', false],
  ['next weekend', '2027-03-20', false],
  ['EOW', '2027-03-12', true],
  ['this week', '2027-03-12', true],
  ['by end of week', '2027-03-12', true],
  ['end of next week', '2027-03-19', true],
  ['EOM', '2027-03-31', true],
  ['a week from thursday', '2027-03-18', false],
  ['a fortnight on saturday', '2027-03-27', false],
  ['two weeks tomorrow', '2027-03-25', false],
  ['tuesday after next', '2027-03-23', false],
  ['by the end of october', '2027-10-31', true],
  ['the twelfth of october', '2027-10-12', false],
  ['christmas eve', '2027-12-24', false],
  ['good friday', '2027-03-26', false],
  ['on the 5th', '2027-04-05', false],
  ['the 20th', '2027-03-20', false],
  ['3/4', '2027-03-04', false],
  ['4/3', '2027-04-03', false],
  ['25/12', '2027-12-25', false],
  ['2/29', '', false],
  ['2/29/28', '2028-02-29', false],
  ['13/13', '', false],
  ['0/5', '', false],
  ['Jan 15', '2028-01-15', false],
  ['March 10th', '2027-03-10', false],
  ['the 2nd of april', '2027-04-02', false],
  ['2027-05-01', '2027-05-01', false],
  ['2 Oct 06:40', '2027-10-02', false],
  ['2 Oct 0640', '2027-10-02', false],
  ['Oct 2 6.40', '2027-10-02', false],
  ['2oct 7pm', '2027-10-02', false],
  ['2nd of October at 7', '2027-10-02', false],
  ['October 2 at 7', '2027-10-02', false],
  ['at 3:30 Oct 2', '2027-10-02', false],
  ['in 3 days', '2027-03-13', false],
  ['in a couple of weeks', '2027-03-24', false],
  ['within a month', '2027-04-10', true],
  ['a week on Tuesday', '2027-03-23', false],
  ['Thursday week', '2027-03-18', false],
  ['tommorow', '2027-03-11', false],
  ['in a fortnight', '2027-03-24', false],
  ['at 3pm', '', false],
  ['by noon', '', true],
  ['asap', '', false],
  ['in october', '', false],
  ['this month', '', false],
])('%s, said on a Wednesday, is %s', (words, due, ateh) => {
  expect(dataDoPrazo(words, wednesday)).toEqual({ due, ateh });
});

test('the region says which number is the month, unless only one can be', () => {
  const days = (locale: string) => {
    usarRegiao(locale);
    // "12/10" reads both ways and follows the region. In "25/12" and "12/25" the 25 can't be a
    // month, so both give Christmas Day anywhere, and "31/2" fits no calendar in either order.
    return ['12/10', '10/12/27', '25/12', '12/25', '31/2'].map((words) => dataDoPrazo(words, wednesday).due);
  };
  expect(days('en-GB')).toEqual(['2027-10-12', '2027-12-10', '2027-12-25', '2027-12-25', '']);
  // Running en-US last leaves the region as beforeAll had set it, which matters to tests that
  // follow.
  expect(days('en-US')).toEqual(['2027-12-10', '2027-10-12', '2027-12-25', '2027-12-25', '']);
});

// A country in the locale settles the matter, so "en-AU" stays day first even in New York. The
// time zone is asked when the locale is a bare "en": Chicago gives month first, São Paulo does
// not.
test.each([
  ['en-US', 'Europe/London', true],
  ['en-PH', 'Asia/Manila', true],
  ['en-AU', 'America/New_York', false],
  ['pt_BR.UTF-8', 'UTC', false],
  ['en', 'America/Chicago', true],
  ['en', 'America/Indiana/Knox', true],
  ['en', 'America/Sao_Paulo', false],
  ['en-001', 'Europe/London', false],
  ['', 'UTC', true],
])('the month comes first in "%s", %s: %s', (locale, zone, first) => {
  expect(escreveMesPrimeiro(locale, zone)).toBe(first);
});

// Month lengths and year ends: February has no 30th, so "the 30th" goes to March, and a month from
// 31 January would be 31 February, which rolls over to 3 March. "dec 28" said on 5 January stays
// in the old year, being eight days past, whereas Easter of 2025 is long over by June and gives
// 2026.
test.each([
  [new Date(2027, 1, 10), 'the 30th', '2027-03-30'],
  [new Date(2027, 0, 31), 'in a month', '2027-03-03'],
  [new Date(2027, 0, 5), 'dec 28', '2026-12-28'], // just gone by
  [new Date(2026, 11, 23), 'jan 5', '2027-01-05'],
  [new Date(2025, 5, 1), 'easter sunday', '2026-04-05'],
  [new Date(2027, 2, 14), 'this weekend', '2027-03-14'],
  [new Date(2027, 2, 14), 'next monday', '2027-03-15'],
  [new Date(2027, 2, 13), 'friday', '2027-03-19'],
  [new Date(2027, 2, 13), 'next friday', '2027-03-19'],
])('from another day: %s, %s', (today, words, due) => {
  expect(dataDoPrazo(words, today).due).toBe(due);
});

test('bare and "next" weekdays from every day of a week', () => {
  const days = ['monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday', 'sunday'];
  // The day offset from runs from 0, Monday 15 March, to 6. A date-only string is parsed as UTC
  // midnight and is compared with Date.UTC, so a clock change can't make a day shorter; 864e5 is
  // the milliseconds in a day.
  const ahead = (from: number, words: string) =>
    Math.round((Date.parse(dataDoPrazo(words, new Date(2027, 2, 15 + from)).due) - Date.UTC(2027, 2, 15 + from)) / 864e5);
  for (const [from] of days.entries())
    for (const [to, day] of days.entries()) {
      // From Friday (4) to Monday (0) this is (0 - 4 + 7) % 7 = 3, and naming today's weekday
      // gives 0, not 7.
      expect(ahead(from, day)).toBe((to - from + 7) % 7);
      // First the days left until the coming Monday, then the weekday: from Friday, "next monday"
      // is 7 - 4 + 0 = 3 days ahead, and "next sunday" 7 - 4 + 6 = 9.
      expect(ahead(from, `next ${day}`)).toBe(7 - from + to);
    }
});

// A pomodoro counts as 25 minutes, so three make 75. The "h" is what makes "1:45h" a duration of
// 105 minutes; "4:30" without it is a clock time and gives 0, as do spans of days.
test.each([
  ['1:45h', 105],
  ['half-hour', 30],
  ['half an hour', 30],
  ['1h30', 90],
  ['1h30m', 90],
  ['1.5 hours', 90],
  ['an hour and a half', 90],
  ['two and a half hours', 150],
  ['3 hours and 20 minutes', 200],
  ['1 hr 15 min', 75],
  ['a couple of hours', 120],
  ['45 min', 45],
  ['twenty-five minutes', 25],
  ['three pomodoros', 75],
  ['a pomodoro', 25],
  ['a quick 10', 10],
  ['a quarter of an hour', 15],
  ['ah ok', 0],
  ['at 5pm', 0],
  ['4:30', 0],
  ['in 2 days', 0],
  ['walk the dog', 0],
])('%s: %i minutes', (words, min) => {
  expect(minutos(words)).toBe(min);
});

// "for" and "max" belong to the range, so cutting it out leaves no stray word behind. An "m" can
// also mean metres: "30m of rope" is skipped for the later "45m".
test('a found duration takes its small words along', () => {
  for (const [text, words] of [
    ['write the intro for 2 hours tomorrow', 'for 2 hours'],
    ['inbox zero, max 1h, then lunch', 'max 1h'],
    ['read the chapter (5m) and run 50m', '5m'],
    ['buy 30m of rope, gym 45m', '45m'],
  ] as const) {
    // If nothing were found, taking ini and fim from null would throw and so fail the test.
    const { ini, fim } = acharTempo(text)!;
    expect(text.slice(ini, fim)).toBe(words);
  }
});

// Openers, list marks and closing signs are cut, unless that would leave no task, as with "need
// to". A table entry alone does not make a verb: "buying the train tickets" becomes "Buy", while
// "heating oil", "briefing to the office" and "bought tickets" keep their words.
test.each([
  ['i need to renew the car insurance.', 'Renew the car insurance'],
  ['- gotta book the vet', 'Book the vet'],
  ['also pls email the landlord', 'Email the landlord'],
  ['[ ] order printer ink', 'Order printer ink'],
  ['2) call the plumber?', 'Call the plumber'],
  ["don't forget to water the plants", 'Water the plants'],
  ['buying the train tickets', 'Buy the train tickets'],
  ['heating oil', 'Heating oil'],
  ['briefing to the office', 'Briefing to the office'],
  ['bought tickets', 'Bought tickets'],
  ['need to', 'Need to'],
  ['Buying', 'Buying'],
  ['Will picks up the kids', 'Will picks up the kids'],
])('to-do line of "%s": %s', (text, task) => {
  expect(comoTarefa(text, { buying: 'buy', heating: 'heat', briefing: 'brief', bought: 'buy' })).toBe(task);
  // With "buying" as the one entry, the rows must come out the same, which shows that the others
  // do not hang on the table.
  expect(comoTarefa(text, new Map([['buying', 'buy']]))).toBe(task);
  // Without the entry the form is left alone rather than guessed from its ending.
  if (text.startsWith('buying the')) expect(comoTarefa(text, {})).toBe('Buying the train tickets');
});

test('closed-class words, clocks and day texts', () => {
  expect(['Our', "it's", ' they. '].map(soFuncional)).toEqual([true, true, true]);
  expect(['the list', 'plan', ''].map(soFuncional)).toEqual([false, false, false]);
  const clocks = ['at 7', 'by 6pm', 'until 9', 'around 10:30', 'before the 2pm', 'noon', '5pm', 'at 5', 'before the 3pm'];
  const others = ['3 hours', 'at 5 people', 'by 10 min', 'monday', '2:30h', '45 min', '2 hours', 'by 5 min', '1:30h'];
  // Filtering for the failures makes a broken case show up by its text. RELOGIO is tested many
  // times in a row, so it must not carry the g flag, which would keep a position from one string
  // to the next.
  expect(clocks.filter((t) => !RELOGIO.test(t))).toEqual([]);
  expect(others.filter((t) => RELOGIO.test(t))).toEqual([]);
  // Local midnight is the hard case: going through UTC would give 4 January in zones ahead of it.
  // Month and day are padded to two digits.
  expect(iso(new Date(2027, 0, 5))).toBe('2027-01-05');
});
