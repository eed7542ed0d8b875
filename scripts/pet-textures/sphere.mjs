// @ts-check
// What a map of a whole sphere is drawn with; longitudes and latitudes in degrees.

const D = Math.PI / 180;

export const step = (/** @type {number} */ from, /** @type {number} */ to, /** @type {number} */ v) => {
  const t = Math.min(1, Math.max(0, (v - from) / (to - from)));
  return t * t * (3 - 2 * t);
};

export const bump = (/** @type {number} */ v, /** @type {number} */ width) => Math.exp(-((v / width) ** 2));

/** Turns a drawing by longitude and latitude into one by place in the picture. */
export const onGlobe = (/** @type {(lon: number, lat: number) => number} */ draw) => (/** @type {number} */ u, /** @type {number} */ v) =>
  draw(u * 360 - 180, 90 - v * 180);

export const eastOf = (/** @type {number} */ lon0, /** @type {number} */ lon) => ((lon - lon0 + 540) % 360) - 180;

/** The angle between two places. @param {number} lon0 @param {number} lat0 @param {number} lon @param {number} lat */
export const apart = (lon0, lat0, lon, lat) =>
  Math.acos(Math.min(1, Math.sin(lat * D) * Math.sin(lat0 * D) + Math.cos(lat * D) * Math.cos(lat0 * D) * Math.cos((lon - lon0) * D))) / D;

/** The noise's random values on a lattice of 20 × 20 × 20 points, -1 … 1. */
const LATTICE = Float64Array.from({ length: 8000 }, (_, at) => {
  const v =
    Math.sin((40 + Math.floor(at / 400)) * 127.1 + (40 + (Math.floor(at / 20) % 20)) * 311.7 + (40 + (at % 20)) * 74.7) * 43758.5453;
  return (v - Math.floor(v)) * 2 - 1;
});
const mix = (/** @type {number} */ a, /** @type {number} */ b, /** @type {number} */ t) => a + (b - a) * t;

/** Smooth noise, about -1 … 1, the same in every run and without a seam; `scale` up to 9. @param {number} lon @param {number} lat @param {number} scale */
export function noise(lon, lat, scale) {
  const c = Math.cos(lat * D) * scale;
  const x = c * Math.sin(lon * D) + 10;
  const y = Math.sin(lat * D) * scale + 10;
  const z = c * Math.cos(lon * D) + 10;
  const at = Math.floor(x) * 400 + Math.floor(y) * 20 + Math.floor(z);
  const u = step(0, 1, x % 1);
  const v = step(0, 1, y % 1);
  const w = step(0, 1, z % 1);
  const row = (/** @type {number} */ from) => mix(LATTICE[from], LATTICE[from + 400], u);
  return mix(mix(row(at), row(at + 20), v), mix(row(at + 1), row(at + 21), v), w);
}
