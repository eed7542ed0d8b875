/** In place of the desktop's `diag`: what the shared modules log goes into the page's own log, once there is one. */
import type { Log } from '../../desktop/app/app.ts';

let write: Log | null = null;

export function log(...parts: unknown[]): void {
  try {
    write?.(...parts);
  } catch {} // a log never stops what it tells of
}
export function _usar(log: Log | null): void {
  write = log;
}
