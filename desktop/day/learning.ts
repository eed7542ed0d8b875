/** What the person's corrections teach about durations and order; it never leaves this computer. */
import type { LearningBucket, LearningTables, Task } from '../bridge/records/day.ts';
import { isRecord } from '../files/is-record.ts';
import { clamp, type Day, isOwnOpen, numberOf, projectIdOf, textOf } from './state.ts';

type Table = Record<string, LearningBucket>;
type Kindred = Pick<Task, 'kind' | 'project'> & { projectId?: string };

const MOST_KEYS = 500;
const MOST_VALUES = 500;
const MOST_CORRECTIONS = 100_000;

/** The project's own kind first, then the kind over every project. */
export function taskLearningKeys({ projectId, project, kind }: Kindred): [string, string] {
  const place = projectIdOf(textOf(projectId) || textOf(project)).slice(0, 80);
  const sort = (textOf(kind) || 'other').toLowerCase().slice(0, 40);
  return [`${place}|${sort}`, `*|${sort}`];
}

export function normalizeLearning(value: unknown): LearningTables {
  const found = record<LearningTables>(value);
  return {
    duration: record(found.duration),
    order: record(found.order),
    durationCorrections: Math.max(0, numberOf(found.durationCorrections, 0)),
    orderCorrections: Math.max(0, numberOf(found.orderCorrections, 0)),
    ...(found.chosen === true && { chosen: true }),
  };
}

/** Minutes that nobody had chosen once taught too, and tasks without a length got theirs from them: both are forgotten. */
export function forgetUnchosen(day: Day) {
  day.kept.change(({ learning, tasks, inbox, choosing }) => {
    if (learning.chosen || !Object.keys(learning.duration).length) return null;
    Object.assign(learning, { duration: {}, durationCorrections: 0 });
    for (const task of [...tasks, ...inbox, ...choosing]) {
      if (task.timeboxSource === 'learned' && !task.modelTimebox) Object.assign(task, { timebox: 0, timeboxSource: 'model' });
    }
    return true;
  });
}

export function updateAverage(table: Table, key: string, value: number, now: number) {
  if (!Number.isFinite(value)) return;
  const old = record<LearningBucket>(table[key]);
  const count = Math.min(MOST_VALUES, numberOf(old.count, 0) + 1);
  const average = isNumber(old.average) ? old.average + (value - old.average) / count : value;
  table[key] = { count, average: Math.round(average * 100) / 100, updatedAt: now };
  capOldest(table, MOST_KEYS);
}

/** The entries that were updated longest ago leave first. */
export function capOldest(table: Record<string, { updatedAt: number }>, most: number) {
  const keys = Object.keys(table);
  if (keys.length <= most) return;
  const updatedAt = (key: string) => numberOf(table[key]?.updatedAt, 0);
  keys.sort((a, b) => updatedAt(a) - updatedAt(b));
  for (const key of keys.slice(0, keys.length - most)) delete table[key];
}

export function bestLearningBucket(table: Table, task: Kindred): LearningBucket | undefined {
  return taskLearningKeys(task)
    .map((key) => table[key])
    .find((bucket) => bucket && bucket.count > 0 && isNumber(bucket.average));
}

/** To whole five minutes, from 5 to 480. */
export function roundDuration(minutes: number): number {
  return Math.round(clamp(numberOf(minutes, 25), 5, 480) / 5) * 5;
}

export const asSaid = (minutes = 0) => ({ modelTimebox: minutes, timebox: minutes, timeboxSource: 'user' as const });

/** The planned minutes of a task, drawn from the proposed ones toward what the person corrected before. None stay none. */
export function personalizeDuration(task: Kindred, proposed: unknown, { duration }: LearningTables) {
  const minutes = numberOf(proposed, 0);
  const bucket = bestLearningBucket(duration, task);
  if (!bucket || minutes <= 0) return { modelTimebox: minutes, timebox: minutes, timeboxSource: 'model' as const };
  const weight = Math.min(0.75, 0.25 + 0.1 * bucket.count);
  const blended = minutes * (1 - weight) + bucket.average * weight;
  return { modelTimebox: minutes, timebox: roundDuration(blended), timeboxSource: 'learned' as const };
}

export function learnDuration(learning: LearningTables, task: Task, minutes: number, now: number) {
  for (const key of taskLearningKeys(task)) updateAverage(learning.duration, key, minutes, now);
  learning.durationCorrections = Math.min(MOST_CORRECTIONS, learning.durationCorrections + 1);
  learning.chosen = true;
}

/** The person arranged today's list: each open task's place is learned. */
export function learnOrder(learning: LearningTables, tasks: Task[], now: number) {
  const open = tasks.filter(isOwnOpen);
  open.forEach((task, i) => {
    for (const key of taskLearningKeys(task)) updateAverage(learning.order, key, relativePlace(i, open.length), now);
  });
  learning.orderCorrections = Math.min(MOST_CORRECTIONS, learning.orderCorrections + 1);
}

/** Where a new task of a plan belongs, from 0 (first) to 1 (last). */
export function learnedPlace(task: Task, index: number, total: number, { order }: LearningTables): number {
  const place = relativePlace(index, total);
  const bucket = bestLearningBucket(order, task);
  if (!bucket) return place;
  const weight = Math.min(0.6, 0.12 * bucket.count);
  return place * (1 - weight) + bucket.average * weight;
}

function relativePlace(index: number, total: number): number {
  return index / Math.max(1, total - 1);
}

function record<T extends object>(value: unknown): Partial<T> & any {
  return isRecord(value) ? value : {};
}

function isNumber(value: unknown): value is number {
  return typeof value === 'number' && Number.isFinite(value);
}
