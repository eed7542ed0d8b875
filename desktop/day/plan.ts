/** A brain dump's plan becomes the day: what was open or parked and is named again stays what it was. */
import type {
  Block,
  DayPlan,
  DayState,
  LearningTables,
  ParkedItem,
  PlannedTask,
  PlanParkedItem,
  PushbackNote,
  Task,
} from '../bridge/records/day.ts';
import { dayKey } from '../time/day-key.ts';
import { besidesTheDay } from './deadline.ts';
import { asSaid, learnedPlace, personalizeDuration } from './learning.ts';
import { carryOver, hasEnded, wakeScheduled } from './new-day.ts';
import { parkedFromTask } from './parked-items.ts';
import {
  become,
  blockAt,
  cleanDue,
  cleanReason,
  type Day,
  emptyDay,
  impUrgency,
  isOthers,
  isOwnOpen,
  kindReason,
  normalizeTaskOrder,
  numberOf,
  OWNERSHIPS,
  oneOf,
  projectIdOf,
  recordsOf,
  TINTS,
  TODAY_CAP,
  textOf,
  URGENCIES,
  WHY,
} from './state.ts';

type Tint = (project: string) => string;

export function savePlan(day: Day, plan: DayPlan | null | undefined): number | null {
  // a plan opens its own day: one that ended since the last check would never be closed
  const now = day.clock();
  const ended = hasEnded(day.kept.state, now);
  if (ended && !carryOver(day, now)) return null;

  const entered = day.kept.change((state) => {
    const next = planned(day, state, plan ?? {}, now);
    const count = next.tasks.length;
    // done, or nothing that a plan could name
    next.tasks.push(...state.tasks.filter((task) => !isOwnOpen(task)));
    normalizeTaskOrder(next.tasks);
    become(state, next);
    return count;
  });
  if (ended && entered !== null) wakeScheduled(day, now);
  return entered;
}

/** Each entry is paired with the task or the guardada that it names; then every new record is made, with its final id. */
function planned(day: Day, state: DayState, plan: Partial<DayPlan>, now: number): DayState {
  const stood = state.tasks.filter(isOwnOpen);
  const open = [...stood, ...state.choosing];
  const { own, theirs, total } = entriesOf(plan, open);
  const later = [...recordsOf<PlanParkedItem>(plan.parked), ...theirs].filter((entry) => textOf(entry.text));

  const standing = own.map((entry) => take(open, (task) => keyOf(task) === keyOf(entry)));
  const unchosen = state.choosing.filter((task) => open.includes(task));
  const kept = [...state.parked, ...unchosen.map((task) => parkedFromTask(day, task, WHY.earlierDump))];
  const back = own.map((entry, i) => (standing[i] ? undefined : take(kept, names(entry, now, dayKey(now)))));
  const again = later.map((entry) => take(kept, names(entry, now)));

  const tint = projectTints();
  const taken = new Set([...standing, ...state.inbox, ...state.tasks].map((task) => task?.id));
  const idOf = ({ originalTaskId: id }: Partial<ParkedItem> = {}) => (id && !taken.has(id) && taken.add(id) ? id : day.ids('t'));
  const tasks = own.map((entry, i) => {
    const given = { tint: tint(textOf(entry.project)), block: bandFor(textOf(entry.before), i, total) };
    const deadline = deadlineOf(entry, now);
    const task = standing[i];
    return task ? withDeadline(task, deadline) : newTask(entry, { id: idOf(back[i]), ...given, ...deadline }, back[i], state.learning);
  });
  const parked = later.map((entry, i) =>
    newParked(entry, { id: again[i]?.id ?? day.ids('p'), tint: tint(textOf(entry.project)) }, again[i], now),
  );

  const ordered = inLearnedOrder(tasks, standing, state.learning);
  normalizeTaskOrder(ordered);
  const fits = ordered.length <= TODAY_CAP;
  for (const task of ordered) {
    if (fits) delete task.stood;
    else if (stood.includes(task)) task.stood = true;
  }
  return {
    ...emptyDay(),
    tasks: fits ? ordered : [],
    choosing: fits ? [] : ordered,
    parked: [...parked, ...withoutRepeats(day, kept, [...parked, ...ordered])],
    inbox: state.inbox,
    pushback: recordsOf<PushbackNote>(plan.pushback)
      .map(({ text, message }) => ({ text: textOf(text), message: textOf(message) }))
      .filter(({ text }) => text),
    note: textOf(plan.note),
    learning: state.learning,
    savedAt: now,
    capturedAt: now,
    ...(Array.isArray(state.closedDays) && { closedDays: state.closedDays }),
  };
}

/** The person's own entries and somebody else's; a task that is open already is the person's own. */
function entriesOf(plan: Partial<DayPlan>, open: Task[]) {
  const known = new Set(open.map(keyOf));
  const own: PlannedTask[] = [];
  const theirs: PlanParkedItem[] = [];
  for (const entry of recordsOf<PlannedTask>(plan.today)) {
    if (!textOf(entry.text)) continue;
    if (known.has(keyOf(entry)) || !isOthers(entry)) own.push(entry);
    else theirs.push({ ...entry, est_min: entry.timebox_min, why: textOf(entry.reason) || WHY.someoneElse });
  }
  const total = own.length;
  const [rock] = recordsOf<PlannedTask>([plan.big_rock]);
  if (!rock || !textOf(rock.text) || isOthers(rock)) return { own, theirs, total };
  return { own: [rock, ...own.filter((entry) => textOf(entry.text) !== textOf(rock.text))], theirs, total };
}

/** Two tasks may say the same, each with its own promise: each is named once. */
function take<T>(list: T[], isIt: (one: T) => boolean): T | undefined {
  const index = list.findIndex(isIt);
  return index < 0 ? undefined : list.splice(index, 1)[0];
}

