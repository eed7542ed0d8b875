/** The mascot in each of its sizes, from 16 × 16 to 144 × 144 pixels. */
import { blankGrid, blob, capsule, type Grid, type Point, paint, put, type Rows, type Segment, stampSub, toRows } from './grid.ts';
import { type PlanetStyle, planetLayers, TILT } from './planet.ts';

export type Frame = 'idle' | 'wave';

export function gen8(frame: Frame): Rows {
  const grid = blankGrid(16, 16);
  // Shades a disc of radius 5.4 lit from the upper left. Cell 5,5 has a light of 0.72 and lies
  // 0.72 of the way out, which costs 0.08; the remaining 0.64 is above 0.42 and gives h. Cell 7,8
  // near the centre gets about 0.05 and so o.
  paint(grid, (x, y) => {
    const [dx, dy] = [x - 7.5, y - 8];
    const far = Math.hypot(dx, dy) / 5.4;
    const value = (dx * -0.55 + dy * -0.83) / 5.4 - Math.max(0, far - 0.66) * 1.2;
    return far > 1 ? '' : value > 0.42 ? 'h' : value > -0.52 ? 'o' : 's';
  });
  put(grid, RING_8, 'r');
  // The ring's shadow: a cell right below a ring cell darkens if it has the middle tone. The ring
  // must be drawn first, so that its own cells hold r and are passed over.
  for (const [x, y] of RING_8) if (grid[y + 1]?.[x] === 'o') grid[y + 1]![x] = 's';
  put(grid, points('4,8 11,8'), 's');
  // The left limb is the same in both frames; the right one moves from 13,10 up to 13,5 and 14,4.
  put(grid, points(frame === 'wave' ? '2,10 13,5 14,4' : '2,10 13,10'), 'o');
  return toRows(grid);
}

/** Without arms the mascot floats, and lifts one only to wave. */
export function gen16(frame: Frame, arms: boolean): Rows {
  // No tilt is passed, so `planetLayers` falls back to TILT; this size does not follow the tilt
  // slider.
  const grid = wholePlanet(STYLE_16);
  put(grid, points('8,16 9,16 8,17 23,16 22,16 23,17'), 'p');
  if (arms) {
    put(grid, points('5,23 6,23 4,24 5,24 3,25 4,25 3,26 4,26'), 'A');
    put(grid, points('4,27 5,26'), 'a');
  }
  // Waving replaces the lowered right arm and leaves the left one. With `arms` false the idle
  // frame gets neither.
  if (frame === 'wave') {
    put(grid, points('26,12 26,11 27,10 27,9 28,8 27,7 28,7'), 'A');
    put(grid, points('28,9 27,12'), 'a');
  } else if (arms) {
    put(grid, points('26,22 27,22 27,23 28,23 28,24 27,24 28,25'), 'A');
    put(grid, points('27,25 26,23'), 'a');
  }
  return toRows(grid);
}

/**
 * The default tilt lets one function serve both `sprite`, which passes the frame alone, and
 * `applyTweaks`, which passes the tilt too.
 */
export function gen32(frame: Frame, tilt = TILT): Rows {
  const grid = wholePlanet(STYLE_32, tilt);
  for (const x of [17, 46]) blob(grid, x, 29, 2.5, 1.6, 'p');
  // Has to follow the larger blobs: each of those covers 11 cells, and this one recolours the
  // middle three in row 29.
  for (const x of [17, 46]) blob(grid, x, 29, 1.3, 0.8, 'P');
  return withArm(grid, frame, [48, 18, 54, 10], 2.6);
}

const ARM_64: Segment = [72, 26, 81, 13];
export const gen64 = (frame: Frame, tilt = TILT): Rows => withArm(wholePlanet(STYLE_64, tilt), frame, ARM_64, 3.8);
export const gen128 = (frame: Frame, tilt = TILT): Rows => withArm(wholePlanet(STYLE_128, tilt), frame, [108, 39, 122, 19], 5.6);

/** The 96-pixel mascot with its ring apart, so that the ring can move. */
export function gen64Parts(tilt = TILT, frame: Frame = 'idle') {
  // The layers are left unstacked here. The arm goes on the planet's grid, so it stays with the
  // body when the ring jumps or flies off.
  const { planet, ringFront, ringBack } = planetLayers(STYLE_64, tilt);
  const [W, H] = STYLE_64.size;
  // W and H let the caller make an empty ring of the same size.
  return { planet: withArm(planet, frame, ARM_64, 3.8), ringFront: toRows(ringFront), ringBack: toRows(ringBack), W, H };
}

/**
 * Stacks from far to near: the ring's back half, the planet over it, then the front half across
 * the planet. The back half's grid doubles as the canvas, which is fine because `planetLayers`
 * makes new grids on each call.
 */
function wholePlanet(style: PlanetStyle, tilt?: number): Grid {
  const { planet, ringFront, ringBack } = planetLayers(style, tilt);
  stampSub(ringBack, toRows(planet), 0, 0);
  stampSub(ringBack, toRows(ringFront), 0, 0);
  return ringBack;
}

