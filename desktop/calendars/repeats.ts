/**
 * When a series takes place. Whoever sends an invitation writes its rule, and one that never comes true costs no more
 * than a weekly meeting: only the periods around the window are looked at, day by day, and those of a series that ends
 * after N times from its start.
 */
import { DAY, HOUR, MINUTE, SECOND } from '../time/durations.ts';
import { instantOf, wallClock } from './zones.ts';

interface Rule {
  freq: string;
  interval: number;
  count: number; // 0: without an end
  until: string; // a day, or a day and a time
  wkst: string;
  byMonth?: number[];
  byWeekNo?: number[];
  byYearDay?: number[];
  byMonthDay?: number[];
  byDay?: string[]; // "MO", "2TU", "-1FR"
  byHour?: number[];
  byMinute?: number[];
  bySecond?: number[];
  bySetPos?: number[];
}

const WEEKDAYS = ['SU', 'MO', 'TU', 'WE', 'TH', 'FR', 'SA'];
const MOST_TIMES_A_DAY = 48;
const LONGEST_COUNTED = 50 * 366 * DAY;

/** "FREQ=WEEKLY;BYDAY=MO,WE" */
export function ruleOf(text: string): Rule {
  const parts = new Map(
    text
      .toUpperCase()
      .split(';')
      .map((part) => part.split('=') as [string, string]),
  );
  const numbers = (name: string) => parts.get(name)?.split(',').map(Number);
  return {
    freq: parts.get('FREQ') ?? '',
    interval: Math.max(1, Math.round(Number(parts.get('INTERVAL'))) || 1),
    count: Number(parts.get('COUNT')) || 0,
    until: parts.get('UNTIL') ?? '',
    wkst: parts.get('WKST') ?? 'MO',
    byMonth: numbers('BYMONTH'),
    byWeekNo: numbers('BYWEEKNO'),
    byYearDay: numbers('BYYEARDAY'),
    byMonthDay: numbers('BYMONTHDAY'),
    byDay: parts.get('BYDAY')?.split(','),
    byHour: numbers('BYHOUR'),
    byMinute: numbers('BYMINUTE'),
    bySecond: numbers('BYSECOND'),
    bySetPos: numbers('BYSETPOS'),
  };
}

/** When a series with this UNTIL is over: a day counts to its end. */
function endOf(until: string, zone: string | undefined): number {
  const [, year, month, day, hour = 23, minute = 59, second = 59, utc] =
    /^(\d{4})(\d\d)(\d\d)(?:T(\d\d)(\d\d)(\d\d)(Z)?)?$/.exec(until) ?? [];
  if (!year) return Number.POSITIVE_INFINITY;
  const wall = Date.UTC(Number(year), Number(month) - 1, Number(day), Number(hour), Number(minute), Number(second));
  return utc ? wall : instantOf(wall, zone);
}

/** Days are counted from 1 January 1970, a Thursday. */
const weekday = (day: number) => (((day + 4) % 7) + 7) % 7;
const firstOfMonth = (year: number, month: number) => Date.UTC(year, month) / DAY;

/** The periods that a rule repeats by, counted from 1970: the one of a day, and the first day of one. */
function periodsOf(rule: Rule) {
  const weekBegin = WEEKDAYS.indexOf(rule.wkst) - 4;
  switch (rule.freq) {
    case 'DAILY':
      return { of: (day: number) => day, first: (n: number) => n };
    case 'WEEKLY':
      return { of: (day: number) => Math.floor((day - weekBegin) / 7), first: (n: number) => n * 7 + weekBegin };
    case 'MONTHLY':
      return { of: (day: number) => monthsSince1970(new Date(day * DAY)), first: (n: number) => firstOfMonth(1970, n) };
    case 'YEARLY':
      return { of: (day: number) => new Date(day * DAY).getUTCFullYear() - 1970, first: (n: number) => firstOfMonth(1970 + n, 0) };
  }
  return null; // no meeting takes place every hour
}
const monthsSince1970 = (date: Date) => (date.getUTCFullYear() - 1970) * 12 + date.getUTCMonth();

/** Whether the list names the nth of so many, from either end. */
const names = (list: number[], nth: number, of: number) => list.includes(nth) || list.includes(nth - of - 1);

