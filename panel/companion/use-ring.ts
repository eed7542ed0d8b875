/** When the ring opens and closes: a resting pointer opens it, and leaving gives time to cross from the pet to the arc. */
import { useEffect, useMemo, useRef, useState } from 'react';

type RingState = 'closed' | 'main' | 'snooze';
const REST = 420;
const LEAVE = 550;
const LEAVE_SNOOZE = 1400;

export function useRing() {
  const [state, setState] = useState<RingState>('closed');
  const [byKeys, setByKeys] = useState(false);
  const now = useRef(state);
  // The functions in hands are built once, so they read the current state here; state itself would
  // stay the first render's.
  now.current = state;
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  const hands = useMemo(() => {
    // The delayed changes share one timer, so the newest replaces the one waiting: leaving within
    // the 420 ms rest cancels the opening, and entering the ring cancels the closing.
    const later = (delay: number, change: () => void) => {
      clearTimeout(timer.current);
      timer.current = setTimeout(change, delay);
    };
    const set = (next: RingState) => {
      clearTimeout(timer.current);
      setState(next);
    };
    const stay = () => later(0, () => setState((last) => (last === 'closed' ? 'main' : last)));
    return {
      enterPet: () => (now.current === 'closed' ? later(REST, () => setState('main')) : stay()),
      enterRing: stay,
      leave: () => later(now.current === 'snooze' ? LEAVE_SNOOZE : LEAVE, () => setState('closed')),
      close: () => set('closed'),
      main: () => set('main'),
      openByKeys: () => {
        setByKeys(true);
        set('main');
      },
      snooze: () => set('snooze'),
    };
  }, []);
  // Set during render, so React renders again before it shows anything; by then the condition is
  // false and this can't loop.
  if (state === 'closed' && byKeys) setByKeys(false);
  return { state, byKeys, ...hands };
}
