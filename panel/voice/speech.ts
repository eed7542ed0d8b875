/**
 * Speaking instead of typing: one recording at a time on the whole page, shown by Despejar or over the pet.
 * It lives with the page: words that come late still arrive, and a recording that can't become text yet is kept.
 */
import { type PageBrain, tr } from '../page/globals.ts';
import { type Place, type Routes, sees } from '../page/routes.ts';
import { createState, type State } from '../page/state.ts';
import { micError, startRecording } from './recorder.ts';
import { recordingToWav } from './wav.ts';

export const VOICE_MAX_SECONDS = 300;

interface SpeechState {
  phase: 'idle' | 'asking' | 'recording' | 'working' | 'sorting';
  overPet: boolean; // organised by itself, without Despejar
  seconds: number;
  heard: boolean; // words have just come into the box
  error: string;
  unread: Blob[]; // spoken, but not text yet
}
const QUIET: SpeechState = { phase: 'idle', overPet: false, seconds: 0, heard: false, error: '', unread: [] };

interface Needs {
  brain: PageBrain;
  place: State<Place>;
  go: Routes;
  say(message: string): void;
  /** Puts words into the day; answers whether they are there. */
  organise(text: string): Promise<boolean>;
}
export type Speech = ReturnType<typeof createSpeech>;

export function createSpeech({ brain, place, go, say, organise }: Needs) {
  const state = createState(QUIET);
  let unwanted = new AbortController();
  let finish = () => {};

  async function record(overPet: boolean): Promise<void> {
    unwanted = new AbortController();
    const { signal } = unwanted;
    state.set({ phase: 'asking', overPet, seconds: 0, heard: false, error: '' });
    if (overPet && !(await canListen())) return signal.aborted ? undefined : elsewhere();
    const recording = await startRecording(signal).catch((error) => void (signal.aborted || fail(micError(error))));
    if (!recording) return;
    finish = recording.finish;
    state.set({ phase: 'recording' });
    const said = await recording.over.finally(countSeconds());
    if (signal.aborted) return;
    if (!said) return state.set({ phase: 'idle', overPet: false });
    state.set({ unread: [...state.get().unread, said] });
    await read();
  }

  /** Answers its stop. */
  function countSeconds(): () => void {
    const began = Date.now();
    const ticking = setInterval(() => {
      const seconds = Math.floor((Date.now() - began) / 1000);
      state.set({ seconds });
      if (seconds >= VOICE_MAX_SECONDS) finish();
    }, 250);
    return () => clearInterval(ticking);
  }

  async function canListen(): Promise<boolean> {
    const status = await brain.voiceStatus?.().catch(() => null);
    return Boolean(status?.supported && status.modelReady);
  }
  /** Despejar asks for the model's download, or takes the words typed. */
  function elsewhere() {
    state.set({ phase: 'idle', overPet: false });
    go.listen();
  }

  /** Everything that was spoken becomes text; what can't yet stays, and says why. */
  async function read(): Promise<void> {
    state.set({ phase: 'working', error: '' });
    const texts: string[] = [];
    const unread: Blob[] = [];
    let error = '';
    for (const recording of state.get().unread) {
      const said = await toText(brain, recording);
      if (said.text) texts.push(said.text);
      else error = said.error;
      if (said.again) unread.push(recording);
    }
    state.set({ unread });
    const text = texts.join('\n');
    if (state.get().overPet && !error) return intoTheDay(text);
    if (text) go.addWords(text);
    state.set({ heard: Boolean(text) });
    if (error) fail(error);
    else state.set({ phase: 'idle' });
  }

  async function intoTheDay(text: string): Promise<void> {
    state.set({ phase: 'sorting' });
    const saved = await organise(text);
    state.set({ phase: 'idle', overPet: false });
    if (saved) return say(tr('Organizei o que você falou. O áudio já foi apagado.'));
    go.returnWords(text);
    say(tr('Não consegui organizar agora. Seu texto está no Despejar.'));
  }

  /** Despejar shows the error itself; whoever isn't there is told, and led to what was kept of their words. */
  function fail(error: string) {
    const { heard, overPet, unread } = state.get();
    const kept = heard || unread.length > 0;
    state.set({ phase: 'idle', overPet: false, error: overPet && !kept ? '' : error });
    if (overPet || !sees(place, 'capture')) say(error);
    if (overPet && kept) go.show('capture');
  }

  function discard() {
    unwanted.abort();
    state.set({ phase: 'idle', overPet: false });
  }
  const idle = () => state.get().phase === 'idle';
  const listening = () => ['asking', 'recording'].includes(state.get().phase);
  return {
    get: state.get,
    subscribe: state.subscribe,
    /** From Despejar: the words come into its box. */
    start: () => void (idle() && record(false)),
    /** Over the pet: the words go straight into the day. */
    startOverPet: () => void (idle() && record(true)),
    /** A microphone was pressed where no speech program is. */
    cannotHear: () => say(tr('Esta cópia não sabe ouvir. Escreva aqui: eu organizo do mesmo jeito.')),
    finish: () => finish(),
    discard: () => listening() && discard(),
    readAgain: () => void (idle() && read()),
    forgetUnread: () => state.set({ unread: [], error: '' }),
    /** Despejar was left: its recording is thrown away, what was already said stays. */
    leave() {
      const { overPet, unread } = state.get();
      if (overPet) return;
      if (listening()) discard();
      if (idle()) state.set({ heard: false, error: unread.length ? state.get().error : '' });
    },
  };
}

/** `again`: there are words in the recording, so that it is worth another try. */
async function toText(brain: PageBrain, recording: Blob): Promise<{ text: string; error: string; again: boolean }> {
  const answer = await recordingToWav(recording)
    .then((wav) => brain.voiceTranscribe?.(wav))
    .catch(() => null);
  const text = (answer?.ok && answer.text?.trim()) || '';
  const silence = answer?.ok || answer?.reason === 'vazio';
  const why = answer?.ok ? tr('Não ouvi nada. Tente de novo mais perto do microfone.') : answer?.error;
  return { text, error: why || tr('Não consegui transcrever essa fala.'), again: !text && !silence };
}
