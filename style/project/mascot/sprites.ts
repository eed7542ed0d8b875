/** The mascot as data, one record a style. */
import type { Colour } from '../../../panel/pets/pixel/raster.ts';
import { FACES } from '../pets.ts';
import { type Expression, FACES_16, FACES_32, FACES_64, FACES_128, type Faces } from './faces.ts';
import type { Rows } from './grid.ts';
import { buildP128, PALETTES, type Palette } from './palettes.ts';
import { type Frame, gen8, gen16, gen32, gen64, gen128 } from './styles.ts';

/**
 * Cards and tweaks share one such object. `applyTweaks` replaces `frames` and `pal` but writes
 * into `facePal`, so code that holds the sprite sees the change, while code that kept the old
 * `frames` does not.
 */
export interface MascotSprite {
  label: string;
  size: { w: number; h: number };
  face: Colour;
  facePos: { x: number; y: number };
  pal: Palette;
  facePal: Palette;
  frames: Record<Frame, Rows>;
  faces: Record<Expression, Rows>;
}

/**
 * Calls `draw` once a frame, so a tweak can rebuild both poses at a new tilt through the same
 * function.
 */
export const framesOf = (draw: (frame: Frame) => Rows): MascotSprite['frames'] => ({ idle: draw('idle'), wave: draw('wave') });

const { dourado } = PALETTES;
const INK = { k: dourado.faceK, w: '#ffffff' };
/**
 * K, the lid colour, is present just for the two largest styles; `applyTweaks` tests for it before
 * recolouring.
 */
const LIDDED = { k: dourado.faceK, K: dourado.faceK2, w: '#ffffff' };

function sprite(
  label: string,
  [x, y]: [number, number],
  pal: Palette,
  facePal: Palette,
  faces: Faces,
  draw: (frame: Frame) => Rows,
): MascotSprite {
  const frames = framesOf(draw);
  // Measured on the idle frame, so `draw` must give at least one row and the wave frame must have
  // the same size.
  const size = { w: frames.idle[0]!.length, h: frames.idle.length };
  // The palettes are copied because INK, LIDDED and the dourado sets are shared between sprites.
  // Without the copy of `facePal`, recolouring one mascot's ink would recolour the others.
  return { label, size, face: dourado.faceK, facePos: { x, y }, pal: { ...pal }, facePal: { ...facePal }, frames, faces };
}

const PAL_8 = { h: '#ffe6a0', o: '#f5c451', s: '#c2851f', r: '#caa24f' };
const PAL_16 = {
  ...{ q: '#fff3c9', h: '#ffe6a0', o: '#f5c451', m: '#dda43a', s: '#c2851f', S: '#7c5a2c' },
  ...{ e: '#e6c56b', c: '#caa24f', x: '#8f6f2e', A: '#e0a63f', a: '#b97f24', p: '#ff9db0' },
};

export const pevanto8 = () => sprite('Pevanto 8-bit', [5, 6], PAL_8, { e: dourado.faceK }, FACES, gen8);
/**
 * `arms` is fixed here, since `sprite` hands its drawing function nothing but the frame.
 */
export const pevanto16 = (arms: boolean) => sprite('Pevanto 16-bit', [9, 10], PAL_16, INK, FACES_16, (frame) => gen16(frame, arms));
export const pevanto32 = () => sprite('Pevanto 32-bit', [18, 14], dourado.p32, INK, FACES_32, gen32);
export const pevanto64 = () => sprite('Pevanto 64-bit', [30, 30], dourado.p64, LIDDED, FACES_64, gen64);
export const pevanto128 = () => sprite('Pevanto 128-bit', [45, 46], buildP128(dourado.p64), LIDDED, FACES_128, gen128);
