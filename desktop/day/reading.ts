/** What others see of the day, from memory. */
import type { ClosedDaySnapshot, InboxItem, ParkedItem, Place, PushbackNote, Task } from '../bridge/records/day.ts';
import { type Day, recordsOf, roomToday, taskIdOf, todayLoad } from './state.ts';

/**
 * Tasks, parked items and pushback go out as the state's own arrays, not copies, so callers only
 * read them; changes go through kept.change.
 */
export const getTasks = ({ kept }: Day): Task[] => kept.state.tasks;
export const getParked = ({ kept }: Day): ParkedItem[] => kept.state.parked;
export const getPushback = ({ kept }: Day): PushbackNote[] => kept.state.pushback;
export const getNote = ({ kept }: Day): string => kept.state.note;
/**
 * A day fresh from emptyDay has no capturedAt and gives 0.
 */
export const getCapturedAt = ({ kept }: Day): number => kept.state.capturedAt ?? 0;
/**
 * The copies are shallow: setting a field on one leaves the stored item as it was.
 */
export const getInbox = ({ kept }: Day): InboxItem[] => kept.state.inbox.map((item) => ({ ...item }));
export const getChoosing = ({ kept }: Day): Task[] => kept.state.choosing.map((task) => ({ ...task }));
export const todayRoom = ({ kept }: Day): number => roomToday(kept.state);
export const todayLoadNow = ({ kept }: Day): number => todayLoad(kept.state);

/** Where a task stands or waits, and how it is there. */
export function getPlace({ kept: { state } }: Day, taskId: string): Place | null {
  // The order decides: a task that is live again is found there before a guardada that still
  // carries its id. Guardadas match by originalTaskId, not by their own id.
  for (const list of ['inbox', 'tasks', 'choosing', 'parked'] as const) {
    const records: (Task | InboxItem | ParkedItem)[] = state[list];
    const index = records.findIndex((record) => taskIdOf(record) === taskId);
    if (index >= 0) return { list, index, record: { ...records[index] } } as Place;
  }
  return null;
}

export function getClosedDays({ kept }: Day): ClosedDaySnapshot[] {
  return recordsOf<ClosedDaySnapshot>(kept.state.closedDays).map((closed) => ({ ...closed }));
}

/** The service has these days. */
export function forgetClosedDays(day: Day, days: string[]): boolean {
  const isSent = (closed: ClosedDaySnapshot) => days.includes(closed.day);
  // Nothing to forget counts as success without a change. Getting past this also proves that
  // closedDays is an array, which the filter below relies on.
  if (!getClosedDays(day).some(isSent)) return true;
  return day.kept.change((state) => {
    state.closedDays = state.closedDays!.filter((closed) => !isSent(closed));
    return true;
  }, false);
}
