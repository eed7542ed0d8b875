/** The running program as the request handlers see it. */
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import type { App } from '../app/app.ts';
import { createModelKey } from '../cloud/model-key.ts';
import { postOverHttps } from '../cloud/post.ts';
import { getAnonId } from '../cloud/service-address.ts';
import { taskStore } from '../day/store.ts';
import { DATA_DIR } from '../files/paths.ts';
import { consentOn, usageCountsOn } from '../files/settings-file.ts';
import { ledger } from '../promises/commitment-store.ts';
import type { Context } from '../requests/context.ts';
import type { Services } from '../requests/services.ts';
import { applyOpenAtLogin } from './start-at-login.ts';

/**
 * Built once and held by the handlers for as long as the program runs. What is written as a plain
 * value is copied now, so whatever changes later must go through a getter or a function that asks
 * the app again.
 */
export function handlerContext(app: App, services: Services, petLayout: Context['app']['petLayout']): Context {
  const { shell, log, count, settings } = app;
  const { version, installed, pageFolder } = shell.facts;
  return {
    ...services,
    day: taskStore,
    ledger,
    settings: { ...settings, usageCountsOn, consentOn },
    count,
    log,
    clock: Date.now,
    health: app.health,
    shell,
    post: postOverHttps,
    app: {
      version,
      installed,
      platform: app.platform,
      shot: app.shot,
      dataFolder: DATA_DIR,
      update: app.update,
      // A pair of accessors, since a number would be copied: the day's turning adds to this one.
      // With 2 on the app and 3 more put away, the app itself must end at 5.
      get inboxAutoParked() {
        return app.inboxAutoParked;
      },
      set inboxAutoParked(n) {
        app.inboxAutoParked = n;
      },
      // Still unsettled now: the shortcut is registered after the window is made.
      get captureShortcut() {
        return app.captureShortcut;
      },
      petLayout,
      anonId: () => getAnonId(DATA_DIR),
      hasCalendarHelp: () => existsSync(join(pageFolder, 'assets', 'calendar-help.mp4')),
      languages: () => shell.languages(),
      modelKey: createModelKey(DATA_DIR),
      startAtLogin: (on) => applyOpenAtLogin(app, on),
      push: app.push,
      // Looked up at the call, because createTray puts its own function on the app after this
      // object is built.
      refreshTray: () => app.refreshTray(),
      reloadPage: () => app.win?.reload(),
    },
  };
}
