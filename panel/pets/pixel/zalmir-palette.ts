/** The colours and the small hand-made drawings of the pixel Zalmir. */
import type { Colour } from './raster.ts';

/**
 * Trims first, so that a space at either end adds no empty colour. The order of the text becomes
 * the step that the painters index with.
 */
const colours = (text: string): Colour[] => text.trim().split(/\s+/);

/**
 * PLANET and BANDR need the same length, because one step is looked up in either; painting reaches
 * index 9 in them and 7 in RING.
 */
export const PALS = {
  dourado: {
    label: 'Dourado',
    // Ramps run from light to dark.
    PLANET: colours('#fffdf0 #fff6cf #ffeaa3 #ffd976 #ffc550 #f7ad3e #ea9138 #d27538 #b05a3e #833f42'),
    BANDR: colours('#fff8dc #ffedb2 #ffdc84 #ffc95c #fcb443 #f09a36 #df7f34 #c56536 #a14e3b #76373f'),
    EDGE_DARK: '#6e3542',
    BOUNCE: '#e7a0d0',
    BOUNCE2: '#f6b9b0',
    CHEEK: '#ff6f7d',
    SPILL: '#fff0a8',
    GLINT: '#fffef6',
    SPEC: '#ffffff',
    RING: colours('#fffdf7 #fbf3e6 #f1e4d4 #e2d0c2 #cbb4b0 #a996a4 #827494 #5d5580'),
    SEG_ON: {
      front: { core: '#fffef2', mid: '#fff0a0', rim: '#ffc94d' },
      back: { core: '#fff3c4', mid: '#f7d27a', rim: '#dca24e' },
    },
    SEG_OFF: { front: { plain: '#c9b5b8', lip: '#e0d2cc' }, back: { plain: '#a693a0', lip: '#b9a8ae' } },
    FP: new Map(Object.entries({ k: '#3b1a12', K: '#8f5638', w: '#ffffff', v: '#c0795a', W: '#fff0dc' })),
  },
};
/** What the ring's shadow on the planet, and the planet's on unlit capsules, lean toward. */
export const RING_SHADE = '#c77a78';
export const CAPSULE_SHADE = '#a8766c';

export type Expression = 'calm' | 'blink' | 'focus' | 'happy' | 'wow';
/**
 * In the rows "." is clear and the letters are keys of FP; the tops are rows of the 96 × 96
 * buffer. The mouth is centred by the length of its first row.
 */
interface Face {
  eye: string[];
  eyeTop: number;
  mouth: string[];
  mouthTop: number;
}
const SMILE = { mouth: ['K..K', '.kk.'], mouthTop: 43 };
/**
 * Each eye's top goes with its height: calm has 9 rows from 32, focus 6 from 35 and wow 10 from
 * 31, so all three end at row 40.
 */
export const FACES: Record<Expression, Face> = {
  calm: { eye: ['.kkk.', 'kwwkk', 'kwwkk', 'kkkkk', 'kkkkk', 'kkkkk', 'kkkkk', 'kkkvk', '.kkk.'], eyeTop: 32, ...SMILE },
  blink: { eye: ['KkkkK', '.KKK.'], eyeTop: 38, ...SMILE },
  focus: { eye: ['KKK..', 'kkkKK', 'kwkkk', 'kkkkk', 'kkkvk', '.kkk.'], eyeTop: 35, mouth: ['kk'], mouthTop: 44 },
  happy: { eye: ['.kkk.', 'kK.Kk', 'k...k'], eyeTop: 36, ...SMILE },
  wow: {
    eye: ['.kkk.', 'kwwkk', 'kwwkk', 'kWkkk', 'kkkkk', 'kkkkk', 'kkkkk', 'kkkkk', 'kkkvk', '.kkk.'],
    eyeTop: 31,
    mouth: ['.kk.', 'k..k', '.kk.'],
    mouthTop: 43,
  },
};
/**
 * Eyes are 5 cells wide, so they cover columns 34–38 and 57–61, mirrored about 47.5.
 */
export const EYES_LEFT = [34, 57] as const;

/** Marks that slide with the face, as "x y" cells. */
const row = (y: number, ...spans: [number, number][]) =>
  spans.flatMap(([from, to]) => Array.from({ length: to - from + 1 }, (_, i) => [from + i, y] as const));
/**
 * The lowest row of the tall eyes: there the shade shows just at their clear corners, while under
 * a blink it shows in full.
 */
export const LIDS = row(40, [34, 38], [57, 61]);
export const CHEEKS = [...row(42, [31, 33], [62, 64]), ...row(43, [32, 32], [63, 63])];
