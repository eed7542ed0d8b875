/** The mascot's three looks. */
import { type Colour, mix } from '../../../panel/pets/pixel/raster.ts';

/**
 * One colour per single-character key, the same characters that the drawn rows hold.
 */
export type Palette = Record<string, Colour>;
export type PaletteName = 'dourado' | 'cobre' | 'lunar';
export interface Look {
  accent: Colour;
  /**
   * Face colours stay apart from the body sets because the faces are painted with a palette of
   * their own.
   */
  faceK: Colour; // ink
  faceK2: Colour; // lids
  p32: Palette;
  p64: Palette;
}

/** Tones of the body, the rim light, the ring, the arm and the cheeks. */
const TONES = `
  q #fff7d6 #ffeeda #f8f4ff
  Q #ffedb0 #ffdcae #ece4fb
  h #ffe6a0 #ffcf96 #ded3f2
  H #fbd67c #f7b76a #c9bce6
  o #f5c451 #e8963c #b3a4d6
  n #eab63f #dc862f #a495ca
  m #dda42f #cf7527 #8f7eb8
  s #c2851f #a3561d #75659c
  t #a06c22 #824218 #5d4f80
  S #7c5a2c #5f2f14 #463a63
  T #5f4420 #46220f #332a4a
  v #8d7fae #a86e8a #8fd0d8
  E #f2d98a #eec08a #e9e9f2
  e #e6c56b #d8a468 #d0d0de
  c #caa24f #b58148 #acacc2
  C #b08a3a #96632f #8d8da5
  x #8f6f2e #6f4a21 #68687f
  X #64511f #4a3116 #48485c
  A #e0a63f #d98a33 #a99bd0
  a #b97f24 #a86423 #7f719f
  p #ff9db0 #ff8f9f #d9a0c0
  P #f77f9b #ef6f85 #c67fa9`
  .trim()
  .split('\n')
  .map((line) => line.trim().split(' ') as [key: string, ...colours: Colour[]]);

/**
 * `column` picks the colour from a TONES row and starts at 1, as index 0 holds the key. `own32` is
 * spread last and so wins over the table: dourado's m is #e7b13b in p32 but stays #dda42f in p64.
 */
const look = (column: number, accent: Colour, faceK: Colour, faceK2: Colour, own32: Palette = {}): Look => {
  const without = (keys: string) =>
    Object.fromEntries(TONES.filter(([key]) => !keys.includes(key)).map((tone) => [tone[0], tone[column]!]));
  // Each set leaves out the keys its drawing never uses: the 32 style has no n, T, v or C, and the
  // 64 style has no cheeks, p and P. A style that starts using one of these needs it back here.
  return { accent, faceK, faceK2, p32: { ...without('nTvC'), ...own32 }, p64: without('pP') };
};

export const PALETTES: Record<PaletteName, Look> = {
  dourado: look(1, '#f5c451', '#2a1e00', '#4a3510', { m: '#e7b13b', X: '#6b5122' }),
  cobre: look(2, '#e8963c', '#33160a', '#5c3013'),
  lunar: look(3, '#b3a4d6', '#241d38', '#453a5e'),
};

/** The largest style has five tones more, mixed from the others. */
export const buildP128 = (set: Palette): Palette => ({
  ...set,
  r: mix(set.m!, set.s!, 0.5),
  u: mix(set.T!, '#000000', 0.3),
  V: mix(set.v!, '#ffffff', 0.35),
  F: mix(set.E!, '#ffffff', 0.3),
  D: mix(set.e!, set.c!, 0.5),
});
