/** The site's older pixel Luna: a pattern laid flat on her disc instead of the real Moon's globe. She never turns. */
import { bodyPixels, CX, CY, type Moon, R } from '../../panel/pets/luna/luna-paint.ts';
import { H, W } from '../../panel/pets/luna/luna-palette.ts';

/** From the disc's centre: x, y, the radii, and the bends of the border. */
const SEAS = [
  [12, -20, 9, 5, 1.3],
  [-14, 17, 9, 6.5, 0.7],
  [17, 21, 6, 4, 2.1],
] as const;
/** From the disc's centre: x, y, radius. */
const CRATERS = [
  [-4, -22, 4.4],
  [18, 12, 5.6],
  [-17, 14, 3.8],
  [23, -9, 2.8],
  [-25, -5, 2.4],
  [6, 23, 2.6],
] as const;
const PITS = ['37 20', '58 25', '26 68', '73 50', '44 72', '21 54', '61 19'].map((at) => at.split(' ').map(Number) as [number, number]);

export function flatMoon(): Moon {
  const terrain = { offset: new Int8Array(W * H), sea: new Uint8Array(W * H), bright: new Uint8Array(W * H) };
  const body = bodyPixels().map((pixel) => ({ ...pixel, cell: pixel.y * W + pixel.x }));
  for (const { x, y, cell } of body) {
    const [dx, dy] = [x - CX, y - CY];
    const sea = SEAS.some((each) => inSea(dx, dy, each));
    const { steps, bright } = craterAt(dx, dy);
    terrain.offset[cell] = Number(sea) + steps;
    terrain.sea[cell] = Number(sea);
    terrain.bright[cell] = Number(bright);
  }
  for (const [x, y] of PITS) {
    terrain.offset[y * W + x]! += 2;
    terrain.offset[(y + 1) * W + x + 1]! -= 2;
  }
  return { terrain, body };
}

function inSea(dx: number, dy: number, [x, y, rx, ry, k]: (typeof SEAS)[number]): boolean {
  const [nx, ny] = [(dx - x) / rx, (dy - y) / ry];
  const angle = Math.atan2(ny, nx);
  return Math.hypot(nx, ny) < 1 + 0.13 * Math.sin(3 * angle + k) + 0.07 * Math.sin(5 * angle + 2 * k);
}

/** Shade steps, positive darker. The light comes from the upper left. */
function craterAt(dx: number, dy: number): { steps: number; bright: boolean } {
  for (const [x, y, radius] of CRATERS) {
    const [ox, oy] = [dx - x, dy - y];
    const away = Math.hypot(x, y);
    const along = (ox * x + oy * y) / away / Math.sqrt(Math.max(0.25, 1 - (away / R) ** 2)); // flatter toward the limb
    const s = Math.hypot(along, (ox * y - oy * x) / away) / radius;
    if (s >= 1.35) continue;
    const lightward = (-0.6 * ox - 0.8 * oy) / radius;
    if (s >= 1) return { steps: lightward > 0.3 ? -1 : lightward < -0.25 ? 1 : 0, bright: false };
    if (lightward > 0.15 && s > 0.35) return { steps: 3, bright: false };
    if (lightward < -0.3 && s > 0.5) return { steps: -2, bright: true };
    return { steps: 2, bright: false };
  }
  return { steps: 0, bright: false };
}
