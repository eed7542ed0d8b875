/**
 * Takes a feed's text apart without reading all of it: a calendar holds years of past meetings, and whoever sends an
 * invitation writes its text. The parser gets one series at a time, and of it only the lines that a meeting is made of.
 */
import { DAY } from '../time/durations.ts';
import { createOwnZones } from './own-zones.ts';
import { ruleOf } from './repeats.ts';
import type { Zone } from './zones.ts';

/** One series with its changed meetings, or a single meeting. */
export interface SeriesText {
  events: string[];
  changes: string[]; // single meetings that differ from the series
  rule: string; // by which it repeats; "" for a single meeting
  zone?: Zone; // whose clock it keeps, where the events themselves can't say it
}
interface Calendar {
  zones: string[];
  series: Map<string, SeriesText>; // by their id
}
/** Days as a calendar writes them: 20260302. */
interface Days {
  first: string;
  last: string;
}

const MARK = /^(BEGIN|END):(VCALENDAR|VTIMEZONE|VEVENT)[ \t]*$/gim;
const FIELDS = ['SUMMARY', 'STATUS', 'URL', 'LOCATION', 'DESCRIPTION', 'SEQUENCE', 'DTSTART', 'RECURRENCE-ID'];
const LONGEST_ZONE = 20_000;
const LONGEST_LINE = 50_000;
const MOST_CHANGES = 200; // of one series, within some weeks
/** The parser uses an event's id as a key, and "__proto__" must be none. */
export const ID_MARK = '~';

/** What may take place between two instants. `turn` is awaited often. */
export async function* seriesNear(text: string, from: number, to: number, turn: () => Promise<void>): AsyncGenerator<SeriesText> {
  const days = { first: written(from - DAY), last: written(to + DAY) }; // whatever their time zone
  let calendar: Calendar | null = null;
  let whole = false;
  let open = { kind: '', at: 0 };
  for (const mark of text.matchAll(MARK)) {
    await turn();
    const [side, kind] = [mark[1]!.toUpperCase(), mark[2]!.toUpperCase()];
    if (side === 'BEGIN') {
      open = { kind, at: mark.index };
      if (kind !== 'VCALENDAR') continue;
      calendar = { zones: [], series: new Map() };
      whole = false;
    } else if (calendar && kind === 'VCALENDAR') {
      const inKnownZones = createOwnZones(calendar.zones, to + DAY);
      for (const { events, changes, rule } of calendar.series.values()) {
        await turn();
        const known = events.map(inKnownZones);
        const zone = known.find((event) => event.zone)?.zone;
        yield { events: known.map(({ text }) => text), changes: changes.map((event) => inKnownZones(event).text), rule, zone };
      }
      calendar = null;
      whole = true;
    } else if (calendar && open.kind === kind) {
      const part = text.slice(open.at, mark.index + mark[0].length).replace(/\r?\n[ \t]/g, '');
      if (kind === 'VTIMEZONE') calendar.zones.push(...(part.length < LONGEST_ZONE ? [part] : []));
      else if (mayFall(part, days)) addEvent(calendar.series, part, days);
      open.kind = '';
    }
  }
  if (!whole) throw new Error('not a whole calendar'); // a login page or a feed that ended half way is no empty week
}

const written = (at: number) => new Date(at).toISOString().slice(0, 10).replaceAll('-', '');
const isNear = (date: string, { first, last }: Days) => date.slice(0, 8) >= first && date.slice(0, 8) <= last;

function mayFall(event: string, days: Days): boolean {
  const rule = /^RRULE.*?:(.*)/im.exec(event)?.[1];
  const dates = [...event.matchAll(/^(?:DTSTART|RECURRENCE-ID)\b.*?:(\d{8})/gim)].map(([, date]) => date!);
  return rule === undefined
    ? dates.some((date) => isNear(date, days))
    : (dates[0] ?? '') <= days.last && lastDayOf(rule, dates[0]) >= days.first;
}

const PERIODS: Record<string, number> = { DAILY: 1, WEEKLY: 7, MONTHLY: 31, YEARLY: 366 };
/** At most every eighth period has a 29 February, a fifth Friday or the one weekday that a daily rule names. */
const RAREST = 8;
const FOREVER = '99991231';
const FAR = Date.parse('9999-01-01');

/** The day on which a series has ended for certain. */
function lastDayOf(text: string, start = ''): string {
  const { freq, interval, count, until } = ruleOf(text);
  if (until) return until.slice(0, 8);
  const begun = Date.parse(start.replace(/(....)(..)(..)/, '$1-$2-$3'));
  const end = begun + count * interval * (PERIODS[freq] ?? 0) * RAREST * DAY;
  return end > begun && end < FAR && !/BY(?!DAY=)/i.test(text) ? written(end) : FOREVER;
}

/** Its own lines, the first of each name: an alarm inside it has texts of its own. */
function addEvent(series: Calendar['series'], event: string, days: Days) {
  const fields = new Map<string, string>();
  const exceptions: string[] = [];
  let [id, rule, depth] = ['', '', 0];
  for (const line of event.split(/\r?\n/)) {
    const [, name = '', value = ''] = /^([\w-]+)(?:;[^:]*)?:(.*)/.exec(line.replace(/^X-(?=UID)/i, '')) ?? [];
    const field = name.toUpperCase();
    if (field === 'BEGIN') depth++;
    else if (field === 'END') depth--;
    else if (depth !== 1) continue;
    else if (field === 'UID') id ||= value;
    else if (field === 'RRULE') rule ||= value;
    else if (field === 'EXDATE') exceptions.push(...exceptionsOf(line, days, MOST_CHANGES - exceptions.length));
    else if (FIELDS.includes(field) && !fields.has(field)) fields.set(field, line.slice(0, LONGEST_LINE));
  }
  const text = ['BEGIN:VEVENT', ...(id && [`UID:${ID_MARK}${id}`]), ...fields.values(), ...exceptions, 'END:VEVENT'].join('\n');
  const key = id || `${series.size}`;
  const known = series.get(key) ?? { events: [], changes: [], rule: '' };
  series.set(key, known);
  const list = fields.has('RECURRENCE-ID') ? known.changes : known.events;
  if (list.length < MOST_CHANGES) list.push(text);
  known.rule = rule || known.rule;
}

/** Of the days that a series leaves out, those that matter now, a line for each. */
function exceptionsOf(line: string, days: Days, most: number): string[] {
  const dates = line.slice(line.lastIndexOf(':') + 1);
  const near = dates.split(',').filter((date) => isNear(date.trim(), days));
  return near.slice(0, most).map((date) => line.slice(0, -dates.length) + date);
}
