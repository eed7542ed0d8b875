/** The ringed planet as every larger style draws it: a shaded disc between the two halves of its ring. */
import { blankGrid, type Grid, paint } from './grid.ts';

export interface PlanetStyle {
  size: readonly [w: number, h: number];
  centre: readonly [x: number, y: number];
  radius: number;
  limb: readonly [start: number, strength: number]; // the disc darkens towards its edge
  bands?: readonly (readonly [strength: number, frequency: number])[]; // stripes along the ring's plane
  tones: string; // lightest first
  limits: readonly number[]; // how bright a cell must be for each tone but the last
  dither?: number; // how close to a lighter tone the chequered seam begins
  ring: {
    a: number;
    b: (tilt: number) => number;
    squared?: boolean;
    from: number;
    parts: readonly (readonly [upTo: number, front: string, back: string])[];
  };
  shadow: readonly number[]; // how many rows above the ring's front its shadow falls
  rim?: readonly (readonly [beyond: number, key: string])[]; // light on the edge of the two darkest tones
}

export interface Layers {
  planet: Grid;
  ringFront: Grid;
  ringBack: Grid;
}

const LIGHT = [-0.55, -0.83] as const;
export const TILT = -20;

export function planetLayers(style: PlanetStyle, tilt = TILT): Layers {
  const { centre, radius, ring, tones, limits, dither = 0 } = style;
  const [planet, ringFront, ringBack] = [0, 1, 2].map(() => blankGrid(...style.size)) as [Grid, Grid, Grid];
  const [cos, sin] = [Math.cos((tilt * Math.PI) / 180), Math.sin((tilt * Math.PI) / 180)];
  const b = ring.b(tilt);
  const place = (x: number, y: number) => {
    const [dx, dy] = [x - centre[0], y - centre[1]];
    return {
      far: Math.hypot(dx, dy) / radius,
      lit: (dx * LIGHT[0] + dy * LIGHT[1]) / radius,
      along: dx * cos + dy * sin,
      across: dy * cos - dx * sin,
    };
  };

  const ringKey = (x: number, y: number, front: boolean) => {
    const { along, across } = place(x, y);
    const square = (along / ring.a) ** 2 + (across / b) ** 2;
    const measure = ring.squared ? square : Math.sqrt(square);
    if (across >= 0 !== front || measure < ring.from) return '';
    return ring.parts.find(([upTo]) => measure <= upTo)?.[front ? 1 : 2] ?? '';
  };
  paint(ringFront, (x, y) => ringKey(x, y, true));
  paint(ringBack, (x, y) => ringKey(x, y, false));

  const inFront = (x: number, y: number) => (ringFront[y]?.[x] ?? '.') !== '.';
  paint(planet, (x, y) => {
    const { far, lit, across } = place(x, y);
    if (far > 1) return '';
    const stripes = (style.bands ?? []).reduce(
      (sum, [strength, often]) => sum + strength * Math.sin(often * Math.PI * (across / radius)),
      0,
    );
    const value = lit - Math.max(0, far - style.limb[0]) * style.limb[1] + stripes;
    let tone = limits.findIndex((limit) => value > limit);
    if (tone < 0) tone = limits.length;
    if (tone > 0 && limits[tone - 1]! - value < dither && (x + y) % 2 === 0) tone--;
    if (!inFront(x, y) && style.shadow.some((rows) => inFront(x, y + rows))) tone = Math.min(tone + 1, limits.length);
    const rim = tone >= limits.length - 1 && lit < -0.5 && style.rim?.find(([beyond]) => far > beyond);
    return rim ? rim[1] : tones[tone]!;
  });
  return { planet, ringFront, ringBack };
}
