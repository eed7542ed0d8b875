/** POST /api/signals: one closed day of anonymous counts. Nothing but known names with numbers or yes/no is stored. */
import { COUNTED_NAMES, names } from '../lib/counts.ts';
import { type Database, databaseSettings, insertRow, networkReason, refusalOf, type Stored } from '../lib/database.ts';
import { type Fields, isRecord, postEndpoint, textOf } from '../lib/http.ts';
import { createRateLimiter } from '../lib/rate-limit.ts';

const limiter = createRateLimiter({ maxRequests: 30 });

/** All that the program counts, and what it adds to a day when it sends it. */
export const COUNTERS = [
  ...COUNTED_NAMES,
  ...names(`
    tasks_today tasks_done tasks_pending tasks_parked tasks_carried max_roll_days commitments_total commitments_from_radar
    commitments_open days_since_dump inbox_open calendars_count accounts_count`),
];
export const FLAGS = names(`
  radar_on calendar_on share_on day_closed focus_on lang_en a11y_on bubble_on widget_on voice_ready model_local
`);

/**
 * The keys are the column names of the signals table, since insertRow serialises the object as it
 * stands. The site endpoint fills the same row, with null for the anonymous id and the version.
 */
export interface CounterRow {
  anon_id: string | null;
  app_version: string | null;
  platform: string | null;
  day: string | null;
  counters: Record<string, number | boolean>;
}

/**
 * null counts as 0; undefined, arrays and objects become NaN, which fails both comparisons in
 * knownCounts. Without the object test, Number([5]) would pass as 5. Text and booleans are
 * converted: "12" gives 12 and true gives 1.
 */
const amount = (value: unknown) => (value === undefined || typeof value === 'object' ? (value === null ? 0 : Number.NaN) : Number(value));

/** What is known stays: numbers up to each name's highest value, and yes/no. */
export function knownCounts(raw: unknown, highest: Iterable<readonly [string, number]>, flags: string[]): CounterRow['counters'] {
  const kept: CounterRow['counters'] = {};
  if (!isRecord(raw)) return kept;
  for (const [name, most] of highest) {
    const value = Object.hasOwn(raw, name) ? amount(raw[name]) : Number.NaN;
    // Too high a value is dropped, not lowered to the limit. The range is tested before rounding:
    // with a limit of 100, 99.6 is kept as 100, while 100.2 and -0.2 are dropped.
    if (value >= 0 && value <= most) kept[name] = Math.round(value);
  }
  // Only real booleans pass, so 1 or "true" is dropped; false is kept and stays distinct from a
  // missing flag.
  for (const name of flags) if (Object.hasOwn(raw, name) && typeof raw[name] === 'boolean') kept[name] = raw[name];
  return kept;
}
const HIGHEST = COUNTERS.map((name) => [name, 100_000] as const);
export const cleanCounters = (raw: unknown) => knownCounts(raw, HIGHEST, FLAGS);

/**
 * A missing field or one of another shape gives null, and the rest of the row is still stored.
 */
const shaped = (value: unknown, shape: RegExp) => (shape.test(textOf(value)) ? textOf(value) : null);
const counterRow = ({ anonId, version, platform, day, counters }: Fields): CounterRow => ({
  anon_id: shaped(anonId, /^[0-9a-f-]{36}$/i),
  app_version: shaped(version, /^\d+\.\d+\.\d+$/),
  platform: shaped(platform, /^(win32|linux|darwin|android)$/),
  day: shaped(day, /^\d{4}-\d{2}-\d{2}$/),
  counters: cleanCounters(counters),
});

/**
 * Resolves even when the insert fails. Both endpoints spread the result into their answer, so the
 * caller gets 200 with stored false and a reason such as http-409 or network-econnrefused.
 */
export async function storeSignals({ row, ...database }: { row: CounterRow } & Database): Promise<Stored> {
  try {
    const answer = await insertRow('signals', row, database);
    if (answer.ok) return { stored: true };
    console.error('signals insert failed', answer.status, (await refusalOf(answer)).code);
    return { stored: false, reason: `http-${answer.status}` };
  } catch (error) {
    return { stored: false, reason: networkReason(error) };
  }
}

const endpoint = postEndpoint(limiter, async (fields) => {
  const database = databaseSettings();
  if (!database) return { ok: true, stored: false, reason: 'not-configured' };
  return { ok: true, ...(await storeSignals({ row: counterRow(fields), ...database })) };
});

const signalsHandler = Object.assign(endpoint, {
  _cleanCounters: cleanCounters,
  _storeSignals: storeSignals,
  _resetRateLimitForTests: limiter.reset,
});
export default signalsHandler;
