/** A host for tests: keeps what it was asked, fires any event, and shows nothing. */
import type { Point } from '../bridge/records/page.ts';
import { Events } from './events.ts';
import type {
  Bounds,
  Display,
  HostFacts,
  MenuItem,
  PermissionAsked,
  Shell,
  ShellEvents,
  ShellWindow,
  Tray,
  Updater,
  UpdaterEvents,
  WindowEvents,
  WindowOptions,
} from './shell.ts';

/**
 * Plays the desktop host in memory so that tests can drive the program without a screen. Calls
 * coming from the program land in plain public fields (`asked`, `windows`, `notices`, `trayIcon`),
 * and a test reads those or sets them beforehand to choose what the host will report. Events
 * travel the other way: the test calls `fire` on the shell, a window or the updater, and the
 * program's handlers run. The windows and the tray icon are made by the shell's own `open` and
 * `tray`, while an updater exists once a test puts one in `updates`.
 */
class RecordingWindow extends Events<WindowEvents> implements ShellWindow {
  pushed: [name: string, value?: unknown][] = [];
  visible = false;
  focused = false;
  ignoresMouse = false;
  onTop = 0;
  reloads = 0;
  constructor(
    public options: WindowOptions,
    public bounds = options.bounds,
  ) {
    super();
  }
  /**
   * The focus is noted before the early return, so `show(false)` on a visible window still changes
   * `focused` but fires no second 'show'.
   */
  show(focus = true) {
    this.focused = focus;
    if (this.visible) return;
    this.visible = true;
    this.fire('show');
  }
  hide() {
    if (!this.visible) return;
    this.visible = false;
    this.fire('hide');
  }
  isVisible = () => this.visible;
  /**
   * Copies go out here and come in at `setBounds`, so a caller that edits its own object can't
   * move the window, and the bounds in `options` stay as they were given.
   */
  getBounds = () => ({ ...this.bounds });
  setBounds(b: Bounds) {
    this.bounds = { ...b };
  }
  setOnTop() {
    this.onTop++;
  }
  ignoreMouse(on: boolean) {
    this.ignoresMouse = on;
  }
  push(name: string, value?: unknown) {
    // A missing value leaves a one-element entry, so a test can compare with `['name']`; null
    // counts as a value and is kept.
    this.pushed.push(value === undefined ? [name] : [name, value]);
  }
  reload() {
    this.reloads++;
  }
  /**
   * A handler refuses by calling the function it receives. The flag is read as soon as `fire`
   * returns, so a refusal that comes after an await is too late and the window is destroyed.
   */
  close() {
    let refused = false;
    this.fire('close', () => {
      refused = true;
    });
    if (!refused) this.destroy();
  }
  destroy() {
    this.visible = false;
    this.fire('closed');
  }
  run = async (_script: string): Promise<any> => undefined;
  key = async () => {};
  moveMouse = async (_to: Point) => {};
  capture = async (_area?: Bounds) => Buffer.alloc(0);
}

class RecordingTray implements Tray {
  items: MenuItem[] = [];
  tooltip = '';
  images: { scale: number; dataUrl: string }[] = [];
  balloons: [title: string, text: string][] = [];
  constructor(
    readonly imageFile: string,
    readonly click: () => void,
  ) {}
  setMenu(items: MenuItem[]) {
    this.items = items;
  }
  setTooltip(text: string) {
    this.tooltip = text;
  }
  setImage(images: { scale: number; dataUrl: string }[]) {
    this.images = images;
  }
  balloon(title: string, text: string) {
    this.balloons.push([title, text]);
  }
}

export class RecordingUpdater extends Events<UpdaterEvents> implements Updater {
  checks = 0;
  installs: { silent: boolean }[] = [];
  /**
   * Counts the call and nothing more: the test itself fires 'available', 'none' or 'error' to play
   * the outcome.
   */
  check() {
    this.checks++;
  }
  install(options: { silent: boolean }) {
    this.installs.push(options);
  }
}

