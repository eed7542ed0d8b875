/** The program's window, in a browser of its own. */
import type { Point } from '../bridge/records/page.ts';
import type { Browser, StartedBrowser } from './chromium-browser.ts';
import { createCutter } from './cutter.ts';
import type { DevToolsMessage } from './devtools.ts';
import { Events } from './events.ts';
import { createPageRoad, ORIGIN, type PageRoad } from './page-road.ts';
import type { Bounds, ShellWindow, WindowEvents, WindowOptions } from './shell.ts';

/**
 * Drives one browser process as the program's window, by DevTools commands and, under an X
 * display, by the browser's x helper. Opening begins in the constructor, and standing settles once
 * the browser has taken the page. Methods that need the browser queue behind that promise, through
 * soon where no result is handed back and through send where one is. What the page's session
 * reports comes in through hear, for this class or the road. The end of the process leads to
 * hasEnded, which fires 'closed'.
 */
interface WindowHost {
  started: StartedBrowser;
  display: boolean; // an X server shows the window
  root: string; // the folder with the page's files
  headless: boolean;
  dark: boolean; // the person's desktop is
  microphone: boolean;
  answer(name: string, args: unknown[]): unknown;
}

export class ChromiumWindow extends Events<WindowEvents> implements ShellWindow {
  /** Once the browser's process is gone, or couldn't start. */
  readonly ended: Promise<void>;
  private browser?: Browser;
  private standing: Promise<void>; // the browser has the program's page
  private bounds: Bounds;
  /**
   * Number of the latest setBounds call; work for an earlier one compares its own number and gives
   * up.
   */
  private moves = 0;
  private visible = false;
  private leaving = false;
  private firstLoad = true;
  private road: PageRoad;
  private cutter = createCutter({
    visible: () => this.visible,
    picture: () => this.capture(),
    width: () => this.bounds.width,
    cutTo: async (parts) => this.browser!.x?.cutTo(parts),
  });

