/** Makes the 3D pets' photo layers and the site's still picture in dist/pets, unless they are there: see scripts/pet-art. */
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { build } from 'esbuild';
import { chromium } from 'playwright-core';
import { Z3D_DENSITIES } from '../../panel/pets/3d/images.ts';
import { CHROMIUM } from '../browser.ts';
import { makePetTextures } from '../pet-textures/index.mjs';

const FOLDER = 'dist/pets';
const ORIGIN = 'http://pets.test/';
/**
 * Holds the key of the script and textures that the pictures in the folder were made from.
 */
const mark = join(FOLDER, 'photos.key');

// Must be finished first: its textures.key goes into the key below, and the page may ask for files
// from this folder.
await makePetTextures(FOLDER);
/**
 * Bundled in memory and as an iife, because the page loads it with a plain script tag.
 */
const { outputFiles } = await build({ entryPoints: ['scripts/pet-photos/page.ts'], bundle: true, write: false, format: 'iife' });
const script = outputFiles[0]!.text;
/**
 * The bundle contains the renderers, shaders and layer lists it imports, so a change in any of
 * them gives a new key. A change in this script alone doesn't.
 */
const key = createHash('sha256')
  .update(script)
  .update(readFileSync(join(FOLDER, 'textures.key')))
  .digest('hex');

if (existsSync(mark) && readFileSync(mark, 'utf8') === key) {
  console.log('The photo layers are there already.');
} else {
  // The mark goes first and comes back last. A run that breaks off leaves none, and the next one
  // starts over.
  rmSync(mark, { force: true });
  const started = Date.now();
  const browser = await chromium.launch(CHROMIUM);
  let saved = 0;
  const context = await browser.newContext();
  // The page can't write files, so it calls this as save(). Names may hold a folder, as in
  // `luna3d/day-neutral.2x.webp`, which is made when needed.
  await context.exposeFunction('save', (name: string, base64: string) => {
    mkdirSync(dirname(join(FOLDER, name)), { recursive: true });
    writeFileSync(join(FOLDER, name), Buffer.from(base64, 'base64'));
    saved++;
  });
  await context.route('**', (route) => {
    const path = route.request().url().slice(ORIGIN.length);
    if (!path) return route.fulfill({ contentType: 'text/html', body: '<!doctype html><script src="page.js"></script>' });
    if (path === 'page.js') return route.fulfill({ contentType: 'text/javascript', body: script });
    // The page's `assets/a.webp` is dist/pets/a.webp here.
    return route.fulfill({ path: path.replace(/^assets/, FOLDER) });
  });
  const open = async () => {
    const page = await context.newPage();
    await page.goto(ORIGIN);
    return page;
  };
  // One page for each density and one for the portrait, all at work together. evaluate waits for
  // the promise of the page's function, so every picture is saved before the browser closes.
  await Promise.all([
    open().then((page) => page.evaluate(() => globalThis.portrait())),
    ...Z3D_DENSITIES.map(async (density) => (await open()).evaluate((density) => globalThis.photograph(density), density)),
  ]);
  await browser.close();
  writeFileSync(mark, key);
  console.log(`${saved} pictures in ${Math.round((Date.now() - started) / 1000)} s.`);
}
