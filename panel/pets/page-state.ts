/** What a pet asks of its page before it moves: is anybody watching, and may things move at all. */
import { useEffect, useState } from 'react';
import type { PetTestState } from './contract.ts';

/** Nobody can see the pet: blinks are skipped and turns jump. */
export const petResting = () => document.hidden || document.documentElement.classList.contains('pet-rest');

export function pixelReducedMotion(): boolean {
  try {
    return matchMedia('(prefers-reduced-motion: reduce)').matches;
  } catch {
    return false;
  }
}
export const z3dReducedMotion = pixelReducedMotion;

/** The state in which the program's own checks hold the pet; empty in daily life. */
export function usePetTest(): PetTestState {
  const [state, setState] = useState<PetTestState>({});
  useEffect(() => {
    const hold = (event: CustomEvent<PetTestState | null>) => setState(event.detail ?? {});
    addEventListener('pet-test', hold);
    return () => removeEventListener('pet-test', hold);
  }, []);
  return state;
}
