/** One window in a browser process of its own, driven over the DevTools pipe. */
import { type ChildProcess, spawn } from 'node:child_process';
import { randomBytes } from 'node:crypto';
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Point } from '../bridge/records/page.ts';
import { DevTools, type DevToolsMessage } from './devtools.ts';
import { Events } from './events.ts';
import { outline, solidPixels } from './outline.ts';
import { createPageRoad, ORIGIN, type PageRoad } from './page-road.ts';
import type { Bounds, ShellWindow, WindowEvents, WindowOptions } from './shell.ts';
import type { XDisplay, XWindow } from './x11.ts';

const HANGS_AFTER = 5000;
const TRIES = 5;

interface BrowserOptions {
  program: string;
  flags: string[];
  profile: string;
  root: string; // the folder with the page's files
  headless: boolean;
  display?: XDisplay; // none: headless, or a system without X
  address?: string; // of the X server
  dark: boolean; // the person's desktop is
  microphone: boolean;
  answer(name: string, args: unknown[]): unknown;
  previous?: Promise<void>; // a browser on the same profile that must have ended first
}

export class ChromiumWindow extends Events<WindowEvents> implements ShellWindow {
  readonly ended: Promise<void>;
  private end = () => {};
  private browser?: ChildProcess;
  private tools?: DevTools;
  private session = '';
  private road: PageRoad;
  private windowId = 0;
  private x?: XWindow;
  private bounds: Bounds;
  private moves = 0;
  private visible = false;
  private leaving = false;
  private over = false;
  private firstLoad = true;
  private standing: Promise<void>;
  private cutting?: NodeJS.Timeout;
  private cuts = 0;

  constructor(
    private host: BrowserOptions,
    private o: WindowOptions,
  ) {
    super();
    this.bounds = { ...o.bounds };
    this.road = createPageRoad({
      send: this.send,
      root: host.root,
      record: o.boot,
      answer: host.answer,
      outlineChanged: () => this.cutToPage(),
    });
    this.ended = new Promise((ok) => {
      this.end = ok;
    });
    this.standing = this.open();
    this.standing.catch((e) => {
      if (!this.leaving) console.error(e);
      this.browser?.kill();
      this.hasEnded();
    });
  }

  // ---------------------------------------------------------------- place and sight

  show() {
    if (this.visible) return;
    this.visible = true;
    this.fire('show');
    this.showOrHide();
  }
  hide() {
    if (!this.visible) return;
    this.visible = false;
    this.fire('hide');
    this.showOrHide();
  }
  private showOrHide() {
    if (this.host.display) return this.cutToPage();
    const bounds = { windowState: this.visible ? 'normal' : 'minimized' };
    if (!this.host.headless) this.soon(() => this.tools!.send('Browser.setWindowBounds', { windowId: this.windowId, bounds }));
  }
  isVisible() {
    return this.visible;
  }
  getBounds() {
    return { ...this.bounds };
  }
  setBounds(b: Bounds) {
    this.bounds = { ...b };
    const move = ++this.moves;
    this.soon(async () => {
      if (move === this.moves) await this.place(b);
      const real = await this.settled(b, move);
      if (move === this.moves) this.bounds = real;
    });
  }
  /** A window manager moves the window some time after it was asked, and may have its own mind. */
  private async settled(asked: Bounds, move: number): Promise<Bounds> {
    const near = (real: Bounds) => (['x', 'y', 'width', 'height'] as const).every((side) => Math.abs(real[side] - asked[side]) <= 1);
    let real = await this.readBounds();
    for (let tries = 0; tries < 10 && move === this.moves && !near(real); tries++) {
      await new Promise((done) => setTimeout(done, 20));
      real = await this.readBounds();
    }
    return real;
  }
  setOnTop() {
    this.soon(() => this.x?.setOnTop());
  }
  ignoreMouse() {} // cut to what it shows, the window takes no other clicks

  /**
   * A browser's window is never see-through: it is cut to what the page shows. Things may still be moving, so it looks
   * again for a while. A pet that hops keeps the room that it hops in until it stands.
   */
  private cutToPage() {
    clearTimeout(this.cutting);
    if (!this.host.display) return;
    const turn = ++this.cuts;
    let seen: ReturnType<typeof solidPixels> | undefined;
    const cut = async ([wait, ...more]: number[]): Promise<void> => {
      if (!this.visible) return this.x?.cutTo([]);
      const picture = solidPixels(await this.capture());
      if (turn !== this.cuts || !this.visible) return;
      if (wait && seen?.width === picture.width) for (let i = 0; i < seen.solid.length; i++) picture.solid[i]! |= seen.solid[i]!;
      seen = picture;
      await this.x?.cutTo(outline(picture, this.bounds.width / picture.width));
      if (wait) this.cutting = setTimeout(() => cut(more).catch(() => {}), wait);
    };
    this.soon(() => cut([120, 250, 500, 1000]));
  }

