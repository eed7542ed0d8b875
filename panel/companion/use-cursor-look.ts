/** The pet turns toward a cursor that comes near, in steps, so that it is redrawn only when the step changes. */
import { type RefObject, useEffect, useState } from 'react';
import { brain } from '../page/globals.ts';
import type { CursorLook } from '../pets/contract.ts';

/** From the pet's centre to the cursor; too near or too far means: look ahead. */
export function lookToward(dx: number, dy: number): CursorLook {
  const distance = Math.hypot(dx, dy);
  if (distance < 34 || distance > 380) return { x: 0, up: 0 };
  return {
    x: Math.sign(dx) * Math.min(6, Math.round(Math.abs(dx) / 40)) + 0,
    up: dy < -20 ? Math.min(3, Math.round(-dy / 55)) : dy > 60 ? -1 : 0,
  };
}

export function useCursorLook(pet: RefObject<HTMLElement | null>, watching: boolean): CursorLook | null {
  const [look, setLook] = useState<CursorLook | null>(null);
  useEffect(() => {
    const { watchPetCursor, onPetCursor } = brain;
    if (!watching || !watchPetCursor || !onPetCursor) return;
    let last: CursorLook = { x: 0, up: 0 };
    const stop = onPetCursor((point) => {
      const box = pet.current?.getBoundingClientRect();
      const next = point && box ? lookToward(point.x - box.left - box.width / 2, point.y - box.top - box.height / 2) : { x: 0, up: 0 };
      if (next.x === last.x && next.up === last.up) return;
      last = next;
      setLook(next);
    });
    watchPetCursor(true);
    return () => {
      watchPetCursor(false);
      stop();
      setLook(null);
    };
  }, [pet, watching]);
  return look;
}
