/** The person's iCal links and the meeting series they hid, as the settings keep them. */
import { tr } from '../../panel/i18n.ts';
import type { CalendarFeed, HiddenMeeting } from '../bridge/records/calendars.ts';
import type { Settings } from '../files/settings-file.ts';

export const CAL_TINTS = ['#9a78c8', '#4fb0a6', '#e8b24e', '#dd7a52', '#6f93d8', '#d65f7a'];

const filledUrl = (entry: any) => typeof entry?.url === 'string' && entry.url.trim() !== '';
/**
 * A tint of the entry's own wins. Otherwise the position picks one and wraps round: with six
 * tints, the seventh link (i = 6) gets the first again.
 */
const tintOf = (entry: any, i: number) => entry.tint || CAL_TINTS[i % CAL_TINTS.length]!;

export function feedsOf(settings: Settings): CalendarFeed[] {
  const stored = Array.isArray(settings.calendars) ? settings.calendars : [];
  // a single link from before there was a list
  const entries = !stored.length && settings.ics_url ? [{ id: 'cal0', url: settings.ics_url, label: tr('Meu calendário') }] : stored;
  // Filtering comes first, so `i` counts only links with an address: with a blank entry between
  // two links, the second is still number 2. `feedsToStore` leaves an empty label empty, so its
  // numbered name is made here at each reading. A missing `enabled` counts as on.
  return entries.filter(filledUrl).map((entry: any, i: number) => ({
    id: entry.id || `cal${i}`,
    url: entry.url.trim(),
    label: String(entry.label ?? '').trim() || tr('Calendário {n}', { n: i + 1 }),
    tint: tintOf(entry, i),
    enabled: entry.enabled !== false,
  }));
}

/** The links as the settings will keep them. */
export const feedsToStore = (calendars: Partial<CalendarFeed>[], now = Date.now()): CalendarFeed[] =>
  calendars.filter(filledUrl).map((entry, i) => ({
    id: entry.id || `cal${now.toString(36)}${i}`,
    url: entry.url!.trim(),
    label: String(entry.label ?? '').trim(),
    tint: tintOf(entry, i),
    enabled: entry.enabled !== false,
  }));

/**
 * A bare string is taken as a uid with an empty summary; null entries and those without a uid drop
 * out.
 */
export const hiddenOf = (settings: Settings): HiddenMeeting[] =>
  (Array.isArray(settings.hidden_meetings) ? settings.hidden_meetings : [])
    .map((entry: any) => (typeof entry === 'string' ? { uid: entry, summary: '' } : entry))
    .filter((entry: any) => entry?.uid);

export function hiddenToStore(list: HiddenMeeting[]): HiddenMeeting[] {
  const byUid = new Map<string, HiddenMeeting>();
  // The first entry of a uid wins and keeps its place. Uids are compared as text, so 7 and "7" are
  // one series.
  for (const { uid, summary } of list)
    if (uid && !byUid.has(String(uid))) byUid.set(String(uid), { uid: String(uid), summary: summary ?? '' });
  return [...byUid.values()];
}
