/** The ringed planet as the graphics card draws it. Lengths are in planet radii, x to the right, y down, z toward the viewer. */

/** What can be seen at a pixel; a `main` says which of it is drawn. */
export const ZALMIR_PARTS = `#version 300 es
precision highp float;
uniform vec2 uCanvas;     // its size in pixels
uniform vec3 uBody;       // the planet's centre and radius in pixels
uniform mat3 uM, uMr;     // the turn of the planet; of the ring, which never tilts
uniform vec3 uKey;        // toward the light
uniform float uFocus, uLit, uFresh, uFlash, uHasFace;
uniform sampler2D uSurf, uFace;
out vec4 pixel;

const float DEGREE = 0.0174532925;
const vec2 TILT = vec2(sin(19.0 * DEGREE), cos(19.0 * DEGREE)); // the ring is seen from a little above
const vec2 ROLL = vec2(sin(3.0 * DEGREE), cos(3.0 * DEGREE));   // its right side hangs a little lower
const float DROP = 0.08;
const float IN = 1.07, OUT = 1.46, TRACK_IN = 1.125, TRACK_OUT = 1.365, CELL = 1.245;
const float SLOT = 30.0 * DEGREE;
const float HALF_LONG = 0.41 * SLOT * CELL, HALF_WIDE = 0.112;

/** Smoothstep that may also fall, from a down to b. */
float soft(float a, float b, float v) {
  float t = clamp((v - a) / (b - a), 0.0, 1.0);
  return t * t * (3.0 - 2.0 * t);
}

const float STOPS[8] = float[](-1.0, 0.0, 0.2, 0.4, 0.55, 0.7, 0.85, 1.0);
const vec3 HONEY[8] = vec3[](vec3(62, 38, 30), vec3(98, 62, 44), vec3(132, 84, 52), vec3(176, 114, 68),
  vec3(206, 138, 82), vec3(228, 162, 102), vec3(244, 190, 132), vec3(253, 218, 168));
vec3 honey(float light) {
  vec3 colour = HONEY[0];
  for (int i = 1; i < 8; i++)
    colour = mix(colour, HONEY[i], clamp((light - STOPS[i - 1]) / (STOPS[i] - STOPS[i - 1]), 0.0, 1.0));
  return colour / 255.0;
}

vec3 ringNormal() { return cross(uMr * vec3(1, 0, 0), uMr * vec3(0, TILT)); }

float bandsAt(vec3 m) {
  vec2 place = vec2(atan(m.x, m.z) / (360.0 * DEGREE) + 0.5, 0.5 - asin(clamp(-m.y, -1.0, 1.0)) / (180.0 * DEGREE));
  vec2 aside = vec2(0, 0.004); // a touch soft across the bands
  float red = 2.0 * texture(uSurf, place).r + texture(uSurf, place + aside).r + texture(uSurf, place - aside).r;
  return (red / 4.0 - 0.5) / 0.06;
}

vec3 planetAt(vec2 p, float r) {
  vec2 rim = p * (min(r, 0.9999) / max(r, 0.0001));
  vec3 normal = vec3(rim, sqrt(1.0 - dot(rim, rim)));
  vec3 m = transpose(uM) * normal;
  float band = bandsAt(m);
  float light = dot(normal, uKey);

  vec3 colour = honey(light);
  vec3 pale = mix(colour, vec3(1.0, 0.9, 0.76) * (0.5 + 0.55 * max(0.0, light)), 0.22);
  colour = mix(colour, max(colour, pale), soft(-0.4, 2.0, band));
  colour *= 1.0 - 0.06 * soft(0.3, 1.8, -band) * vec3(0.7, 0.95, 1.1);

  float limb = soft(0.72, 1.0, r) * soft(0.72, 1.0, r);
  float day = soft(0.25, 0.85, light);
  colour += vec3(0.30, 0.24, 0.15) * limb * day;
  colour += vec3(0.12, 0.15, 0.36) * limb * (1.0 - day) * soft(0.0, 0.6, normal.x);
  vec3 lilac = colour * vec3(0.78, 0.8, 1.05) + vec3(0.03, 0.04, 0.12);
  colour = mix(colour, lilac, soft(0.15, 0.95, normal.x) * (1.0 - day) * 0.7);

  vec3 n = ringNormal();
  float toRing = -dot(n, normal) / dot(n, uKey);
  float hit = length(normal + toRing * uKey);
  if (toRing > 0.0) colour *= 1.0 - 0.14 * soft(IN - 0.08, IN + 0.08, hit) * soft(OUT + 0.08, OUT - 0.08, hit);

  vec2 place = (m.xy + 0.85) / 1.7;
  vec4 face = texture(uFace, place);
  bool onFace = uHasFace > 0.5 && m.z > 0.0 && place == clamp(place, 0.0, 1.0);
  if (onFace) colour = mix(colour, face.rgb / max(face.a, 0.001), face.a * soft(0.05, 0.25, m.z));
  return colour;
}

struct Ring {
  vec2 q;      // the place in the rolled picture of the ring
  float depth; // toward the viewer
  float rho;   // distance from its centre, in its plane
  float w;     // how much rho changes in one pixel
  float cover;
  float slot;  // 0 … 5 from the viewer's left across the front, 6 … 11 behind
  float arc;   // distance from the slot's middle along the ring
  float d;     // distance from the slot's capsule, negative inside
  float e;     // how much d changes in one pixel
  float lit;
  float flare;
};

float capsule(float arc, float rho) { return length(vec2(max(arc - (HALF_LONG - HALF_WIDE), 0.0), rho - CELL)) - HALF_WIDE; }

Ring ringAt(vec2 p) {
  Ring ring;
  vec2 q = p - vec2(0, DROP);
  ring.q = q = vec2(ROLL.y * q.x + ROLL.x * q.y, ROLL.y * q.y - ROLL.x * q.x);
  vec3 n = ringNormal();
  ring.depth = -dot(n.xy, q) / n.z;
  vec3 place = vec3(q, ring.depth);
  float a = dot(place, uMr * vec3(1, 0, 0));
  float b = dot(place, uMr * vec3(0, TILT));
  ring.rho = length(vec2(a, b));
  ring.w = max(fwidth(ring.rho), 0.0001);
  ring.cover = soft(IN - ring.w, IN + ring.w, ring.rho) * soft(OUT + ring.w, OUT - ring.w, ring.rho);

  float fromLeft = mod(180.0 * DEGREE - atan(b, a), 360.0 * DEGREE);
  ring.slot = floor(fromLeft / SLOT);
  ring.arc = abs(fromLeft - (ring.slot + 0.5) * SLOT) * CELL;
  ring.d = ring.slot < 6.0 ? capsule(ring.arc, ring.rho) : 1.0;
  // where the slots begin and end d jumps, which would draw a hairline
  ring.e = max(min(fwidth(ring.d), ring.w), 0.0001);
  ring.lit = ring.slot < uLit ? 1.0 : 0.0;
  ring.flare = ring.slot == uFresh ? uFlash : 0.0;
  return ring;
}

float capsuleCover(Ring ring) { return soft(ring.e, -ring.e, ring.d); }

vec3 neon(Ring ring) {
  vec3 rim = mix(vec3(1.0, 0.62, 0.26), vec3(1.0, 0.36, 0.1), uFocus);
  vec3 core = mix(vec3(1.0, 0.99, 0.94), vec3(1.0, 0.86, 0.6), uFocus);
  return mix(rim, core, soft(0.0, -0.022, ring.d)) * (1.0 + 0.6 * ring.flare);
}

vec3 ringColour(Ring ring) {
  float l = 0.55 + 0.45 * clamp(dot(normalize(ring.q), normalize(uKey.xy)), -1.0, 1.0);
  float track = soft(TRACK_IN - ring.w, TRACK_IN + ring.w, ring.rho) * soft(TRACK_OUT + ring.w, TRACK_OUT - ring.w, ring.rho);
  vec3 colour = mix(vec3(0.90, 0.64, 0.41) * (0.66 + 0.46 * l), vec3(0.66, 0.42, 0.25) * (0.55 + 0.45 * l), track);
  colour += vec3(0.30, 0.26, 0.20) * soft(1.425, 1.455, ring.rho) * l;
  colour += vec3(0.22, 0.17, 0.12) * soft(1.11, 1.075, ring.rho) * l;

  vec3 dark = vec3(0.30, 0.18, 0.11) + vec3(0.2, 0.13, 0.08) * soft(-0.02, 0.0, ring.d) * l;
  vec3 ember = mix(dark, neon(ring) * vec3(1.0, 0.82, 0.62), ring.flare);
  float inside = capsuleCover(ring);
  colour = mix(colour, mix(ember, neon(ring), ring.lit), inside);
  float strength = max(ring.lit, ring.flare);
  return colour + neon(ring) * 0.55 * strength * exp(-max(ring.d, 0.0) / 0.045) * (1.0 - inside) * ring.cover;
}

/** The light that a lit capsule throws around itself. */
float neonGlow(Ring ring) {
  float near = exp(-max(ring.d, 0.0) / 0.08) * (1.0 + 0.8 * ring.flare);
  return 0.55 * ring.lit * near * soft(IN - 0.3, IN, ring.rho) * soft(OUT + 0.35, OUT, ring.rho);
}
vec3 neonGlowColour() { return mix(vec3(1.0, 0.62, 0.22), vec3(1.0, 0.3, 0.06), uFocus); }

const vec3 HALO = vec3(1.0, 0.74, 0.44);
/** A soft warm halo on the lit side of the planet. */
float haloAt(vec2 p, float r) {
  if (r <= 1.0 || r >= 1.5) return 0.0;
  return exp(-9.0 * (r - 1.0)) * 0.35 * (0.35 + 0.65 * soft(-0.2, 0.7, dot(p / r, normalize(uKey.xy))));
}

vec2 bodyPlace() { return (vec2(gl_FragCoord.x, uCanvas.y - gl_FragCoord.y) - uBody.xy) / uBody.z; }
vec4 planetLayer(vec2 p, float r) { return vec4(planetAt(p, r), 1) * clamp(0.5 + 0.5 * (1.0 - r) * uBody.z, 0.0, 1.0); }
vec4 ringLayer(Ring ring) { return vec4(ringColour(ring), 1) * ring.cover; }

/** The planet and the ring, the nearer over the farther, with the neon's glow. */
vec4 petAt(float r, vec4 planet, Ring ring) {
  vec4 band = ringLayer(ring);
  bool before = planet.a == 0.0 || ring.depth > sqrt(max(0.0, 1.0 - r * r));
  vec4 pet = before ? band + planet * (1.0 - band.a) : planet + band * (1.0 - planet.a);
  if (!before && planet.a >= 0.5) return pet;
  float glow = neonGlow(ring);
  return vec4(pet.rgb + neonGlowColour() * glow * (1.0 - 0.4 * pet.a), min(1.0, pet.a + glow * (1.0 - pet.a)));
}
`;

/** The whole pet in one picture. */
export const ZALMIR_FRAME = `${ZALMIR_PARTS}
void main() {
  vec2 p = bodyPlace();
  float r = length(p);
  pixel = petAt(r, planetLayer(p, r), ringAt(p));
  pixel += vec4(HALO, 1) * haloAt(p, r) * (1.0 - pixel.a);
}
`;
