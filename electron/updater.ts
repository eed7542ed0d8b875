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
  autoUpdater.requestHeaders = { 'x-user-staging-id': '' }; // else each check would carry a lasting id
  const { on, fire } = new Events<UpdaterEvents>();
  autoUpdater.on('checking-for-update', () => fire('checking'));
  autoUpdater.on('update-available', ({ version }) => fire('available', version));
  autoUpdater.on('update-not-available', () => fire('none'));
  autoUpdater.on('update-downloaded', ({ version }) => fire('downloaded', version));
  autoUpdater.on('error', (e) => fire('error', e.message));
  return {
    on,
    async check() {
      const found = await autoUpdater.checkForUpdates().catch(() => null); // 'error' tells of it, as of a failed download
      await found?.downloadPromise?.catch(() => {});
    },
    install: ({ silent }) => autoUpdater.quitAndInstall(silent, true),
  };
}
