/** The daily dump's greeting can be skipped, for one local day. */
import { localDayKey } from './day-texts.ts';
import { createState } from './state.ts';
import { read, write } from './storage.ts';

export function createGate() {
  const state = createState({ skippedDay: read('zalmir.captureSkippedDay') ?? '' });
  return {
    get: state.get,
    subscribe: state.subscribe,
    skip() {
      state.set({ skippedDay: localDayKey() });
      write('zalmir.captureSkippedDay', localDayKey());
    },
  };
}
