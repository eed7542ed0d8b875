/** A spoken dump: its model and its text. */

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
/**
 * Only `ok` is certain to be there; the text, the times and the reason are each optional, so a
 * caller has to check before using them.
 */
export interface TranscribeResult {
  ok: boolean;
  text?: string;
  audioSeconds?: number;
  tookMs?: number;
  reason?: string;
  error?: string;
}
