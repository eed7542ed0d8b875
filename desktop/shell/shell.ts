/**
 * What the program needs from whatever shows its window: Electron for installed users, a Chromium when it runs
 * from a clone, a recording one in tests. No rule of the program lives behind this interface.
 */
import type { Point } from '../bridge/records/page.ts';

export interface Bounds {
  x: number;
  y: number;
  width: number;
  height: number;
}
export interface Display {
  workArea: Bounds;
  bounds: Bounds;
  scale: number;
}

/** Known from the first moment, before the host is ready. */
export interface HostFacts {
  host: 'electron' | 'chromium' | 'recording';
  installed: boolean; // an installed build, not a development tree
  version: string;
  executable: string;
  userData: string; // the per-user folder that the host gives the program
  pageFolder: string; // the page's built files
  pageAddress: string; // what the address of each of the program's own pages begins with
}

export interface WindowOptions {
  page: string; // name in the page folder, e.g. 'index.html'
  bounds: Bounds;
  boot: () => unknown; // the record that the page has before its first script runs, made anew at each load
  title?: string;
}
export interface WindowEvents {
  ready: []; // the first load is painted: can be shown without a white flash
  loaded: []; // a load of the page has completed
  show: [];
  hide: [];
  close: [refuse: () => void]; // somebody wants to close it
  closed: [];
  gone: [reason: string, code: number]; // the page's process ended
  hung: [];
  answers: []; // answers again after it hung
}
export interface ShellWindow {
  on<E extends keyof WindowEvents>(event: E, f: (...args: WindowEvents[E]) => void): void;
  /** With or without the keyboard. */
  show(focus?: boolean): void;
  hide(): void;
  isVisible(): boolean;
  getBounds(): Bounds; // as last set or reported
  setBounds(b: Bounds): void;
  /** Above all other windows, full-screen ones included. */
  setOnTop(): void;
  /** Whether the mouse passes through. */
  ignoreMouse(on: boolean): void;
  push(name: string, data?: unknown): void;
  reload(): void;
  close(): void; // as the system's own command does: the program may refuse
  destroy(): void;
  // for the program's own checks
  run(script: string): Promise<any>; // the value that the script ends with, awaited; rejects when it throws
  key(key: string, modifiers?: string[]): Promise<void>;
  moveMouse(to: Point): Promise<void>;
  capture(area?: Bounds): Promise<Buffer>;
}

export interface MenuItem {
  label?: string;
  separator?: true;
  enabled?: boolean;
  click?: () => void;
  submenu?: MenuItem[];
}
export interface Tray {
  setMenu(items: MenuItem[]): void;
  setTooltip(text: string): void;
  setImage(pngs: { scale: number; dataUrl: string }[]): void;
  balloon(title: string, text: string): void;
}
export interface UpdaterEvents {
  checking: [];
  available: [version: string];
  none: [];
  downloaded: [version: string];
  error: [message: string];
}
export interface Updater {
  on<E extends keyof UpdaterEvents>(event: E, f: (...args: UpdaterEvents[E]) => void): void;
  check(): unknown; // what comes of it is told by the events, a failure too
  install(options: { silent: boolean }): void; // quits, installs, starts the program again
}
export interface ShellEvents {
  suspend: [];
  resume: [];
  lock: [];
  unlock: [];
  activate: []; // called again with no window (macOS)
  'second-start': [];
  'quit-asked': []; // a quit began, whatever its origin
  'will-quit': []; // the windows have closed; last steps before the process ends
  'session-end': []; // the operating system shuts down or the user signs out; nothing else may follow
  'process-gone': [kind: string, reason: string, code: number];
}
export interface ProcessUse {
  pid: number;
  type: string;
  cpu: number; // percent of one core since the previous reading
  wakes: number; // idle wake-ups a second since the previous reading
}

/** The page asks for something that a browser guards, such as the microphone. */
export interface PermissionAsked {
  permission: string; // 'media' for camera and microphone
  address: string; // of the page that asks
  media: string[]; // 'audio', 'video'
}

export interface Shell {
  readonly facts: HostFacts;
  on<E extends keyof ShellEvents>(event: E, f: (...args: ShellEvents[E]) => void): void;

  // before it is ready
  setProfileFolder(folder: string): void;
  addSwitch(name: string, value?: string): void;
  withoutVideoCard(): void;
  /** False when another copy holds the lock; that copy hears 'second-start'. */
  lock(): Promise<boolean>;
  ready(): Promise<void>;

  // the window and its page
  /** Hidden until `show`. What is asked of it before it stands is done once it does. */
  open(o: WindowOptions): ShellWindow;
  /** Takes a request or a one-way message of the page. */
  answer(name: string, f: (...args: any[]) => unknown): void;
  permissions(allowed: (asked: PermissionAsked) => boolean): void;
  displays(): Display[]; // the primary one first
  cursor(): Point | null; // null where the host can't tell
  idleSeconds(): Promise<number>; // since the last key or mouse input; 0 where the host can't tell

  // the desktop around it; null or false where the host has no such thing
  tray(imageFile: string, click: () => void): Tray | null;
  notify(title: string, text: string, click?: () => void): void;
  shortcut(combination: string, f: () => void): boolean | null;
  shortcutTaken(combination: string): boolean;
  releaseShortcuts(): void;
  clipboardText(): Promise<string>;
  screenPicture(width: number, height: number): Promise<Buffer | null>; // PNG of the primary display
  openExternal(address: string): Promise<void>;
  openFolder(folder: string): Promise<boolean>;
  showFile(file: string): void;
  startAtLogin(on: boolean): void;
  updater(): Updater | null;
  secrets: {
    /** Only when the operating system itself protects the key. */
    available(): Promise<boolean>;
    encrypt(text: string): Promise<string>; // base64
    decrypt(data: string): Promise<string>;
  };

  languages(): string[]; // the person's, most wanted first; empty where the host can't tell
  processes(): Promise<ProcessUse[]>;
  /** Once this copy has ended, starts another one. */
  relaunch(executable: string, args: string[]): void;
  /** The ordinary way: 'quit-asked', the windows close, 'will-quit', the process ends. */
  quit(): void;
  /** At once, without a further step. */
  exit(code: number): void;
}
