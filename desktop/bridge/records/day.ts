/** What a day is made of: tasks, guardadas, inbox, plans, and the tokens that take a change back. */
import type { LedgerToken, ReviewToken } from './promises.ts';

export type Block = 'morning' | 'afternoon' | 'evening';
export type Urgency = 'calm' | 'settled' | 'stirring' | 'charged';
export type Ownership = 'me' | 'them' | 'shared' | 'unclear';
export type ReasonCode = 'deep' | 'unblocks' | 'stalled' | 'waiting' | 'deadline';

export interface Task {
  id: string;
  text: string;
  project: string;
  projectId: string;
  tint: string;
  mine: boolean;
  isMeeting: boolean;
  isBigRock: boolean;
  kind: string;
  importance: number;
  urgency: Urgency;
  before: string; // "HH:MM" or ""
  block: Block;
  reason: ReasonCode;
  reasonText: string; // stored in Portuguese, translated where it is shown
  done: boolean;
  timebox: number; // planned minutes, 0 = no estimate
  person?: string;
  ownership?: Ownership;
  doneAt?: number;
  modelTimebox?: number;
  timeboxSource?: 'model' | 'learned' | 'user' | 'restored';
  sortOrder?: number;
  orderSource?: 'model' | 'user';
  captureOrigin?: string;
  due?: string; // "YYYY-MM-DD"
  deadlineText?: string; // the deadline's own words; in today's list without the day among them
  carried?: boolean; // left open from an earlier day, waits for the morning review
  rollCount?: number; // turns of the day that it has met open
  leftOpen?: string; // the first day that ended with it open
  stood?: true; // in the choosing list: it was in today before the dump that overfilled it
  snoozedUntil?: number;
  splitFrom?: string;
  wokeFrom?: string; // the day that had come, and whose hour `deadlineText` says
}

/** A task kept for later ("guardada"). */
export interface ParkedItem {
  id: string;
  text: string;
  project: string;
  tint: string;
  mine: boolean;
  est_min: number;
  kind: string;
  importance: number;
  urgency: Urgency;
  why: string; // stored in Portuguese, translated where it is shown
  projectId?: string;
  originalTaskId?: string; // the task it was, so that a linked commitment stays linked
  person?: string;
  ownership?: Ownership;
  due?: string; // the day on which it comes back by itself
  deadlineText?: string; // what else the deadline says: "às 10h"
  wokeFrom?: string; // of a task that was put away on its day
  captureOrigin?: string;
}

/** A captured task that waits for a decision. */
export type InboxItem = Omit<Task, 'block' | 'sortOrder' | 'orderSource'> & { capturedAt: number };

export interface PushbackNote {
  text: string;
  message: string;
}

export interface LearningBucket {
  count: number;
  average: number;
  updatedAt: number;
}
export interface LearningTables {
  duration: Record<string, LearningBucket>;
  order: Record<string, LearningBucket>;
  durationCorrections: number;
  orderCorrections: number;
  chosen?: true; // `duration` holds only minutes that the person chose
}
export interface LearningSummary {
  durationCorrections: number;
  orderCorrections: number;
}

/** Numbers of one closed day, kept until the service confirms them. */
export interface ClosedDaySnapshot {
  day: string;
  tasks_today: number;
  tasks_done: number;
  tasks_pending: number;
  tasks_parked: number;
  max_roll_days: number;
}

/** The content of `brivane.json`. */
export interface DayState {
  tasks: Task[];
  parked: ParkedItem[];
  inbox: InboxItem[];
  choosing: Task[]; // a plan too big for the day, until the person picks
  pushback: PushbackNote[];
  note: string;
  learning: LearningTables;
  savedAt?: number; // its local day is the day that the state belongs to
  capturedAt?: number;
  closedDays?: ClosedDaySnapshot[];
}

