/** How the program is used, as one row of numbers a local day; kept here, whatever is sent. */
import { readFileSync } from 'node:fs';
import { COUNTED, HIGHEST } from '../../proxy/lib/counts.ts';
import type { Log } from '../app/app.ts';
import { isRecord } from '../files/is-record.ts';
import { writeAtomic } from '../files/safe-json.ts';
import { tryTo } from '../files/try-to.ts';
import { dayKey } from '../time/day-key.ts';

export type Counts = Record<string, number>;
interface CountedDays {
  days: Record<string, Counts>;
  sent: string[]; // days that the service confirmed
}
interface CounterOptions {
  file: string;
  log: Log;
  later?: (f: () => void, ms: number) => () => void; // a timer that doesn't keep the program alive; answers how to cancel it
}
export type Counters = ReturnType<typeof createCounters>;

const WRITE_DELAY_MS = 5000;

export function createCounters({ file, log, later = unheldTimer }: CounterOptions) {
  const kept = readDays(file);
  const counted = new Set(COUNTED);
  const unknown = new Set<string>();
  let cancelWrite: (() => void) | null = null;

  function change(name: string, now: number | Date, alter: (count: number) => number) {
    const day = dayKey(now);
    if (!isRecord(kept.days[day])) kept.days[day] = {};
    const counts = kept.days[day]!;
    counts[name] = Math.max(0, alter(Number(counts[name]) || 0));
    cancelWrite ??= later(flush, WRITE_DELAY_MS);
  }

  function bump(name: string, by = 1, now: number | Date = Date.now()) {
    if (counted.has(name)) change(name, now, (count) => count + (Number(by) || 0));
    else if (!unknown.has(name)) {
      unknown.add(name);
      log('sinal desconhecido', String(name).slice(0, 40));
    }
  }

  /** Keeps the day's highest value. */
  function max(name: string, value: number, now: number | Date = Date.now()) {
    if (name === HIGHEST) change(name, now, (count) => Math.max(count, Number(value) || 0));
  }

  /** Writes now. */
  function flush(): boolean {
    cancelWrite?.();
    cancelWrite = null;
    return writeAtomic(file, { version: 2, ...kept });
  }

  return { bump, max, flush, kept };
}

/** A damaged file starts the counts again: they are nothing that the person made. */
function readDays(file: string): CountedDays {
  const stored = tryTo(() => JSON.parse(readFileSync(file, 'utf8')));
  return {
    days: isRecord(stored?.days) ? stored.days : {},
    sent: Array.isArray(stored?.sent) ? stored.sent.filter((day: unknown) => typeof day === 'string') : [],
  };
}

function unheldTimer(f: () => void, ms: number) {
  const timer: any = setTimeout(f, ms);
  timer.unref?.(); // a page's timer is a number
  return () => clearTimeout(timer);
}
