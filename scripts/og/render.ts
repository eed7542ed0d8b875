/**
 * Takes the picture that links to the site are shown with, and keeps it as site/og.png:
 * `npm run build && node scripts/run.mjs scripts/og/render.ts`.
 */
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium } from 'playwright-core';
import { CHROMIUM } from '../browser.ts';

const [width, height] = [1200, 630];
const PICTURE = 'site/og.png';
/**
 * A made-up host: the route below answers every request from disk, so the name is never looked up.
 */
const ORIGIN = 'http://og.test';

export async function main(): Promise<number> {
  const profile = mkdtempSync(join(tmpdir(), 'pevanto-og-'));
  const browser = await chromium.launchPersistentContext(profile, {
    ...CHROMIUM,
    viewport: { width, height },
    deviceScaleFactor: 1,
  });
  try {
    await browser.route('**', (route) => {
      const path = route.request().url().slice(ORIGIN.length);
      // `/` is the picture's own page, and `/a.css` would be dist/site/a.css, which is why the
      // site must be built first.
      const file = path === '/' ? 'scripts/og/og.html' : `dist/site${path}`;
      return route.fulfill({ body: readFileSync(file), contentType: path === '/' ? 'text/html' : undefined });
    });
    const page = await browser.newPage();
    await page.goto(`${ORIGIN}/`);
    const fonts = await page.evaluate(async () => {
      // Three waits before the picture: the fonts in use, the promise the page itself puts on
      // globalThis as ogReady, then 400 ms for what neither of them covers.
      await document.fonts.ready;
      await (globalThis as unknown as { ogReady: Promise<boolean> }).ogReady;
      await new Promise((done) => setTimeout(done, 400));
      // A family has one entry for each weight or style, hence the Set. The names are printed so
      // that a fallback font is noticed.
      return [...new Set([...document.fonts].filter(({ status }) => status === 'loaded').map(({ family }) => family.replaceAll('"', '')))];
    });
    writeFileSync(PICTURE, await page.screenshot({ clip: { x: 0, y: 0, width, height } }));
    console.log(`wrote ${PICTURE} ${JSON.stringify({ width, height })} fonts: ${fonts.join(', ')}`);
    return 0;
  } catch (error) {
    console.error('og render failed:', error);
    return 1;
  } finally {
    // The browser goes first, as it uses the profile folder until it is closed. Both steps also
    // run after a failure.
    await browser.close();
    rmSync(profile, { recursive: true, force: true });
  }
}
