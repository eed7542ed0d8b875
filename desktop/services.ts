/** What stands behind the requests. A service that isn't named here takes its absent form. */
import { dirname, join } from 'node:path';
import { ADDRESSES } from './addresses.ts';
import { anonId } from './anon-id.ts';
import type { App } from './app.ts';
import { createMeetings } from './calendars/meetings.ts';
import { createCloudClient } from './gemini.ts';
import { createLocalModels } from './local-model.ts';
import { createOAuth } from './oauth.ts';
import { createAccountReader } from './oauth-calendar.ts';
import { APP_DIR, DATA_DIR } from './paths.ts';
import { type Services, withoutServices } from './requests/services.ts';
import { shotMeetings } from './shot/meetings.ts';
import { createSources } from './sources.ts';
import { createVoice, whisperFolder } from './voice.ts';

/**
 * Builds the services in the order they need each other: the sources take the sign-in and the
 * secrets, the meetings read from the sources, and the requests get it all as one `Services`. The
 * model, the cloud client, the meetings and the sources are also returned by themselves, for uses
 * beyond the requests.
 */
export function createServices(app: App, onHealthChanged: () => void) {
  const { shell, log, settings } = app;
  const { installed, version } = shell.facts;
  const model = createLocalModels({ log });

  const cloud = createCloudClient({
    folder: DATA_DIR,
    // A function, so that the address is worked out from the settings at each call and not fixed
    // at the start. Spaces and one closing slash are cut off; when nothing is left, the program's
    // own address is used.
    address: () =>
      String(settings.read().proxy_url ?? '')
        .trim()
        .replace(/\/$/, '') || ADDRESSES.service,
    anonId: () => anonId(DATA_DIR),
    // Only a stored true shares data; a missing setting means no.
    shareData: () => settings.read().share_data === true,
    version,
    installed,
    log,
  });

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
    shot: app.shot,
    first: app.shot ? shotMeetings(app.args) : [],
  });

  // The absent forms come first and the services named below replace them. The radar and the focus
  // watch aren't named, so they report `available: false`.
  const services: Services = {
    ...withoutServices,
    dumps: model.dumps,
    cloud: { splitTask: cloud.splitTask, planDay: app.env.PEVANTO_DESPEJO_ONLINE === '1' ? cloud.planDay : null },
    calendars: { ...meetings, accounts: sources.listAccounts, canConnect: sources.configured },
    speech: createVoice({
      folder: DATA_DIR,
      binDir: whisperFolder({ resources: installed ? dirname(APP_DIR) : undefined, project: APP_DIR }),
    }),
  };
  return { services, model, cloud, meetings, sources };
}
