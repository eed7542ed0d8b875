/** The desk pets, live on the site: they turn toward the visitor's cursor, and nothing runs while they are still. */
import { createView, type View } from '../../panel/pets/3d/turning.ts';
import { clamp } from '../../panel/pets/contract.ts';
import type {} from '../../panel/pets/globals.ts';
import { L3D_HOUR } from '../../panel/pets/luna/light.ts';
import { lunaHour, luzDaLua } from '../../panel/pets/sky.ts';

/**
 * Puts a pet in a host element, draws it with WebGL and turns it toward the pointer. mount() keeps
 * the pet's state in its closure; the handle's methods change that state and ask for a frame, and
 * frame() hands the view's pose to the current painter. That painter is null until the renderer is
 * ready and after it fails, so the methods may be called at any time. One set of pointer listeners
 * serves all mounted pets through the shared list and cursor.
 */
export type PetKind = 'pevanto' | 'luna';
export interface SitePetOptions {
  kind?: string; // "luna", or the ringed pet
  open?: number; // open tasks
  size?: number; // px
}
export type SitePetHandle = ReturnType<typeof mount>;

const CHEER = 1600; // ms
const LIGHTS = 6;
const HOP: Keyframe[] = [
  { transform: 'none' },
  { transform: 'translateY(-10px) scale(1.03)', offset: 0.4 },
  { transform: 'translateY(1px) scale(0.99)', offset: 0.75 },
  { transform: 'none' },
];
const reducedMotion = matchMedia('(prefers-reduced-motion: reduce)').matches;

const pets: { aim(): void }[] = [];
let cursor: { x: number; y: number } | null = null;
const look = (at: typeof cursor) => {
  cursor = at;
  for (const pet of pets) pet.aim();
};
addEventListener('pointermove', ({ clientX: x, clientY: y }) => look({ x, y }));
document.documentElement.addEventListener('pointerleave', () => look(null));

const kindOf = (kind: unknown): PetKind => (kind === 'luna' ? 'luna' : 'pevanto');
/**
 * Text that isn't a number and negatives give 0, and fractions are cut: "3.7" gives 3, -2 gives 0.
 */
const whole = (n: unknown) => Math.max(0, Math.trunc(Number(n) || 0));
const element = <K extends keyof HTMLElementTagNameMap>(tag: K, className: string) =>
  Object.assign(document.createElement(tag), { className });

/** Tonight's Moon as this sky shows it. */
const phaseSeen = () => luzDaLua(globalThis.LUNA64?.phaseFraction() ?? 0.5);

/**
 * A mounted pet stays in the shared list for the life of the page, so mount a host once and change
 * its pet with setKind().
 */
