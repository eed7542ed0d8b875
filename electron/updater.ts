/** Finds, checks and runs installers: each one against the feed's digest, on Windows against its signer too. */
import { app } from 'electron';
import updater from 'electron-updater';
import type { Updater, UpdaterEvents } from '../desktop/shell/shell.ts';

export function createUpdater(): Updater | null {
  if (!app.isPackaged) return null;
  const { autoUpdater } = updater; // reading it sets it up, which only the installed program can
  autoUpdater.autoDownload = true;
  autoUpdater.autoInstallOnAppQuit = true;
  autoUpdater.logger = null;
  const listeners = new Map<string, ((...args: any[]) => void)[]>();
  const emit = <E extends keyof UpdaterEvents>(event: E, ...args: UpdaterEvents[E]) => {
    for (const f of listeners.get(event) ?? []) f(...args);
  };
  autoUpdater.on('checking-for-update', () => emit('checking'));
  autoUpdater.on('update-available', ({ version }) => emit('available', version));
  autoUpdater.on('update-not-available', () => emit('none'));
  autoUpdater.on('update-downloaded', ({ version }) => emit('downloaded', version));
  autoUpdater.on('error', (e) => emit('error', e.message));
  return {
    on(event, f) {
      listeners.set(event, [...(listeners.get(event) ?? []), f]);
    },
    check: async () => void (await autoUpdater.checkForUpdates()),
    install: ({ silent }) => autoUpdater.quitAndInstall(silent, true),
  };
}
