/** What the person changes on today's list. Nothing here adds a task to the day but the steps of a split one. */
import type { ArrangeEntry, Block, LearningSummary, SplitStep, Task } from '../bridge/records/day.ts';
import { learnDuration, learnOrder } from './learning.ts';
import {
  BANDS,
  become,
  clamp,
  type Day,
  edited,
  emptyDay,
  isOwnOpen,
  normalizeTaskOrder,
  numberOf,
  oneOf,
  projectIdOf,
  recordsOf,
  textOf,
  URGENCIES,
} from './state.ts';

const MOST_STEPS = 4;
const MOST_ARRANGED = 200;

export function setDone(day: Day, id: string, done: boolean, now = day.clock()): boolean {
  return alterTask(day, id, (task) => {
    task.done = Boolean(done);
    if (done) task.doneAt = now;
    else delete task.doneAt;
  });
}

export function setSnoozedUntil(day: Day, id: string, until: number): boolean {
  return alterTask(day, id, (task) => {
    if (Number(until) > day.clock()) task.snoozedUntil = Number(until);
    else delete task.snoozedUntil;
  });
}

export function setBlock(day: Day, id: string, block: Block): boolean {
  if (!BANDS.includes(block)) return false;
  return alterTask(day, id, (task) => {
    task.block = block;
  });
}

export function removeTask(day: Day, id: string): Task | null {
  return day.kept.change(({ tasks }) => {
    const index = tasks.findIndex((task) => task.id === id);
    return index < 0 ? null : tasks.splice(index, 1)[0]!;
  });
}

/** Everything goes but what the person taught. */
export function clearTasks(day: Day): boolean {
  return day.kept.change((state) => {
    become(state, { ...emptyDay(), learning: state.learning });
    return true;
  }, false);
}

export function updateTask(day: Day, id: string, patch: Partial<Task> = {}): Task | null {
  const { learning } = day.kept.state;
  const saved = alterTask(day, id, (task) => {
    task.text = edited(patch.text, task.text);
    const project = textOf(patch.project, 100);
    if (project) Object.assign(task, { project, projectId: projectIdOf(project) });
    if (isGiven(patch.timebox)) {
      const minutes = clamp(Math.round(numberOf(patch.timebox, 0)), 0, 480);
      if (minutes > 0 && minutes !== task.timebox) learnDuration(learning, task, minutes, day.clock());
      Object.assign(task, { timebox: minutes, timeboxSource: 'user' });
    }
    mark(task, patch);
    task.block = oneOf(patch.block, BANDS) ?? task.block;
  });
  return saved ? { ...day.kept.state.tasks.find((task) => task.id === id)! } : null;
}

export function reorderTask(
  day: Day,
  id: string,
  targetId: string,
  block: Block | '',
  placement: 'before' | 'after' | 'top' = 'before',
): Task | null {
  return day.kept.change(({ tasks, learning }) => {
    const from = tasks.findIndex((task) => task.id === id && !task.isMeeting);
    if (from < 0) return null;
    const [task] = tasks.splice(from, 1) as [Task];
    task.block = oneOf(block, BANDS) ?? task.block;

    const target = tasks.findIndex((one) => one.id === targetId);
    let to = tasks.length;
    if (placement === 'top') to = 0;
    else if (targetId === id) to = from;
    else if (target >= 0) to = placement === 'after' ? target + 1 : target;
    else if (!targetId) to = tasks.findLastIndex((one) => !one.isMeeting && one.block === task.block) + 1 || tasks.length;
    tasks.splice(to, 0, task);

    normalizeTaskOrder(tasks, 'user');
    learnOrder(learning, tasks, day.clock());
    return { ...task };
  });
}

/** The order that the person chose for open tasks, with the marks they set; the rest follows as it was. */
export function arrangeToday(day: Day, entries: ArrangeEntry[]): { arranged: number } | null {
  return day.kept.change((state) => {
    const chosen = new Set<Task>();
    for (const entry of recordsOf<ArrangeEntry>(entries).slice(0, MOST_ARRANGED)) {
      const task = state.tasks.find((one) => one.id === entry.id && isOwnOpen(one));
      if (!task || chosen.has(task)) continue;
      mark(task, entry);
      chosen.add(task);
    }
    if (!chosen.size) return null;
    state.tasks = [...chosen, ...state.tasks.filter((task) => !chosen.has(task))];
    normalizeTaskOrder(state.tasks, 'user');
    learnOrder(state.learning, state.tasks, day.clock());
    return { arranged: chosen.size };
  });
}

/** The steps take the task's place in the list, and one place of the day between them. */
export function splitTaskInto(day: Day, id: string, steps: SplitStep[]): Task[] | null {
  const wanted = recordsOf<SplitStep>(steps).filter((step) => textOf(step.text));
  if (!wanted.length) return null;
  return day.kept.change(({ tasks }) => {
    const index = tasks.findIndex((task) => task.id === id);
    if (index < 0) return null;
    const { doneAt, leftOpen, ...whole } = tasks[index]!;
    const made = wanted.slice(0, MOST_STEPS).map((step) => ({
      ...whole,
      id: day.ids('sp'),
      text: textOf(step.text),
      timebox: Math.max(0, numberOf(step.timebox_min, 0)),
      isBigRock: false,
      done: false,
      carried: false,
      rollCount: 0,
      snoozedUntil: 0,
      splitFrom: whole.text,
    }));
    tasks.splice(index, 1, ...made);
    normalizeTaskOrder(tasks);
    return made.map((step) => ({ ...step }));
  });
}

export function getLearningSummary(day: Day): LearningSummary {
  const { durationCorrections, orderCorrections } = day.kept.state.learning;
  return { durationCorrections, orderCorrections };
}

export function resetLearning(day: Day): boolean {
  return day.kept.change((state) => {
    state.learning = emptyDay().learning;
    return true;
  }, false);
}

function alterTask(day: Day, id: string, alter: (task: Task) => void): boolean {
  return day.kept.change(({ tasks }) => {
    const task = tasks.find((one) => one.id === id);
    if (!task) return false;
    alter(task);
    return true;
  }, false);
}

/** The marks of the person; anything else leaves them as they are. */
function mark(task: Task, { importance, urgency }: Pick<Partial<Task>, 'importance' | 'urgency'>) {
  if (isGiven(importance)) task.importance = clamp(Math.round(numberOf(importance, 3)), 1, 5);
  task.urgency = oneOf(urgency, URGENCIES) ?? task.urgency;
}

function isGiven(value: unknown): boolean {
  return value !== undefined && value !== null;
}
