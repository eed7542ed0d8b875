/** Turns a stream of "this site is in front" into a warning once enough active time has come together. */
import { HOUR, MINUTE, SECOND } from '../time/durations.ts';
import { DEFAULT_MINUTES, normalizeSites, safeSite } from './sites.ts';

/**
 * Adds up active time on marked sites and offers a Drift once there is enough of it. ingest takes
 * each observation, turns the time since the previous one into a sample and lets activeMs sum the
 * samples inside a sliding window. At thresholdMs it calls onDrift, and an answer of exactly false
 * keeps the samples for another try. respond sets quiet times that later calls to ingest check. A
 * warning that was shown and an answer to it both empty the samples.
 */
interface FocusObservation {
  kind?: string; // "potential-detour" while a marked site is in front
  site?: string;
  idleSeconds?: number; // since the person's last input
  at?: number;
}
export interface Drift {
  site: string;
  activeMs: number;
}
interface DetectorOptions {
  thresholdMs?: number;
  sites?: unknown;
  activeIdleLimitSeconds?: number;
  now?: () => number;
  /** Asked at the limit; false: not now, ask again soon. */
  onDrift?: (drift: Drift) => unknown;
}

export const DEFAULT_THRESHOLD_MS = DEFAULT_MINUTES * MINUTE;
export const ACTIVE_IDLE_LIMIT_SECONDS = 30;
const MIN_THRESHOLD_MS = 10 * SECOND;
const MAX_THRESHOLD_MS = 2 * HOUR;
const MIN_WINDOW_MS = HOUR;
const MAX_STEP_MS = 5 * SECOND; // whatever the pause before: the computer slept, the helper stalled
const ASK_AGAIN_MS = 30 * SECOND;

export class FocusDriftDetector {
  readonly thresholdMs: number;
  readonly windowMs: number;
  readonly sites: Set<string>;
  readonly activeIdleLimitSeconds: number;
  private readonly now: () => number;
  private readonly onDrift: (drift: Drift) => unknown;
  private samples: { at: number; ms: number }[] = [];
  private lastAt = 0;
  private nextAttemptAt = 0;
  private snoozeUntil = 0;
  private siteQuietUntil = new Map<string, number>();

  constructor({ thresholdMs, sites, activeIdleLimitSeconds, now = Date.now, onDrift = () => true }: DetectorOptions = {}) {
    this.thresholdMs = boundedNumber(thresholdMs, DEFAULT_THRESHOLD_MS, MIN_THRESHOLD_MS, MAX_THRESHOLD_MS);
    // The window is at least twice the threshold, so breaks between visits don't lose the count:
    // 20 minutes gives the one-hour minimum, 45 minutes gives 90.
    this.windowMs = Math.max(MIN_WINDOW_MS, 2 * this.thresholdMs);
    this.sites = new Set(normalizeSites(sites));
    this.activeIdleLimitSeconds = boundedNumber(activeIdleLimitSeconds, ACTIVE_IDLE_LIMIT_SECONDS, 5, 600);
    this.now = now;
    this.onDrift = onDrift;
  }

  /** On all marked sites together, within the window that ends now. */
  activeMs(at = this.now()): number {
    // Finds the first sample still inside the window and drops those before it; when none is left,
    // findIndex gives -1 and the whole list goes.
    const begun = this.samples.findIndex((sample) => sample.at > at - this.windowMs);
    this.samples.splice(0, begun < 0 ? this.samples.length : begun);
    return this.samples.reduce((sum, { ms }) => sum + ms, 0);
  }

  /** Answers the warning when one was shown. */
  ingest(seen?: FocusObservation | null): Drift | null {
    const at = boundedNumber(seen?.at, this.now(), 0, Number.MAX_SAFE_INTEGER);
    // The first observation adds nothing, for there is no earlier one to measure from, and a clock
    // set back counts as 0. Readings 2 seconds apart add 2000 ms; a gap of ten minutes adds 5000.
    const step = this.lastAt ? Math.min(Math.max(at - this.lastAt, 0), MAX_STEP_MS) : 0;
    // Moves on even when the observation doesn't count, so time spent elsewhere isn't credited to
    // the next marked site.
    this.lastAt = at;
    const site = safeSite(seen?.site);
    if (seen?.kind !== 'potential-detour' || !this.counts(site, at) || !this.isActive(seen.idleSeconds)) {
      this.activeMs(at);
      return null;
    }
    if (step) this.samples.push({ at, ms: step });
    // The sample is already stored, so time goes on adding up while a refused warning waits.
    if (at < this.nextAttemptAt) return null;
    const drift = { site, activeMs: this.activeMs(at) };
    if (drift.activeMs < this.thresholdMs) return null;
    if (this.onDrift(drift) === false) {
      this.nextAttemptAt = at + ASK_AGAIN_MS;
      return null;
    }
    this.startOver();
    return drift;
  }

  /** The person's answer to a warning. */
  respond(site: unknown, decision: unknown) {
    const choice = String(decision ?? '').toLowerCase();
    const named = safeSite(site);
    // Work quiets the named site alone, while break and return quiet them all. Another decision,
    // such as "ignored", just empties the samples.
    if (choice === 'work' && named) this.siteQuietUntil.set(named, this.now() + 2 * HOUR);
    if (choice === 'break') this.snoozeUntil = this.now() + 30 * MINUTE;
    if (choice === 'return') this.snoozeUntil = this.now() + HOUR;
    this.startOver();
  }

  snapshot() {
    const { thresholdMs, windowMs, snoozeUntil } = this;
    return { activeMs: this.activeMs(), thresholdMs, windowMs, sites: [...this.sites], snoozeUntil };
  }

  private counts(site: string, at: number): boolean {
    return this.sites.has(site) && at >= this.snoozeUntil && at >= (this.siteQuietUntil.get(site) ?? 0);
  }
  private isActive(idleSeconds: unknown): boolean {
    // A missing idle time reads as 0 and so as active; exactly the limit is active too.
    return boundedNumber(idleSeconds, 0, 0, 86_400) <= this.activeIdleLimitSeconds;
  }
  private startOver() {
    this.samples = [];
    this.nextAttemptAt = 0;
  }
}

export function boundedNumber(value: unknown, fallback: number, least: number, greatest: number): number {
  // Numbers in strings aren't converted: "20", NaN and Infinity all give the fallback, while a
  // number out of range moves to the nearer bound.
  return typeof value === 'number' && Number.isFinite(value) ? Math.min(Math.max(value, least), greatest) : fallback;
}
