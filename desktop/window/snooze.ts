/** The pet steps aside for a while, and comes back by itself. */
import type { App } from '../app/app.ts';
import { MINUTE } from '../time/durations.ts';

export function createSnooze(app: App) {
  let timer: NodeJS.Timeout | undefined;
  const cancel = () => clearTimeout(timer);
  return {
    cancel,
    snoozePet(minutes: unknown) {
      cancel();
      const ms = snoozeTime(minutes, new Date());
      app.log('soneca', { minutes, ms });
      app.hidePet();
      timer = setTimeout(() => app.showPet(), ms);
    },
  };
}

export function snoozeTime(minutes: unknown, now: Date): number {
  if (minutes === 'tomorrow') return new Date(now.getFullYear(), now.getMonth(), now.getDate() + 1, 8).getTime() - now.getTime();
  return Math.min(1440, Math.max(1, Number(minutes) || 15)) * MINUTE;
}
