// @ts-check
// What floats around the pets, drawn as SVG: small lights, no words. One unit is the pet's radius, 0, 0 the middle of its disc, y down.

/** A four-pointed star. @param {number} x @param {number} y @param {number} size */
const star = (x, y, size, colour = 'url(#gold)') =>
  `<path transform="translate(${x} ${y}) scale(${size})" fill="${colour}" d="M0-1C.12-.25.25-.12 1 0 .25.12.12.25 0 1-.12.25-.25.12-1 0-.25-.12-.12-.25 0-1Z"/>`;
/** A spark flies with its round head first. @param {number} x @param {number} y @param {number} size @param {number} degrees */
const spark = (x, y, size, degrees) =>
  `<path transform="translate(${x} ${y}) rotate(${degrees}) scale(${size})" fill="url(#ember)" d="M0-1C.8-1 .8.1 0 2-.8.1-.8-1 0-1Z"/>`;
/** @param {number} x @param {number} y @param {number} rx @param {number} ry */
const haze = (x, y, rx, ry) => `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="url(#haze)"/>`;
/** @param {string} d @param {string} colour @param {number} width */
const line = (d, colour, width, opacity = 1) =>
  `<path d="${d}" fill="none" stroke="${colour}" stroke-width="${width}" opacity="${opacity}"/>`;

const ZALMIR = {
  cloud:
    haze(0, 0.05, 1.7, 1.3) +
    haze(-0.75, 0.45, 0.9, 0.5) +
    haze(0.8, 0.4, 0.85, 0.5) +
    star(-1.3, -0.72, 0.09) +
    star(1.2, -0.92, 0.12) +
    star(1.48, -0.58, 0.07),
  'fx-focus':
    spark(-1.36, -0.3, 0.08, -20) +
    spark(-1.06, -0.74, 0.06, -12) +
    spark(1.44, -0.24, 0.08, 20) +
    spark(0.98, -0.72, 0.06, 12) +
    spark(-1.52, 0.5, 0.055, -130) +
    spark(1.5, 0.62, 0.055, 130) +
    star(-0.86, -1.14, 0.1) +
    star(1.56, 0.02, 0.07),
};

/** Half of a ring of light around the Moon: the upper one lies behind her. @param {0 | 1} front */
const swirl = (front) => {
  const arc = `M-1.42 0A1.42 .4 0 0 ${front ? 0 : 1} 1.42 0`;
  return `<g transform="rotate(-9) translate(0 .12)" stroke-linecap="butt">${line(arc, 'url(#ring)', 0.2, 0.28)}${line(arc, 'url(#ring)', 0.075)}${line(arc, '#fffaf0', 0.025, 0.9)}</g>`;
};
const CONFETTI = ['#f5b83d', '#ee7f9c', '#8f8ae6', '#56b9a5', '#f09a52'];
/** Angle from above, distance, turn: scattered by hand, so that no two touch. */
// biome-ignore format: a scatter
const SCATTER = [
  [-78, 1.3, 20], [-62, 1.42, 70], [-47, 1.24, -30], [-33, 1.46, 10], [-19, 1.26, 50], [-6, 1.42, -20], [8, 1.22, 80], [21, 1.44, 30], [35, 1.25, -50],
  [49, 1.45, 15], [63, 1.24, 60], [79, 1.38, -15], [98, 1.3, 40], [-97, 1.38, -60], [118, 1.42, 10], [-119, 1.34, 35],
];
const confetti = SCATTER.map(([angle, away, turn], i) => {
  const at = `translate(${(away * Math.sin((angle * Math.PI) / 180)).toFixed(3)} ${(-away * Math.cos((angle * Math.PI) / 180)).toFixed(3)}) rotate(${turn})`;
  const colour = CONFETTI[i % CONFETTI.length];
  return i % 3 === 2
    ? `<circle transform="${at}" r=".05" fill="${colour}"/>`
    : `<rect transform="${at}" x="-.045" y="-.075" width=".09" height=".15" rx=".02" fill="${colour}"/>`;
}).join('');

/** Lines that a turn leaves behind it, on the side she comes from. @param {1 | -1} side */
const swoosh = (side) =>
  `<g transform="scale(${side} 1)">${line('M1.1-.5Q1.27-.24 1.26 0', 'url(#wind)', 0.05)}${line('M1.24-.62Q1.47-.26 1.42 .14', 'url(#wind)', 0.04)}${line('M1.14 .26Q1.08 .46 .98 .6', 'url(#wind)', 0.05)}</g>`;
