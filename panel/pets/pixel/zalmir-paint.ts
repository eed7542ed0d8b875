/** Paints the ringed planet into pixel buffers: what turns, lights up or changes its face. */
import { lookAt, type PetLook } from '../contract.ts';
import { type Colour, fade, ink, mix, type Pixels, stamp } from './raster.ts';
import { CAPSULE_SHADE, CHEEKS, type Expression, EYES_LEFT, FACES, LIDS, PALS, RING_SHADE } from './zalmir-palette.ts';
import { H, type PlanetPixel, type RingPixel, W, zalmirShape } from './zalmir-shape.ts';

const COLOURS = PALS.dourado;
export const NSEG = 12;
const SEGMENT = (2 * Math.PI) / NSEG;
/**
 * Radians left free at each end of a segment, so neighbouring capsules stand 0.14 apart and each
 * fills about 0.38 of its 0.52.
 */
const GAP = 0.07;
/**
 * Where capsule 0 starts, a little behind the ring's left end. Places are counted against the
 * angle, so the numbers run from there along the front to the right and return along the back.
 */
const FIRST = Math.PI + 0.34;
const AHEAD = lookAt(0, 0);
const radians = (degrees: number) => (degrees * Math.PI) / 180;
const clamp = (value: number, low: number, high: number) => Math.min(high, Math.max(low, value));

/** Composed in this order; the first and the last are the glow of lit capsules. */
export const LAYERS = ['gBack', 'back', 'planet', 'front', 'gFront'] as const;
export type LayerName = (typeof LAYERS)[number];

const buffers = Object.fromEntries(LAYERS.map((name) => [name, new Uint32Array(W * H)])) as Record<LayerName, Pixels>;
/**
 * Marks the pixels of lit front capsules, for the planet to find the light that reaches it from
 * below.
 */
const litFront = new Uint8Array(W * H);

/** The layers' pixels; they are shared, and hold only until the next call. */
export function paintZalmir(lit: number, expr: string, flashSeg: number, look: PetLook = AHEAD): Readonly<Record<LayerName, Pixels>> {
  // Painting writes just the pixels of the ring, the planet, its soft edge and the face, so the
  // last call's must go first. A stale mark in litFront would leave light on the planet after its
  // capsule went out.
  for (const name of LAYERS) buffers[name].fill(0);
  litFront.fill(0);
  const { planet, ring, soft } = zalmirShape();
  // The ring goes first because it fills litFront, which planetColour reads through rowsToLight.
  for (const pixel of ring) paintRing(pixel, lit, flashSeg, radians(look.yaw));
  const face = faceAt(expr, look);
  for (const pixel of planet) buffers.planet[pixel.at] = ink(planetColour(pixel, face, look));
  // The soft edge copies finished planet colours, so it has to follow them; the face comes last
  // and covers what lies under it.
  for (const { at, from, opacity } of soft) buffers.planet[at] = fade(buffers.planet[from]!, opacity);
  face.put();
  return buffers;
}

function paintRing(pixel: RingPixel, lit: number, flashSeg: number, yaw: number): void {
  const side = pixel.front ? 'front' : 'back';
  // A remainder keeps the sign of the divided number, so a negative one gets a full turn added.
  // Without yaw the front's middle, at π/2, gives 1.91, which is segment 3. At the left end, at π,
  // a yaw of 30° gives −0.18, then 6.10, which is segment 11.
  const turned = (FIRST - yaw - pixel.angle) % (2 * Math.PI);
  const place = turned < 0 ? turned + 2 * Math.PI : turned;
  const segment = Math.floor(place / SEGMENT);
  const within = place - segment * SEGMENT;
  if (!inCapsule(pixel, within)) {
    buffers[side][pixel.at] = ink(COLOURS.RING[ringStep(pixel)]!);
    return;
  }
  // Segments count from 0: with 3 lit, 0 to 2 are on and 3 is dark. Because of this return, a
  // flash shows only on a segment that already counts as lit.
  if (segment >= lit) {
    const colour = COLOURS.SEG_OFF[side][pixel.radial > 0.72 ? 'lip' : 'plain'];
    buffers[side][pixel.at] = ink(pixel.shadow ? mix(colour, CAPSULE_SHADE, 0.25) : colour);
    return;
  }
  const rim = within < 0.12 || within > SEGMENT - 0.12 || pixel.radial < 0.25 || pixel.radial > 0.78;
  const core = pixel.radial > 0.35 && pixel.radial < 0.62;
  const colour = segment === flashSeg ? '#ffffff' : COLOURS.SEG_ON[side][rim ? 'rim' : core ? 'core' : 'mid'];
  buffers[side][pixel.at] = ink(colour);
  // The glow is kept apart for front and back, since the planet is drawn between the two.
  buffers[pixel.front ? 'gFront' : 'gBack'][pixel.at] = ink(colour);
  if (pixel.front) litFront[pixel.at] = 1;
}

function inCapsule({ part, s }: RingPixel, within: number): boolean {
  if (part !== 'track' || within < GAP || within > SEGMENT - GAP) return false;
  // Near its ends a capsule keeps just the middle of the track, 0.81 to 0.895 out of 0.79 to
  // 0.915, which rounds its corners.
  const end = within < 0.12 || within > SEGMENT - 0.12;
  return !(end && (s < 0.81 || s > 0.895));
}

/**
 * Gives an index into RING, higher for darker. Track at u 0.5 on the shadowed back makes 2 + 1 + 1
 * + 1 = 5; a groove could add up to 8 and is held at 7, the ramp's last entry.
 */
