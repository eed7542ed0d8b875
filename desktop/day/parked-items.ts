/** The two ways between today and the guardadas: a task becomes an item, and an item a task again. */
import type { InboxItem, ParkedItem, Task } from '../bridge/records/day.ts';
import { dayKey } from '../time/day-key.ts';
import { besidesTheDay } from './deadline.ts';
import { cleanDue, currentBlock, type Day, isTaken, numberOf, oneOf, projectIdOf, TINTS, textOf, URGENCIES, WHY } from './state.ts';

export function parkedFromTask(day: Day, task: Task | InboxItem, why = WHY.byYou): ParkedItem {
  const now = day.clock();
  const due = cleanDue(task.due || task.wokeFrom, now);
  const today = dayKey(now);
  const deadlineText = !due || due >= today ? besidesTheDay(task.deadlineText, due) : ''; // an hour of a day gone by says nothing
  return {
    id: day.ids('pk'),
    text: task.text,
    project: task.project,
    projectId: task.projectId,
    originalTaskId: task.id,
    person: task.person ?? '',
    tint: task.tint,
    mine: false,
    est_min: task.timebox || 0,
    kind: task.kind || 'admin',
    importance: numberOf(task.importance, 3),
    urgency: oneOf(task.urgency, URGENCIES) ?? 'settled',
    why,
    ...(due > today && { due }),
    ...(deadlineText && { deadlineText }),
    ...(deadlineText && due === today && { wokeFrom: due }),
    // without it a quick capture would be taken for an old promise once it is back
    ...(task.captureOrigin && { captureOrigin: task.captureOrigin }),
  };
}

/** The task takes back the id that it was parked under, so that its promise stays linked. */
export function taskFromParked(day: Day, item: ParkedItem, prefix: string) {
  const { state } = day.kept;
  const { originalTaskId: old, captureOrigin, deadlineText, wokeFrom } = item;
  const project = textOf(item.project) || 'Geral';
  const now = day.clock();
  return {
    id: old && !isTaken(state, old) ? old : day.ids(prefix),
    text: textOf(item.text),
    project,
    projectId: projectIdOf(textOf(item.projectId) || project),
    tint: item.tint || TINTS[state.tasks.length % TINTS.length]!,
    mine: true,
    isMeeting: false,
    isBigRock: false,
    kind: item.kind || 'admin',
    before: '',
    block: currentBlock(now),
    done: false,
    ...(item.due && item.due > dayKey(now) && { due: item.due }), // brought back before its day
    ...(deadlineText && { deadlineText }),
    ...(wokeFrom && { wokeFrom }),
    ...(captureOrigin && { captureOrigin }),
  } satisfies Partial<Task>;
}
