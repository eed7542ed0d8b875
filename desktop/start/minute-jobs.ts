/** What the program looks after by itself, a minute at a time. */
import type { App } from '../app/app.ts';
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
