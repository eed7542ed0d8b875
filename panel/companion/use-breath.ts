/** The pixel pets' only idle motion: one short breath now and then, while somebody can see it. */
import { useEffect, useState } from 'react';
import { petResting, pixelReducedMotion } from '../pets/page-state.ts';

export function useBreath(pixel: boolean): { breathing: boolean; onBreathEnd: () => void } {
  const [breathing, setBreathing] = useState(false);
  useEffect(() => {
    if (!pixel) return;
    let next: ReturnType<typeof setTimeout>;
    const wait = () => {
      next = setTimeout(
        () => {
          if (!petResting() && !pixelReducedMotion()) setBreathing(true);
          wait();
        },
        22_000 + Math.random() * 8000,
      );
    };
    wait();
    return () => {
      clearTimeout(next);
      setBreathing(false);
    };
  }, [pixel]);
  return { breathing, onBreathEnd: () => setBreathing(false) };
}
