/** Window management that a browser doesn't offer, by the X protocol itself: no native code. */
// @ts-expect-error the package has no type declarations
import x11 from 'x11';
import type { Bounds, Display } from './shell.ts';

const call = <T>(f: (done: (e: Error | null, value: T) => void) => void) =>
  new Promise<T>((ok, no) => f((e, value) => (e ? no(e) : ok(value))));

/** All sizes are in the page's units; `scale` of them make a pixel of the screen. */
export class XDisplay {
  displays: Display[] = [];

  private constructor(
    readonly X: any,
    readonly root: number,
    readonly scale: number,
    private size: { width: number; height: number },
  ) {}

  static async connect(address: string): Promise<XDisplay> {
    const { client, screen } = await call<any>((done) => x11.createClient({ display: address }, done).on('error', () => {}));
    const { root, pixel_width: width, pixel_height: height } = screen[0];
    const settings = await property(client, root, client.atoms.RESOURCE_MANAGER);
    const dpi = Number(/^Xft\.dpi:\s*([\d.]+)/m.exec(settings.toString())?.[1] ?? 96);
    const display = new XDisplay(client, root, Math.max(1, Math.round((dpi / 96) * 4) / 4), { width, height });
    await display.readDisplays();
    return display;
  }

  async readDisplays() {
    const xinerama = await this.extension('xinerama');
    const screens: any[] = (xinerama && (await call<any>((done) => xinerama.QueryScreens(done)).catch(() => null))) || [];
    const whole = { x: 0, y: 0, ...this.size };
    const area = await property(this.X, this.root, await this.atom('_NET_WORKAREA'));
    const work = area.length < 16 ? whole : rectangle([0, 4, 8, 12].map((at) => area.readUInt32LE(at)));
    this.displays = (screens.length ? screens : [whole]).map((s) => {
      const bounds = { x: s.x, y: s.y, width: s.width, height: s.height };
      return { bounds: this.fromPixels(bounds), workArea: this.fromPixels(overlap(bounds, work) ?? bounds), scale: this.scale };
    });
  }

  /** Seconds since the last key or mouse input anywhere on this display. */
  async idle(): Promise<number> {
    const saver = await this.extension('screen-saver');
    return saver ? (await call<any>((done) => saver.QueryInfo(this.root, done))).idle / 1000 : 0;
  }

  /** The window whose name contains `mark`. */
  async find(mark: string): Promise<XWindow> {
    for (let tries = 0; tries < 400; tries++) {
      const open = [this.root];
      while (open.length) {
        const id = open.pop() as number;
        if ((await property(this.X, id, this.X.atoms.WM_NAME)).includes(mark)) return new XWindow(this, id);
        open.push(...((await call<any>((done) => this.X.QueryTree(id, done)).catch(() => null))?.children ?? []));
      }
      await new Promise((later) => setTimeout(later, 10));
    }
    throw new Error('The X server does not show the window');
  }

  atom = (name: string) => call<number>((done) => this.X.InternAtom(false, name, done));
  extension = (name: string) => call<any>((done) => this.X.require(name, done)).catch(() => null);

  fromPixels = (b: Bounds): Bounds => scaled(b, 1 / this.scale);
  toPixels = (b: Bounds): Bounds => scaled(b, this.scale);

  close() {
    this.X.terminate();
  }
}

export class XWindow {
  private at = rectangle([]); // in pixels, as all below
  private parts: Bounds[] = [];

  constructor(
    private display: XDisplay,
    private id: number,
  ) {}

  async getBounds(): Promise<Bounds> {
    const { X, root } = this.display;
    const { width, height } = await call<any>((done) => X.GetGeometry(this.id, done));
    const { destX: x, destY: y } = await call<any>((done) => X.TranslateCoordinates(this.id, root, 0, 0, done));
    return this.display.fromPixels({ x, y, width, height });
  }

