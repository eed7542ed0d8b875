/** The turn of the day: the old one is closed and counted, what is left waits for the morning, what is due wakes up. */
import type { ClosedDaySnapshot, DayState, ParkedItem, Task } from '../bridge/records/day.ts';
import { dayKey } from '../time/day-key.ts';
import { DAY } from '../time/durations.ts';
import { leaveTheDay } from './deadline.ts';
import { parkedFromTask, taskFromParked } from './parked-items.ts';
import {
  CLOSED_DAYS_KEPT,
  type Day,
  impUrgency,
  isOwnOpen,
  kindReason,
  normalizeTaskOrder,
  numberOf,
  recordsOf,
  roomToday,
  WHY,
} from './state.ts';

/** Whether the store's day is over; any other date counts, since clocks are also set back. */
export function hasEnded({ savedAt }: DayState, now: number): boolean {
  return savedAt !== undefined && dayKey(savedAt) !== dayKey(now);
}

/** Closes the store's day, and any skipped ones with it. */
export function carryOver(day: Day, now: number): boolean {
  const left = day.kept.change((state) => {
    const ended = state.savedAt!;
    closeDay(state, now);
    const done = state.tasks.filter((task) => task.done).map((task) => task.id);
    // nobody chose from a dump that was too big: what had stood in today before it is a leftover like any other
    const stood = state.choosing.filter((task) => task.stood);
    state.tasks = [...state.tasks.filter((task) => !task.done), ...stood];
    for (const task of state.tasks.filter(isOwnOpen)) {
      task.leftOpen ??= dayKey(ended - (task.rollCount ?? 0) * DAY); // older data has only the count
      task.rollCount = (task.rollCount ?? 0) + 1;
      task.carried = true;
      delete task.stood;
    }
    const others = state.choosing.filter((task) => !stood.includes(task));
    const why = dayKey(ended) === dayKey(now - DAY) ? WHY.yesterdaysDump : WHY.earlierDump;
    state.parked.push(...others.map((task) => parkedFromTask(day, task, why)));
    state.choosing = [];
    for (const item of [...state.tasks, ...state.parked, ...state.inbox]) leaveTheDay(item);
    state.savedAt = now;
    return done;
  });
  day.cleared.push(...(left ?? []));
  return left !== null;
}

/** Dated items whose day has come return to today, the longest due first, as far as there is room. */
export function wakeScheduled(day: Day, now: number) {
  const today = dayKey(now);
  const { state } = day.kept;
  const due = state.parked
    .filter((item) => item.due && item.due <= today)
    .sort((a, b) => a.due!.localeCompare(b.due!))
    .slice(0, roomToday(state));
  if (!due.length) return;

  day.kept.change(({ tasks, parked }) => {
    for (const item of due) {
      parked.splice(parked.indexOf(item), 1);
      // one that was a task before may have its own promise
      const same = item.originalTaskId ? undefined : tasks.find((task) => !task.done && task.text === item.text);
      if (!same) tasks.push(woken(day, item, today));
      else if (item.deadlineText) same.deadlineText ||= item.deadlineText;
    }
    normalizeTaskOrder(tasks);
  });
}

function woken(day: Day, item: ParkedItem, today: string): Task {
  const importance = numberOf(item.importance, 3);
  return {
    ...taskFromParked(day, item, 'w'),
    ownership: item.ownership === 'them' ? 'them' : 'me',
    importance,
    urgency: impUrgency(importance),
    timebox: item.est_min || 0,
    reason: kindReason(item.kind || 'admin', true),
    reasonText: item.due! < today ? `estava marcada pra ${item.due}` : 'é hoje — você guardou pra hoje',
    wokeFrom: item.due!,
  };
}

function closeDay(state: DayState, now: number) {
  const snapshot = closedDaySnapshot(state, dayKey(state.savedAt!));
  const oldest = dayKey(now - CLOSED_DAYS_KEPT * DAY);
  state.closedDays = [
    // a clock that was set back closes the same day twice
    ...recordsOf<ClosedDaySnapshot>(state.closedDays).filter(({ day }) => typeof day === 'string' && day !== snapshot.day),
    snapshot,
  ]
    .filter(({ day }) => day >= oldest)
    .slice(-CLOSED_DAYS_KEPT);
}

/** Counts only, no word of any task. */
function closedDaySnapshot({ tasks, parked }: DayState, day: string): ClosedDaySnapshot {
  const pending = tasks.filter(isOwnOpen);
  const done = tasks.filter((task) => task.mine && !task.isMeeting && task.done && task.doneAt && dayKey(task.doneAt) === day);
  return {
    day,
    tasks_today: pending.length + done.length,
    tasks_done: done.length,
    tasks_pending: pending.length,
    tasks_parked: parked.length,
    max_roll_days: Math.max(0, ...[...pending, ...done].map((task) => task.rollCount ?? 0)),
  };
}
