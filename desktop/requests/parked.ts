/** What the person does with the tasks kept for later. */
import { tr } from '../../panel/i18n.ts';
import type { ParkedItem, RemovalToken } from '../bridge/records/day.ts';
import { TODAY_CAP } from '../day/state.ts';
import { changeTogether } from '../files/kept-state.ts';
import { type Answers, noteTodayFull } from './answers.ts';
import type { Context, RequestHandlers } from './context.ts';

/**
 * Turns each change to the kept items into a `saved`, `refused` or `failed` answer. Promoting,
 * removing and restoring concern the day alone; completing and undoing a promotion also mark the
 * task in the ledger, through `changeTogether`. The tokens handed out here are what the undo
 * requests take back.
 */
export function parkedRequests(c: Context, { saved, refused, failed }: Answers) {
  const { day, ledger, count } = c;
  const notFound = () => failed(tr('item guardado não encontrado'));
  return {
    'parked-promote'(id) {
      const token = day.promoteParked(id);
      if (!token) return notFound();
      // A capped token means that today already holds `TODAY_CAP` tasks. The answer is then a
      // refusal with `capped: true`, which tells it apart from other refusals.
      if (!token.capped) return saved({ token });
      noteTodayFull(c, 'guardadas');
      return { ...refused(tr('Hoje já tem {n}. Conclua ou guarde uma antes.', { n: TODAY_CAP })), capped: true };
    },
    'parked-complete'(id) {
      const { changed: token, refusedBy } = changeTogether(
        day,
        () => day.completeParked(id),
        ledger,
        ({ taskId }) => ledger.markTaskDone(taskId, true, 'user'),
      );
      // `refusedBy` tells which side said no: the day didn't find the item, or the ledger couldn't
      // mark it.
      if (!token) return refusedBy === day ? notFound() : refused(tr('não consegui atualizar o histórico da tarefa'));
      count('tasks_completed');
      return saved({ token });
    },
    'promotion-undo'(token) {
      // Only an uncapped promotion of a task that was done has something to reopen in the ledger;
      // for the others the ledger's step agrees without a change.
      const reopen = token?.kind === 'promote' && !token.capped && token.done ? token.taskId : '';
      const { changed } = changeTogether(
        day,
        () => day.undoPromotion(token),
        ledger,
        () => !reopen || ledger.markTaskDone(reopen, false, 'user'),
      );
      return { ...saved(), ok: Boolean(changed) };
    },
    'remove-parked'(id) {
      const token = day.removeParked(id);
      return token ? saved({ token }) : notFound();
    },
    'restore-parked'(token: RemovalToken | ParkedItem) {
      // Takes a removal token, which knows the item's old place, or a bare item, which goes back
      // without an index.
      const { item, index } = token && 'item' in token ? token : { item: token, index: undefined };
      return day.restoreParked(item, index) ? saved() : refused(tr('não consegui restaurar o item'));
    },
  } satisfies Partial<RequestHandlers>;
}
