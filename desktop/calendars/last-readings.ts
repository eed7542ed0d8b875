/** What each calendar last gave. It stands for a day: one that can't be read just now takes no meeting and no alert away. */
import type { CalendarEvent } from '../bridge/records/calendars.ts';
import { DAY } from '../time/durations.ts';

export interface LastReading {
  eventos: CalendarEvent[]; // of the last good reading
  lidoEm: number; // 0: never read well
  falhaDesde: number; // 0: the last reading was good
  falhouEm: number; // the last one that failed: nothing is read while the phone or the computer is away
}
const NONE: LastReading = { eventos: [], lidoEm: 0, falhaDesde: 0, falhouEm: 0 };

/** A calendar goes by its link, so that a changed link shows nothing of the old one, or by its account's id. */
export function createLastReadings(clock: () => number, kept: [calendar: string, LastReading][] = []) {
  const known = new Map(kept);
  const of = (calendar: string) => known.get(calendar) ?? NONE;
  return {
    of,
    events: (calendar: string) => (clock() - of(calendar).lidoEm > DAY ? [] : of(calendar).eventos),
    /** Fails as the reading does. */
    async read(calendar: string, reading: () => Promise<CalendarEvent[]>): Promise<void> {
      try {
        known.set(calendar, { ...NONE, eventos: await reading(), lidoEm: clock() });
      } catch (error) {
        const before = of(calendar);
        known.set(calendar, { ...before, falhaDesde: before.falhaDesde || clock(), falhouEm: clock() });
        throw error;
      }
    },
  };
}
export type LastReadings = ReturnType<typeof createLastReadings>;
