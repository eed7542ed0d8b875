/** What the clocks of a time zone show. A wall clock's time is kept as if it were UTC. */
import { tryTo } from '../files/try-to.ts';
import { HOUR, MINUTE } from '../time/durations.ts';

/** A name such as "America/Sao_Paulo", "-03:00", or what its clocks show at an instant. */
export type Zone = string | ((at: number) => number);

const formats = new Map<string, Intl.DateTimeFormat | undefined>();

/** Undefined for a zone that nobody knows. */
function formatOf(timeZone: string): Intl.DateTimeFormat | undefined {
  const n = 'numeric';
  const shown = { hourCycle: 'h23', year: n, month: n, day: n, hour: n, minute: n, second: n } as const;
  if (!formats.has(timeZone))
    formats.set(
      timeZone,
      tryTo(() => new Intl.DateTimeFormat('en-US', { timeZone, ...shown })),
    );
  return formats.get(timeZone);
}

export const isZoneName = (name: string) => formatOf(name) !== undefined;

/** Without a zone that somebody knows, that of this computer. */
export function wallClock(at: number, zone: Zone = ''): number {
  if (typeof zone === 'function') return zone(at);
  const [, sign, hours, minutes] = /^([+-])(\d\d):?(\d\d)$/.exec(zone) ?? [];
  if (sign) return at + (Number(hours) * HOUR + Number(minutes) * MINUTE) * (sign === '-' ? -1 : 1);
  const format = zone && formatOf(zone);
  if (!format) return at - new Date(at).getTimezoneOffset() * MINUTE;
  const shown = Object.fromEntries(format.formatToParts(at).map(({ type, value }) => [type, Number(value)]));
  return Date.UTC(shown.year!, shown.month! - 1, shown.day, shown.hour, shown.minute, shown.second);
}

/** When those clocks show this; an hour that is left out in spring is the one after it. */
export function instantOf(wall: number, zone?: Zone): number {
  const ahead = (at: number) => wallClock(at, zone) - at;
  const guess = wall - ahead(wall);
  const at = wall - ahead(guess);
  return at === guess || ahead(at) === wall - at ? at : Math.max(at, guess);
}
