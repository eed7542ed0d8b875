/** The parts of the ringed planet that no look, light or face changes, worked out once for each pixel. */

export const W = 96;
export const H = 96;
export const CENTRE = { x: 47.5, y: 43 };
export const R = 29;
const A = 45;
const B = 25;
const TILT = (-8 * Math.PI) / 180;

const unit = (x: number, y: number, z: number) => [x, y, z].map((part) => part / Math.hypot(x, y, z)) as [number, number, number];
const LIGHT = unit(-0.52, -0.64, 0.56);

export type Tag = 'litEdge' | 'midEdge' | 'darkEdge' | 'bounce' | 'bounce2' | 'glint' | 'spec' | 'ringShadow' | '';
export interface PlanetPixel {
  at: number; // index into a 96 × 96 buffer
  x: number;
  y: number;
  edge: boolean;
  step: number; // 0 the brightest, 7 the darkest
  contact: -1 | 0 | 1; // the ring's front touches here: a step lighter or darker
  tag: Tag;
  u: number;
  v: number;
  nz: number;
}
export interface RingPixel {
  at: number;
  front: boolean;
  shadow: boolean;
  part: 'inLip' | 'groove' | 'track' | 'outBand';
  u: number;
  s: number;
  radial: number; // 0 at the track's inner side, 1 at its outer side
  angle: number;
}
/** A pixel just off the planet, and the one whose colour softens it. */
interface SoftPixel {
  at: number;
  from: number;
  opacity: number;
}
export interface Shape {
  planet: PlanetPixel[];
  ring: RingPixel[];
  soft: SoftPixel[];
}

const place = (x: number, y: number) => {
  const dx = x - CENTRE.x;
  const dy = y - CENTRE.y;
  const u = dx * Math.cos(TILT) + dy * Math.sin(TILT);
  const v = -dx * Math.sin(TILT) + dy * Math.cos(TILT);
  return { dx, dy, d: Math.hypot(dx, dy), u, v, s: Math.hypot(u / A, v / B) };
};
const onPlanet = (x: number, y: number) => place(x, y).d <= R;
const onRing = (s: number) => s >= 0.75 && s <= 1;
const onFrontRing = (x: number, y: number) => {
  const { s, v } = place(x, y);
  return y >= 0 && y < H && onRing(s) && v >= 0;
};

/** How many of these limits the light stays under. */
const darkness = (light: number, limits: number[]) => limits.filter((limit) => light <= limit).length;

function planetPixel(x: number, y: number): PlanetPixel {
  const { dx, dy, d, u, v } = place(x, y);
  const nx = dx / R;
  const ny = dy / R;
  const nz = Math.sqrt(Math.max(0, 1 - nx * nx - ny * ny));
  const light = Math.max(0, nx * LIGHT[0] + ny * LIGHT[1] + nz * LIGHT[2]);
  const facing = d ? (dx * -0.6 + dy * -0.8) / d : 0;
  const edge = !(onPlanet(x - 1, y) && onPlanet(x + 1, y) && onPlanet(x, y - 1) && onPlanet(x, y + 1));
  let step = darkness(light, [0.86, 0.72, 0.56, 0.4, 0.26, 0.14, 0.05]);
  if (nz < 0.34 && step < 3) step += 1;
  const tag = ((): Tag => {
    if (edge) return facing > 0.35 ? 'litEdge' : facing < -0.1 ? 'darkEdge' : 'midEdge';
    if (d / R > 0.93 && -facing > 0.55) return 'bounce';
    if (d / R > 0.87 && -facing > 0.72) return 'bounce2';
    if (d > R - 3.2 && d <= R - 2.1 && facing > 0.8) return 'glint';
    return light > 0.975 ? 'spec' : '';
  })();
  return { at: y * W + x, x, y, edge, step, contact: 0, tag, u: u / R, v: v / R, nz };
}

/** The ring's front lies on the planet: it darkens what is right above and below it, and lights what is further down. */
function touch(pixel: PlanetPixel): void {
  const { x, y } = pixel;
  if (onFrontRing(x, y)) return;
  const outline = pixel.tag === 'litEdge' || pixel.tag === 'darkEdge';
  if (onFrontRing(x, y + 1) || onFrontRing(x, y + 2)) {
    pixel.contact = 1;
    if (!outline) pixel.tag = '';
    return;
  }
  const rows = [1, 2, 3, 4].find((up) => onFrontRing(x, y - up));
  if (rows === 1) {
    pixel.contact = 1;
    if (!outline) pixel.tag = 'ringShadow';
  } else if (rows && pixel.tag !== 'darkEdge') pixel.contact = -1;
}

function ringPixel(x: number, y: number): RingPixel {
  const { dx, dy, u, v, s } = place(x, y);
  const front = v >= 0;
  return {
    at: y * W + x,
    front,
    shadow: !front && dx > 0 && Math.hypot(dx - 4.8, dy - 3.2) < R + 1,
    part: s < 0.775 ? 'inLip' : s < 0.79 ? 'groove' : s < 0.915 ? 'track' : s < 0.935 ? 'groove' : 'outBand',
    u: u / A,
    s,
    radial: (s - 0.79) / 0.125,
    angle: Math.atan2(v / B, u / A),
  };
}

const SOFT = 0.85;
function softPixel(x: number, y: number): SoftPixel[] {
  const { dx, dy, d } = place(x, y);
  const [nearX, nearY] = [Math.round(x - dx / d), Math.round(y - dy / d)];
  if (d > R + SOFT || !onPlanet(nearX, nearY)) return [];
  return [{ at: y * W + x, from: nearY * W + nearX, opacity: Math.min(1, (R + SOFT - d) / SOFT) * 0.7 }];
}

let shape: Shape | undefined;
export function zalmirShape(): Shape {
  if (shape) return shape;
  shape = { planet: [], ring: [], soft: [] };
  for (let y = 0; y < H; y++) {
    for (let x = 0; x < W; x++) {
      if (onPlanet(x, y)) shape.planet.push(planetPixel(x, y));
      else shape.soft.push(...softPixel(x, y));
      if (onRing(place(x, y).s)) shape.ring.push(ringPixel(x, y));
    }
  }
  shape.planet.forEach(touch);
  return shape;
}