  constructor(
    private host: WindowHost,
    private o: WindowOptions,
  ) {
    super();
    this.bounds = { ...o.bounds };
    this.road = createPageRoad({
      // Straight to the browser, not through this.send, which waits for standing: the page can ask
      // for its files while standing is still pending.
      send: (method, params) => this.browser!.toPage(method, params),
      root: host.root,
      record: o.boot,
      answer: host.answer,
      outlineChanged: () => this.cutToPage(),
    });
    this.standing = this.open();
    // A failed start takes the same way out as a closed window: the process is told to end, and
    // hasEnded runs once it has. The catch also keeps that failure from rejecting ended.
    this.ended = this.standing
      .catch((e) => {
        if (!this.leaving) console.error(e);
        host.started.end();
      })
      .then(() => host.started.ended)
      .then(() => this.hasEnded());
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
  /**
   * Under X a hidden window isn't minimised but cut to no parts at all. Headless, only the flag
   * and the event change.
   */
  private showOrHide() {
    if (this.host.display) this.cutToPage();
    else if (!this.host.headless) this.soon((browser) => browser.minimize(!this.visible));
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
    this.soon(async (browser) => {
      // Of two quick calls numbered 1 and 2, the first finds moves at 2 and skips its place, so
      // the window doesn't go to an outdated spot.
      if (move === this.moves) await browser.place(b);
      const real = await this.settled(browser, b, move);
      if (move === this.moves) this.bounds = real;
    });
  }
  /** A window manager moves the window some time after it was asked, and may have its own mind. */
  private async settled(browser: Browser, asked: Bounds, move: number): Promise<Bounds> {
    // One pixel off still counts as arrived: asked for x 100, a real 101 will do and 102 won't.
    const near = (real: Bounds) => (['x', 'y', 'width', 'height'] as const).every((side) => Math.abs(real[side] - asked[side]) <= 1);
    let real = await browser.bounds();
    // At most ten waits of 20 ms, about 200 ms and the calls between; after that, wherever the
    // window stands is taken as its place.
    for (let tries = 0; tries < 10 && move === this.moves && !near(real); tries++) {
      await new Promise((done) => setTimeout(done, 20));
      real = await browser.bounds();
    }
    return real;
  }
  setOnTop() {
    this.soon((browser) => browser.x?.setOnTop());
  }
  ignoreMouse() {} // cut to what it shows, the window takes no other clicks
  private cutToPage() {
    if (this.host.display) this.soon(this.cutter.cut);
  }

  // ---------------------------------------------------------------- the page

  push(name: string, value?: unknown) {
    this.soon(() => this.road.push(name, value));
  }
  reload() {
    this.soon((browser) => browser.toPage('Page.reload'));
  }
  close() {
    let refused = false;
    // Listeners run before fire returns, so a refusal counts only when given during the call, not
    // later.
    this.fire('close', () => {
      refused = true;
    });
    if (!refused) this.destroy();
  }
  destroy() {
    // Set before the browser goes, so that hasEnded fires no 'close' for an end that was asked
    // for.
    this.leaving = true;
    this.cutter.stop();
    this.host.started.end();
  }

  async run(script: string) {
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
    const named: Record<string, number> = { Enter: 13, Escape: 27, Tab: 9, Backspace: 8, ArrowUp: 38, ArrowDown: 40 };
    // Bits by position in the list: alt 1, control 2, meta 4, shift 8, as the protocol numbers
    // them. Control with shift gives 10.
    const held = ['alt', 'control', 'meta', 'shift'].reduce((sum, name, i) => sum + (modifiers.includes(name) ? 1 << i : 0), 0);
    // The mask 7 leaves shift out: shift with A still types, while control with a has 2 & 7 = 2
    // and sends a raw key without text.
    const text = key === 'Enter' ? '\r' : key.length === 1 && !(held & 7) ? key : undefined;
    const code = /^[a-z]$/i.test(key) ? `Key${key.toUpperCase()}` : key;
    const stroke = { key, code, modifiers: held, windowsVirtualKeyCode: named[key] ?? key.toUpperCase().charCodeAt(0) };
    await this.send('Input.dispatchKeyEvent', { type: text ? 'keyDown' : 'rawKeyDown', text, ...stroke });
    await this.send('Input.dispatchKeyEvent', { type: 'keyUp', ...stroke });
  }
  async moveMouse(to: Point) {
    await this.send('Input.dispatchMouseEvent', { type: 'mouseMoved', ...to });
  }
  async capture(area?: Bounds) {
    const clip = area && { ...area, scale: 1 };
    return Buffer.from((await this.send('Page.captureScreenshot', { format: 'png', optimizeForSpeed: true, clip })).data, 'base64');
  }

  /** What the browser's processes have used so far, in seconds. */
  async processes(): Promise<{ pid: number; type: string; seconds: number }[]> {
    await this.standing;
    const { processInfo } = await this.browser!.send('SystemInfo.getProcessInfo');
    return processInfo.map((p: any) => ({ pid: p.id, type: p.type, seconds: p.cpuTime }));
  }

  // ---------------------------------------------------------------- from its first moment to its last

  private async open() {
    const browser = await this.host.started.standing;
    this.browser = browser;
    browser.onPage((message) => this.hear(message));
    // Sent without waiting for each other's answers, but in this order: the road must catch
    // requests before the page is navigated to, since nothing else answers its address. One
    // failure rejects standing.
    await Promise.all([
      browser.send('Browser.grantPermissions', { origin: ORIGIN, permissions: this.host.microphone ? ['audioCapture'] : [] }),
      browser.toPage('Page.enable'),
      browser.toPage('Inspector.enable'),
      this.road.open(),
      browser.toPage('Emulation.setDefaultBackgroundColorOverride', { color: { r: 0, g: 0, b: 0, a: 0 } }),
      browser.x && browser.toPage('Emulation.setEmulatedMedia', { features: this.media() }),
      browser.place(this.bounds),
      browser.toPage('Page.navigate', { url: `${ORIGIN}/${this.o.page}` }), // in its turn: the browser does one after the other
    ]);
  }
  private media = () => [
    { name: 'prefers-color-scheme', value: this.host.dark ? 'dark' : 'light' },
    { name: 'prefers-reduced-transparency', value: 'reduce' }, // nothing can fade in over the desktop
  ];

  /** Once the window stands; a window that is going has nothing more to do. */
  private soon(f: (browser: Browser) => unknown) {
    // Errors end here, also those of f; if the start failed, f never runs.
    this.standing.then(() => f(this.browser!)).catch(() => {});
  }
  private async send(method: string, params: object) {
    await this.standing;
    return this.browser!.toPage(method, params);
  }

  /**
   * A load counts only once the road knows a context of the program's own page; otherwise the
   * event goes on to the road, which ignores it.
   */
  private hear(message: DevToolsMessage) {
    if (message.method === 'Inspector.targetCrashed') this.fire('gone', 'crashed', 1);
    else if (message.method === 'Page.loadEventFired' && this.road.isOpen()) this.loaded();
    else this.road.hear(message);
  }
  private loaded() {
    this.fire('loaded');
    if (this.firstLoad) this.fire('ready');
    this.firstLoad = false;
    this.cutToPage();
  }

  private hasEnded() {
    this.cutter.stop();
    if (!this.leaving) this.fire('close', () => {}); // it is gone already, whatever the program answers
    this.leaving = true;
    this.visible = false;
    this.fire('closed');
  }
}
