/**
 * The person's promises: for each task that came from a message, why it exists and all that happened to it. Changing
 * operations answer only once the ledger is saved; else they answer null or false and it is as it was. Nothing is logged.
 */
import type { ReviewCorrections, Task, UndoToken } from '../bridge/records/day.ts';
import type { LoadProblem } from '../bridge/records/health.ts';
import type {
  Commitment,
  CommitmentEvent,
  LedgerSnapshot,
  LedgerToken,
  ReviewDecision,
  ReviewItem,
  ReviewOutcome,
  ReviewToken,
} from '../bridge/records/promises.ts';
import { recordsOf, textOf } from '../day/state.ts';
import { isRecord } from '../files/is-record.ts';
import { type KeptState, keepState } from '../files/kept-state.ts';
import { keepUnusable, readJson } from '../files/safe-json.ts';
import { examplesOf, type LabelName, learnedProbability, newLearner } from './learner.ts';
import * as promises from './promises.ts';
import { type Book, type CommitmentLedger, emptyLedger, isOpen } from './records.ts';
import * as review from './reviews.ts';
import * as tasks from './tasks.ts';

/**
 * Has to match the fields that `openCommitments` picks by hand: one added here is needed there
 * too. The evidence, an excerpt of the sent message, stays out.
 */
export type OpenCommitment = Pick<
  Commitment,
  'id' | 'taskId' | 'text' | 'action' | 'object' | 'person' | 'company' | 'ownership' | 'status' | 'dueText'
>;

export interface Ledger {
  /** For `both`: a change together with the day. */
  kept: KeptState<CommitmentLedger>;
  getLoadProblem(): LoadProblem | null;

  // new promises
  createFromTask(task: promises.PromisedTask | null | undefined, about?: promises.CommitmentMetadata): Commitment | null;
  /**
   * Fills in a missing name only: null when `who` holds nothing shaped like a name, or when no
   * radar promise of the last 30 minutes has this text and still lacks a person.
   */
  completarQuem(text: string, who: promises.WhoAndWhere): Commitment | null;
  bootstrapFromTasks(tasks: Task[]): boolean;

  // following their tasks
  reconcileTasks(tasks: Pick<Task, 'id'>[], waiting: tasks.WaitingItem[]): boolean;
  /**
   * The token holds the status and review state to bring back. Without an open commitment for the
   * task it is of kind `none`, which `restoreTaskDismissal` takes as nothing to do; null means
   * that it couldn't be saved.
   */
  dismissTaskWithoutLearning(taskId: string, actor?: string): LedgerToken | null;
  restoreTaskDismissal(token: LedgerToken | UndoToken | null | undefined, actor?: string): boolean;
  markTaskDone(taskId: string, done: boolean, actor?: string): boolean;
  followTask(from: string, to: string): Commitment | null;
  forgetWords(): boolean;

  // the person's word
  proposeTransition(input: review.TransitionInput): CommitmentEvent | null;
  resolveReview(id: string, decision: ReviewDecision, corrections?: ReviewCorrections): ReviewOutcome | null;
  undoReview(token: ReviewToken): boolean;
  reviews(): ReviewItem[];
  learnedProbability(label: LabelName, text: string, person?: string): number;

  // reading
  openCommitments(): OpenCommitment[];
  snapshot(): LedgerSnapshot;
}

interface LedgerOptions {
  file: string;
  clock?: () => number;
  random?: () => number;
}

const EVENTS_SHOWN = 100;

