/** The pet steps aside for a while, and comes back by itself. */
import type { App } from '../app/app.ts';
import { MINUTE } from '../time/durations.ts';

export function createSnooze(app: App) {
  let timer: NodeJS.Timeout | undefined;
  const cancel = () => clearTimeout(timer);
  /** By the clock, a minute at a time: a long timer stands still while the computer sleeps. */
  function wait(until: number) {
    const left = until - Date.now();
    if (left <= 0) app.showPet();
    else timer = setTimeout(wait, Math.min(left, MINUTE), until);
  }
  return {
    cancel,
    snoozePet(minutes: unknown) {
      cancel();
      const ms = snoozeTime(minutes, new Date());
      app.log('soneca', { minutes, ms });
      app.hidePet();
      wait(Date.now() + ms);
    },
  };
}

export function snoozeTime(minutes: unknown, now: Date): number {
  if (minutes === 'tomorrow') return new Date(now.getFullYear(), now.getMonth(), now.getDate() + 1, 8).getTime() - now.getTime();
  return Math.min(1440, Math.max(1, Number(minutes) || 15)) * MINUTE;
}
