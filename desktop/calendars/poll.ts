/** Every five minutes: the list read again, and one alert for each meeting that is about to begin. */
import { tr } from '../../panel/i18n.ts';
import type { Log } from '../app/app.ts';
import { errorText } from '../files/error-text.ts';
import { DAY, MINUTE } from '../time/durations.ts';
import { createHourlyNews } from '../time/hourly-news.ts';
import type { Meetings } from './meetings.ts';

interface PollOptions {
  meetings: Meetings;
  enabledAccounts: () => number;
  push: (events: ReturnType<Meetings['events']>) => void;
  showPet: () => void;
  notify: (title: string, text: string) => void;
  max: (gauge: string, value: number) => void;
  log: Log;
  clock?: () => number;
}

export function createCalendarPoll({ meetings, log, clock = Date.now, ...o }: PollOptions) {
  const alerted = new Set<number>(); // starts, so that a meeting is told once
  const readings = createHourlyNews(clock); // also proof that the calendar is alive

  function alert() {
    const hidden = new Set(meetings.readHidden().map((h) => String(h.uid)));
    for (const start of alerted) if (clock() - start > DAY) alerted.delete(start);
    for (const { uid, start, summary } of meetings.events()) {
      const minutes = (start - clock()) / MINUTE;
      if (hidden.has(String(uid)) || minutes <= 0 || minutes > 15 || alerted.has(start)) continue;
      alerted.add(start);
      o.showPet();
      try {
        o.notify(tr('Reunião em {n} min', { n: Math.max(1, Math.round(minutes)) }), summary);
      } catch {} // the pet is there
    }
  }

  async function checkCalendar(force = false): Promise<void> {
    const feeds = meetings.readCalendars().filter((f) => f.enabled).length;
    const accounts = o.enabledAccounts();
    if (!feeds && !accounts) return;
    try {
      await meetings.refreshCalendars(force);
    } catch (error) {
      log('checkCalendar FALHOU', errorText(error));
      return;
    }
    o.max('calendar_failing_max', meetings.issues().length);
    const counts = { contas: accounts, feeds, eventos: meetings.events().length };
    if (readings.isNews('', JSON.stringify(counts))) log('calendario lido', counts);
    o.push(meetings.events());
    alert();
  }

  /** Whether the person is in a free gap; a meeting's end is not known, so each is taken to last 45 minutes. */
  const isReceptiveNow = () =>
    !meetings.events().some(({ start }) => {
      const minutes = (start - clock()) / MINUTE;
      return minutes > -45 && minutes < 15;
    });

  return { checkCalendar, isReceptiveNow };
}
