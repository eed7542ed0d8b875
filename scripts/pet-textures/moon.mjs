// @ts-check
import { readFileSync } from 'node:fs';
import { apart, bump, eastOf, noise, onGlobe, step } from './sphere.mjs';

const D = Math.PI / 180;
export const SEAS_FILE = new URL('../../panel/pets/luna/seas.json', import.meta.url);

/** The seas that the pixel Moon has too. @type {number[][]} */
const seas = JSON.parse(readFileSync(SEAS_FILE, 'utf8'));
const SEAS = seas.map(([y, x, high, wide, depth]) => ({ y, x, high, wide, depth }));
/** Craters: latitude, longitude, radius in degrees, length of the rays. */
// biome-ignore format: a table, one region a row
const CRATERS = [
  [-43, -11, 4.4, 40], [10, -20, 3.4, 12], [8, -38, 2.2, 8], [24, -47, 2.4, 8], [52, -9, 3.2, 0], [-5, -69, 5, 0], [-9, 61, 4.4, 0], [-26, 60, 5.6, 0],
  [-58, 16, 7.5, 0], [-36, 29, 5, 0], [-50, 46, 6, 0], [47, 42, 6.2, 0], [68, 20, 5, 0], [64, -52, 5, 0], [-42, -56, 7, 0], [-66, -36, 5, 0],
  [-4, 78, 5, 0], [30, 100, 7, 0], [-20, 129, 7, 0], [6, 141, 9, 0], [3, -129, 13, 0], [-4, -157, 11, 0], [-36, -152, 13, 0],
  [22, -163, 4, 16], [-32, -84, 6, 0], [34, -86, 5, 0], [48, -110, 8, 0], [55, 150, 8, 0], [-60, 110, 9, 0],
].map(([y, x, r, rays]) => ({ y, x, r, rays }));

/** The Moon's relief: darker in seas and craters, calmer where the face lies. */
export const moon = onGlobe((lon, lat) => {
  const rough = noise(lon, lat, 4) * 0.6 + noise(lon, lat, 9) * 0.4;
  let sea = 0;
  for (const { y, x, high, wide, depth } of SEAS) {
    if (Math.abs(lat - y) > high * 1.6) continue;
    const dx = eastOf(x, lon) * Math.max(0.2, Math.cos(lat * D));
    const here = depth * (1 - step(0.62, 1.24, Math.hypot((lat - y) / high, dx / wide) + rough * 0.3));
    sea += here * (1 - 0.8 * sea);
  }
  let tone = 0.56 + 0.03 * rough - 0.15 * Math.min(1.1, sea);
  for (const { y, x, r, rays } of CRATERS) {
    if (Math.abs(lat - y) > Math.max(r * 1.7, rays)) continue;
    const d = apart(x, y, lon, lat) / r;
    if (rays && d * r < rays && d > 1) {
      const turn = Math.atan2(eastOf(x, lon) * Math.cos(lat * D), lat - y);
      tone += 0.06 * step(0.2, 1, Math.cos(turn * 7 + y)) * (1 - (d * r) / rays) * step(1, 1.4, d);
    }
    // the smallest are only pale specks: as pits they would look like dirt
    if (d < 1.7) tone += r < 3 ? 0.1 * (1 - step(0.3, 1.6, d)) : 0.09 * bump(d - 1.12, 0.22) - 0.12 * (1 - step(0.55, 1, d));
  }
  const clear = 1 - step(0.5, 1, Math.hypot(lon / 42, (lat + 2) / 27));
  return tone + (0.54 - tone) * 0.72 * clear;
});

/** The Moon's blush: two soft ovals on the square of the face. @param {number} u @param {number} v */
export const blush = (u, v) => {
  const x = u * 1.7 - 0.85;
  const y = v * 1.7 - 0.85;
  return 0.8 * (1 - step(0.25, 1, Math.hypot((Math.abs(x) - 0.53) / 0.17, (y - 0.15) / 0.11)));
};
