/** The speech model: whether it is here, the person's yes to its download, and how far that is. */
import type { VoiceDownloadResult, VoiceProgress, VoiceStatus } from '../../desktop/bridge/records/speech.ts';
import { type PageBrain, tr } from '../page/globals.ts';
import { createState } from '../page/state.ts';

interface VoiceModelState {
  status: VoiceStatus | null; // null until it is known
  phase: 'idle' | 'consent' | 'downloading';
  progress: number; // 0 to 1
  error: string;
  arrived: boolean; // just now: the person may speak
}
const LOOK_AGAIN = 2000;

export const megabytes = ({ modelBytes }: Pick<VoiceStatus, 'modelBytes'>) => Math.round(modelBytes / 1_000_000);
export type VoiceModel = ReturnType<typeof createVoiceModel>;

export function createVoiceModel(brain: PageBrain) {
  const state = createState<VoiceModelState>({ status: null, phase: 'idle', progress: 0, error: '', arrived: false });
  let watching: ReturnType<typeof setInterval> | undefined;
  let ownAnswer = false; // the download began here: its answer tells how it ended
  let cancelled = false;

  const follow = ({ received, total }: VoiceProgress) => total > 0 && state.set({ progress: received / total });
  brain.onVoiceProgress?.(follow);

  async function look(): Promise<VoiceStatus | null> {
    const status = (await brain.voiceStatus?.().catch(() => null)) ?? null;
    if (status) state.set({ status });
    return status;
  }

  /** Nobody announces the end of a download that began before this page. */
  function watch() {
    clearInterval(watching);
    state.set({ phase: 'downloading', error: '' });
    watching = setInterval(async () => {
      const now = await look();
      if (!now || now.downloading || state.get().phase !== 'downloading') return;
      if (now.modelReady) ended({ ok: true });
      else if (!ownAnswer) ended({ ok: false, reason: cancelled ? 'cancelado' : '' });
    }, LOOK_AGAIN);
  }
  function ended({ ok, reason, error }: VoiceDownloadResult) {
    clearInterval(watching);
    const { status } = state.get();
    if (ok) state.set({ phase: 'idle', arrived: true, status: status && { ...status, modelReady: true, downloading: null } });
    else if (reason === 'cancelado') state.set({ phase: 'idle' });
    else state.set({ phase: 'consent', error: error || tr('Não consegui baixar o modelo de voz.') });
  }

  return {
    get: state.get,
    subscribe: state.subscribe,
    /** Despejar was opened. */
    async enter() {
      const status = await look();
      if (!status?.downloading || state.get().phase === 'downloading') return;
      follow(status.downloading);
      watch();
    },
    /** Despejar was left; a download goes on. */
    leave() {
      state.set({ error: '', arrived: false });
      if (state.get().phase === 'consent') state.set({ phase: 'idle' });
    },
    /** The microphone was pressed: answers whether it can listen now. */
    press(): boolean {
      const ready = Boolean(state.get().status?.modelReady);
      state.set({ phase: ready ? 'idle' : 'consent', error: '', arrived: false });
      return ready;
    },
    refuse: () => state.set({ phase: 'idle', error: '' }),
    async download() {
      cancelled = false;
      ownAnswer = true;
      state.set({ progress: 0 });
      watch();
      const answer = await brain.voiceDownload?.().catch(() => null);
      ownAnswer = false;
      const now = await look();
      if (answer?.ok || !now?.downloading) ended(answer ?? { ok: false });
    },
    cancel() {
      cancelled = true;
      brain.voiceCancel?.().catch(() => {});
    },
  };
}
