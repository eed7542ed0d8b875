/** What waits for the person's word: new promises, and changes of state that a later message suggests. */
import type { ReviewCorrections } from '../bridge/records/day.ts';
import type {
  Commitment,
  CommitmentEvent,
  CommitmentStatus,
  ReviewDecision,
  ReviewItem,
  ReviewOutcome,
  ReviewToken,
} from '../bridge/records/promises.ts';
import { learn, unlearn } from './learner.ts';
import { findBestMatch } from './matching.ts';
import { cleanPerson } from './persons.ts';
import { addEvent, type Book, type CommitmentLedger, change, isOpen } from './records.ts';
import { clean } from './text.ts';

/** What the radar read in a sent message. */
export interface TransitionInput {
  eventType?: string;
  message?: string;
  action?: string;
  object?: string;
  person?: string;
  /**
   * Wins over the words with a score of 1 if it names an open commitment; any other id is ignored
   * and the words decide.
   */
  relatedCommitmentId?: string;
  ownership?: string;
  /**
   * Missing, 0 or not a number, it is worked out from the score of the match.
   */
  confidence?: number;
  explanation?: string;
  dueText?: string;
  due?: string;
}

/** States in which nothing is left to do. */
export const ENDED: CommitmentStatus[] = ['delivered', 'confirmed', 'completed', 'cancelled'];
/**
 * The score is the shared words divided by the longer of the two word lists: one shared word in
 * eight gives 0.125 and passes, one in nine gives 0.111 and doesn't. The same person adds 0.55,
 * enough without any shared word.
 */
const LEAST_SCORE = 0.12;
/**
 * From the kind of event to the status it suggests. A kind that isn't listed leads to no proposal.
 */
const PROPOSED = new Map<string, (commitment: Commitment, input: TransitionInput) => CommitmentStatus>([
  ['DELIVERY', () => 'delivered'],
  ['ACKNOWLEDGEMENT', () => 'confirmed'],
  ['CANCELLATION', () => 'cancelled'],
  ['DELEGATION', (_, { ownership }) => (ownership === 'them' ? 'waiting_on_them' : 'waiting_on_me')],
  ['DEADLINE_CHANGE', ({ status }) => status], // only the deadline's words change
  ['PROGRESS', () => 'in_progress'],
]);
/**
 * The keys are also the list of decisions that `resolveReview` allows for a new promise.
 */
const DECIDED = {
  accept: { type: 'CONFIRMED_BY_USER', explanation: 'O usuário confirmou que era um compromisso.' },
  done: { type: 'CONFIRMED_DONE_BY_USER', explanation: 'O usuário confirmou o compromisso e informou que já o concluiu.' },
  reject: { type: 'REJECTED_BY_USER', explanation: 'O usuário disse que não era um compromisso.' },
};

/** Newest first. */
export function reviews({ commitments, events }: CommitmentLedger): ReviewItem[] {
  // The first `CREATED` event of a commitment gives the reason. Imported promises have none, nor
  // do those whose event has gone beyond the cap, so a fixed sentence stands in below.
  const reasons = new Map<string, string>();
  for (const { type, commitmentId, explanation } of events) {
    if (type === 'CREATED' && !reasons.has(commitmentId)) reasons.set(commitmentId, explanation);
  }
  const byId = new Map(commitments.map((c) => [c.id, c]));
  const changes = events.filter(isUndecided).map((event): ReviewItem => {
    const { id, toStatus, eventType = '', dueText, due, confidence, explanation, evidence, at } = event;
    // A proposal can outlast its commitment when the cap removes the latter; it is then shown with
    // empty text and person.
    const { text = '', person = '' } = byId.get(event.commitmentId) ?? {};
    const status = toStatus as CommitmentStatus;
    const deadline = { ...(dueText && { dueText }), ...(due && { due }) };
    return { id, kind: 'transition', text, person, status, eventType, ...deadline, confidence, explanation, evidence, at };
  });
  // Only the review state counts, not the status: a promise whose task was marked done before
  // anyone reviewed it still waits here.
  const created = commitments
    .filter((c) => c.reviewStatus === 'pending')
    .map((c): ReviewItem => {
      const { id, text, source, status, confidence, evidence, createdAt: at } = c;
      const explanation = reasons.get(id) || 'Captura anterior ainda não auditada.';
      return { id, kind: 'creation', text, person: cleanPerson(c.person), source, status, confidence, explanation, evidence, at };
    });
  // At equal times changes come before new promises, as the sort keeps their order.
  return [...changes, ...created].sort((a, b) => b.at - a.at);
}

