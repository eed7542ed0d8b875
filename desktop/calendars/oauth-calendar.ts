/** Reads the meetings of a connected Google or Microsoft account. Both services expand series themselves. */
import type { CalendarEvent, Provider } from '../bridge/records/calendars.ts';
import { DAY, HOUR } from '../time/durations.ts';
import { withTimeLimit } from '../time/time-limit.ts';
import { googleMeetingUrl, microsoftMeetingUrl } from './meeting-link.ts';

/**
 * For each request by itself, the reading of its body included.
 */
const REQUEST_LIMIT_MS = 20_000;
/**
 * Each calendar costs a request of its own at every reading.
 */
const GOOGLE_CALENDAR_LIMIT = 12;
const GOOGLE_LIST_TTL = HOUR / 2;

/** An account's meeting, with the calendar of the account that it stands in. */
export interface AccountEvent extends CalendarEvent {
  calendarId?: string;
  calendarLabel?: string;
  calendarTint?: string;
}
interface GoogleCalendar {
  id: string;
  label: string;
  /**
   * Empty when Google gave no usable colour; the account's tint is then taken.
   */
  tint: string;
}
interface ReaderOptions {
  fetch?: typeof fetch;
  clock?: () => number;
  env?: NodeJS.ProcessEnv;
}

/** A refusal by its machine-readable reason, never by the service's own words. */
export async function apiError(label: string, response: Response): Promise<Error> {
  // A body that isn't JSON counts as empty, so the error still carries the label and the status.
  const { error } = ((await response.json().catch(() => null)) ?? {}) as { error?: any };
  const details = Array.isArray(error?.details) ? error.details.find((d: any) => d?.reason)?.reason : undefined;
  const code = typeof error?.code === 'string' ? error.code : undefined;
  // The most precise reason wins. A numeric code is passed over, since it would only repeat the
  // status: a Google 403 with the reason "rateLimitExceeded" becomes "google events 403
  // rateLimitExceeded".
  const reason = String(details || error?.errors?.[0]?.reason || code || error?.status || '');
  // Only letters, digits, "_", "." and "-" remain, 60 at most, so a sentence can't slip into the
  // message. Without a reason, the trim takes the space left at the end.
  return new Error(`${label} ${response.status} ${reason.replace(/[^\w.-]/g, '').slice(0, 60)}`.trim());
}

/**
 * A missing or empty title becomes "(busy)", as with a meeting whose details aren't shared.
 */
const titleOf = (value: unknown) => (value ? String(value).trim() : '(busy)');
/**
 * Anything but an array counts as empty, and null entries are dropped, so that the filters below
 * may read fields freely.
 */
const list = (value: unknown): any[] => (Array.isArray(value) ? value.filter(Boolean) : []);

