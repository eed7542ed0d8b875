/** How the earlier draft reads and shows deadlines. */
import type { Band } from './pets.ts';

const SECOND = 1000;
const MINUTE = 60 * SECOND;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

/**
 * Must stay in ascending order, since urgencyBand takes the first limit that fits.
 */
const LIMITS: readonly (readonly [atMost: number, band: Band])[] = [
  [5 * MINUTE, 'imminent'],
  [30 * MINUTE, 'charged'],
  [2 * HOUR, 'stirring'],
  [8 * HOUR, 'settled'],
];
/**
 * Limits are inclusive: exactly 30 minutes is 'charged'. Overdue times are negative and so fall
 * under the first limit, 'imminent'; beyond 8 hours it is 'calm'.
 */
export const urgencyBand = (left: number | null): Band =>
  left === null ? 'calm' : (LIMITS.find(([atMost]) => left <= atMost)?.[1] ?? 'calm');

/**
 * Shows the two largest units and drops the rest: 27 hours 10 minutes reads "1d 3h", and 90
 * seconds past the deadline reads "1m 30s over".
 */
export function fmtLeft(left: number | null): string {
  if (left === null) return '—';
  const size = Math.abs(left);
  const [d, h, m, s] = [size / DAY, (size % DAY) / HOUR, (size % HOUR) / MINUTE, (size % MINUTE) / SECOND].map(Math.floor) as [
    number,
    number,
    number,
    number,
  ];
  const text = d ? `${d}d ${h}h` : h ? `${h}h ${twoDigits(m)}m` : m ? `${m}m ${twoDigits(s)}s` : `${s}s`;
  return left < 0 ? `${text} over` : text;
}

/** "+1d3h" or "25m" from now on; nothing typed is no deadline, and what can't be read is two hours. */
export function parseDue(text: string, base = Date.now()): number | null {
  if (!text) return null;
  const parts = /^\+?(?:\s*(\d+)d)?(?:\s*(\d+)h)?(?:\s*(\d+)m)?$/i.exec(text.trim())?.slice(1);
  // A lone "+" matches the pattern but fills no group, so it also gets the two hours.
  if (!parts?.some(Boolean)) return base + 2 * HOUR;
  const [days = 0, hours = 0, minutes = 0] = parts.map((part) => Number(part ?? 0));
  return base + days * DAY + hours * HOUR + minutes * MINUTE;
}

export const twoDigits = (value: number) => String(value).padStart(2, '0');
