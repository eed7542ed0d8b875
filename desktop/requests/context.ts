/**
 * All that the request handlers know of the world. Nothing here names a host: the desktop and the phone each make one
 * and run the same handlers over it.
 */
import type { Count, Log, SettingsFile } from '../app/app.ts';
import type { Handlers, Messages, Notices, Requests } from '../bridge/contract.ts';
import type { HealthIssue } from '../bridge/records/health.ts';
import type { PetLayout } from '../bridge/records/page.ts';
import type { Post } from '../cloud/post.ts';
import type { TaskStore } from '../day/task-store.ts';
import type { Consent, Settings } from '../files/settings-file.ts';
import type { Ledger } from '../promises/ledger.ts';
import type { Shell } from '../shell/shell.ts';
import type { Services } from './services.ts';

export interface Context extends Services {
  day: TaskStore;
  ledger: Ledger;
  settings: SettingsFile & {
    usageCountsOn(settings: Settings): boolean;
    consentOn(settings: Settings, consent: Consent): boolean;
  };
  count: Count;
  log: Log;
  clock: () => number;
  health: () => HealthIssue[];
  app: AppRecord;
  shell: Pick<Shell, 'openExternal' | 'openFolder'>;
  post: Post;
}

/** The program around the handlers; what changes while it runs is read at each request. */
interface AppRecord {
  version: string;
  platform: string; // as the operating system's own name: win32, linux, android
  installed: boolean;
  shot: boolean; // a scripted run that shows named views
  dataFolder: string; // holds the log and the copies of damaged files
  /** Inbox items that were parked by age and not yet acknowledged; the minute timer adds to it. */
  inboxAutoParked: number;
  update: { ready: boolean; version: string };
  captureShortcut: string; // such as 'Ctrl+Alt+S', or "" when none could be had
  petLayout(): PetLayout;
  anonId(): string;
  hasCalendarHelp(): boolean;
  /** The person's languages, most wanted first; may be empty. */
  languages(): string[];
  /** The key for calling the model without the service; only whether it exists ever leaves. */
  modelKey: { exists(): boolean; write(key: string): void };
  startAtLogin(on: boolean): void;
  push<K extends keyof Notices>(name: K, ...value: Notices[K] extends undefined ? [] : [Notices[K]]): void;
  refreshTray(): void;
  reloadPage(): void;
}

/** Answered by whoever owns the window. */
type OfTheWindow =
  | 'pet-region'
  | 'panel-state'
  | 'drag-start'
  | 'drag-move'
  | 'drag-end'
  | 'watch-pet-cursor'
  | 'snooze-pet'
  | 'set-pet-leve'
  | 'pet-leve-estado'
  | 'report-error'
  | 'set-tray-icon'
  | 'install-update';
export type RequestHandlers = Handlers<Omit<Requests & Messages, OfTheWindow>>;
