/** Tasks kept for later ("guardadas"): into them, back to today, finished or removed from there, and each way back. */
import type { CappedToken, ParkedItem, ParkToken, PromoteToken, RemovalToken, UndoToken } from '../bridge/records/day.ts';
import { learnOrder } from './learning.ts';
import { parkedFromTask, taskFromParked } from './parked-items.ts';
import {
  BROUGHT_BACK,
  clamp,
  type Day,
  insertAt,
  isTaken,
  normalizeTaskOrder,
  numberOf,
  oneOf,
  roomToday,
  URGENCIES,
  WHY,
  withdraw,
} from './state.ts';

export function parkTask(day: Day, id: string, why = WHY.byYou): ParkToken | null {
  return day.kept.change((state) => {
    const taskIndex = state.tasks.findIndex((task) => task.id === id);
    if (taskIndex < 0) return null;
    const [task] = state.tasks.splice(taskIndex, 1);
    const item = parkedFromTask(day, task!, why);
    state.parked.push(item);
    const token: ParkToken = { kind: 'park', task: { ...task! }, parkedId: item.id, taskIndex };
    normalizeTaskOrder(state.tasks);
    return token;
  });
}

export function promoteParked(day: Day, id: string, { done = false } = {}): PromoteToken | CappedToken | null {
  const item = day.kept.state.parked.find((one) => one.id === id);
  if (!item) return null;
  return !done && roomToday(day.kept.state) === 0 ? { kind: 'promote', capped: true } : bringBack(day, item, done);
}

/** A done task takes no place in today, so the cap has no say. */
export function completeParked(day: Day, id: string): PromoteToken | null {
  const item = day.kept.state.parked.find((one) => one.id === id);
  return item ? bringBack(day, item, true) : null;
}

export function undoPromotion(day: Day, token: UndoToken | null | undefined): boolean {
  if (token?.kind !== 'promote' || token.capped || !token.parked || !token.taskId) return false;
  return day.kept.change((state) => {
    const there = state.parked.findIndex((item) => item.id === token.parked.id);
    withdraw(state, token.taskId);
    state.parked = state.parked.filter((item) => item.id !== token.parked.id);
    const task = token.parked.originalTaskId;
    const waitsElsewhere = task && isTaken(state, task); // an earlier decision was taken back in between
    if (!waitsElsewhere) insertAt(state.parked, there < 0 ? token.parkedIndex : there, { ...token.parked }, 0);
    normalizeTaskOrder(state.tasks);
    return true;
  }, false);
}

export function removeParked(day: Day, id: string): RemovalToken | null {
  return day.kept.change(({ parked }) => {
    const index = parked.findIndex((item) => item.id === id);
    return index < 0 ? null : { item: parked.splice(index, 1)[0]!, index };
  });
}

export function restoreParked(day: Day, item: ParkedItem | null | undefined, index?: number): boolean {
  if (!item?.id) return false;
  return day.kept.change((state) => {
    const { parked } = state;
    const task = item.originalTaskId;
    const isBack = parked.some((one) => one.id === item.id || (task && one.originalTaskId === task));
    if (!isBack && !(task && isTaken(state, task))) insertAt(parked, index, { ...item }, parked.length);
    return true;
  }, false);
}

function bringBack(day: Day, item: ParkedItem, done: boolean): PromoteToken | null {
  const now = day.clock();
  return day.kept.change(({ parked, tasks, learning }) => {
    const parkedIndex = parked.indexOf(item);
    parked.splice(parkedIndex, 1);
    const task = {
      ...taskFromParked(day, item, 'u'),
      importance: clamp(numberOf(item.importance, 3), 1, 5),
      urgency: oneOf(item.urgency, URGENCIES) ?? ('settled' as const),
      timebox: clamp(numberOf(item.est_min, 0), 0, 480),
      timeboxSource: 'restored' as const,
      reason: 'stalled' as const,
      reasonText: BROUGHT_BACK,
      done,
      ...(done && { doneAt: now }),
    };
    const taskIndex = done ? tasks.length : 0;
    tasks.splice(taskIndex, 0, task);
    normalizeTaskOrder(tasks, 'user');
    if (!done) learnOrder(learning, tasks, now);
    return { kind: 'promote', parked: { ...item }, parkedIndex, taskId: task.id, taskIndex, done };
  });
}
