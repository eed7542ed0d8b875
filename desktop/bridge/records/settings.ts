/** The choices that are kept in the settings. */
import type { CalendarFeed, ConnectedAccount, Provider } from './calendars.ts';
import type { LearningSummary } from './day.ts';

export type PlanningMode = 'passive' | 'daily-dump';

export interface SettingsSnapshot {
  hasKey: boolean;
  calendars: CalendarFeed[];
  accounts: ConnectedAccount[];
  oauthAvailable: Record<Provider, boolean>;
  shareData: boolean;
  usageCounts: boolean;
  captureConsent: boolean;
  radarConsent: boolean;
  radarAnyApp: boolean;
  radarAnyAppAvailable: boolean;
  radarAvailable: boolean;
  focusGuardConsent: boolean;
  focusGuardAvailable: boolean;
  focusGuardSites: string[];
  focusGuardMinutes: number;
  focusGuardCatalog: { id: string; label: string }[];
  planningMode: PlanningMode;
  taskLearning: LearningSummary;
  openAtLogin: boolean;
  anonId: string;
  platform: string;
  shortcuts: { capture: string };
  calendarHelpVideo: boolean;
}
/** Each field that is present is stored under its own key of the settings file. */
export interface SettingsPatch {
  key?: string; // for the language model; kept in a file of its own
  calendars?: Partial<CalendarFeed>[];
  shareData?: boolean;
  usageCounts?: boolean;
  captureConsent?: boolean;
  radarConsent?: boolean;
  radarAnyApp?: boolean;
  focusGuardConsent?: boolean;
  focusGuardSites?: string[];
  focusGuardMinutes?: number;
  planningMode?: PlanningMode;
  openAtLogin?: boolean;
}
