/** What the screens can do to the day. Each is one request, and says by itself what failed or offers to take it back. */
import type { CalendarEvent, HiddenMeeting } from '../../desktop/bridge/records/calendars.ts';
import type {
  ArrangeEntry,
  InboxDecision,
  ParkedItem,
  ReviewCorrections,
  SplitStep,
  Task,
  UndoToken,
} from '../../desktop/bridge/records/day.ts';
import type { MeetingTask, PageData, TomorrowMeeting } from '../../desktop/bridge/records/page.ts';
import type { Change } from './change.ts';
import { countUse, HOUR } from './day-texts.ts';
import { announceDone } from './dom-names.ts';
import { type PageBrain, tr } from './globals.ts';
import type { Store } from './store.ts';
import type { Toast } from './toast.ts';

interface Needs {
  brain: PageBrain;
  store: Store;
  change: Change;
  toast: Toast;
  openTasks: () => Task[];
  reward: () => number; // how strongly the pet celebrates
  cheer: () => void;
}
export type DayActions = ReturnType<typeof createActions>;

/**
 * Nearly all the actions go through `change`, which adopts the answered record and says what
 * failed, so they only add the undo offer. Those that bypass it have to handle a rejected request
 * themselves.
 */
export function createActions({ brain, store, change, toast, openTasks, reward, cheer }: Needs) {
  const refresh = async (): Promise<PageData | null> => {
    // Null when the bridge has no `getData` or the request fails; it doesn't reject for that, so
    // the callers await it without a catch.
    const fresh = (await brain.getData?.().catch(() => null)) ?? null;
    store.adopt(fresh);
    return fresh;
  };

  async function markDone(id: string, via?: 'box' | 'row' | 'menu' | 'focus'): Promise<boolean> {
    // Taken before the request, while the store still holds the old day: with 3 done, `count` is
    // 4. `dayDone` is true when no open task but this one is left.
    const detail = {
      count: store.get().doneToday + 1,
      reward: reward(),
      dayDone: openTasks().every((t) => t.id === id),
    };
    // the pets celebrate before they hear the new counts
    const saved = () => announceDone(detail);
    if (brain.setDone) {
      // `change` calls `saved` only after a good answer and before it adopts the record. On
      // failure nothing is counted or celebrated, and the toast has already spoken.
      if (!(await change(brain.setDone(id, true), tr('Não consegui salvar a tarefa.'), saved))) return false;
    } else {
      // Without the operation the page keeps the tick in its own store only, in the same order:
      // announce first, then the new counts.
      saved();
      store.ahead({ done: new Set([...store.get().done, id]), doneToday: detail.count });
    }
    if (via) countUse(`done_${via}`);
    if (detail.dayDone) countUse('day_complete');
    cheer();
    toast.offerUndo(tr('feita'), () => reopen(id), { small: true });
    return true;
  }
  const reopen = (id: string) => change(brain.setDone?.(id, false), tr('Não consegui desfazer.'));

  // ---------------------------------------------------------------- "lembrar em 1h"

  /** The row shows it at once; the answer's record then says what holds. */
  async function sleep(id: string, until: number, failure: string): Promise<boolean> {
    // Works on a copy, so that the map already in the store is not changed under those who read
    // it.
    const snoozed = new Map(store.get().snoozed);
    // A time that has passed, or the 0 from `wakeNow`, takes the entry out instead of storing it.
    if (until > Date.now()) snoozed.set(id, until);
    else snoozed.delete(id);
    store.ahead({ snoozed });
    if (await change(brain.snoozeTask?.(id, until), failure)) return true;
    // The store already shows a state that wasn't saved, so the record is fetched again to replace
    // it.
    await refresh();
    return false;
  }
  const sleepsUntil = (id: string) => store.get().snoozed.get(id) ?? 0;

  async function notNow(id: string): Promise<boolean> {
    // Must be read before `sleep` overwrites it, because the undo goes back to it. A task asleep
    // until 15:00 and put off at 14:30 moves to 15:30, and undo returns it to 15:00; one that was
    // awake has 0 here and undo wakes it.
    const before = sleepsUntil(id);
    const failure = tr('Não consegui adiar a tarefa.');
    if (!(await sleep(id, Date.now() + HOUR, failure))) return false;
    toast.offerUndo(tr('Tarefa adiada por 1 hora.'), () => sleep(id, before, failure));
    return true;
  }
  async function wakeNow(id: string): Promise<boolean> {
    const before = sleepsUntil(id);
    const failure = tr('Não consegui trazer a tarefa de volta.');
    if (!(await sleep(id, 0, failure))) return false;
    // If the old time has passed when undo is pressed, nothing is sent: the task would be awake by
    // then anyway.
    toast.offerUndo(tr('Tarefa voltou para agora.'), () => before > Date.now() && sleep(id, before, failure));
    return true;
  }

  // ---------------------------------------------------------------- the day's shape

  async function chooseToday(ids: string[]): Promise<boolean> {
    const answer = await change(brain.chooseToday?.(ids), tr('Não consegui salvar a escolha.'));
    if (answer && answer.parked > 0)
      toast.offerNotice(answer.parked === 1 ? tr('1 foi pras guardadas.') : tr('{a} foram pras guardadas.', { a: answer.parked }));
    return Boolean(answer);
  }
  const moveToTop = async (task: Task) =>
    Boolean(await change(brain.reorderTask?.(task.id, '', task.block, 'top'), tr('Não consegui salvar a nova ordem.')));
  const arrangeToday = async (entries: ArrangeEntry[]) =>
    Boolean(await change(brain.arrangeToday?.(entries), tr('Não consegui salvar a ordem.')));
  const adjustTask = async (id: string, patch: Partial<Task>) =>
    Boolean(await change(brain.updateTask?.(id, patch), tr('Não consegui salvar o ajuste.')));

  // Takes the token now and answers the handler that the toast calls later. The day is fetched
  // again whether the undo worked or not.
  const backToToday = (token: UndoToken) => async () => {
    const done = await Promise.resolve(brain.triageUndo?.(token)).catch(() => false);
    if (!done) toast.offerNotice(tr('Não consegui desfazer.'));
    await refresh();
  };
  /** What fails is said where the steps were offered. */
  async function splitTask(id: string, steps: SplitStep[]) {
    // Bypasses `change`, which would show a toast on failure. The caller gets the answer as it is:
    // null after a rejected request, undefined where the bridge lacks the operation.
    const answer = await brain.applySplit?.(id, steps).catch(() => null);
    if (answer?.ok) {
      store.adopt(answer.data);
      toast.offerUndo(tr('Tarefa quebrada em passos.'), backToToday(answer.token));
    }
    return answer;
  }

  // ---------------------------------------------------------------- guardadas

  async function parkTask(id: string): Promise<boolean> {
    const answer = await change(brain.parkTask?.(id), tr('Não consegui guardar a tarefa.'));
    if (!answer) return false;
    toast.offerUndo(tr('Tarefa movida para Guardadas.'), backToToday(answer.token));
    return true;
  }
  // Takes back both `promoteParked` and `completeParked`; each hands over the token of its own
  // answer.
  const undoPromotion = (token: UndoToken) => () => change(brain.undoPromotion?.(token), tr('Não consegui desfazer.'));

  async function promoteParked(item: ParkedItem): Promise<boolean> {
    const answer = await change(brain.promoteParked?.(item.id), tr('Não consegui trazer a tarefa.'));
    if (answer) toast.offerUndo(tr('Tarefa trazida para hoje.'), undoPromotion(answer.token));
    return Boolean(answer);
  }
  async function completeParked(item: ParkedItem): Promise<boolean> {
    // Runs before the new record is adopted, so the store still has the old count and adding 1 is
    // right. Unlike `markDone` it passes neither `reward` nor `dayDone`.
    const saved = () => announceDone({ count: store.get().doneToday + 1 });
    const answer = await change(brain.completeParked?.(item.id), tr('Não consegui concluir a tarefa.'), saved);
    if (answer) toast.offerUndo(tr('feita'), undoPromotion(answer.token), { small: true });
    return Boolean(answer);
  }
  async function removeParked(item: ParkedItem): Promise<boolean> {
    const answer = await change(brain.removeParked?.(item.id), tr('Não consegui remover o item.'));
    if (answer)
      toast.offerUndo(tr('Item removido das guardadas.'), () =>
        change(brain.restoreParked?.(answer.token), tr('não consegui restaurar o item')),
      );
    return Boolean(answer);
  }

  // ---------------------------------------------------------------- meetings

  /** The list shows it at once; the answer is the list as it was stored. */
  async function setHidden(hidden: HiddenMeeting[], request: Promise<HiddenMeeting[]> | undefined): Promise<boolean> {
    store.ahead({ hidden });
    // Where the bridge lacks the operation, the change stays on the page alone and counts as done.
    if (!request) return true;
    const stored = await request.catch(() => null);
    // Only the lengths are compared: with three series hidden here and two in the stored list, the
    // change counts as failed and the record is fetched again.
    if (stored && stored.length === hidden.length) return true;
    toast.offerNotice(tr('não consegui salvar a alteração'));
    await refresh();
    return false;
  }
  const showMeetings = (uid: string) =>
    setHidden(
      store.get().hidden.filter((h) => h.uid !== uid),
      brain.unhideMeeting?.(uid),
    );
  async function hideMeetings(uid: string, summary = '') {
    // Drops an earlier entry of the same series first, so that a `uid` stands once in the list and
    // the length check in `setHidden` can hold.
    const others = store.get().hidden.filter((h) => h.uid !== uid);
    if (await setHidden([...others, { uid, summary }], brain.hideMeeting?.(uid, summary)))
      toast.offerUndo(tr('Série de reuniões ocultada.'), () => showMeetings(uid));
  }
  // False without any request or toast when the meeting has no link to join.
  const openMeeting = async (meeting: CalendarEvent | MeetingTask | TomorrowMeeting) =>
    Boolean(meeting.joinUrl && (await change(brain.openMeeting?.(meeting.joinUrl), tr('Não consegui abrir a reunião.'))));

  // ---------------------------------------------------------------- the inbox

  const undoDecision = (token: UndoToken) => change(brain.undoInbox?.(token), tr('Não consegui desfazer.'));

  async function decideInbox(id: string, decision: InboxDecision, corrections: ReviewCorrections = {}): Promise<boolean> {
    const answer = await change(brain.decideInbox?.(id, decision, corrections), tr('não consegui salvar'));
    if (!answer) return false;
    // The defaults come first, so a token that lacks these fields leaves them at `false` and the
    // empty text.
    const { capped, landed } = { capped: false, landed: '', ...answer.token } as { capped?: boolean; landed?: string };
    const said: Record<string, string> = { today: tr('Foi pra hoje.'), parked: tr('Guardada.'), done: tr('Marcada como feita.') };
    // `capped` wins over where the item landed: the text then names the cap, or 6 when the record
    // has none. Otherwise `landed` picks the sentence, "today" giving "Foi pra hoje.", and an
    // unknown place gets the general one.
    toast.offerUndo(
      capped
        ? tr('Hoje já tem {a}. Guardei esta.', { a: store.get().data.todayCap || 6 })
        : (said[landed ?? ''] ?? tr('Tirei da entrada.')),
      () => undoDecision(answer.token),
    );
    return true;
  }

  return {
    refresh,
    markDone,
    reopen,
    notNow,
    wakeNow,
    chooseToday,
    moveToTop,
    arrangeToday,
    adjustTask,
    splitTask,
    parkTask,
    promoteParked,
    completeParked,
    removeParked,
    hideMeetings,
    showMeetings,
    openMeeting,
    decideInbox,
    undoDecision,
  };
}
