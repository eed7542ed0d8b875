/** A page of the finished site in Chromium, at the site's own address. Nothing leaves it: what it asks elsewhere is kept and answered by the test. */
import type { BrowserContextOptions, Page, Route } from 'playwright-core';
import { ADDRESSES } from '../../proxy/lib/addresses.ts';
import { pages } from '../../site/pages.ts';
import { PUBLISHER, type Publisher } from '../../site/settings.ts';
import { getBrowser } from './chromium.ts';
import { fileAnswer, MISSING } from './files.ts';

export const SITE = ADDRESSES.site;

export interface SiteOptions extends BrowserContextOptions {
  /** Whether a file of this name is served; all by default. */
  serve?: (file: string) => boolean;
  /** Address without the site's own → what is answered there. */
  answers?: Record<string, (route: Route) => unknown>;
  before?: () => void;
  now?: string;
  /** The pages as they are for somebody else who publishes them. */
  publisher?: Partial<Publisher>;
}
export interface SitePage extends Page {
  errors: string[];
  asked: { url: string; body: string | null }[]; // everything that is no file of the site
}

export async function openSite(path: string, { serve = () => true, answers = {}, before, now, publisher, ...options }: SiteOptions = {}) {
  const context = await (await getBrowser()).newContext({
    viewport: { width: 1280, height: 900 },
    timezoneId: 'America/Sao_Paulo',
    locale: 'pt-BR',
    userAgent: 'Mozilla/5.0 (Windows NT 10.0; Win64; x64) Chrome/150',
    ...options,
  });
  const theirs = new Map(publisher && pages({ ...PUBLISHER, ...publisher }));
  const asked: SitePage['asked'] = [];
  await context.route('**', (route) => {
    const request = route.request();
    const url = request.url().replace(SITE, '');
    const file = url.split(/[?#]/)[0]!.replace(/\/$/, '/index.html').slice(1);
    if (theirs.has(file)) return route.fulfill({ body: theirs.get(file), contentType: 'text/html' });
    const own = url.startsWith('/') && request.method() === 'GET' && serve(file) && fileAnswer(`dist/site/${file}`);
    if (own) return route.fulfill(own);
    asked.push({ url, body: request.postData() });
    const answer = answers[url.split('?')[0]!];
    return answer ? answer(route) : route.fulfill(MISSING);
  });
  const page = Object.assign(await context.newPage(), { errors: [] as string[], asked });
  page.on('pageerror', (error) => page.errors.push(String(error)));
  if (now) {
    await page.clock.install({ time: new Date(now).getTime() - 60_000 });
    await page.clock.pauseAt(now);
  }
  if (before) await page.addInitScript(before);
  await page.goto(SITE + path);
  return page as SitePage;
}

/** For `serve`: the pets stay pictures. */
export const withoutLivePets = (file: string) => !/^(pets3d|zalmir-gl|luna-gl)\.js$/.test(file);
/** The demo has handed the desk over, as it does at once with less motion: from now on its line is the visitor's. */
export const handedOver = (page: Page) => page.waitForSelector('#d-step:text-matches("^(Sua vez|Your turn)")');
export const luna = () => localStorage.setItem('pevanto-site-pet', 'luna');
