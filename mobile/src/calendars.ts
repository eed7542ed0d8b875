/**
 * The person's meetings from their iCal links, for a phone that is often offline: what a link last gave stays for a day, and
 * only one that has failed for half an hour is told of.
 */
import { readFileSync, writeFileSync } from 'node:fs';
import type { CalendarEvent, CalendarFeed, CalendarIssue } from '../../desktop/bridge/records/calendars.ts';
import { fetchEvents } from '../../desktop/calendars/calendar.ts';
import { feedsOf } from '../../desktop/calendars/feeds.ts';
import { createMeetings, merged, ofFeed } from '../../desktop/calendars/meetings.ts';
import { errorText } from '../../desktop/files/error-text.ts';
import type { Context } from '../../desktop/requests/context.ts';
import type { Calendars } from '../../desktop/requests/services.ts';
import { DAY, MINUTE } from '../../desktop/time/durations.ts';
import { createHourlyNews } from '../../desktop/time/hourly-news.ts';
import { tr } from '../../panel/i18n.ts';
import type { NativePart } from './native.ts';

const AGENDA_VALE_MS = DAY;
const AGENDA_AVISA_MS = 30 * MINUTE;

/** What is known of one link. */
interface CalendarSource {
  eventos: CalendarEvent[]; // of the last good reading
  lidoEm: number; // 0: never read well
  falhaDesde: number; // 0: the last reading was good
  falhouEm: number; // the last one that failed: nothing is read while the app is away
}

interface CalendarOptions extends Pick<Context, 'settings' | 'log' | 'clock'> {
  file: string; // keeps the last good readings
  native: Pick<NativePart, 'abrirReuniao'>;
  push(events: CalendarEvent[]): void;
  max(gauge: string, value: number): void;
}

const notHere = async () => ({ ok: false as const, error: tr('indisponível no celular') });
const noAccount = () => Promise.reject(new Error('no accounts on the phone'));

export function createCalendars({ file, settings, log, clock, native, ...o }: CalendarOptions) {
  const sources = new Map(readSources(file));
  const trouble = createHourlyNews(clock);
  let kept = '';
  const active = () => feedsOf(settings.read()).filter((feed) => feed.enabled);
  const failing = () => active().filter(({ id }) => sources.get(id)?.falhaDesde);
  const isFresh = (source?: CalendarSource) => source !== undefined && clock() - source.lidoEm <= AGENDA_VALE_MS;

  /** The link's meetings, else those that it last gave. Neither the link nor its name may reach the log. */
  async function read({ id, url }: CalendarFeed): Promise<CalendarEvent[]> {
    const before = sources.get(id) ?? { eventos: [], lidoEm: 0, falhaDesde: 0, falhouEm: 0 };
    try {
      const eventos = await fetchEvents(url, 14, { now: clock() });
      sources.set(id, { eventos, lidoEm: clock(), falhaDesde: 0, falhouEm: 0 });
      trouble.isOver(id);
    } catch (error) {
      sources.set(id, { ...before, falhaDesde: before.falhaDesde || clock(), falhouEm: clock() });
      const erro = errorText(error, 500)
        .replace(/\S*:\/\/\S*/g, '(link)')
        .slice(0, 120);
      if (trouble.isNews(id, erro)) log('ical FALHOU', { cal: id, erro });
    }
    return sources.get(id)!.eventos;
  }

  const meetings = createMeetings({
    settings,
    log,
    clock,
    sources: { listAccounts: () => [], accessToken: noAccount, connect: noAccount, remove: () => false },
    readAccount: noAccount,
    readFeed: (_url, _days, _reading, feed) => read(feed),
    async openExternal(url) {
      const opened = await native.abrirReuniao({ url });
      if (!opened?.ok) throw new Error(opened?.error);
    },
    push: () => o.push(events()),
    onHealthChanged() {},
    first: merged(active().flatMap((feed) => ofFeed(feed, sources.get(feed.id)?.eventos ?? []))),
  });
  const events = () => meetings.events().filter(({ calId = '' }) => isFresh(sources.get(calId)));

  /** For a start without internet. A link that was taken out is forgotten. */
  function keep() {
    const good = active().flatMap(({ id }) => {
      const { eventos = [], lidoEm = 0 } = sources.get(id) ?? {};
      return lidoEm ? [[id, { eventos, lidoEm }]] : [];
    });
    const text = JSON.stringify({ fontes: Object.fromEntries(good) });
    if (text === kept) return;
    kept = text;
    writeFileSync(file, text);
    log('calendario lido', { feeds: active().length, eventos: events().length });
  }

  async function refreshAndTell(force: boolean): Promise<number> {
    await meetings.refreshAndTell(force);
    keep();
    o.max('calendar_failing_max', failing().length);
    return events().length;
  }

  return {
    events,
    readCalendars: meetings.readCalendars,
    refreshAndTell,
    unreadLinks: () => failing().length,
    accounts: () => [],
    canConnect: () => false,
    issues: (): CalendarIssue[] =>
      failing()
        .filter(({ id }) => sources.get(id)!.falhouEm - sources.get(id)!.falhaDesde >= AGENDA_AVISA_MS)
        .map(({ id, label }) => {
          const text = tr('Não consegui ler o link “{a}”. Confira o link e a internet.', { a: label });
          return { id, label, provider: 'ical', fix: '', text };
        }),
    requests: {
      ...meetings.requests,
      'refresh-calendar': () => refreshAndTell(false),
      'open-meeting': async (link) =>
        /^https:/i.test(String(link ?? '').trim())
          ? meetings.requests['open-meeting'](link)
          : { ok: false, error: tr('link de reunião indisponível') },
      'oauth-connect': notHere,
      'oauth-remove': notHere,
    },
  } satisfies Calendars;
}

/** One that is too old is checked for where it is shown. */
function readSources(file: string): [string, CalendarSource][] {
  try {
    const { fontes }: { fontes: Record<string, CalendarSource> } = JSON.parse(readFileSync(file, 'utf8'));
    return Object.entries(fontes).flatMap(([id, { eventos, lidoEm }]) =>
      Array.isArray(eventos) ? [[id, { eventos, lidoEm: Number(lidoEm) || 0, falhaDesde: 0, falhouEm: 0 }]] : [],
    );
  } catch {
    return [];
  }
}
