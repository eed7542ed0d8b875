/** The program's own usage counters. */
import { join } from 'node:path';
import { log } from '../files/diag.ts';
import { DATA_DIR } from '../files/paths.ts';
import { createCounters } from './counters.ts';
import { createSending } from './sending.ts';

export { COUNTED_NAMES } from '../../proxy/lib/counts.ts';
export { dayKey } from '../time/day-key.ts';

/**
 * One set of counters and one sender are built as the module loads, over the same days in memory,
 * so a day that was sent also leaves the counts that flush writes.
 */
export const SIGNALS_FILE = process.env.PEVANTO_SIGNALS_FILE || join(DATA_DIR, 'signals-days.json');
export const counters = createCounters({ file: SIGNALS_FILE, log });
export const { bump, max, flush } = counters;
export const { rowsToSend, sendClosedDays } = createSending(counters);
