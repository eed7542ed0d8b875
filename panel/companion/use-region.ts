/** Tells the main process which part of the window takes clicks: all that the pet's corner shows, and nothing beside it. */
import { type RefObject, useEffect } from 'react';
import type { PetRegion } from '../../desktop/bridge/records/page.ts';
import { petAPI } from '../page/globals.ts';

/** What floats outside the companion's own box. */
const FLOATING = '.pet-dock .bubble, .undo-toast, .pet-ring-btn, .pet-ring-btn:is(:hover, :focus-visible) .tip';
const MARGIN = 6;
const SAFETY = 1500;

type Box = Pick<DOMRect, 'left' | 'top' | 'right' | 'bottom'>;

/**
 * Joins the boxes into one rectangle, rounded outward so that no partly covered pixel is lost,
 * then widened by MARGIN on each side. A single box from 10.4 to 50.2 across becomes 10 to 51, so
 * x is 4 and w is 41 + 12 = 53.
 */
export function regionOf(boxes: Box[]): PetRegion | null {
  // A hidden element measures as zeros at the window's origin and would stretch the region to that
  // corner.
  const seen = boxes.filter(({ left, top, right, bottom }) => right > left && bottom > top);
  if (!seen.length) return null;
  const left = Math.floor(Math.min(...seen.map((box) => box.left)));
  const top = Math.floor(Math.min(...seen.map((box) => box.top)));
  const right = Math.ceil(Math.max(...seen.map((box) => box.right)));
  const bottom = Math.ceil(Math.max(...seen.map((box) => box.bottom)));
  return { x: left - MARGIN, y: top - MARGIN, w: right - left + 2 * MARGIN, h: bottom - top + 2 * MARGIN };
}

/** An element's box at its full size, also while it still grows into place. */
function fullBox(element: HTMLElement): Box {
  const { left, top, right, bottom } = element.getBoundingClientRect();
  // offsetWidth ignores transforms: a 100 px box drawn at half scale measures 50, so each side
  // gains 25. An enlarged box keeps its measured size.
  const wider = Math.max(0, element.offsetWidth - (right - left)) / 2;
  const taller = Math.max(0, element.offsetHeight - (bottom - top)) / 2;
  return { left: left - wider, top: top - taller, right: right + wider, bottom: bottom + taller };
}

export function useRegion(companion: RefObject<HTMLElement | null>, dock: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    const { region } = petAPI;
    const corner = companion.current;
    // Both elements must be mounted when the effect runs; a ref filled later doesn't run it again.
    if (!region || !corner || !dock.current) return;
    let frame = 0;
    let told = ''; // each telling wakes the program
    const measure = () => {
      frame = 0;
      const floating = [...corner.querySelectorAll<HTMLElement>(FLOATING)];
      const area = regionOf([corner, ...floating].map(fullBox));
      if (!area || JSON.stringify(area) === told) return;
      told = JSON.stringify(area);
      region(area);
    };
    const soon = () => {
      // A burst of changes shares one measurement in the next frame; measure clears the id so that
      // later changes can ask again.
      frame ||= requestAnimationFrame(measure);
    };
    measure();
    const sizes = new ResizeObserver(soon);
    sizes.observe(corner);
    const parts = new MutationObserver(soon);
    parts.observe(dock.current, { childList: true, subtree: true });
    dock.current.addEventListener('pointerover', soon);
    // Catches moves that change neither a size nor the dock's children, such as a shift by style
    // alone.
    const safety = setInterval(() => document.hidden || measure(), SAFETY);
    return () => {
      cancelAnimationFrame(frame);
      sizes.disconnect();
      parts.disconnect();
      dock.current?.removeEventListener('pointerover', soon);
      clearInterval(safety);
    };
  }, [companion, dock]);
}
