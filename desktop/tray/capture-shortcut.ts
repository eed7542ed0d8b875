/** The shortcut of the quick capture: the first combination that no other program has taken. */
import type { App } from '../app/app.ts';
import { errorText } from '../files/error-text.ts';

/**
 * In order of preference: the search ends at the first one that registers.
 */
const COMBINATIONS = ['CommandOrControl+Alt+S', 'CommandOrControl+Shift+S', 'CommandOrControl+Alt+J'];

/**
 * The outcome lies in app.captureShortcut. An empty text means there is none, and the tray then
 * leaves out the brackets behind its menu item.
 */
export function registerCaptureHotkey(app: App, capture: () => void) {
  const { shell, log } = app;
  for (const combination of COMBINATIONS) {
    try {
      if (shell.shortcutTaken(combination)) {
        log('hotkey busy', combination);
        continue;
      }
      const registered = shell.shortcut(combination, capture);
      // Null ends the whole search and leaves captureShortcut as it was; false only moves on to
      // the next combination.
      if (registered === null) return;
      if (registered) {
        log('capture hotkey ->', combination);
        app.captureShortcut = prettyKey(combination, app.platform);
        app.refreshTray(); // its menu names it
        return;
      }
      log('hotkey register returned false', combination);
    } catch (e) {
      // A combination that throws costs only itself: the loop goes on.
      log('hotkey try ERRO', combination, errorText(e));
    }
  }
  app.captureShortcut = '';
  log('capture hotkey: NONE (all busy) — use the tray item');
}

/**
 * CommandOrControl+Alt+S reads Cmd+Alt+S on a Mac and Ctrl+Alt+S elsewhere.
 */
export const prettyKey = (combination: string, platform: string) =>
  combination.replace('CommandOrControl', platform === 'darwin' ? 'Cmd' : 'Ctrl');
