/** The one merged list of the person's meetings, and what they asked of it. */
import { tr } from '../../panel/i18n.ts';
import type { Log, SettingsFile } from '../app/app.ts';
import type { Handlers, Requests } from '../bridge/contract.ts';
import type { CalendarEvent, CalendarFeed, CalendarIssue, HiddenMeeting, Provider } from '../bridge/records/calendars.ts';
import { errorText, messageOf } from '../files/error-text.ts';
import { MINUTE } from '../time/durations.ts';
import { createHourlyNews } from '../time/hourly-news.ts';
import { fetchEvents as readFeed } from './calendar.ts';
import { feedsOf, hiddenOf, hiddenToStore } from './feeds.ts';
import { calendarIssueFrom } from './issue.ts';
import { createLastReadings, type LastReadings } from './last-readings.ts';
import { cleanHttpUrl } from './meeting-link.ts';
import type { AccountEvent } from './oauth-calendar.ts';
import type { Sources } from './sources.ts';

interface MeetingsOptions {
  settings: SettingsFile;
  sources: Pick<Sources, 'listAccounts' | 'accessToken' | 'connect' | 'remove'>;
  readAccount: (provider: Provider, token: string, daysAhead: number, cacheKey: string) => Promise<AccountEvent[]>;
  openExternal: (address: string) => Promise<void>;
  push: (events: CalendarEvent[]) => void; // to the page
  onHealthChanged: () => void;
  log: Log;
  shot?: CalendarEvent[]; // a scripted run reads no calendars and has these
  last?: LastReadings; // from before this start
  nameInLog?: (feed: CalendarFeed) => string;
  readFeed?: typeof readFeed;
  clock?: () => number;
}

/** A calendar that the person sees: the name of its last reading, and how its meetings are marked. */
interface Shown {
  /**
   * The key into the last readings: the link's address for a feed, the account's id for an
   * account. It has to be the very key given to `last.read`, or the calendar shows nothing.
   */
  calendar: string;
  mark(event: AccountEvent): CalendarEvent;
}
/** An account that couldn't be read; what to do about it is said in the language of the moment. */
type Failure = Pick<CalendarIssue, 'id' | 'label' | 'provider'> & { error: unknown };

