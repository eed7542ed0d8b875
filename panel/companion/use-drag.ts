/** Dragging the pet: the main process moves the window, the page only says where the pointer is. */
import { type PointerEvent, useRef, useState } from 'react';
import type { Point } from '../../desktop/bridge/records/page.ts';
import { petAPI } from '../page/globals.ts';

const SLACK = 5; // px that a click may tremble

export function useDrag(onStart: () => void) {
  const [dragging, setDragging] = useState(false);
  // Undefined while no press is under way. It is a ref because moves come often and needn't redraw
  // anything; `dragging` is the only part that does.
  const drag = useRef<{ from: Point; moved: boolean; latest?: Point; frame?: number }>(undefined);
  const endsDrag = useRef(false);

  // Sends the newest point at most once per frame. Clearing `frame` lets the next move ask for
  // another one.
  const send = () => {
    const { current } = drag;
    if (!current?.latest) return;
    petAPI.dragMove?.(current.latest);
    current.latest = current.frame = undefined;
  };
  const end = (event: PointerEvent) => {
    const { current } = drag;
    if (!current) return;
    // The waiting frame is dropped and its point sent right here, so that no move can follow
    // `dragEnd`.
    cancelAnimationFrame(current.frame ?? 0);
    send();
    petAPI.dragEnd?.();
    // Remembered for the click that may come next. A press that never passed the slack leaves
    // false, and its click counts.
    endsDrag.current = current.moved;
    drag.current = undefined;
    setDragging(false);
    capture(event, false);
  };
  return {
    dragging,
    /** Whether the click that just came is the end of a drag; asking forgets it. */
    tookClick() {
      const took = endsDrag.current;
      endsDrag.current = false;
      return took;
    },
    hands: {
      onPointerDown(event: PointerEvent) {
        if (event.button !== 0 || !petAPI.dragStart) return;
        // A drag that brought no click must not swallow the click of this new press.
        endsDrag.current = false;
        const from = { x: event.screenX, y: event.screenY };
        drag.current = { from, moved: false };
        capture(event, true);
        petAPI.dragStart(from);
      },
      onPointerMove({ screenX: x, screenY: y }: PointerEvent) {
        const { current } = drag;
        // A move of 3 by 3 px (4.2) is still a click; 3 by 4 (5) starts the drag. Once started,
        // coming back near the start doesn't end it.
        if (!current || (!current.moved && Math.hypot(x - current.from.x, y - current.from.y) < SLACK)) return;
        if (!current.moved) {
          current.moved = true;
          setDragging(true);
          onStart();
        }
        current.latest = { x, y };
        // `??=` keeps a frame already asked for; later moves only replace the point it will send.
        current.frame ??= requestAnimationFrame(send);
      },
      onPointerUp: end,
      onPointerCancel: end,
    },
  };
}

/**
 * Capture brings the pointer's events to the pet even when it leaves the button. The browser
 * throws if the pointer is no longer active, and the drag goes on without capture.
 */
function capture({ currentTarget, pointerId }: PointerEvent, on: boolean): void {
  try {
    if (on) currentTarget.setPointerCapture(pointerId);
    else currentTarget.releasePointerCapture(pointerId);
  } catch {}
}
