/**
 * When a series takes place. Whoever sends an invitation writes its rule, and one that never comes true costs no more
 * than a weekly meeting: only the periods around the window are looked at, day by day, and those of a series that ends
 * after N times from its start.
 */
import { DAY, HOUR, MINUTE, SECOND } from '../time/durations.ts';
import { instantOf, wallClock, type Zone } from './zones.ts';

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
const MOST_TIMES_A_DAY = 24;
const LONGEST_RULE = 400;
const LONGEST_COUNTED = 50 * 366 * DAY;

/** "FREQ=WEEKLY;BYDAY=MO,WE" */
export function ruleOf(text: string): Rule {
  const pairs = text.length > LONGEST_RULE ? [] : text.toUpperCase().split(';');
  const parts = new Map(pairs.map((part) => part.split('=') as [string, string]));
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
export function endOf(until: string, zone: Zone | undefined): number {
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

/** A day's place in its month or year: the nth of so many. */
interface Place {
  nth: number;
  of: number;
}
/** Lists count from either end: 1 is the first, -1 the last. */
const names = (list: number[], { nth, of }: Place) => list.includes(nth) || list.includes(nth - of - 1);
/** The same place among the days that share its weekday. */
const ofWeekday = ({ nth, of }: Place): Place => ({ nth: Math.ceil(nth / 7), of: Math.ceil(nth / 7) + Math.floor((of - nth) / 7) });

function placeInYear(day: number): Place {
  const year = new Date(day * DAY).getUTCFullYear();
  const first = firstOfMonth(year, 0);
  return { nth: day - first + 1, of: firstOfMonth(year + 1, 0) - first };
}
function placeInMonth(day: number): Place {
  const date = new Date(day * DAY);
  const first = day - date.getUTCDate() + 1;
  return { nth: day - first + 1, of: firstOfMonth(date.getUTCFullYear(), date.getUTCMonth() + 1) - first };
}

/** The start's own day stands for what the rule leaves out: "FREQ=MONTHLY" is its day of the month. */
function completed(rule: Rule, startDay: number): Rule {
  const { freq, byWeekNo, byMonth, byMonthDay, byYearDay, byDay } = rule;
  const start = new Date(startDay * DAY);
  if (freq === 'DAILY' || byDay) return rule;
  if (freq === 'WEEKLY' || byWeekNo) return { ...rule, byDay: [WEEKDAYS[weekday(startDay)]!] };
  if (byMonthDay || byYearDay) return rule;
  const ownMonth = freq === 'YEARLY' ? [start.getUTCMonth() + 1] : undefined;
  return { ...rule, byMonthDay: [start.getUTCDate()], byMonth: byMonth ?? ownMonth };
}

function holdsOn(day: number, { freq, wkst, byMonth, byWeekNo, byYearDay, byMonthDay, byDay }: Rule): boolean {
  const name = WEEKDAYS[weekday(day)]!;
  const named = byDay?.filter((one) => one.endsWith(name));
  if (named && !named.length) return false;
  if (named && (freq === 'MONTHLY' || freq === 'YEARLY') && !named.includes(name)) {
    const place = freq === 'YEARLY' && !byMonth ? placeInYear(day) : placeInMonth(day); // "2TU": the second one
    if (!names(named.map(Number.parseFloat), ofWeekday(place))) return false;
  }
  if (byMonth && !byMonth.includes(new Date(day * DAY).getUTCMonth() + 1)) return false;
  if (byMonthDay && !names(byMonthDay, placeInMonth(day))) return false;
  if (byYearDay && !names(byYearDay, placeInYear(day))) return false;
  const middleOfWeek = day - ((weekday(day) - WEEKDAYS.indexOf(wkst) + 7) % 7) + 3; // a week belongs to its fourth day's year
  return !byWeekNo || names(byWeekNo, ofWeekday(placeInYear(middleOfWeek)));
}

/** Its times of day, in milliseconds; none for a rule that is no meeting's. */
function timesOf({ byHour, byMinute, bySecond }: Rule, start: number): number[] {
  const at = new Date(start);
  const [hours, minutes, seconds] = [byHour ?? [at.getUTCHours()], byMinute ?? [at.getUTCMinutes()], bySecond ?? [at.getUTCSeconds()]];
  if (hours.length * minutes.length * seconds.length > MOST_TIMES_A_DAY) return [];
  return hours.flatMap((h) => minutes.flatMap((m) => seconds.map((s) => h * HOUR + m * MINUTE + s * SECOND))).sort((a, b) => a - b);
}

/** The starts between two instants. A series keeps the clock of its own zone; without one, that of this computer. */
export function occurrences(rule: Rule, start: number, zone: Zone | undefined, from: number, to: number): number[] {
  const periods = periodsOf(rule);
  const first = wallClock(start, zone);
  const times = timesOf(rule, first);
  if (!periods || !times.length || (rule.count && to - start > LONGEST_COUNTED)) return [];
  const startDay = Math.floor(first / DAY);
  const whole = completed(rule, startDay);
  const last = Math.min(to, endOf(rule.until, zone));
  const { interval } = rule;

  const found: number[] = [];
  const begin = periods.of(startDay);
  const skipped = rule.count ? 0 : Math.max(0, periods.of(Math.floor(from / DAY) - 1) - begin);
  let left = rule.count || Number.POSITIVE_INFINITY;
  for (let n = begin + Math.ceil(skipped / interval) * interval; periods.first(n) * DAY <= last + DAY; n += interval) {
    let planned: number[] = [];
    for (let day = periods.first(n); day < periods.first(n + 1); day++)
      if (holdsOn(day, whole)) for (const time of times) planned.push(day * DAY + time);
    if (rule.bySetPos) planned = planned.filter((_, i) => names(rule.bySetPos!, { nth: i + 1, of: planned.length }));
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
