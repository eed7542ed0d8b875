/** The day's records: their fixed values, the cap on today, and how loose input becomes a field. */
import type { Block, DayState, InboxItem, Ownership, ParkedItem, ReasonCode, Task, Urgency } from '../bridge/records/day.ts';
import { isRecord } from '../files/is-record.ts';
import type { KeptState } from '../files/kept-state.ts';
import { dayKey } from '../time/day-key.ts';
import { DAY } from '../time/durations.ts';
import type { Ids } from './ids.ts';

/** What every operation works on. */
export interface Day {
  kept: KeptState<DayState>;
  clock: () => number;
  ids: Ids;
  cleared: string[]; // ids of done tasks that left the list at a turn of the day
}

export const TODAY_CAP = 6;
export const INBOX_MAX_AGE_MS = 3 * DAY;
export const CLOSED_DAYS_KEPT = 14;
export const TINTS = ['#e8b24e', '#b48be0', '#4fb0a6', '#dd7a52', '#6f93d8', '#d65f7a'];
export const BANDS: Block[] = ['morning', 'afternoon', 'evening'];
export const URGENCIES: Urgency[] = ['calm', 'settled', 'stirring', 'charged'];
export const OWNERSHIPS: Ownership[] = ['me', 'them', 'shared', 'unclear'];

/** Reasons are stored in Portuguese and translated where they are shown. */
export const WHY = {
  byYou: 'guardado por você',
  full: `hoje já tinha ${TODAY_CAP}`,
  notMarked: 'não marcada pra hoje',
  earlierDump: 'ficou de um despejo anterior, sem escolha',
  yesterdaysDump: 'ficou do despejo de ontem, sem escolha',
  byAge: 'guardei sozinho: 3 dias sem decisão',
  someoneElse: 'depende de outra pessoa',
};
export const BROUGHT_BACK = 'trazida das guardadas';

export function emptyDay(): DayState {
  const learning = { duration: {}, order: {}, durationCorrections: 0, orderCorrections: 0 };
  return { tasks: [], parked: [], inbox: [], choosing: [], pushback: [], note: '', learning };
}

/** The state becomes another one in place, so that a change can be taken back as any other. */
export function become(state: DayState, next: DayState) {
  for (const key of Object.keys(state)) delete state[key as keyof DayState];
  Object.assign(state, next);
}

// ---------------------------------------------------------------- the cap on today

/** Decisions that today holds. */
export function todayLoad(state: DayState): number {
  return places(state).size;
}

export function roomToday(state: DayState): number {
  return Math.max(0, TODAY_CAP - todayLoad(state));
}

/** Whether today can take this task; a further step of a split one needs no place of its own. */
export function fitsToday(state: DayState, task: Task): boolean {
  return roomToday(state) > 0 || places(state).has(placeOf(task));
}

function places({ tasks }: DayState): Set<string> {
  return new Set(tasks.filter((task) => isOwnOpen(task) && !task.carried).map(placeOf));
}

function placeOf({ id, splitFrom }: Task): string {
  return splitFrom || id;
}

export function isOwnOpen(task: Task): boolean {
  return task.mine && !task.done && !task.isMeeting;
}

/** Somebody else's work, in a record or in what a planner sent. */
export function isOthers({ ownership, kind }: { ownership?: unknown; kind?: unknown }): boolean {
  return kind === 'delegated' || textOf(ownership).toLowerCase() === 'them';
}

/** Whether a task waits or stands anywhere under this id. */
export function isTaken({ tasks, inbox, choosing }: DayState, id: string): boolean {
  return [...tasks, ...inbox, ...choosing].some((t) => t.id === id);
}

/** The id of the task that a record is, or that a guardada was. */
export function taskIdOf(record: Task | InboxItem | ParkedItem): string {
  return 'est_min' in record ? (record.originalTaskId ?? '') : record.id;
}

