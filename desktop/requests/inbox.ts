/** The person decides what was captured for them, and whether a promise that the radar heard was one. */
import { tr } from '../../panel/i18n.ts';
import type { InboxDecision, InboxToken, ReviewCorrections } from '../bridge/records/day.ts';
import type { Commitment, ReviewDecision, ReviewItem, ReviewOutcome } from '../bridge/records/promises.ts';
import { besidesTheDay } from '../day/deadline.ts';
import { projectIdOf, taskIdOf, textOf } from '../day/state.ts';
import type { TaskStore } from '../day/task-store.ts';
import { changeTogether } from '../files/kept-state.ts';
import { ENDED } from '../promises/reviews.ts';
import { type Answers, countInboxDecision } from './answers.ts';
import type { Context, RequestHandlers } from './context.ts';

const AS_REVIEW: Record<InboxDecision, ReviewDecision> = { today: 'accept', park: 'accept', drop: 'reject', done: 'done' };
const AS_DECISION: Record<ReviewDecision, Move> = { accept: 'today', reject: 'drop', done: 'done' };
type Move = Exclude<InboxDecision, 'park'>;

export function inboxRequests(c: Context, { saved, refused, failed }: Answers) {
  const { day, ledger, app } = c;

  /** The person's word on a promise, or on a change of it, and what follows for its task: both are saved, or neither. */
  function judge<T>(
    id: string,
    decision: ReviewDecision,
    corrections: ReviewCorrections,
    follow: (outcome: ReviewOutcome, words: ReviewCorrections, before?: Commitment) => T | null | false,
  ) {
    const before = ledger.snapshot().commitments.find((one) => one.id === id);
    const judged = changeTogether(
      ledger,
      () => ledger.resolveReview(id, decision, corrections),
      day,
      (outcome) => follow(outcome, newWords(outcome, corrections, before), before),
    );
    if (judged.changed?.kind === 'creation') c.radar.countVerdict(before, judged.changed.accepted, corrections);
    return judged;
  }

  return {
    'inbox-decide'(id, decision, corrections = {}) {
      if (!day.getInbox().some((item) => item.id === id)) return refused(tr('isso já não está mais na entrada'));
      const promise = ledger.snapshot().commitments.find((one) => one.taskId === id && one.reviewStatus === 'pending');
      const token = promise
        ? judge(promise.id, AS_REVIEW[decision], corrections, ({ undo }, words) => {
            const moved = day.decideInbox(id, decision, words);
            return moved && { ...moved, review: undo };
          }).followed
        : day.decideInbox(id, decision, corrections);
      if (!token) return refused(tr('não consegui salvar a decisão'));
      countInboxDecision(c, token, 'entrada');
      return saved({ token });
    },
    'inbox-undo'(token) {
      const review = token && 'review' in token ? token.review : undefined;
      const { changed } = changeTogether(
        day,
        () => day.undoInbox(token),
        ledger,
        () => !review || ledger.undoReview(review),
      );
      return { ...saved(), ok: Boolean(changed) };
    },
    'inbox-autoparked-seen'() {
      app.inboxAutoParked = 0;
    },
    'commitment-review'(id, decision, corrections = {}) {
      const review = ledger.reviews().find((one) => one.id === id);
      const { changed, followed, refusedBy } = judge(id, decision, corrections, (outcome, words, before) => {
        const place = day.getPlace(outcome.taskId);
        const ends = outcome.kind === 'transition' && outcome.accepted && ENDED.includes(outcome.toStatus);
        const move = outcome.kind === 'creation' ? AS_DECISION[decision] : ends && 'done';
        const moved = move
          ? moveTask(day, outcome.taskId, move, words, before?.person)
          : !outcome.accepted || putOff(day, outcome.taskId, review);
        return moved && { place, moved };
      });
      if (!changed) return refusedBy === day ? refused(tr('não consegui salvar a decisão')) : failed(tr('revisão não encontrada'));
      const { undo, ...result } = changed;
      const { place, moved } = followed!;
      if (typeof moved === 'object') countInboxDecision(c, moved, 'radar');
      app.push('data-changed');
      return saved({ result, token: { kind: 'verdict' as const, place, review: undo } });
    },
  } satisfies Partial<RequestHandlers>;
}

/** A text that the person left as it was captured doesn't replace what the task says by now, or says at greater length. */
function newWords(outcome: ReviewOutcome, { text }: ReviewCorrections, before?: Commitment): ReviewCorrections {
  if (outcome.kind !== 'creation') return {};
  const { text: kept, person } = outcome.corrections; // the ledger keeps a long text's beginning
  return { text: kept === before?.text ? '' : textOf(text), person };
}

/** The task of a decided promise follows the decision, wherever it waits or stands; false when that couldn't be saved. */
function moveTask(day: TaskStore, id: string, move: Move, words: ReviewCorrections, knownPerson = ''): InboxToken | boolean {
  const place = day.getPlace(id);
  if (!place) return true; // the person had removed it before
  if (place.list === 'inbox') return day.decideInbox(id, move, words) ?? false;
  if (!correctTask(day, id, words, knownPerson)) return false;
  if (move === 'today') return true;
  if (place.list === 'parked') {
    const { id: parkedId } = place.record;
    return (move === 'drop' ? day.removeParked(parkedId) : day.completeParked(parkedId)) !== null;
  }
  if (!takeFromChoosing(day, id)) return false;
  return move === 'drop' ? day.removeTask(id) !== null : day.setDone(id, true);
}

function correctTask({ kept }: TaskStore, id: string, { text, person }: ReviewCorrections, knownPerson: string): boolean {
  return kept.change(({ tasks, choosing, parked }) => {
    const record = [...tasks, ...choosing].find((task) => task.id === id) ?? parked.find((item) => item.originalTaskId === id);
    if (record && text) record.text = text;
    // a project that the person chose stays, unless they name somebody else
    const isNews = person !== knownPerson || record?.project === 'Geral';
    if (record && person && isNews) Object.assign(record, { project: person, projectId: projectIdOf(person) });
    return true;
  }, false);
}

/** The task of a promise gets the deadline that a later message gave it. */
function putOff({ kept }: TaskStore, id: string, review?: ReviewItem): boolean {
  if (review?.kind !== 'transition' || !review.dueText) return true;
  const { due = '', dueText } = review;
  return kept.change(({ tasks, choosing, inbox, parked }) => {
    const record = [...tasks, ...choosing, ...inbox, ...parked].find((one) => taskIdOf(one) === id);
    if (record) Object.assign(record, { due, deadlineText: besidesTheDay(dueText, due) }, 'before' in record && { before: '' });
    return true;
  }, false);
}

/** There is nothing left to choose about a task that was decided. */
function takeFromChoosing({ kept }: TaskStore, id: string): boolean {
  return kept.change((state) => {
    state.tasks.push(...state.choosing.filter((task) => task.id === id));
    state.choosing = state.choosing.filter((task) => task.id !== id);
    return true;
  }, false);
}
