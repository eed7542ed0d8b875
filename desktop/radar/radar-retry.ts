/** The program's own store of promises that wait for a later try. */
import { join } from 'node:path';
import { DATA_DIR } from '../files/paths.ts';
import { createRadarRetry } from './retry-store.ts';

export { createRadarRetry, MAX_AGE_MS } from './retry-store.ts';

export const radarRetry = createRadarRetry(process.env.PEVANTO_RADAR_RETRY_FILE || join(DATA_DIR, 'radar-pendentes.json'));
export const { add, due, failed, succeeded, expire, summary, clear } = radarRetry;
