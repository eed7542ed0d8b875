/**
 * Everything that the page and the program can say to each other, by name: requests, messages, notices.
 * Types only: the page may import this file without pulling in a line of the main process.
 */
import type { CalendarEvent, ConnectedAccount, HiddenMeeting, Provider } from './records/calendars.ts';
import type {
  ArrangeEntry,
  Block,
  DumpOutcome,
  InboxDecision,
  LearningSummary,
  RemovalToken,
  ReviewCorrections,
  SplitStep,
  Task,
  UndoToken,
} from './records/day.ts';
import type { FocusDriftNudge } from './records/focus.ts';
import type { LookRunState, PetLayout, PetRegion, Point, RendererData, RendererErrorReport, TrayIconSet } from './records/page.ts';
import type { CommitmentNotice, ReviewDecision, ReviewOutcome } from './records/promises.ts';
import type { SettingsPatch, SettingsSnapshot } from './records/settings.ts';
import type { TranscribeResult, VoiceDownloadResult, VoiceProgress, VoiceStatus } from './records/speech.ts';

/**
 * A refusal that is an ordinary answer, told from success by `ok`. When `data` is there, `forPage`
 * converts it as it does for a success, so the page can redraw after a failed change as well.
 * `capped` is either true or absent, so testing it for truth is enough.
 */
export type Failure = { ok: false; error: string; data?: RendererData; capped?: true };
/**
 * Success has to carry the day's record beside its extras, so that the page can redraw without a
 * second request. `Changed<{ token: UndoToken }>` is `{ ok: true, data, token }` or a `Failure`,
 * and `token` can be read only once `ok` has been tested. The default `unknown` adds nothing to
 * the intersection.
 */
type Changed<Extras = unknown> = ({ ok: true; data: RendererData } & Extras) | Failure;
/** An undo answers whether anything was taken back, and the record in either case. */
type Undone = { ok: boolean; data: RendererData; error?: string };
/**
 * For answers without the day's record: `forPage` finds no `data` in them and passes them on as
 * they are. A request after which the page must draw the day anew needs `Changed` instead.
 */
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
  'task-split-apply': (id: string, steps: SplitStep[]) => Changed<{ token: UndoToken }>;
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
  ) => Changed<{ result: Omit<ReviewOutcome, 'undo'>; token: UndoToken }>;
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
  'oauth-connect': (provider: Provider) => Outcome<{ account: ConnectedAccount; accounts: ConnectedAccount[] }>;
  'oauth-remove': (id: string) => Outcome<{ accounts: ConnectedAccount[] }>;
  'open-meeting': (joinUrl: string) => Outcome;
  // settings
  'get-settings': () => SettingsSnapshot;
  'save-settings': (patch: SettingsPatch) => Outcome<{ hasKey?: boolean; events?: number; failed?: number }>;
  'reset-task-learning': () => { ok: boolean; summary: LearningSummary };
  'set-language': (lang: string) => { ok: boolean; error?: string };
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
  'radar-aviso-visto': (choice: string) => { ok: boolean; error?: string };
  'pet-leve-estado': () => LookRunState | null;
  'install-update': () => boolean;
}

/** One-way messages of the page. */
export interface Messages {
  /**
   * The page's method makes a string of whatever it was given, and '' of nothing, so a handler can
   * meet an empty name. The amount that `Count` accepts inside the main process has no place here.
   */
  count: (name: string) => void;
  'note-see-all': () => void;
  'inbox-autoparked-seen': () => void;
  'focus-choice': (decision: string, site?: string) => void;
  'focus-session-state': (active: boolean) => void;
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
  /**
   * Reaches the callback without passing through `makeData`: the events come in the order in which
   * they were pushed, and without the clock texts and default colours made there. In place of a
   * missing value the page hears an empty list.
   */
  calendar: CalendarEvent[];
  'commitment-detected': CommitmentNotice;
  'open-settings': undefined;
  /**
   * `App.push` reads its arguments off these types: a name typed `undefined`, like
   * 'open-settings', is pushed alone, while this one doesn't compile without its record. Changing
   * a type here therefore changes what each push must pass.
   */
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
  /**
   * Goes over each key, so a table typed `Handlers<Requests>` that lacks a name doesn't compile.
   * The answer may come at once or as a promise: 'get-data' takes a handler that returns
   * `RendererData` or `Promise<RendererData>`. What isn't a function turns into `never`, so this
   * suits `Requests` and `Messages`, but not `Notices`. The bridge cuts undefined arguments off
   * the end, so a handler with an optional last one, such as the `site` of 'focus-choice', may be
   * called with fewer.
   */
  [K in keyof T]: T[K] extends (...args: infer A) => infer R ? (...args: A) => R | Promise<R> : never;
};
