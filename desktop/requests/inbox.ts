/** The person decides what was captured for them, and whether a promise that the radar heard was one. */
import { tr } from '../../panel/i18n.ts';
import type { InboxDecision, InboxToken, ReviewCorrections } from '../bridge/records/day.ts';
import type { Commitment, CommitmentStatus, ReviewDecision } from '../bridge/records/promises.ts';
import { projectIdOf } from '../day/state.ts';
import type { TaskStore } from '../day/task-store.ts';
import { changeTogether } from '../files/kept-state.ts';
import { type Answers, countInboxDecision } from './answers.ts';
import type { Context, RequestHandlers } from './context.ts';
import { createTakeBack } from './take-back.ts';

const AS_REVIEW: Record<InboxDecision, ReviewDecision> = { today: 'accept', park: 'accept', drop: 'reject', done: 'done' };
const AS_DECISION: Record<ReviewDecision, Move> = { accept: 'today', reject: 'drop', done: 'done' };
type Move = Exclude<InboxDecision, 'park'>;
/** States in which nothing is left to do. */
const ENDED: CommitmentStatus[] = ['delivered', 'confirmed', 'completed', 'cancelled'];

export function inboxRequests(c: Context, { saved, refused, failed }: Answers) {
  const { day, ledger, app } = c;
  const takeBack = createTakeBack(c);
  return {
    'inbox-decide'(id, decision, corrections = {}) {
      if (!day.getInbox().some((item) => item.id === id)) return refused(tr('isso já não está mais na entrada'));
      const promise = ledger.snapshot().commitments.find((one) => one.taskId === id && one.reviewStatus === 'pending');
      const token = promise
        ? changeTogether(
            ledger,
            () => ledger.resolveReview(promise.id, AS_REVIEW[decision], corrections),
            day,
            (outcome) => outcome.kind === 'creation' && day.decideInbox(id, decision, newWords(outcome.corrections, promise)),
          ).followed
        : day.decideInbox(id, decision, corrections);
      if (!token) return refused(tr('não consegui salvar a decisão'));
      if (promise) c.radar.countVerdict(promise, decision !== 'drop', corrections);
      countInboxDecision(c, token, 'entrada');
      return saved({ token });
    },
    'inbox-undo'(token) {
      const ok = token?.kind === 'verdict' ? takeBack.undo(token) : day.undoInbox(token);
      return { ...saved(), ok };
    },
    'inbox-autoparked-seen'() {
      app.inboxAutoParked = 0;
    },
    'commitment-review'(id, decision, corrections = {}) {
      const picture = takeBack.picture();
      const before = ledger.snapshot().commitments.find((one) => one.id === id);
      const {
        changed: result,
        followed,
        refusedBy,
      } = changeTogether(
        ledger,
        () => ledger.resolveReview(id, decision, corrections),
        day,
        (outcome) => {
          if (outcome.kind === 'creation') {
            return moveTask(day, outcome.taskId, AS_DECISION[decision], newWords(outcome.corrections, before), before?.person);
          }
          return !outcome.accepted || !ENDED.includes(outcome.toStatus) || moveTask(day, outcome.taskId, 'done');
        },
      );
      if (!result) return refusedBy === day ? refused(tr('não consegui salvar a decisão')) : failed(tr('revisão não encontrada'));
      if (result.kind === 'creation') c.radar.countVerdict(before, result.accepted, corrections);
      if (typeof followed === 'object') countInboxDecision(c, followed, 'radar');
      app.push('data-changed');
      const answer = saved({ result });
      return { ...answer, token: takeBack.remember(picture) };
    },
  } satisfies Partial<RequestHandlers>;
}

/** A text that the person left as it was captured doesn't replace what the task says by now, or says at greater length. */
function newWords({ text, person }: ReviewCorrections, before?: Commitment): ReviewCorrections {
  return { text: text === before?.text ? '' : text, person };
}

/** The task of a decided promise follows the decision, wherever it waits or stands; false when that couldn't be saved. */
function moveTask(day: TaskStore, id: string, move: Move, words: ReviewCorrections = {}, knownPerson = ''): InboxToken | boolean {
  if (day.getInbox().some((item) => item.id === id)) return day.decideInbox(id, move, words) ?? false;
  if (!correctTask(day, id, words, knownPerson)) return false;
  if (move === 'today') return true;

  const parked = day.getParked().find((item) => item.originalTaskId === id);
  if (parked) return (move === 'drop' ? day.removeParked(parked.id) : day.completeParked(parked.id)) !== null;
  if (!takeFromChoosing(day, id)) return false;
  if (!day.getTasks().some((task) => task.id === id)) return true; // the person had removed it before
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

/** There is nothing left to choose about a task that was decided. */
function takeFromChoosing({ kept }: TaskStore, id: string): boolean {
  return kept.change((state) => {
    state.tasks.push(...state.choosing.filter((task) => task.id === id));
    state.choosing = state.choosing.filter((task) => task.id !== id);
    return true;
  }, false);
}
