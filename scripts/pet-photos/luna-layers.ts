/** The Moon's photo layers: each pose lit from the left, from the right, and under even light. */
import type { LunaDrawState } from '../../panel/pets/luna/luna-gl.ts';
import { LUNA_PARTS } from '../../panel/pets/luna/luna-shader.ts';
import { LUNA3D } from '../../panel/pets/luna/luna3d.ts';

/**
 * plain goes to the shader as uPlain: 1 for even light, 0 for the lit Moon.
 */
interface LunaLayer {
  name: string;
  state: LunaDrawState;
  plain: number;
}

export function lunaLayers(): LunaLayer[] {
  const disc = LUNA3D.disc[2];
  const poses = [
    ...LUNA3D.faces.map((face) => ({ name: face, face, yaw: 0, pitch: 0 })),
    ...LUNA3D.turns.map((name) => {
      // The first letter is the direction, the rest the degrees: l30 is yaw −30, u10 is pitch 10
      // with no yaw.
      const degrees = Number(name.slice(1)) * (name[0] === 'l' ? -1 : 1);
      return { name, face: 'neutral', yaw: name[0] === 'u' ? 0 : degrees, pitch: name[0] === 'u' ? degrees : 0 };
    }),
  ];
  // the key light comes from the side of the phase's sun
  const [left, right] = [0.75, 0.25];
  // Three layers for each pose, told apart by the prefix of their names. The lean follows the yaw:
  // −30 gives −11.25.
  return poses.flatMap(({ name, ...pose }) => {
    const state = { ...pose, lean: 0.375 * pose.yaw, disc };
    return [
      { name: `day-${name}`, state: { ...state, phase: left }, plain: 0 },
      { name: `dayr-${name}`, state: { ...state, phase: right }, plain: 0 },
      { name: `flat-${name}`, state: { ...state, phase: left }, plain: 1 },
    ];
  });
}

/**
 * The samples are written into the shader's text as constants, so their number also sets the
 * array's length and the bounds in falloff().
 */
const samples = LUNA3D.falloff.map((rgb) => `vec3(${rgb.join(', ')})`);

/**
 * falloff() spreads its samples evenly from the middle to the rim. With five of them, r = 0.6
 * gives q = 2.4, four tenths of the way from sample 2 to sample 3. At r = 1 the index is held at
 * 3, so that from + 1 stays inside the array. The even layer divides the skin by GROUND, which
 * leaves just the falloff where the skin is bare. The last factor fades the rim from 1 − w to 1 +
 * w, and as it multiplies colour and alpha alike, the pixel is premultiplied.
 */
export const LUNA_LAYER_MAIN = `${LUNA_PARTS}
uniform float uPlain;
const vec3 FALLOFF[${samples.length}] = vec3[](${samples.join(', ')});
const vec3 GROUND = 0.9 * (0.9 * 0.55 + 0.55) * vec3(0.80, 0.78, 0.80); // plain surface without seas and craters

/** The brightness that whoever paints the phase over this layer takes out again. */
vec3 falloff(float r) {
  float q = min(r, 1.0) * ${samples.length - 1}.0;
  int from = min(${samples.length - 2}, int(q));
  return mix(FALLOFF[from], FALLOFF[from + 1], q - float(from)) / 255.0;
}

void main() {
  vec2 p = discPlace();
  float r = length(p);
  float w = 1.0 / (uDisc * uSize);
  vec3 P = spherePoint(p, r);
  vec3 full = bodyAt(P, min(r, 0.9999), vec3(0, 0, 1), 0.0, 1.0);
  vec3 colour = uPlain > 0.5 ? skinAt(P, r).plain / GROUND * falloff(r) : full;
  pixel = vec4(clamp(colour, 0.0, 1.0), 1) * clamp((1.0 + w - r) / (2.0 * w), 0.0, 1.0);
}
`;
