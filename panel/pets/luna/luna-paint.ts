/** Paints the pixel Luna into a buffer: the globe as she is turned, in the light of her phase, with her face. */
import { clamp, lookAt, type PetLook } from '../contract.ts';
import { type Colour, ink, mix, type Pixels, stamp } from '../pixel/raster.ts';
import {
  CHEEK,
  CHEEKS,
  DAY,
  FACES,
  FP_DARK,
  FP_LIGHT,
  GLINT,
  H,
  LIDS,
  MAR,
  NIGHT,
  OUT_DARK,
  OUT_LIT,
  OUT_MID,
  RIM,
  RIM2,
  W,
} from './luna-palette.ts';
import { createTerrain, type Terrain, terrainAt } from './terrain.ts';

export const CX = 47.5;
export const CY = 46;
export const R = 31;
const D = Math.PI / 180;
const LIGHT = [-0.52, -0.64, 0.56].map((v) => v / Math.hypot(0.52, 0.64, 0.56)) as [number, number, number];
const STEPS_ABOVE = [0.86, 0.7, 0.52, 0.34, 0.18, 0.06]; // of light, for the shade steps 0, 1, 2…
const AHEAD = lookAt(0, 0);

interface BodyPixel {
  x: number;
  y: number;
  nx: number;
  ny: number;
  nz: number;
  d: number; // from the centre
  step: number; // the sphere's own shade, without terrain
  cell: number; // the place of the globe that shows here when she looks ahead
  away: number; // from the light, −1 to 1
  outline: Colour | '';
}
export interface Moon {
  terrain: Terrain;
  body: BodyPixel[];
}
let moon: Moon | undefined;
const theMoon = () => {
  moon ??= { terrain: createTerrain(globalThis.LUNA_MAPA), body: bodyPixels() };
  return moon;
};

export function bodyPixels(): BodyPixel[] {
  const body: BodyPixel[] = [];
  const onDisc = (x: number, y: number) => Math.hypot(x - CX, y - CY) <= R;
  for (let y = 0; y < H; y++)
    for (let x = 0; x < W; x++) {
      if (!onDisc(x, y)) continue;
      const [dx, dy] = [x - CX, y - CY];
      const d = Math.hypot(dx, dy);
      const [nx, ny] = [dx / R, dy / R];
      const nz = Math.sqrt(Math.max(0, 1 - nx * nx - ny * ny));
      const light = nx * LIGHT[0] + ny * LIGHT[1] + nz * LIGHT[2];
      const away = d ? (0.6 * dx + 0.8 * dy) / d : 0;
      const shade = STEPS_ABOVE.findIndex((above) => light > above);
      const bounced = d / R > 0.8 && away > 0.5; // light thrown back onto the lower right
      const inner = onDisc(x - 1, y) && onDisc(x + 1, y) && onDisc(x, y - 1) && onDisc(x, y + 1);
      body.push({
        x,
        y,
        nx,
        ny,
        nz,
        d,
        step: bounced ? 5 : shade < 0 ? 6 : shade,
        cell: cellSeen(nx, ny, nz),
        away,
        outline: inner ? '' : -away > 0.35 ? OUT_LIT : -away < -0.1 ? OUT_DARK : OUT_MID,
      });
    }
  return body;
}

const cellSeen = (x: number, y: number, z: number) => terrainAt(Math.asin(clamp(-y, -1, 1)) / D, Math.atan2(x, z) / D);

/** The globe's cell under a pixel once she has turned and leaned back. */
function turnedCells({ yaw, pitch }: PetLook): (pixel: BodyPixel) => number {
  if (!yaw && !pitch) return ({ cell }) => cell;
  const [sy, cy, sp, cp] = [Math.sin(yaw * D), Math.cos(yaw * D), Math.sin(pitch * D), Math.cos(pitch * D)];
  return ({ nx, ny, nz }) => {
    const y = ny * cp + nz * sp;
    const z = nz * cp - ny * sp;
    return cellSeen(nx * cy - z * sy, y, nx * sy + z * cy);
  };
}

