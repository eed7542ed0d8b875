import { useEffect, useState } from 'react';

const AGAIN = 6 * 3_600_000;

/** The Moon's true phase now; full where the lunar arithmetic didn't load. */
export function usePhase(): number {
  const [phase, setPhase] = useState(phaseNow);
  useEffect(() => {
    const look = () => {
      if (!document.hidden) setPhase(phaseNow());
    };
    const timer = setInterval(look, AGAIN);
    document.addEventListener('visibilitychange', look);
    return () => {
      clearInterval(timer);
      document.removeEventListener('visibilitychange', look);
    };
  }, []);
  return phase;
}

const phaseNow = () => globalThis.LUNA64?.phaseFraction() ?? 0.5;
