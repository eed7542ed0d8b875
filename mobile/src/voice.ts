/** A spoken dump becomes text on the phone: the native side runs the speech engine, and gets the recording in pieces. */
import { toBase64 } from '../../desktop/bridge/base64.ts';
import type { TranscribeResult, VoiceDownloadResult } from '../../desktop/bridge/records/speech.ts';
import { errorText } from '../../desktop/files/error-text.ts';
import type { Context } from '../../desktop/requests/context.ts';
import type { RequestHandlers } from '../../desktop/requests/index.ts';
import { cleanTranscript } from '../../desktop/speech/clean.ts';
import { getLang, tr } from '../../panel/i18n.ts';
import type { NativePart } from './native.ts';

/**
 * A multiple of 4, so unbroken base64 is cut between its groups and a full piece stands for
 * 393,216 whole bytes. A recording of 1,000,000 bytes makes 1,333,336 characters, sent as three
 * pieces.
 */
const PIECE = 512 * 1024; // characters

/** What each reason of the native side says to the person. */
const VOZ_ERROS: Record<string, () => string> = {
  formato: () => tr('o áudio chegou inválido'),
  longo: () => tr('fala de até 10 minutos por vez'),
  'sem-programa': () => tr('a transcrição não está disponível nesta cópia'),
  'sem-modelo': () => tr('o modelo de voz ainda não foi baixado'),
  ocupado: () => tr('já estou transcrevendo outra fala'),
  saida: () => tr('não consegui transcrever essa fala'),
};
/**
 * The first match wins, so the order counts. The last pattern matches any text, even an empty one,
 * and must stay last: `voice-download` relies on `find` giving an entry.
 */
const DOWNLOAD_ERRORS: [RegExp, () => string][] = [
  [/^cancelado$/, () => tr('cancelado')],
  [/^espaco$/, () => tr('falta espaço no celular para o modelo de voz')],
  [/^ocupado$/, () => tr('o download já está em andamento')],
  [/verificacao|tamanho/, () => tr('o arquivo baixado não conferiu; tente de novo')],
  [/(?:)/, () => tr('não consegui baixar o modelo de voz; confira a conexão')],
];

export function voiceRequests({ native, count, log, clock }: Pick<Context, 'count' | 'log' | 'clock'> & { native: NativePart }) {
  // An unknown reason gets the words of "saida" but is passed on as it came; a missing or empty
  // one becomes "saida". `Object.hasOwn` keeps a name such as "toString" from being found on the
  // prototype.
  const refused = (given: string | undefined): TranscribeResult => {
    const reason = given && Object.hasOwn(VOZ_ERROS, given) ? given : 'saida';
    return { ok: false, error: VOZ_ERROS[reason]!(), reason: given || reason };
  };

  // One piece at a time, each awaited, so they go out in order. The first that fails ends the loop
  // and throws to `voice-transcribe`.
  async function send(id: string, wav: Uint8Array): Promise<void> {
    const text = paraBase64(wav);
    for (let at = 0; at < text.length; at += PIECE) await native.vozPedaco({ id, dados: text.slice(at, at + PIECE) });
  }

  return {
    'voice-status': () => native.vozEstado(),
    'voice-cancel': () => native.vozCancelar(),
    'voice-remove-model': () => native.vozApagar(),
    async 'voice-download'(): Promise<VoiceDownloadResult> {
      // A call that throws is turned into a refusal, so both kinds of failure take the same way
      // below.
      const result = await native.vozBaixar().catch((error): VoiceDownloadResult => ({ ok: false, reason: errorText(error) }));
      if (result?.ok) {
        // A model that was there before is a success too, but isn't counted again.
        if (!result.already) count('voice_model_ready');
        return result;
      }
      const reason = result?.reason ?? '';
      log('voz: download', { ok: false, motivo: reason.slice(0, 40) });
      return { ok: false, error: DOWNLOAD_ERRORS.find(([pattern]) => pattern.test(reason))![1](), reason };
    },
    async 'voice-transcribe'(wav): Promise<TranscribeResult> {
      // The same id ties the pieces to the later call that transcribes or discards them.
      const id = `v${clock().toString(36)}`;
      try {
        await send(id, wav);
      } catch (error) {
        // Not awaited: the person gets the error at once, whether or not the discarding works.
        native.vozDescartar({ id }).catch(() => {});
        const motivo = errorText(error).includes('longo') ? 'longo' : 'envio';
        count('voice_errors');
        log('voz: gravacao nao chegou', { motivo });
        return refused(motivo === 'longo' ? motivo : 'saida');
      }
      const heard = await native.vozTranscrever({ id, idioma: getLang() }).catch(() => null);
      if (!heard?.ok) {
        count('voice_errors');
        return refused(heard?.reason);
      }
      const { audioSeconds, tookMs } = heard;
      const text = cleanTranscript(heard.text);
      // Counted before the text is looked at: a recording in which nothing was understood still
      // adds to the use and the seconds.
      count('voice_used');
      if (typeof audioSeconds === 'number') count('voice_seconds', Math.round(audioSeconds));
      // Seconds with one decimal: 12,345 ms gives 123 tenths, logged as 12.3. Only the length of
      // the text is logged, not its words.
      log('voz transcrita', { audio_s: audioSeconds, levou_s: Math.round((tookMs ?? 0) / 100) / 10, caracteres: text.length });
      if (text) return { ok: true, text, audioSeconds, tookMs };
      const error = tr('não entendi nada nessa gravação; tente falar mais perto do microfone');
      return { ok: false, error, reason: 'vazio', audioSeconds };
    },
  } satisfies Partial<RequestHandlers>;
}

export const paraBase64 = (bytes: Uint8Array | ArrayBuffer): string =>
  toBase64(bytes instanceof Uint8Array ? bytes : new Uint8Array(bytes));
