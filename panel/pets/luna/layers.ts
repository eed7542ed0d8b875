/** The Moon's layer images, by name. */
import { z3dDensity, z3dSrc } from '../3d/images.ts';
import { preloadLayers } from '../3d/preload.ts';

export const L3D_DIR = 'assets/luna3d/';
export const l3dSrc = (name: string) => z3dSrc(name, L3D_DIR);

const L3D_EFFECTS = [
  'swirl-back',
  'swirl-front',
  'fx-focus',
  'fx-letsfocus',
  'fx-yay',
  'fx-joy',
  'fx-zz',
  'fx-swoosh-l',
  'fx-swoosh-r',
] as const;

/**
 * Holds one element for each layer name, put there before it has loaded, so a caller may get an
 * image without pixels and has to wait for its load.
 */
const images = new Map<string, HTMLImageElement>();
/** One shared image a layer, at this screen's density; the first call starts its loading. */
export function l3dImage(name: string): HTMLImageElement {
  let image = images.get(name);
  if (!image) {
    image = new Image();
    image.src = `${L3D_DIR}${name}.${z3dDensity()}.webp`;
    images.set(name, image);
  }
  return image;
}

const pixels = new Map<string, Uint8ClampedArray<ArrayBuffer>>();
/**
 * Gives RGBA bytes, four a pixel, read once for each address. The image must have loaded: before
 * that its natural size is 0 and getImageData throws on an empty area. Callers get the stored
 * array itself, so writing to it would change what the next one reads.
 */
export function l3dPixelsOf(image: HTMLImageElement): Uint8ClampedArray<ArrayBuffer> {
  let known = pixels.get(image.src);
  if (!known) {
    const { naturalWidth: width, naturalHeight: height } = image;
    const ctx = Object.assign(document.createElement('canvas'), { width, height }).getContext('2d', { willReadFrequently: true })!;
    ctx.drawImage(image, 0, 0);
    known = ctx.getImageData(0, 0, width, height).data as Uint8ClampedArray<ArrayBuffer>;
    pixels.set(image.src, known);
  }
  return known;
}

let asked = false;
/** Once a page, while it is idle. */
export function preloadLuna3D(): void {
  const set = globalThis.LUNA3D;
  if (asked || !set) return;
  // Set only after LUNA3D was found, so a call that came too early leaves the next one free to
  // try.
  asked = true;
  const poses = set.photos ? [...set.faces, ...set.turns] : [];
  void preloadLayers(L3D_DIR, [...L3D_EFFECTS, ...poses.flatMap((pose) => ['day', 'dayr', 'flat'].map((light) => `${light}-${pose}`))]);
}
