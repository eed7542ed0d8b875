/** Yesterday's leftovers, one decision at a time. The cursor belongs to the list that it counted. */
import type { Task, UndoToken } from '../../desktop/bridge/records/day.ts';
import { localDayKey } from './day-texts.ts';
import { type PageBrain, tr } from './globals.ts';
import { createState } from './state.ts';
import { keepOnce, takeKept } from './storage.ts';
import type { Toast } from './toast.ts';

export type ReviewChoice = 'hoje' | 'guardar' | 'feito' | 'remover';
interface Cursor {
  key: string;
  index: number;
  deferred: boolean;
  day: string;
}
const START = { key: '', index: 0, deferred: false };

const keyOf = (tasks: Task[]) => tasks.map((t) => t.id).join('|');
export const reviewIndex = (cursor: Pick<Cursor, 'key' | 'index'>, carried: Task[]) => (cursor.key === keyOf(carried) ? cursor.index : 0);
export const reviewWaits = (cursor: Cursor, carried: Task[]) => !cursor.deferred && reviewIndex(cursor, carried) < carried.length;

interface Needs {
  brain: PageBrain;
  toast: Toast;
  carried: () => Task[];
  cap: () => number;
  refresh: () => Promise<unknown>;
  toHoje: () => void;
}

export function createMorningReview({ brain, toast, carried, cap, refresh, toHoje }: Needs) {
  const state = createState<Cursor>({ ...START, day: localDayKey() });
  state.subscribe(() => keepOnce('reviewLater', state.get().deferred && state.get().day)); // a reload doesn't ask again
  if (takeKept('reviewLater') === state.get().day) state.set({ deferred: true });
  let busy = false;
  const unsaved = () => {
    toast.offerNotice(tr('não consegui salvar a alteração'));
    return refresh();
  };

  const requests = { hoje: brain.triageKeep, guardar: brain.triagePark, feito: brain.triageDone, remover: brain.triageDrop };

  async function decide(choice: ReviewChoice) {
    const tasks = carried();
    const key = keyOf(tasks);
    const index = reviewIndex(state.get(), tasks);
    const task = tasks[index];
    const request = requests[choice];
    if (!task || !request) return;
    const answer = await Promise.resolve(request(task.id)).catch(() => null);
    if (!answer) return unsaved();

    state.set({ key, index: index + 1 });
    if (index + 1 >= tasks.length || state.get().deferred) await refresh();
    if (answer === true) return; // it stays today: nothing to take back
    const undo = () => takeBack(answer, key, index);
    if (choice === 'hoje') toast.offerUndo(tr('Hoje já tem {a}. Guardei esta.', { a: cap() }), undo);
    if (choice === 'guardar') toast.offerUndo(tr('Item movido para Guardadas.'), undo);
    if (choice === 'feito') toast.offerUndo(tr('feita'), undo, { small: true });
    if (choice === 'remover') toast.offerUndo(tr('Item removido.'), undo);
  }

  async function takeBack(token: UndoToken, key: string, index: number) {
    const done = await Promise.resolve(brain.triageUndo?.(token)).catch(() => false);
    if (!done) return unsaved();
    state.set({ key, index, deferred: false });
    toHoje(); // where it is asked again
    return refresh();
  }

  /** While it goes on the list stays as it was, so that its count holds; whoever leaves half-way meets the day as it is. */
  const leave = () => reviewIndex(state.get(), carried()) > 0 && refresh();

  return {
    get: state.get,
    subscribe: state.subscribe,
    leave,
    async decide(choice: ReviewChoice) {
      if (busy) return; // a double click decides one task once
      busy = true;
      await decide(choice).finally(() => {
        busy = false;
      });
    },
    later() {
      state.set({ deferred: true });
      leave();
    },
    resume: () => state.set({ deferred: false }),
    /** A new day brings the review back from its first task. */
    newDay(day: string) {
      if (day !== state.get().day) state.set({ ...START, day });
    },
  };
}
