/** In which light the Moon's photos are painted. */
import { clamp } from '../contract.ts';
import type { HourBand } from '../sky.ts';

export type Rgb = readonly [number, number, number];

/** The light of the hour, as factors. */
export const L3D_HOUR: Record<HourBand, Rgb> = {
  morning: [1.05, 1.03, 1],
  afternoon: [1.03, 1, 0.95],
  night: [0.97, 0.97, 1.01],
  rest: [0.9, 0.92, 1],
};

/** A spot's colour by its distance from the line between day and night: navy, a thin mauve band, then rosy cream up to white. */
export const L3D_CURVE: readonly (readonly [at: number, ...rgb: Rgb])[] = [
  [-1, 4, 11, 30],
  [-0.8, 5, 13, 33],
  [-0.5, 12, 17, 37],
  [-0.3, 27, 29, 46],
  [-0.2, 45, 45, 61],
  [-0.08, 76, 65, 76],
  [-0.02, 86, 70, 78],
  [0.04, 145, 119, 117],
  [0.1, 175, 146, 137],
  [0.3, 225, 195, 168],
  [0.6, 248, 225, 196],
  [0.85, 255, 245, 232],
  [1, 255, 248, 238],
];

const SAMPLES = 512;
/** The curve sampled once, so that no pixel has to search it. */
const sampled = (): Rgb[] =>
  Array.from({ length: SAMPLES }, (_, k) => {
    const d = -1 + (2 * k) / (SAMPLES - 1);
    const next = clamp(
      L3D_CURVE.findIndex(([at]) => at >= d),
      1,
      L3D_CURVE.length - 1,
    );
    const [from, to] = [L3D_CURVE[next - 1]!, L3D_CURVE[next]!];
    const t = clamp((d - from[0]) / (to[0] - from[0]), 0, 1);
    const channel = (c: 1 | 2 | 3) => from[c] + (to[c] - from[c]) * t;
    return [channel(1), channel(2), channel(3)];
  });
let samples: Rgb[] | undefined;
export function curveAt(d: number): Rgb {
  samples ??= sampled();
  return samples[clamp(Math.round((d + 1) * 255.5), 0, SAMPLES - 1)]!;
}
