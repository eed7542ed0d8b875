/** One pet on an empty page in Chromium, with the page's clock held: `after(page, ms)` lets time pass. */
import { readFileSync } from 'node:fs';
import { build } from 'esbuild';
import type { Page } from 'playwright-core';
import type { PetProps, TaskDoneDetail } from '../../panel/pets/contract.ts';
import { getBrowser } from './chromium.ts';
import { fileAnswer, MISSING } from './files.ts';

interface PetPageOptions {
  pet: PetProps;
  webgl?: boolean; // true by default
  photos?: boolean; // the photo layers are there; false by default
  density?: number;
  now?: string;
  reducedMotion?: boolean;
}

const ORIGIN = 'http://pet.test/';
/**
 * Built once, when the module loads; each `openPet` awaits the same promise. `PHOTOS` is left free
 * in the bundle and comes from the page, so one build serves pages with and without photos. `show`
 * renders inside `flushSync`, so the pet is in the document when the call returns, and null
 * empties the root.
 */
const script = build({
  stdin: {
    resolveDir: process.cwd(),
    loader: 'tsx',
    contents: `
      import './panel/entries/zalmir64.ts';
      import './panel/entries/zalmir3d.ts';
      import './panel/entries/zalmir-gl.ts';
      import './panel/entries/luna64.ts';
      import './panel/entries/luna3d.ts';
      import './panel/entries/luna-gl.ts';
      import { createElement } from 'react';
      import { flushSync } from 'react-dom';
      import { createRoot } from 'react-dom/client';
      import { Pet } from './panel/pets/pet.tsx';
      import { createZalmir } from './panel/pets/3d/zalmir-gl.ts';
      import { createLuna } from './panel/pets/luna/luna-gl.ts';
      import { shadePhase } from './panel/pets/luna/paint-phase.ts';
      import * as zalmir from './scripts/pet-photos/zalmir-layers.ts';
      import * as luna from './scripts/pet-photos/luna-layers.ts';
      ZALMIR3D.photos = LUNA3D.photos = PHOTOS;
      globalThis.lab = { createZalmir, createLuna, shadePhase, ...zalmir, ...luna };
      const root = createRoot(document.getElementById('root'));
      globalThis.show = (pet) => flushSync(() => root.render(pet && createElement(Pet, pet)));`,
  },
  bundle: true,
  write: false,
  format: 'iife',
  jsx: 'automatic',
  define: { 'process.env.NODE_ENV': '"production"' },
});

/**
 * Routes, clock and patches are set before `goto`, because the page's scripts run as soon as it
 * loads. The page comes back with its clock paused, and from there time passes through `after`.
 */
export async function openPet({ pet, webgl = true, photos = false, density = 1, now = '2026-03-10T10:00', reducedMotion }: PetPageOptions) {
  const context = await (await getBrowser()).newContext({
    viewport: { width: 240, height: 200 },
    deviceScaleFactor: density,
    reducedMotion: reducedMotion ? 'reduce' : 'no-preference',
    timezoneId: 'America/Sao_Paulo',
  });
  const page = await context.newPage();
  const code = (await script).outputFiles[0]!.text;
  const styles = ['pixel-pets', 'pet3d'].map((name) => readFileSync(`panel/styles/${name}.css`, 'utf8')).join('\n');
  // `PHOTOS` has to be declared ahead of pet.js, which reads it while it loads.
  const html = `<!doctype html><style>${styles} body { margin: 40px }</style><div id="root"></div><script>var PHOTOS = ${photos}</script><script src="pet.js"></script>`;
  await context.route('**', (route) => {
    const path = route.request().url().slice(ORIGIN.length);
    if (!path) return route.fulfill({ body: html, contentType: 'text/html' });
    if (path === 'pet.js') return route.fulfill({ body: code, contentType: 'text/javascript' });
    // `assets/x.webp` is answered from `dist/pets/x.webp`; any other path is looked up as it
    // stands.
    return route.fulfill(fileAnswer(path.replace(/^assets/, 'dist/pets')) ?? MISSING);
  });
  // `pauseAt` can only move forward, so the clock starts a minute early to leave room for the time
  // between the two calls.
  await page.clock.install({ time: new Date(now).getTime() - 60_000 }); // it runs until it is paused
  await page.clock.pauseAt(now);
  await page.addInitScript((webgl) => {
    const world = Object.assign(globalThis, { draws: 0, frames: 0 }) as any;
    const { getContext } = HTMLCanvasElement.prototype;
    HTMLCanvasElement.prototype.getContext = function (this: HTMLCanvasElement, kind: string, ...rest: unknown[]) {
      // Only `webgl2` is refused, as by a browser that lacks it; a 2D context is still given.
      return kind === 'webgl2' && !webgl ? null : (getContext as any).call(this, kind, ...rest);
    } as typeof getContext;
    const { drawArrays } = WebGL2RenderingContext.prototype;
    WebGL2RenderingContext.prototype.drawArrays = function (...place) {
      world.draws++;
      drawArrays.apply(this, place);
    };
    const ask = requestAnimationFrame;
    globalThis.requestAnimationFrame = (step) =>
      ask((time) => {
        // Counted when the frame runs, so a frame that was cancelled does not count.
        world.frames++;
        step(time);
      });
  }, webgl);
  await page.goto(ORIGIN);
  await show(page, pet);
  // Without WebGL nothing is awaited here, so such a test has to wait for what it expects.
  if (webgl) await page.waitForSelector('[data-live="1"], canvas.body');
  return page;
}

export type PetPage = Page;
export const show = (page: Page, pet: PetProps | null) => page.evaluate((pet) => (globalThis as any).show(pet), pet);
export const taskDone = (page: Page, detail: TaskDoneDetail) =>
  page.evaluate((detail) => dispatchEvent(new CustomEvent('z64done', { detail })), detail);
/** How often the page has drawn with WebGL, and asked for a frame. */
export const work = (page: Page) =>
  page.evaluate(() => {
    const { draws, frames } = globalThis as unknown as { draws: number; frames: number };
    return { draws, frames };
  });

/** What a timer or an event changed is drawn by a message that the page sends itself; ours comes behind it. */
export const drawnNow = () =>
  new Promise((done) => {
    // A message channel is no timer, so it delivers although the clock is held. The last `then`
    // drops the event, so `evaluate` has nothing to bring back from the page.
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = done;
    port2.postMessage(0);
  }).then(() => {});

/** Lets the page's clock run, in steps short enough for what follows from a timer to happen in time. */
export async function after(page: Page, ms: number, step = 10) {
  await page.evaluate(drawnNow);
  // The last step is cut to what is left: 250 ms in steps of 70 run as 70, 70, 70 and 40. Drawing
  // after each step lets a timer that the drawing sets start at about the right moment.
  for (let left = ms; left > 0; left -= step) {
    await page.clock.runFor(Math.min(step, left));
    await page.evaluate(drawnNow);
  }
}
