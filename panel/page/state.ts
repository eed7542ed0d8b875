/** A record that tells its listeners when it changes; React reads it with `useValue`. */
import { useSyncExternalStore } from 'react';

/**
 * Swaps in a new object at each real change and then calls the listeners, so a reader can tell a
 * change by identity.
 */
export interface State<T> {
  get(): T;
  set(edits: Partial<T>): void;
  subscribe(listener: () => void): () => void;
}

export function createState<T extends object>(first: T): State<T> {
  let value = first;
  const listeners = new Set<() => void>();
  return {
    get: () => value,
    set(edits) {
      // Compared by identity: a new array with the same items counts as a change.
      if (Object.entries(edits).every(([key, v]) => Object.is(value[key as keyof T], v))) return;
      value = { ...value, ...edits };
      // Goes through a copy, since listeners may subscribe or leave meanwhile.
      for (const listener of [...listeners]) listener();
    },
    subscribe(listener) {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
  };
}

export const useValue = <T>(state: Pick<State<T>, 'get' | 'subscribe'>): T => useSyncExternalStore(state.subscribe, state.get);
