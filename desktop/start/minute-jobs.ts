/** What the program looks after by itself, a minute at a time. */
import { tr } from '../../panel/i18n.ts';
import type { App } from '../app/app.ts';
import type { Task } from '../bridge/records/day.ts';
import type { TaskStore } from '../day/task-store.ts';
import { errorText } from '../files/error-text.ts';
import type { Context } from '../requests/context.ts';
import { MINUTE } from '../time/durations.ts';

/** Minutes in which the pet could be seen: a day without use means something else when it couldn't. */
export function countVisibleMinutes(app: App) {
  setInterval(() => {
    if (app.win?.isVisible() && !app.resting) app.count('pet_visible_min');
  }, MINUTE);
}

interface Turning {
  app: Pick<Context['app'], 'inboxAutoParked' | 'push'>;
  day: Pick<TaskStore, 'expireInbox' | 'rollDayIfNeeded' | 'getTriage'>;
  count: Context['count'];
  log: Context['log'];
}

/** What waited too long is put away, and a new day begins: the morning review waits before the person comes. */
export function turnTheDay({ app, day, count, log }: Turning) {
  const expired = day.expireInbox();
  if (expired) {
    app.inboxAutoParked += expired;
    count('inbox_expired', expired);
    log('entrada: guardei sozinho', { quantas: expired });
    app.push('data-changed');
  }
  if (day.rollDayIfNeeded()) {
    log('day rolled over', { pendingForTriage: day.getTriage().length });
    app.push('data-changed');
  }
}

export function turnTheDayInTime(c: Turning) {
  setInterval(() => {
    try {
      turnTheDay(c);
    } catch (e) {
      c.log('day rollover ERRO', errorText(e));
    }
  }, MINUTE);
}

interface Reminding {
  app: Pick<App, 'shell' | 'showPet' | 'push'>;
  day: Pick<TaskStore, 'getTasks' | 'setSnoozedUntil'>;
  clock?: () => number;
}

/** "Lembrar em 1h": the hour may have come while the computer slept, or with the program closed. */
export function createReminders({ app, day, clock = Date.now }: Reminding) {
  const told = new Set<string>(); // a disk that refuses to forget the hour makes nobody hear of it twice
  const hourOf = ({ id, snoozedUntil }: Task) => `${id} ${snoozedUntil}`;
  return function remind() {
    const due = day.getTasks().filter((task) => task.snoozedUntil && task.snoozedUntil <= clock() && !told.has(hourOf(task)));
    const open = due.flatMap(({ done, text }) => (done ? [] : [text]));
    for (const task of due) {
      told.add(hourOf(task));
      day.setSnoozedUntil(task.id, 0);
    }
    if (!open.length) return;
    app.push('data-changed');
    app.showPet();
    try {
      app.shell.notify(tr('Você pediu pra lembrar'), open.join('\n'));
    } catch {} // the pet is there
  };
}
