// @ts-check
// The faces of both pets, drawn as SVG. One unit is the pet's radius: x to the viewer's right,
// y down, 0, 0 in the middle of the disc. A drawing covers -0.85 … 0.85 both ways.

/**
 * What makes a pet's own face: inks, the eyes' place and half axes, the mouth's height.
 * @typedef {{ ink: string, iris: string, shine: string, mouth: string, tongue: string, cheek?: string, ex: number, ey: number, rx: number, ry: number, my: number }} Look
 */
/** @type {Look} */
const P = {
  ink: '#3b1a12',
  iris: '#5e2c1b',
  shine: '#c98562',
  mouth: '#5a1d18',
  tongue: '#c75446',
  cheek: '#ec6a4c',
  ex: 0.37,
  ey: -0.1,
  rx: 0.115,
  ry: 0.18,
  my: 0.11,
};
/** Luna's cheeks are a texture of their own. @type {Look} */
const L = {
  ink: '#231c48',
  iris: '#352c62',
  shine: '#8d88cc',
  mouth: '#3a2050',
  tongue: '#c8587c',
  ex: 0.35,
  ey: -0.03,
  rx: 0.105,
  ry: 0.15,
  my: 0.17,
};

const n = (/** @type {number} */ v) => String(+v.toFixed(4));
const line = (/** @type {Look} */ l, /** @type {string} */ d, /** @type {number} */ width) =>
  `<path d="${d}" fill="none" stroke="${l.ink}" stroke-width="${n(width)}"/>`;
const both = (/** @type {Look} */ l, /** @type {(x: number) => string} */ draw) => draw(-l.ex) + draw(l.ex);

/** An open eye: a dark bean, a soft shine at its foot, one large light and a small one. */
function eye(/** @type {Look} */ l, /** @type {number} */ x, size = 1, light = 0.42) {
  const rx = l.rx * size,
    ry = l.ry * size,
    y = l.ey;
  return (
    `<ellipse cx="${n(x)}" cy="${n(y)}" rx="${n(rx)}" ry="${n(ry)}" fill="url(#eye)"/>` +
    `<ellipse cx="${n(x + rx * 0.12)}" cy="${n(y + ry * 0.62)}" rx="${n(rx * 0.5)}" ry="${n(ry * 0.2)}" fill="${l.shine}" opacity=".6"/>` +
    `<ellipse cx="${n(x - rx * 0.3)}" cy="${n(y - ry * 0.4)}" rx="${n(rx * light)}" ry="${n(rx * light * 1.2)}" fill="#fff"/>` +
    `<circle cx="${n(x + rx * 0.38)}" cy="${n(y + ry * 0.12)}" r="${n(rx * light * 0.4)}" fill="#fff" opacity=".85"/>`
  );
}
/** A closed eye: it arches up when glad (rise above 0) and hangs down in a blink or in sleep. */
function lid(/** @type {Look} */ l, /** @type {number} */ x, /** @type {number} */ rise, drop = 0) {
  const w = l.rx * 1.06,
    y = l.ey + drop;
  return line(
    l,
    `M${n(x - w)} ${n(y + rise / 2)}C${n(x - w * 0.62)} ${n(y - rise * 0.83)} ${n(x + w * 0.62)} ${n(y - rise * 0.83)} ${n(x + w)} ${n(y + rise / 2)}`,
    0.068,
  );
}
function smile(/** @type {Look} */ l, w = 0.095, deep = 0.06, x = 0) {
  return line(
    l,
    `M${n(x - w)} ${n(l.my)}C${n(x - w * 0.6)} ${n(l.my + deep * 1.33)} ${n(x + w * 0.6)} ${n(l.my + deep * 1.33)} ${n(x + w)} ${n(l.my)}`,
    0.05,
  );
}
/** An open mouth with its tongue. */
function open(/** @type {Look} */ l, /** @type {string} */ d, /** @type {number} */ w, /** @type {number} */ floor) {
  return (
    `<clipPath id="mouth"><path d="${d}"/></clipPath><path d="${d}" fill="${l.mouth}" stroke="${l.ink}" stroke-width=".03"/>` +
    `<ellipse cx="0" cy="${n(floor)}" rx="${n(w * 0.68)}" ry="${n(w * 0.5)}" fill="${l.tongue}" clip-path="url(#mouth)"/>`
  );
}
function laugh(/** @type {Look} */ l, /** @type {number} */ w, /** @type {number} */ deep) {
  const y = l.my - 0.015;
  return open(
    l,
    `M${n(-w)} ${n(y)}C${n(-w * 0.4)} ${n(y + 0.018)} ${n(w * 0.4)} ${n(y + 0.018)} ${n(w)} ${n(y)}C${n(w * 0.95)} ${n(y + deep * 1.3)} ${n(-w * 0.95)} ${n(y + deep * 1.3)} ${n(-w)} ${n(y)}Z`,
    w,
    y + deep,
  );
}
/** A small round "oh!". */
const oh = (/** @type {Look} */ l) =>
  `<ellipse cx="0" cy="${n(l.my + 0.05)}" rx=".054" ry=".062" fill="${l.mouth}" stroke="${l.ink}" stroke-width=".03"/>`;
