/*
 * Checks the arithmetic that places the pet's window. The anchor is the fixed point: it is held on
 * a screen, the room around it decides to which side the panel opens, and the window's corner
 * follows from anchor, side and size. Sizes can therefore change while the pet stays put.
 */
import { expect, test } from 'vitest';
import type { Display } from '../../../desktop/shell/shell.ts';
import {
  clampPetAnchor,
  defaultPetAnchor,
  FULL,
  fitToScreen,
  layoutForAnchor,
  positionForSize,
  SMALL,
} from '../../../desktop/window/geometry.ts';

/**
 * The bar is taken from the bottom of the work area only, so 1080 leaves 1040.
 */
const display = (x: number, y: number, width: number, height: number, bar = 40): Display => ({
  bounds: { x, y, width, height },
  workArea: { x, y, width, height: height - bar },
  scale: 1,
});
const one = [display(0, 0, 1920, 1080)];
const two = [...one, display(-1280, 200, 1280, 1024, 0)];
const tiny = [display(0, 0, 100, 120, 20)];

test('without a stored place the pet stands in the corner, its panel to the left and above', () => {
  const anchor = defaultPetAnchor(one);
  // The anchor keeps 14 from the right and lower edges: 1920 - 14 and 1040 - 14. FULL then starts
  // at 1906 + 14 - 430 = 1490.
  expect(anchor).toEqual({ x: 1906, y: 1026 });
  expect(layoutForAnchor(anchor, one)).toEqual({ horizontal: 'left', vertical: 'above' });
  expect(positionForSize(FULL, anchor, one)).toEqual({ x: 1490, y: 260, width: 430, height: 780 });
  expect(positionForSize(SMALL, anchor, one)).toEqual({ x: 1600, y: 540, width: 320, height: 500 });
});

test('on a low screen the window gets lower, and the pet stays', () => {
  const low = [display(0, 0, 1366, 740)];
  const corner = defaultPetAnchor(low);
  const full = positionForSize(FULL, corner, low);
  expect([full.y, full.height]).toEqual([-80, 780]);
  // Only the top is cut: 700 is still the lower edge, where the pet stands.
  expect(fitToScreen(full, corner, low)).toEqual({ ...full, y: 0, height: 700 });
  const middle = { x: 960, y: 500 }; // opens below
  // Opening below, the window starts 147 above the anchor, at 353, and 1040 - 353 leaves 687.
  expect(fitToScreen(positionForSize(FULL, middle, one), middle, one)).toMatchObject({ y: 353, height: 687 });
});

// The least distance is 147 from the left and upper edges, counted from the screen's own corner:
// -1280 + 147 is -1133. The tiny screen can't keep both distances, and its anchor ends in the far
// corner.
test.each([
  ['on the screen', one, { x: 700.4, y: 500.6 }, { x: 700, y: 501 }],
  ['off the upper left', one, { x: -1500, y: -250 }, { x: 147, y: 147 }],
  ['off the lower right', one, { x: 5000, y: 5000 }, { x: 1906, y: 1026 }],
  ['no number', one, { x: Number.NaN, y: 3 }, { x: 1906, y: 1026 }],
  ['on the second screen', two, { x: -600, y: 900 }, { x: -600, y: 900 }],
  ['near the second screen', two, { x: -1500, y: 0 }, { x: -1133, y: 347 }],
  ['a screen smaller than the pet', tiny, { x: 50, y: 50 }, { x: 100, y: 100 }],
])('an anchor %s', (_name, displays, point, kept) => {
  expect(clampPetAnchor(point, displays)).toEqual(kept);
});

test.each([
  ['in the upper left corner', { x: 200, y: 200 }, 'right below', { x: 53, y: 53 }],
  ['in the upper right corner', { x: 1906, y: 147 }, 'left below', { x: 1490, y: 0 }],
  ['where both sides have room', { x: 960, y: 1026 }, 'left above', { x: 544, y: 260 }],
])('the panel opens to the side with room: %s', (_name, anchor, sides, corner) => {
  const { horizontal, vertical } = layoutForAnchor(anchor, one);
  expect(`${horizontal} ${vertical}`).toBe(sides);
  expect(positionForSize(FULL, anchor, one)).toMatchObject(corner);
});