export function createMeetings({ settings, sources, log, clock = Date.now, ...o }: MeetingsOptions) {
  const { last = createLastReadings(clock), nameInLog = ({ label, id }) => label || id } = o;
  const readCalendars = () => feedsOf(settings.read());
  const readHidden = () => hiddenOf(settings.read());
  const feeds = () => readCalendars().filter((feed) => feed.enabled);

  // Before the first reading only the links stand here, so what was kept of them from an earlier
  // start shows at once. The accounts join when `readAll` replaces the list.
  let shown = feeds().map(ofFeed);
  let failures: Failure[] = [];
  let unreadLinks = 0;
  let calendarFetchedAt = 0;
  // The reading under way, shared by those who ask meanwhile; undefined between readings.
  let reading: Promise<CalendarEvent[]> | undefined;
  const trouble = createHourlyNews(clock);
  // Worked out anew at each call, since `last.events` gives nothing once a calendar's good reading
  // is over a day old. Links come before accounts in `shown`, so a meeting in both keeps the
  // link's marks.
  const events = () => o.shot ?? merged(shown.flatMap(({ calendar, mark }) => last.events(calendar).map(mark)));

  async function fetchAllCalendars(): Promise<{ read: Shown[]; failed: Failure[]; unread: number }> {
    const read: Shown[] = [];
    let unread = 0;
    for (const feed of feeds()) {
      // Entered before it is read, so that a failing calendar still shows what its last good
      // reading gave. The accounts below do the same.
      read.push(ofFeed(feed));
      try {
        await last.read(feed.url, () => (o.readFeed ?? readFeed)(feed.url, 14, { now: clock() }));
        trouble.isOver(feed.id);
      } catch (error) {
        unread++;
        const erro = errorText(error, 500)
          .replace(/\S*:\/\/\S*/g, '(link)')
          .slice(0, 160);
        if (trouble.isNews(feed.id, erro)) log('ical FALHOU', { cal: nameInLog(feed), erro });
      }
    }
    const failed: Failure[] = [];
    // A disabled account is not entered at all, so its meetings leave the list with this reading.
    for (const account of sources.listAccounts().filter((a) => a.enabled)) {
      const { id, provider, tint } = account;
      const label = account.label || account.email || 'conta';
      // For the log: an account without a label goes by its id here, not by the e-mail that the
      // page may show.
      const told = { conta: account.label || id, provider };
      read.push({
        calendar: id,
        // Account "a1" with calendar "work" gives the calId "a1:work"; a meeting without a
        // calendar, as Microsoft's are, gets plain "a1". An empty calendar tint or label falls
        // back to the account's too.
        mark: (event) => ({
          ...event,
          calId: event.calendarId ? `${id}:${event.calendarId}` : id,
          tint: event.calendarTint || tint,
          calLabel: event.calendarLabel || label,
        }),
      });
      try {
        // The token is asked for inside the reading, so a refused token counts as a failed reading
        // and the earlier meetings stay. The id also names the cached list of Google calendars.
        await last.read(id, async () => o.readAccount(provider, await sources.accessToken(id), 14, id));
        if (trouble.isOver(id)) log('calendario voltou', told);
      } catch (error) {
        failed.push({ id, label, provider, error });
        const erro = errorText(error);
        if (trouble.isNews(id, erro)) log('calendario FALHOU', { ...told, erro });
      }
    }
    return { read, failed, unread };
  }

  // One calendar's failure is already caught in `fetchAllCalendars`, so the others still reach the
  // list.
  async function readAll(): Promise<CalendarEvent[]> {
    const { read, failed, unread } = await fetchAllCalendars();
    const changed = failed.length !== failures.length;
    // Replaced together with no wait in between, so nobody sees the new calendars beside the old
    // failures. `onHealthChanged` comes after, and finds the new state.
    shown = read;
    failures = failed;
    unreadLinks = unread;
    calendarFetchedAt = clock();
    if (changed) o.onHealthChanged();
    return events();
  }

  // Without force, a list under a minute old is answered as it is: read at 10:00:00, it serves
  // until 10:00:59 and is read anew from 10:01:00. The age counts from the end of the reading, and
  // the zero at the start makes the first call read.
  async function refreshCalendars(force = false): Promise<CalendarEvent[]> {
    if (!force && clock() - calendarFetchedAt < MINUTE) return events();
    if (reading) {
      if (!force) return reading;
      await reading; // it may have begun with the old list of links
      // `reading` is already undefined here, unless another caller has begun a new one in the
      // meantime; then that one is waited for as well.
      return refreshCalendars(true);
    }
    reading = readAll().finally(() => {
      reading = undefined;
    });
    return reading;
  }

  /** Reads anew where it may, tells the page in any case. */
  async function refreshAndTell(force: boolean): Promise<number> {
    // A failed refresh is swallowed, so the page still gets the list that is known. A scripted run
    // reads nothing and pushes its own meetings.
    if (!o.shot) await refreshCalendars(force).catch(() => {});
    o.push(events());
    return events().length;
  }

  /** Answers the list as it is stored, also when the change could not be saved. */
  function writeHidden(list: HiddenMeeting[]): HiddenMeeting[] {
    try {
      // The stored settings are read again and spread, so that only the hidden meetings change.
      settings.write({ ...settings.read(), hidden_meetings: hiddenToStore(list) });
    } catch (error) {
      log('ajustes nao gravados', { erro: errorText(error, 80) });
    }
    return readHidden();
  }

  const requests = {
    'refresh-calendar': () => refreshAndTell(false),
    'hide-meeting': (uid: string, summary?: string) => {
      // An empty uid or one already hidden writes nothing, so hiding "a" twice leaves one entry.
      // Uids are compared as text, so 7 and "7" are the same.
      const hidden = readHidden();
      const known = !uid || hidden.some((h) => String(h.uid) === String(uid));
      return known ? hidden : writeHidden([...hidden, { uid, summary: summary ?? '' }]);
    },
    'unhide-meeting': (uid: string) => writeHidden(readHidden().filter((h) => String(h.uid) !== String(uid))),
    async 'open-meeting'(link) {
      // Both sides go through `cleanHttpUrl`, so a stray full stop at the end makes no difference.
      // A link that no meeting in the present list has is refused, whatever the page sends.
      const clean = cleanHttpUrl(link);
      if (!clean || !events().some((event) => cleanHttpUrl(event.joinUrl) === clean))
        return { ok: false, error: tr('link de reunião indisponível') };
      try {
        await o.openExternal(clean);
        log('meeting link opened', { host: new URL(clean).host });
        return { ok: true };
      } catch (error) {
        // The error may quote the link, which can let its reader into the meeting; on success,
        // too, only the host is logged.
        log('meeting link open error', errorText(error, 500).replaceAll(clean, '(link)'));
        return { ok: false, error: tr('não consegui abrir o link da reunião') };
      }
    },
    async 'oauth-connect'(provider: Provider) {
      try {
        const account = await sources.connect(provider);
        // Forced, because a list less than a minute old would be answered without the new account.
        await refreshAndTell(true);
        return { ok: true, account, accounts: sources.listAccounts() };
      } catch (error) {
        return { ok: false, error: messageOf(error) };
      }
    },
    async 'oauth-remove'(id: string) {
      if (!sources.remove(id)) return { ok: false, error: tr('não consegui salvar a remoção da conta') };
      await refreshAndTell(true);
      return { ok: true, accounts: sources.listAccounts() };
    },
  } satisfies Partial<Handlers<Requests>>;

  return {
    readCalendars,
    readHidden,
    refreshCalendars,
    refreshAndTell,
    events,
    // The raw error is taken out of the answer and goes only to `calendarIssueFrom`.
    issues: (): CalendarIssue[] => failures.map(({ error, ...account }) => ({ ...account, ...calendarIssueFrom(error, account.provider) })),
    /** Links that the last reading got nothing from. */
    unreadLinks: () => unreadLinks,
    requests,
  };
}
export type Meetings = ReturnType<typeof createMeetings>;

/**
 * Stored by address but marked with the feed's id, which is what the page gets as calId.
 */
const ofFeed = ({ id, url, tint, label }: CalendarFeed): Shown => ({
  calendar: url,
  mark: (event) => ({ ...event, calId: id, tint, calLabel: label }),
});

/** One meeting that stands in two calendars is shown once, as the first has it. */
function merged(events: CalendarEvent[]): CalendarEvent[] {
  const found = new Map<string, CalendarEvent>();
  for (const event of events) {
    // The uid plays no part: "Daily" at 10:00 in two calendars is one meeting, while another title
    // at 10:00 stays a second one.
    const key = `${event.start}|${event.summary}`;
    if (!found.has(key)) found.set(key, event);
  }
  // The meetings arrive calendar by calendar, so they must be put in order of time. Those with the
  // same start keep the order of their calendars.
  return [...found.values()].sort((a, b) => a.start - b.start);
}
