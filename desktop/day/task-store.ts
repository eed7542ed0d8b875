/**
 * Everything that can be asked of the person's day. Changing operations answer only once the day is saved; when the
 * target is missing or the save fails they answer null, false or 0 and the day is as it was.
 */
import type {
  AddedTask,
  ArrangeEntry,
  Block,
  CappedToken,
  CapturedTask,
  ClosedDaySnapshot,
  DayPlan,
  DayState,
  DoneToken,
  DropToken,
  InboxDecision,
  InboxItem,
  InboxToken,
  LearningSummary,
  ParkedItem,
  ParkToken,
  Place,
  PromoteToken,
  PushbackNote,
  RemovalToken,
  ReviewCorrections,
  SplitStep,
  Task,
  UndoToken,
} from '../bridge/records/day.ts';
import type { LoadProblem } from '../bridge/records/health.ts';
import { type KeptState, keepState } from '../files/kept-state.ts';
import * as capture from './capture.ts';
import * as dayTurn from './day-turn.ts';
import * as editing from './editing.ts';
import * as guardadas from './guardadas.ts';
import { createIds, type Ids } from './ids.ts';
import * as inbox from './inbox.ts';
import { forgetUnchosen } from './learning.ts';
import { loadDay, parkOthersWork } from './load.ts';
import { wakeScheduled } from './new-day.ts';
import * as plan from './plan.ts';
import * as reading from './reading.ts';
import type { Day } from './state.ts';

export interface TaskStore {
  /** For `both`: a change of the day together with another store. */
  kept: KeptState<DayState>;

  // reading, from memory; callers don't alter what they get
  getTasks(): Task[];
  getParked(): ParkedItem[];
  getPushback(): PushbackNote[];
  getNote(): string;
  getCapturedAt(): number; // 0: never
  getInbox(): InboxItem[];
  getChoosing(): Task[];
  getClosedDays(): ClosedDaySnapshot[];
  getPlace(taskId: string): Place | null;
  todayRoom(): number;
  todayLoadNow(): number;
  /** What was wrong with the file when the program started. */
  getLoadProblem(): LoadProblem | null;
  /** Drops the counts of closed days that the service has confirmed. */
  forgetClosedDays(days: string[]): boolean;

  // new work
  /** How many tasks entered today; 0 when the plan waits in the choosing list. */
  savePlan(plan: DayPlan | null | undefined): number | null;
  addTasksDetailed(tasks: CapturedTask[], options?: { origin?: string; to?: 'inbox' | 'today' }): AddedTask[] | null;
  addTasks(tasks: CapturedTask[]): number | null;

  // learning and splitting
  getLearningSummary(): LearningSummary;
  resetLearning(): boolean;
  splitTaskInto(id: string, steps: SplitStep[]): Task[] | null;

  // the turn of the day and the morning review
  /** Whether this call opened a new day. */
  rollDayIfNeeded(now?: number): boolean;
  getTriage(): Task[];
  /** A capped token: today was full and the task was parked instead. */
  triageKeep(id: string): ParkToken | boolean;
  triagePark(id: string): ParkToken | null;
  triageDrop(id: string): DropToken | null;
  triageDone(id: string, now?: number): DoneToken | null;
  /** Takes back a park, drop or done token. */
  undoTriage(token: UndoToken | null | undefined): boolean;
  /** Ids of done tasks that left the list at a turn of the day; each is handed out once. */
  takeClearedDone(): string[];

  // today's list
  setDone(id: string, done: boolean, now?: number): boolean;
  setSnoozedUntil(id: string, until: number): boolean;
  setBlock(id: string, block: Block): boolean;
  removeTask(id: string): Task | null;
  clearTasks(): boolean;
  updateTask(id: string, patch?: Partial<Task>): Task | null;
  reorderTask(id: string, targetId: string, block: Block | '', placement?: 'before' | 'after' | 'top'): Task | null;
  arrangeToday(entries: ArrangeEntry[]): { arranged: number } | null;

  // guardadas
  parkTask(id: string, why?: string): ParkToken | null;
  promoteParked(id: string, options?: { done?: boolean }): PromoteToken | CappedToken | null;
  completeParked(id: string): PromoteToken | null;
  undoPromotion(token: UndoToken | null | undefined): boolean;
  removeParked(id: string): RemovalToken | null;
  restoreParked(item: ParkedItem | null | undefined, index?: number): boolean;

  // inbox and choosing list
  decideInbox(id: string, decision: InboxDecision, corrections?: ReviewCorrections): InboxToken | null;
  /** Takes back a decision on the inbox, or the task's side of a verdict. */
  undoInbox(token: UndoToken | null | undefined): boolean;
  /** How many undecided items were parked by age. */
  expireInbox(now?: number): number;
  chooseToday(ids: string[]): { kept: number; parked: number } | null;
}

interface TaskStoreOptions {
  file: string;
  clock?: () => number;
  ids?: Ids;
}

/** Reads the file at once, and opens a new day if the stored one is over. */
export function createTaskStore({ file, clock = () => Date.now(), ids = createIds(clock) }: TaskStoreOptions): TaskStore {
  const { problem, ...loaded } = loadDay(file, new Date(clock()), ids);
  const day: Day = { kept: keepState({ file, ...loaded }), clock, ids, cleared: [] };
  if (problem?.kind !== 'unusable') {
    parkOthersWork(day);
    forgetUnchosen(day);
  }
  if (!dayTurn.rollDayIfNeeded(day)) wakeScheduled(day, clock());
  return {
    kept: day.kept,
    getLoadProblem: () => problem,
    ...operations(day, reading),
    ...operations(day, plan),
    ...operations(day, capture),
    ...operations(day, editing),
    ...operations(day, dayTurn),
    ...operations(day, guardadas),
    ...operations(day, inbox),
  };
}

type Operation = (day: Day, ...rest: any[]) => unknown;
type Bound<M> = { [K in keyof M]: M[K] extends (day: Day, ...rest: infer A) => infer R ? (...rest: A) => R : never };

/** Everything that such a module exports is an operation on the day. */
function operations<M extends Record<string, Operation>>(day: Day, module: M): Bound<M> {
  return Object.fromEntries(Object.entries(module).map(([name, operation]) => [name, operation.bind(null, day)])) as Bound<M>;
}
