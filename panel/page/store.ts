/** The page's data. `adopt` is its only writer; `ahead` shows a change before its answer, until the next adopted record. */
import type { CalendarEvent, HiddenMeeting } from '../../desktop/bridge/records/calendars.ts';
import type { PageData } from '../../desktop/bridge/records/page.ts';
import { doneMap, doneTodayCount, snoozeMap } from './day-texts.ts';
import { createState, type State } from './state.ts';

export interface Day {
  data: PageData;
  done: ReadonlySet<string>;
  doneToday: number;
  snoozed: ReadonlyMap<string, number>; // task id → when it comes back
  events: CalendarEvent[]; // ascending by start
  hidden: HiddenMeeting[];
}
export interface Store extends Pick<State<Day>, 'get' | 'subscribe'> {
  adopt(fresh: PageData | null | undefined): void;
  ahead(edits: Partial<Omit<Day, 'data' | 'events'>>): void;
}

export function createStore(first: PageData): Store {
  const state = createState(read(first));
  return {
    get: state.get,
    subscribe: state.subscribe,
    ahead: state.set,
    // a failed answer has no list: the screen keeps the last good record
    adopt: (fresh) => fresh?.allTasks && state.set(read(fresh)),
  };
}

const read = (data: PageData): Day => ({
  data,
  done: doneMap(data),
  doneToday: doneTodayCount(data),
  snoozed: snoozeMap(data),
  events: [...(data.events ?? [])].sort((a, b) => a.start - b.start),
  hidden: data.hidden ?? [],
});
