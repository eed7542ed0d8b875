/** What the parts of the running program share: each reads the others' marks here instead of importing them. */
import type { Notices } from '../bridge/contract.ts';
import type { HealthIssue } from '../bridge/records/health.ts';
import type { Settings } from '../files/settings-file.ts';
import type { Shell, ShellWindow } from '../shell/shell.ts';

/** How this run was started. */
export interface Start {
  args: string[]; // as given, the program's own file first where it needs one
  env: Record<string, string | undefined>;
  platform: string;
  shot: boolean; // a scripted run that shows named views
  roupaNova: boolean; // reopened by itself after a change of look
  petLeve: boolean; // the video card is off
}

export function readStart(args = process.argv.slice(1), env: Start['env'] = process.env, platform: string = process.platform): Start {
  return { args, env, platform, shot: args.includes('--shot'), roupaNova: args.includes('--roupa-nova'), petLeve: false };
}

export type Log = (...parts: unknown[]) => void; // numbers, flags and reasons; never what the person wrote
export type Count = (name: string, by?: number) => void;
export interface SettingsFile {
  read(): Settings; // a copy, for changing
  write(settings: Settings): void; // the whole of it; throws when it can't be saved
}

export interface App extends Start {
  shell: Shell;
  log: Log;
  count: Count;
  settings: SettingsFile;

  win: ShellWindow | null;
  panelOpen: boolean;
  resting: boolean;
  isQuitting: boolean; // until then, closing the window only hides it
  quitMotivo: '' | 'bandeja' | 'windows';
  capturing: boolean;
  pendingWhileHidden: number; // promises found while nobody could see the pet
  captureShortcut: string; // as people read it; "" when none could be had
  inboxAutoParked: number; // by age, and not yet acknowledged
  update: { ready: boolean; version: string; installing: boolean; clicksAccepted: number };

  /** Skipped when there is no window: a page that loads later starts from a fresh record. */
  push<K extends keyof Notices>(name: K, ...value: Notices[K] extends undefined ? [] : [Notices[K]]): void;
  /** Takes the keyboard only when the person called the pet: otherwise they may be typing elsewhere. */
  showPet(how?: { called: boolean }): void;
  hidePet(): void;
  refreshTray(): void; // nothing before there is a tray
  health(): HealthIssue[];
}

export function createApp(start: Start, shell: Shell, { log, count, settings }: Pick<App, 'log' | 'count' | 'settings'>): App {
  const app: App = {
    ...start,
    shell,
    log,
    count,
    settings,
    win: null,
    panelOpen: false,
    resting: false,
    isQuitting: false,
    quitMotivo: '',
    capturing: false,
    pendingWhileHidden: 0,
    captureShortcut: '',
    inboxAutoParked: 0,
    update: { ready: false, version: '', installing: false, clicksAccepted: 0 },
    push: (name, ...value) => app.win?.push(name, value[0]),
    showPet() {},
    hidePet() {},
    refreshTray() {},
    health: () => [],
  };
  return app;
}

/** An AppImage runs from a mounted copy that is gone once the program ends. */
export const ownProgram = ({ env, shell }: Pick<App, 'env' | 'shell'>) => env.APPIMAGE || shell.facts.executable;
