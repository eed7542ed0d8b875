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
import { besidesTheDay } from './deadline.ts';
import { learnedPlace, personalizeDuration } from './learning.ts';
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
    next.tasks.push(...state.tasks.filter((task) => task.done));
    normalizeTaskOrder(next.tasks);
    become(state, next);
    return count;
  });
  if (ended && entered !== null) wakeScheduled(day, now);
  return entered;
}

function planned(day: Day, state: DayState, plan: Partial<DayPlan>, now: number): DayState {
  const open = openByText(state);
  const tint = projectTints();
  const { own, theirs, total } = entriesOf(plan, open);
  const drafts = own.map((entry, i) => planTask(entry, i, total, tint, state.learning));
  const places = drafts.map((draft) => open.get(keyOf(draft))?.shift());
  const earlier = places.filter((task) => task !== undefined);
  const fresh = drafts
    .map((task, i) => ({ task, isNew: !places[i], place: learnedPlace(task, i, drafts.length, state.learning) }))
    .filter(({ isNew }) => isNew)
    .sort((a, b) => a.place - b.place)
    .map(({ task }) => task);

  const entries = [...recordsOf<PlanParkedItem>(plan.parked), ...theirs].filter((entry) => textOf(entry.text));
  const parked = entries.map((entry) => planParked(entry, tint, now));
  const stay = keepParked(day, state, parked, fresh, earlier);
  for (const item of parked) item.id ||= day.ids('p');
  for (const task of fresh) task.id ||= day.ids('t');

  // what was in today keeps its place in the plan; the new tasks share the places between
  const unplaced = [...fresh];
  const tasks = places.map((task) => task ?? unplaced.shift()!);
  normalizeTaskOrder(tasks);
  const fits = tasks.length <= TODAY_CAP;
  return {
    ...emptyDay(),
    tasks: fits ? tasks : [],
    choosing: fits ? [] : tasks,
    parked: [...parked, ...stay],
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

/** Two open tasks may say the same, each with its own promise. */
function openByText({ tasks }: DayState): Map<string, Task[]> {
  const open = new Map<string, Task[]>();
  for (const task of tasks) if (!task.done) open.set(keyOf(task), [...(open.get(keyOf(task)) ?? []), task]);
  return open;
}

/** The person's own entries and somebody else's; a task that is open in today is the person's own. */
function entriesOf(plan: Partial<DayPlan>, open: Map<string, Task[]>) {
  const own: PlannedTask[] = [];
  const theirs: PlanParkedItem[] = [];
  for (const entry of recordsOf<PlannedTask>(plan.today)) {
    if (!textOf(entry.text)) continue;
    if (open.has(keyOf(entry)) || !isOthers(entry)) own.push(entry);
    else theirs.push({ ...entry, est_min: entry.timebox_min, why: textOf(entry.reason) || WHY.someoneElse });
  }
  const total = own.length;
  const [rock] = recordsOf<PlannedTask>([plan.big_rock]);
  if (!rock || !textOf(rock.text) || isOthers(rock)) return { own, theirs, total };
  return { own: [rock, ...own.filter((entry) => textOf(entry.text) !== textOf(rock.text))], theirs, total };
}

/**
 * What was parked stays parked. A new entry of the plan that names such an item takes over its identity, its day and
 * its person; a repeated text is dropped only where no task of its own hangs on it.
 */
function keepParked(day: Day, state: DayState, parked: ParkedItem[], fresh: Task[], earlier: Task[]): ParkedItem[] {
  const named = new Map<string, Task | ParkedItem>([...parked, ...fresh].map((entry) => [entry.text, entry]));
  const covered = new Set([...named.keys(), ...earlier.map((task) => textOf(task.text))]);
  const taskIds = new Set([...earlier, ...state.inbox, ...state.tasks.filter((task) => task.done)].map((task) => task.id));
  const parkedIds = new Set<string>();
  const displaced = state.choosing.map((task) => parkedFromTask(day, task, WHY.earlierDump));

  return [...state.parked, ...displaced].filter((item) => {
    const text = textOf(item.text);
    const entry = named.get(text);
    if (!text || (!entry && covered.has(text) && !item.originalTaskId)) return false;
    // older files count their items from p0 in every plan
    if (parkedIds.has(item.id)) item.id = day.ids('ps');
    parkedIds.add(item.id);
    covered.add(text);
    if (!entry) return true;
    takeOver(entry, item, taskIds);
    named.delete(text);
    return false;
  });
}

function takeOver(entry: Task | ParkedItem, item: ParkedItem, taskIds: Set<string>) {
  const { originalTaskId, person, captureOrigin, due, deadlineText } = item;
  if ('est_min' in entry) {
    entry.id = item.id;
    if (originalTaskId) entry.originalTaskId = originalTaskId;
  } else if (originalTaskId && !taskIds.has(originalTaskId)) {
    entry.id = originalTaskId;
    taskIds.add(originalTaskId);
  }
  if (person) entry.person = person;
  if (captureOrigin) entry.captureOrigin = captureOrigin;
  if (due && !entry.due) entry.due = due;
  if (deadlineText) entry.deadlineText ||= deadlineText;
}

/** Without an id yet. */
function planTask(entry: PlannedTask, index: number, total: number, tint: Tint, learning: LearningTables): Task {
  const project = textOf(entry.project);
  const before = textOf(entry.before);
  const kind = textOf(entry.kind) || 'deep';
  const importance = numberOf(entry.importance, 3);
  const deadlineText = besidesTheDay(entry.deadline_text);
  return {
    id: '',
    text: textOf(entry.text),
    project: project || 'Geral',
    projectId: projectIdOf(project),
    tint: tint(project),
    mine: true,
    isMeeting: false,
    isBigRock: false,
    kind,
    ownership: oneOf(entry.ownership, OWNERSHIPS) ?? 'me',
    importance,
    urgency: impUrgency(importance),
    before,
    block: bandFor(before, index, total),
    reason: kindReason(kind, Boolean(entry.deadline_text || before)),
    reasonText: cleanReason(entry.reason) || cleanReason(entry.deadline_text) || 'no seu tempo',
    done: false,
    ...(deadlineText && { deadlineText }),
    ...personalizeDuration({ kind, project }, entry.timebox_min, learning),
    orderSource: 'model',
  };
}

function planParked(entry: PlanParkedItem, tint: Tint, now: number): ParkedItem {
  const project = textOf(entry.project);
  const kind = textOf(entry.kind) || 'admin';
  const deadlineText = besidesTheDay(entry.deadline_text);
  return {
    id: '',
    text: textOf(entry.text),
    project,
    tint: tint(project),
    mine: false,
    est_min: numberOf(entry.est_min, 0),
    kind,
    ownership: oneOf(entry.ownership, OWNERSHIPS) ?? (kind === 'delegated' ? 'them' : 'unclear'),
    importance: numberOf(entry.importance, 2),
    urgency: oneOf(entry.urgency, URGENCIES) ?? 'calm',
    why: textOf(entry.why),
    due: cleanDue(entry.due, now),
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