/** Above 0 the sun shines there; the unit is half the disc's width in that row. */
export function litValue(dx: number, dy: number, phase: number): number {
  const half = Math.sqrt(Math.max(0.0001, R * R - dy * dy));
  if (Math.abs(dx) > half) return 1;
  const edge = Math.cos(2 * Math.PI * phase);
  const bow = 0.16 * Math.abs(Math.sin(2 * Math.PI * phase)) * (1 - (dy / R) ** 2);
  return (phase < 0.5 ? dx / half : -dx / half) - edge + bow;
}

export const fullness = (phase: number) => clamp(1 - Math.abs(phase - 0.5) / 0.14, 0, 1);

const pixels: Pixels = new Uint32Array(W * H);

/** Her pixels, clear around the disc; the buffer is shared and holds until the next call. */
export function paintLuna(phase: number, expression: string, look: PetLook = AHEAD, { terrain, body }: Moon = theMoon()): Pixels {
  const cellOf = turnedCells(look);
  const full = fullness(phase);
  pixels.fill(0);
  for (const pixel of body) {
    const { x, y } = pixel;
    const cell = cellOf(pixel);
    const onFace = (y - look.fy) * W + x - look.fx;
    const offset = terrain.offset[cell]! + (LIDS.has(onFace) ? 1 : 0);
    const t = litValue(x - CX, y - CY, phase) / 0.16;
    const dithered = t <= 0 && t > -0.25 && (x + y) % 2 === 1;
    let colour: Colour;
    if (t > 0 || dithered) {
      const step = GLINT.has(y * W + x) ? 0 : clamp(pixel.step + offset, 0, 7);
      colour = dithered
        ? (pixel.outline && OUT_DARK) || DAY[7]!
        : dayColour(pixel.outline, terrain.sea[cell] ? MAR : DAY, step, t, 0.16 * full);
    } else colour = nightColour(pixel, offset);
    if (CHEEKS.has(onFace)) colour = mix(colour, CHEEK, t > 0 || dithered ? 0.45 : 0.25);
    if (full > 0.6 && t > 0.5 && terrain.bright[cell] && x % 3 === 0) colour = '#ffffff';
    pixels[y * W + x] = ink(colour);
  }
  paintFace(phase, expression, look);
  return pixels;
}

/** The ground grows darker toward the line between day and night. */
function dayColour(outline: Colour | '', ramp: Colour[], step: number, t: number, lift: number): Colour {
  if (t > 0.5) return outline || (step < 5 ? mix(ramp[step]!, '#ffffff', lift) : ramp[step]!);
  if (t > 0.2) return outline ? OUT_MID : ramp[clamp(step + 2, 5, 7)]!;
  return outline ? OUT_DARK : ramp[clamp(step + 3, 6, 7)]!;
}

function nightColour({ outline, d, away, nz }: BodyPixel, offset: number): Colour {
  if (outline) return RIM;
  if (d > R - 2.2 && away > -0.3) return RIM2;
  return NIGHT[clamp(1 + Math.floor((1 - nz) * 4.5) + Math.round(offset / 2), 0, 5)]!;
}

/** Eyes and mouth change their ink where they lie in shadow; at new moon the eyes catch a little light. */
function paintFace(phase: number, expression: string, { fx, fy }: PetLook): void {
  const { eye, eyes, mouth, at } = (Object.hasOwn(FACES, expression) && FACES[expression]) || FACES.calm!;
  const newness = clamp(1 - Math.min(phase, 1 - phase) / 0.12, 0, 1);
  const inkAt = (x: number, y: number) => (litValue(x + fx - CX, y + fy - CY, phase) < 0 ? FP_DARK : FP_LIGHT);
  const [left, middle, right] = [inkAt(38, 36), inkAt(47, 43), inkAt(56, 36)];
  const put = (x: number, y: number, key: string) => {
    const inks = x - fx < 45 ? left : x - fx > 51 ? right : middle;
    const gleams = newness > 0.55 && 'kv'.includes(key);
    pixels[y * W + x] = ink(gleams ? mix(inks[key]!, RIM, 0.35 * newness) : inks[key]!);
  };
  for (const [x, y] of eyes) stamp(eye, 30 + fx + x, 30 + fy + y, put);
  stamp(mouth, 30 + fx + at[0], 30 + fy + at[1], put);
}
