import { BrowserWindow, ipcMain, powerMonitor, protocol } from 'electron';
import { pageFile } from '../desktop/shell/page-files.ts';
import type { Bounds, ShellWindow, WindowEvents, WindowOptions } from '../desktop/shell/shell.ts';

/** The page has an address of its own, so that its pictures and its storage belong to it alone. */
export const PAGE = 'pevanto://page/';
export const claimPageAddress = () =>
  protocol.registerSchemesAsPrivileged([
    { scheme: 'pevanto', privileges: { standard: true, secure: true, supportFetchAPI: true, stream: true } },
  ]);

export interface WindowHost {
  root: string; // the page's files
  preload: string;
  answer(name: string, args: unknown[]): unknown;
}

export function openWindow(host: WindowHost, o: WindowOptions): ShellWindow {
  if (protocol.isProtocolHandled('pevanto')) protocol.unhandle('pevanto');
  protocol.handle('pevanto', ({ url }) => {
    const { status, headers, body } = pageFile(host.root, new URL(url).pathname, o.boot);
    return new Response(new Uint8Array(body), { status, headers });
  });
  const window = new BrowserWindow({
    ...o.bounds,
    title: o.title,
    show: false,
    frame: false,
    transparent: true,
    backgroundColor: '#00000000',
    resizable: false,
    alwaysOnTop: true,
    skipTaskbar: true,
    hasShadow: false,
    webPreferences: { preload: host.preload, sandbox: true, contextIsolation: true, nodeIntegration: false, backgroundThrottling: false },
  });
  const page = window.webContents;
  page.setWindowOpenHandler(() => ({ action: 'deny' }));
  page.on('will-navigate', (event) => {
    if (!event.url.startsWith(PAGE)) event.preventDefault();
  });

  const fromPage = (event: Electron.IpcMainEvent | Electron.IpcMainInvokeEvent) =>
    event.sender === page && event.senderFrame === page.mainFrame && page.getURL().startsWith(PAGE);
  ipcMain.removeHandler('ask');
  ipcMain.removeAllListeners('tell');
  ipcMain.handle('ask', (event, name, args) => {
    if (!fromPage(event)) throw new Error('Unknown sender');
    return host.answer(name, args);
  });
  ipcMain.on('tell', (event, name, args) => {
    if (fromPage(event)) Promise.resolve(host.answer(name, args)).catch(console.error);
  });

  const listeners = new Map<string, ((...args: any[]) => void)[]>();
  const emit = <E extends keyof WindowEvents>(event: E, ...args: WindowEvents[E]) => {
    for (const f of listeners.get(event) ?? []) f(...args);
  };
  const ending = () => emit('session-end');
  window.once('ready-to-show', () => emit('ready'));
  for (const event of ['show', 'restore'] as const) window.on(event as 'show', () => emit('show'));
  for (const event of ['hide', 'minimize'] as const) window.on(event as 'hide', () => emit('hide'));
  for (const event of ['query-session-end', 'session-end'] as const) window.on(event as 'session-end', ending);
  powerMonitor.on('shutdown', ending);
  window.on('close', (event) => emit('close', () => event.preventDefault()));
  window.once('closed', () => {
    powerMonitor.off('shutdown', ending);
    emit('closed');
  });
  window.on('unresponsive', () => emit('hung'));
  window.on('responsive', () => emit('answers'));
  page.on('did-finish-load', () => emit('loaded'));
  page.on('render-process-gone', (_event, { reason, exitCode }) => emit('gone', reason, exitCode));
  void window.loadURL(PAGE + o.page);

  return {
    on(event, f) {
      listeners.set(event, [...(listeners.get(event) ?? []), f]);
    },
    show: (focus = true) => (focus ? window.show() : window.showInactive()),
    hide: () => window.hide(),
    isVisible: () => !window.isDestroyed() && window.isVisible(),
    getBounds: () => window.getBounds(),
    setBounds(b: Bounds) {
      const linux = process.platform === 'linux'; // there a window that can't be resized keeps its size for the program too
      if (linux) window.setResizable(true);
      window.setBounds(b);
      if (linux) window.setResizable(false);
    },
    setOnTop: () => window.setAlwaysOnTop(true, 'screen-saver'),
    ignoreMouse: (on) => window.setIgnoreMouseEvents(on),
    push(name, value) {
      if (!window.isDestroyed()) page.send('push', name, value);
    },
    reload: () => page.reload(),
    close: () => window.close(),
    destroy: () => window.destroy(),
    run: (script) => page.executeJavaScript(script, true),
    async key(keyCode, held = []) {
      const modifiers = held as Electron.KeyboardInputEvent['modifiers'];
      page.sendInputEvent({ type: 'keyDown', keyCode, modifiers });
      if (keyCode.length === 1 && !held.length) page.sendInputEvent({ type: 'char', keyCode });
      page.sendInputEvent({ type: 'keyUp', keyCode, modifiers });
    },
    moveMouse: async (to) => page.sendInputEvent({ type: 'mouseMove', ...to }),
    capture: async (area) => (await page.capturePage(area)).toPNG(),
  };
}
