/** The pixel Zalmir's renderer, as the page, the phone and the settings use it. */
import type { PetLook } from '../contract.ts';
import { show, surface } from './raster.ts';
import { LAYERS, type LayerName, NSEG, paintZalmir } from './zalmir-paint.ts';
import { PALS } from './zalmir-palette.ts';
import { H, W } from './zalmir-shape.ts';
import { trayIcons } from './zalmir-tray.ts';

export type LayerSet = Record<LayerName, HTMLCanvasElement>;

function newLayers(): LayerSet {
  return Object.fromEntries(LAYERS.map((name) => [name, surface(W, H)])) as LayerSet;
}

/**
 * Copies the pixels to the canvases before it returns, because the next paintZalmir call, for
 * whichever pet, overwrites the same buffers.
 */
function render(layers: LayerSet, lit: number, expr: string, flashSeg: number, look?: PetLook): void {
  const pixels = paintZalmir(lit, expr, flashSeg, look);
  for (const name of LAYERS) show(layers[name], pixels[name]);
}

function composite(ctx: CanvasRenderingContext2D, layers: LayerSet): void {
  const glow = (layer: HTMLCanvasElement, opacity: number, blending: GlobalCompositeOperation) => {
    // Saving and restoring keeps the blur, opacity and blending away from the sharp layers drawn
    // in between.
    ctx.save();
    ctx.filter = 'blur(2px)';
    ctx.globalAlpha = opacity;
    ctx.globalCompositeOperation = blending;
    ctx.drawImage(layer, 0, 0);
    ctx.restore();
  };
  // Layers have clear parts, so the last picture would show through without this.
  ctx.clearRect(0, 0, W, H);
  glow(layers.gBack, 0.9, 'source-over');
  for (const name of ['back', 'planet', 'front'] as const) ctx.drawImage(layers[name], 0, 0);
  // "lighter" adds the front glow to the colours beneath it, so it brightens the planet and ring
  // instead of covering them.
  glow(layers.gFront, 0.7, 'lighter');
}

/** A calm Zalmir, facing front, as a PNG data URL; "" when it can't be made. */
function composePNG(lit?: number): string {
  try {
    const canvas = surface(W, H);
    const layers = newLayers();
    // Rounds and limits the count: 3.6 becomes 4, 14 becomes 12, and a missing count or NaN
    // becomes 0. A flash of −1 leaves each capsule in its own colour.
    render(layers, Math.min(NSEG, Math.max(0, Math.round(Number(lit) || 0))), 'calm', -1);
    composite(canvas.getContext('2d')!, layers);
    return canvas.toDataURL('image/png');
  } catch {
    return '';
  }
}

/**
 * A caller makes one set of layers with newLayers, then calls render and composite in that order
 * for each picture; composePNG does all of it in one go.
 */
export const ZALMIR64 = { W, H, NSEG, PALS, newLayers, render, composite, composePNG, trayIcons };
