/** The colours and the small hand-made drawings of the pixel Luna. */
import type { Colour } from '../pixel/raster.ts';

const colours = (text: string): Colour[] => text.trim().split(/\s+/);

// Ramps run from light to dark: warm ivory through lavender to blue violet.
export const DAY = colours('#fffaf0 #f8f1e6 #eee6de #e0d6de #cbbfdc #aea2d1 #8b7fbe #62579f');
/**
 * Seas and plain ground share one shade step, 0 to 7, so this ramp and DAY must both keep eight
 * colours.
 */
export const MAR = colours('#f1eef3 #e7e2ec #dcd5e6 #cdc5df #b8aed6 #9c92c8 #7c72b4 #5a5198');
export const NIGHT = colours('#7a7ec2 #666aae #54579a #444685 #363870 #2b2c5c');
export const OUT_LIT = '#cbbfdc';
export const OUT_MID = '#8b7fbe';
export const OUT_DARK = '#3d3474';
export const RIM = '#a4b8ff';
export const RIM2 = '#7485d6';
export const CHEEK = '#e6a3c3';
export const GLOW = '255, 244, 226';

/**
 * Keyed by the letters of the drawings below. Both tables need the same letters, because paintFace
 * picks one by light and looks the letter up without a check.
 */
type Inks = Record<string, Colour>;
export const FP_LIGHT: Inks = { k: '#2a2350', K: '#5b4f8c', w: '#ffffff', v: '#a9b2ea' };
export const FP_DARK: Inks = { k: '#0b0c26', K: '#2a2b5a', w: '#eef2ff', v: '#7584cf' };

interface Face {
  eye: string[];
  /**
   * Counted from pixel 30, 30 plus the face's slide: the calm left eye at 6, 3 covers columns 36
   * to 40 and rows 33 to 39 when she looks ahead.
   */
  eyes: [number, number][]; // their top left corners
  mouth: string[];
  at: [number, number];
}
const SMILE = { mouth: ['K...K', '.kkk.'], at: [15, 12] as [number, number] };
/**
 * An unknown expression falls back to `calm`, so that entry has to stay.
 */
export const FACES: Record<string, Face> = {
  calm: {
    eye: ['.kkk.', 'kwwkk', 'kwkkk', 'kkkkk', 'kkkkk', 'kkkvk', '.kkk.'],
    eyes: [
      [6, 3],
      [24, 3],
    ],
    ...SMILE,
  },
  blink: {
    eye: ['KkkkK', '.KKK.'],
    eyes: [
      [6, 7],
      [24, 7],
    ],
    ...SMILE,
  },
  focus: {
    eye: ['KKKKK', 'kwkkk', 'kkkvk', '.kkk.'],
    eyes: [
      [6, 5],
      [24, 5],
    ],
    mouth: ['.KkK.'],
    at: [15, 13],
  },
  happy: {
    eye: ['.kkk.', 'kwwkk', 'kkkkk', 'kkkvk', '.kkk.'],
    eyes: [
      [6, 4],
      [24, 4],
    ],
    mouth: ['K.....K', '.k...k.', '..kkk..'],
    at: [14, 12],
  },
  wow: {
    eye: ['kkkkk', 'kwwkk', 'kwwkk', 'kkkkk', 'kkkkk', 'kkkvk', '.kkk.'],
    eyes: [
      [5, 2],
      [25, 2],
    ],
    mouth: ['..kk..', '.k..k.', '.k..k.', '..kk..'],
    at: [14, 11],
  },
};

/**
 * Stands above the first call of `marks`, which multiplies by it: pixel 28, 31 becomes 31 × 96 +
 * 28 = 3004.
 */
export const W = 96;
export const H = 96;

/** Marks at fixed pixels, each by its place in the buffer. */
const marks = (...cells: [number, number][]) => new Set(cells.map(([x, y]) => y * W + x));
/**
 * Looked up without the slide, so these stay put while the face moves; where lit, they take the
 * lightest step.
 */
export const GLINT = marks([28, 31], [28, 30], [29, 29], [29, 28], [30, 27], [31, 26], [32, 26], [33, 25]);
// these two slide with the face
export const LIDS = marks([37, 40], [38, 40], [39, 40], [55, 40], [56, 40], [57, 40]);
export const CHEEKS = marks([35, 41], [36, 41], [58, 41], [59, 41]);
