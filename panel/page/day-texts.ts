/** The day's raw values as the short texts that a person reads. Nothing here fails: what can't be read gives an empty text. */
import type { InboxItem, ParkedItem, Task, Urgency } from '../../desktop/bridge/records/day.ts';
import type { PageData } from '../../desktop/bridge/records/page.ts';
import { brain, getLang, locale, tr } from './globals.ts';

export const MIN = 60_000;
export const HOUR = 60 * MIN;
const DAY = 24 * HOUR;

export type Band = Urgency | 'imminent';
export const URANK: Record<Band, number> = { calm: 0, settled: 1, stirring: 2, charged: 3, imminent: 4 };

const shortWeekday = (day: number) => [tr('dom'), tr('seg'), tr('ter'), tr('qua'), tr('qui'), tr('sex'), tr('sáb')][day]!;

type MatrixKey = 'do' | 'plan' | 'quick' | 'later';
export const matrixOptions = (): { value: MatrixKey; text: string; importance: number; urgency: Urgency }[] => [
  { value: 'do', text: tr('importante + urgente'), importance: 5, urgency: 'charged' },
  { value: 'plan', text: tr('importante'), importance: 5, urgency: 'settled' },
  { value: 'quick', text: tr('urgente'), importance: 2, urgency: 'charged' },
  { value: 'later', text: tr('pode esperar'), importance: 2, urgency: 'calm' },
];
type Marked = Pick<Task, 'importance'> & { urgency: string };
export const isImportant = (task: Marked) => task.importance >= 4;
export const isUrgent = (task: Marked) => task.urgency === 'charged' || task.urgency === 'imminent';
export const matrixKey = (task: Marked): MatrixKey =>
  isImportant(task) ? (isUrgent(task) ? 'do' : 'plan') : isUrgent(task) ? 'quick' : 'later';

// ---------------------------------------------------------------- days

const pad = (n: number, digits = 2) => String(n).padStart(digits, '0');

/** The local day of a moment, "YYYY-MM-DD". */
export function localDayKey(when: Date | number = new Date()): string {
  const d = new Date(when);
  return `${pad(d.getFullYear(), 4)}-${pad(d.getMonth() + 1)}-${pad(d.getDate())}`;
}
export const sameDay = (a: Date | number, b: Date | number) => localDayKey(a) === localDayKey(b);

const midnight = (when: Date | number = new Date()) => new Date(when).setHours(0, 0, 0, 0);
/** Local midnight of a due day; NaN when it isn't one. */
const dueMidnight = (due: unknown) => new Date(`${due}T00:00:00`).getTime();
const daysAhead = (due: unknown) => Math.round((dueMidnight(due) - midnight()) / DAY);

/** How many days ago a task was first left open: 1 is yesterday. */
export const daysLeftOpen = ({ leftOpen, rollCount }: Pick<Task, 'leftOpen' | 'rollCount'>) =>
  Math.max(1, leftOpen ? -daysAhead(leftOpen) : Number(rollCount) || 1);
/** Where leftovers come from; true of all of them. */
export const fromWhen = (tasks: Task[]) => (tasks.every((t) => daysLeftOpen(t) === 1) ? tr('de ontem') : tr('de antes'));

/** An unreadable date hides nothing: it counts as due. */
export const isDueNow = (due: unknown) => !(daysAhead(due) > 0);

/** A day of another year names it. */
export const yearIfOther = (date: Date) => (date.getFullYear() === new Date().getFullYear() ? undefined : 'numeric');

/** When a dated item comes back: "hoje", "amanhã", a weekday, or the day and month. */
export function dueLabel(due: unknown): string {
  const days = daysAhead(due);
  if (Number.isNaN(days)) return '';
  if (days === 0) return tr('hoje');
  if (days === 1) return tr('amanhã');
  const date = new Date(dueMidnight(due));
  if (days > 1 && days < 7) return shortWeekday(date.getDay());
  return date.toLocaleDateString(locale(), { day: 'numeric', month: 'short', year: yearIfOther(date) });
}

