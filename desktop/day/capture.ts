/** Captured tasks join the day without rebuilding it: a screen capture, a promise of the radar, a quick capture. */
import type { AddedTask, CapturedTask, InboxItem, ParkedItem, Task } from '../bridge/records/day.ts';
import { personalizeDuration } from './learning.ts';
import { parkedFromTask } from './parked-items.ts';
import {
  cleanDue,
  cleanReason,
  currentBlock,
  type Day,
  impUrgency,
  isOthers,
  kindReason,
  numberOf,
  OWNERSHIPS,
  oneOf,
  projectIdOf,
  recordsOf,
  roomToday,
  TINTS,
  textOf,
  WHY,
} from './state.ts';

export function addTasks(day: Day, tasks: CapturedTask[]): number | null {
  return addTasksDetailed(day, tasks)?.length ?? null;
}

export function addTasksDetailed(
  day: Day,
  tasks: CapturedTask[],
  { origin = 'manual', to }: { origin?: string; to?: 'inbox' | 'today' } = {},
): AddedTask[] | null {
  const captures = recordsOf<CapturedTask>(tasks).filter((capture) => textOf(capture.text));
  if (!captures.length) return [];
  return day.kept.change((state) => {
    const added: AddedTask[] = [];
    for (const capture of captures) {
      const text = textOf(capture.text);
      const known = [...state.tasks.filter((task) => !task.done), ...state.inbox, ...state.choosing];
      const due = cleanDue(capture.due, day.clock());
      // the same words for a later day are another task
      if (known.some((task) => task.text === text && (!due || due === task.due))) continue;
      if (!isOthers(capture)) {
        const task = ownTask(day, capture, textOf(origin, 40));
        added.push(to === 'inbox' ? toInbox(day, task) : toToday(day, task));
      } else if (!state.parked.some((item) => item.text === text)) {
        const item = othersTask(day, capture, textOf(origin, 40));
        state.parked.push(item);
        added.push({ ...item, landed: 'parked' });
      }
    }
    return added;
  });
}

function toInbox(day: Day, { block, sortOrder, orderSource, ...task }: Task): AddedTask {
  const item: InboxItem = { ...task, capturedAt: day.clock() };
  day.kept.state.inbox.push(item);
  return { ...item, landed: 'inbox' };
}

function toToday(day: Day, task: Task): AddedTask {
  const { state } = day.kept;
  if (roomToday(state) > 0) {
    state.tasks.push(task);
    return { ...task, landed: 'today' };
  }
  const item = parkedFromTask(day, task, WHY.full);
  state.parked.push(item);
  return { ...task, landed: 'parked', parkedId: item.id };
}

function ownTask(day: Day, capture: CapturedTask, captureOrigin: string): Task {
  const { tasks, learning } = day.kept.state;
  const now = day.clock();
  const kind = textOf(capture.kind) || 'admin';
  const due = cleanDue(capture.due, now);
  const deadlineText = textOf(capture.deadline_text, 40);
  return {
    id: day.ids('c'),
    ...whatAndWho(capture),
    tint: TINTS[tasks.length % TINTS.length]!,
    mine: true,
    isMeeting: false,
    isBigRock: false,
    kind,
    ownership: oneOf(capture.ownership, OWNERSHIPS) ?? 'me',
    before: /^\d\d:\d\d$/.test(capture.before ?? '') ? capture.before! : '',
    block: currentBlock(now),
    reason: kindReason(kind, false),
    reasonText: cleanReason(capture.reason) || 'capturada agora',
    done: false,
    captureOrigin,
    ...(due && { due }),
    ...(deadlineText && { deadlineText }),
    ...personalizeDuration({ kind, project: textOf(capture.project) }, capture.timebox_min, learning),
    sortOrder: tasks.length,
    orderSource: 'model',
  };
}

function othersTask(day: Day, capture: CapturedTask, captureOrigin: string): ParkedItem {
  const { tasks, parked } = day.kept.state;
  return {
    id: day.ids('p'),
    ...whatAndWho(capture),
    tint: TINTS[(tasks.length + parked.length) % TINTS.length]!,
    mine: false,
    est_min: numberOf(capture.timebox_min, 0),
    kind: textOf(capture.kind) || 'delegated',
    ownership: 'them',
    why: cleanReason(capture.reason) || WHY.someoneElse,
    captureOrigin,
  };
}

function whatAndWho(capture: CapturedTask) {
  const project = textOf(capture.project);
  const importance = numberOf(capture.importance, 3);
  return {
    text: textOf(capture.text),
    project: project || 'Geral',
    projectId: projectIdOf(project),
    person: textOf(capture.person, 100),
    importance,
    urgency: impUrgency(importance),
  };
}
