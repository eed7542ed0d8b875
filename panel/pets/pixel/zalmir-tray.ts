/** The tray's Zalmir, drawn for its size: shrunk from the pet it would be a smudge. */
import type { TrayIconSet } from '../../../desktop/bridge/records/page.ts';
import { type Colour, ink, mix, type Pixels, show, stamp, surface } from './raster.ts';
import { PALS } from './zalmir-palette.ts';

const { PLANET, BANDR, RING, SEG_ON, EDGE_DARK, CHEEK, FP } = PALS.dourado;
const DARK = FP.get('k')!;

/**
 * Sixteen rows of sixteen cells. "S" is a capsule cell, coloured by the share; any other letter
 * needs an entry in SMALL_COLOURS.
 */
const SMALL = [
  '................',
  '................',
  '.......33.......',
  '.....311124.....',
  '....31122224....',
  '...3122222334...',
  '.cc32k2222k34cc.',
  '.b322k2233k335b.',
  '.b32r223333r45.b',
  '.bb3333553444cc.',
  '..bSSbSSbSSbSb..',
  '...cccccccccc...',
  '.....445555.....',
  '.......66.......',
  '................',
  '................',
];
const SMALL_COLOURS = new Map<string, Colour>(
  Object.entries({
    1: PLANET[1]!,
    2: PLANET[3]!,
    3: PLANET[4]!,
    4: PLANET[6]!,
    5: PLANET[8]!,
    6: EDGE_DARK,
    k: DARK,
    r: mix(PLANET[3]!, CHEEK, 0.6),
    b: RING[5]!,
    c: RING[6]!,
  }),
);

/** 16 px: the share of lit capsules, 0 to 1, over four groups of cells. */
export function paintSmall(share: number): Pixels {
  const pixels = new Uint32Array(16 * 16);
  // Rounds to the nearest group: 1 light of 12 gives 0.33 and shows none, 2 give 0.67 and show
  // one.
  const lit = Math.round(4 * share);
  stamp(SMALL, 0, 0, (x, y, cell) => {
    // The capsule cells stand in columns 3–4, 6–7, 9–10 and 12, which the division turns into
    // groups 0 to 3. With half the lights on, columns 3 to 7 are lit.
    const colour = cell === 'S' ? (Math.floor(x / 3) - 1 < lit ? SEG_ON.front.mid : RING[4]!) : SMALL_COLOURS.get(cell)!;
    pixels[y * 16 + x] = ink(colour);
  });
  return pixels;
}

/**
 * Between pixels in both directions, so no pixel has a distance of 0, which planetColour divides
 * by, and none lies right between the ring's front and back.
 */
const CENTRE = { x: 15.5, y: 14.5 };
const R = 10.56;
const A = 15.68;
const B = 6.08;
/**
 * At this size the ring has eight capsules instead of twelve.
 */
const CAPSULE = Math.PI / 4;
const GAP = 0.14;
const LIGHT = [-0.5, -0.7, 0.6].map((part) => part / Math.hypot(0.5, 0.7, 0.6)) as [number, number, number];

const offset = (x: number, y: number) => ({ dx: x - CENTRE.x, dy: y - CENTRE.y, d: Math.hypot(x - CENTRE.x, y - CENTRE.y) });
const onPlanet = (x: number, y: number) => offset(x, y).d <= R;
const ringAt = (x: number, y: number) => {
  const { dx, dy } = offset(x, y);
  const s = Math.hypot(dx / A, dy / B);
  return { on: s >= 0.7 && s <= 1, front: dy > 0, s, dx, dy };
};

function ringColour(x: number, y: number, lit: number): Colour {
  const { s, front, dx, dy } = ringAt(x, y);
  let colour = RING[s > 0.95 ? 4 : s < 0.77 ? 2 : 3]!;
  if (s > 0.8 && s < 0.93) {
    const turned = Math.PI + 0.3 - Math.atan2(dy / B, dx / A);
    // Brings the angle into one turn. The front's middle, at π/2, gives 1.87, which is capsule 2
    // with 0.30 left over, clear of the gap.
    const place = ((turned % (2 * Math.PI)) + 2 * Math.PI) % (2 * Math.PI);
    const within = place % CAPSULE;
    if (within < GAP || within > CAPSULE - GAP) colour = RING[3]!;
    else if (Math.floor(place / CAPSULE) < lit) return front ? SEG_ON.front.core : SEG_ON.back.mid;
    else colour = RING[5]!;
  }
  if (!front) colour = mix(colour, RING[6]!, 0.3);
  return dx / A > 0.7 ? mix(colour, RING[6]!, 0.25) : colour;
}

