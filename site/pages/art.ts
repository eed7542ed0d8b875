/** The line icons and the drawn pets of the pages. A page without scripts or WebGL 2 keeps the drawn ones. */
const ICONS = {
  calendar: '<rect x="4" y="6" width="16" height="14" rx="2.5"/><path d="M8.5 3.8v4M15.5 3.8v4M4 10h16"/>',
  check: '<path d="M5 12.5 9.5 17 19 7"/>',
  deadline: '<circle cx="12" cy="12" r="8"/><path d="M12 8v4l3 2.2"/>',
  down: '<path d="M12 5v14M6.5 13.5 12 19l5.5-5.5"/>',
  download: '<path d="M12 4v11M7.2 10.6l4.8 4.8 4.8-4.8M5 19.5h14"/>',
  home: '<path d="M4 11l8-6.5 8 6.5M6.2 9.4V19h11.6V9.4M10 19v-5h4v5"/>',
  mic: '<rect x="9" y="3" width="6" height="11" rx="3"/><path d="M5 11a7 7 0 0 0 14 0M12 18v3"/>',
  park: '<rect x="4" y="5" width="16" height="4" rx="1.5"/><path d="M5.5 9v8.3A1.7 1.7 0 0 0 7.2 19h9.6a1.7 1.7 0 0 0 1.7-1.7V9M10 13h4"/>',
  pen: '<path d="M4 20l1.1-4.6L16.4 4.1a2 2 0 0 1 2.8 0l.7.7a2 2 0 0 1 0 2.8L8.6 18.9zM5.1 15.4l3.5 3.5"/>',
  review: '<rect x="4.5" y="4.5" width="15" height="15" rx="3"/><path d="M8.5 12.2l2.5 2.5 4.5-5.2"/>',
  spark: '<path d="M12 3.5v4.2M12 16.3v4.2M3.5 12h4.2M16.3 12h4.2M6 6l2.8 2.8M15.2 15.2 18 18M18 6l-2.8 2.8M8.8 15.2 6 18"/>',
  sun: '<circle cx="12" cy="12" r="4"/><path d="M12 3v1.8M12 19.2V21M3 12h1.8M19.2 12H21M5.6 5.6l1.3 1.3M17.1 17.1l1.3 1.3M18.4 5.6l-1.3 1.3M6.9 17.1l-1.3 1.3"/>',
};
/**
 * The paths are drawn on a 24 by 24 grid and scale to `size`. Screen readers skip the icon, so the
 * control around it needs words or a label of its own.
 */
export const icon = (name: keyof typeof ICONS, size: number) =>
  `<svg class="icon" viewBox="0 0 24 24" width="${size}" height="${size}" aria-hidden="true">${ICONS[name]}</svg>`;

/** The pet that the visitor picked: the planet by day, with as many lights on as there are open tasks, Luna by night. */
export const pet = (lights: 1 | 3 | 5, size = '') =>
  `<span class="pet ${size}" data-lights="${lights}">${planet(lights, 'day')}${moon('night')}</span>`;

/**
 * Shows a symbol from DRAWINGS by its id, so the page must hold DRAWINGS too, or the place stays
 * empty.
 */
const use = (name: string, look: string) => `<svg class="${look}" aria-hidden="true"><use href="#art-${name}"/></svg>`;
/**
 * `lights` must be 1, 3, 4 or 5, the counts that have a symbol.
 */
export const planet = (lights: number, look: string) => use(String(lights), look);
export const moon = (look: string) => use('luna', look);

/**
 * An unfinished path: it stops before the arc's sweep flag, which each use adds with the end
 * point. `1 134 57` runs from the left over the top, the far half of the ring; `0 134 57` runs
 * below, the near half.
 */
const RING = 'M3 57A65.5 21.5 0 0 ';
/**
 * Six short arcs from left to right on the near half. Their ellipse, 60.8 by 17.8, lies midway
 * between the ring's outer edge, 65.5 by 21.5, and its inner edge, 56 by 14.
 */
const LIGHTS = [
  'M12 63.6A60.8 17.8 0 0 0 14.9 65.4',
  'M24.6 69.3A60.8 17.8 0 0 0 29.6 70.7',
  'M44.5 73.4A60.8 17.8 0 0 0 50.9 74',
  'M68.3 74.8A60.8 17.8 0 0 0 75.1 74.7',
  'M92.1 73.4A60.8 17.8 0 0 0 98.2 72.5',
  'M111.3 69.6A60.8 17.8 0 0 0 115.9 68.2',
];
/**
 * `more` follows the last attribute directly, so it has to begin with a space.
 */
const stroke = (path: string, colour: string, width: number, more = '') =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round"${more}/>`;
/**
 * A lit one is two strokes, the wide faint glow first, because SVG paints later shapes on top.
 */
