/** The whole page behind its screens: made once, before anything is drawn. */
import type { InboxDecision } from '../../desktop/bridge/records/day.ts';
import type { PageData } from '../../desktop/bridge/records/page.ts';
import { createSpeech } from '../voice/speech.ts';
import { createVoiceModel } from '../voice/voice-model.ts';
import { createActions, type DayActions } from './actions.ts';
import { createChange } from './change.ts';
import { createClock } from './clock.ts';
import { type Corrected, derive, type Words } from './derive.ts';
import { keepDraft } from './draft.ts';
import { createDump } from './dump.ts';
import { createFocusBlock } from './focus-block.ts';
import { createGate } from './gate.ts';
import { MOBILE, type PageBrain } from './globals.ts';
import { createPreferences } from './look.ts';
import { createMorningReview } from './morning-review.ts';
import { createNotices } from './notices.ts';
import { createRoutes, firstPlace } from './routes.ts';
import { createState } from './state.ts';
import { createStore } from './store.ts';
import { createToast } from './toast.ts';
import { createTweaks } from './tweaks.ts';

/**
 * Builds the page's parts once and wires them to each other, so that the screens share one store,
 * one place and one toast. Data starts in the store, lists are derived from it and the clock, and
 * decisions go back through the actions, which the inbox, the focus block and the review also use.
 * The order of creation matters: routes come before dump and speech, because speech needs both the
 * routes and the dump. The inbox and the cheer keep small states of their own.
 */
export type Page = ReturnType<typeof createPage>;

export function createPage(first: PageData, brain: PageBrain) {
  const store = createStore(first);
  const toast = createToast();
  const clock = createClock();
  const tweaks = createTweaks();
  const place = createState(firstPlace(MOBILE));
  keepDraft(place);
  const joy = createState({ burst: false, cheer: false });
  // Derived anew at each call, so the callbacks below see the record and the time of that moment,
  // not those of the start.
  const lists = () => derive(store.get(), clock.get().now);

  const actions = createActions({
    brain,
    store,
    toast,
    change: createChange(store, toast),
    openTasks: () => lists().open,
    reward: () => tweaks.get().reward,
    cheer: createCheer(joy.set),
  });
  const say = toast.offerNotice;
  const go = createRoutes({
    place,
    mobile: MOBILE,
    choiceWaits: () => Boolean(store.get().data.choosing?.length),
    // Must stay a function: `speech` is declared further down and itself needs `go`, so reading it
    // here right away would throw.
    recordOverPet: () => speech.startOverPet(),
  });
  const dump = createDump({ brain, place, refresh: actions.refresh, say });
  const speech = createSpeech({ brain, place, go, say, organise: dump.add });
  return {
    brain,
    store,
    toast,
    clock,
    tweaks,
    place,
    joy,
    actions,
    go,
    dump,
    speech,
    voiceModel: createVoiceModel(brain),
    gate: createGate(),
    preferences: createPreferences(tweaks),
    notices: createNotices(brain, first.updateReady),
    inbox: createInbox(actions.decideInbox),
    focus: createFocusBlock((id) => actions.markDone(id, 'focus')),
    review: createMorningReview({
      brain,
      toast,
      carried: () => lists().carried,
      cap: () => lists().cap,
      refresh: actions.refresh,
      toHoje: () => place.set({ view: 'now' }),
    }),
  };
}

/** One decision at a time: all buttons of the inbox wait. What the person corrects stays with its item, and goes into its decision. */
function createInbox(save: DayActions['decideInbox']) {
  const state = createState<{ busy: boolean; corrected: Corrected }>({ busy: false, corrected: {} });
  return {
    get: state.get,
    subscribe: state.subscribe,
    correct: (id: string, words: Words) => state.set({ corrected: { ...state.get().corrected, [id]: words } }),
    /** Answers whether it was saved. */
    async decide(id: string, decision: InboxDecision): Promise<boolean> {
      const { busy, corrected } = state.get();
      // A press during another save is dropped, not queued, and answers false.
      if (busy) return false;
      state.set({ busy: true });
      // `finally` frees the buttons after a failed save too, and passes the result or the error on
      // unchanged.
      return save(id, decision, corrected[id]).finally(() => state.set({ busy: false }));
    },
  };
}

/** A short joy after a finished task; a second one starts it anew. */
function createCheer(set: (edits: { burst?: boolean; cheer?: boolean }) => void) {
  let timers: ReturnType<typeof setTimeout>[] = [];
  let frame = 0;
  return () => {
    cancelAnimationFrame(frame);
    // Without this the first cheer's timers would cut the second one short: with starts at 0 and
    // 1000 ms, the burst would end at 1100 instead of 2100.
    timers.forEach(clearTimeout);
    // Off now and on in the next frame: set to true while still true, the state would count as
    // unchanged and nothing would start again.
    set({ burst: false, cheer: false });
    frame = requestAnimationFrame(() => {
      set({ burst: true, cheer: true });
      timers = [setTimeout(() => set({ burst: false }), 1100), setTimeout(() => set({ cheer: false }), 1500)];
    });
  };
}
