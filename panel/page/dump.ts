/** Words on their way into the day. It lives with the page, so that leaving Despejar can't stop them half-way. */
import type { PageData } from '../../desktop/bridge/records/page.ts';
import { type PageBrain, tr } from './globals.ts';
import { type Place, sees } from './routes.ts';
import { createState, type State } from './state.ts';

interface DumpState {
  phase: 'idle' | 'sorting' | 'done';
  failed: boolean;
  degraded: boolean; // the lines were kept as they are
  count: number; // tasks that went into today
  shown: boolean; // the page has the day as it was saved
}
const NOTHING: DumpState = { phase: 'idle', failed: false, degraded: false, count: 0, shown: true };
const ASK_AGAIN = [1, 2, 4, 8, 15, 30, 60]; // seconds

interface Needs {
  brain: PageBrain;
  place: State<Place>;
  refresh(): Promise<PageData | null>;
  say(message: string): void;
}
export type Dump = ReturnType<typeof createDump>;

export function createDump({ brain, place, refresh, say }: Needs) {
  const state = createState(NOTHING);

  /** The day is saved; only its picture on the page is late. */
  async function showDay(): Promise<void> {
    for (const seconds of ASK_AGAIN) {
      await new Promise((done) => setTimeout(done, seconds * 1000));
      if (await refresh()) return state.set({ shown: true });
    }
  }

  /** Answers null when nothing was saved. Once something was, the same words must never be sent again. */
  async function pour(text: string) {
    const outcome = await brain.capture?.(text).catch(() => null);
    return outcome?.ok ? outcome : null;
  }

  return {
    get: state.get,
    subscribe: state.subscribe,
    /** For words that aren't in the box: answers whether they are in the day. */
    async add(text: string): Promise<boolean> {
      const saved = await pour(text);
      if (saved && !(await refresh())) showDay();
      return saved !== null;
    },
    async organise() {
      const text = place.get().draft;
      if (!text.trim() || state.get().phase === 'sorting') return;
      state.set({ ...NOTHING, phase: 'sorting' });
      const saved = await pour(text);
      if (!saved) {
        state.set({ phase: 'idle', failed: true });
        if (!sees(place, 'capture')) say(tr('Não consegui organizar agora. Seu texto está no Despejar.'));
        return;
      }
      place.set({ draft: without(place.get().draft, text.trimEnd()) });
      const shown = Boolean(await refresh());
      if (!shown) showDay();
      const here = sees(place, 'capture');
      state.set({ phase: here ? 'done' : 'idle', degraded: Boolean(saved.degraded), count: saved.count, shown });
      if (!here) say(tr('Fora da cabeça.'));
    },
    /** Despejar was left: it opens on an empty box, or on what is still being organised. */
    leave() {
      if (state.get().phase !== 'sorting') state.set(NOTHING);
    },
  };
}

/** Words that came while the others were being organised stay. */
const without = (draft: string, poured: string) => (draft.startsWith(poured) ? draft.slice(poured.length).trimStart() : draft);
