/**
 * The person's meetings from their iCal links, for a phone that is often offline: what a link last gave stays for a day, and
 * only one that has failed for half an hour is told of.
 */
import { readFileSync, writeFileSync } from 'node:fs';
import type { CalendarEvent, CalendarFeed, CalendarIssue } from '../../desktop/bridge/records/calendars.ts';
import { feedsOf } from '../../desktop/calendars/feeds.ts';
import { createLastReadings, type LastReading } from '../../desktop/calendars/last-readings.ts';
import { createMeetings } from '../../desktop/calendars/meetings.ts';
import type { Context } from '../../desktop/requests/context.ts';
import type { Calendars } from '../../desktop/requests/services.ts';
import { MINUTE } from '../../desktop/time/durations.ts';
import { tr } from '../../panel/i18n.ts';
import type { NativePart } from './native.ts';

/**
 * Builds the phone's calendar service by running the shared meetings code over iCal links alone;
 * whatever would need an account refuses or answers empty. The readings in `last` are the shared
 * state: they start from the file, the meetings code is handed them, and failures are judged from
 * them. A refresh runs the shared one first, then saves the good readings, then reports how many
 * links are failing.
 */
const AGENDA_AVISA_MS = 30 * MINUTE;

interface CalendarOptions extends Pick<Context, 'settings' | 'log' | 'clock'> {
  file: string; // keeps the last good readings
  native: Pick<NativePart, 'abrirReuniao'>;
  push(events: CalendarEvent[]): void;
  max(gauge: string, value: number): void;
}

const notHere = async () => ({ ok: false as const, error: tr('indisponível no celular') });
const noAccount = () => Promise.reject(new Error('no accounts on the phone'));

export function createCalendars({ file, settings, log, clock, native, ...o }: CalendarOptions) {
  const active = () => feedsOf(settings.read()).filter((feed) => feed.enabled);
  // Only links enabled at start are seeded. The file goes by feed id while `last` goes by url, and
  // readKept translates between the two.
  const last = createLastReadings(clock, readKept(file, active()));
  // A falhaDesde of 0 means the link isn't failing.
  const failing = () => active().filter(({ url }) => last.of(url).falhaDesde);
  // The text last written; empty at start, so the first keep always writes.
  let kept = '';

  const meetings = createMeetings({
    settings,
    log,
    clock,
    last,
    nameInLog: ({ id }) => id, // what the person wrote stays out of it
    sources: { listAccounts: () => [], accessToken: noAccount, connect: noAccount, remove: () => false },
    readAccount: noAccount,
    // Any answer but an ok one becomes a throw, which is how the shared code learns that the
    // meeting didn't open.
    async openExternal(url) {
      const opened = await native.abrirReuniao({ url });
      if (!opened?.ok) throw new Error(opened?.error);
    },
    push: o.push,
    onHealthChanged() {},
  });

  /** For a start without internet. A link that was taken out is forgotten. */
  function keep() {
    const good = active().flatMap(({ id, url }) => {
      const { eventos, lidoEm } = last.of(url);
      return lidoEm ? [[id, { eventos, lidoEm }]] : [];
    });
    const text = JSON.stringify({ fontes: Object.fromEntries(good) });
    if (text === kept) return;
    kept = text;
    writeFileSync(file, text);
    log('calendario lido', { feeds: active().length, eventos: meetings.events().length });
  }

  async function refreshAndTell(force: boolean): Promise<number> {
    const count = await meetings.refreshAndTell(force);
    keep();
    o.max('calendar_failing_max', failing().length);
    return count;
  }

  return {
    events: meetings.events,
    readCalendars: meetings.readCalendars,
    refreshAndTell,
    unreadLinks: () => failing().length,
    accounts: () => [],
    canConnect: () => false,
    // The span runs from the first failure to the latest one, not to now: failing since 10:00 and
    // last tried at 10:29 stays quiet, and a try that fails at 10:30 is told.
    issues: (): CalendarIssue[] =>
      failing()
        .filter(({ url }) => last.of(url).falhouEm - last.of(url).falhaDesde >= AGENDA_AVISA_MS)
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

/**
 * A missing or broken file gives no readings instead of stopping the start. Failure times begin at
 * 0, so the half hour counts anew in each run.
 */
function readKept(file: string, feeds: CalendarFeed[]): [link: string, LastReading][] {
  try {
    const { fontes }: { fontes: Record<string, LastReading> } = JSON.parse(readFileSync(file, 'utf8'));
    return feeds.flatMap(({ id, url }) => {
      const { eventos, lidoEm } = fontes[id] ?? {};
      return Array.isArray(eventos) ? [[url, { eventos, lidoEm: Number(lidoEm) || 0, falhaDesde: 0, falhouEm: 0 }]] : [];
    });
  } catch {
    return [];
  }
}
