/** Runs the program that sees what the person sends in chat and mail windows, and ends it when it has gone silent. */
import type { Count, Log } from '../app/app.ts';
import { type StartHelper, startHelper } from '../app/outside-helper.ts';
import { errorText } from '../files/error-text.ts';
import { MINUTE } from '../time/durations.ts';
import { createRadarLines, type RadarCandidate } from './lines.ts';

interface RadarHelperOptions {
  onCandidate?: (candidate: RadarCandidate) => unknown;
  onExit?: (code: number) => void;
  log?: Log;
  count?: Count;
  lerTudo?: () => boolean;
  qualquerApp?: boolean; // also message boxes of apps that the helper doesn't know
  platform?: string;
  clock?: () => number;
  start?: StartHelper;
}
export interface RadarHelperHandle {
  /** Forgives the silence of a computer that slept; missing where no helper can run. */
  noteResume?(): void;
  stop(): void;
}

export const RADAR_HELPER = 'radar/commitment-radar';
const TICK = 30_000;
const SLEPT = 90_000; // a tick this late: the whole computer had stopped
const SILENCE_LIMIT_MS = 3 * MINUTE;

export function startCommitmentRadar({
  onCandidate = () => {},
  onExit = () => {},
  log = () => {},
  count = () => {},
  lerTudo = () => false,
  qualquerApp = false,
  platform = process.platform,
  clock = Date.now,
  start,
}: RadarHelperOptions = {}): RadarHelperHandle {
  if (platform !== 'win32') {
    log('radar unavailable', { platform });
    return { stop() {} };
  }
  const startedAt = clock();
  let heardAt = startedAt;
  let tickedAt = startedAt;
  let silenced = false;
  const read = createRadarLines({ onCandidate, log, count, lerTudo, clock });

  const helper = startHelper({
    script: RADAR_HELPER,
    args: qualquerApp ? ['-AnyApp'] : [],
    longestLine: 65_536,
    start,
    onData() {
      heardAt = clock();
    },
    onLine(line) {
      try {
        read(JSON.parse(line));
      } catch (error) {
        log('radar malformed helper output', errorText(error));
      }
    },
    onError: (reason) => log('radar helper error', reason),
    onExit(code, signal, complaint) {
      clearInterval(watchdog);
      const motivo = silenced ? 'watchdog' : code === 0 ? 'proprio' : 'erro';
      const facts = { code, signal, motivo, vivoMs: clock() - startedAt };
      if (code && complaint) log('radar helper exit', facts, errorText(complaint, 1000));
      else log('radar helper exit', facts);
      try {
        onExit(code ?? 0);
      } catch {} // its own affair
    },
  });
  log('radar helper started');

  function tick() {
    const now = clock();
    const gap = now - tickedAt;
    tickedAt = now;
    if (gap > SLEPT) {
      log('radar watchdog: maquina dormiu', { dormiuMs: gap });
      heardAt = now;
    }
    if (now - heardAt < SILENCE_LIMIT_MS) return;
    log('radar helper travado — sem sinal', { silencioMs: now - heardAt, vivoMs: now - startedAt });
    silenced = true;
    heardAt = now;
    helper.endTree();
  }
  const watchdog = setInterval(tick, TICK);
  watchdog.unref();

  return {
    noteResume() {
      heardAt = clock();
      tickedAt = heardAt;
    },
    stop() {
      clearInterval(watchdog);
      helper.end();
    },
  };
}