  // ---------------------------------------------------------------- the page

  push(name: string, value?: unknown) {
    this.soon(() => this.road.push(name, value));
  }
  reload() {
    this.soon(() => this.send('Page.reload'));
  }
  close() {
    let refused = false;
    this.fire('close', () => {
      refused = true;
    });
    if (!refused) this.destroy();
  }
  destroy() {
    this.leaving = true;
    clearTimeout(this.cutting);
    if (this.tools) this.tools.send('Browser.close').catch(() => {});
    else this.browser?.kill();
    setTimeout(() => this.browser?.kill('SIGKILL'), HANGS_AFTER).unref();
  }

  async run(script: string) {
    await this.standing;
    const { result, exceptionDetails: failure } = await this.send('Runtime.evaluate', {
      expression: script,
      awaitPromise: true,
      returnByValue: true,
      userGesture: true,
    });
    if (failure) throw new Error(failure.exception?.description ?? failure.text);
    return result.value;
  }
  async key(key: string, modifiers: string[] = []) {
    await this.standing;
    const named: Record<string, number> = { Enter: 13, Escape: 27, Tab: 9, Backspace: 8, ArrowUp: 38, ArrowDown: 40 };
    const held = ['alt', 'control', 'meta', 'shift'].reduce((sum, name, i) => sum + (modifiers.includes(name) ? 1 << i : 0), 0);
    const text = key === 'Enter' ? '\r' : key.length === 1 && !(held & 7) ? key : undefined;
    const code = /^[a-z]$/i.test(key) ? `Key${key.toUpperCase()}` : key;
    const stroke = { key, code, modifiers: held, windowsVirtualKeyCode: named[key] ?? key.toUpperCase().charCodeAt(0) };
    await this.send('Input.dispatchKeyEvent', { type: text ? 'keyDown' : 'rawKeyDown', text, ...stroke });
    await this.send('Input.dispatchKeyEvent', { type: 'keyUp', ...stroke });
  }
  async moveMouse(to: Point) {
    await this.standing;
    await this.send('Input.dispatchMouseEvent', { type: 'mouseMoved', ...to });
  }
  async capture(area?: Bounds) {
    await this.standing;
    const clip = area && { ...area, scale: 1 };
    return Buffer.from((await this.send('Page.captureScreenshot', { format: 'png', optimizeForSpeed: true, clip })).data, 'base64');
  }

  /** What the browser's processes have used so far, in seconds. */
  async processes(): Promise<{ pid: number; type: string; seconds: number }[]> {
    await this.standing;
    const { processInfo } = await this.tools!.send('SystemInfo.getProcessInfo');
    return processInfo.map((p: any) => ({ pid: p.id, type: p.type, seconds: p.cpuTime }));
  }

  // ---------------------------------------------------------------- underneath

  private send = (method: string, params: object = {}) => this.tools!.send(method, params, this.session);

  /** Once the window stands; a window that is going has nothing more to do. */
  private soon(f: () => unknown) {
    this.standing.then(f).catch(() => {});
  }

  private async open() {
    await this.host.previous;
    for (let tries = 1; ; tries++) {
      if (this.leaving) throw new Error('closed before it stood');
      const { browser, mark } = this.launch();
      const ended = new Promise<never>((_, no) => browser.once('error', no).once('exit', () => no(new Error('The browser has ended'))));
      try {
        await Promise.race([this.connect(browser, mark), ended]);
        browser.once('exit', () => this.hasEnded());
        return;
      } catch (e) {
        // a browser of an earlier run that was killed may still be on its way out, and hold the profile
        if (!browser.pid || tries === TRIES) throw e;
        await new Promise((later) => setTimeout(later, 500));
      }
    }
  }

