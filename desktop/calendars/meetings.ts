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
  shot?: boolean; // a scripted run reads no calendars
  first?: CalendarEvent[]; // held until the first reading
  readFeed?: (...reading: [...Parameters<typeof readFeed>, CalendarFeed]) => Promise<CalendarEvent[]>;
  clock?: () => number;
}

/** An account that couldn't be read; what to do about it is said in the language of the moment. */
type Failure = Pick<CalendarIssue, 'id' | 'label' | 'provider'> & { error: unknown };

export function createMeetings({ settings, sources, log, clock = Date.now, ...o }: MeetingsOptions) {
  let calEvents = o.first ?? [];
  let failures: Failure[] = [];
  let unreadLinks = 0;
  let calendarFetchedAt = 0;
  let reading: Promise<CalendarEvent[]> | undefined;
  const trouble = createHourlyNews(clock);

  const readCalendars = () => feedsOf(settings.read());
  const readHidden = () => hiddenOf(settings.read());

  async function fetchAllCalendars(): Promise<{ events: CalendarEvent[]; failed: Failure[]; unread: number }> {
    const found: CalendarEvent[] = [];
    let unread = 0;
    for (const feed of readCalendars().filter((f) => f.enabled)) {
      try {
        const events = await (o.readFeed ?? readFeed)(feed.url, 14, { now: clock() }, feed);
        found.push(...ofFeed(feed, events));
        trouble.isOver(feed.id);
      } catch (error) {
        unread++;
        const erro = errorText(error, 500)
          .replace(/\S*:\/\/\S*/g, '(link)')
          .slice(0, 160);
        if (trouble.isNews(feed.id, erro)) log('ical FALHOU', { cal: feed.label || feed.id, erro });
      }
    }
    const failed: Failure[] = [];
    for (const account of sources.listAccounts().filter((a) => a.enabled)) {
      const { id, provider, tint } = account;
      const label = account.label || account.email || 'conta';
      const told = { conta: account.label || id, provider };
      try {
        const events = await o.readAccount(provider, await sources.accessToken(id), 14, id);
        for (const event of events)
          found.push({
            ...event,
            calId: event.calendarId ? `${id}:${event.calendarId}` : id,
            tint: event.calendarTint || tint,
            calLabel: event.calendarLabel || label,
          });
        if (trouble.isOver(id)) log('calendario voltou', told);
      } catch (error) {
        failed.push({ id, label, provider, error });
        const erro = errorText(error);
        if (trouble.isNews(id, erro)) log('calendario FALHOU', { ...told, erro });
      }
    }
    return { events: merged(found), failed, unread };
  }

  async function readAll(): Promise<CalendarEvent[]> {
    const { events, failed, unread } = await fetchAllCalendars();
    const changed = failed.length !== failures.length;
    calEvents = events;
    failures = failed;
    unreadLinks = unread;
    calendarFetchedAt = clock();
    if (changed) o.onHealthChanged();
    return events;
  }

  async function refreshCalendars(force = false): Promise<CalendarEvent[]> {
    if (!force && clock() - calendarFetchedAt < MINUTE) return calEvents;
    if (reading) {
      if (!force) return reading;
      await reading; // it may have begun with the old list of links
      return refreshCalendars(true);
    }
    reading = readAll().finally(() => {
      reading = undefined;
    });
    return reading;
  }

  /** Reads anew where it may, tells the page in any case. */
  async function refreshAndTell(force: boolean): Promise<number> {
    if (!o.shot) await refreshCalendars(force).catch(() => {});
    o.push(calEvents);
    return calEvents.length;
  }

  /** Answers the list as it is stored, also when the change could not be saved. */
  function writeHidden(list: HiddenMeeting[]): HiddenMeeting[] {
    try {
      settings.write({ ...settings.read(), hidden_meetings: hiddenToStore(list) });
    } catch (error) {
      log('ajustes nao gravados', { erro: errorText(error, 80) });
    }
    return readHidden();
  }

  const requests = {
    'refresh-calendar': () => refreshAndTell(false),
    'hide-meeting': (uid: string, summary?: string) => {
      const hidden = readHidden();
      const known = !uid || hidden.some((h) => String(h.uid) === String(uid));
      return known ? hidden : writeHidden([...hidden, { uid, summary: summary ?? '' }]);
    },
    'unhide-meeting': (uid: string) => writeHidden(readHidden().filter((h) => String(h.uid) !== String(uid))),
    async 'open-meeting'(link) {
      const clean = cleanHttpUrl(link);
      if (!clean || !calEvents.some((event) => cleanHttpUrl(event.joinUrl) === clean))
        return { ok: false, error: tr('link de reunião indisponível') };
      try {
        await o.openExternal(clean);
        log('meeting link opened', { host: new URL(clean).host });
        return { ok: true };
      } catch (error) {
        log('meeting link open error', errorText(error, 500).replaceAll(clean, '(link)'));
        return { ok: false, error: tr('não consegui abrir o link da reunião') };
      }
    },
    async 'oauth-connect'(provider: Provider) {
      try {
        const account = await sources.connect(provider);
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
    events: () => calEvents,
    issues: (): CalendarIssue[] => failures.map(({ error, ...account }) => ({ ...account, ...calendarIssueFrom(error, account.provider) })),
    /** Links that the last reading got nothing from. */
    unreadLinks: () => unreadLinks,
    requests,
  };
}
export type Meetings = ReturnType<typeof createMeetings>;

export const ofFeed = ({ id, tint, label }: CalendarFeed, events: CalendarEvent[]): CalendarEvent[] =>
  events.map((event) => ({ ...event, calId: id, tint, calLabel: label }));

/** One meeting that stands in two calendars is shown once, as the first has it. */
export function merged(events: CalendarEvent[]): CalendarEvent[] {
  const found = new Map<string, CalendarEvent>();
  for (const event of events) {
    const key = `${event.start}|${event.summary}`;
    if (!found.has(key)) found.set(key, event);
  }
  return [...found.values()].sort((a, b) => a.start - b.start);
}