  setBounds(b: Bounds) {
    const to = this.display.toPixels(b);
    const { x, y } = contentMoves(this.at, to);
    this.at = to;
    this.display.X.ConfigureWindow(this.id, to);
    if (x || y) this.cut(this.parts.map((part) => ({ ...part, x: part.x + x, y: part.y + y })));
  }

  /** No frame, not in the taskbar, above the others. */
  async float() {
    const hints = Buffer.alloc(20);
    hints.writeUInt32LE(2, 0); // decorations: none
    const motif = await this.display.atom('_MOTIF_WM_HINTS');
    this.display.X.ChangeProperty(0, this.id, motif, motif, 32, hints);
    this.display.X.ChangeWindowAttributes(this.id, { backgroundPixmap: 0 }); // what comes into sight isn't painted white first
    await this.state('_NET_WM_STATE_SKIP_TASKBAR');
    await this.setOnTop();
    await this.stayCut();
  }

  async setOnTop() {
    await this.state('_NET_WM_STATE_ABOVE');
    this.display.X.RaiseWindow(this.id);
  }

  /** Only these parts are shown and take the mouse. */
  cutTo(parts: Bounds[]) {
    return this.cut(parts.map((part) => this.display.toPixels(part)));
  }
  private async cut(parts: Bounds[]) {
    this.parts = parts;
    const { Kind, Op, Rectangles } = await this.display.extension('shape');
    const rectangles = this.parts.map((p) => [p.x, p.y, p.width, p.height]);
    for (const kind of [Kind.Bounding, Kind.Input]) Rectangles(Op.Set, kind, this.id, 0, 0, rectangles);
  }
  /** A browser makes its window whole again at each new size. */
  private async stayCut() {
    const shape = await this.display.extension('shape');
    shape.SelectInput(this.id, 1);
    this.display.X.on('event', ({ name, window, shaped }: any) => {
      if (name === 'ShapeNotify' && window === this.id && !shaped) this.cut(this.parts);
    });
  }

  /** Asks the window manager, as the desktop's own rules want it. */
  private async state(name: string) {
    const message = Buffer.alloc(32);
    message.writeInt8(33, 0); // ClientMessage
    message.writeInt8(32, 1);
    message.writeUInt32LE(this.id, 4);
    message.writeUInt32LE(await this.display.atom('_NET_WM_STATE'), 8);
    message.writeUInt32LE(1, 12); // add
    message.writeUInt32LE(await this.display.atom(name), 16);
    message.writeUInt32LE(1, 24); // from an application
    this.display.X.SendEvent(this.display.root, 0, 0x180000, message);
  }
}

const property = async (X: any, id: number, name: number): Promise<Buffer> =>
  (await call<any>((done) => X.GetProperty(0, id, name, 0, 0, 100_000, done)).catch(() => null))?.data ?? Buffer.alloc(0);
const rectangle = ([x = 0, y = 0, width = 0, height = 0]: number[]): Bounds => ({ x, y, width, height });
const scaled = (b: Bounds, by: number) => rectangle([b.x, b.y, b.width, b.height].map((n) => Math.round(n * by)));

/**
 * How far the page's content, which keeps to one corner, moves within a window of another size. A window that opens or
 * closes grows away from that corner; one that is dragged against the screen's edge gets lower on the other side.
 */
function contentMoves(from: Bounds, to: Bounds) {
  const x = from.x === to.x ? 0 : to.width - from.width;
  const opens = from.width !== to.width;
  return { x, y: (from.y === to.y) === opens ? 0 : to.height - from.height };
}

function overlap(a: Bounds, b: Bounds): Bounds | null {
  const x = Math.max(a.x, b.x);
  const y = Math.max(a.y, b.y);
  const width = Math.min(a.x + a.width, b.x + b.width) - x;
  const height = Math.min(a.y + a.height, b.y + b.height) - y;
  return width > 0 && height > 0 ? { x, y, width, height } : null;
}
