/**
 * The records that the main process, the page and the phone share, and the requests between them.
 * Types only: the page may import this file without pulling in a line of the main process.
 */

export type Lang = 'pt' | 'en';
export type Block = 'morning' | 'afternoon' | 'evening';
export type Urgency = 'calm' | 'settled' | 'stirring' | 'charged';
export type Ownership = 'me' | 'them' | 'shared' | 'unclear';
export type ReasonCode = 'deep' | 'unblocks' | 'stalled' | 'waiting' | 'deadline';

// ---------------------------------------------------------------- the day

export interface Task {
  id: string;
  text: string;
  project: string;
  projectId: string;
  tint: string;
  mine: boolean;
  isMeeting: boolean;
  isBigRock: boolean;
  kind: string;
  importance: number;
  urgency: Urgency;
  before: string; // "HH:MM" or ""
  block: Block;
  reason: ReasonCode;
  reasonText: string; // stored in Portuguese, translated where it is shown
  done: boolean;
  timebox: number; // planned minutes, 0 = no estimate
  person?: string;
  ownership?: Ownership;
  doneAt?: number;
  modelTimebox?: number;
  timeboxSource?: 'model' | 'learned' | 'user' | 'restored';
  sortOrder?: number;
  orderSource?: 'model' | 'user';
  captureOrigin?: string;
  due?: string; // "YYYY-MM-DD"
  deadlineText?: string;
  carried?: boolean; // left open from an earlier day, waits for the morning review
  rollCount?: number;
  snoozedUntil?: number;
  splitFrom?: string;
  wokeFrom?: string;
}

/** A task kept for later ("guardada"). */
export interface ParkedItem {
  id: string;
  text: string;
  project: string;
  tint: string;
  mine: boolean;
  est_min: number;
  kind: string;
  importance: number;
  urgency: Urgency;
  why: string; // stored in Portuguese, translated where it is shown
  projectId?: string;
  originalTaskId?: string; // the task it was, so that a linked commitment stays linked
  person?: string;
  ownership?: Ownership;
  due?: string; // the day on which it comes back by itself
  captureOrigin?: string;
}

/** A captured task that waits for a decision. */
export type InboxItem = Omit<Task, 'block' | 'sortOrder' | 'orderSource'> & { capturedAt: number };

export interface PushbackNote {
  text: string;
  message: string;
}

export interface LearningBucket {
  count: number;
  average: number;
  updatedAt: number;
}
export interface LearningTables {
  duration: Record<string, LearningBucket>;
  order: Record<string, LearningBucket>;
  durationCorrections: number;
  orderCorrections: number;
}
export interface LearningSummary {
  durationCorrections: number;
  orderCorrections: number;
}

/** Numbers of one closed day, kept until the service confirms them. */
export interface ClosedDaySnapshot {
  day: string;
  tasks_today: number;
  tasks_done: number;
  tasks_pending: number;
  tasks_parked: number;
  max_roll_days: number;
}

/** The content of `brivane.json`. */
export interface DayState {
  tasks: Task[];
  parked: ParkedItem[];
  inbox: InboxItem[];
  choosing: Task[]; // a plan too big for the day, until the person picks
  pushback: PushbackNote[];
  note: string;
  learning: LearningTables;
  savedAt?: number; // its local day is the day that the state belongs to
  capturedAt?: number;
  closedDays?: ClosedDaySnapshot[];
}

/** One task of a plan, as a planner or the dump reader gives it; nothing in it is trusted. */
export interface PlannedTask {
  text: string;
  project?: string;
  ownership?: Ownership;
  importance?: number;
  kind?: string;
  timebox_min?: number;
  before?: string;
  reason?: string;
  deadline_text?: string;
}
export interface PlanParkedItem {
  text: string;
  project?: string;
  ownership?: Ownership;
  importance?: number;
  kind?: string;
  urgency?: Urgency;
  est_min?: number;
  why?: string;
  due?: string;
}
/** What the dump reader and the cloud planner answer, and the task store saves. */
export interface DayPlan {
  big_rock?: PlannedTask | null; // an older planner's separate first task
  today: PlannedTask[];
  parked: PlanParkedItem[];
  pushback: PushbackNote[];
  note: string;
}