/** @param {number} x @param {number} y @param {number} size */
const zed = (x, y, size) => {
  const d = `M${x} ${y}h${size}l${-size} ${size}h${size}`;
  return line(d, '#f4f1ff', 0.11, 0.75) + line(d, '#7d77cf', 0.055);
};

const LUNA = {
  'swirl-back': swirl(0),
  'swirl-front': swirl(1),
  'fx-focus':
    star(-1.36, -0.42, 0.11, 'url(#lilac)') + star(1.3, -0.66, 0.13) + star(1.44, 0.5, 0.08, 'url(#lilac)') + star(-1.22, 0.74, 0.08),
  // her glasses go up like a small sign: now we read
  'fx-letsfocus':
    '<rect x="-.5" y="-1.5" width="1" height=".42" rx=".21" fill="#fffaf0" stroke="#8b7fbe" stroke-width=".035"/><path d="M-.08-1.1L0-.99 .08-1.1Z" fill="#fffaf0"/>' +
    '<g fill="none" stroke="#352c62" stroke-width=".045"><circle cx="-.17" cy="-1.29" r=".115"/><circle cx=".17" cy="-1.29" r=".115"/><path d="M-.06-1.31Q0-1.35 .06-1.31"/></g>',
  'fx-yay': confetti,
  'fx-joy':
    star(-1.2, -0.72, 0.15) +
    star(-1.4, -0.36, 0.07) +
    star(1.14, -0.86, 0.12) +
    star(1.36, -0.46, 0.16) +
    star(1.3, 0.6, 0.08) +
    star(-1.24, 0.66, 0.1),
  'fx-zz': zed(0.86, -1.02, 0.15) + zed(1.08, -1.32, 0.21),
  'fx-swoosh-l': swoosh(1),
  'fx-swoosh-r': swoosh(-1),
};

const DEFS = `<defs>
  <radialGradient id="gold"><stop stop-color="#fff6d8"/><stop offset=".5" stop-color="#ffcf5a"/><stop offset="1" stop-color="#f2a02c"/></radialGradient>
  <radialGradient id="lilac"><stop stop-color="#f6f2ff"/><stop offset=".5" stop-color="#bdb4ff"/><stop offset="1" stop-color="#8b80dc"/></radialGradient>
  <linearGradient id="ember" x1="0" y1="0" x2="0" y2="1"><stop offset=".1" stop-color="#ffe7a0"/><stop offset=".5" stop-color="#ff9a35"/><stop offset="1" stop-color="#ff5a14" stop-opacity=".3"/></linearGradient>
  <radialGradient id="haze"><stop stop-color="#ffcf96" stop-opacity=".2"/><stop offset=".6" stop-color="#e8a878" stop-opacity=".09"/><stop offset="1" stop-color="#c890b0" stop-opacity="0"/></radialGradient>
  <linearGradient id="ring" gradientUnits="userSpaceOnUse" x1="-1.42" x2="1.42" y1="0" y2="0"><stop stop-color="#a79cf0"/><stop offset=".5" stop-color="#ffe2ae"/><stop offset="1" stop-color="#a79cf0"/></linearGradient>
  <linearGradient id="wind" gradientUnits="userSpaceOnUse" x1="0" x2="0" y1="-.7" y2=".7"><stop stop-color="#a9a2e8" stop-opacity="0"/><stop offset=".5" stop-color="#a9a2e8"/><stop offset="1" stop-color="#a9a2e8" stop-opacity=".2"/></linearGradient>
</defs>`;

/** Each set's frame in page pixels and her radius in it. */
export const EFFECTS = [
  { folder: 'pevanto3d', width: 116, height: 93, radius: 0.293 * 116, drawings: ZALMIR },
  { folder: 'luna3d', width: 105, height: 105, radius: 0.3225 * 105, drawings: LUNA },
];

/** @param {typeof EFFECTS[number]} set @param {string} drawing @param {number} scale */
export function effectSvg({ width, height, radius }, drawing, scale) {
  const box = [-width / 2, -height / 2, width, height].map((v) => v / radius).join(' ');
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${Math.round(width * scale)}" height="${Math.round(height * scale)}" viewBox="${box}" preserveAspectRatio="none" stroke-linecap="round" stroke-linejoin="round">${DEFS}${drawing}</svg>`;
}
