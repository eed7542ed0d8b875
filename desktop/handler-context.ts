/** The running program as the request handlers see it. */
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import type { App } from './app.ts';
import { ledger } from './commitment-store.ts';
import { createModelKey } from './model-key.ts';
import { DATA_DIR } from './paths.ts';
import { postOverHttps } from './post.ts';
import type { Context } from './requests/context.ts';
import type { Services } from './requests/services.ts';
import { getAnonId } from './service-address.ts';
import { consentOn, usageCountsOn } from './settings-file.ts';
import { applyOpenAtLogin } from './start-at-login.ts';
import { taskStore } from './store.ts';

/**
 * Gathers the stores, the services and parts of the running app into the one object that request
 * handlers receive. Values such as version and platform are taken once, when this is called; what
 * can change later is reached through accessors and functions that ask app or the disk at each
 * use.
 */
export function handlerContext(app: App, services: Services, petLayout: Context['app']['petLayout']): Context {
  const { shell, log, count, settings } = app;
  const { version, installed, pageFolder } = shell.facts;
  // The services are spread first, so an entry below with the same name replaces the service.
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
      // A plain property would freeze the number at this moment; the getter reads app's present
      // value, and the setter below writes back to it.
      get inboxAutoParked() {
        return app.inboxAutoParked;
      },
      set inboxAutoParked(n) {
        app.inboxAutoParked = n;
      },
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
      refreshTray: () => app.refreshTray(),
      // Does nothing while there is no window.
      reloadPage: () => app.win?.reload(),
    },
  };
}
