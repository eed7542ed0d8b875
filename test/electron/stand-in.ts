/**
 * The module `electron` for tests: it behaves as Electron documents, without showing anything. What may be used only
 * before the program is ready, or only after, throws at the wrong time; quitting goes through the same events.
 */
import { EventEmitter } from 'node:events';
import { readFileSync } from 'node:fs';
import { request } from 'node:http';
import { join } from 'node:path';
import { createContext, runInContext } from 'node:vm';
import type * as Electron from 'electron';

/** Whatever stands here must exist in Electron, with the same arguments. */
type Like<T> = Partial<Omit<T, keyof EventEmitter>>;

const { STAND_IN_FOLDER: folder = '', STAND_IN_PLATFORM } = process.env;
// The platform is replaced while this module loads, so code evaluated later reads the chosen one.
// The property is read-only in Node, so a plain assignment would fail where `defineProperty`
// works.
if (STAND_IN_PLATFORM) Object.defineProperty(process, 'platform', { value: STAND_IN_PLATFORM });
Object.assign(process, { resourcesPath: join(folder, 'resources') });

let isReady = false;
/**
 * Handing `value` back lets the check stand inside an expression. The caller has already worked
 * the value out by then, so a side effect in that argument happens even when this throws.
 */
function after<T = void>(what: string, value?: T): T {
  if (!isReady) throw new Error(`${what} can't be used before the app's 'ready' event`);
  return value as T;
}
const before = (what: string) => {
  if (isReady) throw new Error(`${what} has to be called before the app's 'ready' event`);
};
/** In order, what a test wants to know of. */
export const events: string[] = [];

const paths: Record<string, string> = { userData: join(folder, 'user'), home: folder };
/**
 * A promise runs its executor at once, so this empty function is replaced while the module is
 * still loading, before `begin` can be called.
 */
let getReady = () => {};
const whenReady = new Promise<void>((done) => {
  getReady = done;
});
const appFolder = join(folder, 'resources', 'app');
export const app = Object.assign(new EventEmitter(), {
  isPackaged: true,
  commandLine: { appendSwitch: () => before('appendSwitch') } as unknown as Electron.CommandLine,
  getVersion: () => JSON.parse(readFileSync(join(appFolder, 'package.json'), 'utf8')).version,
  getName: () => 'pevanto',
  getPath: (name) => paths[name] ?? '',
  setPath(name, path) {
    paths[name] = path;
  },
  getAppPath: () => appFolder,
  disableHardwareAcceleration: () => before('disableHardwareAcceleration'),
  requestSingleInstanceLock: () => true,
  whenReady: () => whenReady,
  setAppUserModelId() {},
  isReady: () => isReady,
  releaseSingleInstanceLock: () => void events.push('lock released'),
  // The setting has no state of its own: it is looked up among the recorded events, so a test that
  // empties `events` also clears it.
  getLoginItemSettings: () => ({ openAtLogin: events.includes('login true') }) as Electron.LoginItemSettings,
  setLoginItemSettings: ({ openAtLogin }) => void events.push(`login ${openAtLogin}`),
  getPreferredSystemLanguages: () => after('getPreferredSystemLanguages', ['pt-BR']),
  // Either event can stop the quitting, and so can a window that stays open. The windows are
  // copied first, because closing one deletes it from the set and a listener may add another.
  quit(): void {
    let refused = false;
    const refusable = {
      preventDefault() {
        refused = true;
      },
    };
    app.emit('before-quit', refusable);
    if (refused) return;
    for (const window of [...windows]) window.close();
    if (windows.size) return; // one refused
    app.emit('will-quit', refusable);
    if (!refused) app.exit(0);
  },
  // Leaving this way asks nobody: neither `before-quit` nor `will-quit` is sent and no window is
  // closed. Listeners of `quit` must finish synchronously, since the process ends right after
  // them.
  exit(code): void {
    app.emit('quit', {}, code);
    process.exit(code);
  },
} satisfies Like<Electron.App>);

/** Electron is ready some time after the program's first file has run to its end; timers run before. */
export async function begin(program: string) {
  // The import also waits for the program's top-level awaits. A program that awaited `whenReady`
  // there would hang, as that promise is resolved only further down.
  await import(program);
  await new Promise((done) => setTimeout(done, 300));
  // The flag comes first because listeners of `ready` call guarded functions at once. They also
  // run before whatever waits for `whenReady`, since promise callbacks wait until the current code
  // has ended.
  isReady = true;
  getReady();
  app.emit('ready');
}