/** Changes no commitment: the person decides. Until then the same change is proposed once, with the latest deadline. */
export function proposeTransition(book: Book, input: TransitionInput): CommitmentEvent | null {
  const { commitments, events } = book.kept.state;
  const said = [input.message, input.action, input.object].join(' ');
  const match = findBestMatch(commitments.filter(isOpen), said, input.person, input.relatedCommitmentId);
  if (!match || match.score < LEAST_SCORE) return null;
  const { commitment, score } = match;
  const eventType = clean(input.eventType, 40).toUpperCase();
  const to = PROPOSED.get(eventType)?.(commitment, input);
  if (!to) return null;
  // The target status makes it the same change, whatever the kind of event was.
  const waiting = events.find((e) => isUndecided(e) && e.commitmentId === commitment.id && e.toStatus === to);
  const dueText = clean(input.dueText, 80);
  const { due = '' } = input;
  // The waiting proposal stands if the message has no words for a deadline or repeats the same
  // one. With "sexta" waiting, "segunda" goes on and replaces it.
  if (waiting && (!dueText || (waiting.dueText === dueText && (waiting.due ?? '') === due))) return { ...waiting };
  return change(
    book,
    (ledger) => {
      // The replacement gets a new id, so the old one no longer resolves to anything.
      ledger.events = ledger.events.filter((event) => event !== waiting);
      // Without a confidence of its own, a match of 0.3 gives 0.75, and a suggested commitment
      // with score 1 stops at 0.95. `to` must be passed, since `addEvent` would otherwise take the
      // commitment's present status.
      const proposal = addEvent(book, ledger, {
        type: 'TRANSITION_PROPOSED',
        of: commitment,
        from: commitment.status,
        to,
        confidence: Number(input.confidence) || Math.min(0.95, 0.45 + score),
        explanation: clean(input.explanation, 240) || `A nova mensagem parece mudar "${commitment.text}".`,
        evidence: input.message,
      });
      // `addEvent` knows only the fields common to all events. It returns the very object that it
      // put in the ledger, so what is set here is kept with it.
      proposal.eventType = eventType;
      proposal.person = clean(input.person || commitment.person, 100);
      proposal.dueText = dueText;
      if (due) proposal.due = due;
      return { ...proposal };
    },
    null,
  );
}

/** The id of a commitment decides its creation, that of a proposal the change that it proposes. */
export function resolveReview(book: Book, id: string, decision: ReviewDecision, corrections: ReviewCorrections = {}): ReviewOutcome | null {
  const { commitments, events } = book.kept.state;
  const created = commitments.find((c) => c.id === id);
  // `hasOwn` refuses inherited names such as `toString`, which a plain lookup would find.
  if (created) return Object.hasOwn(DECIDED, decision) ? decideCreation(book, created, decision, corrections) : null;
  // A proposal that was already decided isn't found, so a second answer to it gives null.
  const proposal = events.find((event) => event.id === id && isUndecided(event));
  const changed = commitments.find((c) => c.id === proposal?.commitmentId);
  return proposal && changed && (decision === 'accept' || decision === 'reject') ? decideChange(book, changed, proposal, decision) : null;
}

function decideCreation(book: Book, commitment: Commitment, decision: ReviewDecision, { text, person }: ReviewCorrections) {
  return change(
    book,
    (ledger): ReviewOutcome => {
      const [accepted, completed] = [decision !== 'reject', decision === 'done'];
      // Copied before anything changes: the undo and the learner both need the old values.
      const was = { ...commitment };
      if (accepted && typeof text === 'string' && text.trim()) commitment.text = commitment.action = clean(text, 300);
      // An empty name in the corrections clears the person, while an empty text above leaves the
      // text alone. A rejection ignores both corrections.
      commitment.person = cleanPerson(accepted && typeof person === 'string' ? person : commitment.person);
      commitment.reviewStatus = accepted ? 'accepted' : 'rejected';
      if (completed) commitment.status = 'completed';
      if (!accepted) commitment.status = 'dismissed';
      commitment.updatedAt = book.clock();
      // the words that the radar will meet again
      const learned = { label: 'creation', text: was.evidence || was.text, accepted, person: commitment.person } as const;
      // The same `learned` goes into the undo token, so that `unlearn` gets exactly what was
      // learned here.
      learn(ledger.learner, learned, book.clock());
      // Must follow the new status, which `addEvent` reads as the state after: `done` is recorded
      // as `promised` to `completed`.
      const event = addEvent(book, ledger, {
        ...DECIDED[decision],
        of: commitment,
        from: 'promised',
        actor: 'user',
        evidence: commitment.evidence,
      });
      return {
        kind: 'creation',
        accepted,
        completed,
        taskId: commitment.taskId,
        commitment: { ...commitment },
        corrections: { text: commitment.text, person: commitment.person },
        undo: undoOf(was, event, learned),
      };
    },
    null,
  );
}

