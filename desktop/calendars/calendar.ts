/** Reads one iCal link into the meetings around now, its series expanded into the meetings that really take place. */
import type { NodeICalSync, VEvent } from 'node-ical';
import type { CalendarEvent } from '../bridge/records/calendars.ts';
import { DAY, HOUR } from '../time/durations.ts';
import { withTimeLimit } from '../time/time-limit.ts';
import { createTurns } from '../time/turns.ts';
import { ID_MARK, type SeriesText, seriesNear } from './calendar-text.ts';
import { icalMeetingUrl } from './meeting-link.ts';
import { occurrences, ruleOf } from './repeats.ts';

const READ_LIMIT_MS = 20_000;
const SAFE_LIMIT_MS = 5000; // for a link that may answer only without encryption
const MOST_BYTES = 20 * 2 ** 20; // unpacked
const MOST_WORK_MS = 10_000;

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
  return eventsOf(await readLink(url, get), now - 12 * HOUR, now + daysAhead * DAY);
}

async function readLink(url: string, get: typeof fetch): Promise<string> {
  const read = (address: string, ms: number) =>
    withTimeLimit(ms, async (signal) => {
      const answer = await get(address, { signal });
      if (!answer.ok) throw new Error(`ical ${answer.status}`);
      return textOfAnswer(answer);
    });
  const safe = url.replace(/^(?:webcal|http):\/\//i, 'https://');
  if (!/^http:/i.test(url)) return read(safe, READ_LIMIT_MS);
  return read(safe, SAFE_LIMIT_MS).catch(() => read(url, READ_LIMIT_MS));
}

async function textOfAnswer({ body }: Response): Promise<string> {
  const [reader, decoder] = [body?.getReader(), new TextDecoder()];
  let text = '';
  for (let size = 0; ; ) {
    const { value } = (await reader?.read()) ?? {};
    if (!value) return text + decoder.decode();
    size += value.length;
    if (size > MOST_BYTES) {
      reader!.cancel().catch(() => {});
      throw new Error('calendar too large');
    }
    text += decoder.decode(value, { stream: true });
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

export async function eventsOf(text: string, from: number, to: number): Promise<CalendarEvent[]> {
  const found = new Map<string, CalendarEvent>();
  const add = (event: Omit<CalendarEvent, 'start'>, start: number) => {
    const key = `${start}|${event.summary}`;
    if (start >= from && start <= to && !found.has(key)) found.set(key, { ...event, start });
  };
  const { default: ical } = await import('node-ical'); // large, and a start without a calendar needn't wait for it
  const turn = createTurns(MOST_WORK_MS);
  for await (const series of seriesNear(text, from, to, turn)) {
    for (const part of parse(series, ical.sync)) {
      const summary = textOf(part.summary) ? textOf(part.summary).trim() : '(busy)';
      const event = { uid: textOf(part.uid).slice(ID_MARK.length) || summary, summary, joinUrl: linkOf(part) };
      const overrides = distinct(part.recurrences) as VEvent[];
      const replaced = overrides.flatMap((o) => o.recurrenceid ?? []);
      const elsewhere = new Set([...distinct<Date>(part.exdate), ...replaced].map(localDay));
      for (const at of planned(part, series, from, to)) if (!elsewhere.has(localDay(new Date(at)))) add(event, at);
      for (const o of overrides)
        if (isMeeting(o) && !cancelled(o))
          add({ ...event, summary: textOf(o.summary).trim() || summary, joinUrl: linkOf(o) || event.joinUrl }, o.start.getTime());
    }
  }
  return [...found.values()].sort((a, b) => a.start - b.start);
}

/** One event that the parser refuses, such as one with a broken rule, leaves the others standing. */
function parse({ events, changes }: SeriesText, ical: NodeICalSync): VEvent[] {
  const read = (some: string[]) => {
    try {
      return ical.parseICS(['BEGIN:VCALENDAR', ...some, 'END:VCALENDAR'].join('\n'));
    } catch {
      return null;
    }
  };
  const all = [...events, ...changes]; // in this order
  const parts = read(all) ?? read(all.filter((event) => read([event])));
  return Object.values(parts ?? {}).filter((part): part is VEvent => part?.type === 'VEVENT');
}

/** An all-day event is none; one meeting of a series may be all-day, and the other way round. An unreadable start stays a text. */
const isMeeting = (part: VEvent) => part.start instanceof Date && part.datetype !== 'date';

/** Somebody invited to single meetings of a series gets those alone, without the series. */
function planned(part: VEvent, { rule, zone }: SeriesText, from: number, to: number): number[] {
  if (!isMeeting(part)) return [];
  if (rule) return occurrences(ruleOf(rule), part.start.getTime(), zone ?? part.start.tz, from, to);
  return cancelled(part) ? [] : [part.start.getTime()];
}
