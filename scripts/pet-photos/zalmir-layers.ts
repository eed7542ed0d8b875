/** The ringed pet taken apart: each photo layer is one part of what the live renderer draws. */
import { FOCUS_LAYERS, PHOTO_FACES, z3dCells, z3dPose, z3dRows, z3dTurns } from '../../panel/pets/3d/images.ts';
import type { ZalmirDrawState } from '../../panel/pets/3d/zalmir-gl.ts';
import { ZALMIR_PARTS } from '../../panel/pets/3d/zalmir-shader.ts';

/**
 * slot is set for light layers only, and says which of the ring's lights the layer turns on.
 */
interface ZalmirLayer {
  name: string;
  part: 'back' | 'front' | 'glow' | 'light';
  state: ZalmirDrawState;
  slot?: number;
}
/**
 * The place in this list is the number the shader compares uPart with, from 0 for back to 3 for
 * light. Change the order only together with LAYER_MAIN.
 */
export const PARTS = ['back', 'front', 'glow', 'light'];

/** Every layer but the drawn ones (the cloud, the sparks). */
export function zalmirLayers(): ZalmirLayer[] {
  const layers: ZalmirLayer[] = PHOTO_FACES.map((face) => ({
    name: `front-${face}`,
    part: 'front',
    state: { face, focus: face === 'focus' },
  }));
  // The first word of the name says which part it is. Other names are passed over: the front in
  // focus already comes from the faces above.
  for (const name of FOCUS_LAYERS) {
    const part = name.split('-')[0];
    if (part === 'back' || part === 'glow') layers.push({ name, part, state: { focus: true } });
  }
  // Each pose gets three parts and one layer for each light. Two rows, three turns and five lights
  // would make 6 × (3 + 5) = 48 layers.
  for (const row of z3dRows())
    for (const turn of z3dTurns()) {
      const pose = z3dPose(turn, row);
      // The lean follows the turn: l30 is yaw −30 and lean −9.
      const state = { yaw: degrees(turn), pitch: degrees(row), lean: 0.3 * degrees(turn) };
      for (const part of ['front', 'back', 'glow'] as const) layers.push({ name: `${part}-${pose}`, part, state });
      for (let slot = 0; slot < z3dCells(); slot++) layers.push({ name: `light-${pose}-${slot}`, part: 'light', state, slot });
    }
  return layers;
}

/** "l30" is −30, "u5" 5, "neutral" 0. */
const degrees = (name: string) => (Number(name.slice(1)) || 0) * (/^[ld]/.test(name) ? -1 : 1);

/**
 * The ring's far half goes into the back layer with the halo, its near half into the front one
 * with the body. A light layer draws the pet twice, without and with its slot lit, and keeps only
 * the difference. between() finds the least alpha that can make it: from 0.2 to 0.6, both opaque,
 * alpha is 0.4 / 0.8 = 0.5 and the colour 0.6 − 0.5 × 0.2 = 0.5, and laid over 0.2 that gives 0.6
 * again. Colours are premultiplied throughout, so both pictures are cut to 1 before they are
 * compared.
 */
export const LAYER_MAIN = `${ZALMIR_PARTS}
uniform float uPart, uSlot;

/** What must lie over a to show b, as clear as it can be. */
vec4 between(vec4 a, vec4 b) {
  float alpha = a.a < 1.0 ? (b.a - a.a) / (1.0 - a.a) : 0.0;
  for (int i = 0; i < 3; i++)
    alpha = max(alpha, b[i] > a[i] ? (b[i] - a[i]) / max(1.0 - a[i], 0.001) : (a[i] - b[i]) / max(a[i], 0.001));
  alpha = clamp(alpha, 0.0, 1.0);
  return vec4(clamp(b.rgb - (1.0 - alpha) * a.rgb, 0.0, alpha), alpha);
}

void main() {
  vec2 p = bodyPlace();
  float r = length(p);
  vec4 halo = vec4(HALO, 1) * haloAt(p, r);
  Ring ring = ringAt(p);
  bool behind = ring.depth < 0.0;

  if (uPart == 0.0) {
    vec4 band = behind ? ringLayer(ring) : vec4(0);
    pixel = band + halo * (1.0 - band.a);
  } else if (uPart == 1.0) {
    if (behind) ring.cover = 0.0;
    pixel = petAt(r, planetLayer(p, r), ring);
  } else if (uPart == 2.0) {
    // warm air along the ring
    float away = max(max(IN - ring.rho, ring.rho - OUT), 0.0);
    float glow = exp(-away / 0.1) * mix(0.12, 0.5, uFocus) * soft(OUT + 0.34, OUT, ring.rho);
    if (behind) glow *= 1.0 - planetLayer(p, r).a; // it also lies over the body, as a veil
    pixel = vec4(neonGlowColour(), 1) * glow;
  } else {
    vec4 planet = planetLayer(p, r);
    vec4 dark = petAt(r, planet, ring);
    dark += halo * (1.0 - dark.a);
    if (ring.slot == uSlot) {
      ring.d = capsule(ring.arc, ring.rho);
      ring.e = ring.w;
      ring.lit = 1.0;
    }
    vec4 lit = petAt(r, planet, ring);
    lit += halo * (1.0 - lit.a);
    pixel = between(min(dark, 1.0), min(lit, 1.0));
  }
}
`;
