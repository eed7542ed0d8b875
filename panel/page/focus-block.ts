/** One task, one block of time. It goes by the wall clock, so that neither sleep nor a frozen page can stretch it. */
import type { Task } from '../../desktop/bridge/records/day.ts';
import { countUse } from './day-texts.ts';
import { createState } from './state.ts';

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
    const ran = state.get().block?.running ?? false;
    const runs = block?.running ?? false;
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
export type FocusBlockControls = ReturnType<typeof createFocusBlock>;
