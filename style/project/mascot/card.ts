/** A card with one mascot: its size in the tray, its expressions, its blinking and its dance. */
import { ink, type Pixels, show, stamp } from '../../../panel/pets/pixel/raster.ts';
import { EXPRS, type Expression } from './faces.ts';
import type { Rows } from './grid.ts';
import type { Palette } from './palettes.ts';
import type { MascotSprite } from './sprites.ts';
import type { Frame } from './styles.ts';

/**
 * The sprite, its elements and what is being shown now. Blinking is a flag of its own rather than
 * a change of expr, so a blink ends without having to remember the face before it; the dance does
 * replace expr and keeps the old one in savedExpr.
 */
export interface MascotCard {
  pet: MascotSprite;
  el: HTMLElement;
  big: HTMLCanvasElement;
  tiny: HTMLCanvasElement;
  cur: HTMLElement;
  expr: Expression;
  savedExpr: Expression;
  frame: Frame;
  dancing: boolean;
  blinking: boolean;
}

/**
 * Filled by buildCard in order of creation; dance moves the cards listed here together.
 */
export const mascots: MascotCard[] = [];

declare global {
  interface Window {
    /**
     * Optional settings in milliseconds. blinkLoop reads them again each round, so a change counts
     * from the next wait on.
     */
    __blinkBase?: number;
    __blinkSpread?: number;
    __danceLoops?: number;
  }
}

/** A canvas as large as the first drawing, with all of them on it; a key without a colour leaves its pixel as it is. */
export function paintRows(canvas: HTMLCanvasElement, ...drawings: [rows: Rows, pal: Palette, x?: number, y?: number][]): void {
  // The first row's length stands for the whole width, so rows must be equally long.
  const [w, h] = [drawings[0]![0][0]!.length, drawings[0]![0].length];
  Object.assign(canvas, { width: w, height: h });
  const pixels: Pixels = new Uint32Array(w * h);
  for (const [rows, pal, left = 0, top = 0] of drawings) {
    stamp(rows, left, top, (x, y, key) => {
      // Without the check on x, a pixel past the right edge would wrap: at a width of 32, x 33 in
      // row 0 would land on the second pixel of row 1. Later drawings overwrite earlier ones.
      if (pal[key] && x < w && y < h) pixels[y * w + x] = ink(pal[key]);
    });
  }
  show(canvas, pixels);
}

export function drawSprite(canvas: HTMLCanvasElement, pet: MascotSprite, frame: Frame, expr: Expression): void {
  const { x, y } = pet.facePos;
  // The body comes first because it sets the canvas size; the face then goes over it. A sprite
  // without the wanted frame shows idle, and one without the face shows calm.
  paintRows(canvas, [pet.frames[frame] ?? pet.frames.idle, pet.pal], [pet.faces[expr] ?? pet.faces.calm, pet.facePal, x, y]);
}

export function buildCard(el: HTMLElement, pet: MascotSprite, title: string, meta: string, bigW: number): MascotCard {
  const chips = Object.entries(EXPRS).map(([key, label]) => `<button class="chip" data-expr="${key}"><canvas></canvas>${label}</button>`);
  el.style.setProperty('--big', `${bigW}px`);
  el.style.setProperty('--chip', `${chipWidth(pet.size.w)}px`);
  el.innerHTML = `
    <h2>${title}</h2>
    <p class="meta">${meta}</p>
    <div class="stage"><i class="floor"></i><div class="mascot"><canvas class="big"></canvas></div></div>
    <p class="sizes">bandeja ~24px <canvas class="tiny"></canvas><span class="cur" aria-live="polite"></span></p>
    <div class="chips">${chips.join('')}</div>`;
  const part = <T extends HTMLElement>(name: string) => el.querySelector<T>(`.${name}`)!;
  const card: MascotCard = {
    ...{ pet, el, big: part<HTMLCanvasElement>('big'), tiny: part<HTMLCanvasElement>('tiny'), cur: part('cur') },
    ...{ expr: 'calm', savedExpr: 'calm', frame: 'idle', dancing: false, blinking: false },
  };
  // The expression is read from data-expr on the click, the same attribute drawChips uses for the
  // picture.
  for (const chip of chipsOf(card)) chip.onclick = () => setExpr(card, chip.dataset.expr as Expression);
  drawChips(card);
  setExpr(card, 'calm');
  mascots.push(card);
  return card;
}