  private launch() {
    const { host, bounds } = this;
    const mark = `pevanto-${randomBytes(6).toString('hex')}`;
    mkdirSync(join(host.profile, 'Default'), { recursive: true, mode: 0o700 });
    try {
      const frameless = { browser: { custom_chrome_frame: false } };
      writeFileSync(join(host.profile, 'Default', 'Preferences'), JSON.stringify(frameless), { flag: 'wx' });
    } catch {} // kept from an earlier start
    const browser = spawn(
      host.program,
      [
        ...host.flags,
        `--user-data-dir=${host.profile}`,
        '--remote-debugging-pipe',
        `--window-size=${bounds.width},${bounds.height}`,
        `--window-position=${host.display ? '20000,20000' : `${bounds.x},${bounds.y}`}`, // out of sight until it is shown
        `--app=data:text/html,<title>${mark}</title>`,
      ],
      {
        env: { ...process.env, ...(host.address ? { DISPLAY: host.address } : {}) },
        stdio: ['ignore', 'ignore', process.env.SHELL_LOG ? 'inherit' : 'ignore', 'pipe', 'pipe'],
        detached: true, // Ctrl+C in the terminal is ours: we end it in order
      },
    );
    this.browser = browser;
    return { browser, mark };
  }

  private async connect(browser: ChildProcess, mark: string) {
    const { microphone } = this.host;
    this.tools = new DevTools(browser);
    this.tools.on((m) => this.hear(m));
    const target = await this.firstPage();
    this.session = (await this.tools.send('Target.attachToTarget', { targetId: target, flatten: true })).sessionId;
    this.windowId = (await this.tools.send('Browser.getWindowForTarget', { targetId: target })).windowId;
    await Promise.all([
      this.tools.send('Browser.grantPermissions', { origin: ORIGIN, permissions: microphone ? ['audioCapture'] : [] }),
      this.send('Page.enable'),
      this.send('Inspector.enable'),
      this.road.open(),
      this.send('Emulation.setDefaultBackgroundColorOverride', { color: { r: 0, g: 0, b: 0, a: 0 } }),
      this.host.display && this.send('Emulation.setEmulatedMedia', { features: this.media() }),
      this.findOnDisplay(mark),
    ]);
    await this.place(this.bounds);
    await this.send('Page.navigate', { url: `${ORIGIN}/${this.o.page}` });
  }

  private media = () => [
    { name: 'prefers-color-scheme', value: this.host.dark ? 'dark' : 'light' },
    { name: 'prefers-reduced-transparency', value: 'reduce' }, // nothing can fade in over the desktop
  ];

  private async firstPage(): Promise<string> {
    const found = new Promise<string>((ok) => {
      this.tools!.on((m) => {
        if (m.method === 'Target.targetCreated' && m.params.targetInfo.type === 'page') ok(m.params.targetInfo.targetId);
      });
    });
    await this.tools!.send('Target.setDiscoverTargets', { discover: true });
    return found;
  }

  private async findOnDisplay(mark: string) {
    if (!this.host.display) return;
    this.x = await this.host.display.find(mark);
    await this.x.cutTo([]);
    await this.x.float();
  }

  private async place(b: Bounds) {
    if (this.x) return this.x.setBounds(b);
    const { x: left, y: top, width, height } = b;
    await this.tools!.send('Browser.setWindowBounds', { windowId: this.windowId, bounds: { left, top, width, height } });
  }
  private async readBounds(): Promise<Bounds> {
    if (this.x) return this.x.getBounds();
    const { bounds: b } = await this.tools!.send('Browser.getWindowBounds', { windowId: this.windowId });
    return { x: b.left, y: b.top, width: b.width, height: b.height };
  }

  private hasEnded() {
    if (this.over) return;
    this.over = true;
    clearTimeout(this.cutting);
    if (!this.leaving) this.fire('close', () => {}); // it is gone already, whatever the program answers
    this.leaving = true;
    this.visible = false;
    this.end();
    this.fire('closed');
  }

  private hear(message: DevToolsMessage) {
    const { method, params, sessionId } = message;
    if (method === 'Target.targetCreated') {
      const { type, openerId, targetId } = params.targetInfo;
      if (type === 'page' && openerId) this.tools!.send('Target.closeTarget', { targetId }).catch(() => {}); // one window only
    }
    if (!sessionId || sessionId !== this.session) return;
    if (method === 'Inspector.targetCrashed') this.fire('gone', 'crashed', 1);
    else if (method === 'Page.loadEventFired' && this.road.isOpen()) this.loaded();
    else this.road.hear(message);
  }

  private loaded() {
    this.fire('loaded');
    if (this.firstLoad) this.fire('ready');
    this.firstLoad = false;
    this.cutToPage();
  }
}
