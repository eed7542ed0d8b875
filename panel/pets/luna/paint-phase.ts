/** Paints the Moon's phase over her photo layers, where she can't be drawn live. */
import { clamp } from '../contract.ts';
import type { HourBand } from '../sky.ts';
import { l3dImage, l3dPixelsOf } from './layers.ts';
import { curveAt, L3D_HOUR, type Rgb } from './light.ts';

/** Smoothstep that may also fall, from a to b. */
const soft = (a: number, b: number, v: number) => {
  const t = clamp((v - a) / (b - a), 0, 1);
  return t * t * (3 - 2 * t);
};

/** The pose's layers: lit from the sun's side, and under even light. */
export const phaseLayers = (pose: string, phase: number): [HTMLImageElement, HTMLImageElement] => [
  l3dImage(`${Math.sin(2 * Math.PI * phase) > 0 ? 'dayr' : 'day'}-${pose}`),
  l3dImage(`flat-${pose}`),
];

/** False, with nothing painted, until the layers are loaded. `phase` as the person sees it. */
export function paintLunaPhase(canvas: HTMLCanvasElement | null, pose: string, phase: number, hour: HourBand): boolean {
  const [day, flat] = phaseLayers(pose, phase);
  if (!canvas || !day.naturalWidth || !flat.naturalWidth) return false;
  const size = day.naturalWidth;
  if (canvas.width !== size) Object.assign(canvas, { width: size, height: size });
  const painted = Object.assign(document.createElement('canvas'), { width: size, height: size });
  const pixels = shadePhase(l3dPixelsOf(day), l3dPixelsOf(flat), size, phase, L3D_HOUR[hour] ?? L3D_HOUR.afternoon);
  painted.getContext('2d')!.putImageData(new ImageData(pixels, size, size), 0, 0);

  const ctx = canvas.getContext('2d')!;
  ctx.clearRect(0, 0, size, size);
  ctx.save();
  ctx.shadowColor = 'rgba(70, 56, 110, 0.6)'; // her outline, made once instead of with every frame of the window
  ctx.shadowBlur = (0.5 * size) / 105;
  ctx.drawImage(painted, 0, 0);
  ctx.restore();
  return true;
}

type Bytes = Uint8ClampedArray<ArrayBuffer>;

export function shadePhase(day: Bytes, flat: Bytes, size: number, phase: number, tint: Rgb): Bytes {
  const { falloff, disc } = globalThis.LUNA3D!;
  const [cx, cy, R] = disc.map((v) => v * size) as [number, number, number];
  const c = Math.cos(2 * Math.PI * phase);
  const s = Math.sin(2 * Math.PI * phase);
  const waxing = phase <= 0.5;
  // near full and new the line is pushed off the disc, which would show it as a hairline
  const shift = 0.06 * Math.max(0, -c) ** 8 - 0.06 * Math.max(0, c) ** 8;
  const sideLit = -c > 0.6 ? 0 : clamp((Math.abs(s) - 0.35) / 0.55, 0, 1);
  const out: Bytes = new Uint8ClampedArray(size * size * 4);

  for (let at = 0; at < out.length; at += 4) {
    const x = (((at / 4) % size) + 0.5 - cx) / R;
    const y = (Math.floor(at / 4 / size) + 0.5 - cy) / R;
    const r = Math.hypot(x, y);
    const alpha = flat[at + 3]!;
    if (alpha) {
      const half = Math.sqrt(Math.max(0, 1 - y * y));
      const d = (waxing ? x - c * half : -c * half - x) + shift;
      const lit = soft(-0.02, 0.05, d);
      const dark = soft(0.3, -0.1, d);
      const near = 0.8 + 0.2 * soft(0, 0.3, d);
      const rim = (1 - lit) * soft(0.93, 1, r);
      const q = Math.min(1, r) * (falloff.length - 1);
      const from = Math.min(falloff.length - 2, Math.floor(q));
      const curve = curveAt(d);
      for (const k of [0, 1, 2] as const) {
        const plain = falloff[from]![k] + (falloff[from + 1]![k] - falloff[from]![k]) * (q - from);
        const shaded = ((curve[k] + EARTHSHINE[k] * dark) * flat[at + k]!) / plain;
        const bright = (day[at + k]! * (1 - sideLit) + shaded * sideLit) * near * tint[k];
        out[at + k] = bright * lit + shaded * (1 - lit) + RIM[k] * rim;
      }
      out[at + 3] = alpha;
    }
    if (alpha < 255 && r < 1.35) addGlow(out, at, alpha / 255, x, r, { c, s, sideLit, tint });
  }
  return out;
}

const RIM: Rgb = [4, 11, 26];
/** Without it her face would be lost in the dark for a week of each month. */
const EARTHSHINE: Rgb = [52, 52, 84];

interface Sun {
  c: number;
  s: number;
  sideLit: number;
  tint: Rgb;
}
/** A glow past the lit limb: warm, and lilac where the illustrated Moon is. */
function addGlow(out: Bytes, at: number, alpha: number, x: number, r: number, { c, s, sideLit, tint }: Sun): void {
  const nx = x / Math.max(r, 0.001);
  const glow = soft(-0.1, 0.5, nx * s - 0.6 * c) * Math.exp(-10 * Math.max(0, r - 1)) * 0.45;
  if (glow <= 0.004) return;
  const lilac = (1 - sideLit) * soft(-0.2, 0.8, nx);
  const colour = [255 - 105 * lilac, 214 - 64 * lilac, 176 + 64 * lilac];
  const added = glow * (1 - alpha);
  const total = alpha + added;
  for (const k of [0, 1, 2] as const) out[at + k] = (out[at + k]! * alpha + colour[k]! * tint[k] * added) / Math.max(total, 0.001);
  out[at + 3] = total * 255;
}
