/** What lasts is worth a line of the log when it changes, and once an hour. */
import { HOUR } from './durations.ts';

export function createHourlyNews(clock: () => number) {
  const told = new Map<string, { state: string; at: number }>();
  return {
    isNews(subject: string, state: string): boolean {
      const last = told.get(subject);
      if (last?.state === state && clock() - last.at <= HOUR) return false;
      told.set(subject, { state, at: clock() });
      return true;
    },
    /** Answers whether it had been told of. */
    isOver: (subject: string): boolean => told.delete(subject),
  };
}