/** The reading glasses they put on when the person works. */
function glasses(/** @type {Look} */ l) {
  const r = 0.21,
    y = l.ey + 0.01;
  return (
    both(l, (x) => `<circle cx="${n(x)}" cy="${n(y)}" r="${r}" fill="#fff" fill-opacity=".14" stroke="${l.ink}" stroke-width=".036"/>`) +
    line(l, `M${n(r - l.ex)} ${n(y - 0.03)}Q0 ${n(y - 0.1)} ${n(l.ex - r)} ${n(y - 0.03)}`, 0.036)
  );
}
/** Nodding off: the whole face sinks to one side. */
const nod = (/** @type {string} */ face) => `<g transform="rotate(9) translate(0 .025)">${face}</g>`;
/** The right cheek lies in the planet's shade. */
const cheeks = (/** @type {number} */ glow) =>
  [-0.58, 0.58]
    .map((x) => `<ellipse cx="${x}" cy=".12" rx=".15" ry=".095" fill="url(#cheek)" opacity="${n(x < 0 ? glow : glow * 0.75)}"/>`)
    .join('');

/** @type {{ pevanto: Record<string, string>, luna: Record<string, string> }} */
export const FACES = {
  pevanto: {
    neutral: cheeks(0.42) + both(P, (x) => eye(P, x)) + smile(P),
    happy: cheeks(0.62) + both(P, (x) => lid(P, x, 0.14)) + laugh(P, 0.115, 0.125),
    focus: cheeks(0.34) + glasses(P) + both(P, (x) => eye(P, x, 0.84)) + smile(P, 0.055, 0.025),
    surprise: cheeks(0.55) + both(P, (x) => eye(P, x, 1.1, 0.5)) + oh(P),
    blink: cheeks(0.42) + both(P, (x) => lid(P, x, -0.065, 0.05)) + smile(P),
    wink: cheeks(0.5) + eye(P, -P.ex) + lid(P, P.ex, 0.115) + smile(P, 0.1, 0.07, 0.015),
    tired: nod(cheeks(0.5) + both(P, (x) => lid(P, x, -0.085, 0.07)) + smile(P, 0.055, 0.04)),
  },
  luna: {
    neutral: both(L, (x) => eye(L, x)) + smile(L),
    happy: both(L, (x) => eye(L, x)) + laugh(L, 0.105, 0.11),
    joy: both(L, (x) => lid(L, x, 0.13)) + smile(L, 0.12, 0.085),
    sleepy: nod(both(L, (x) => lid(L, x, -0.08, 0.05)) + smile(L, 0.055, 0.04)),
    blink: both(L, (x) => lid(L, x, -0.06, 0.04)) + smile(L),
    wink: eye(L, -L.ex) + lid(L, L.ex, 0.11) + smile(L, 0.1, 0.07, 0.015),
    focus: glasses(L) + both(L, (x) => eye(L, x, 0.88)) + smile(L, 0.055, 0.025),
    shout: both(L, (x) => eye(L, x, 1.1, 0.5)) + oh(L),
    yay: both(L, (x) => lid(L, x, 0.14)) + laugh(L, 0.13, 0.15),
  },
};

/** One face as an SVG file's text. @param {'pevanto' | 'luna'} pet @param {string} face @param {number} size pixels a side */
export function faceSvg(pet, face, size) {
  const l = pet === 'luna' ? L : P;
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}" viewBox="-.85 -.85 1.7 1.7" stroke-linecap="round" stroke-linejoin="round"><defs>` +
    `<linearGradient id="eye" x1="0" y1="0" x2="0" y2="1"><stop offset=".45" stop-color="${l.ink}"/><stop offset="1" stop-color="${l.iris}"/></linearGradient>` +
    `<radialGradient id="cheek"><stop offset=".2" stop-color="${l.cheek}"/><stop offset="1" stop-color="${l.cheek}" stop-opacity="0"/></radialGradient></defs>${FACES[pet][face]}</svg>`
  );
}