/** "regar as plantas" of today isn't that of Friday; an entry without any day may be. */
function names(entry: PlannedTask | PlanParkedItem, now: number, otherwise = '') {
  const due = cleanDue(entry.due, now) || otherwise;
  return (item: ParkedItem) => textOf(item.text) === textOf(entry.text) && (!item.due || !due || item.due === due);
}

/** What a guardada gives to the entry that names it again. */
function handedOn({ person, captureOrigin, due, deadlineText, wokeFrom }: Partial<ParkedItem> = {}) {
  return {
    ...(person && { person }),
    ...(captureOrigin && { captureOrigin }),
    ...(due && { due }),
    ...(deadlineText && { deadlineText }),
    ...(wokeFrom && { wokeFrom }),
  };
}

/** What was there keeps its place in the plan; the new tasks share the places between, as the person taught. */
function inLearnedOrder(tasks: Task[], standing: (Task | undefined)[], learning: LearningTables): Task[] {
  const fresh = tasks
    .map((task, i) => ({ task, place: learnedPlace(task, i, tasks.length, learning) }))
    .filter(({ task }) => !standing.includes(task))
    .sort((a, b) => a.place - b.place);
  return tasks.map((task) => (standing.includes(task) ? task : fresh.shift()!.task));
}

/** A repeated text is dropped only where neither a day nor a task of its own hangs on it. */
function withoutRepeats(day: Day, kept: ParkedItem[], there: (Task | ParkedItem)[]): ParkedItem[] {
  const texts = new Set(there.map(({ text }) => textOf(text)));
  const ids = new Set(there.map(({ id }) => id));
  return kept.filter((item) => {
    const text = textOf(item.text);
    if (!text || (texts.has(text) && !item.due && !item.originalTaskId)) return false;
    texts.add(text);
    // older files count their items from p0 in every plan
    if (ids.has(item.id)) item.id = day.ids('ps');
    ids.add(item.id);
    return true;
  });
}

type Given = Pick<Task, 'id' | 'tint' | 'block' | 'before' | 'due' | 'deadlineText'>;
function newTask(entry: PlannedTask, given: Given, back: ParkedItem | undefined, learning: LearningTables): Task {
  const project = textOf(entry.project);
  const kind = textOf(entry.kind) || 'deep';
  const importance = numberOf(entry.importance, 3);
  return {
    ...given,
    text: textOf(entry.text),
    project: project || 'Geral',
    projectId: projectIdOf(project),
    mine: true,
    isMeeting: false,
    isBigRock: false,
    kind,
    ownership: oneOf(entry.ownership, OWNERSHIPS) ?? 'me',
    importance,
    urgency: impUrgency(importance),
    reason: kindReason(kind, Boolean(entry.deadline_text || given.before)),
    reasonText: cleanReason(entry.reason) || cleanReason(entry.deadline_text) || 'no seu tempo',
    done: false,
    ...(entry.timebox_said ? asSaid(entry.timebox_min) : personalizeDuration({ kind, project }, entry.timebox_min, learning)),
    orderSource: 'model',
    ...handedOn(back),
  };
}

/** By when a task of today must be done: an hour, a later day, and what else its words say. */
function deadlineOf(entry: PlannedTask, now: number): Pick<Task, 'before' | 'due' | 'deadlineText'> {
  const due = cleanDue(entry.due, now);
  const deadlineText = besidesTheDay(entry.deadline_text, due);
  return { before: textOf(entry.before), ...(due > dayKey(now) && { due }), ...(deadlineText && { deadlineText }) };
}

/** Said again with its hour or day, a task gets what it hadn't. */
function withDeadline(task: Task, { before, due, deadlineText }: ReturnType<typeof deadlineOf>): Task {
  task.before ||= before;
  if (due) task.due ||= due;
  if (deadlineText) task.deadlineText ||= deadlineText;
  return task;
}

function newParked(entry: PlanParkedItem, given: Pick<ParkedItem, 'id' | 'tint'>, again: ParkedItem | undefined, now: number): ParkedItem {
  const kind = textOf(entry.kind) || 'admin';
  const due = cleanDue(entry.due, now);
  const deadlineText = besidesTheDay(entry.deadline_text, due);
  return {
    ...given,
    text: textOf(entry.text),
    project: textOf(entry.project),
    mine: false,
    est_min: numberOf(entry.est_min, 0),
    kind,
    ownership: oneOf(entry.ownership, OWNERSHIPS) ?? (kind === 'delegated' ? 'them' : 'unclear'),
    importance: numberOf(entry.importance, 2),
    urgency: oneOf(entry.urgency, URGENCIES) ?? 'calm',
    why: textOf(entry.why),
    due,
    ...(again?.originalTaskId && { originalTaskId: again.originalTaskId }),
    ...handedOn(again),
    ...(due && { due }),
    ...(deadlineText && { deadlineText }),
  };
}

/** The part of the day that a task's hour limit names, else its place in the plan. */
function bandFor(before: string, index: number, total: number): Block {
  const hour = /^(\d{1,2}):/.exec(before);
  if (hour) return blockAt(Number(hour[1]));
  const place = total > 1 ? index / (total - 1) : 0;
  return place < 0.34 ? 'morning' : place < 0.7 ? 'afternoon' : 'evening';
}

function projectTints(): Tint {
  const given = new Map<string, string>();
  return (project) => {
    const key = project.toLowerCase() || 'inbox';
    if (!given.has(key)) given.set(key, TINTS[given.size % TINTS.length]!);
    return given.get(key)!;
  };
}

function keyOf(entry: { text: string }): string {
  return textOf(entry.text).toLowerCase();
}
