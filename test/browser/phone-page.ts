/** The phone's whole page in Chromium, as it was built to `mobile/www`, with a stand-in for the Android part. */
import { join } from 'node:path';
import { build } from 'esbuild';
import type { BrowserContext, Page } from 'playwright-core';
import type { PhoneEvents, PhoneState } from '../../mobile/src/native.ts';
import type { Disk, StandIn } from '../../mobile/stand-in/native-part.ts';
import { getBrowser } from './chromium.ts';
import { fileAnswer, MISSING } from './files.ts';

export interface PhonePage extends Page {
  errors: string[];
  calls(method: string): Promise<any[]>;
  fire<K extends keyof PhoneEvents>(event: K, value?: PhoneEvents[K]): Promise<void>;
}
interface PhoneOptions {
  disk?: Partial<Disk>;
  state?: Partial<PhoneState>;
  storage?: Record<string, string>; // as the page keeps it
  lang?: string;
  pixel?: boolean; // the pet that costs little to draw; true by default
  userAgent?: string;
  /** Address → what another host answers; every other one is out of reach. */
  web?: Record<string, string>;
  /** Runs before the page, beside the stand-in `PEVANTO_SUBSTITUTO`. */
  before?: string;
}

/** The page runs as in the oldest web view for the app, which knows none of these. */
const FORGET_NEWER = `for (const [home, names] of [
  [globalThis, 'Temporal'], [URL, 'canParse parse'], [Object, 'groupBy'], [Map, 'groupBy'], [Promise, 'withResolvers try'],
  [Array, 'fromAsync'], [AbortSignal, 'any'], [Set.prototype, 'union difference intersection isSubsetOf isSupersetOf'],
  [Iterator.prototype, 'map filter take drop flatMap reduce toArray forEach some every find'],
]) for (const name of names.split(' ')) delete home[name];`;

const ORIGIN = 'http://localhost/';
let standIn: Promise<string> | undefined;

/** A phone keeps its disk: `open` starts the app, as often as wanted. */
export async function phone({ pixel = true, lang = 'pt-BR', web = {}, before = '', ...options }: PhoneOptions = {}) {
  const { disk, state, storage, userAgent } = options;
  standIn ??= build({ entryPoints: ['mobile/stand-in/page.ts'], bundle: true, write: false, format: 'iife' }).then(
    ({ outputFiles }) => outputFiles[0]!.text,
  );
  const context: BrowserContext = await (await getBrowser()).newContext({
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 2,
    hasTouch: true,
    isMobile: true,
    locale: lang,
    timezoneId: 'America/Sao_Paulo',
    userAgent,
  });
  await context.route('**', (route) => {
    const url = new URL(route.request().url());
    if (!url.href.startsWith(ORIGIN)) {
      const body = web[url.href];
      return body ? route.fulfill({ body, headers: { 'Access-Control-Allow-Origin': '*' } }) : route.abort();
    }
    const file = url.pathname === '/' ? '/index.html' : url.pathname;
    return route.fulfill(fileAnswer(join('mobile/www', file)) ?? MISSING);
  });
  const look = JSON.stringify(pixel ? { zalmirStyle: 'pixel', lunaStyle: 'pixel' } : {});
  const kept = { 'zalmir.tour': '1', 'zalmir.lastVersion': '0.1.0', 'zalmir.tweaks': look, ...storage };
  const files = { '/data/pagina.json': JSON.stringify(kept), ...disk?.files };
  const first = JSON.stringify({ promises: [], ...disk, files });
  await context.addInitScript({
    content: `localStorage.getItem('phone') ?? localStorage.setItem('phone', ${JSON.stringify(first)});
      ${FORGET_NEWER}
      ${await standIn};\nObject.assign(PEVANTO_SUBSTITUTO.state, ${JSON.stringify(state ?? {})});\n${before}`,
  });

  return {
    async open(until = '.panel'): Promise<PhonePage> {
      const page = Object.assign(await context.newPage(), { errors: [] as string[] }) as PhonePage;
      page.on('pageerror', (error) => page.errors.push(String(error)));
      page.on('console', (message) => message.type() === 'error' && page.errors.push(message.text()));
      page.calls = (method) =>
        page.evaluate((wanted) => {
          const { calls } = (globalThis as unknown as { PEVANTO_SUBSTITUTO: StandIn }).PEVANTO_SUBSTITUTO;
          return calls.filter(([name]) => name === wanted).map(([, given]) => given);
        }, method);
      page.fire = (event, value) =>
        page.evaluate(([name, given]) => (globalThis as any).PEVANTO_SUBSTITUTO.fire(name, given), [event, value] as const);
      await page.goto(ORIGIN);
      await page.waitForSelector(until);
      return page;
    },
    /** The phone's disk, as another start would find it. */
    disk: (page: Page): Promise<Disk> => page.evaluate(() => (globalThis as any).PEVANTO_DISCO),
  };
}

export const tab = (page: PhonePage, name: string) => page.click(`.modes button:has-text("${name}")`);
export const ON = { acessibilidade: true, consentiu: true };
