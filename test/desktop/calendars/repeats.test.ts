import { expect, test } from 'vitest';
import { occurrences, ruleOf } from '../../../desktop/calendars/repeats.ts';

/** Which days of March and April 2026 a series takes place on; the 1st of March is a Sunday. */
function days(rule: string, start = '2024-01-31T12:00Z', zone = 'UTC') {
  const found = occurrences(ruleOf(rule), Date.parse(start), zone, Date.parse('2026-03-01T00:00Z'), Date.parse('2026-04-30T23:59Z'));
  return found.map((at) => new Date(at).toISOString().slice(5, 16).replace('T12:00', '')).join(' ');
}

test.each([
  ['FREQ=DAILY;INTERVAL=20', '03-01 03-21 04-10 04-30'],
  ['FREQ=DAILY;BYDAY=MO;BYMONTH=4', '04-06 04-13 04-20 04-27'],
  ['FREQ=WEEKLY;INTERVAL=4', '03-25 04-22'],
  ['FREQ=WEEKLY;INTERVAL=4;BYDAY=SU,WE;WKST=SU', '03-22 03-25 04-19 04-22'],
  ['FREQ=WEEKLY;INTERVAL=4;BYDAY=SU,WE', '03-01 03-25 03-29 04-22 04-26'],
  ['FREQ=MONTHLY', '03-31'], // April has no 31st
  ['FREQ=MONTHLY;BYMONTHDAY=-1', '03-31 04-30'],
  ['FREQ=MONTHLY;BYDAY=2TU,-1FR', '03-10 03-27 04-14 04-24'],
  ['FREQ=MONTHLY;BYDAY=5TU', '03-31'],
  ['FREQ=MONTHLY;BYDAY=FR;BYMONTHDAY=13', '03-13'],
  ['FREQ=MONTHLY;BYDAY=MO,TU,WE,TH,FR;BYSETPOS=-1', '03-31 04-30'],
  ['FREQ=YEARLY;BYMONTH=3', '03-31'],
  ['FREQ=YEARLY;BYMONTH=4;BYDAY=1SU', '04-05'],
  ['FREQ=YEARLY;BYDAY=10SU', '03-08'],
  ['FREQ=YEARLY;BYYEARDAY=100,-300', '03-07 04-10'],
  ['FREQ=YEARLY;BYWEEKNO=10', '03-04'],
  ['FREQ=WEEKLY;COUNT=112', '03-04 03-11 03-18'],
  ['FREQ=WEEKLY;COUNT=50', ''],
  ['FREQ=WEEKLY;UNTIL=20260311', '03-04 03-11'],
  ['FREQ=WEEKLY;UNTIL=20260311T115959Z', '03-04'],
  ['FREQ=MONTHLY;BYHOUR=9,14', '03-31T09:00 03-31T14:00'],
  ['FREQ=YEARLY;BYMONTH=2;BYMONTHDAY=30', ''],
  ['FREQ=SECONDLY', ''],
  ['FREQ=SOMETIMES', ''],
])('%s: %s', (rule, expected) => {
  expect(days(rule)).toBe(expected);
});

test('a series keeps its own clock', () => {
  expect(days('FREQ=WEEKLY;BYDAY=SU;COUNT=3', '2026-03-01T07:30Z', 'America/New_York')).toBe('03-01T07:30 03-08T07:30 03-15T06:30'); // the 8th has no 2:30
  expect(days('FREQ=MONTHLY', '2026-03-10T23:30Z', '+05:30')).toBe('03-10T23:30 04-10T23:30');
  expect(days('FREQ=MONTHLY', '2026-03-10T12:00Z', 'Nowhere')).toBe('03-10 04-10'); // as on this computer
});
