/** What the person promised to others, and what is asked about it. */

export type CommitmentStatus =
  'promised' | 'in_progress' | 'waiting_on_me' | 'waiting_on_them' | 'delivered' | 'confirmed' | 'completed' | 'cancelled' | 'dismissed';
export type ReviewStatus = 'pending' | 'accepted' | 'rejected' | 'skipped';

export interface Commitment {
  id: string;
  taskId: string;
  text: string;
  action: string;
  object: string;
  person: string;
  company: string;
  source: string;
  ownership: 'me' | 'them' | 'shared';
  status: CommitmentStatus;
  dueAt: number | null;
  dueText: string;
  confidence: number;
  reviewStatus: ReviewStatus;
  createdAt: number;
  updatedAt: number;
  evidence: string;
  origin: string;
  channel?: string;
  modelText?: string; // never leaves the main process
}
export interface CommitmentEvent {
  id: string;
  at: number;
  type: string;
  commitmentId: string;
  actor: string;
  confidence: number;
  explanation: string;
  evidence: string;
  fromStatus: string;
  toStatus: string;
  eventType?: string; // from here on: proposals only
  person?: string;
  dueText?: string;
  due?: string; // the day that its words mean, "YYYY-MM-DD"
  resolvedAt?: number;
  decision?: 'accept' | 'reject';
}
export type ReviewItem =
  | {
      id: string;
      kind: 'creation';
      text: string;
      person: string;
      source: string;
      status: CommitmentStatus;
      confidence: number;
      explanation: string;
      evidence: string;
      at: number;
    }
  | {
      id: string;
      kind: 'transition';
      text: string;
      person: string;
      status: CommitmentStatus;
      eventType: string;
      dueText?: string; // the new deadline, and its day
      due?: string;
      confidence: number;
      explanation: string;
      evidence: string;
      at: number;
    };
export interface LedgerSnapshot {
  commitments: Commitment[];
  reviews: ReviewItem[];
  events: CommitmentEvent[];
  learner: { creationExamples?: number; completionExamples?: number };
}
export type LedgerToken =
  | { kind: 'commitment-dismiss'; commitmentId: string; status: CommitmentStatus; reviewStatus: ReviewStatus; updatedAt: number }
  | { kind: 'none' };
export type ReviewDecision = 'accept' | 'reject' | 'done';
/** Takes back what the person said of a promise, or of a change of it. */
export interface ReviewToken {
  was: Pick<Commitment, 'id' | 'text' | 'action' | 'person' | 'status' | 'reviewStatus' | 'dueText' | 'updatedAt'>;
  event: string; // the id of what the decision wrote down
  proposal?: string;
  learned: { label: 'creation' | 'completion'; text: string; accepted: boolean; person: string };
}
export type ReviewOutcome =
  | {
      kind: 'creation';
      accepted: boolean;
      completed: boolean;
      taskId: string;
      commitment: Commitment;
      corrections: { text: string; person: string };
      undo: ReviewToken;
    }
  | {
      kind: 'transition';
      accepted: boolean;
      taskId: string;
      toStatus: CommitmentStatus;
      previousStatus: CommitmentStatus;
      commitment: Commitment;
      undo: ReviewToken;
    };
/** A promise that the radar just put into the inbox. */
export interface CommitmentNotice {
  id: string;
  kind: 'creation';
  text: string;
  person: string;
}
