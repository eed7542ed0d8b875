/** What the page has to tell through its balloons: tour, new version, health, a distraction warning. */
import type { FocusChoice, FocusDriftNudge } from '../../desktop/bridge/records/focus.ts';
import type { HealthIssue } from '../../desktop/bridge/records/health.ts';
import { countUse, MIN } from './day-texts.ts';
import type { PageBrain } from './globals.ts';
import { createState } from './state.ts';
import { read, write } from './storage.ts';

/**
 * Keeps the state of all balloons in one record, so that its subscribers hear of each change in
 * one place. Tour and update steps are edits to that record; health issues are handed in at each
 * call, and only the dismissed ids are kept. A nudge is the one part with a clock: it runs from
 * arrival to answer, and no answer within 10 * MIN counts as 'ignored'.
 */
interface Notices {
  tour: number; // step from 0; -1 = no tour
  version: string | null; // downloaded and waiting
  installing: boolean;
  updatePutOff: boolean;
  healthSeen: string[]; // dismissed, as long as the problem lasts
  nudge: FocusDriftNudge | null;
}

export function createNotices(brain: PageBrain, updateReady: string | null) {
  // Null means that no finished tour is stored, so the tour starts at step 0. Storage that throws
  // gives '1' instead: no tour, rather than one at every load.
  const state = createState<Notices>({
    tour: read('zalmir.tour', '1') === null ? 0 : -1,
    version: updateReady,
    installing: false,
    updatePutOff: false,
    healthSeen: [],
    nudge: null,
  });
  let unanswered: ReturnType<typeof setTimeout> | undefined;

  function answerNudge(choice: FocusChoice) {
    const { nudge } = state.get();
    clearTimeout(unanswered);
    // An answer that comes when the nudge is already gone finds null here, so one nudge never gets
    // two answers.
    if (nudge) brain.focusChoice?.(choice, nudge.site);
    state.set({ nudge: null });
  }
  return {
    get: state.get,
    subscribe: state.subscribe,
    setTour: (tour: number) => state.set({ tour }),
    endTour(how: 'done' | 'skipped') {
      countUse(`tour_${how}`);
      state.set({ tour: -1 });
      write('zalmir.tour', '1');
    },
    versionReady: (version: string) => state.set({ version, installing: false, updatePutOff: false }),
    versionInstalling: () => state.set({ installing: true, updatePutOff: false }),
    install() {
      if (state.get().installing) return;
      state.set({ installing: true });
      brain.installUpdate?.().catch(() => {});
    },
    putOffUpdate: () => state.set({ updatePutOff: true }),
    health: (issues: HealthIssue[] = []) => issues.find((issue) => !state.get().healthSeen.includes(issue.id)) ?? null,
    dismissHealth: (id: string) => state.set({ healthSeen: [...state.get().healthSeen, id] }),
    /** A problem that went away may be said again when it returns. */
    forgetHealed(issues: HealthIssue[] = []) {
      const seen = state.get().healthSeen.filter((id) => issues.some((issue) => issue.id === id));
      // Filtering only removes, so equal length means nothing healed. Setting the new array anyway
      // would wake the listeners, though its ids are the same.
      if (seen.length !== state.get().healthSeen.length) state.set({ healthSeen: seen });
    },
    nudge(nudge: FocusDriftNudge) {
      clearTimeout(unanswered);
      unanswered = setTimeout(() => answerNudge('ignored'), 10 * MIN);
      state.set({ nudge });
    },
    answerNudge,
  };
}
