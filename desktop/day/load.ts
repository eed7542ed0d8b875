/** What is left of the day's file when the program starts. */
import type { DayState, Task } from '../bridge/records/day.ts';
import type { LoadProblem } from '../bridge/records/health.ts';
import { isRecord } from '../files/is-record.ts';
import { keepUnusable, readJson, writeAtomic } from '../files/safe-json.ts';
import type { Ids } from './ids.ts';
import { normalizeLearning } from './learning.ts';
import { parkedFromTask } from './parked-items.ts';
import { BROUGHT_BACK, type Day, emptyDay, isOthers, normalizeTaskOrder, recordsOf, textOf, WHY } from './state.ts';

/** Each with the prefix of an id for a record of older data that has none. */
const PREFIXES = { tasks: 't', parked: 'p', inbox: 't', choosing: 't' } as const;
const LISTS = Object.keys(PREFIXES) as (keyof typeof PREFIXES)[];

export function loadDay(file: string, now: Date, ids: Ids): { state: DayState; problem: LoadProblem | null; canWrite: boolean } {
  const { value, ...read } = readJson(file, { now, usable: isDay });
  if (value === null) {
    const state = emptyDay();
    if (read.canWrite) writeAtomic(file, state);
    return { state, ...read };
  }
  return { state: usablePart(value, ids), ...(isDay(value) ? read : keepUnusable(file, { now })) };
}

/** Somebody else's work doesn't stay in today, unless the person brought it back or its day has come. */
export function parkOthersWork(day: Day) {
  day.kept.change((state) => {
    const others = state.tasks.filter(isStray);
    if (!others.length) return null;
    const ids = new Set(others.map((task) => task.id));
    const known = new Set(state.parked.map((item) => item.originalTaskId));
    state.tasks = state.tasks.filter((task) => !ids.has(task.id));
    state.parked.push(...others.filter((task) => !known.has(task.id)).map((task) => parkedFromTask(day, task, WHY.someoneElse)));
    normalizeTaskOrder(state.tasks);
    return true;
  });
}

function isStray(task: Task): boolean {
  return isOthers(task) && !task.done && !task.wokeFrom && task.reasonText !== BROUGHT_BACK;
}

/** A file of another shape may hold words that the store would drop. */
function isDay(value: any): boolean {
  if (!isRecord(value)) return false;
  const isList = (list: unknown) => list === undefined || list === null || Array.isArray(list);
  const holdsRecords = (list: unknown) => !Array.isArray(list) || list.every((entry) => typeof entry === 'object' && !Array.isArray(entry));
  return ['tasks', 'parked', 'pushback'].every((key) => isList(value[key])) && LISTS.every((key) => holdsRecords(value[key]));
}

/** Fields that hold a text or nothing. */
const TEXTS = 'project projectId person kind before due deadlineText captureOrigin originalTaskId splitFrom wokeFrom leftOpen'.split(' ');

function inShape(entry: any, key: keyof typeof PREFIXES, ids: Ids): any {
  const shaped = { ...entry, id: textOf(entry.id) || ids(PREFIXES[key]), text: textOf(entry.text) };
  for (const field of TEXTS) {
    if (!(field in entry) || typeof entry[field] === 'string') continue;
    shaped[field] = textOf(entry[field]);
    if (!shaped[field]) delete shaped[field];
  }
  if (key !== 'parked') shaped.mine ??= true;
  return shaped;
}

/** The file's own keys over an empty day; keys that this version doesn't know travel along. */
function usablePart(value: any, ids: Ids): DayState {
  const state: DayState = { ...emptyDay(), ...(isRecord(value) && value) };
  for (const key of LISTS) {
    state[key] = recordsOf<any>(state[key]).map((entry) => inShape(entry, key, ids));
  }
  state.pushback = recordsOf(state.pushback);
  state.note = textOf(state.note);
  state.learning = normalizeLearning(state.learning);
  if (typeof state.savedAt !== 'number') delete state.savedAt;
  normalizeTaskOrder(state.tasks);
  return state;
}
