/** What the desktop program knows of its own health, and whether the model behind the cloud service answers. */
import type { CalendarIssue } from '../bridge/records/calendars.ts';
import type { HealthIssue, LoadProblem } from '../bridge/records/health.ts';
import { healthIssues } from './health.ts';

interface HealthWatchOptions {
  dataProblems: () => (LoadProblem | null)[]; // in the order to show
  calendarIssues: () => CalendarIssue[];
  radarWaiting: () => number;
  /** The tray and the page look again. */
  onHealthChanged: () => void;
  count: (name: 'ai_errors') => void;
  clock?: () => number;
}

export function createHealthWatch({ dataProblems, calendarIssues, radarWaiting, clock = Date.now, ...o }: HealthWatchOptions) {
  const ai = { failedAt: 0, okAt: 0 }; // a new start forgets an outage

  function currentHealth(): HealthIssue[] {
    return healthIssues({
      dataProblems: dataProblems(),
      calendarIssues: calendarIssues(),
      ai,
      radarWaiting: radarWaiting(),
      now: clock(),
    });
  }

  /** The same call; the tray and the page hear when the model stops answering and when it answers again. */
  function trackAi<A extends unknown[], R>(call: (...args: A) => Promise<R>): (...args: A) => Promise<R> {
    return async (...args) => {
      const wasDown = () => ai.failedAt > ai.okAt;
      try {
        const result = await call(...args);
        if (wasDown()) setImmediate(o.onHealthChanged);
        ai.okAt = clock();
        return result;
      } catch (error) {
        if (isAiOutage(error)) {
          o.count('ai_errors');
          if (!wasDown()) setImmediate(o.onHealthChanged);
          ai.failedAt = clock();
        }
        throw error;
      }
    };
  }

  return { currentHealth, trackAi };
}

/** Whether a failed call means that the model doesn't answer, not that its answer was of no use. */
export function isAiOutage(error: any): boolean {
  return !!error?.status || OUTAGE.test(String(error?.message || error));
}
const OUTAGE = /proxy|servidor|timeout|demorou|ECONN|ENOTFOUND|EAI_AGAIN|socket|network/i;
