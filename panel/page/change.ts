/** The one road of a change: ask the main process, adopt the record it answers with, say what failed. */
import type { PageData } from '../../desktop/bridge/records/page.ts';
import type { Store } from './store.ts';
import type { Toast } from './toast.ts';

interface Answer {
  ok: boolean;
  error?: string;
  data?: PageData;
}
type Good<A> = Extract<A, { ok: true }> extends never ? A : Extract<A, { ok: true }>;

/** `saved` runs once the change is safe and before its record is adopted. */
export type Change = <A extends Answer>(request: Promise<A> | undefined, failure: string, saved?: () => void) => Promise<Good<A> | null>;

/** Answers null when nothing changed: the bridge lacks the operation, or the toast has said why. */
export const createChange =
  (store: Store, toast: Toast): Change =>
  async (request, failure, saved) => {
    if (!request) return null;
    const answer = await request.catch(() => null);
    if (answer?.ok) saved?.();
    store.adopt(answer?.data);
    if (answer?.ok) return answer as Good<typeof answer>;
    toast.offerNotice(answer?.error || failure);
    return null;
  };
