/** Speech for a dump: the model's download and the words of a recording. */
import { getLang, tr } from '../../panel/i18n.ts';
import type { TranscribeResult } from '../bridge/records/speech.ts';
import { errorText } from '../files/error-text.ts';
import type { Context, RequestHandlers } from './context.ts';

/**
 * Hands the voice requests to `speech`, and counts and logs how they ended. A failure comes back
 * as a result with `ok: false`, also when transcribing throws. The words of a recording go only
 * into the answer; the log gets their number of characters.
 */
const MIB = 1024 * 1024;

export function speechRequests({ speech, app, count, log }: Context) {
  return {
    'voice-status': () => speech.status(),
    async 'voice-download'() {
      // Progress is pushed to the page while this request is still open; the answer comes when the
      // download ends.
      const result = await speech.downloadModel({ onProgress: (progress) => app.push('voice-progress', progress) });
      if (!result.ok) log('voz: download falhou', { motivo: result.reason || result.error });
      else if (!result.already) {
        count('voice_model_ready');
        log('voz: modelo baixado', { mb: Math.round(speech.status().modelBytes / MIB) });
      }
      return result;
    },
    'voice-cancel': () => speech.cancelDownload(),
    'voice-remove-model'() {
      const ok = speech.removeModel();
      if (ok) log('voz: modelo apagado pelos ajustes');
      return { ok, status: speech.status() };
    },
    async 'voice-transcribe'(wav) {
      // A thrown error takes the shape of a failed result, so both kinds of failure are counted
      // and logged in one place below.
      const result = await speech.transcribe(wav, { language: getLang() }).catch((error): TranscribeResult => {
        return { ok: false, error: tr('não consegui transcrever essa fala'), reason: errorText(error, 80) };
      });
      const { ok, text = '', audioSeconds = 0, tookMs = 0, reason } = result;
      if (!ok) {
        count('voice_errors');
        log('voz falhou', { motivo: reason, audio_s: audioSeconds });
        return result;
      }
      count('voice_used');
      count('voice_seconds', Math.round(audioSeconds));
      // Seconds with one decimal: 2340 ms gives 23.4, rounded to 23, so 2.3.
      log('voz transcrita', { audio_s: audioSeconds, levou_s: Math.round(tookMs / 100) / 10, caracteres: text.length });
      return result;
    },
  } satisfies Partial<RequestHandlers>;
}
