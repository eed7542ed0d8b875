/** The Moon as the graphics card draws her. Lengths are in disc radii, x to the right, y down, z toward the viewer. */

type Stop = [at: number, red: number, green: number, blue: number];

/** How a spot looks by the light that reaches it, from deep shade to full light. */
// biome-ignore format: a table, one stop a column
const RAMP: Stop[] = [
  [-1, 68, 68, 110], [-0.25, 80, 78, 120], [0, 102, 95, 134], [0.25, 146, 132, 158], [0.5, 192, 170, 174], [0.75, 240, 208, 184], [1, 255, 234, 202],
];
/** The same by its distance from the line between day and night: lavender shadow, a wide mauve dusk, warm cream. */
// biome-ignore format: a table, one stop a column
const CURVE: Stop[] = [
  [-1, 84, 84, 124], [-0.8, 80, 79, 114], [-0.5, 80, 78, 110], [-0.3, 100, 94, 124], [-0.2, 122, 112, 138], [-0.1, 146, 131, 149], [0, 166, 147, 152],
  [0.1, 200, 176, 172], [0.2, 228, 199, 180], [0.3, 246, 216, 186], [0.6, 252, 225, 186], [0.85, 253, 240, 212], [1, 255, 250, 236],
];

/** A colour that runs from stop to stop, as a function of the shader. */
const gradient = (name: string, stops: Stop[]) => `
const vec4 ${name}_STOPS[${stops.length}] = vec4[](${stops.map((stop) => `vec4(${stop.map((v) => v.toFixed(2)).join(', ')})`).join(', ')});
vec3 ${name}(float v) {
  vec3 colour = ${name}_STOPS[0].gba;
  for (int i = 1; i < ${stops.length}; i++) {
    vec4 from = ${name}_STOPS[i - 1], to = ${name}_STOPS[i];
    colour = mix(colour, to.gba, clamp((v - from.r) / (to.r - from.r), 0.0, 1.0));
  }
  return colour / 255.0;
}`;

/** What her surface looks like at a pixel; a `main` says in which light it is drawn. */
export const LUNA_PARTS = `#version 300 es
precision highp float;
uniform float uSize;   // the frame's side in pixels
uniform float uDisc;   // her radius as a fraction of it
uniform mat3 uMt;      // from the screen back to her own surface
uniform vec3 uKey;     // toward the light that models her relief
uniform float uPhase;  // as drawn: 0 new, 0.5 full
uniform vec3 uTint;    // the light of the hour
uniform sampler2D uSurf, uFace, uBlush;
out vec4 pixel;

const float PI = 3.14159265;
${gradient('ramp', RAMP)}
${gradient('curve', CURVE)}

/** Smoothstep that may also fall, from a down to b. */
float soft(float a, float b, float v) {
  float t = clamp((v - a) / (b - a), 0.0, 1.0);
  return t * t * (3.0 - 2.0 * t);
}

vec2 discPlace() { return (vec2(gl_FragCoord.x, uSize - gl_FragCoord.y) / uSize - 0.5) / uDisc; }
vec3 spherePoint(vec2 p, float r) {
  vec2 rim = p * (min(r, 0.9999) / max(r, 0.0001));
  return vec3(rim, sqrt(1.0 - dot(rim, rim)));
}

struct Skin {
  vec3 day;     // lit by the key light
  vec3 plain;   // under even light
  float detail; // below 0 in seas and craters
};
Skin skinAt(vec3 P, float r) {
  vec3 m = uMt * P;
  vec2 place = vec2(atan(m.x, m.z) / (2.0 * PI) + 0.5, 0.5 - asin(clamp(-m.y, -1.0, 1.0)) / PI);
  float relief = 0.9 * texture(uSurf, place).r + 0.55;
  Skin skin;
  skin.detail = 0.9 * (relief - 1.0);

  float sv = dot(P, uKey);
  vec3 light = ramp(sv);
  float litSide = soft(0.2, 0.8, sv);
  float sheen = pow(soft(0.8, 1.0, min(r, 0.9999)), 1.6);
  skin.day = ramp(sv + skin.detail) * (1.0 + 0.35 * skin.detail);
  skin.day += sheen * mix(vec3(0.10, 0.10, 0.20), vec3(0.32, 0.25, 0.12), litSide);
  skin.plain = 0.9 * relief * vec3(0.80, 0.78, 0.80);

  vec2 at = (m.xy + 0.85) / 1.7;
  float blushed = texture(uBlush, at).r;
  vec4 face = texture(uFace, at);
  float front = at == clamp(at, 0.0, 1.0) ? soft(0.05, 0.2, m.z) : 0.0;
  vec3 pink = vec3(255, 128, 132) / 255.0;
  skin.day = mix(skin.day, pink * (0.6 * light + 0.35), blushed * front * 0.8);
  skin.plain = mix(skin.plain, 0.8 * pink, blushed * front * 0.8);
  vec3 ink = face.rgb / max(face.a, 0.001);
  skin.day = mix(skin.day, ink * (0.85 + 0.2 * clamp(sv, 0.0, 1.0)), face.a * front);
  skin.plain = mix(skin.plain, 0.95 * ink, face.a * front);
  return skin;
}

/** Her surface with the sun over there; \`full\` is 1 at full moon. */
vec3 bodyAt(vec3 P, float r, vec3 sun, float sideLit, float full) {
  Skin skin = skinAt(P, r);
  float d = 1.3 * dot(P, sun) + 0.05;
  vec3 shadow = curve(d) * skin.plain / vec3(0.72, 0.702, 0.72) * mix(1.0, 0.88, soft(0.0, -0.4, d));
  vec3 warm = mix(skin.day, shadow, 0.55 + 0.45 * sideLit) * (1.0 + 0.1 * full);
  vec3 colour = mix(shadow, warm, soft(0.1, 0.45, d)) * uTint;

  float edge = soft(0.72, 1.0, r);
  colour = mix(colour, vec3(1.0, 0.97, 0.9) * uTint, 0.6 * soft(0.0, 0.2, d) * edge * edge);
  colour = mix(colour, colour * vec3(0.7, 0.7, 0.86), 0.85 * clamp(-3.2 * skin.detail, 0.0, 1.0));
  colour = mix(colour, min(1.1 * colour, 1.0), 0.5 * clamp(3.2 * skin.detail, 0.0, 1.0));
  float rim = soft(0.05, -0.25, d) * pow(soft(0.8, 1.0, r), 1.5);
  colour = mix(colour, vec3(117, 124, 198) / 255.0, 0.75 * rim);
  float dusk = (d - 0.08) / 0.13; // a golden line where light meets shadow
  return colour + vec3(0.16, 0.07, -0.02) * exp(-dusk * dusk) * soft(0.85, 0.2, r);
}
`;

