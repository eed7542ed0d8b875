/** How commitments follow their tasks. */
import type { Task, UndoToken } from '../bridge/records/day.ts';
import type { Commitment, CommitmentStatus, LedgerToken, ReviewStatus } from '../bridge/records/promises.ts';
import { learn } from './learner.ts';
import { addEvent, type Book, type CommitmentLedger, change, isOpen } from './records.ts';

/** An item of the guardadas, the inbox or the choosing list. */
export type WaitingItem = { id: string; originalTaskId?: string };

const STATUSES: CommitmentStatus[] = [
  'promised',
  'in_progress',
  'waiting_on_me',
  'waiting_on_them',
  'delivered',
  'confirmed',
  'completed',
  'cancelled',
  'dismissed',
];
const REVIEWS: ReviewStatus[] = ['pending', 'accepted', 'rejected', 'skipped'];

/**
 * A commitment goes with its task, and comes back with it: an undo, or a task file that was lost and found again.
 * Answers whether anything changed; runs at every data record.
 */
export function reconcileTasks(book: Book, tasks: Pick<Task, 'id'>[], waiting: WaitingItem[]): boolean {
  const present = new Set([...tasks, ...waiting].map(({ id }) => id));
  for (const { originalTaskId } of waiting) if (originalTaskId) present.add(originalTaskId);
  return change(
    book,
    (ledger) => {
      let changed = false;
      for (const commitment of ledger.commitments) {
        if (!commitment.taskId) continue;
        if (!present.has(commitment.taskId)) {
          if (!isOpen(commitment)) continue;
          dismiss(book, ledger, commitment, 'system', 'A tarefa vinculada não existe mais no Dia nem em Guardadas.');
          changed = true;
        } else if (commitment.status === 'dismissed') changed = comeBack(book, ledger, commitment) || changed;
      }
      return changed;
    },
    false,
  );
}

/** For a task that the person dropped: nothing is learned from it. */
export function dismissTaskWithoutLearning(book: Book, taskId: string, actor = 'user'): LedgerToken | null {
  const linked = book.kept.state.commitments.find((c) => c.taskId === taskId && isOpen(c));
  if (!taskId || !linked) return { kind: 'none' };
  const { id: commitmentId, status, reviewStatus, updatedAt } = linked;
  return change(
    book,
    (ledger) => {
      dismiss(book, ledger, linked, actor, 'A tarefa foi removida sem ser usada como feedback de calibração.');
      return { kind: 'commitment-dismiss', commitmentId, status, reviewStatus, updatedAt };
    },
    null,
  );
}

/** True also when there is nothing to restore. */
export function restoreTaskDismissal(book: Book, token: LedgerToken | UndoToken | null | undefined, actor = 'user'): boolean {
  if (token?.kind !== 'commitment-dismiss' || !token.commitmentId) return true;
  return change(
    book,
    (ledger) => {
      const commitment = ledger.commitments.find((c) => c.id === token.commitmentId);
      if (!commitment) return false;
      const from = commitment.status;
      commitment.status = STATUSES.find((s) => s === token.status) ?? 'promised';
      commitment.reviewStatus = REVIEWS.find((r) => r === token.reviewStatus) ?? 'pending';
      commitment.updatedAt = Number(token.updatedAt) || book.clock();
      const explanation = 'O usuário desfez a remoção da tarefa.';
      addEvent(book, ledger, { type: 'TASK_RESTORED', of: commitment, from, actor, explanation });
      return true;
    },
    false,
  );
}

/** True also when the task has no commitment. */
export function markTaskDone(book: Book, taskId: string, done: boolean, actor = 'user'): boolean {
  const linked = book.kept.state.commitments.find((c) => c.taskId === taskId);
  if (!taskId || !linked) return true;
  return change(
    book,
    (ledger) => {
      const from = linked.status;
      linked.status = done ? 'completed' : statusBefore(ledger, linked);
      linked.updatedAt = book.clock();
      if (actor === 'user')
        learn(ledger.learner, { label: 'completion', text: linked.text, accepted: done, person: linked.person }, book.clock());
      const explanation = done ? 'A tarefa vinculada foi marcada como feita.' : 'A tarefa vinculada foi reaberta.';
      addEvent(book, ledger, { type: done ? 'COMPLETED' : 'REOPENED', of: linked, from, actor, explanation });
      return true;
    },
    false,
  );
}

/** Reopened right after it was done, a promise that was in progress is so again. */
function statusBefore({ events }: CommitmentLedger, { id }: Commitment): CommitmentStatus {
  const last = events.findLast((event) => event.commitmentId === id);
  const before = last?.type === 'COMPLETED' && STATUSES.find((status) => status === last.fromStatus);
  return before && before !== 'completed' ? before : 'promised';
}

/** The commitment of one task belongs to another from now on: the last step of a task that was split. */
export function followTask(book: Book, from: string, to: string): Commitment | null {
  return change(
    book,
    (ledger) => {
      const linked = ledger.commitments.find((c) => c.taskId === from);
      if (!from || !to || !linked || ledger.commitments.some((c) => c.taskId === to)) return null;
      linked.taskId = to;
      linked.updatedAt = book.clock();
      return { ...linked };
    },
    null,
  );
}

/** Of what was promised only states and times stay. What the person taught isn't touched. */
export function forgetWords(book: Book): boolean {
  return change(
    book,
    (ledger) => {
      for (const commitment of ledger.commitments) {
        if (isOpen(commitment)) dismiss(book, ledger, commitment, 'user', '');
        Object.assign(commitment, {
          taskId: '',
          text: '',
          action: '',
          object: '',
          person: '',
          company: '',
          source: '',
          dueText: '',
          evidence: '',
        });
        delete commitment.modelText;
      }
      for (const event of ledger.events) {
        Object.assign(event, { explanation: '', evidence: '' });
        if (event.type === 'TRANSITION_PROPOSED')
          Object.assign(event, { person: '', dueText: '', resolvedAt: event.resolvedAt ?? book.clock() });
      }
      return true;
    },
    false,
  );
}

function dismiss(book: Book, ledger: CommitmentLedger, commitment: Commitment, actor: string, explanation: string) {
  const from = commitment.status;
  commitment.status = 'dismissed';
  if (commitment.reviewStatus === 'pending') commitment.reviewStatus = 'skipped';
  commitment.updatedAt = book.clock();
  addEvent(book, ledger, { type: 'TASK_REMOVED', of: commitment, from, actor, explanation });
}

/** Only what the ledger dismissed by itself comes back by itself. */
function comeBack(book: Book, ledger: CommitmentLedger, commitment: Commitment): boolean {
  const last = ledger.events.findLast((event) => event.commitmentId === commitment.id);
  if (last?.type !== 'TASK_REMOVED' || last.actor !== 'system') return false;
  commitment.status = STATUSES.find((s) => s === last.fromStatus) ?? 'promised';
  if (commitment.reviewStatus === 'skipped') commitment.reviewStatus = 'pending';
  commitment.updatedAt = book.clock();
  const explanation = 'A tarefa vinculada voltou ao Dia ou às Guardadas.';
  addEvent(book, ledger, { type: 'TASK_RESTORED', of: commitment, from: 'dismissed', explanation });
  return true;
}
