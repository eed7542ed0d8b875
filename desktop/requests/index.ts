/** The answer to every request of the page but those about its own window. The desktop and the phone run the same ones. */
import { createAnswers } from './answers.ts';
import type { Context, RequestHandlers } from './context.ts';
import { countRequests } from './counts.ts';
import { createDataRecord } from './data-record.ts';
import { dumpRequests } from './dump.ts';
import { elsewhereRequests } from './elsewhere.ts';
import { inboxRequests } from './inbox.ts';
import { languageRequests } from './language.ts';
import { morningReviewRequests } from './morning-review.ts';
import { parkedRequests } from './parked.ts';
import { settingsRequests } from './settings.ts';
import { speechRequests } from './speech.ts';
import { todayRequests } from './today.ts';
import { watcherRequests } from './watchers.ts';

export type { Context, RequestHandlers } from './context.ts';
export { withoutServices } from './services.ts';

export function createRequests(c: Context): RequestHandlers {
  const rendererData = createDataRecord(c);
  const answers = createAnswers(rendererData);
  return {
    'get-data': rendererData,
    ...todayRequests(c, answers),
    ...parkedRequests(c, answers),
    ...inboxRequests(c, answers),
    ...morningReviewRequests(c),
    ...dumpRequests(c),
    ...c.calendars.requests,
    ...settingsRequests(c),
    ...languageRequests(c),
    ...elsewhereRequests(c),
    ...speechRequests(c),
    ...watcherRequests(c),
    ...countRequests(c),
  };
}
