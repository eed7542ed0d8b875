/*
 * Checks the rules that pick and name the photo layers of the 3D pet, and the matrix that turns
 * it. A day is reduced to one face, a screen density to one picture set, and layer names to file
 * paths. The global `ZALMIR3D` is set before each test and cleared after it.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { z3dDensity, z3dLayers, z3dSrc } from '../../../panel/pets/3d/images.ts';
import { rotation } from '../../../panel/pets/3d/rotation.ts';
import { type Day, zalmirFace } from '../../../panel/pets/3d/zalmir-face.ts';
import { ZALMIR3D } from '../../../panel/pets/3d/zalmir3d.ts';

beforeEach(() => {
  globalThis.ZALMIR3D = ZALMIR3D;
});
afterEach(() => {
  globalThis.ZALMIR3D = undefined;
});

const day: Day = { mood: 'wide', cheer: false, alert: false, night: false, hour: 'afternoon', done: 0, open: 3 };
// The rows fix an order of precedence: focus beats cheer, cheer beats alert, alert beats night. In
// the late hour the share of tasks done decides: of 4 open, 1 done is tired, 2 neutral, 3 happy.
test.each<[Partial<Day>, string]>([
  [{}, 'neutral'],
  [{ mood: 'focus', cheer: true, night: true }, 'focus'],
  [{ cheer: true, alert: true, night: true }, 'happy'],
  [{ mood: 'happy' }, 'happy'],
  [{ alert: true, night: true }, 'surprise'],
  [{ night: true, done: 5 }, 'tired'],
  [{ hour: 'night', open: 4, done: 1 }, 'tired'],
  [{ hour: 'night', open: 4, done: 2 }, 'neutral'],
  [{ hour: 'night', open: 3 }, 'neutral'],
  [{ hour: 'night', open: 4, done: 3 }, 'happy'],
])('a day like %o looks %s', (change, face) => expect(zalmirFace({ ...day, ...change })).toBe(face));

// Not simply the nearest: 1.3 is closer to 1.25 but takes 1.5x, while 1.26 is still let through to
// 1.25x.
test.each([
  [1, '1x'],
  [1.26, '1.25x'],
  [1.3, '1.5x'],
  [2.5, '2x'],
])('a screen of density %s takes the %s pictures', (ratio, density) => expect(z3dDensity(ratio)).toBe(density));

test('every photo layer has one name', () => {
  const names = z3dLayers();
  expect(names).toHaveLength(790);
  expect(new Set(names).size).toBe(790);
  expect(names).toEqual(expect.arrayContaining(['front-tired', 'front-neutral-d5', 'glow-r30-u15', 'light-l30-8', 'cloud']));
  expect(z3dSrc('cloud').srcSet).toBe(
    ['1x', '1.25x', '1.5x', '2x'].map((density) => `assets/pevanto3d/cloud.${density}.webp ${density}`).join(', '),
  );
});

test('a turn keeps lengths and angles, and moves the face right and up', () => {
  const rows = rotation(20, 15, 6);
  const dot = (a: number[], b: number[]) => a.reduce((sum, v, k) => sum + v * b[k]!, 0);
  // Rows of a rotation have length 1 and stand square to each other, so each product is 1 with
  // itself and 0 otherwise.
  for (const [i, a] of rows.entries()) for (const [j, b] of rows.entries()) expect(dot(a, b)).toBeCloseTo(i === j ? 1 : 0);
  // The third column tells where a point straight in front of the head goes.
  const face = ([yaw, pitch]: [number, number]) => rotation(yaw, pitch, 0).map((row) => row[2]);
  expect(face([20, 0])[0]).toBeGreaterThan(0);
  expect(face([0, 15])[1]).toBeLessThan(0); // y points down
  expect(rotation(25, 0, 0)[1]).toEqual([0, 1, 0]);
});
