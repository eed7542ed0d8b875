/** Captures wait for the person's decision, and a plan too big for the day waits for their choice. */
import type { InboxDecision, InboxItem, InboxToken, Place, ReviewCorrections, UndoToken } from '../bridge/records/day.ts';
import { besidesTheDay } from './deadline.ts';
import { parkedFromTask } from './parked-items.ts';
import {
  currentBlock,
  type Day,
  edited,
  fitsToday,
  INBOX_MAX_AGE_MS,
  insertAt,
  normalizeTaskOrder,
  projectIdOf,
  roomToday,
  taskIdOf,
  textOf,
  WHY,
  withdraw,
} from './state.ts';

const DECISIONS: InboxDecision[] = ['today', 'park', 'drop', 'done'];
const MOST_CHOSEN = 100;

export function decideInbox(day: Day, id: string, decision: InboxDecision, corrections: ReviewCorrections = {}): InboxToken | null {
  if (!DECISIONS.includes(decision)) return null;
  return day.kept.change((state) => {
    const index = state.inbox.findIndex((item) => item.id === id);
    if (index < 0) return null;
    const [captured] = state.inbox.splice(index, 1) as [InboxItem];
    const token: InboxToken = { kind: 'inbox', item: { ...captured }, index, decision, landed: 'dropped', capped: false };
    if (decision === 'drop') return token;

    const item = correct(captured, corrections);
    const capped = decision === 'today' && roomToday(state) === 0;
    if (decision === 'park' || capped) {
      const parked = parkedFromTask(day, item, capped ? WHY.full : WHY.byYou);
      state.parked.push(parked);
      return { ...token, landed: 'parked', parkedId: parked.id, capped };
    }
    const now = day.clock();
    const done = decision === 'done';
    const { capturedAt, deadlineText, ...task } = item;
    const words = besidesTheDay(deadlineText, task.due);
    state.tasks.push({
      ...task,
      ...(words && { deadlineText: words }),
      block: currentBlock(now),
      done,
      orderSource: 'model',
      ...(done && { doneAt: now }),
    });
    normalizeTaskOrder(state.tasks);
    return { ...token, landed: done ? 'done' : 'today', taskId: task.id };
  });
}

/** The item comes back as it was captured, corrections undone; the task of a judged promise to wherever it was. */
export function undoInbox(day: Day, token: UndoToken | null | undefined): boolean {
  if (token?.kind === 'verdict') return !token.place || putBack(day, token.place);
  if (token?.kind !== 'inbox' || !token.item?.id) return false;
  return putBack(day, { list: 'inbox', index: token.index, record: token.item });
}

function putBack(day: Day, { list, index, record }: Place): boolean {
  const id = taskIdOf(record);
  return day.kept.change((state) => {
    withdraw(state, id);
    state.inbox = state.inbox.filter((item) => item.id !== id); // a deadline may have changed there
    const there: object[] = state[list];
    insertAt(there, index, { ...record }, 0);
    normalizeTaskOrder(state.tasks);
    return true;
  }, false);
}

export function expireInbox(day: Day, now = day.clock()): number {
  const isOld = ({ capturedAt }: InboxItem) => Boolean(capturedAt) && now - capturedAt >= INBOX_MAX_AGE_MS;
  if (!day.kept.state.inbox.some(isOld)) return 0;
  return day.kept.change((state) => {
    const old = state.inbox.filter(isOld);
    state.inbox = state.inbox.filter((item) => !isOld(item));
    state.parked.push(...old.map((item) => parkedFromTask(day, item, WHY.byAge)));
    return old.length;
  }, 0);
}

/** The marked tasks enter today as far as there is room, in the plan's order; the rest is parked with its reason. */
export function chooseToday(day: Day, ids: string[]): { kept: number; parked: number } | null {
  const marked = new Set(Array.isArray(ids) ? ids.slice(0, MOST_CHOSEN).map(String) : []);
  return day.kept.change((state) => {
    const { choosing } = state;
    if (!choosing.length) return null;
    let kept = 0;
    for (const task of choosing) {
      const isMarked = marked.has(task.id);
      if (isMarked && fitsToday(state, task)) {
        // chosen for today is decided: the morning review has nothing more to ask
        const { stood, ...chosen } = task;
        state.tasks.push({ ...chosen, carried: false });
        kept++;
      } else state.parked.push(parkedFromTask(day, task, isMarked ? WHY.full : WHY.notMarked));
    }
    state.choosing = [];
    normalizeTaskOrder(state.tasks);
    return { kept, parked: choosing.length - kept };
  });
}

/** A corrected person is also the project that the task is listed under. */
function correct(item: InboxItem, { text, person }: ReviewCorrections): InboxItem {
  const name = textOf(person, 100);
  return { ...item, text: edited(text, item.text), ...(name && { person: name, project: name, projectId: projectIdOf(name) }) };
}
