/**
 * The real page in Chromium, as it was built to `dist/page`. What is behind it is a `Host`: the program's own handlers, or a
 * record that a test holds still. `openPanel` gives a page of its own storage; `shoot` takes its picture.
 */
import { join } from 'node:path';
import { build } from 'esbuild';
import type { BrowserContextOptions, Page } from 'playwright-core';
import type { Notices } from '../../desktop/bridge/contract.ts';
import type { Lang } from '../../desktop/bridge/records/language.ts';
import type { RendererData } from '../../desktop/bridge/records/page.ts';
import { getBrowser } from './chromium.ts';
import { fileAnswer, MISSING } from './files.ts';

export interface Host {
  record(): Partial<RendererData>;
  ask(name: string, args: unknown[]): unknown;
  tell(name: string, args: unknown[]): void;
  /** Called once with the road to the page. */
  pushes?(push: (name: string, value?: unknown) => void): void;
}
export interface PanelOptions {
  host: Host;
  size?: { width: number; height: number };
  storage?: Record<string, string>; // the page's browser storage; the tour is over unless it says otherwise
  theme?: 'dark' | 'light';
  pixel?: boolean;
  now?: Date | string; // the page's clock starts here and runs on
  open?: boolean; // opens the panel by a click on the pet; true by default
  context?: BrowserContextOptions;
  mobile?: boolean;
}
export interface PanelPage extends Page {
  push<N extends keyof Notices>(name: N, value?: Notices[N]): Promise<void>;
  /** Errors of the page; a test that expects none looks here. */
  errors: string[];
  /** Addresses outside the page's own files. */
  foreign: string[];
}

const ORIGIN = 'http://localhost/'; // the microphone is only there for an address that is this computer's own

let bridge: Promise<string> | undefined;

export async function openPanel(options: PanelOptions): Promise<PanelPage> {
  bridge ??= bundleBridge();
  const { host, size = { width: 430, height: 780 }, open = true } = options;
  const context = await (await getBrowser()).newContext({
    viewport: size,
    locale: 'pt-BR',
    timezoneId: 'America/Sao_Paulo',
    ...options.context,
  });
  const page = Object.assign(await context.newPage(), { errors: [] as string[], foreign: [] as string[] }) as PanelPage;
  page.on('pageerror', (error) => page.errors.push(String(error)));
  page.on('console', (message) => message.type() === 'error' && page.errors.push(message.text()));

  await context.route('**', (route) => {
    const url = route.request().url();
    if (!url.startsWith(ORIGIN)) {
      page.foreign.push(url);
      return route.abort();
    }
    const path = new URL(url).pathname.slice(1) || 'index.html';
    return route.fulfill(fileAnswer(join('dist/page', path)) ?? MISSING);
  });
  await context.exposeFunction('hostAsk', async (name: string, args: unknown[]) => host.ask(name, args));
  await context.exposeFunction('hostTell', (name: string, args: unknown[]) => host.tell(name, args));
  await context.exposeFunction('hostRecord', () => host.record());
  if (options.now) await page.clock.install({ time: options.now });
  await page.addInitScript(
    ([storage, mobile]) => {
      if (!sessionStorage.getItem('seeded')) for (const [key, value] of Object.entries(storage)) localStorage.setItem(key, value);
      sessionStorage.setItem('seeded', '1');
      if (mobile) Object.assign(globalThis, { PEVANTO_MOBILE: true });
      Object.assign(globalThis, { ZALMIR3D: {} }); // the line look shows also before the 3D pets are built
    },
    [storageOf(options), options.mobile] as const,
  );
  await page.addInitScript({ content: `globalThis.hostFirst = ${JSON.stringify(host.record())};\n${await bridge}` });

  page.push = (name, value) => page.evaluate(([n, v]) => (globalThis as any).hostPush(n, v), [name, value] as const);
  host.pushes?.((name, value) => void page.push(name as keyof Notices, value as never).catch(() => {}));
  await page.goto(ORIGIN);
  await page.waitForSelector('.pet-hit');
  if (open && !options.mobile) await page.click('.pet-hit');
  return page;
}

