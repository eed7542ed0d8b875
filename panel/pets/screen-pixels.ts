/** The pets stand on whole pixels of the screen: between two of them they would look soft, or their rows uneven. */
import { type RefObject, useEffect, useLayoutEffect, useState } from 'react';

declare global {
  interface WindowEventMap {
    'pet-moved': Event; // to another corner of the page
  }
}

/** Pixels of the screen for one of the page. */
export function usePixelRatio(): number {
  const [ratio, setRatio] = useState(() => devicePixelRatio || 1);
  useEffect(() => {
    const screen = matchMedia(`(resolution: ${ratio}dppx)`);
    const changed = () => setRatio(devicePixelRatio || 1);
    screen.addEventListener('change', changed);
    return () => screen.removeEventListener('change', changed);
  }, [ratio]);
  return ratio;
}

/** So many screen pixels as a length of the page; a little more, since the browser cuts it off after 64ths. */
export const inPage = (pixels: number, ratio: number) => `${(pixels + Math.sign(pixels) * 0.004) / ratio}px`;

/** Moves the element to the nearest whole pixel, anew whenever its place may have changed. */
export function useWholePixels(element: RefObject<HTMLElement | null>, ratio: number): void {
  useLayoutEffect(() => {
    const settle = () => {
      const style = element.current?.style;
      if (!style) return;
      style.margin = '0'; // no transform: the browser would round its parts by themselves
      const { x, y } = element.current!.getBoundingClientRect();
      const off = (at: number) => inPage(Math.round(at * ratio) - at * ratio, ratio);
      style.margin = `${off(y)} 0 0 ${off(x)}`;
    };
    settle();
    const moves = ['resize', 'pet-moved'] as const;
    for (const move of moves) addEventListener(move, settle);
    return () => {
      for (const move of moves) removeEventListener(move, settle);
    };
  }, [element, ratio]);
}