const light = (path: string, on: boolean) =>
  on ? stroke(path, '#ffe9b4', 9.5, ' opacity=".42"') + stroke(path, '#fffaf0', 4.4) : stroke(path, '#6d421d', 3.4);

/**
 * Drawn around 0,0 and moved to x, y, so planet and moon share it. Both glints sit 1.5 to the
 * right of their eye's centre, as if from one light.
 */
const face = (x: number, y: number, ink: string, cheek: string) => `
  <g transform="translate(${x} ${y})">
    <g fill="${cheek}" opacity=".5"><ellipse cx="-20" cy="9" rx="5.2" ry="3.1"/><ellipse cx="20" cy="9" rx="5.2" ry="3.1"/></g>
    <g fill="${ink}"><ellipse cx="-11.8" rx="4.1" ry="5.7"/><ellipse cx="11.8" rx="4.1" ry="5.7"/></g>
    <g fill="#fff"><circle cx="-10.3" cy="-2.2" r="1.5"/><circle cx="13.3" cy="-2.2" r="1.5"/></g>
    ${stroke('M-4.6 8.6c2.4 2.7 6.8 2.7 9.2 0', ink, 2.3)}
  </g>`;

/**
 * The order makes the depth: far half of the ring, planet, face, near half, lights. Both halves
 * need the same rotation, or their ends wouldn't meet. Lights fill from the left: with 3, the
 * first three arcs are on.
 */
const planetDrawing = (lights: number) => `
  <path transform="rotate(-13 68.5 55)" d="${RING}1 134 57L124.5 57A56 14 0 0 0 12.5 57Z" fill="url(#g-back)"/>
  <circle cx="68.5" cy="54" r="37.5" fill="url(#g-planet)"/>
  <g opacity=".34">${stroke('M42 32.5c13 6 32 4.5 46-5', '#fff2cd', 4)}${stroke('M35.5 43.5c2.6 1.3 5 2 7.5 2.5', '#fff2cd', 2.8)}</g>
  ${face(68.5, 48.5, '#2c1a10', '#e0703f')}
  <g transform="rotate(-13 68.5 55)">
    <path d="${RING}0 134 57L124.5 57A56 14 0 0 1 12.5 57Z" fill="url(#g-ring)"/>
    ${stroke(`${RING}0 134 57M12.5 57A56 14 0 0 0 124.5 57`, '#7d4a22', 0.9, ' opacity=".75"')}
    ${LIGHTS.map((path, i) => light(path, i < lights)).join('')}
  </g>`;

const moonDrawing = `
  <circle cx="55" cy="55" r="46" fill="url(#g-moon)"/>
  <g fill="#8d89cf" opacity=".3"><circle cx="28" cy="34" r="7"/><circle cx="80" cy="80" r="8.5"/><circle cx="74" cy="21" r="4.6"/><circle cx="33" cy="83" r="4.4"/><circle cx="90" cy="45" r="3.2"/></g>
  ${face(55, 52, '#26234a', '#e08fc8')}`;

/**
 * The keys are percentages. Whole-number keys come out of Object.entries in rising order however
 * they were written, which is the order a gradient's stops need.
 */
const stops = (list: Record<string, string>) =>
  Object.entries(list)
    .map(([at, colour]) => `<stop offset="${at}%" stop-color="${colour}"/>`)
    .join('');
/**
 * The drawings name these by id, so they must be in the same document. That is why the still pet
 * and DRAWINGS each carry a copy.
 */
const GRADIENTS = `
  <radialGradient id="g-planet" cx=".34" cy=".24" r=".9">${stops({ 0: '#ffe9b0', 30: '#f6c767', 62: '#e0a040', 100: '#8f5223' })}</radialGradient>
  <linearGradient id="g-ring" x1="0" x2="1">${stops({ 0: '#b97b3b', 42: '#f3cf8d', 100: '#a5662d' })}</linearGradient>
  <linearGradient id="g-back" x1="0" x2="1">${stops({ 0: '#b97b3b', 22: '#7d4a22', 80: '#7d4a22', 100: '#a5662d' })}</linearGradient>
  <radialGradient id="g-moon" cx=".34" cy=".27" r=".88">${stops({ 0: '#ffffff', 50: '#d5d3f6', 100: '#7b77be' })}</radialGradient>`;

/** For where the live pet can't be drawn. */
export const stillPet = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 137 110" width="685" height="550">${GRADIENTS}${planetDrawing(3)}</svg>`;

/** What `pet` points to; once on each page that shows one. */
export const DRAWINGS = `<svg width="0" height="0" style="position:absolute" aria-hidden="true">${GRADIENTS}
  ${[1, 3, 4, 5].map((lights) => `<symbol id="art-${lights}" viewBox="0 0 137 110">${planetDrawing(lights)}</symbol>`).join('')}
  <symbol id="art-luna" viewBox="0 0 110 110">${moonDrawing}</symbol>
</svg>`;