/** A task that a screen capture, the radar or a dump proposes. */
export interface CapturedTask {
  text: string;
  project?: string;
  person?: string;
  ownership?: Ownership;
  importance?: number;
  kind?: string;
  timebox_min?: number;
  reason?: string;
  before?: string;
  due?: string;
  deadline_text?: string;
}
/** A captured task as the store keeps it, and where it went. */
export type AddedTask =
  | (Task & { landed: 'today' })
  | (InboxItem & { landed: 'inbox' })
  | (ParkedItem & { landed: 'parked'; parkedId?: undefined }) // somebody else's
  | (Task & { landed: 'parked'; parkedId: string }); // today was full
export interface CaptureResult {
  tasks: CapturedTask[];
  source: string; // who or where they came from, possibly empty
  judge?: unknown;
}
export interface SplitStep {
  text: string;
  timebox_min: number;
}
export interface ArrangeEntry {
  id: string;
  importance?: number;
  urgency?: Urgency;
}

export type InboxDecision = 'today' | 'park' | 'drop' | 'done';
/** The person's edits of a captured item before deciding it. */
export interface ReviewCorrections {
  text?: string;
  person?: string;
}

/** What a change answers so that the page can take it back, unchanged and possibly much later. */
export type UndoToken = ParkToken | DropToken | DoneToken | VerdictToken | PromoteToken | CappedToken | InboxToken;
export interface ParkToken {
  kind: 'park';
  task: Task;
  parkedId: string;
  taskIndex: number;
  capped?: true;
}
export interface DropToken {
  kind: 'drop';
  task: Task;
  taskIndex: number;
  commitmentToken?: LedgerToken;
}
export interface DoneToken {
  kind: 'done';
  task: Task;
}
/** On a promise that had no place in the inbox. */
export interface VerdictToken {
  kind: 'verdict';
  number: number;
}
export interface PromoteToken {
  kind: 'promote';
  parked: ParkedItem;
  parkedIndex: number;
  taskId: string;
  taskIndex: number;
  done?: boolean;
  capped?: undefined;
}
/** Today was full: nothing moved. */
export interface CappedToken {
  kind: 'promote';
  capped: true;
}
export interface InboxToken {
  kind: 'inbox';
  item: InboxItem;
  index: number;
  decision: InboxDecision;
  landed: 'today' | 'parked' | 'done' | 'dropped';
  capped?: boolean;
  parkedId?: string;
  taskId?: string;
}
export interface RemovalToken {
  item: ParkedItem;
  index: number;
}

// ---------------------------------------------------------------- promises

export type CommitmentStatus =
  'promised' | 'in_progress' | 'waiting_on_me' | 'waiting_on_them' | 'delivered' | 'confirmed' | 'completed' | 'cancelled' | 'dismissed';
export type ReviewStatus = 'pending' | 'accepted' | 'rejected' | 'skipped';

export interface Commitment {
  id: string;
  taskId: string;
  text: string;
  action: string;
  object: string;
  person: string;
  company: string;
  source: string;
  ownership: 'me' | 'them' | 'shared';
  status: CommitmentStatus;
  dueAt: number | null;
  dueText: string;
  confidence: number;
  reviewStatus: ReviewStatus;
  createdAt: number;
  updatedAt: number;
  evidence: string;
  origin: string;
  channel?: string;
  context?: string[]; // never leaves the main process
  modelText?: string; // never leaves the main process
}
export interface CommitmentEvent {
  id: string;
  at: number;
  type: string;
  commitmentId: string;
  actor: string;
  confidence: number;
  explanation: string;
  evidence: string;
  fromStatus: string;
  toStatus: string;
  eventType?: string; // from here on: proposals only
  person?: string;
  dueText?: string;
  resolvedAt?: number;
  decision?: 'accept' | 'reject';
}
export type ReviewItem =
  | {
      id: string;
      kind: 'creation';
      text: string;
      person: string;
      source: string;
      status: CommitmentStatus;
      confidence: number;
      explanation: string;
      evidence: string;
      at: number;
    }
  | {
      id: string;
      kind: 'transition';
      text: string;
      person: string;
      status: CommitmentStatus;
      eventType: string;
      confidence: number;
      explanation: string;
      evidence: string;
      at: number;
    };
export interface LedgerSnapshot {
  commitments: Commitment[];
  reviews: ReviewItem[];
  events: CommitmentEvent[];
  learner: { creationExamples?: number; completionExamples?: number };
}
export type LedgerToken =
  | { kind: 'commitment-dismiss'; commitmentId: string; status: CommitmentStatus; reviewStatus: ReviewStatus; updatedAt: number }
  | { kind: 'none' };