/** One task of a plan, as a planner or the dump reader gives it; nothing in it is trusted. */
export interface PlannedTask {
  text: string;
  project?: string;
  ownership?: Ownership;
  importance?: number;
  kind?: string;
  timebox_min?: number;
  timebox_said?: boolean; // the person's own words, and no guess to be mended by what was learned
  before?: string;
  reason?: string;
  due?: string; // the day among the deadline's words
  deadline_text?: string;
}
export interface PlanParkedItem {
  text: string;
  project?: string;
  ownership?: Ownership;
  importance?: number;
  kind?: string;
  urgency?: Urgency;
  est_min?: number;
  why?: string;
  due?: string;
  deadline_text?: string; // shown once the item is back; the day among its words is `due`
}
/** What the dump reader and the cloud planner answer, and the task store saves. */
export interface DayPlan {
  big_rock?: PlannedTask | null; // an older planner's separate first task
  today: PlannedTask[];
  parked: PlanParkedItem[];
  pushback: PushbackNote[];
  note: string;
}

/** A task that a screen capture, the radar or a dump proposes. */
export interface CapturedTask {
  text: string;
  project?: string;
  person?: string;
  ownership?: Ownership;
  importance?: number;
  kind?: string;
  timebox_min?: number;
  reason?: string;
  before?: string;
  due?: string;
  deadline_text?: string;
}
/** A captured task as the store keeps it, and where it went. */
export type AddedTask =
  | (Task & { landed: 'today' })
  | (InboxItem & { landed: 'inbox' })
  | (ParkedItem & { landed: 'parked'; parkedId?: undefined }) // somebody else's
  | (Task & { landed: 'parked'; parkedId: string }); // today was full
export interface CaptureResult {
  tasks: CapturedTask[];
  source: string; // who or where they came from, possibly empty
  judge?: unknown;
}
export interface SplitStep {
  text: string;
  timebox_min: number;
}
export interface ArrangeEntry {
  id: string;
  importance?: number;
  urgency?: Urgency;
}

export type InboxDecision = 'today' | 'park' | 'drop' | 'done';
/** The person's edits of a captured item before deciding it. */
export interface ReviewCorrections {
  text?: string;
  person?: string;
}

/** What a change answers so that the page can take it back, unchanged and possibly much later. */
export type UndoToken = ParkToken | DropToken | DoneToken | SplitToken | VerdictToken | PromoteToken | CappedToken | InboxToken;
export interface ParkToken {
  kind: 'park';
  task: Task;
  parkedId: string;
  taskIndex: number;
  capped?: true;
}
export interface DropToken {
  kind: 'drop';
  task: Task;
  taskIndex: number;
  commitmentToken?: LedgerToken;
}
export interface DoneToken {
  kind: 'done';
  task: Task;
}
export interface SplitToken {
  kind: 'split';
  task: Task;
  steps: Task[]; // that stand in its place
}
/** On a promise, or a change of it, from "Revisar". */
export interface VerdictToken {
  kind: 'verdict';
  place: Place | null; // of its task
  review: ReviewToken;
}
/** Where a task stood or waited, and how it was there. */
export type Place =
  | { list: 'tasks' | 'choosing'; index: number; record: Task }
  | { list: 'inbox'; index: number; record: InboxItem }
  | { list: 'parked'; index: number; record: ParkedItem };
export interface PromoteToken {
  kind: 'promote';
  parked: ParkedItem;
  parkedIndex: number;
  taskId: string;
  taskIndex: number;
  done?: boolean;
  capped?: undefined;
}
/** Today was full: nothing moved. */
export interface CappedToken {
  kind: 'promote';
  capped: true;
}
export interface InboxToken {
  kind: 'inbox';
  item: InboxItem;
  index: number;
  decision: InboxDecision;
  landed: 'today' | 'parked' | 'done' | 'dropped';
  capped?: boolean;
  parkedId?: string;
  taskId?: string;
  review?: ReviewToken; // of its promise
}
export interface RemovalToken {
  item: ParkedItem;
  index: number;
}

export interface DumpOutcome {
  ok: boolean;
  count: number;
  degraded?: boolean; // the reading failed: every line became a task
  local?: boolean;
  linhas?: boolean; // no model for this language: every line became a task
  error?: string;
}
