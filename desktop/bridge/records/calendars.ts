/** Meetings, and where they come from. */

export interface CalendarEvent {
  uid: string;
  summary: string;
  /**
   * In milliseconds, as `new Date` takes it; `makeData` sorts by subtracting one from another, so
   * a date string won't do.
   */
  start: number;
  joinUrl?: string;
  calId?: string;
  /**
   * An empty one counts as missing: `makeData` then puts in its own colour.
   */
  tint?: string;
  calLabel?: string;
}
export interface CalendarIssue {
  id: string;
  label: string;
  provider: string;
  fix: 'reconnect' | 'wait' | '';
  text: string;
}
export interface CalendarFeed {
  id: string;
  label: string;
  url: string;
  tint: string;
  enabled: boolean;
}
export interface HiddenMeeting {
  uid: string;
  summary: string;
}
export type Provider = 'google' | 'microsoft';
export interface ConnectedAccount {
  id: string;
  provider: Provider;
  email: string;
  label?: string;
  tint?: string;
  enabled: boolean;
}