type ToPage = (url: string) => Response | Promise<Response>;
const protocols = new Map<string, ToPage>();
export const protocol = {
  registerSchemesAsPrivileged: () => before('registerSchemesAsPrivileged'),
  isProtocolHandled: (scheme) => after('protocol', protocols.has(scheme)),
  unhandle: (scheme) => void protocols.delete(scheme),
  // The answer receives an object with nothing but `url`; a handler that reads the method or
  // headers of its request finds them undefined.
  handle: (scheme, answer) => void protocols.set(scheme, (url) => answer({ url } as Request)),
} satisfies Like<Electron.Protocol>;

/**
 * Handlers for `invoke`, one for each channel. Messages sent without waiting for an answer don't
 * pass through here but arrive as events on `ipcMain`.
 */
const requests = new Map<string, (event: any, ...args: any[]) => unknown>();
export const ipcMain = Object.assign(new EventEmitter(), {
  handle(channel, answer) {
    if (requests.has(channel)) throw new Error(`Attempted to register a second handler for '${channel}'`);
    requests.set(channel, answer);
  },
  removeHandler: (channel) => void requests.delete(channel),
} satisfies Like<Electron.IpcMain>);

/**
 * Being in this set is what it means for a window to exist: `isDestroyed` asks it, and `quit` goes
 * on only once it is empty.
 */
export const windows = new Set<BrowserWindow>();
export class BrowserWindow extends EventEmitter implements Like<Electron.BrowserWindow> {
  /**
   * `Page` is declared further down. That works because this runs when a window is made, not when
   * the module loads.
   */
  webContents = new Page() as Page & Electron.WebContents;
  private visible = false;
  private bounds: Electron.Rectangle;
  constructor(readonly options: Electron.BrowserWindowConstructorOptions) {
    // Checked before `super()`, so a window made too early throws before it gets a page or joins
    // `windows`.
    after('BrowserWindow');
    super();
    const { x = 0, y = 0, width = 800, height = 600 } = options;
    this.bounds = { x, y, width, height };
    windows.add(this);
  }
  /**
   * The page's scripts have run before either event is sent. If reading or running one of them
   * fails, the promise rejects and neither event comes.
   */
  async loadURL(url: string) {
    const { preload } = this.options.webPreferences!;
    await this.webContents.open(url, preload!);
    this.emit('ready-to-show');
    this.webContents.emit('did-finish-load');
  }
  show() {
    events.push('show with the keyboard');
    this.visible = true;
    this.emit('show');
  }
  /**
   * Differs from `show` only in what it records, which tells a test whether the window was meant
   * to take the focus.
   */
  showInactive() {
    events.push('show');
    this.visible = true;
    this.emit('show');
  }
  hide() {
    this.visible = false;
    this.emit('hide');
  }
  isVisible = () => this.visible;
  isDestroyed = () => !windows.has(this);
  getBounds = () => ({ ...this.bounds });
  /**
   * Merges what is given into the old bounds: after `{ x: 10 }` a window of 800 by 600 keeps its
   * size and its `y`.
   */
  setBounds = (bounds: Partial<Electron.Rectangle>) => void Object.assign(this.bounds, bounds);
  setResizable() {}
  setAlwaysOnTop() {}
  setIgnoreMouseEvents() {}
  close() {
    let refused = false;
    this.emit('close', {
      preventDefault() {
        refused = true;
      },
    });
    if (!refused) this.destroy();
  }
  /**
   * Asks nobody, unlike `close`. The window leaves the set before `closed` is sent, so listeners
   * already see it as destroyed.
   */
  destroy() {
    windows.delete(this);
    this.emit('closed');
  }
}

/** A page without pictures: its preload and its first script run, so that the program's own bridge answers. */
class Page extends EventEmitter {
  readonly mainFrame = {};
  private url = '';
  private world: any;
  /**
   * Both ends of one line: `send` emits here, and `open` turns this same object into the preload's
   * `ipcRenderer`, so the listeners added there hear it.
   */
  private fromMain = new EventEmitter();
  getURL = () => this.url;
  setWindowOpenHandler() {}
  /**
   * Arguments are cloned as between real processes: the page can't change the sender's objects,
   * and a function among them throws.
   */
  send = (channel: string, ...args: unknown[]) => void this.fromMain.emit(channel, {}, ...structuredClone(args));
  run = (script: string) => runInContext(script, this.world);

