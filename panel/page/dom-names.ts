/** Names that code outside the page's modules relies on: events and root classes. */
import type { TaskDoneDetail } from '../pets/contract.ts';

const TASK_DONE = 'z64done';
export const TEST_NOTICE = 'pevanto-test-notice';
export const TEST_VOICE_PRESS = 'pevanto-test-voice-press';
export const PHONE_DISCLOSURE = 'pevanto-divulgacao';
export const PHONE_BACK = 'pevanto-voltar';
export const PHONE_TODAY = 'pevanto-hoje';

export const announceDone = (detail: TaskDoneDetail) => dispatchEvent(new CustomEvent(TASK_DONE, { detail }));

export const RESTING = 'pet-rest';
export const RETRO = 'retro';
