/**
 * What other subsystems do for the requests. Each has a form for a program that lacks it, which is real behaviour:
 * no model, so every line of a dump becomes a task; no calendar, so the day has no meetings.
 */
import { tr } from '../../panel/i18n.ts';
import type { ConnectedAccount, Provider } from '../bridge/records/calendars.ts';
import type { DayPlan, SplitStep } from '../bridge/records/day.ts';
import type { Meetings } from '../calendars/meetings.ts';
import { consentOn } from '../files/settings-file.ts';
import type { FocusWatch } from '../focus/watch.ts';
import type { Radar } from '../radar/service.ts';
import type { Voice } from '../speech/voice.ts';

/** The local model of the app's language. */
export interface DumpPlanner {
  /** Whether that model lies on this computer; asked anew each time. */
  available(): boolean;
  /** At most `READING_LIMIT` characters; fails when the model does. `today` is a local day. */
  read(dump: string, today: string): Promise<DayPlan>;
  /** The tasks of words that no model read; one a line when this is missing. */
  lines?(dump: string): string[];
}
export const READING_LIMIT = 8000;

export interface Cloud {
  /** No steps: it couldn't. Fails when the service doesn't answer. */
  splitTask(task: { text: string; project: string; timebox: number }): Promise<SplitStep[]>;
  /** Only where a developer asked for it; otherwise a dump never leaves the computer. */
  planDay: ((input: PlanInput) => Promise<DayPlan>) | null;
}
export interface PlanInput {
  today: string;
  weekday: string;
  dump: string;
  meetings_today: { time: string; title: string }[];
  meetings_tomorrow: { time: string; title: string }[];
  backlog: { id: string; text: string; rank: number }[];
}

export type Calendars = Pick<Meetings, 'events' | 'issues' | 'unreadLinks' | 'readCalendars' | 'refreshAndTell' | 'requests'> & {
  accounts(): ConnectedAccount[];
  canConnect(provider: Provider): boolean;
};

export type Speech = Pick<Voice, 'status' | 'downloadModel' | 'cancelDownload' | 'removeModel' | 'transcribe' | 'stop'>;

export interface Services {
  dumps: DumpPlanner;
  cloud: Cloud;
  calendars: Calendars;
  speech: Speech;
  radar: Radar;
  focus: FocusWatch;
}

const unavailable = () => ({ ok: false as const, error: tr('isso não está disponível nesta cópia') });

/** `{ ...withoutServices, calendars }` is a program that has calendars and nothing else. */
export const withoutServices: Services = {
  dumps: { available: () => false, read: () => Promise.reject(new Error('no model')) },
  cloud: { splitTask: async () => [], planDay: null },
  calendars: {
    events: () => [],
    issues: () => [],
    unreadLinks: () => 0,
    readCalendars: () => [],
    refreshAndTell: async () => 0,
    accounts: () => [],
    canConnect: () => false,
    requests: {
      'refresh-calendar': async () => 0,
      'hide-meeting': () => [],
      'unhide-meeting': () => [],
      'open-meeting': async () => unavailable(),
      'oauth-connect': async () => unavailable(),
      'oauth-remove': async () => unavailable(),
    },
  },
  speech: {
    status: () => ({ supported: false, modelReady: false, modelBytes: 0, downloading: null, transcribing: false }),
    downloadModel: async () => ({ ...unavailable(), reason: 'sem-programa' }),
    cancelDownload: () => false,
    removeModel: () => false,
    transcribe: async () => ({ ...unavailable(), reason: 'sem-programa' }),
    stop() {},
  },
  radar: {
    available: false,
    isOn: (settings) => consentOn(settings, 'radar_consent'),
    running: () => false,
    start() {},
    stop() {},
    waiting: () => 0,
    forgetWaiting() {},
    countVerdict() {},
  },
  focus: { available: false, running: () => false, start() {}, stop() {}, answer() {}, setSession() {} },
};
