/** The one record that the page draws from, and the upkeep of the promises that goes before it. */
import { getLang, tr } from '../../panel/i18n.ts';
import type { RendererData } from '../bridge/records/page.ts';
import type { Commitment } from '../bridge/records/promises.ts';
import { hiddenOf } from '../calendars/feeds.ts';
import { TODAY_CAP } from '../day/state.ts';
import { dayKey } from '../time/day-key.ts';
import type { Context } from './context.ts';
import { planningMode } from './settings.ts';

export function createDataRecord(c: Context): () => RendererData {
  const { day, ledger, app } = c;
  let cleared: string[] = []; // done tasks that left the list at a turn of the day, until their promises are completed

  function completeCommitmentsOfClearedTasks() {
    cleared.push(...day.takeClearedDone());
    if (!cleared.length) return;
    const open = new Set(ledger.openCommitments().map((promise) => promise.taskId));
    cleared = cleared.filter((id) => open.has(id) && !ledger.markTaskDone(id, true, 'system'));
  }

  function keepUpPromises() {
    completeCommitmentsOfClearedTasks();
    ledger.bootstrapFromTasks(day.getTasks());
    // a promise whose task only waits somewhere isn't an orphan
    const waiting = [...day.getParked(), ...day.getInbox(), ...day.getChoosing(), ...cleared.map((id) => ({ id, originalTaskId: id }))];
    ledger.reconcileTasks(day.getTasks(), waiting);
  }

  return function rendererData() {
    keepUpPromises();
    const settings = c.settings.read();
    const capturedAt = day.getCapturedAt();
    const snapshot = ledger.snapshot();
    return {
      tasks: day.getTasks(),
      parked: day.getParked(),
      note: day.getNote(),
      pushback: day.getPushback(),
      events: c.calendars.events(),
      hidden: hiddenOf(settings),
      calendarIssues: c.calendars.issues(),
      health: c.health(),
      inbox: day.getInbox(),
      choosing: day.getChoosing(),
      todayRoom: day.todayRoom(),
      todayLoad: day.todayLoadNow(),
      todayCap: TODAY_CAP,
      inboxAutoParked: app.inboxAutoParked,
      capturedToday: app.shot || (capturedAt > 0 && dayKey(capturedAt) === dayKey(c.clock())),
      planningMode: planningMode(settings),
      appVersion: app.version,
      lang: getLang(),
      petLayout: app.petLayout(),
      updateReady: app.update.ready ? app.update.version || tr('nova versão') : null,
      commitment: { ...snapshot, commitments: snapshot.commitments.map(withoutModelText) },
    };
  };
}

/** What the radar first wrote is for judging the radar. */
function withoutModelText({ modelText, ...promise }: Commitment): Commitment {
  return promise;
}
