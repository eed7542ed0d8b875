// @ts-check
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { initWasm, Resvg } from '@resvg/resvg-wasm';
import { EFFECTS, effectSvg } from './effects.mjs';
import { FACES, faceSvg } from './faces.mjs';
import { blush, moon, SEAS_FILE } from './moon.mjs';
import { bands } from './planet.mjs';
import { greyPng } from './png.mjs';
import { webp } from './webp.mjs';

/**
 * Draws the pets' textures into a folder and leaves a key file beside them, so that the next call
 * can tell whether anything has to be drawn again. The grey maps come from plain functions of a
 * pixel's place; the faces and effects are SVG drawings that pass through the one shared
 * WebAssembly renderer, and the effects are then packed as WebP. The key covers the seas file and
 * the files beside this script, not the libraries.
 */
const here = dirname(fileURLToPath(import.meta.url));

/** @type {Promise<void> | undefined} */
let wasm;
/** Gives what turns an SVG drawing into pixels. */
export async function drawings() {
  wasm ??= initWasm(readFileSync(fileURLToPath(import.meta.resolve('@resvg/resvg-wasm/index_bg.wasm'))));
  await wasm;
  return (/** @type {string} */ svg) => new Resvg(svg, { font: { loadSystemFonts: false } }).render();
}

/** Draws the textures of the live pets, and what floats around them, into a folder, unless these same drawings are there already. @param {string} folder */
export async function makePetTextures(folder) {
  const mark = join(folder, 'textures.key');
  const hash = createHash('sha256').update(readFileSync(SEAS_FILE));
  // Sorted, because the hash depends on the order in which the files are fed to it. Each entry is
  // read as a file, so a subfolder here would make this throw.
  for (const file of readdirSync(here).sort()) hash.update(readFileSync(join(here, file)));
  const key = hash.digest('hex');
  if (existsSync(mark) && readFileSync(mark, 'utf8') === key) return;

  const save = (/** @type {string} */ name, /** @type {Uint8Array} */ bytes) => writeFileSync(join(folder, name), bytes);
  for (const pet of ['pevanto3d', 'luna3d']) mkdirSync(join(folder, pet), { recursive: true });
  save('pevanto3d/zal-bands.png', greyPng(1024, 512, bands));
  save('luna3d/gl-surface.png', greyPng(1024, 512, moon));
  save('luna3d/gl-blush.png', greyPng(256, 256, blush));
  const draw = await drawings();
  for (const face of Object.keys(FACES.pevanto)) save(`pevanto3d/zal-face-${face}.png`, draw(faceSvg('pevanto', face, 512)).asPng());
  for (const face of Object.keys(FACES.luna)) save(`luna3d/gl-face-${face}.png`, draw(faceSvg('luna', face, 256)).asPng());
  for (const set of EFFECTS)
    for (const [name, drawing] of Object.entries(set.drawings))
      for (const scale of [1, 1.25, 1.5, 2]) save(`${set.folder}/${name}.${scale}x.webp`, await webp(draw(effectSvg(set, drawing, scale))));
  // Written last: a run that breaks off leaves no new key, and the next one draws everything
  // again.
  writeFileSync(mark, key);
}
