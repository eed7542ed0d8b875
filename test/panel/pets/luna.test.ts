/*
 * Checks the numbers and pixels behind a drawn moon: phase from a date, name from a phase, terrain
 * grids, and the lit, turned picture. Terrain is read through `terrainAt`, which gives the index
 * of a cell in flat grids of 181 rows by 361 columns. The two terrains are built once and only
 * read, so the globe tests need no order.
 */
import { describe, expect, test } from 'vitest';
import { lookAt } from '../../../panel/pets/contract.ts';
import { createLunaMapa } from '../../../panel/pets/luna/luna-mapa.ts';
import { litValue, paintLuna } from '../../../panel/pets/luna/luna-paint.ts';
import { phaseFraction, phaseName } from '../../../panel/pets/luna/phase.ts';
import { createTerrain, terrainAt } from '../../../panel/pets/luna/terrain.ts';

// Dates before the first one must wrap and not go negative: 1999-12-31 lies about 6.76 days
// earlier, and 1 - 6.76 / 29.53 is 0.7711.
test.each([
  ['2000-01-06T18:14:00Z', 0],
  ['2000-01-21T06:00:00Z', 0.4907],
  ['1999-12-31T00:00:00Z', 0.7711],
])('the phase at %s is %s', (date, phase) => expect(phaseFraction(new Date(date))).toBeCloseTo(phase, 4));

// New moon reaches over the wrap: 0.0625 still has its name, 0.9375 is still waning, and 0.96 is
// new again.
test.each([
  [0, 'Lua nova'],
  [0.0625, 'Lua nova'],
  [0.1875, 'Crescente'],
  [0.4375, 'Gibosa crescente'],
  [0.44, 'Lua cheia'],
  [0.56, 'Lua cheia'],
  [0.9375, 'Minguante'],
  [0.96, 'Lua nova'],
])('phase %s is called %s', (phase, name) => expect(phaseName(phase)).toBe(name));

describe('the globe', () => {
  const terrain = createTerrain(createLunaMapa());
  const bare = createTerrain();
  const at = (lat: number, lon: number) => terrainAt(lat, lon);

  test('has seas where the map has them, and none without it', () => {
    expect([terrain.sea[at(34, -17)], terrain.sea[at(-60, 0)], bare.sea.includes(1)]).toEqual([1, 0, false]);
  });
  test('shades a crater’s wall toward the light and lights the far one', () => {
    // Tycho, 4 degrees wide each way; the light comes from the north-west
    expect(bare.offset[at(-42, -13)]).toBe(3);
    expect([bare.offset[at(-45.3, -8)], bare.bright[at(-45.3, -8)]]).toEqual([-2, 1]);
  });
  test('has bright rays that break up at their far end', () => {
    // A cell is `(lat + 90) * 361 + lon + 180`, so dividing by 361 gives the latitude back and the
    // remainder the longitude.
    const offsets = Array.from({ length: 181 * 361 }, (_, cell) => cell).filter((cell) => bare.offset[cell] === -1);
    const far = offsets.filter((cell) => Math.floor(cell / 361) - 90 > 10 && Math.abs((cell % 361) - 180 - 10) < 8);
    expect(far.length).toBeGreaterThan(5);
    expect(far.every((cell) => (cell % 361) % 2 === 0)).toBe(true);
  });
  test('closes at the back and at the poles', () => {
    expect(at(0, 180)).toBe(at(0, -180));
    expect(at(95, 0)).toBe(at(90, 0));
    for (let lat = -90; lat <= 90; lat++) expect(terrain.offset[at(lat, -180)]).toBe(terrain.offset[(lat + 90) * 361 + 360]);
  });
});

test.each([
  [0.25, 20, true],
  [0.25, -20, false],
  [0.75, 20, false],
  [0.75, -20, true],
  [0.5, 0, true],
  [0, 0, false],
])('at phase %s the place %s px from the middle is lit: %s', (phase, dx, lit) => expect(litValue(dx, 0, phase) > 0).toBe(lit));

test('she turns without a change of outline, and her face slides along', () => {
  // Each picture is copied before the next is painted, so a buffer used twice could not make both
  // equal.
  const [ahead, turned] = [undefined, lookAt(18, 0)].map((look) => Uint32Array.from(paintLuna(0.5, 'calm', look)));
  // Compares painted against empty, not colours; -1 means that no pixel differs in that.
  expect(ahead!.findIndex((pixel, at) => !pixel !== !turned![at])).toBe(-1);
  const eye = 36 * 96 + 38; // a pupil when she looks ahead
  expect(turned![eye + 6]).toBe(ahead![eye]);
  expect(turned![eye]).not.toBe(ahead![eye]);
});
