/** The ledger's records, how text enters them, and the one way to change them. */
import type { Commitment, CommitmentEvent, CommitmentStatus } from '../bridge/records/promises.ts';
import type { KeptState } from '../files/kept-state.ts';
import { type LedgerLearner, newLearner } from './learner.ts';
import { clean } from './text.ts';

/** The content of `commitments.json`; members that this version doesn't know travel along. */
export interface CommitmentLedger {
  version: number;
  commitments: Commitment[]; // oldest first
  events: CommitmentEvent[]; // oldest first
  learner: LedgerLearner;
}
/** What every operation works on. */
export interface Book {
  kept: KeptState<CommitmentLedger>;
  clock: () => number;
  newId: (prefix: 'co' | 'ev') => string;
}

export const VERSION = 1;
export const MAX_COMMITMENTS = 500;
export const MAX_EVENTS = 2000;
export const MAX_EXCERPT = 500;
const CLOSED: CommitmentStatus[] = ['completed', 'cancelled', 'dismissed'];

export function emptyLedger(): CommitmentLedger {
  return { version: VERSION, commitments: [], events: [], learner: newLearner() };
}

export function isOpen({ status }: Commitment): boolean {
  return !CLOSED.includes(status);
}

/** As `KeptState.change`; the oldest records beyond the caps leave with it. */
export function change<R, F>(book: Book, alter: (ledger: CommitmentLedger) => R | F, failure: F): R | F {
  return book.kept.change((ledger) => {
    const answer = alter(ledger);
    if (Object.is(answer, failure)) return answer;
    ledger.version = VERSION;
    while (ledger.commitments.length > MAX_COMMITMENTS) ledger.commitments.splice(oldest(ledger), 1);
    ledger.events.splice(0, ledger.events.length - MAX_EVENTS);
    return answer;
  }, failure);
}

/** What is still owed stays as long as anything else can go. */
function oldest({ commitments }: CommitmentLedger): number {
  return Math.max(
    0,
    commitments.findIndex((commitment) => !isOpen(commitment)),
  );
}

interface EventFields {
  type: string;
  of: Commitment; // its state now is the state after
  explanation: string; // a sentence for the person, in Portuguese
  from?: string;
  to?: string;
  actor?: string;
  confidence?: unknown;
  evidence?: unknown;
}
export function addEvent(book: Book, ledger: CommitmentLedger, { of, from = '', to = of.status, ...fields }: EventFields): CommitmentEvent {
  const event = {
    id: book.newId('ev'),
    at: book.clock(),
    type: clean(fields.type, 40),
    commitmentId: of.id,
    actor: clean(fields.actor ?? 'system', 30),
    confidence: share(fields.confidence),
    explanation: clean(fields.explanation, 360),
    evidence: clean(fields.evidence, MAX_EXCERPT),
    fromStatus: clean(from, 40),
    toStatus: clean(to, 40),
  };
  ledger.events.push(event);
  return event;
}

/** A number from 0 to 1. */
export function share(value: unknown): number {
  return Math.min(1, Math.max(0, Number(value) || 0));
}
