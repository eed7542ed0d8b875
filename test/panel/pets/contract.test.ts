/*
 * Checks the small rules the pets share: how many lights are on, how far a look turns, what a
 * finished task tells them, and how the sky depends on place and hour. The functions take plain
 * values, and the tables mostly stand on the edges, where a cap, a rounding or a missing value
 * decides.
 */
import { describe, expect, test } from 'vitest';
import { doneDetail, lookAt, pixelLook, z64Open } from '../../../panel/pets/contract.ts';
import { FUSO_SUL, lateNight, luaNoSul, lunaHour, luzDaLua } from '../../../panel/pets/sky.ts';

// The lights stand for what is still open, six at most: 9 less 2 is 7 and shows 6, while more done
// than there is shows 0.
test.each([
  [2, 9, 6],
  [5, 3, 0],
  [undefined, undefined, 0],
  [1, 4, 3],
])('%s done of %s lights %s', (done, total, lights) => expect(z64Open(done, total)).toBe(lights));

// Angles go to half degrees and the offsets are about a third of them, with fy turned: pitch 10
// gives -3. -0.25 must end as a plain 0, since toEqual tells -0 from it.
test.each([
  [18, 15, { yaw: 18, pitch: 15, fx: 6, fy: -5 }],
  [-18, -6, { yaw: -18, pitch: -6, fx: -6, fy: 2 }],
  [9, 0, { yaw: 9, pitch: 0, fx: 3, fy: 0 }],
  [0, 10, { yaw: 0, pitch: 10, fx: 0, fy: -3 }],
  [-0.25, 0, { yaw: 0, pitch: 0, fx: 0, fy: 0 }],
  [0.25, 0, { yaw: 0.5, pitch: 0, fx: 0, fy: 0 }],
])('a look at %s°, %s°', (yaw, pitch, look) => expect(lookAt(yaw, pitch)).toEqual(look));

// Two steps to the left make -6, but nine to the right stop at 18. A still pet, or no cursor,
// looks straight ahead.
test.each([
  [{ x: 9, up: 5 }, false, 18, 15],
  [{ x: -2, up: -1 }, false, -6, -6],
  [{ x: 4, up: 2 }, true, 0, 0],
  [null, false, 0, 0],
])('a cursor at %o, still %s', (look, still, yaw, pitch) => expect(pixelLook(look, still)).toMatchObject({ yaw, pitch }));

// A reward of 10 is already full, 5 is half and a negative one is 0. Without a reward, or with no
// detail at all, it counts as full.
test.each([
  [{ reward: 10, dayDone: true }, 1, true],
  [{ reward: 25 }, 1, false],
  [{ reward: 5 }, 0.5, false],
  [{ reward: -3 }, 0, false],
  [{ count: 1 }, 1, false],
  [null, 1, false],
])('a completed task told as %o', (detail, a, dayDone) => expect(doneDetail({ detail })).toEqual({ a, dayDone }));

describe('the sky', () => {
  // The whole name must match, so letters before or after a southern zone's name make it unknown.
  test.each([
    ['America/Argentina/Ushuaia', true],
    ['Australia/Perth', true],
    ['Africa/Nairobi', true],
    ['America/New_York', false],
    ['Europe/Lisbon', false],
    ['Etc/UTC', false],
    ['Xamerica/Lima', false],
    ['America/Lima2', false],
    ['', false],
  ])('%s is in the south: %s', (zone, south) => expect(FUSO_SUL.test(zone)).toBe(south));

  test('the Moon is mirrored in the south only', () => {
    expect(luaNoSul()).toBe(true);
    // In the south 0.25 turns into 0.75, but 0 stays 0 and does not become 1.
    expect([luzDaLua(0, true), luzDaLua(0.25, true), luzDaLua(0.25, false)]).toEqual([0, 0.75, 0.25]);
  });

  // Each band begins exactly on its hour, and rest runs over midnight from 23:00 to 04:59.
  // lateNight must be true in just that band.
  test.each([
    ['04:59', 'rest'],
    ['05:00', 'morning'],
    ['12:00', 'afternoon'],
    ['18:00', 'night'],
    ['22:59', 'night'],
    ['23:00', 'rest'],
  ])('%s is %s', (time, band) => {
    const at = new Date(`2026-03-01T${time}:00`);
    expect([lunaHour(at), lateNight(at)]).toEqual([band, band === 'rest']);
  });
});