export class RecordingShell extends Events<ShellEvents> implements Shell {
  facts: HostFacts = {
    host: 'recording',
    installed: false,
    version: '1.2.3',
    executable: '/opt/pevanto',
    userData: '/nowhere',
    pageFolder: '/nowhere/page',
    pageAddress: 'page://pevanto/',
  };
  asked: [what: string, ...details: unknown[]][] = []; // in order
  windows: RecordingWindow[] = [];
  answers = new Map<string, (...args: any[]) => unknown>();
  /**
   * Refuses every permission until the program hands in its own rule through `permissions`; a test
   * then calls this field to try that rule.
   */
  allowed: (asked: PermissionAsked) => boolean = () => false;
  /**
   * One screen whose work area is 40 units shorter than its bounds (1080 - 1040), as with a
   * taskbar at the bottom.
   */
  screens: Display[] = [
    { bounds: { x: 0, y: 0, width: 1920, height: 1080 }, workArea: { x: 0, y: 0, width: 1920, height: 1040 }, scale: 1 },
  ];
  pointer: Point | null = { x: 0, y: 0 };
  idle = 0;
  alone = true; // no other copy runs
  taken: string[] = []; // shortcuts of other programs
  shortcuts = new Map<string, () => void>();
  notices: [title: string, text: string, click?: () => void][] = [];
  trayIcon: RecordingTray | null = null;
  updates: RecordingUpdater | null = null;
  clipboard = '';
  picture: Buffer | null = null;

  /** The page's side of a request or message. */
  ask = (name: string, ...args: unknown[]): any => this.answers.get(name)!(...args);

  setProfileFolder(folder: string) {
    this.asked.push(['setProfileFolder', folder]);
    // The facts change too, so whoever reads `userData` after this call gets the new folder.
    this.facts.userData = folder;
  }
  addSwitch(name: string, value?: string) {
    this.asked.push(['addSwitch', name, value]);
  }
  withoutVideoCard() {
    this.asked.push(['withoutVideoCard']);
  }
  async lock() {
    this.asked.push(['lock']);
    return this.alone;
  }
  async ready() {
    this.asked.push(['ready']);
  }
  /**
   * The window starts hidden and `boot` isn't called; a test that wants the page's record calls
   * `options.boot()` itself.
   */
  open(o: WindowOptions) {
    const window = new RecordingWindow(o);
    this.windows.push(window);
    this.asked.push(['open', o.page]);
    return window;
  }
  answer(name: string, f: (...args: any[]) => unknown) {
    this.answers.set(name, f);
  }
  permissions(allowed: (asked: PermissionAsked) => boolean) {
    this.allowed = allowed;
  }
  displays = () => this.screens;
  cursor = () => this.pointer;
  idleSeconds = async () => this.idle;

  tray(imageFile: string, click: () => void) {
    this.trayIcon = new RecordingTray(imageFile, click);
    return this.trayIcon;
  }
  notify(title: string, text: string, click?: () => void) {
    // Without a click handler the entry has two elements, not a third one that is undefined, which
    // keeps comparisons short.
    this.notices.push(click ? [title, text, click] : [title, text]);
  }
  shortcut(combination: string, f: () => void) {
    // A combination listed in `taken` is refused and not stored. The strings must match exactly.
    if (this.taken.includes(combination)) return false;
    this.shortcuts.set(combination, f);
    return true;
  }
  /**
   * Looks at the shortcuts this program holds, not at `taken`, so it is false for a combination
   * that another program owns.
   */
  shortcutTaken = (combination: string) => this.shortcuts.has(combination);
  releaseShortcuts() {
    this.asked.push(['releaseShortcuts']);
    this.shortcuts.clear();
  }
  clipboardText = async () => this.clipboard;
  async screenPicture(width: number, height: number) {
    this.asked.push(['screenPicture', width, height]);
    return this.picture;
  }
  async openExternal(address: string) {
    this.asked.push(['openExternal', address]);
  }
  async openFolder(folder: string) {
    this.asked.push(['openFolder', folder]);
    return true;
  }
  showFile(file: string) {
    this.asked.push(['showFile', file]);
  }
  startAtLogin(on: boolean) {
    this.asked.push(['startAtLogin', on]);
  }
  updater = () => this.updates;
  /**
   * Plain Base64 there and back, so a round trip gives the same text: 'abc' becomes 'YWJj' and
   * then 'abc' again.
   */
  secrets = {
    available: async () => true,
    encrypt: async (text: string) => Buffer.from(text).toString('base64'),
    decrypt: async (data: string) => Buffer.from(data, 'base64').toString(),
  };
  languages = () => ['pt-BR'];
  processes = async () => [];
  relaunch(executable: string, args: string[]) {
    this.asked.push(['relaunch', executable, args]);
  }
  /**
   * Keeps the order that `Shell` promises: 'quit-asked', the windows, 'will-quit'. Windows are
   * destroyed, not closed, so a handler that refuses 'close' can't hold up the quit.
   */
  quit() {
    this.asked.push(['quit']);
    this.fire('quit-asked');
    for (const w of this.windows) w.destroy();
    this.fire('will-quit');
  }
  exit(code: number) {
    // Only noted: the test process goes on, and no quit event is fired.
    this.asked.push(['exit', code]);
  }
}
