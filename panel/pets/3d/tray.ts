/** The tray's picture of a 3D look: its photo layers, one over the other, or drawn live without them. */
import { L3D_DIR } from '../luna/layers.ts';
import { Z3D_DIR } from './images.ts';
import { loadImage } from './preload.ts';
import { lunaStill, zalmirStill } from './still.ts';

const SIDE = 64;

export const zalmir3DTrayPNG = () =>
  globalThis.ZALMIR3D?.photos ? trayPNG(Z3D_DIR, ['back-neutral', 'front-neutral']) : zalmirStill(SIDE);

export const luna3DTrayPNG = () => (globalThis.LUNA3D?.photos ? trayPNG(L3D_DIR, ['day-neutral']) : lunaStill(SIDE));

/** A PNG data URL, or "" when a layer is missing. */
async function trayPNG(dir: string, layers: readonly string[]): Promise<string> {
  const images = await Promise.all(layers.map((name) => loadImage(`${dir}${name}.2x.webp`)));
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = SIDE;
  const ctx = canvas.getContext('2d');
  if (!ctx || !images.every((image) => image !== null)) return '';
  ctx.imageSmoothingQuality = 'high';
  const height = (SIDE * images[0]!.naturalHeight) / images[0]!.naturalWidth;
  for (const image of images) ctx.drawImage(image, 0, (SIDE - height) / 2, SIDE, height);
  return canvas.toDataURL();
}