function ringStep({ part, s, u, front, shadow }: RingPixel): number {
  let step = { inLip: 1, outBand: s > 0.975 ? 3 : 2, groove: 4, track: 2 }[part];
  if (u > 0.7) step += 2;
  else if (u > 0.45) step += 1;
  else if (u < -0.72) step = Math.max(0, step - 1);
  return clamp(step + (front ? 0 : 1) + (shadow ? 1 : 0), 0, 7);
}

/** On a coordinate that runs from −1 at the top to 1 at the bottom. */
const BANDS = [
  [-2, -0.91],
  [-0.36, -0.27],
  [-0.13, -0.05],
  [0.12, 0.3],
  [0.5, 0.58],
  [0.8, 2],
] as const;
const LINES = [-0.87, -0.2, 0.4, 0.67];
const FINE = 0.018; // half a line's width, and the height of the bands' wave

function planetColour(pixel: PlanetPixel, face: ReturnType<typeof faceAt>, look: PetLook): Colour {
  const { tag, at } = pixel;
  // Tips the sphere's top toward the viewer, so that the stripes bend across the disc. In the
  // middle, with v 0 and nz 1, a pitch and yaw of 0 give −0.47 + 0.015, about −0.45, which lies in
  // no band.
  const lean = radians(28 + look.pitch);
  const wave = FINE * Math.sin(5 * pixel.u + 1 + 4 * radians(look.yaw));
  const band = pixel.v * Math.cos(lean) - pixel.nz * Math.sin(lean) + wave;

  let step = pixel.step;
  for (const line of LINES) if (Math.abs(band - line) < FINE && step > 1) step += 1;
  if (face.lids.has(at)) step += 1;
  // These limits keep the later `step + 1` inside the ten colours of a ramp: an edge at 8 reaches
  // 9, the last one.
  step = clamp(step, 0, pixel.edge ? 8 : 6);
  if (pixel.contact > 0) step = Math.min(7, step + 1);
  if (pixel.contact < 0) step = Math.max(2, step - 1);

  const ramp = BANDS.some(([from, to]) => band >= from && band < to) ? COLOURS.BANDR : COLOURS.PLANET;
  let colour = ramp[step]!;
  if (tag === 'litEdge') colour = ramp[Math.max(3, step + 1)]!;
  else if (tag === 'midEdge') colour = ramp[Math.max(step + 1, 7)]!;
  else if (tag === 'darkEdge') return COLOURS.EDGE_DARK;
  else if (tag === 'bounce' && step >= 5) colour = COLOURS.BOUNCE;
  else if (tag === 'bounce2' && step >= 6) colour = COLOURS.BOUNCE2;
  else if (tag === 'glint') colour = COLOURS.GLINT;
  else if (tag === 'spec') colour = COLOURS.SPEC;
  else if (tag === 'ringShadow') colour = mix(colour, RING_SHADE, 0.2);

  if (face.cheeks.has(at) && tag !== 'litEdge' && tag !== 'midEdge') colour = mix(colour, COLOURS.CHEEK, face.blush);
  const rows = rowsToLight(pixel);
  // The light fades with distance: a share of 0.4 one row above the capsule, about 0.07 at six
  // rows.
  return rows ? mix(colour, COLOURS.SPILL, (0.4 * (7 - rows)) / 6) : colour;
}

/** How many rows below a lit capsule shines up at the planet; 0 for none. */
function rowsToLight({ x, y, at }: PlanetPixel): number {
  for (let rows = 1; rows <= 6 && y + rows < H; rows++) {
    const below = at + rows * W;
    // The cells beside it count too, which widens the light by a pixel. The checks on x keep the
    // index from slipping into a neighbouring row.
    if (litFront[below] || (x > 0 && litFront[below - 1]) || (x < W - 1 && litFront[below + 1])) return rows;
  }
  return 0;
}

function faceAt(expr: string, { fx, fy }: PetLook) {
  // Asks for an own key, so that an inherited name such as "toString" also falls back to the calm
  // face.
  const known = Object.hasOwn(FACES, expr) ? (expr as Expression) : 'calm';
  const { eye, eyeTop, mouth, mouthTop } = FACES[known];
  // Uses the same index as a pixel's `at`, so planetColour can look its pixel up directly.
  const moved = (marks: readonly (readonly [number, number])[]) => new Set(marks.map(([x, y]) => (y + fy) * W + x + fx));
  const put = (x: number, y: number, cell: string) => {
    const colour = COLOURS.FP.get(cell);
    if (colour) buffers.planet[y * W + x] = ink(colour);
  };
  return {
    lids: moved(LIDS),
    cheeks: moved(CHEEKS),
    blush: known === 'happy' ? 0.62 : 0.45,
    put() {
      // The focused eye slants, so the right one is mirrored to slope toward the middle. The other
      // eyes are drawn alike, which keeps their white spots on the same side.
      const right = known === 'focus' ? eye.map((row) => [...row].reverse().join('')) : eye;
      stamp(eye, EYES_LEFT[0] + fx, eyeTop + fy, put);
      stamp(right, EYES_LEFT[1] + fx, eyeTop + fy, put);
      // A mouth 4 wide starts at 46 and one 2 wide at 47; both are centred on 47.5, like the
      // planet.
      stamp(mouth, Math.round(47.5 - mouth[0]!.length / 2) + fx, mouthTop + fy, put);
    },
  };
}