// ---------------------------------------------------------------- hours and minutes

/** The hour by which a task must be done: "até 9h", "by 9:30am". */
export function ateHora(before: unknown): string {
  const [, hour, minutes] = /^(\d{1,2}):(\d{2})$/.exec(String(before ?? '')) ?? [];
  if (!hour) return '';
  const h = Number(hour);
  const a =
    getLang() === 'en'
      ? `${h % 12 || 12}${minutes === '00' ? '' : `:${minutes}`}${h < 12 ? 'am' : 'pm'}`
      : minutes === '00'
        ? `${h}h`
        : `${h}:${minutes}`;
  return tr('até {a}', { a });
}

/** What is left or has gone by, "4:05". */
export const stopwatch = (seconds: number) => `${Math.floor(seconds / 60)}:${pad(seconds % 60)}`;

export const clockTime = (ms: number) => new Date(ms).toLocaleTimeString(locale(), { hour: '2-digit', minute: '2-digit' });

/** When a meeting is, readable without a calendar. */
export function fmtWhen(ms: number): string {
  const a = clockTime(ms);
  const days = Math.round((midnight(ms) - midnight()) / DAY);
  if (days === 0) return tr('hoje {a}', { a });
  if (days === 1) return tr('amanhã {a}', { a });
  return `${shortWeekday(new Date(ms).getDay())} ${a}`;
}

/** The deadline shown beside an item, never inside its text. */
export function prazoDe(item: Task | InboxItem | ParkedItem): string {
  if (item.due) return dueLabel(item.due);
  return ('before' in item && ateHora(item.before)) || ('deadlineText' in item && item.deadlineText) || '';
}

/** The hour of a task in today, with the day where that is another one: "até 9h", "sex, às 10h". */
export function byWhen({ before, deadlineText = '', due, wokeFrom }: Task): string {
  const day = due || wokeFrom;
  const other = day && day !== localDayKey() && dueLabel(day);
  const hour = ateHora(before) || deadlineText;
  if (!other || hour.includes(other)) return hour;
  return hour ? `${other}, ${hour}` : due ? tr('até {a}', { a: other }) : '';
}

export function fmtMins(minutes: number): string {
  if (minutes < 1) return tr('agora');
  if (minutes < 60) return `${minutes}m`;
  return `${Math.floor(minutes / 60)}h${minutes % 60 ? ` ${minutes % 60}m` : ''}`;
}

/** How near the next meeting is. */
export function mtgBand(minutes: number | null | undefined): Band | null {
  if (minutes == null) return null;
  const limits: [number, Band][] = [
    [5, 'imminent'],
    [30, 'charged'],
    [120, 'stirring'],
    [480, 'settled'],
  ];
  return limits.find(([limit]) => minutes <= limit)?.[1] ?? 'calm';
}

// ---------------------------------------------------------------- what the record says

const entries = (data: PageData | null | undefined): Partial<Task>[] => (data?.allTasks?.() ?? []) as Partial<Task>[];

export const doneTodayCount = (data: PageData) =>
  entries(data).filter((t) => t.mine && !t.isMeeting && t.done && t.doneAt && sameDay(t.doneAt, Date.now())).length;

export const doneMap = (data: PageData) => new Set(entries(data).flatMap((t) => (t.done && t.id ? [t.id] : [])));

/** Task id → when it comes back, for those that sleep. */
export const snoozeMap = (data: PageData) =>
  new Map(entries(data).flatMap((t) => (t.id && Number(t.snoozedUntil) > Date.now() ? [[t.id, Number(t.snoozedUntil)] as const] : [])));

/** Whether breaking it into steps is offered. */
export const isTooBig = (task: Partial<Task> | null | undefined) => Number(task?.timebox) >= 45 || Number(task?.rollCount) >= 3;

/** Bumps a usage counter: names only, never content. */
export function countUse(name: string): void {
  try {
    brain.count?.(name);
  } catch {}
}