export function createAccountReader({ fetch: get = fetch, clock = Date.now, env = process.env }: ReaderOptions = {}) {
  const google = env.PEVANTO_GOOGLE_API || 'https://www.googleapis.com';
  const microsoft = env.PEVANTO_MICROSOFT_API || 'https://graph.microsoft.com';
  // Lists of calendars by account key, each good until its `until`. They live in memory, as long
  // as this reader does.
  const googleListCache = new Map<string, { calendars: GoogleCalendar[]; until: number }>();

  function ask(
    label: string,
    address: string,
    query: Record<string, string>,
    token: string,
    more: Record<string, string> = {},
  ): Promise<any> {
    // The error's body is read within the limit too. A refusal is thrown, so callers only ever see
    // the JSON of a good answer.
    return withTimeLimit(REQUEST_LIMIT_MS, async (signal) => {
      const response = await get(`${address}?${new URLSearchParams(query)}`, {
        signal,
        headers: { Authorization: `Bearer ${token}`, ...more },
      });
      if (!response.ok) throw await apiError(label, response);
      return response.json();
    });
  }

  async function googleCalendarList(token: string): Promise<GoogleCalendar[]> {
    // The reader role leaves out calendars that show only whether someone is free or busy.
    const query = { maxResults: '250', minAccessRole: 'reader', showDeleted: 'false', showHidden: 'false' };
    const { items } = await ask('google calendar list', `${google}/calendar/v3/users/me/calendarList`, query, token);
    // The calendars that the person has ticked in Google, and the primary one even when unticked.
    const shown = list(items).filter((c) => c.id && !c.hidden && (c.primary || c.selected));
    // The primary one goes first, so that the cut can't drop it: with 14 others ticked, it and the
    // first 11 of them are read. The name that the person gave a calendar comes before its own.
    const calendars = [...shown.filter((c) => c.primary), ...shown.filter((c) => !c.primary)].slice(0, GOOGLE_CALENDAR_LIMIT).map((c) => ({
      id: String(c.id),
      label: c.summaryOverride || c.summary || 'Google Agenda',
      tint: /^#[0-9a-f]{6}$/i.test(c.backgroundColor) ? c.backgroundColor : '',
    }));
    // An empty list still leaves the account its main calendar, by the name "primary" that Google
    // accepts as an id.
    return calendars.length ? calendars : [PRIMARY];
  }
  const PRIMARY: GoogleCalendar = { id: 'primary', label: 'Google Agenda', tint: '' };

  async function googleCalendarEvents(calendar: GoogleCalendar, token: string, timeMin: string, timeMax: string): Promise<AccountEvent[]> {
    // Calendar ids may hold "#" or "@"; unencoded, a "#" would cut the address short.
    const address = `${google}/calendar/v3/calendars/${encodeURIComponent(calendar.id)}/events`;
    // Google sorts by start time only when series are expanded, so `singleEvents` and `orderBy` go
    // together.
    const query = { timeMin, timeMax, singleEvents: 'true', orderBy: 'startTime', maxResults: '250' };
    const { items } = await ask('google events', address, query, token);
    const declined = (event: any) => list(event.attendees).some((a) => a.self && a.responseStatus === 'declined');
    // An all-day event has a date but no `dateTime`, and so falls out here. The occurrences of a
    // series share their iCalUID, so hiding one by its uid covers the others as well.
    return list(items)
      .filter((e) => e.status !== 'cancelled' && e.start?.dateTime && e.eventType !== 'workingLocation' && !declined(e))
      .map((e) => ({
        uid: e.iCalUID || e.id,
        summary: titleOf(e.summary),
        start: Date.parse(e.start.dateTime),
        joinUrl: googleMeetingUrl(e),
        calendarId: calendar.id,
        calendarLabel: calendar.label,
        calendarTint: calendar.tint,
      }));
  }

  async function googleEvents(token: string, timeMin: string, timeMax: string, cacheKey: string): Promise<AccountEvent[]> {
    // Without a key nothing is ever stored, so the list of calendars is asked for each time.
    const cached = googleListCache.get(cacheKey);
    let calendars = cached && cached.until > clock() ? cached.calendars : undefined;
    if (!calendars) {
      try {
        calendars = await googleCalendarList(token);
        if (cacheKey) googleListCache.set(cacheKey, { calendars, until: clock() + GOOGLE_LIST_TTL });
      } catch {
        calendars = [PRIMARY]; // asked for again at the next reading
      }
    }
    // All are asked at once, and one that fails doesn't stop the others.
    const readings = await Promise.allSettled(calendars.map((calendar) => googleCalendarEvents(calendar, token, timeMin, timeMax)));
    const first = readings[0];
    // Only when no calendar could be read does the account fail, with the first one's reason. If
    // one of three fails, the other two give their meetings.
    if (first?.status === 'rejected' && readings.every((r) => r.status === 'rejected')) throw first.reason;
    return readings.flatMap((r) => (r.status === 'fulfilled' ? r.value : []));
  }

  async function microsoftEvents(token: string, startDateTime: string, endDateTime: string): Promise<AccountEvent[]> {
    const query = {
      startDateTime,
      endDateTime,
      $orderby: 'start/dateTime',
      $top: '250',
      $select: 'id,iCalUId,subject,start,isAllDay,isCancelled,isOnlineMeeting,onlineMeeting,onlineMeetingUrl,webLink,location,bodyPreview',
    };
    // This header makes Microsoft write the times in UTC; the "Z" added to each start below relies
    // on it.
    const { value } = await ask('microsoft events', `${microsoft}/v1.0/me/calendarView`, query, token, {
      Prefer: 'outlook.timezone="UTC"',
    });
    return list(value)
      .filter((e) => !e.isCancelled && !e.isAllDay && e.start?.dateTime)
      .map((e) => ({
        uid: e.iCalUId || e.id,
        summary: titleOf(e.subject),
        start: Date.parse(`${e.start.dateTime}Z`), // written in UTC without saying so
        joinUrl: microsoftMeetingUrl(e),
      }));
  }

  /** The key names the account whose list of calendars may be reused. */
  return async function fetchEvents(
    provider: Provider | string,
    accessToken: string,
    daysAhead = 14,
    cacheKey = '',
  ): Promise<AccountEvent[]> {
    // Twelve hours back, so that a meeting that has already begun stays in the list. With 14 days
    // ahead the span is 14 and a half days.
    const timeMin = new Date(clock() - 12 * HOUR).toISOString();
    const timeMax = new Date(clock() + daysAhead * DAY).toISOString();
    if (provider === 'google') return googleEvents(accessToken, timeMin, timeMax, cacheKey);
    // An unknown provider gives an empty list, not an error.
    return provider === 'microsoft' ? microsoftEvents(accessToken, timeMin, timeMax) : [];
  };
}