/** What a day must fulfil, the start's own day standing for what the rule leaves out. */
function dayTests(rule: Rule, startDay: number): ((day: number) => boolean)[] {
  const start = new Date(startDay * DAY);
  const { freq, byWeekNo, byYearDay } = rule;
  let { byMonth, byMonthDay, byDay } = rule;
  if (!byDay && (freq === 'WEEKLY' || byWeekNo)) byDay = [WEEKDAYS[weekday(startDay)]!];
  if (!byDay && !byMonthDay && !byYearDay && (freq === 'MONTHLY' || freq === 'YEARLY')) {
    byMonthDay = [start.getUTCDate()];
    if (freq === 'YEARLY') byMonth ??= [start.getUTCMonth() + 1];
  }

  const tests: ((day: number) => boolean)[] = [];
  const ofYear = (test: (nth: number, length: number, day: number) => boolean) => (day: number) => {
    const year = new Date(day * DAY).getUTCFullYear();
    const first = firstOfMonth(year, 0);
    return test(day - first + 1, firstOfMonth(year + 1, 0) - first, day);
  };
  const ofMonth = (test: (nth: number, length: number, day: number) => boolean) => (day: number) => {
    const date = new Date(day * DAY);
    return test(date.getUTCDate(), firstOfMonth(date.getUTCFullYear(), date.getUTCMonth() + 1) - day + date.getUTCDate() - 1, day);
  };
  if (byDay) {
    const plain = byDay.map((name) => WEEKDAYS.indexOf(name.slice(-2)));
    const counted = byDay.map((name) => Number.parseInt(name, 10) || 0); // "2TU": the second one
    tests.push((day) => plain.includes(weekday(day)));
    if ((freq === 'MONTHLY' || freq === 'YEARLY') && counted.some(Boolean)) {
      const within = freq === 'YEARLY' && !byMonth ? ofYear : ofMonth;
      tests.push(
        within((nth, length, day) => {
          const [fromStart, fromEnd] = [Math.ceil(nth / 7), -Math.ceil((length - nth + 1) / 7)];
          return plain.some((name, i) => name === weekday(day) && [0, fromStart, fromEnd].includes(counted[i]!));
        }),
      );
    }
  }
  if (byMonth) tests.push((day) => byMonth.includes(new Date(day * DAY).getUTCMonth() + 1));
  if (byMonthDay) tests.push(ofMonth((nth, length) => names(byMonthDay, nth, length)));
  if (byYearDay) tests.push(ofYear((nth, length) => names(byYearDay, nth, length)));
  if (byWeekNo) {
    const begin = WEEKDAYS.indexOf(rule.wkst);
    const middle = ofYear((nth, length) => names(byWeekNo, Math.ceil(nth / 7), Math.ceil(nth / 7) + Math.floor((length - nth) / 7)));
    tests.push((day) => middle(day - ((weekday(day) - begin + 7) % 7) + 3)); // a week belongs to the year of its fourth day
  }
  return tests;
}

/** Its times of day, in milliseconds; none for a rule that is no meeting's. */
function timesOf({ byHour, byMinute, bySecond }: Rule, start: number): number[] {
  const at = new Date(start);
  const [hours, minutes, seconds] = [byHour ?? [at.getUTCHours()], byMinute ?? [at.getUTCMinutes()], bySecond ?? [at.getUTCSeconds()]];
  if (hours.length * minutes.length * seconds.length > MOST_TIMES_A_DAY) return [];
  return hours.flatMap((h) => minutes.flatMap((m) => seconds.map((s) => h * HOUR + m * MINUTE + s * SECOND))).sort((a, b) => a - b);
}

/** The starts between two instants. A series keeps the clock of its own zone; without one, that of this computer. */
export function occurrences(rule: Rule, start: number, zone: string | undefined, from: number, to: number): number[] {
  const periods = periodsOf(rule);
  const first = wallClock(start, zone);
  const times = timesOf(rule, first);
  if (!periods || !times.length || (rule.count && to - start > LONGEST_COUNTED)) return [];
  const startDay = Math.floor(first / DAY);
  const tests = dayTests(rule, startDay);
  const last = Math.min(to, endOf(rule.until, zone));
  const { interval } = rule;

  const found: number[] = [];
  const begin = periods.of(startDay);
  const skipped = rule.count ? 0 : Math.max(0, periods.of(Math.floor(from / DAY) - 1) - begin);
  let left = rule.count || Number.POSITIVE_INFINITY;
  for (let n = begin + Math.ceil(skipped / interval) * interval; periods.first(n) * DAY <= last + DAY; n += interval) {
    let planned: number[] = [];
    for (let day = periods.first(n); day < periods.first(n + 1); day++)
      if (tests.every((holds) => holds(day))) for (const time of times) planned.push(day * DAY + time);
    if (rule.bySetPos) planned = planned.filter((_, i) => names(rule.bySetPos!, i + 1, planned.length));
    for (const wall of planned) {
      if (wall < first) continue;
      if (left-- <= 0) return found;
      if (wall < from - DAY || wall > last + DAY) continue; // no zone is as far away
      const at = instantOf(wall, zone);
      if (at >= from && at <= last) found.push(at);
    }
  }
  return found;
}