export function createLedger({ file, clock = Date.now, random = Math.random }: LedgerOptions): Ledger {
  const { problem, ...loaded } = load(file, new Date(clock()));
  const kept = keepState({ file, revive, ...loaded });
  // The load has already dropped `context` from the state, but the file still has it. This change
  // alters nothing and is there to get the state written; the backup is renewed only once that
  // worked.
  if (loaded.outdated && kept.change(() => true)) kept.renewBackup();
  // One book for all operations, so they work on the same state, clock and run of ids.
  const book: Book = { kept, clock, newId: createIds(clock, random) };

  return {
    kept,
    getLoadProblem: () => problem,

    createFromTask: (task, about) => promises.createFromTask(book, task, about),
    completarQuem: (text, who) => promises.completarQuem(book, text, who),
    bootstrapFromTasks: (today) => promises.bootstrapFromTasks(book, today),

    reconcileTasks: (today, waiting) => tasks.reconcileTasks(book, today, waiting),
    dismissTaskWithoutLearning: (taskId, actor) => tasks.dismissTaskWithoutLearning(book, taskId, actor),
    restoreTaskDismissal: (token, actor) => tasks.restoreTaskDismissal(book, token, actor),
    markTaskDone: (taskId, done, actor) => tasks.markTaskDone(book, taskId, done, actor),
    followTask: (from, to) => tasks.followTask(book, from, to),
    forgetWords: () => tasks.forgetWords(book),

    proposeTransition: (input) => review.proposeTransition(book, input),
    // A null from the caller becomes an empty object here, since the default in `resolveReview`
    // covers only undefined and the corrections are taken apart further on.
    resolveReview: (id, decision, corrections) => review.resolveReview(book, id, decision, corrections ?? {}),
    undoReview: (token) => review.undoReview(book, token),
    reviews: () => review.reviews(kept.state),
    learnedProbability: (label, text, person) => learnedProbability(kept.state.learner, label, text, person),

    openCommitments: () =>
      kept.state.commitments.filter(isOpen).map(({ id, taskId, text, action, object, person, company, ownership, status, dueText }) => {
        return { id, taskId, text, action, object, person, company, ownership, status, dueText };
      }),
    // Copies one level deep, so a caller that sets a field of a commitment or event doesn't change
    // the ledger. Of 2000 events the last 100 go out, still oldest first.
    snapshot: () => ({
      commitments: kept.state.commitments.map((commitment) => ({ ...commitment })),
      reviews: review.reviews(kept.state),
      events: kept.state.events.slice(-EVENTS_SHOWN).map((event) => ({ ...event })),
      learner: {
        creationExamples: examplesOf(kept.state.learner, 'creation'),
        completionExamples: examplesOf(kept.state.learner, 'completion'),
      },
    }),
  };
}

/**
 * Each key listed here is written on every commitment that is read, even where it was missing. The
 * optional `channel` and `modelText` aren't listed and pass as they stand in the file.
 */
const COMMITMENT_TEXTS = 'id taskId text action object person company source dueText evidence origin'.split(' ');
const EVENT_TEXTS = 'id type commitmentId actor explanation evidence fromStatus toStatus'.split(' ');

interface Loaded {
  state: CommitmentLedger;
  problem: LoadProblem | null;
  canWrite: boolean;
  outdated?: boolean;
}
/**
 * With no value the ledger starts empty and passes on what `readJson` reported; with a value of
 * the wrong shape it starts empty with what `keepUnusable` answers. Otherwise the lists are tidied
 * record by record.
 */
function load(file: string, now: Date): Loaded {
  const { value, ...read } = readJson(file, { now, usable: isLedger });
  if (value === null) return { state: emptyLedger(), ...read };
  if (!isLedger(value)) return { state: emptyLedger(), ...keepUnusable(file, { now }) };
  const stored = recordsOf<any>(value.commitments);
  // what others wrote was once kept with a promise
  const commitments = stored.map(({ context, ...commitment }) => withTexts<Commitment>(commitment, COMMITMENT_TEXTS));
  const events = recordsOf<CommitmentEvent>(value.events).map((event) => withTexts(event, EVENT_TEXTS));
  // Asked of the stored records, because the tidied ones have lost `context` by now.
  const outdated = stored.some((commitment) => 'context' in commitment);
  // The order of the spreads matters: the empty ledger fills in missing members, the file's own
  // members replace those, and the tidied lists replace the file's.
  return { state: revive({ ...emptyLedger(), ...value, commitments, events }), outdated, ...read };
}

/** Whatever stands in the file where a text belongs. */
function withTexts<T extends object>(record: T, keys: string[]): T {
  return { ...record, ...Object.fromEntries(keys.map((key) => [key, textOf(record[key as keyof T])])) };
}

/**
 * A missing list is fine, so `{}` passes as a ledger; a list that is null or an object makes the
 * whole file unusable.
 */
function isLedger(value: any): value is Partial<CommitmentLedger> {
  const isList = (list: unknown) => list === undefined || Array.isArray(list);
  return isRecord(value) && isList(value.commitments) && isList(value.events);
}

/** Text read back from a file has lost what the learner's tables are. */
function revive(ledger: CommitmentLedger): CommitmentLedger {
  return { ...ledger, learner: newLearner(ledger.learner) };
}

/** Prefix, time and four letters, all in base 36; the letters count up from chance, so none comes twice in a run. */
function createIds(clock: () => number, random: () => number): Book['newId'] {
  // 1,679,616 values, after which the count starts again at 0. With a chance of 0.5 it starts from
  // 839,808, and the first id ends in `i001`.
  const all = 36 ** 4;
  let n = Math.floor(random() * all);
  return (prefix) => {
    n = (n + 1) % all;
    return `${prefix}_${clock().toString(36)}_${n.toString(36)}`;
  };
}
