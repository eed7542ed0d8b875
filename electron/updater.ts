/** Finds, checks and runs installers: each one against the feed's digest, on Windows against its signer too. */
import { app } from 'electron';
import updater from 'electron-updater';
import { Events } from '../desktop/shell/events.ts';
import type { Updater, UpdaterEvents } from '../desktop/shell/shell.ts';

export function createUpdater(): Updater | null {
  if (!app.isPackaged) return null;
  const { autoUpdater } = updater; // reading it sets it up, which only the installed program can
  autoUpdater.autoDownload = true;
  autoUpdater.autoInstallOnAppQuit = true;
  autoUpdater.logger = null;
  const { on, fire } = new Events<UpdaterEvents>();
  autoUpdater.on('checking-for-update', () => fire('checking'));
  autoUpdater.on('update-available', ({ version }) => fire('available', version));
  autoUpdater.on('update-not-available', () => fire('none'));
  autoUpdater.on('update-downloaded', ({ version }) => fire('downloaded', version));
  autoUpdater.on('error', (e) => fire('error', e.message));
  return {
    on,
    check: async () => void (await autoUpdater.checkForUpdates()),
    install: ({ silent }) => autoUpdater.quitAndInstall(silent, true),
  };
}
