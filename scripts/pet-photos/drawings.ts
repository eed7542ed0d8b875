/** The few layers that are drawn by hand, as SVG. One unit is the pet's radius, 0, 0 the middle of its disc, y down. */

const star = (x: number, y: number, size: number, colour = 'url(#gold)') =>
  `<path transform="translate(${x} ${y}) scale(${size})" fill="${colour}" d="M0-1C.12-.25.25-.12 1 0 .25.12.12.25 0 1-.12.25-.25.12-1 0-.25-.12-.12-.25 0-1Z"/>`;

/** A spark flies with its round head first. */
const spark = (x: number, y: number, size: number, degrees: number) =>
  `<path transform="translate(${x} ${y}) rotate(${degrees}) scale(${size})" fill="url(#ember)" d="M0-1C.8-1 .8.1 0 2-.8.1-.8-1 0-1Z"/>`;

/**
 * The ids are what star, spark and haze point to with url(#…), so a new name must be changed in
 * both places. Each gradient is measured on the shape that uses it: a spark of any size runs from
 * pale at its head to a see-through orange at its tail, and the colours turn with it.
 */
const DEFS = `<defs>
  <radialGradient id="gold"><stop stop-color="#fff6d8"/><stop offset=".5" stop-color="#ffcf5a"/><stop offset="1" stop-color="#f2a02c"/></radialGradient>
  <linearGradient id="ember" x1="0" y1="0" x2="0" y2="1"><stop offset=".1" stop-color="#ffe7a0"/><stop offset=".5" stop-color="#ff9a35"/><stop offset="1" stop-color="#ff5a14" stop-opacity=".3"/></linearGradient>
  <radialGradient id="haze"><stop stop-color="#ffcf96" stop-opacity=".2"/><stop offset=".6" stop-color="#e8a878" stop-opacity=".09"/><stop offset="1" stop-color="#c890b0" stop-opacity="0"/></radialGradient>
</defs>`;

/**
 * The gradient reaches zero opacity at the rim, so overlapping hazes melt together without an
 * edge.
 */
const haze = (x: number, y: number, rx: number, ry: number) => `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="url(#haze)"/>`;

/**
 * Keys are layer names, values the shapes joined in painting order: in the cloud the stars come
 * last and lie on the haze. A spark at 0 degrees flies up, and positive angles turn it clockwise.
 * So spark(-1.36, -0.3, 0.08, -20) sits left of the pet, a little above its middle, and leans 20
 * degrees to the left, away from the pet. Its shape is three units long, here 3 × 0.08 = 0.24
 * radii.
 */
export const ZALMIR_DRAWINGS: Record<string, string> = {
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

/** @param width of the frame, in radii */
export const svgOf = (drawing: string, width: number, height: number) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width * 100}" height="${height * 100}" viewBox="${-width / 2} ${-height / 2} ${width} ${height}">${DEFS}${drawing}</svg>`;