function decideChange(book: Book, commitment: Commitment, proposal: CommitmentEvent, decision: 'accept' | 'reject') {
  return change(
    book,
    (ledger): ReviewOutcome => {
      const accepted = decision === 'accept';
      const was = { ...commitment };
      const previousStatus = commitment.status;
      // Takes the proposal off the waiting list, whether accepted or rejected. A rejection leaves
      // the commitment itself untouched.
      proposal.resolvedAt = book.clock();
      proposal.decision = decision;
      const learned = { label: 'completion', text: proposal.evidence, accepted, person: commitment.person } as const;
      learn(ledger.learner, learned, book.clock());
      if (accepted) {
        commitment.status = proposal.toStatus as CommitmentStatus;
        // A proposal without words for a deadline keeps the old ones.
        commitment.dueText = proposal.dueText || commitment.dueText;
        if (ENDED.includes(commitment.status)) commitment.reviewStatus = 'accepted'; // what was kept had been promised
        commitment.updatedAt = book.clock();
      }
      const event = addEvent(book, ledger, {
        type: accepted ? 'TRANSITION_CONFIRMED' : 'TRANSITION_REJECTED',
        of: commitment,
        from: previousStatus,
        actor: 'user',
        explanation: accepted ? 'O usuário confirmou a mudança de estado.' : 'O usuário rejeitou a mudança sugerida.',
        evidence: proposal.evidence,
      });
      const { taskId, status: toStatus } = commitment;
      // With the proposal's id `undoReview` can open it again.
      const undo = { ...undoOf(was, event, learned), proposal: proposal.id };
      return { kind: 'transition', accepted, taskId, toStatus, previousStatus, commitment: { ...commitment }, undo };
    },
    null,
  );
}

/** False when it was taken back already, or the person has done more with the promise since. */
export function undoReview(book: Book, { was, event, proposal, learned }: ReviewToken): boolean {
  return change(
    book,
    (ledger) => {
      const commitment = ledger.commitments.find((c) => c.id === was.id);
      const at = ledger.events.findIndex((e) => e.id === event);
      // The decision's own event and all later ones of this commitment. Empty if that event is
      // gone, as after an earlier undo.
      const since = ledger.events.filter((e, i) => at >= 0 && i >= at && e.commitmentId === was.id);
      // The first is the decision itself, made by the user, so only those after it are checked. A
      // later removal by the system doesn't stop the undo; a task marked done by the user does.
      if (!commitment || !since.length || since.slice(1).some(({ actor }) => actor === 'user')) return false;
      // what the ledger did by itself since followed from the decision
      ledger.events = ledger.events.filter((e) => !since.includes(e));
      // Sets only the fields in the token. The task's id isn't among them, so a promise that moved
      // to another task meanwhile stays there.
      Object.assign(commitment, was);
      // Undoing a creation has no proposal id; nothing is found and the deletes do nothing.
      const decided = ledger.events.find((e) => e.id === proposal);
      delete decided?.resolvedAt;
      delete decided?.decision;
      unlearn(ledger.learner, learned);
      return true;
    },
    false,
  );
}

function undoOf(commitment: Commitment, event: CommitmentEvent, learned: ReviewToken['learned']): ReviewToken {
  // Every field that either decision can change, plus the id to find the commitment by. A decision
  // that changes another field needs it here, or undo would leave it changed.
  const { id, text, action, person, status, reviewStatus, dueText, updatedAt } = commitment;
  return { was: { id, text, action, person, status, reviewStatus, dueText, updatedAt }, event: event.id, learned };
}

/**
 * `forgetWords` also sets `resolvedAt`, without a decision, so those proposals no longer wait
 * either.
 */
function isUndecided(event: CommitmentEvent): boolean {
  return event.type === 'TRANSITION_PROPOSED' && !event.resolvedAt;
}