/**
 * Widths of 32 or less give 40 px, 64 still gives 56, 96 still gives 64, and anything wider gives
 * 76.
 */
const chipWidth = (w: number) => (w > 96 ? 76 : w > 64 ? 64 : w > 32 ? 56 : 40);
const chipsOf = (card: MascotCard) => [...card.el.querySelectorAll<HTMLElement>('.chip')];

/**
 * Chips stay in the idle frame and redraw leaves them alone, so a change to the sprite itself
 * needs this call too.
 */
export function drawChips(card: MascotCard): void {
  for (const chip of chipsOf(card)) drawSprite(chip.querySelector('canvas')!, card.pet, 'idle', chip.dataset.expr as Expression);
}

/**
 * Blinks and dance frames show on the large canvas; the tray size keeps the idle body. While
 * dancing, a blink under way is not drawn.
 */
export function redraw(card: MascotCard): void {
  drawSprite(card.big, card.pet, card.frame, card.blinking && !card.dancing ? 'blink' : card.expr);
  drawSprite(card.tiny, card.pet, 'idle', card.expr);
}

export function setExpr(card: MascotCard, expr: Expression): void {
  // Set before redraw, which reads it from the card.
  card.expr = expr;
  redraw(card);
  card.el.classList.toggle('focus', expr === 'focus');
  card.cur.textContent = `expressão: ${EXPRS[expr]}`;
  for (const chip of chipsOf(card)) chip.ariaPressed = String(chip.dataset.expr === expr);
}

/**
 * Chained timeouts rather than an interval, so each pause gets its own random length: 2.6 to 5.8
 * seconds by default.
 */
export function blinkLoop(card: MascotCard): void {
  const { __blinkBase = 2600, __blinkSpread = 3200 } = window;
  setTimeout(
    () => {
      // Books the next round before the early return, or one dance would end the blinking for
      // good.
      blinkLoop(card);
      if (card.dancing || card.expr === 'blink') return;
      blinking(true);
      setTimeout(() => blinking(false), 130);
    },
    __blinkBase + Math.random() * __blinkSpread,
  );
  const blinking = (on: boolean) => {
    card.blinking = on;
    redraw(card);
  };
}

/** Squash, stretch up into the wave, sway, land, settle. */
const DANCE: readonly (readonly [sx: number, sy: number, ty: number, rot: number, frame: Frame])[] = [
  [1.12, 0.84, 2, 0, 'idle'],
  [0.88, 1.16, -7, -4, 'wave'],
  [0.95, 1.05, -11, -10, 'wave'],
  [0.95, 1.05, -11, 10, 'wave'],
  [0.9, 1.1, -6, 6, 'wave'],
  [1.18, 0.78, 2, 0, 'idle'],
  [0.94, 1.08, -3, -6, 'idle'],
  [1, 1, 0, 0, 'idle'],
];
/**
 * One timer serves all cards; while it is set, a dance is running.
 */
let danceTimer: ReturnType<typeof setInterval> | undefined;

export function dance(loops: number): void {
  // A second start would save 'happy' as the expression to return to.
  if (danceTimer) return;
  for (const card of mascots) {
    // The object is built before it is assigned, so savedExpr still gets the old expression.
    Object.assign(card, { dancing: true, savedExpr: card.expr, expr: 'happy' });
    card.el.classList.add('dancing');
  }
  let tick = 0;
  danceTimer = setInterval(() => {
    const [sx, sy, ty, rot, frame] = DANCE[tick++ % DANCE.length]!;
    // Tick has already been raised, so this holds on the last pose itself: 2 loops end at tick 16,
    // after 1.2 seconds. It tests for equality, so loops must be a whole number of at least 1.
    const over = tick === DANCE.length * loops;
    for (const card of mascots) {
      card.frame = frame;
      wrapper(card).style.transform = over ? '' : `translateY(${ty}px) rotate(${rot}deg) scale(${sx}, ${sy})`;
      if (over) {
        // Cleared before setExpr, whose redraw looks at it.
        card.dancing = false;
        card.el.classList.remove('dancing');
        setExpr(card, card.savedExpr);
      } else redraw(card);
    }
    if (!over) return;
    clearInterval(danceTimer);
    danceTimer = undefined;
  }, 75);
}

/**
 * The transform goes on the box around the large canvas, so the floor beside it stays still.
 */
const wrapper = (card: MascotCard) => card.big.parentElement!;
