/** The only road between the page and the main process. Each host brings the transport underneath. */
import type { Brain, Messages, Notices, PetAPI, Requests } from './contract.ts';
import { makeData } from './make-data.ts';

export interface Transport {
  ask(name: string, args: unknown[]): Promise<any>;
  tell(name: string, args: unknown[]): void;
  hear(name: string, f: (value: any) => void): () => void;
}
export interface Bridge {
  brain: Brain;
  petAPI: PetAPI;
}

export function createBridge(transport: Transport, reload = () => location.reload()): Bridge {
  const operation = (o: Operation) => {
    if (o.kind === 'ask') return async (...given: unknown[]) => forPage(o.name, await transport.ask(o.name, args(o, given)));
    if (o.kind === 'tell') return (...given: unknown[]) => transport.tell(o.name, args(o, given));
    if (o.kind === 'hear') return (f: (...value: unknown[]) => void) => transport.hear(o.name, (value) => f(...o.send(value)));
    return () => reload();
  };
  const all = (table: Record<string, Operation>) => Object.fromEntries(Object.entries(table).map(([method, o]) => [method, operation(o)]));
  return { brain: all(BRAIN) as unknown as Brain, petAPI: all(PET) as unknown as PetAPI };
}

/** The globals that the page finds before its first script runs. */
export const pageGlobals = (bridge: Bridge, record: unknown) => ({
  ZALMIR_DATA: makeData(record as object),
  brain: bridge.brain,
  pywebview: { api: { fit() {} } },
  petAPI: bridge.petAPI,
});

/** A missing argument at the end isn't sent, so that it is missing on the other side too, whatever the transport. */
function args(o: Operation, given: unknown[]) {
  const sent = o.send(...given);
  return sent.slice(0, sent.findLastIndex((value) => value !== undefined) + 1);
}

/** Data records turn into what the page draws from; everything else passes as it came. */
function forPage(name: string, answer: any) {
  if (name === 'get-data') return makeData(answer);
  return answer?.data ? { ...answer, data: makeData(answer.data) } : answer;
}

type Operation = { kind: 'ask' | 'tell' | 'hear' | 'reload'; name: string; send: (...given: any[]) => unknown[] };
const ask = <K extends keyof Requests>(name: K, send: (...given: any[]) => Parameters<Requests[K]>): Operation => ({
  kind: 'ask',
  name,
  send,
});
const tell = <K extends keyof Messages>(name: K, send: (...given: any[]) => Parameters<Messages[K]>): Operation => ({
  kind: 'tell',
  name,
  send,
});
const hear = <K extends keyof Notices>(name: K, send: (value: any) => [] | [Notices[K]] = (value) => [value]): Operation => ({
  kind: 'hear',
  name,
  send,
});

const nothing = (): [] => [];
const one = (value: any): [any] => [value];
const two = (first: any, second: any): [any, any] => [first, second];

/** Each method with the request, message or notice that carries it, and what it sends (or hands to the callback). */
export const BRAIN: { [M in keyof Brain]: Operation } = {
  openDataFolder: ask('open-data-folder', nothing),
  noteSeeAll: tell('note-see-all', nothing),
  setLanguage: ask('set-language', one),
  count: tell('count', (name) => [String(name ?? '')]),
  decideInbox: ask('inbox-decide', (id, decision, corrections) => [id, decision, corrections ?? {}]),
  undoInbox: ask('inbox-undo', one),
  ackInboxAutoParked: tell('inbox-autoparked-seen', nothing),
  chooseToday: ask('choose-today', (ids) => [ids ?? []]),
  setDone: ask('set-done', two),
  reviewCommitment: ask('commitment-review', (id, decision, corrections) => [id, decision, corrections ?? {}]),
  snoozeTask: ask('snooze-task', two),
  setBlock: ask('set-block', two),
  updateTask: ask('task-update', (id, patch) => [id, patch ?? {}]),
  reorderTask: ask('task-reorder', (id, target, block, placement) => [id, target ?? '', block ?? '', placement ?? 'before']),
  arrangeToday: ask('today-arrange', (entries) => [Array.isArray(entries) ? entries : []]),
  voiceStatus: ask('voice-status', nothing),
  voiceDownload: ask('voice-download', nothing),
  voiceCancel: ask('voice-cancel', nothing),
  voiceRemoveModel: ask('voice-remove-model', nothing),
  voiceTranscribe: ask('voice-transcribe', one),
  onVoiceProgress: hear('voice-progress'),
  parkTask: ask('task-park', one),
  promoteParked: ask('parked-promote', one),
  suggestSplit: ask('task-split-suggest', one),
  applySplit: ask('task-split-apply', two),
  completeParked: ask('parked-complete', one),
  undoPromotion: ask('promotion-undo', one),
  capture: ask('capture', one),
  despejoLocal: ask('despejo-local', nothing),
  radarAviso: ask('radar-aviso', nothing),
  radarAvisoVisto: ask('radar-aviso-visto', one),
  getData: ask('get-data', nothing),
  reload: { kind: 'reload', name: '', send: nothing },
  onDataChanged: hear('data-changed', nothing),
  onCommitmentDetected: hear('commitment-detected', (notice) => [notice ?? {}]),
  onOpenSettings: hear('open-settings', nothing),
  onNudge: hear('nudge'),
  focusChoice: tell('focus-choice', two),
  reportError: tell('report-error', one),
  setFocusSession: tell('focus-session', (active) => [!!active]),
  getSettings: ask('get-settings', nothing),
  saveSettings: ask('save-settings', one),
  resetTaskLearning: ask('reset-task-learning', nothing),
  triageKeep: ask('triage-keep', one),
  triagePark: ask('triage-park', one),
  triageDrop: ask('triage-drop', one),
  triageDone: ask('triage-done', one),
  triageUndo: ask('triage-undo', one),
  removeParked: ask('remove-parked', one),
  restoreParked: ask('restore-parked', one),
  onCalendar: hear('calendar', (events) => [events ?? []]),
  refreshCalendar: ask('refresh-calendar', nothing),
  hideMeeting: ask('hide-meeting', two),
  unhideMeeting: ask('unhide-meeting', one),
  connectOAuth: ask('connect-oauth', one),
  removeAccount: ask('remove-account', one),
  openPublicPage: ask('open-public-page', one),
  openMeeting: ask('open-meeting', one),
  onUpdateReady: hear('update-ready'),
  onUpdateInstalling: hear('update-installing'),
  onPetLayout: hear('pet-layout', (layout) => [layout ?? {}]),
  watchPetCursor: tell('watch-pet-cursor', (on) => [!!on]),
  onPetCursor: hear('pet-cursor', (at) => [at ?? null]),
  onPetRest: hear('pet-rest', (resting) => [!!resting]),
  snoozePet: tell('snooze-pet', one),
  setPetLeve: tell('set-pet-leve', (pixel) => [pixel === true]),
  petLeveEstado: ask('pet-leve-estado', nothing),
  installUpdate: ask('install-update', nothing),
  setTrayIcon: tell('set-tray-icon', one),
  sendFeedback: ask('send-feedback', one),
};
export const PET: { [M in keyof PetAPI]: Operation } = {
  region: tell('pet-region', one),
  panelState: tell('panel-state', (open) => [!!open]),
  dragStart: tell('drag-start', one),
  dragMove: tell('drag-move', one),
  dragEnd: tell('drag-end', nothing),
};