/** Takes a task out of wherever it went, so that an undo never leaves it in two places. */
export function withdraw(state: DayState, taskId: string) {
  state.tasks = state.tasks.filter((task) => task.id !== taskId);
  state.choosing = state.choosing.filter((task) => task.id !== taskId);
  state.parked = state.parked.filter((item) => item.originalTaskId !== taskId);
}

/** Meetings keep their number; they only take up a place. */
export function normalizeTaskOrder(tasks: Task[], source?: Task['orderSource']) {
  tasks.forEach((task, i) => {
    if (task.isMeeting) return;
    task.sortOrder = i;
    if (source) task.orderSource = source;
  });
}

/** Inserts where a record once stood, as far as the list still reaches. */
export function insertAt<T>(list: T[], index: unknown, item: T, otherwise: number) {
  list.splice(typeof index === 'number' ? clamp(index, 0, list.length) : otherwise, 0, item);
}

// ---------------------------------------------------------------- time

export function blockAt(hour: number): Block {
  return hour < 12 ? 'morning' : hour < 18 ? 'afternoon' : 'evening';
}

export function currentBlock(time: number): Block {
  return blockAt(new Date(time).getHours());
}

/** A day that exists and is at most two years ahead, or "". */
export function cleanDue(value: unknown, now: number): string {
  const day = textOf(value).slice(0, 10);
  if (!/^\d{4}-\d\d-\d\d$/.test(day)) return '';
  const midnight = new Date(`${day}T00:00:00`).getTime();
  return dayKey(midnight) === day && midnight <= now + 2 * 365 * DAY ? day : '';
}

// ---------------------------------------------------------------- fields

export function impUrgency(importance: number): Urgency {
  return importance >= 5 ? 'charged' : importance >= 4 ? 'stirring' : importance >= 3 ? 'settled' : 'calm';
}

const REASONS = new Map<unknown, ReasonCode>([
  ['prep', 'unblocks'],
  ['recurring', 'stalled'],
  ['delegated', 'waiting'],
]);
export function kindReason(kind: unknown, hasDeadline: boolean): ReasonCode {
  if (kind === 'admin') return hasDeadline ? 'deadline' : 'stalled';
  return REASONS.get(kind) ?? 'deep';
}

/** Planners now and then leak how they rank; such notes are never stored or shown. */
const PLANNER_NOTES = [/\bbacklog\b/i, /\brank\s*\d/i, /\(\s*rank/i, /\bdump\s*item/i, /\bpriority\s*(item|\d)/i];
export function cleanReason(value: unknown): string {
  const text = textOf(value);
  return PLANNER_NOTES.some((note) => note.test(text)) ? '' : text;
}

export function projectIdOf(project: string): string {
  return (project || 'geral').toLowerCase().replace(/\s+/g, '');
}

export function textOf(value: unknown, most = Number.POSITIVE_INFINITY): string {
  const text = typeof value === 'string' || typeof value === 'number' ? String(value).trim() : '';
  // half of a character that takes two units is worse than none
  return text.length > most ? text.slice(0, most).replace(/[\uD800-\uDBFF]$/, '') : text;
}

/** A text that the person corrected; one that was longer before is never cut by that. */
export function edited(value: unknown, before: string): string {
  return textOf(value, Math.max(300, before.length)) || before;
}

/** A number, or the default where there is none or 0. */
export function numberOf(value: unknown, otherwise: number): number {
  const n = Number(value);
  return Number.isFinite(n) && n !== 0 ? n : otherwise;
}

export function clamp(n: number, least: number, most: number): number {
  return Math.min(most, Math.max(least, n));
}

export function oneOf<T>(value: unknown, list: readonly T[]): T | undefined {
  return list.includes(value as T) ? (value as T) : undefined;
}

/** The records of a list that may hold anything, or be none. */
export function recordsOf<T extends object>(value: unknown): T[] {
  return Array.isArray(value) ? value.filter((entry): entry is T => isRecord(entry)) : [];
}