function storageOf({ storage, theme, pixel }: PanelOptions): Record<string, string> {
  const style = pixel ? 'pixel' : '3d';
  return {
    'zalmir.tour': '1',
    'zalmir.tips': 'off',
    'zalmir.tweaks': JSON.stringify({ theme: theme ?? 'dark', zalmirStyle: style, lunaStyle: style }),
    ...storage,
  };
}

/** The page's own bridge over functions of this process. */
async function bundleBridge(): Promise<string> {
  const { outputFiles } = await build({
    stdin: {
      resolveDir: process.cwd(),
      loader: 'ts',
      contents: `
        import { createBridge, pageGlobals } from './desktop/bridge/bridge.ts';
        import { createListeners } from './desktop/bridge/page-listeners.ts';
        const world = globalThis as any;
        const { hear, push } = createListeners();
        world.hostPush = push;
        const bridge = createBridge({
          ask: (name, args) => world.hostAsk(name, args),
          tell: (name, args) => void world.hostTell(name, args),
          hear,
        });
        Object.assign(world, pageGlobals(bridge, world.hostFirst));`,
    },
    bundle: true,
    write: false,
    format: 'iife',
    target: 'chrome111',
  });
  return outputFiles[0]!.text;
}

/** A host that only holds a record: every request is noted, and answered from `answers`. */
export function stillHost(record: Partial<RendererData>, answers: Record<string, (...args: any[]) => unknown> = {}) {
  const asked: [string, ...unknown[]][] = [];
  const host: Host & { asked: typeof asked } = {
    asked,
    record: () => record,
    ask(name, args) {
      asked.push([name, ...args]);
      if (Object.hasOwn(answers, name)) return answers[name]!(...args);
      return name === 'get-data' ? record : null;
    },
    tell: (name, args) => void asked.push([name, ...args]),
  };
  return host;
}

/** Waits until the page's notice says so. */
export const said = (page: Page, text: string) => page.waitForSelector(`.undo-toast:has-text(${JSON.stringify(text)})`);

/** Everything that just opened stands in its place. */
export const settled = (page: Page) =>
  page.waitForFunction(() =>
    document
      .getAnimations()
      .filter(({ timeline }) => timeline === document.timeline) // the others go by how far somebody scrolled
      .every(({ effect, playState }) => playState !== 'running' || effect?.getTiming().iterations === Infinity),
  );

/** What a page draws by itself in so many ms. */
export const costOf = (page: Page, ms: number) =>
  page.evaluate(async (ms) => {
    let frames = 0;
    const ask = globalThis.requestAnimationFrame;
    globalThis.requestAnimationFrame = (step) => {
      frames++;
      return ask(step);
    };
    await new Promise((done) => setTimeout(done, ms));
    globalThis.requestAnimationFrame = ask;
    const running = document.getAnimations().filter(({ playState }) => playState === 'running');
    return { frames, animations: running.map((animation) => (animation as CSSAnimation).animationName) };
  }, ms);

/** Takes the page's picture to look at, over a plain desktop colour. */
export async function shoot(page: Page, name: string, folder = 'dist/pictures'): Promise<void> {
  await page.addStyleTag({
    content: 'html { background: #56616b !important } html:has([data-theme="light"]) { background: #c3cccf !important }',
  });
  await page.evaluate(() => document.fonts.ready);
  await page.screenshot({ path: join(folder, `${name}.png`) });
}

export type Picture = { lang: Lang; theme: 'dark' | 'light'; pixel: boolean };
/** Every way that a screen can look, for a loop that takes pictures. */
export const LOOKS: Picture[] = (['pt', 'en'] as const).flatMap((lang) =>
  (['dark', 'light'] as const).flatMap((theme) => [false, true].map((pixel) => ({ lang, theme, pixel }))),
);
