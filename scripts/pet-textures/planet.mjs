// @ts-check
import { bump, noise, onGlobe } from './sphere.mjs';

const D = Math.PI / 180;

/** Latitude, half width, tone (above 0 pale, below 0 dark); quiet behind the face. */
const BANDS = [
  [74, 7, 1.2],
  [61, 1.6, -2],
  [53, 4.5, 2],
  [43, 1.4, -1.6],
  [36, 3, 1.5],
  [29.5, 1.1, -2],
  [24, 2.4, 2.2],
  [17, 1, -1],
  [9, 3, 0.9],
  [-2, 1.2, -0.8],
  [-9, 2.6, 1],
  [-18, 1.1, -1.4],
  [-25, 3.4, 2],
  [-33, 1.3, -2],
  [-41, 4, 1.6],
  [-52, 1.6, -1.8],
  [-62, 6, 1.6],
].map(([middle, width, tone]) => ({ middle, width, tone }));

/** The ringed planet's bands: mid-grey is plain, lighter a pale streak, darker a fine line. */
export const bands = onGlobe((lon, lat) => {
  const wave = 0.5 * Math.sin(3 * lon * D + lat * 0.09) + 0.3 * Math.sin(7 * lon * D + 1.3 + lat * 0.21) + 0.9 * noise(lon, lat, 4);
  let tone = 0;
  for (const band of BANDS) tone += band.tone * bump(lat + wave - band.middle, band.width);
  return 0.5 + 0.06 * tone * (1.1 + 0.5 * noise(lon, lat, 3));
});
