/** The rows of closed days leave the computer one by one, the oldest first, until the service confirms each. */
import type { Log } from '../app/app.ts';
import type { ClosedDaySnapshot } from '../bridge/records/day.ts';
import { dayKey } from '../time/day-key.ts';
import { DAY } from '../time/durations.ts';
import type { Counters } from './counters.ts';

export const MAX_DAYS = 14;
const SNAPSHOT = ['tasks_today', 'tasks_done', 'tasks_pending', 'tasks_parked', 'max_roll_days'] as const;

export interface SignalsRow {
  day: string;
  counters: Record<string, number | boolean>;
}
export interface SignalsReport extends SignalsRow {
  anonId: string;
  version: string;
  platform: string;
}
/** The service's answer, or why there was none. */
export interface SignalsResponse {
  stored?: boolean;
  reason?: string;
  httpStatus?: number;
  error?: string;
}
/** Never fails. */
export type PostReport = (proxyUrl: string, report: SignalsReport) => Promise<SignalsResponse>;

interface RowsOptions {
  closedDays?: ClosedDaySnapshot[];
  gauges?: Record<string, number | undefined>; // of this moment: on the newest row only
  flags?: Record<string, boolean>; // on every row
  now?: number | Date;
}
export interface SendOptions extends RowsOptions {
  proxyUrl: string;
  anonId: string;
  version: string;
  platform?: string;
  log?: Log;
  postImpl: PostReport;
}

export function createSending({ kept, flush }: Pick<Counters, 'kept' | 'flush'>) {
  /** What a sending would offer now; today is still open. */
  function rowsToSend({ closedDays = [], gauges = {}, flags = {}, now = Date.now() }: RowsOptions = {}): SignalsRow[] {
    const snapshots = new Map(closedDays.map((snapshot) => [snapshot.day, snapshot]));
    const [today, oldest] = [dayKey(now), oldestKept(now)];
    const days = [...new Set([...Object.keys(kept.days), ...snapshots.keys()])]
      .filter((day) => /^\d{4}-\d\d-\d\d$/.test(day) && day < today && day >= oldest && !kept.sent.includes(day))
      .sort();
    return days.map((day) => {
      const counters = {
        ...kept.days[day],
        ...ofSnapshot(snapshots.get(day)),
        ...(day === days.at(-1) && gauges),
        ...flags,
        day_closed: true,
      };
      const sendable = Object.entries(counters).filter(([, value]) => typeof value === 'boolean' || Number.isFinite(value));
      return { day, counters: Object.fromEntries(sendable) as SignalsRow['counters'] };
    });
  }

  /** The days that are now stored. One that isn't ends the sending: the rows always arrive in order. */
  async function sendClosedDays({ proxyUrl, anonId, version, log = () => {}, postImpl, now = Date.now(), ...o }: SendOptions) {
    const oldest = oldestKept(now);
    for (const day of Object.keys(kept.days)) if (day < oldest) delete kept.days[day];
    kept.sent = kept.sent.filter((day) => day >= oldest);

    const sent: string[] = [];
    for (const { day, counters } of rowsToSend({ ...o, now })) {
      const answer = await postImpl(proxyUrl, { anonId, version, platform: o.platform ?? process.platform, day, counters });
      if (answer.stored !== true) {
        log('signals nao gravados', { day, reason: answer.reason || answer.error || `http-${answer.httpStatus}` });
        break;
      }
      sent.push(day);
      kept.sent.push(day);
      delete kept.days[day];
      log('signals enviados', { day });
    }
    flush();
    return { sent };
  }

  return { rowsToSend, sendClosedDays };
}

function oldestKept(now: number | Date): string {
  return dayKey(Number(now) - MAX_DAYS * DAY);
}

/** As the task store closed the day; what was pending then was carried over. */
function ofSnapshot(snapshot: ClosedDaySnapshot | undefined) {
  if (!snapshot) return {};
  return Object.fromEntries([...SNAPSHOT.map((key) => [key, snapshot[key]]), ['tasks_carried', snapshot.tasks_pending]]);
}
