/*
 * Checks the pixel pet by counting and probing painted pixels. `picture` paints one state and
 * hands back named layers, which the tests compare for the ring of lights, the face and its slide.
 * The tray icons are checked over thirteen shares, from none to all twelve twelfths.
 */
import { describe, expect, test } from 'vitest';
import { lookAt } from '../../../panel/pets/contract.ts';
import { ink, mix } from '../../../panel/pets/pixel/raster.ts';
import { LAYERS, paintZalmir } from '../../../panel/pets/pixel/zalmir-paint.ts';
import { paintLarge, paintSmall } from '../../../panel/pets/pixel/zalmir-tray.ts';

/**
 * The layers are copied, so a later painting can't alter a picture that a test still compares.
 */
const picture = (...[lit, expr, flash, look]: Parameters<typeof paintZalmir>) => {
  const layers = paintZalmir(lit, expr, flash, look);
  return Object.fromEntries(LAYERS.map((name) => [name, layers[name].slice()]));
};
const painted = (pixels: Uint32Array | undefined) => pixels!.filter(Boolean).length;
const white = (pixels: Uint32Array | undefined) => pixels!.filter((pixel) => pixel === 0xffffffff).length;

test('two colours mix per channel, a half rounding up', () => {
  // Green goes from 217 toward 111: 217 - 0.6 * 106 is 153.4, so 153, which is `99`.
  expect(mix('#ffd976', '#ff6f7d', 0.6)).toBe('#ff997a');
  expect(mix('#000000', '#010203', 0.5)).toBe('#010102');
  // The bytes stand as alpha, blue, green, red, the order in which a little-endian `Uint32Array`
  // writes RGBA pixels.
  expect(ink('#102030')).toBe(0xff302010);
});

describe('the ring', () => {
  test('has one light for each task, and no glow without any', () => {
    const glows = [0, 1, 6, 12, 40].map((lit) => picture(lit, 'calm', -1)).map(({ gBack, gFront }) => painted(gBack) + painted(gFront));
    expect(glows[0]).toBe(0);
    // Equal to its own sorted copy means that the glow never shrinks as lights are added; 40
    // lights look like 12.
    expect(glows).toEqual([...glows].sort((a, b) => a - b));
    expect(glows[4]).toBe(glows[3]);
  });

  test('turned to the right has its first six lights across the front', () => {
    const ahead = picture(6, 'calm', -1);
    const turned = picture(6, 'calm', -1, lookAt(18, 0));
    expect(painted(ahead.gBack)).toBeGreaterThan(painted(turned.gBack));
    expect(painted(turned.gFront)).toBeGreaterThan(painted(ahead.gFront));
  });

  // The flash counts from 0: with three lit, capsule 2 is the last lit one and 3 is dark.
  test('flashes a lit capsule only', () => {
    expect(white(picture(3, 'calm', 2).gFront)).toBeGreaterThan(20);
    expect(white(picture(3, 'calm', 3).gFront)).toBe(0);
  });
});

test('the face is the calm one where the expression is unknown, and slides by whole pixels', () => {
  // `constructor` is inherited by plain objects, so an unguarded lookup would find something that
  // is no expression.
  expect(picture(2, 'constructor', -1)).toEqual(picture(2, 'calm', -1, lookAt(0, 0)));
  const eye = (pixels: Uint32Array | undefined, fx: number, fy: number) => pixels![(33 + fy) * 96 + 35 + fx];
  expect(eye(picture(0, 'calm', -1).planet, 0, 0)).toBe(ink('#ffffff'));
  // Looking 18 right and 15 up moves the eye by 6 columns and -5 rows, since rows count downward.
  expect(eye(picture(0, 'calm', -1, lookAt(18, 15)).planet, 6, -5)).toBe(ink('#ffffff'));
});

test('the tray shows the same share of lights, in steps that its size can carry', () => {
  const shares = Array.from({ length: 13 }, (_, open) => open / 12);
  const lit = shares.map((share) => paintSmall(share).filter((pixel) => pixel === ink('#fff0a0')).length);
  expect(lit).toEqual([0, 0, 2, 2, 2, 4, 4, 4, 6, 6, 6, 7, 7]);
  // Each entry tells whether the picture differs from the one with a light less; the first has
  // none before it.
  const changes = shares.map((share, open) => open > 0 && String(paintLarge(share)) !== String(paintLarge(shares[open - 1]!)));
  // the seventh capsule, due with ten tasks, lies behind the planet
  expect(changes.map(Number)).toEqual([0, 1, 0, 1, 1, 0, 1, 1, 0, 1, 0, 0, 1]);
});