export type ReviewDecision = 'accept' | 'reject' | 'done';
export type ReviewOutcome =
  | {
      kind: 'creation';
      accepted: boolean;
      completed: boolean;
      taskId: string;
      commitment: Commitment;
      corrections: { text: string; person: string };
    }
  | {
      kind: 'transition';
      accepted: boolean;
      taskId: string;
      toStatus: CommitmentStatus;
      previousStatus: CommitmentStatus;
      commitment: Commitment;
    };
/** A promise that the radar just put into the inbox. */
export interface CommitmentNotice {
  id: string;
  kind: 'creation';
  text: string;
  person: string;
}

// ---------------------------------------------------------------- calendars

export interface CalendarEvent {
  uid: string;
  summary: string;
  start: number;
  joinUrl?: string;
  calId?: string;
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

// ---------------------------------------------------------------- health and data problems

/** What reading a damaged data file found and did; names and times, never content. */
export interface LoadProblem {
  file: string;
  copy: string;
  kind: 'restored' | 'lost' | 'unusable' | 'write-failed';
  from: string;
  backupTime: number;
}
export interface HealthIssue {
  id: string;
  area: 'data' | 'calendar' | 'ai' | 'radar';
  needsYou: boolean;
  fix: '' | 'open-data-folder' | 'reconnect' | 'wait';
  text: string;
}

// ---------------------------------------------------------------- the page's record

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
export type PlanningMode = 'passive' | 'daily-dump';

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

// ---------------------------------------------------------------- settings and services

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

export interface VoiceStatus {
  supported: boolean;
  modelReady: boolean;
  modelBytes: number;
  downloading: VoiceProgress | null;
  transcribing: boolean;
}
export interface VoiceProgress {
  received: number;
  total: number;
}
export interface VoiceDownloadResult {
  ok: boolean;
  already?: boolean;
  reason?: string;
  error?: string;
}
export interface TranscribeResult {
  ok: boolean;
  text?: string;
  audioSeconds?: number;
  tookMs?: number;
  reason?: string;
  error?: string;
}

/** The distraction warning's question. It counts the open tasks and never names one. */
export interface FocusDriftNudge {
  kind: 'focus-drift';
  site: string;
  label: string;
  minutes: number;
  open: number;
}
export type FocusChoice = 'work' | 'break' | 'return' | 'ignored';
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

export interface DumpOutcome {
  ok: boolean;
  count: number;
  degraded?: boolean; // the reading failed: every line became a task
  local?: boolean;
  linhas?: boolean; // no model for this language: every line became a task
  error?: string;
}

// ---------------------------------------------------------------- requests

export type Failure = { ok: false; error: string; data?: RendererData; capped?: true };
type Changed<Extras = unknown> = ({ ok: true; data: RendererData } & Extras) | Failure;
/** An undo answers whether anything was taken back, and the record in either case. */
type Undone = { ok: boolean; data: RendererData; error?: string };
type Outcome<Extras = unknown> = ({ ok: true } & Extras) | { ok: false; error: string };

/** Name of a request → what the page sends and what the main process answers. */
export interface Requests {
  'get-data': () => RendererData;
  // today
  'set-done': (id: string, done: boolean) => Changed;
  'task-update': (id: string, patch: Partial<Task>) => Changed<{ task: Task }>;
  'task-reorder': (id: string, targetId: string, block: Block | '', placement: 'before' | 'after' | 'top') => Changed<{ task: Task }>;
  'today-arrange': (entries: ArrangeEntry[]) => Changed<{ arranged: number }>;
  'snooze-task': (id: string, until: number) => Changed;
  'set-block': (id: string, block: Block) => Changed;
  'task-park': (id: string) => Changed<{ token: UndoToken }>;
  'task-split-suggest': (id: string) => Outcome<{ steps: SplitStep[] }>;
  'task-split-apply': (id: string, steps: SplitStep[]) => Changed;
  'choose-today': (ids: string[]) => Changed<{ kept: number; parked: number }>;
  // guardadas
  'parked-promote': (id: string) => Changed<{ token: UndoToken }>;
  'parked-complete': (id: string) => Changed<{ token: UndoToken }>;
  'promotion-undo': (token: UndoToken) => Undone;
  'remove-parked': (id: string) => Changed<{ token: RemovalToken }>;
  'restore-parked': (token: RemovalToken) => Changed;
  // entrada and promises
  'inbox-decide': (id: string, decision: InboxDecision, corrections: ReviewCorrections) => Changed<{ token: UndoToken }>;
  'inbox-undo': (token: UndoToken) => Undone;
  'commitment-review': (
    id: string,
    decision: ReviewDecision,
    corrections: ReviewCorrections,
  ) => Changed<{ result: ReviewOutcome; token: UndoToken }>;
  // morning review: bare answers
  'triage-keep': (id: string) => UndoToken | boolean;
  'triage-park': (id: string) => UndoToken | null;
  'triage-drop': (id: string) => UndoToken | null;
  'triage-done': (id: string) => UndoToken | null;
  'triage-undo': (token: UndoToken) => boolean;
  // dump
  capture: (dump: string) => DumpOutcome;
  'despejo-local': () => boolean;
  // calendars
  'refresh-calendar': () => number;
  'hide-meeting': (uid: string, summary: string) => HiddenMeeting[];
  'unhide-meeting': (uid: string) => HiddenMeeting[];
  'connect-oauth': (provider: Provider) => Outcome<{ account: ConnectedAccount; accounts: ConnectedAccount[] }>;
  'remove-account': (id: string) => Outcome<{ accounts: ConnectedAccount[] }>;
  'open-meeting': (joinUrl: string) => Outcome;
  // settings
  'get-settings': () => SettingsSnapshot;
  'save-settings': (patch: SettingsPatch) => Outcome<{ hasKey?: boolean; events?: number; failed?: number }>;
  'reset-task-learning': () => { ok: boolean; summary: LearningSummary };
  'set-language': (lang: string) => { ok: boolean };
  'send-feedback': (text: string) => { ok: boolean; status?: number; error?: string };
  'open-public-page': (page: string) => { ok: boolean };
  'open-data-folder': () => boolean;
  // voice
  'voice-status': () => VoiceStatus;
  'voice-download': () => VoiceDownloadResult;
  'voice-cancel': () => boolean;
  'voice-remove-model': () => { ok: boolean; status: VoiceStatus };
  'voice-transcribe': (wav: Uint8Array) => TranscribeResult;
  // radar, look and updates
  'radar-aviso': () => boolean;
  'radar-aviso-visto': (choice: string) => { ok: boolean };
  'pet-leve-estado': () => LookRunState | null;
  'install-update': () => boolean;
}

/** One-way messages of the page. */
export interface Messages {
  count: (name: string) => void;
  'note-see-all': () => void;
  'inbox-autoparked-seen': () => void;
  'focus-choice': (decision: string, site?: string) => void;
  'focus-session': (active: boolean) => void;
  'report-error': (report: RendererErrorReport) => void;
  'watch-pet-cursor': (on: boolean) => void;
  'snooze-pet': (minutes: number | 'tomorrow') => void;
  'set-pet-leve': (pixel: boolean) => void;
  'set-tray-icon': (icon: string | TrayIconSet) => void;
  'pet-region': (region: PetRegion) => void;
  'panel-state': (open: boolean) => void;
  'drag-start': (at: Point) => void;
  'drag-move': (at: Point) => void;
  'drag-end': () => void;
}

/** Notices that the main process pushes. */
export interface Notices {
  'data-changed': undefined;
  calendar: CalendarEvent[];
  'commitment-detected': CommitmentNotice;
  'open-settings': undefined;
  nudge: FocusDriftNudge;
  'update-ready': string;
  'update-installing': string;
  'pet-layout': PetLayout;
  'pet-cursor': Point | null;
  'pet-rest': boolean;
  'voice-progress': VoiceProgress;
}

/** A handler for each name; the desktop and the phone give their own. */
export type Handlers<T> = {
  [K in keyof T]: T[K] extends (...args: infer A) => infer R ? (...args: A) => R | Promise<R> : never;
};

// ---------------------------------------------------------------- what the page finds

/** The page's form of an answer: its data record is a `PageData`. */
type ForPage<T> = T extends RendererData
  ? PageData
  : T extends { data: RendererData }
    ? Omit<T, 'data'> & { data: PageData }
    : T extends { data?: RendererData }
      ? Omit<T, 'data'> & { data?: PageData }
      : T;
type Ask<K extends keyof Requests> = (...args: Parameters<Requests[K]>) => Promise<ForPage<ReturnType<Requests[K]>>>;
type AskLoose<K extends keyof Requests> = (...args: Partial<Parameters<Requests[K]>>) => Promise<ForPage<ReturnType<Requests[K]>>>;
type Hear<K extends keyof Notices> = (callback: (value: Notices[K]) => void) => () => void;

/** The page global `brain`. On the phone a few operations are missing or answer that they can't. */
export interface Brain {
  openDataFolder: Ask<'open-data-folder'>;
  noteSeeAll: Messages['note-see-all'];
  setLanguage: Ask<'set-language'>;
  count: Messages['count'];
  decideInbox: AskLoose<'inbox-decide'>;
  undoInbox: Ask<'inbox-undo'>;
  ackInboxAutoParked: Messages['inbox-autoparked-seen'];
  chooseToday: Ask<'choose-today'>;
  setDone: Ask<'set-done'>;
  reviewCommitment: AskLoose<'commitment-review'>;
  snoozeTask: Ask<'snooze-task'>;
  setBlock: Ask<'set-block'>;
  updateTask: Ask<'task-update'>;
  reorderTask: AskLoose<'task-reorder'>;
  arrangeToday: Ask<'today-arrange'>;
  voiceStatus: Ask<'voice-status'>;
  voiceDownload: Ask<'voice-download'>;
  voiceCancel: Ask<'voice-cancel'>;
  voiceRemoveModel: Ask<'voice-remove-model'>;
  voiceTranscribe: Ask<'voice-transcribe'>;
  onVoiceProgress: Hear<'voice-progress'>;
  parkTask: Ask<'task-park'>;
  promoteParked: Ask<'parked-promote'>;
  suggestSplit: Ask<'task-split-suggest'>;
  applySplit: Ask<'task-split-apply'>;
  completeParked: Ask<'parked-complete'>;
  undoPromotion: Ask<'promotion-undo'>;
  capture: Ask<'capture'>;
  despejoLocal: Ask<'despejo-local'>;
  radarAviso: Ask<'radar-aviso'>;
  radarAvisoVisto: Ask<'radar-aviso-visto'>;
  getData: Ask<'get-data'>;
  reload: () => void;
  onDataChanged: (callback: () => void) => () => void;
  onCommitmentDetected: Hear<'commitment-detected'>;
  onOpenSettings: (callback: () => void) => () => void;
  onNudge: Hear<'nudge'>;
  focusChoice: Messages['focus-choice'];
  reportError: Messages['report-error'];
  setFocusSession: Messages['focus-session'];
  getSettings: Ask<'get-settings'>;
  saveSettings: Ask<'save-settings'>;
  resetTaskLearning: Ask<'reset-task-learning'>;
  triageKeep: Ask<'triage-keep'>;
  triagePark: Ask<'triage-park'>;
  triageDrop: Ask<'triage-drop'>;
  triageDone: Ask<'triage-done'>;
  triageUndo: Ask<'triage-undo'>;
  removeParked: Ask<'remove-parked'>;
  restoreParked: Ask<'restore-parked'>;
  onCalendar: Hear<'calendar'>;
  refreshCalendar: Ask<'refresh-calendar'>;
  hideMeeting: Ask<'hide-meeting'>;
  unhideMeeting: Ask<'unhide-meeting'>;
  connectOAuth: Ask<'connect-oauth'>;
  removeAccount: Ask<'remove-account'>;
  openPublicPage: Ask<'open-public-page'>;
  openMeeting: Ask<'open-meeting'>;
  onUpdateReady: Hear<'update-ready'>;
  onUpdateInstalling: Hear<'update-installing'>;
  onPetLayout: Hear<'pet-layout'>;
  watchPetCursor: Messages['watch-pet-cursor'];
  onPetCursor: Hear<'pet-cursor'>;
  onPetRest: Hear<'pet-rest'>;
  snoozePet: Messages['snooze-pet'];
  setPetLeve: Messages['set-pet-leve'];
  petLeveEstado: Ask<'pet-leve-estado'>;
  installUpdate: Ask<'install-update'>;
  setTrayIcon: Messages['set-tray-icon'];
  sendFeedback: Ask<'send-feedback'>;
}
/** The page global `petAPI`; empty on the phone. */
export interface PetAPI {
  region: Messages['pet-region'];
  panelState: Messages['panel-state'];
  dragStart: Messages['drag-start'];
  dragMove: Messages['drag-move'];
  dragEnd: Messages['drag-end'];
}
