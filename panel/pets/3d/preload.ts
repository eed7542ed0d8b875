/** Asks for the photo layers ahead, a few at a time while the page is idle: a face or a turn then never shows an empty frame. */
import { Z3D_DIR, z3dDensity, z3dLayers } from './images.ts';

let asked = false;

export function preloadZalmir3D(): void {
  if (asked || !globalThis.ZALMIR3D) return;
  asked = true;
  void preloadLayers(Z3D_DIR, globalThis.ZALMIR3D.photos ? z3dLayers() : ['fx-focus']);
}

export async function preloadLayers(dir: string, names: readonly string[]): Promise<void> {
  const density = z3dDensity();
  for (let from = 0; from < names.length; from += 10) {
    await new Promise((idle) => requestIdleCallback(idle));
    await Promise.all(names.slice(from, from + 10).map((name) => loadImage(`${dir}${name}.${density}.webp`)));
  }
}

/** Null when there is no such picture. */
export function loadImage(src: string): Promise<HTMLImageElement | null> {
  return new Promise((resolve) => {
    const image = new Image();
    image.onload = () => resolve(image);
    image.onerror = () => resolve(null);
    image.src = src;
  });
}
