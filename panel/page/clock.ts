/** The page's minute hand: quicker while somebody looks at the panel, still while the page is hidden. */
import { createState, type State } from './state.ts';

interface Clock {
  get(): { now: number };
  subscribe(listener: () => void): () => void;
  /** Sets the time at once and keeps the pace from here on; answers its stop. */
  run(panelOpen: boolean): () => void;
}

export function createClock(): Clock {
  const state: State<{ now: number }> = createState({ now: Date.now() });
  const tick = () => !document.hidden && state.set({ now: Date.now() });
  return {
    get: state.get,
    subscribe: state.subscribe,
    run(panelOpen) {
      state.set({ now: Date.now() });
      const timer = setInterval(tick, panelOpen ? 15_000 : 30_000);
      document.addEventListener('visibilitychange', tick);
      return () => {
        clearInterval(timer);
        document.removeEventListener('visibilitychange', tick);
      };
    },
  };
}
