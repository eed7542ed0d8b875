/** Reads one iCal link into the meetings around now, its series expanded into the meetings that really take place. */
import ical, { type VEvent } from 'node-ical';
import type { CalendarEvent } from '../bridge/records/calendars.ts';
import { DAY, HOUR } from '../time/durations.ts';
import { withTimeLimit } from '../time/time-limit.ts';
import { icalMeetingUrl } from './meeting-link.ts';

const READ_LIMIT_MS = 20_000;

export interface Reading {
  fetch?: typeof fetch;
  now?: number;
}

export async function fetchEvents(
  url: string,
  daysAhead = 14,
  { fetch: get = fetch, now = Date.now() }: Reading = {},
): Promise<CalendarEvent[]> {
  if (!url) return [];
  const text = await withTimeLimit(READ_LIMIT_MS, async (signal) => {
    const answer = await get(url.replace(/^webcal:\/\//i, 'https://'), { signal });
    if (!answer.ok) throw new Error(`ical ${answer.status}`);
    return answer.text();
  });
  return eventsOf(text, now - 12 * HOUR, now + daysAhead * DAY);
}

/** A login page or a feed that ended half way is a failure, never an empty week. */
function parse(text: string, from: number, to: number): VEvent[] {
  if (!/^BEGIN:VCALENDAR/im.test(text) || !/^END:VCALENDAR\s*$/im.test(text)) throw new Error('not a whole calendar');
  const unfolded = text.replace(/\r?\n[ \t]/g, '');
  const near = onlyEvents(unfolded, (event) => mayFall(event, from, to));
  // the parser uses an event's id as a key, and whoever sends an invitation chooses the id: "__proto__" must be none
  const safe = near.replace(/^(?:X-)?UID(?:;[^:\r\n]*)?:/gim, `UID:${ID_MARK}`);
  return Object.values(readableParts(safe)).filter((part): part is VEvent => part?.type === 'VEVENT');
}
const ID_MARK = '~';

/** The calendar with those of its events that the test lets stay. */
const onlyEvents = (text: string, stays: (event: string) => boolean) =>
  text
    .split(/^(?=BEGIN:VEVENT)/im)
    .map((piece) => piece.replace(/^BEGIN:VEVENT.*?^END:VEVENT/ims, (event) => (stays(event) ? event : '')))
    .join('');

/** Ten years of past meetings would keep the parser busy for seconds. */
function mayFall(event: string, from: number, to: number): boolean {
  const day = (at: number) => new Date(at).toISOString().slice(0, 10).replaceAll('-', '');
  const [first, last] = [day(from - DAY), day(to + DAY)]; // whatever its time zone
  if (/^RRULE/im.test(event)) return (/^RRULE.*UNTIL=(\d{8})/im.exec(event)?.[1] ?? last) >= first;
  return [...event.matchAll(/^(?:DTSTART|RECURRENCE-ID)\b.*?:(\d{8})/gim)].some(([, on]) => on! >= first && on! <= last);
}

/** One event that the parser refuses, such as one with a broken rule, leaves the others standing. */
function readableParts(text: string) {
  const { parseICS } = ical.sync;
  const readable = (event: string) => {
    try {
      return !!parseICS(event);
    } catch {
      return false;
    }
  };
  try {
    return parseICS(text);
  } catch {
    return parseICS(onlyEvents(text, readable));
  }
}

/** A property with parameters is a record. */
const textOf = (value: unknown): string => {
  const plain = typeof value === 'object' && value !== null && 'val' in value ? value.val : value;
  return plain === undefined || plain === null ? '' : String(plain);
};
const linkOf = (part: Partial<VEvent>) =>
  icalMeetingUrl({ url: textOf(part.url), location: textOf(part.location), description: textOf(part.description) });
const cancelled = (part: Partial<VEvent>) => textOf(part.status).toUpperCase() === 'CANCELLED';
const localDay = (at: Date) => `${at.getFullYear()}-${at.getMonth()}-${at.getDate()}`;
/** The parser keeps each entry under two keys. */
const distinct = <T>(table: Record<string, T> | undefined): T[] => [...new Set(Object.values(table ?? {}))];

export function eventsOf(text: string, from: number, to: number): CalendarEvent[] {
  const found = new Map<string, CalendarEvent>();
  const add = (event: Omit<CalendarEvent, 'start'>, start: Date) => {
    const at = start.getTime();
    const key = `${at}|${event.summary}`;
    if (at >= from && at <= to && !found.has(key)) found.set(key, { ...event, start: at });
  };
  for (const part of parse(text, from, to)) {
    if (!part.start || part.datetype === 'date') continue;
    const summary = textOf(part.summary) ? textOf(part.summary).trim() : '(busy)';
    const event = { uid: textOf(part.uid).slice(ID_MARK.length) || summary, summary, joinUrl: linkOf(part) };
    // somebody invited to single meetings of a series gets those alone, without the series
    const planned = part.rrule ? occurrences(part, from, to) : cancelled(part) ? [] : [part.start];
    const overrides = distinct(part.recurrences) as VEvent[];
    const replaced = overrides.flatMap((o) => o.recurrenceid ?? []);
    const elsewhere = new Set([...distinct<Date>(part.exdate), ...replaced].map(localDay));
    for (const at of planned) if (!elsewhere.has(localDay(at))) add(event, at);
    for (const o of overrides)
      if (o.start && !cancelled(o))
        add({ ...event, summary: textOf(o.summary).trim() || summary, joinUrl: linkOf(o) || event.joinUrl }, o.start);
  }
  return [...found.values()].sort((a, b) => a.start - b.start);
}

function occurrences(part: VEvent, from: number, to: number): Date[] {
  try {
    return part.rrule!.between(new Date(from), new Date(to), true);
  } catch {
    return []; // a rule that can't be read leaves the rest of the feed standing
  }
}
