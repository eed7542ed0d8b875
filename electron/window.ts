/*
 * Opens the program's window, serves its page under an address scheme of its own and carries
 * messages both ways. What the page asks or tells goes to the host's `answer`, pushed values go
 * back to the page, and native events come out under the names of `WindowEvents`. The scheme has
 * to be registered before Electron is ready, the window opened after. Scheme handler and message
 * channels belong to the whole process, so a window opened later takes them over from the one
 * before.
 */
import { BrowserWindow, ipcMain, protocol } from 'electron';
import { Events } from '../desktop/shell/events.ts';
import { pageFile } from '../desktop/shell/page-files.ts';
import type { Bounds, ShellWindow, WindowEvents, WindowOptions } from '../desktop/shell/shell.ts';

/** The page has an address of its own, so that its pictures and its storage belong to it alone. */
export const PAGE = 'pevanto://page/';
export const claimPageAddress = () =>
  protocol.registerSchemesAsPrivileged([
    { scheme: 'pevanto', privileges: { standard: true, secure: true, supportFetchAPI: true, stream: true } },
  ]);

interface WindowHost {
  root: string; // the page's files
  preload: string;
  answer(name: string, args: unknown[]): unknown;
  sessionEnds(): void; // only a window hears of it on Windows
}

export function openWindow(host: WindowHost, o: WindowOptions): ShellWindow {
  // A scheme can have one handler only, and a second `handle` would throw. The new handler also
  // brings this window's `o.boot`.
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
    minimizable: false, // Windows' own keys would put it where no button brings it back from,
    maximizable: false, // or stretch it over the screen
    alwaysOnTop: true,
    skipTaskbar: true,
    hasShadow: false,
    // the spell checker would fetch its dictionaries from the net
    webPreferences: {
      preload: host.preload,
      sandbox: true,
      contextIsolation: true,
      nodeIntegration: false,
      backgroundThrottling: false,
      spellcheck: false,
    },
  });
  const page = window.webContents;
  page.setWindowOpenHandler(() => ({ action: 'deny' }));
  // Electron doesn't raise this for `loadURL`, so the first load below passes without it.
  page.on('will-navigate', (event) => {
    if (!event.url.startsWith(PAGE)) event.preventDefault();
  });

  // A message counts only from the main frame of this very window while it stands on the page's
  // own address; a frame nested in it is refused.
  const fromPage = (event: Electron.IpcMainEvent | Electron.IpcMainInvokeEvent) =>
    event.sender === page && event.senderFrame === page.mainFrame && page.getURL().startsWith(PAGE);
  ipcMain.removeHandler('ask');
  ipcMain.removeAllListeners('tell');
  // The throw reaches the asking side as a rejected promise, whereas a `tell` from elsewhere is
  // dropped without a word.
  ipcMain.handle('ask', (event, name, args) => {
    if (!fromPage(event)) throw new Error('Unknown sender');
    return host.answer(name, args);
  });
  // Nobody waits for the result of a `tell`, so a rejected one is logged here instead of staying
  // unhandled.
  ipcMain.on('tell', (event, name, args) => {
    if (fromPage(event)) Promise.resolve(host.answer(name, args)).catch(console.error);
  });

  const { on, fire } = new Events<WindowEvents>();
  window.once('ready-to-show', () => fire('ready'));
  // A window coming back from being minimized counts as shown, and a minimized one as hidden, so
  // listeners need to know two states only.
  for (const event of ['show', 'restore'] as const) window.on(event as 'show', () => fire('show'));
  for (const event of ['hide', 'minimize'] as const) window.on(event as 'hide', () => fire('hide'));
  window.on('session-end', host.sessionEnds);
  // The listener gets a function that keeps the window open. It works only while the event is
  // being handled, so it can't be called after an await.
  window.on('close', (event) => fire('close', () => event.preventDefault()));
  window.once('closed', () => fire('closed'));
  window.on('unresponsive', () => fire('hung'));
  window.on('responsive', () => fire('answers'));
  page.on('did-finish-load', () => fire('loaded'));
  page.on('render-process-gone', (_event, { reason, exitCode }) => fire('gone', reason, exitCode));
  void window.loadURL(PAGE + o.page);

  return {
    on,
    show: (focus = true) => (focus ? window.show() : window.showInactive()),
    hide: () => window.hide(),
    // Electron throws when a destroyed window is asked anything, hence the order of the two tests;
    // `push` guards itself for the same reason.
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
      // `keyDown` alone writes no text, `char` does. So "a" sends three events, while "Enter", or
      // "a" with Control held, sends two.
      if (keyCode.length === 1 && !held.length) page.sendInputEvent({ type: 'char', keyCode });
      page.sendInputEvent({ type: 'keyUp', keyCode, modifiers });
    },
    moveMouse: async (to) => page.sendInputEvent({ type: 'mouseMove', ...to }),
    capture: async (area) => (await page.capturePage(area)).toPNG(),
  };
}
