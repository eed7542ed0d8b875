/** What the page can call: each method with the request, message or notice that carries it. A new one is a line here. */
import type { Messages, Notices, Requests } from './contract.ts';
import type { ArrangeEntry, Block, InboxDecision, ReviewCorrections, Task } from './records/day.ts';
import type { PageData, RendererData } from './records/page.ts';
import type { ReviewDecision } from './records/promises.ts';

/**
 * Both sides are `any` so that each concrete signature fits: with `unknown` parameters, strict
 * checking would refuse a function that takes a `string`.
 */
type Method = (...args: any[]) => any;
/**
 * One row of the tables below, which `createBridge` turns into a function. `M` and `Name` keep the
 * exact types for the page; their defaults give the loose form that `createBridge` takes when it
 * walks a table.
 */
export interface Operation<M extends Method = Method, Name extends string = string> {
  /**
   * Decides the road in `createBridge`: 'ask' gives a promise of the answer, 'tell' gives nothing
   * back, 'hear' registers a callback, and 'reload' goes past the transport altogether.
   */
  kind: 'ask' | 'tell' | 'hear' | 'reload';
  name: Name;
  send: (...given: any[]) => unknown[]; // of a notice: what the callback gets
  /**
   * No builder sets it, so it is undefined at run time and must not be called. `Methods` reads its
   * type and strips the undefined again.
   */
  method?: M; // only its type: what the page calls
}
/** How many arguments go out as they are, or what goes out for them. */
type Sent<A extends unknown[], Given extends any[]> = A['length'] | ((...given: Given) => A);

/**
 * A number becomes a function that cuts the list: with 2, `setDone('t1', true, extra)` sends
 * `['t1', true]`, and with 0 an event object handed over by a click handler stays behind. Too few
 * arguments give a shorter list, without padding.
 */
const sender = (sent: number | Operation['send']) => (typeof sent === 'number' ? (...given: unknown[]) => given.slice(0, sent) : sent);
/**
 * `Given` is what the page may pass: the contract's own parameters, or those of a converter, which
 * can make some optional as long as it returns the full tuple. A number must equal the tuple's
 * length, so a required parameter added to the contract stops the row from compiling until it is
 * changed here, too.
 */
const ask = <K extends keyof Requests, Given extends any[] = Parameters<Requests[K]>>(
  name: K,
  sent: Sent<Parameters<Requests[K]>, Given>,
): Operation<(...given: Given) => Promise<ForPage<ReturnType<Requests[K]>>>, K> => ({ kind: 'ask', name, send: sender(sent) });
/**
 * Checks its arguments as `ask` does, but the page gets no promise: what has to be confirmed
 * belongs among the requests.
 */
const tell = <K extends keyof Messages, Given extends any[] = Parameters<Messages[K]>>(
  name: K,
  sent: Sent<Parameters<Messages[K]>, Given>,
): Operation<(...given: Given) => void, K> => ({ kind: 'tell', name, send: sender(sent) });
/**
 * `heard` makes the callback's argument list from the single value of a notice: `() => []` calls
 * it with nothing, and `[notice ?? {}]` lets it read fields even when no value came. The page's
 * method returns a function that ends the listening; a view that goes away without calling it
 * leaves its callback registered.
 */
const hear = <K extends keyof Notices, Heard extends unknown[] = [value: Notices[K]]>(
  name: K,
  heard: (value: Notices[K]) => Heard | unknown[] = (value) => [value],
): Operation<(callback: (...heard: Heard) => void) => () => void, K> => ({ kind: 'hear', name, send: heard });

/** The page's form of an answer: its data record is a `PageData`. */
type ForPage<T> = T extends RendererData
  ? PageData
  : T extends { data: RendererData }
    ? Omit<T, 'data'> & { data: PageData }
    : T extends { data?: RendererData }
      ? Omit<T, 'data'> & { data?: PageData }
      : T;

