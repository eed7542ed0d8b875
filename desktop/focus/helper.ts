/** Runs the program that sees which marked site is in front, if any: it tells the site's id and the idle seconds, nothing else. */
import type { Log } from '../app/app.ts';
import { type StartHelper, startHelper } from '../app/outside-helper.ts';
import { errorText } from '../files/error-text.ts';
import { MINUTE } from '../time/durations.ts';
import { DEFAULT_THRESHOLD_MS, type Drift, FocusDriftDetector } from './detector.ts';
import { DEFAULT_SITES, normalizeSites, safeSite } from './sites.ts';

/**
 * Starts the outside helper, passes each line it prints to a FocusDriftDetector and returns a
 * handle to stop it, answer a warning or read the counts. Off Windows, or with no marked site,
 * nothing starts and the caller gets IDLE, whose methods can be called all the same. The detector
 * lives as long as the handle, so a new start counts from zero.
 */
interface FocusHelperOptions {
  onDrift?: (drift: Drift) => unknown;
  onExit?: (code: number) => void;
  log?: Log;
  thresholdMs?: number;
  sites?: unknown;
  platform?: string;
  clock?: () => number;
  start?: StartHelper;
}
export interface FocusHelperHandle {
  stop(): void;
  respond(site: unknown, decision: unknown): void;
  snapshot(): Partial<ReturnType<FocusDriftDetector['snapshot']>>;
}

export const FOCUS_HELPER = 'focus/focus-sentinel';
const IDLE: FocusHelperHandle = { stop() {}, respond() {}, snapshot: () => ({}) };

export function startFocusSentinel({
  onDrift,
  onExit = () => {},
  log = () => {},
  thresholdMs = DEFAULT_THRESHOLD_MS,
  sites = DEFAULT_SITES,
  platform = process.platform,
  clock = Date.now,
  start,
}: FocusHelperOptions = {}): FocusHelperHandle {
  if (platform !== 'win32') {
    log('focus sentinel unavailable', { platform });
    return IDLE;
  }
  const marked = normalizeSites(sites);
  if (!marked.length) {
    log('focus sentinel sem sites marcados');
    return IDLE;
  }
  const detector = new FocusDriftDetector({ thresholdMs, sites: marked, now: clock, onDrift });
  const helper = startHelper({
    script: FOCUS_HELPER,
    args: ['-Sites', marked.join(',')],
    longestLine: 16_384,
    start,
    onLine(line) {
      // Covers the detector too: a line that can't be parsed and an error thrown by onDrift are
      // both logged, and the next line is read as usual.
      try {
        const { kind, site, idleSeconds } = JSON.parse(line);
        // The line's values are narrowed before they count: an unknown site becomes "", an
        // unreadable idle time 0. The time comes from this program's clock. Lines of kind "other"
        // are passed on too, because the detector measures from the previous observation.
        detector.ingest({
          kind: kind === 'potential-detour' ? kind : 'other',
          site: safeSite(site),
          idleSeconds: Number(idleSeconds) || 0,
          at: clock(),
        });
      } catch (error) {
        log('focus sentinel malformed output', errorText(error));
      }
    },
    onError: (reason) => log('focus sentinel helper error', reason),
    onExit(code, _signal, complaint) {
      // An exit without a code, as after a signal, is told as 0; the complaint is logged for a
      // nonzero code.
      log('focus sentinel helper exit', code ?? 0, ...(code && complaint ? [errorText(complaint, 1000)] : []));
      onExit(code ?? 0);
    },
  });
  log('focus sentinel helper started', { thresholdMinutes: Math.round(detector.thresholdMs / MINUTE), sites: marked.length });
  return {
    stop: helper.end,
    respond: (site, decision) => detector.respond(site, decision),
    snapshot: () => detector.snapshot(),
  };
}
