/** A live pet of the page: where it turns, and when it is drawn. */
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { type CursorLook, clamp } from '../contract.ts';
import { z3dReducedMotion } from '../page-state.ts';
import { createView, type View, type ViewState } from './turning.ts';

/** Where a live pet turns for a cursor there, in degrees. */
export const aimAt = (look: CursorLook | null | undefined) => ({
  yaw: 5 * clamp(look?.x ?? 0, -6, 6),
  pitch: clamp(5 * (look?.up ?? 0), -6, 15),
});

/** Draws one frame for each step of a turn, and one whenever `seen`, which tells all else that shows, has changed. */
export function useView(live: unknown, { yaw, pitch }: ReturnType<typeof aimAt>, seen: string, frame: (view: ViewState) => void): View {
  const draw = useRef(frame);
  draw.current = frame;
  const [view] = useState(() => createView((now) => draw.current(now), z3dReducedMotion));
  // biome-ignore lint/correctness/useExhaustiveDependencies: `seen` is what the frame shows
  useLayoutEffect(() => {
    if (live) draw.current(view.now);
  }, [live, seen, view]);
  useLayoutEffect(() => {
    if (live) view.aim(yaw, pitch);
  }, [live, yaw, pitch, view]);
  useEffect(() => view.stop, [view]);
  return view;
}