  async open(url: string, preload: string) {
    this.url = url;
    const text = async (name: string) => (await protocols.get(new URL(url).protocol.slice(0, -1))!(new URL(name, url).href)).text();
    const html = await text(url);
    // There is no DOM, so the record is cut out of the HTML as text. It may span several lines and
    // ends at the first closing tag.
    const record = /<script type="application\/json" id="record">(.*?)<\/script>/s.exec(html)?.[1];
    const event = { sender: this, senderFrame: this.mainFrame };
    const ipcRenderer = Object.assign(this.fromMain, {
      invoke: async (channel: string, ...args: unknown[]) =>
        structuredClone(await requests.get(channel)!(event, ...structuredClone(args))) as any,
      send: (channel: string, ...args: unknown[]) => void ipcMain.emit(channel, event, ...structuredClone(args)),
    } satisfies Like<Electron.IpcRenderer>);
    // Beyond the language itself, the page's scripts find only these names; using another browser
    // global throws. `getElementById` gives the record whatever id is asked for.
    const world: any = createContext({ document: { getElementById: () => ({ textContent: record }) }, location: { reload() {} }, console });
    this.world = world;
    const contextBridge = {
      exposeInMainWorld(name, api) {
        world[name] = api;
      },
    } satisfies Like<Electron.ContextBridge>;
    world.require = () => ({ contextBridge, ipcRenderer });
    // The wrapper gives the preload a `module` and keeps its own names out of the page. It has to
    // run before the page's script, which may use what it exposes.
    this.run(`(() => { const module = { exports: {} }; ${readFileSync(preload, 'utf8')} })()`);
    this.run(await text('shell-page.js'));
  }
}

export const menus: { application?: Electron.Menu | null } = {}; // Electron's own unless the program sets one
export const Menu = {
  setApplicationMenu(menu) {
    menus.application = menu;
  },
  // The template is kept as it came, so that `Tray.items` later shows a test the very entries the
  // program wrote.
  buildFromTemplate: (items) => ({ items }) as any,
} satisfies Partial<typeof Electron.Menu>;
export const trays: Tray[] = [];
export class Tray extends EventEmitter implements Like<Electron.Tray> {
  items: Electron.MenuItemConstructorOptions[] = [];
  tooltip = '';
  constructor(public image: Electron.NativeImage) {
    after('Tray');
    super();
    if (image.isEmpty()) throw new Error('The tray has no image');
    trays.push(this);
  }
  setContextMenu(menu: Electron.Menu | null) {
    this.items = (menu as any).items;
  }
  setToolTip(text: string) {
    this.tooltip = text;
  }
  setImage(image: string | Electron.NativeImage) {
    this.image = image as Electron.NativeImage;
  }
  displayBalloon() {}
}
export const nativeImage = {
  // The file is read when `isEmpty` is called, not before; a missing file throws there.
  createFromPath: (path) => ({ isEmpty: () => !readFileSync(path).length }) as Electron.NativeImage,
  createEmpty() {
    const pictures: unknown[] = [];
    return { pictures, isEmpty: () => !pictures.length, addRepresentation: (picture: object) => void pictures.push(picture) } as any;
  },
} satisfies Partial<typeof Electron.nativeImage>;

const area = { x: 0, y: 0, width: 1280, height: 672 };
/**
 * The screen is 720 high and its work area 672, both from the top, which leaves 48 at the bottom
 * outside the work area.
 */
const display = { id: 1, bounds: { ...area, height: 720 }, workArea: area, scaleFactor: 1.5 } as Electron.Display;
export const screen = {
  getPrimaryDisplay: () => after('screen', display),
  getAllDisplays: () => after('screen', [display]),
  getCursorScreenPoint: () => after('screen', { x: 5, y: 5 }),
} satisfies Like<Electron.Screen>;

export const powerMonitor = Object.assign(new EventEmitter(), {
  getSystemIdleTime: () => after('powerMonitor', 0),
} satisfies Like<Electron.PowerMonitor>);
export const globalShortcut = {
  // `push` returns the new length, which is at least 1, so registering succeeds and is recorded in
  // one expression.
  register: (combination) => after('globalShortcut', events.push(`shortcut ${combination}`) > 0),
  isRegistered: () => after('globalShortcut', false),
  unregisterAll: () => after('globalShortcut', void events.push('shortcuts released')),
} satisfies Like<Electron.GlobalShortcut>;

export const session = {
  // A getter, so that importing `session` early is allowed and only reading this property too soon
  // throws.
  get defaultSession() {
    after('session');
    return { setPermissionRequestHandler() {}, setPermissionCheckHandler() {} } as unknown as Electron.Session;
  },
  fromPartition: () => after('session', {} as Electron.Session),
} satisfies Partial<typeof Electron.session>;
export const net = { request: (options) => request(options as any) as any } satisfies Partial<typeof Electron.net>;
export const autoUpdater = new EventEmitter();
export class Notification extends EventEmitter implements Like<Electron.Notification> {
  show() {}
}
export const safeStorage = {
  // Being async, this rejects when called too early instead of throwing.
  isAsyncEncryptionAvailable: async () => after('safeStorage', false),
} satisfies Like<Electron.SafeStorage>;
/**
 * These exist so that importing them by name works; calling a method on one throws.
 */
export const clipboard = {};
export const desktopCapturer = {};
export const shell = {};
