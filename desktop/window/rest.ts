/** Nobody sees the pet: its animation rests, and the computer with it. */
import type { App } from '../app/app.ts';
import { errorText } from '../files/error-text.ts';
import type { ShellWindow } from '../shell/shell.ts';

/**
 * Three reasons are kept apart, a locked or sleeping computer, an idle person and a hidden window,
 * and one is enough for rest. The page is told only when the outcome changes.
 */
export const PET_REST_IDLE_S = 180;

export function createRest(app: App) {
  const petRestWhy = { locked: false, away: false, hidden: false };

  function because(why: Partial<typeof petRestWhy>) {
    Object.assign(petRestWhy, why);
    // A window shown while the computer is locked clears hidden, but locked still holds the rest.
    const resting = Object.values(petRestWhy).includes(true);
    if (resting === app.resting) return;
    app.resting = resting;
    app.push('pet-rest', resting);
  }
  const watch = (window: ShellWindow) => {
    window.on('hide', () => because({ hidden: true }));
    window.on('show', () => because({ hidden: false }));
  };

  let on = false;
  return {
    setupPetRest() {
      on = true;
      const { shell } = app;
      for (const event of ['lock', 'suspend'] as const) shell.on(event, () => because({ locked: true }));
      for (const event of ['unlock', 'resume'] as const) shell.on(event, () => because({ locked: false }));
      if (app.win) watch(app.win);
      // Idleness is asked for every 20 seconds, so rest begins at about 180 to 200 seconds.
      const look = async () => because({ away: (await shell.idleSeconds()) >= PET_REST_IDLE_S });
      setInterval(() => look().catch((e) => app.log('pet rest ERRO', errorText(e))), 20_000);
    },
    /** A window that was made anew is watched like the first one. */
    newWindow(window: ShellWindow) {
      // Earlier windows are left to setupPetRest, or the first would be watched twice.
      if (on) watch(window);
    },
  };
}
