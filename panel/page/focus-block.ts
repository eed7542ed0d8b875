/** One task, one block of time. It goes by the wall clock, so that neither sleep nor a frozen page can stretch it. */
import type { Task } from '../../desktop/bridge/records/day.ts';
import { countUse } from './day-texts.ts';
import { createState } from './state.ts';
import { keepOnce, takeKept } from './storage.ts';

const FORGOTTEN_MS = 4 * 3_600_000; // whoever comes back later is at something else

export interface FocusBlock {
  id: string;
  text: string;
  total: number; // seconds
  left: number;
  running: boolean;
  finished: boolean;
  completed: boolean; // the task itself was marked done
}

export function createFocusBlock(markDone: (id: string) => Promise<boolean>) {
  const state = createState<{ block: FocusBlock | null }>({ block: null });
  let counted = 0; // the instant up to which the time was taken off
  let ticking: ReturnType<typeof setInterval> | undefined;

  const set = (edits: Partial<FocusBlock>) => {
    const { block } = state.get();
    if (block) put({ ...block, ...edits });
  };
  const put = (block: FocusBlock | null) => {
    const before = state.get().block;
    const ran = before?.running ?? false;
    const runs = block?.running ?? false;
    if (runs !== ran || !block !== !before) keepOnce('focus', block && { block, at: Date.now() });
    if (runs && !ran) {
      counted = Date.now();
      ticking = setInterval(count, 1000);
    }
    if (!runs) clearInterval(ticking);
    state.set({ block });
  };
  const count = () => {
    const { block } = state.get();
    if (!block?.running) return;
    const seconds = Math.floor((Date.now() - counted) / 1000);
    if (seconds < 1) return;
    counted += seconds * 1000;
    if (seconds >= block.left) set({ left: 0, running: false, finished: true });
    else set({ left: block.left - seconds });
  };
  const kept = takeKept<Kept | null>('focus');
  if (kept && !kept.block.completed && Date.now() - kept.at < FORGOTTEN_MS) put(goneOn(kept));

  return {
    get: state.get,
    subscribe: state.subscribe,
    /** Catches up with the wall clock, after a sleep for instance. */
    count,
    start(task: Pick<Task, 'id' | 'text' | 'timebox'>) {
      const total = (Number(task.timebox) || 25) * 60;
      put(null);
      put({ id: task.id, text: task.text, total, left: total, running: true, finished: false, completed: false });
      countUse('sprint_started');
    },
    toggle() {
      count();
      const { block } = state.get();
      if (block && !block.finished) set({ running: !block.running });
    },
    again() {
      const { block } = state.get();
      if (block) set({ left: block.total, running: true, finished: false, completed: false });
    },
    stop: () => put(null),
    /** Says that the task is done only once that is saved. */
    async complete() {
      const { block } = state.get();
      if (!block || block.completed || !(await markDone(block.id))) return;
      countUse('sprint_finished');
      if (state.get().block?.id !== block.id) return;
      set({ running: false, finished: true, completed: true });
      setTimeout(() => state.get().block?.completed && put(null), 1700);
    },
  };
}

/** Android ends an app that is out of sight, and a new language loads the page again: the time went on meanwhile. */
interface Kept {
  block: FocusBlock;
  at: number;
}
function goneOn({ block, at }: Kept): FocusBlock {
  if (!block.running) return block;
  const left = Math.max(0, block.left - Math.floor((Date.now() - at) / 1000));
  return { ...block, left, running: left > 0, finished: left === 0 };
}
export type FocusBlockControls = ReturnType<typeof createFocusBlock>;