export function mount(host: HTMLElement, options: SitePetOptions = {}) {
  const size = options.size || 150;
  const ratio = Math.min(2, devicePixelRatio || 1);
  let kind = kindOf(options.kind);
  let open = whole(options.open);
  let focus = false;
  let face = 'neutral';
  let fresh = -1; // the light that just came on
  let seen = true;
  let stack: HTMLElement;
  let pool: HTMLElement | undefined;
  let canvas: HTMLCanvasElement | undefined;
  let paint: ((now: View['now'], face: string) => void) | null = null;

  // Focus shows only over a neutral face, so it never hides a cheer. While paint is null the
  // arguments aren't evaluated either, so view isn't read too early.
  const frame = () => paint?.(view.now, focus && face === 'neutral' ? 'focus' : face);
  const view = createView(frame, () => reducedMotion);

  function build() {
    canvas?.getContext('webgl2')?.getExtension('WEBGL_lose_context')?.loseContext(); // a page may keep only a few
    const luna = kind === 'luna';
    // The ringed pet is wider than it is tall: size 150 gives 174 by 140 px, while Luna keeps 150
    // by 150.
    const width = luna ? size : Math.round(1.16 * size);
    const height = luna ? size : Math.round(0.8046 * width);
    stack = element('span', 'p3d-stack');
    Object.assign(stack.style, { width: `${width}px`, height: `${height}px` });
    pool = luna ? element('span', 'p3d-pool') : undefined;
    const own = Object.assign(element('canvas', 'p3d-canvas'), { width: Math.round(width * ratio), height: Math.round(height * ratio) });
    canvas = own;
    stack.append(...(pool ? [pool] : []), own);
    host.classList.add('p3d');
    host.dataset.kind = kind;
    host.replaceChildren(stack, element('span', 'p3d-shadow'));

    paint = null;
    const drawn = luna ? lunaPainter(own) : zalmirPainter(own);
    const still = () => {
      // build() drops the old context itself, and that canvas reports the loss later, when canvas
      // already names the new one. The first test ignores it; the second keeps a repeated failure
      // from adding another picture.
      if (canvas !== own || own.hidden) return;
      paint = null;
      own.hidden = true;
      const picture = element('img', 'p3d-still');
      picture.alt = '';
      picture.src = (luna && globalThis.LUNA64?.composePNG(phaseSeen())) || '/pet.png';
      stack.append(picture);
    };
    if (!drawn) return still();
    own.addEventListener('webglcontextlost', still);
    // The pointer may have moved while the renderer was loading, when aim() returned early, so the
    // pet is aimed once here.
    drawn.ready.then(() => {
      if (canvas !== own) return; // another pet has taken the place
      paint = drawn.paint;
      frame();
      handle.aim();
    }, still);
  }

  function lunaPainter(on: HTMLCanvasElement) {
    const renderer = globalThis.LunaGL?.create(on, '/assets/luna3d/');
    return (
      renderer && {
        ready: renderer.ready,
        paint({ yaw, pitch }: View['now'], face: string) {
          const phase = phaseSeen();
          renderer.draw({ face, phase, tint: L3D_HOUR[lunaHour()], disc: 0.3225, yaw, pitch, lean: 0.375 * yaw });
          // The glow follows the phase: 0 gives 0.18, 0.25 gives 0.49 and 0.5 gives 0.80.
          pool!.style.opacity = (0.18 + 0.62 * (0.5 - 0.5 * Math.cos(2 * Math.PI * phase))).toFixed(2);
        },
      }
    );
  }
  function zalmirPainter(on: HTMLCanvasElement) {
    const renderer = globalThis.ZalmirGL?.create(on, '/assets/pevanto3d/');
    return (
      renderer && {
        ready: renderer.ready,
        paint({ yaw, pitch, flash }: View['now'], face: string) {
          const lit = Math.min(LIGHTS, open);
          renderer.draw({ face, focus, lit, fresh: flash ? fresh : -1, flash, yaw, pitch, lean: 0.3 * yaw, radius: 0.293 });
        },
      }
    );
  }

  const handle = {
    el: host,
    /** Toward the visitor's cursor; to the front when there is none, or nobody sees the pet. */
    aim() {
      if (!paint) return;
      if (!cursor || !seen) return view.aim(0, 0);
      const box = host.getBoundingClientRect();
      const dx = cursor.x - box.left - box.width / 2;
      const dy = cursor.y - box.top - box.height / 2;
      // 100 px to the right gives a yaw of 9, and the limit of 30 is reached at about 333 px. The
      // pitch stops sooner for a cursor below, at -6, than for one above, at 15.
      view.aim(clamp(0.09 * dx, -30, 30), clamp(-0.07 * dy, -6, 15));
    },
    setOpen(n: number) {
      const before = open;
      open = whole(n);
      // Flares only when a light is added: going from 2 to 3 sets fresh to 2, counted from zero.
      // From 6 to 7 no light is left to come on, so the pet is just redrawn.
      if (open > before && open <= LIGHTS && kind === 'pevanto' && paint && !reducedMotion) {
        fresh = open - 1;
        view.flare();
      } else frame();
    },
    setFocus(on: boolean) {
      focus = on;
      frame();
    },
    cheer() {
      const show = (next: string) => {
        face = next;
        frame();
      };
      show(kind === 'luna' ? 'yay' : 'happy');
      setTimeout(() => show('neutral'), CHEER);
      if (!reducedMotion) stack.animate(HOP, { duration: 760, easing: 'cubic-bezier(.34, 1.5, .5, 1)' });
    },
    setKind(next: string) {
      if (kindOf(next) === kind) return;
      kind = kindOf(next);
      // The cheering faces differ by kind, "yay" and "happy", so one mustn't carry over. Focus and
      // the open count do.
      face = 'neutral';
      build();
    },
  };
  build();
  pets.push(handle);
  if (globalThis.IntersectionObserver)
    new IntersectionObserver((entries) => {
      // Several changes can arrive in one call; the last entry is the current one.
      seen = entries.at(-1)!.isIntersecting;
      handle.aim();
    }).observe(host);
  return handle;
}
