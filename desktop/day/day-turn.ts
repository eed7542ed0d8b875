/** The day turns by itself; in the morning the person decides what was left open, one task at a time. */
import type { DoneToken, DropToken, ParkToken, SplitToken, Task, UndoToken } from '../bridge/records/day.ts';
import { parkTask } from './guardadas.ts';
import { carryOver, hasEnded, wakeScheduled } from './new-day.ts';
import { getPlace } from './reading.ts';
import { type Day, fitsToday, insertAt, isTaken, normalizeTaskOrder, WHY } from './state.ts';

export function rollDayIfNeeded(day: Day, now = day.clock()): boolean {
  const { state } = day.kept;
  if (state.savedAt === undefined) {
    // a day that was never planned: the mark reaches the file with the next change
    day.kept.note((unplanned) => {
      unplanned.savedAt = now;
    });
  } else if (!hasEnded(state, now) || !carryOver(day, now)) return false;
  wakeScheduled(day, now);
  return true;
}

export function takeClearedDone(day: Day): string[] {
  return day.cleared.splice(0);
}

export function getTriage(day: Day): Task[] {
  return day.kept.state.tasks.filter((task) => task.carried && !task.done);
}

export function triageKeep(day: Day, id: string): ParkToken | boolean {
  const { state } = day.kept;
  const carried = state.tasks.find((task) => task.id === id && task.carried);
  if (carried && !fitsToday(state, carried)) {
    const token = parkTask(day, id, WHY.full);
    return token ? { ...token, capped: true } : false;
  }
  return day.kept.change(({ tasks }) => {
    const task = tasks.find((one) => one.id === id);
    if (!task) return false;
    task.carried = false;
    return true;
  }, false);
}

export function triagePark(day: Day, id: string): ParkToken | null {
  return parkTask(day, id);
}

export function triageDrop(day: Day, id: string): DropToken | null {
  return day.kept.change(({ tasks }) => {
    const taskIndex = tasks.findIndex((task) => task.id === id);
    if (taskIndex < 0) return null;
    const [task] = tasks.splice(taskIndex, 1);
    return { kind: 'drop', task: { ...task! }, taskIndex };
  });
}

export function triageDone(day: Day, id: string, now = day.clock()): DoneToken | null {
  return day.kept.change(({ tasks }) => {
    const task = tasks.find((one) => one.id === id);
    if (!task) return null;
    const before = { ...task };
    Object.assign(task, { done: true, doneAt: now, carried: false });
    return { kind: 'done', task: before };
  });
}

export function undoTriage(day: Day, token: UndoToken | null | undefined): boolean {
  if (!token || !('task' in token) || !token.task?.id) return false;
  if (token.kind === 'split') return rejoin(day, token);
  return token.kind === 'done' ? reopen(day, token) : putBack(day, token);
}

function reopen(day: Day, { task }: DoneToken): boolean {
  return day.kept.change(({ tasks }) => {
    const index = tasks.findIndex((one) => one.id === task.id);
    if (index < 0) return false;
    tasks[index] = { ...task };
    return true;
  }, false);
}

/** The whole task in the place of its steps, while nothing is decided about any of them. */
function rejoin(day: Day, { task, steps }: SplitToken): boolean {
  return day.kept.change((state) => {
    const open = state.tasks.filter((one) => !one.done && steps.some(({ id }) => id === one.id));
    if (open.length < steps.length || getPlace(day, task.id)) return false;
    state.tasks.splice(state.tasks.indexOf(open[0]!), 1, { ...task });
    state.tasks = state.tasks.filter((one) => !open.includes(one));
    normalizeTaskOrder(state.tasks);
    return true;
  }, false);
}

/** As the task stood in today, unless it is back already. */
function putBack(day: Day, { task, taskIndex, ...token }: ParkToken | DropToken): boolean {
  const parkedId = 'parkedId' in token ? token.parkedId : undefined;
  return day.kept.change((state) => {
    state.parked = state.parked.filter((item) => item.id !== parkedId && item.originalTaskId !== task.id);
    if (!isTaken(state, task.id)) insertAt(state.tasks, taskIndex, { ...task }, state.tasks.length);
    normalizeTaskOrder(state.tasks);
    return true;
  }, false);
}