/** The page global `brain`. On the phone a few operations are missing or answer that they can't. */
export const BRAIN = {
  openDataFolder: ask('open-data-folder', 0),
  noteSeeAll: tell('note-see-all', 0),
  setLanguage: ask('set-language', 1),
  count: tell('count', (name?: string) => [String(name ?? '')]),
  decideInbox: ask('inbox-decide', (id: string, decision: InboxDecision, corrections?: ReviewCorrections) => [
    id,
    decision,
    corrections ?? {},
  ]),
  undoInbox: ask('inbox-undo', 1),
  ackInboxAutoParked: tell('inbox-autoparked-seen', 0),
  chooseToday: ask('choose-today', (ids: string[]) => [ids ?? []]),
  setDone: ask('set-done', 2),
  reviewCommitment: ask('commitment-review', (id: string, decision: ReviewDecision, corrections?: ReviewCorrections) => [
    id,
    decision,
    corrections ?? {},
  ]),
  snoozeTask: ask('snooze-task', 2),
  setBlock: ask('set-block', 2),
  updateTask: ask('task-update', (id: string, patch: Partial<Task>) => [id, patch ?? {}]),
  reorderTask: ask('task-reorder', (id: string, target?: string, block?: Block | '', place?: 'before' | 'after' | 'top') => [
    id,
    target ?? '',
    block ?? '',
    place ?? 'before',
  ]),
  arrangeToday: ask('today-arrange', (entries: ArrangeEntry[]) => [Array.isArray(entries) ? entries : []]),
  voiceStatus: ask('voice-status', 0),
  voiceDownload: ask('voice-download', 0),
  voiceCancel: ask('voice-cancel', 0),
  voiceRemoveModel: ask('voice-remove-model', 0),
  voiceTranscribe: ask('voice-transcribe', 1),
  onVoiceProgress: hear('voice-progress'),
  parkTask: ask('task-park', 1),
  promoteParked: ask('parked-promote', 1),
  suggestSplit: ask('task-split-suggest', 1),
  applySplit: ask('task-split-apply', 2),
  completeParked: ask('parked-complete', 1),
  undoPromotion: ask('promotion-undo', 1),
  capture: ask('capture', 1),
  despejoLocal: ask('despejo-local', 0),
  radarAviso: ask('radar-aviso', 0),
  radarAvisoVisto: ask('radar-aviso-visto', 1),
  getData: ask('get-data', 0),
  reload: { kind: 'reload', name: '', send: () => [] } as Operation<() => void, ''>,
  onDataChanged: hear('data-changed', () => []),
  onCommitmentDetected: hear('commitment-detected', (notice) => [notice ?? {}]),
  onOpenSettings: hear('open-settings', () => []),
  onNudge: hear('nudge'),
  focusChoice: tell('focus-choice', 2),
  reportError: tell('report-error', 1),
  setFocusSession: tell('focus-session-state', (active: boolean) => [!!active]),
  getSettings: ask('get-settings', 0),
  saveSettings: ask('save-settings', 1),
  resetTaskLearning: ask('reset-task-learning', 0),
  triageKeep: ask('triage-keep', 1),
  triagePark: ask('triage-park', 1),
  triageDrop: ask('triage-drop', 1),
  triageDone: ask('triage-done', 1),
  triageUndo: ask('triage-undo', 1),
  removeParked: ask('remove-parked', 1),
  restoreParked: ask('restore-parked', 1),
  onCalendar: hear('calendar', (events) => [events ?? []]),
  refreshCalendar: ask('refresh-calendar', 0),
  hideMeeting: ask('hide-meeting', 2),
  unhideMeeting: ask('unhide-meeting', 1),
  connectOAuth: ask('oauth-connect', 1),
  removeAccount: ask('oauth-remove', 1),
  openPublicPage: ask('open-public-page', 1),
  openMeeting: ask('open-meeting', 1),
  onUpdateReady: hear('update-ready'),
  onUpdateInstalling: hear('update-installing'),
  onPetLayout: hear('pet-layout', (layout) => [layout ?? {}]),
  watchPetCursor: tell('watch-pet-cursor', (on: boolean) => [!!on]),
  onPetCursor: hear('pet-cursor', (at) => [at ?? null]),
  onPetRest: hear('pet-rest', (resting) => [!!resting]),
  snoozePet: tell('snooze-pet', 1),
  setPetLeve: tell('set-pet-leve', (pixel: boolean) => [pixel === true]),
  petLeveEstado: ask('pet-leve-estado', 0),
  installUpdate: ask('install-update', 0),
  setTrayIcon: tell('set-tray-icon', 1),
  sendFeedback: ask('send-feedback', 1),
};
/** The page global `petAPI`; empty on the phone. */
export const PET = {
  region: tell('pet-region', 1),
  panelState: tell('panel-state', (open: boolean) => [!!open]),
  dragStart: tell('drag-start', 1),
  dragMove: tell('drag-move', 1),
  dragEnd: tell('drag-end', 0),
};

/**
 * Each builder keeps its name as a literal type, so this union knows exactly which names are in
 * use. The check below takes them away from the contract's keys: a request 'x' without a row
 * leaves `Record<'x', never>`, which an empty object can't satisfy.
 */
type Carried = (typeof BRAIN)[keyof typeof BRAIN] | (typeof PET)[keyof typeof PET];
/** What the contract names has its line above: one that was forgotten is missing here. */
({}) satisfies Record<Exclude<keyof (Requests & Messages & Notices), Carried['name']>, never>;

/**
 * Types the page's methods from the same rows that build them, so a method can be renamed in the
 * table while its name on the transport stays.
 */
type Methods<T extends Record<string, Operation>> = { [M in keyof T]: NonNullable<T[M]['method']> };
/**
 * `createBridge` builds the object with `Object.fromEntries`, which loses the single keys, and
 * casts it to this. The compiler can't notice there if a `kind` and its `method` type disagree.
 */
export type Brain = Methods<typeof BRAIN>;
export type PetAPI = Methods<typeof PET>;