/**
 * Draws into the grid it is given, over ring and planet alike, and leaves the idle frame without
 * an arm.
 */
function withArm(grid: Grid, frame: Frame, arm: Segment, r: number): Rows {
  if (frame === 'wave') capsule(grid, arm, r, 'A', 'a');
  return toRows(grid);
}

/**
 * Expects x,y pairs parted by single spaces: "4,8 11,8" gives [4, 8] and [11, 8].
 */
function points(text: string): Point[] {
  return text.split(' ').map((pair) => pair.split(',').map(Number) as [number, number]);
}

const RING_8 = points('0,12 1,12 1,11 2,11 3,11 4,11 4,10 5,10 6,10 7,10 8,10 9,10 9,9 10,9 11,9 12,9 13,8 14,8 14,7 15,7');

/**
 * As in every style here, `tones` has one character more than `limits` has numbers, six to five,
 * because the last tone takes whatever falls below the last limit.
 */
const STYLE_16: PlanetStyle = {
  size: [32, 34],
  centre: [15.5, 17.5],
  radius: 11.5,
  limb: [0.66, 1],
  tones: 'qhomsS',
  limits: [0.66, 0.36, -0.18, -0.5, -0.74],
  ring: {
    a: 14.6,
    // A fixed width, whatever the tilt. As `squared` is set, the bounds here are squares: 0.7
    // stands for about 0.84 of the half axis, close to where the other rings begin.
    b: () => 4.9,
    squared: true,
    from: 0.7,
    parts: [
      [0.78, 'c', 'x'],
      [0.85, 'e', 'x'],
      [1.03, 'e', 'c'],
    ],
  },
  shadow: [2],
};

/** The flatter the ring lies, the narrower it looks. */
const openness = (a: number, slope: number) => (tilt: number) => a * Math.min(0.52, Math.abs(tilt) * slope);

/**
 * At the usual tilt of -20 the ring's half width is 29.5 × 0.3254, about 9.6. At -32 the factor
 * would be 0.5206 and the cap of 0.52 takes over.
 */
const STYLE_32: PlanetStyle = {
  size: [64, 64],
  centre: [31.5, 31],
  radius: 22,
  limb: [0.7, 1.1],
  tones: 'qQhHomstS',
  limits: [0.72, 0.55, 0.38, 0.18, -0.08, -0.34, -0.56, -0.76],
  dither: 0.035,
  ring: {
    a: 29.5,
    b: openness(29.5, 0.01627),
    from: 0.84,
    parts: [
      [0.89, 'c', 'x'],
      [0.915, 'x', 'X'],
      [0.96, 'e', 'c'],
      [1.01, 'E', 'e'],
    ],
  },
  shadow: [3, 4],
};

/**
 * The rim applies to the two darkest tones, S and T, on the side turned from the light and beyond
 * 0.965 of the radius.
 */
const STYLE_64: PlanetStyle = {
  size: [96, 96],
  centre: [47.5, 46],
  radius: 33,
  limb: [0.72, 1.05],
  bands: [
    [0.045, 3.1],
    [0.018, 7.3],
  ],
  tones: 'qQhHonmstST',
  limits: [0.76, 0.62, 0.48, 0.32, 0.14, -0.06, -0.28, -0.48, -0.66, -0.82],
  dither: 0.03,
  ring: {
    a: 44,
    b: openness(44, 0.0165),
    from: 0.84,
    parts: [
      [0.855, 'c', 'x'],
      [0.905, 'E', 'c'],
      [0.925, 'X', 'X'],
      [1.005, 'e', 'C'],
    ],
  },
  shadow: [4, 5, 6],
  rim: [[0.965, 'v']],
};

/**
 * Uses r, u, V, F and D, which exist only in a palette from `buildP128`. The lists are searched
 * for their first match, so ring parts must rise and rim entries must fall: 0.99 of the radius
 * gives V and 0.97 gives v, but with the rim reversed V would never be reached.
 */
const STYLE_128: PlanetStyle = {
  size: [144, 144],
  centre: [71.5, 69],
  radius: 50,
  limb: [0.74, 1],
  bands: [
    [0.05, 3.1],
    [0.022, 7.3],
    [0.009, 13.7],
  ],
  tones: 'qQhHonmrstSTu',
  limits: [0.8, 0.68, 0.56, 0.44, 0.3, 0.14, -0.04, -0.22, -0.4, -0.56, -0.72, -0.86],
  dither: 0.025,
  ring: {
    a: 66,
    b: openness(66, 0.0165),
    from: 0.835,
    parts: [
      [0.85, 'c', 'x'],
      [0.875, 'E', 'c'],
      [0.9, 'F', 'e'],
      [0.918, 'X', 'X'],
      [0.958, 'e', 'D'],
      [0.968, 'x', 'X'],
      [1.005, 'D', 'C'],
    ],
  },
  shadow: [6, 7, 8, 9],
  rim: [
    [0.985, 'V'],
    [0.968, 'v'],
  ],
};
