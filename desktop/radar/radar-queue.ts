/**
 * One line for all candidates: a message is read and filed before the next one begins. A promise that fails, or finds
 * the line full, waits in the retry store; `drain` brings one back at a time, when nothing fresh is waiting.
 */
import type { Count, Log } from '../app/app.ts';
import { errorText } from '../files/error-text.ts';
import type { RadarCandidate } from './lines.ts';
import type { RadarRetry } from './retry-store.ts';

interface RadarQueueOptions {
  run: (candidate: RadarCandidate) => Promise<unknown>;
  retry: Pick<RadarRetry, 'add' | 'due' | 'failed' | 'succeeded' | 'expire' | 'summary' | 'clear'>;
  log?: Log;
  count?: Count;
  /** Whether the radar is on at this moment. */
  consentOn?: () => boolean;
  maxPending?: number; // the one that runs included
}

/** A promise was found and couldn't be filed: whatever the message's words looked like, it is kept. */
export class PromiseNotFiled extends Error {}

export function createRadarQueue({
  run,
  retry,
  log = () => {},
  count = () => {},
  consentOn = () => true,
  maxPending = 5,
}: RadarQueueOptions) {
  const waiting = new Set<RadarCandidate>(); // the one that runs included
  let line = Promise.resolve();

  function tally(name: string, by = 1) {
    try {
      count(name, by);
    } catch {} // counting never changes what the line does
  }
  const isPromise = ({ eventType }: RadarCandidate) => String(eventType ?? '').toUpperCase() === 'PROMISE';

  async function step(candidate: RadarCandidate, retryId: string) {
    try {
      await run(candidate);
      if (!retryId) return;
      retry.succeeded(retryId);
      tally('radar_retried_ok');
      log('radar promessa reenviada', { esperando: retry.summary().waiting });
    } catch (error) {
      const reason = errorText(error, 120);
      tally('radar_errors');
      log('radar candidate error', { eventType: candidate.eventType ?? '', error: reason, reenvio: retryId !== '' });
      if (!consentOn()) return;
      if (retryId) retry.failed(retryId, reason);
      else if ((isPromise(candidate) || error instanceof PromiseNotFiled) && retry.add(candidate, reason)) {
        tally('radar_kept');
        log('radar promessa guardada', { esperando: retry.summary().waiting });
      }
    }
  }

  /** The answer ends with the candidate's own step. */
  function enqueue(candidate: RadarCandidate, retryId = ''): Promise<void> {
    if (waiting.size >= maxPending) {
      const kept = retryId !== '' || (isPromise(candidate) && consentOn() && retry.add(candidate, 'queue-full'));
      if (kept && !retryId) tally('radar_kept');
      log('radar candidate skipped', { reason: 'queue-full', pending: waiting.size, guardada: kept });
      return Promise.resolve();
    }
    waiting.add(candidate);
    line = line
      .then(() => step(candidate, retryId))
      .catch((error) => log('radar fila ERRO', errorText(error, 120)))
      .finally(() => {
        waiting.delete(candidate);
      });
    return line;
  }

  async function drain(now = Date.now()): Promise<void> {
    if (!consentOn()) {
      if (retry.summary().waiting) retry.clear();
      return;
    }
    const expired = retry.expire(now);
    if (expired) {
      tally('radar_expired', expired);
      log('radar promessas expiradas', { quantas: expired });
    }
    if (waiting.size) return; // a fresh message goes first
    const [next] = retry.due(now);
    if (next) await enqueue(next.candidate, next.id);
  }

  return {
    enqueue,
    drain,
    pending: () => waiting.size,
    /** The program ends: promises that are still in the line are read after its next start. */
    keepUnfinished() {
      if (!consentOn()) return;
      for (const candidate of waiting) if (isPromise(candidate)) retry.add(candidate, 'quit');
    },
  };
}
