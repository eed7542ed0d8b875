/** What the page is given to draw, and what it tells of itself. */
import type { CalendarEvent, CalendarIssue, HiddenMeeting } from './calendars.ts';
import type { Block, InboxItem, ParkedItem, PushbackNote, Task } from './day.ts';
import type { HealthIssue } from './health.ts';
import type { Lang } from './language.ts';
import type { LedgerSnapshot } from './promises.ts';
import type { PlanningMode } from './settings.ts';

export interface PetLayout {
  horizontal: 'left' | 'right';
  vertical: 'above' | 'below';
}
/** Relative to the window; outside it clicks pass through. */
export interface PetRegion {
  x: number;
  y: number;
  w: number;
  h: number;
}
export interface Point {
  x: number;
  y: number;
}
export interface LookRunState {
  leve: boolean; // this run has the video card off
  roupaNova: boolean; // this run was reopened for a change of look
}

/** Built by the main process for every answer that carries data. */
export interface RendererData {
  tasks: Task[];
  parked: ParkedItem[];
  note: string;
  pushback: PushbackNote[];
  events: CalendarEvent[];
  hidden: HiddenMeeting[];
  calendarIssues: CalendarIssue[];
  health: HealthIssue[];
  inbox: InboxItem[];
  choosing: Task[];
  todayRoom: number;
  todayLoad: number;
  todayCap: number;
  inboxAutoParked: number;
  capturedToday: boolean;
  planningMode: PlanningMode;
  appVersion: string;
  lang: Lang;
  petLayout: PetLayout;
  updateReady: string | null;
  commitment: LedgerSnapshot;
}

/** One of today's meetings, shown among the tasks. */
export interface MeetingTask {
  id: string;
  uid: string;
  summary: string;
  start: number;
  joinUrl: string;
  text: string;
  project: string;
  projectId: 'calendar';
  tint: string;
  mine: true;
  isMeeting: true;
  block: Block;
  reason: 'deadline';
  reasonText: string;
  urgency: 'stirring';
  done: false;
}
export interface TomorrowMeeting {
  uid: string;
  summary: string;
  joinUrl: string;
  tint: string;
  text: string;
}
export interface PageSummary {
  total: number;
  mine: number;
  parked: number;
  choosing: number;
  projects: number;
  scheduled: { text: string; due: string }[];
}
type DayEntry = Task | ParkedItem | MeetingTask;

/** What the page draws from; a field that is not here never reaches the screen. */
export interface PageData extends Omit<RendererData, 'tasks' | 'parked'> {
  RAW_DUMP: '';
  PROJECTS: never[];
  tomorrow: TomorrowMeeting[];
  allTasks(): DayEntry[];
  summary(): PageSummary;
}

export interface RendererErrorReport {
  kind: string;
  name: string;
  msg: string;
  at: string;
}
/** The tray's picture for each screen scale, as PNG data URLs. */
export interface TrayIconSet {
  '1'?: string;
  '2'?: string;
}
