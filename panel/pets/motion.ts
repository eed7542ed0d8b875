/** The one-off motions that the 3D pets share. */
import { z3dReducedMotion } from './page-state.ts';

const still = (element: Element | null | undefined, a: number): element is null | undefined => !element || !a || z3dReducedMotion();

/** A crouch, the stretched take-off, a hold at the top, the landing squash and a small rebound. */
export function petHop(element: Element | null | undefined, a: number, big = false): void {
  if (still(element, a)) return;
  const up = (big ? 14 : 8) * a;
  const sq = 0.06 * a;
  const place = (y: number, x: number, tall: number) => ({ transform: `translateY(${y}px) scale(${x}, ${tall})` });
  element.animate(
    [
      { offset: 0, ...place(0, 1, 1), easing: 'ease-out' },
      { offset: 0.17, ...place(2 * a, 1 + sq, 1 - sq), easing: 'ease-out' },
      { offset: 0.31, ...place(-up, 1 - sq / 2, 1 + sq), easing: 'ease-out' },
      { offset: big ? 0.47 : 0.43, ...place(-up, 1, 1), easing: 'ease-in' },
      { offset: 0.56, ...place(a, 1 + 0.7 * sq, 1 - 0.7 * sq), easing: 'ease-out' },
      { offset: 0.72, ...place(-a, 1 - sq / 4, 1 + sq / 4), easing: 'linear' },
      { offset: 1, ...place(0, 1, 1) },
    ],
    { duration: big ? 820 : 700 },
  );
}

/** One slow glow around the pet when the day is done. */
export function petGlow(element: Element | null | undefined, a: number): void {
  if (still(element, a)) return;
  const glow = (blur: number, opacity: number) => ({ filter: `drop-shadow(0 0 ${blur}px rgba(255, 220, 150, ${opacity}))` });
  element.animate([glow(0, 0), { offset: 0.35, ...glow(Math.round(14 * a), 0.75) }, glow(0, 0)], { duration: 1500, delay: 300 });
}

/** The person plays with the wheel: the pet rocks once to that side. */
export function petRock(element: Element | null | undefined, turn: number): void {
  if (!element || !Number(turn) || z3dReducedMotion()) return;
  const easing = 'ease-out';
  const there = { offset: 0.4, transform: `rotate(${turn > 0 ? 6 : -6}deg)`, easing };
  element.animate([{ transform: 'rotate(0deg)', easing }, there, { transform: 'rotate(0deg)' }], { duration: 420 });
}
