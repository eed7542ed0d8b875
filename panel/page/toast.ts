/** One notice at a time at the foot of the pet; a new one replaces the old one and its undo. */
import { createState } from './state.ts';

export interface Notice {
  message: string;
  undo?: () => unknown;
  small?: boolean;
  n: number; // the same words said again are a new notice
}
export interface Toast {
  get(): { notice: Notice | null };
  subscribe(listener: () => void): () => void;
  offerUndo(message: string, undo?: () => unknown, options?: { small?: boolean }): void;
  offerNotice(message: string): void;
  close(): void;
  /** Takes the change back; what fails then says so itself. */
  undo(): void;
  /** It doesn't leave under the hand that reaches for it. */
  hold(on: boolean): void;
}

export function createToast(): Toast {
  const state = createState<{ notice: Notice | null }>({ notice: null });
  let timer: ReturnType<typeof setTimeout> | undefined;
  let n = 0;

  const close = () => {
    clearTimeout(timer);
    state.set({ notice: null });
  };
  const hold = (on: boolean) => {
    clearTimeout(timer);
    if (!on) timer = setTimeout(close, state.get().notice?.small ? 3000 : 6500);
  };
  const show = (notice: Omit<Notice, 'n'>) => {
    n += 1;
    state.set({ notice: { ...notice, n } });
    hold(false);
  };
  return {
    get: state.get,
    subscribe: state.subscribe,
    offerUndo: (message, undo, options) => show({ message, undo, small: options?.small }),
    offerNotice: (message) => show({ message }),
    close,
    undo() {
      const { notice } = state.get();
      close();
      notice?.undo?.();
    },
    hold,
  };
}
