/** The desktop shell on Electron. Everything here hands on; what the program does with it is decided elsewhere. */
import { spawn } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import {
  app,
  clipboard,
  shell as desktop,
  desktopCapturer,
  globalShortcut,
  Menu,
  Notification,
  powerMonitor,
  safeStorage,
  screen,
  session,
} from 'electron';
import { Events } from '../desktop/shell/events.ts';
import { createRequestTable } from '../desktop/shell/request-table.ts';
import type { Display, Shell, ShellEvents } from '../desktop/shell/shell.ts';
import { createTray } from './tray.ts';
import { createUpdater } from './updater.ts';
import { claimPageAddress, openWindow, PAGE } from './window.ts';

export function electronShell(): Shell {
  const here = fileURLToPath(new URL('.', import.meta.url));
  const pageFolder = join(here, app.isPackaged ? 'page' : '../../dist/page');
  const { answer, ask } = createRequestTable();
  const { on, fire } = new Events<ShellEvents>();
  const notices = new Set<Notification>(); // one that is collected forgets its click

  claimPageAddress();
  // `appId` of the installer's settings, which its shortcut carries: Windows shows notices of no other name
  if (process.platform === 'win32') app.setAppUserModelId('app.pevanto.desktop');
  Menu.setApplicationMenu(null); // nobody sees it, but its keys would reload the page or end the program
  app.on('second-instance', () => fire('second-start'));
  app.on('activate', () => fire('activate'));
  app.on('before-quit', () => fire('quit-asked'));
  app.on('will-quit', () => fire('will-quit'));
  app.on('window-all-closed', () => {}); // the program lives on in the tray
  app.on('child-process-gone', (_event, { type, reason, exitCode }) => fire('process-gone', type, reason, exitCode));

  return {
    facts: {
      host: 'electron',
      installed: app.isPackaged,
      version: app.isPackaged ? app.getVersion() : JSON.parse(readFileSync(join(here, '../../package.json'), 'utf8')).version,
      executable: process.execPath,
      userData: app.getPath('userData'),
      pageFolder,
      pageAddress: PAGE,
    },
    on,
    setProfileFolder(folder) {
      app.setPath('userData', folder);
      this.facts.userData = folder;
    },
    addSwitch: (name, value) => app.commandLine.appendSwitch(name, value),
    withoutVideoCard: () => app.disableHardwareAcceleration(),
    lock: async () => app.requestSingleInstanceLock(),
    async ready() {
      await app.whenReady();
      powerMonitor.on('suspend', () => fire('suspend'));
      powerMonitor.on('resume', () => fire('resume'));
      powerMonitor.on('lock-screen', () => fire('lock'));
      powerMonitor.on('unlock-screen', () => fire('unlock'));
      powerMonitor.on('shutdown', () => fire('session-end'));
    },

    open: (o) =>
      openWindow(
        {
          root: pageFolder,
          preload: join(here, 'preload.cjs'),
          answer: ask,
          sessionEnds: () => fire('session-end'),
        },
        o,
      ),
    answer,
    permissions(allowed) {
      const { defaultSession } = session;
      defaultSession.setPermissionRequestHandler((_page, permission, done, details) => {
        const { requestingUrl: address, mediaTypes: media = [] } = details as Electron.MediaAccessPermissionRequest;
        done(allowed({ permission, address, media }));
      });
      defaultSession.setPermissionCheckHandler((page, permission, _origin, { requestingUrl, mediaType = 'audio' }) =>
        // the origin alone doesn't tell one page from another: then the window's own address counts
        allowed({ permission, address: requestingUrl ?? page?.getURL() ?? '', media: [mediaType] }),
      );
    },
    displays() {
      const first = screen.getPrimaryDisplay();
      const others = screen.getAllDisplays().filter((d) => d.id !== first.id);
      return [first, ...others].map(({ bounds, workArea, scaleFactor }): Display => ({ bounds, workArea, scale: scaleFactor }));
    },
    cursor: () => screen.getCursorScreenPoint(),
    idleSeconds: async () => powerMonitor.getSystemIdleTime(),

    tray: createTray,
    notify(title, body, click) {
      const notice = new Notification({ title, body });
      notices.add(notice);
      // once its time is over, Windows keeps it in a list, where it can still be clicked
      notice.on('close', ({ reason }) => reason !== 'timedOut' && notices.delete(notice));
      notice.on('click', () => {
        notices.delete(notice);
        click?.();
      });
      notice.show();
    },
    shortcut: (combination, f) => globalShortcut.register(combination, f),
    shortcutTaken: (combination) => globalShortcut.isRegistered(combination),
    releaseShortcuts: () => globalShortcut.unregisterAll(),
    clipboardText: async () => clipboard.readText(),
    async screenPicture(width, height) {
      const sources = await desktopCapturer.getSources({ types: ['screen'], thumbnailSize: { width, height } });
      const primary = String(screen.getPrimaryDisplay().id);
      const picture = (sources.find((s) => s.display_id === primary) ?? sources[0])?.thumbnail;
      return picture && !picture.isEmpty() ? picture.toPNG() : null;
    },
    openExternal: (address) => desktop.openExternal(address),
    openFolder: async (folder) => (await desktop.openPath(folder)) === '',
    showFile: (file) => desktop.showItemInFolder(file),
    startAtLogin(on) {
      const item = { path: process.execPath, args: [] };
      // setting it anew would turn it on again for somebody who turned it off in Windows' own list
      if (!on || !app.getLoginItemSettings(item).openAtLogin) app.setLoginItemSettings({ ...item, openAtLogin: on });
    },
    updater: createUpdater,
    secrets: {
      // without a key store Linux would "protect" with a password that everybody knows
      available: async () =>
        (await safeStorage.isAsyncEncryptionAvailable()) &&
        (process.platform !== 'linux' || !['basic_text', 'unknown'].includes(safeStorage.getSelectedStorageBackend())),
      encrypt: async (text) => (await safeStorage.encryptStringAsync(text)).toString('base64'),
      decrypt: async (data) => (await safeStorage.decryptStringAsync(Buffer.from(data, 'base64'))).result,
    },

    languages: () => app.getPreferredSystemLanguages(),
    processes: async () =>
      app.getAppMetrics().map(({ pid, type, cpu }) => ({ pid, type, cpu: cpu.percentCPUUsage, wakes: cpu.idleWakeupsPerSecond })),
    relaunch(execPath, args) {
      if (execPath === process.execPath) return app.relaunch({ execPath, args });
      // What Electron starts anew may gain no rights, and an AppImage needs some to mount itself.
      const start = () => {
        app.releaseSingleInstanceLock();
        spawn(execPath, args, { detached: true, stdio: 'ignore' }).unref();
      };
      if (app.isReady()) app.once('quit', start);
      else start(); // before, the end isn't told
    },
    quit: () => app.quit(),
    exit: (code) => app.exit(code),
  };
}
