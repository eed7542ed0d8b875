/** What stands behind the requests. */
import { dirname, join } from 'node:path';
import type { App } from '../app/app.ts';
import { createMeetings } from '../calendars/meetings.ts';
import { createOAuth } from '../calendars/oauth.ts';
import { createAccountReader } from '../calendars/oauth-calendar.ts';
import { createCalendarPoll } from '../calendars/poll.ts';
import { createSources } from '../calendars/sources.ts';
import { createCloudClient } from '../cloud/gemini.ts';
import { getAnonId, getProxyUrl } from '../cloud/service-address.ts';
import { taskStore } from '../day/store.ts';
import { APP_DIR, DATA_DIR } from '../files/paths.ts';
import { getProblem } from '../files/settings-file.ts';
import { createFocusWatch } from '../focus/watch.ts';
import { createHealthWatch } from '../health/health-watch.ts';
import { createLocalModels } from '../osterlo/local-model.ts';
import { ledger } from '../promises/commitment-store.ts';
import { radarRetry } from '../radar/radar-retry.ts';
import { createRadar } from '../radar/service.ts';
import type { Services } from '../requests/services.ts';
import { shotMeetings } from '../shot/meetings.ts';
import { createVoice, whisperFolder } from '../speech/voice.ts';
import { max } from '../usage/signals.ts';

/**
 * Builds the parts in the order in which they need each other; where two need one another, one
 * gets a function that looks the other up later. The radar and the focus watch are only made here,
 * and main starts them once the window exists.
 */
export function createServices(app: App) {
  const { shell, log, settings } = app;
  // Shared by the health watch and the meetings. It goes through the app at each call, because the
  // tray's own refresh is put there only after these services are built.
  const onHealthChanged = () => {
    app.refreshTray();
    app.push('data-changed');
  };
  const { installed, version } = shell.facts;
  const model = createLocalModels({ log });

  const cloud = createCloudClient({
    folder: DATA_DIR,
    // The settings are read at each call, so a changed address counts without a restart.
    address: () => getProxyUrl(settings.read()),
    anonId: () => getAnonId(DATA_DIR),
    // Only a plain true shares: a missing setting, or one of another kind such as the text "true",
    // counts as no.
    shareData: () => settings.read().share_data === true,
    version,
    installed,
    log,
  });

  // The watch is made first because the cloud calls below are wrapped by it. Its questions about
  // meetings and radar reach for constants declared further down, so it may ask them only after
  // createServices has got that far, not while it is being created.
  const health = createHealthWatch({
    dataProblems: () => [taskStore.getLoadProblem(), ledger.getLoadProblem(), getProblem()],
    calendarIssues: () => meetings.issues(),
    radarWaiting: () => services.radar.waiting(),
    onHealthChanged,
    count: app.count,
  });
  // From here on the wrapped calls are handed around, never the bare ones. The radar and the quick
  // capture share one captureShot, so the health watch stands in front of both.
  const splitTask = health.trackAi(cloud.splitTask);
  const captureShot = health.trackAi(cloud.captureShot);
  // Null unless the variable is exactly 1, so whoever uses cloud.planDay must be ready to find
  // none.
  const planDay = app.env.PEVANTO_DESPEJO_ONLINE === '1' ? health.trackAi(cloud.planDay) : null;

  const openExternal = (address: string) => shell.openExternal(address);
  const sources = createSources({
    folder: DATA_DIR,
    buildFolder: join(APP_DIR, 'desktop'),
    oauth: createOAuth({ openExternal }),
    secrets: shell.secrets,
  });
  const meetings = createMeetings({
    settings,
    sources,
    readAccount: createAccountReader(),
    openExternal,
    push: (events) => app.push('calendar', events),
    onHealthChanged,
    log,
    shot: app.shot ? shotMeetings(app.args) : undefined,
  });

  const { checkCalendar, isReceptiveNow } = createCalendarPoll({
    meetings,
    // Counted anew at each question, so an account switched on or off is noticed without building
    // the poll again.
    enabledAccounts: () => sources.listAccounts().filter((a) => a.enabled).length,
    push: (events) => app.push('calendar', events),
    showPet: () => app.showPet(),
    notify: (title, text) => shell.notify(title, text),
    max,
    log,
  });
  const { radar, drain } = createRadar(app, { day: taskStore, ledger, models: model, captureShot, retry: radarRetry });

  const services: Services = {
    dumps: model.dumps,
    cloud: { splitTask, planDay },
    calendars: { ...meetings, accounts: sources.listAccounts, canConnect: sources.configured },
    speech: createVoice({
      folder: DATA_DIR,
      binDir: whisperFolder({ resources: installed ? dirname(APP_DIR) : undefined, project: APP_DIR }),
    }),
    radar,
    focus: createFocusWatch(app, { tasks: taskStore.getTasks, isReceptiveNow }),
  };
  // The request handlers get services alone. The rest goes to main, which needs the model to quit
  // it and the bare functions for its timers.
  return { services, model, captureShot, meetings, checkCalendar, drainRadar: drain, health: health.currentHealth };
}
