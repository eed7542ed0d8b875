import { type RefObject, useEffect } from 'react';

/** A press anywhere else closes what lies over the screen. */
export function usePressOutside(element: RefObject<HTMLElement | null>, close: () => void): void {
  useEffect(() => {
    const press = (event: PointerEvent) => element.current?.contains(event.target as Node) || close();
    document.addEventListener('pointerdown', press);
    return () => document.removeEventListener('pointerdown', press);
  }, [element, close]);
}