/** Her real phase in the light of the hour, with the glow around her. */
export const LUNA_FRAME = `${LUNA_PARTS}
/** Warm off the lit side, lilac off the dark one, and a fine outline for desktops as pale as she is. */
vec4 glowAt(vec2 p, float r, float w, vec3 sun, float full) {
  float o = max(0.0, r - 1.0);
  float litLimb = soft(-0.15, 0.55, p.x / r * sun.x + 0.6 * sun.z);
  float fade = soft(1.5, 1.12, r);
  float warm = litLimb * (0.42 * exp(-15.0 * o) + (0.1 + 0.18 * full) * exp(-5.0 * o)) * fade;
  float lilac = (1.0 - litLimb) * (0.34 * exp(-13.0 * o) + 0.07 * exp(-5.0 * o)) * fade;
  float line = 0.5 * exp(-o / (1.1 * w));
  float sum = warm + lilac + line;
  vec3 colour = warm * vec3(255, 206, 158) * uTint + lilac * vec3(150, 138, 232) + line * vec3(128, 116, 168);
  return vec4(colour / 255.0 / max(sum, 0.0001), 1) * min(sum, 0.95);
}

void main() {
  vec2 p = discPlace();
  float r = length(p);
  float w = 1.0 / (uDisc * uSize);
  float angle = 2.0 * PI * uPhase;
  vec3 sun = vec3(sin(angle), 0.0, -cos(angle));
  float sideLit = sun.z > 0.6 ? 0.0 : clamp((abs(sun.x) - 0.35) / 0.55, 0.0, 1.0);
  float full = 0.5 + 0.5 * sun.z;

  vec3 body = clamp(bodyAt(spherePoint(p, r), min(r, 0.9999), sun, sideLit, full), 0.0, 1.0);
  pixel = vec4(body, 1) * clamp((1.0 + w - r) / (2.0 * w), 0.0, 1.0);
  if (pixel.a < 1.0 && r < 1.55) pixel += glowAt(p, r, w, sun, full) * (1.0 - pixel.a);
}
`;
