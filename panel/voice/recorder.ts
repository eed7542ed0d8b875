/** One recording of the microphone. However it ends, the microphone is off before anybody hears of it. */
import { tr } from '../page/globals.ts';

export interface Recording {
  finish(): void;
  /** What was recorded; null when there is nothing, or nobody wants it any more. */
  over: Promise<Blob | null>;
}

const VOICE: MediaTrackConstraints = { channelCount: 1, echoCancellation: true, noiseSuppression: true, autoGainControl: true };
const SLICE = 1000;

/** Answers once the microphone is on. `unwanted` may end it at any moment, also while the person is still asked to allow it. */
export async function startRecording(unwanted: AbortSignal): Promise<Recording> {
  const stream = await navigator.mediaDevices.getUserMedia({ audio: VOICE });
  const microphoneOff = () => {
    for (const track of stream.getTracks()) track.stop();
  };
  try {
    unwanted.throwIfAborted();
    const recorder = new MediaRecorder(stream, { mimeType: 'audio/webm;codecs=opus' });
    const slices: Blob[] = [];
    const over = new Promise<Blob | null>((done) => {
      recorder.ondataavailable = ({ data }) => data.size && slices.push(data);
      recorder.onstop = () => {
        microphoneOff();
        done(slices.length && !unwanted.aborted ? new Blob(slices, { type: 'audio/webm' }) : null);
      };
    });
    const finish = () => {
      if (recorder.state !== 'inactive') recorder.stop();
    };
    recorder.start(SLICE);
    unwanted.addEventListener('abort', () => {
      finish();
      microphoneOff();
    });
    return { finish, over };
  } catch (error) {
    microphoneOff();
    throw error;
  }
}

/** Why the microphone can't be used, and what helps. */
export function micError(error: unknown): string {
  switch ((error as Error | undefined)?.name) {
    case 'NotAllowedError':
    case 'SecurityError':
      return tr('O microfone está bloqueado. No Windows: Configurações → Privacidade → Microfone, e permita apps da área de trabalho.');
    case 'NotFoundError':
    case 'OverconstrainedError':
      return tr('Não achei um microfone neste computador.');
    case 'NotReadableError':
      return tr('Outro programa está usando o microfone. Feche-o e tente de novo.');
    default:
      return tr('Não consegui usar o microfone agora.');
  }
}