function planetColour(x: number, y: number): Colour {
  const { dx, dy, d } = offset(x, y);
  const [nx, ny] = [dx / R, dy / R];
  const nz = Math.sqrt(Math.max(0, 1 - nx * nx - ny * ny));
  const light = Math.max(0, nx * LIGHT[0] + ny * LIGHT[1] + nz * LIGHT[2]);
  // Leaves out index 0, which is kept for the glint near the upper left edge.
  const step = light > 0.85 ? 1 : light > 0.66 ? 2 : light > 0.46 ? 3 : light > 0.28 ? 4 : light > 0.12 ? 6 : 7;
  const facing = -(0.6 * dx + 0.8 * dy) / d;
  const edge = !(onPlanet(x - 1, y) && onPlanet(x + 1, y) && onPlanet(x, y - 1) && onPlanet(x, y + 1));
  const banded = Math.abs(ny - 0.12) < 0.08 || Math.abs(ny + 0.42) < 0.07;
  let colour = (banded ? BANDR : PLANET)[step]!;
  // The outline's bright side is no lighter than index 3, so it still stands out against a light
  // background.
  if (edge) colour = facing > 0.3 ? PLANET[Math.max(3, step)]! : facing < -0.1 ? EDGE_DARK : PLANET[Math.max(step, 6)]!;
  else if (d > R - 2.2 && facing > 0.78) colour = PLANET[0]!;
  // A planet pixel right above the ring's front is darkened, as if the ring touched it there.
  const below = ringAt(x, y + 1);
  return !ringAt(x, y).on && below.on && below.front ? mix(colour, PLANET[8]!, 0.35) : colour;
}

const BLUSH = mix(PLANET[3]!, CHEEK, 0.55);
/**
 * The pairs mirror each other about 15.5: the eyes cover columns 10–11 and 20–21, the cheeks 8–9
 * and 22–23.
 */
const FACE: [x: number, y: number, rows: string[]][] = [
  [8, 16, ['rr']],
  [22, 16, ['rr']],
  [10, 12, ['ww', 'kk', 'kk']],
  [20, 12, ['ww', 'kk', 'kk']],
  [15, 17, ['KK']],
];

/** 32 px, for screens of double density. */
export function paintLarge(share: number): Pixels {
  const pixels = new Uint32Array(32 * 32);
  const lit = Math.round(8 * share);
  for (let y = 0; y < 32; y++) {
    for (let x = 0; x < 32; x++) {
      const ring = ringAt(x, y);
      // The ring's front covers the planet and the planet covers the ring's back. A pixel on
      // neither stays 0, which is clear.
      if (ring.on && (ring.front || !onPlanet(x, y))) pixels[y * 32 + x] = ink(ringColour(x, y, lit));
      else if (onPlanet(x, y)) pixels[y * 32 + x] = ink(planetColour(x, y));
    }
  }
  for (const [x, y, rows] of FACE) {
    stamp(rows, x, y, (px, py, cell) => {
      pixels[py * 32 + px] = ink(cell === 'r' ? BLUSH : FP.get(cell)!);
    });
  }
  return pixels;
}

const picture = (side: number, pixels: Pixels) => {
  const canvas = surface(side, side);
  show(canvas, pixels);
  return canvas.toDataURL('image/png');
};

/** The tray's pictures with the pet's share of lit capsules; null when they can't be made. */
export function trayIcons(lit?: number): TrayIconSet | null {
  // A missing count or NaN becomes 0, and anything beyond 12 becomes a full ring. With 6 lights
  // the share is 0.5: two groups in the small picture, four capsules in the large one.
  const share = Math.min(1, Math.max(0, (Number(lit) || 0) / 12));
  // A failure in either size, such as a canvas without a 2D context, gives up both, so a set is
  // never half filled.
  try {
    return { '1': picture(16, paintSmall(share)), '2': picture(32, paintLarge(share)) };
  } catch {
    return null;
  }
}
