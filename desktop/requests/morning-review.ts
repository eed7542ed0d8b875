/** Each task left over from an earlier day: keep it, park it, drop it, or it was done. Bare answers. */
import type { UndoToken } from '../bridge/records/day.ts';
import { changeTogether } from '../files/kept-state.ts';
import { noteTodayFull } from './answers.ts';
import type { Context, RequestHandlers } from './context.ts';

/**
 * Answers the morning's questions with what `day` itself returns, not with the `saved` and
 * `refused` answers of the other lists. Keeping and parking touch the day alone. Dropping,
 * finishing and undoing also concern a promise in the ledger, so they go through `changeTogether`,
 * where an empty `changed` means nothing was done and nothing is counted.
 */
export function morningReviewRequests(c: Context) {
  const { day, ledger, count } = c;
  return {
    'triage-keep'(id) {
      // Three outcomes: `true` is kept and counted, another truthy value means today is full and
      // is only noted, and a falsy one does neither. The page gets the value as it came.
      const kept = day.triageKeep(id);
      if (kept === true) count('triage_kept');
      else if (kept) noteTodayFull(c, 'revisao da manha');
      return kept;
    },
    'triage-park'(id) {
      const token = day.triagePark(id);
      if (token) count('triage_parked');
      return token;
    },
    'triage-drop'(id) {
      const { changed: token, followed: commitmentToken } = changeTogether(
        day,
        () => day.triageDrop(id),
        ledger,
        () => ledger.dismissTaskWithoutLearning(id, 'user'),
      );
      if (!token) return null;
      count('triage_dropped');
      // The ledger's token rides inside the day's, because `restorePromise` needs it to undo a
      // drop.
      return { ...token, commitmentToken };
    },
    'triage-done'(id) {
      const { changed: token } = changeTogether(
        day,
        () => day.triageDone(id),
        ledger,
        () => ledger.markTaskDone(id, true, 'user'),
      );
      if (!token) return null;
      count('triage_done');
      count('tasks_completed');
      return token;
    },
    'triage-undo': (token) =>
      changeTogether(
        day,
        () => day.undoTriage(token),
        ledger,
        () => restorePromise(c, token),
      ).changed !== null,
  } satisfies Partial<RequestHandlers>;
}

/**
 * The ledger's half of an undo, chosen by the token's kind. For a split, the promise moves back
 * from the last step to the whole task.
 */
function restorePromise({ ledger }: Context, token: UndoToken): boolean {
  if (token.kind === 'done') return ledger.markTaskDone(token.task.id, false, 'user');
  if (token.kind === 'split') {
    ledger.followTask(token.steps.at(-1)!.id, token.task.id);
    return true;
  }
  return ledger.restoreTaskDismissal(token.kind === 'drop' ? token.commitmentToken : undefined, 'user');
}
