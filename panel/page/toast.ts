/** One notice at a time at the foot of the pet; a new one replaces the old one and its undo. */
import { createState } from './state.ts';

export interface Notice {
  message: string;
  undo?: () => unknown;
  small?: boolean;
}
export interface Toast {
  get(): { notice: Notice | null };
  subscribe(listener: () => void): () => void;
  offerUndo(message: string, undo?: () => unknown, options?: { small?: boolean }): void;
  offerNotice(message: string): void;
  close(): void;
  /** Takes the change back; what fails then says so itself. */
  undo(): void;
}

export function createToast(): Toast {
  const state = createState<{ notice: Notice | null }>({ notice: null });
  let timer: ReturnType<typeof setTimeout> | undefined;
  const show = (notice: Notice | null) => {
    clearTimeout(timer);
    state.set({ notice });
    if (notice) timer = setTimeout(() => state.set({ notice: null }), notice.small ? 3000 : 6500);
  };
  return {
    get: state.get,
    subscribe: state.subscribe,
    offerUndo: (message, undo, options) => show({ message, undo, small: options?.small }),
    offerNotice: (message) => show({ message }),
    close: () => show(null),
    undo() {
      const { notice } = state.get();
      show(null);
      notice?.undo?.();
    },
  };
}
