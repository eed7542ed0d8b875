/** Speech becomes text on this computer, by whisper.cpp's own program. The recording is gone before the answer. */
import { type ChildProcess, spawn } from 'node:child_process';
import { mkdtempSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { availableParallelism, constants, setPriority, tmpdir } from 'node:os';
import { dirname, join, relative, resolve } from 'node:path';
import { tr } from '../../panel/i18n.ts';
import type { Lang } from '../bridge/records/language.ts';
import type { TranscribeResult, VoiceStatus } from '../bridge/records/speech.ts';
import { tryTo } from '../files/try-to.ts';
import { HOUR, MINUTE } from '../time/durations.ts';
import { cleanTranscript } from './clean.ts';
import { createModelStore, type ModelOptions, type SpeechModel, sizeOf } from './model.ts';
import pins from './pins.json' with { type: 'json' };

/**
 * Turns a WAV recording into text by running the speech program as a child process over files in a
 * temporary folder. transcribe refuses what can't be handled, writes the recording, waits for run,
 * then cleans the text file that the program wrote. One transcription goes at a time: transcribing
 * guards that, while program and folder let stop end it from outside. The folder is removed on
 * every way out of transcribe, and removeLostRecordings deletes what a crashed process left, going
 * by the process number in the folder's name.
 */
export { cleanTranscript };

/** The small multilingual model. */
export const MODEL: SpeechModel = Object.freeze(pins.model);
const VAD_MODEL = pins.vad.file;
const WAV_HEADER = 44;
const BYTES_PER_SECOND = 32_000;
/**
 * Ten minutes of sound: 600 * 32,000 + 44 = 19,200,044 bytes.
 */
const MAX_WAV_BYTES = 600 * BYTES_PER_SECOND + WAV_HEADER;
const RECORDING = 'pevanto-voz-'; // its folder's name goes on with the process that made it

export interface VoiceOptions extends Partial<Omit<ModelOptions, 'folder'>> {
  folder: string; // the data folder
  binDir: string; // where the speech program lies
  platform?: NodeJS.Platform;
  cores?: number;
  limitMs?: (audioSeconds: number) => number;
  spawn?: typeof spawn;
}

/** Where the speech program lies: named by a setting, brought by the installer, or fetched into a development tree. */
export function whisperFolder(where: { resources?: string; project: string }, env = process.env, platform = process.platform): string {
  if (env.PEVANTO_WHISPER_DIR) return resolve(env.PEVANTO_WHISPER_DIR);
  return where.resources
    ? join(where.resources, 'whisper')
    : join(where.project, 'vendor', 'whisper', platform === 'win32' ? 'win' : 'linux');
}

/**
 * Looks only at the two marks, in bytes 0 to 3 and 8 to 11, and wants at least one byte after the
 * header.
 */
const isWav = (wav: Buffer) =>
  wav.length > WAV_HEADER && wav.toString('latin1', 0, 4) === 'RIFF' && wav.toString('latin1', 8, 12) === 'WAVE';

export function createVoice({ binDir, platform = process.platform, cores = availableParallelism(), model = MODEL, ...o }: VoiceOptions) {
  const cliPath = join(binDir, platform === 'win32' ? 'whisper-cli.exe' : 'whisper-cli');
  const store = createModelStore({ ...o, folder: join(o.folder, 'voz'), model });
  // The time allowed grows with the speech: 60 seconds get 90,000 + 480,000 ms, or nine and a half
  // minutes. From about 214 seconds on, the half hour is the limit.
  const limitMs = o.limitMs ?? ((seconds) => Math.min(30 * MINUTE, 90_000 + 8000 * seconds));
  let transcribing = false;
  let program: ChildProcess | undefined; // while it runs
  let folder = ''; // with the recording that it reads
  const supported = () => (platform === 'win32' || platform === 'linux') && sizeOf(cliPath) > 0;

  const status = (): VoiceStatus => ({
    supported: supported(),
    modelReady: store.ready(),
    modelBytes: model.bytes,
    downloading: store.downloading(),
    transcribing,
  });

  // The first reason that applies is the one told, so a bad recording is reported as such even
  // when the model is missing too.
  function refusal(wav: Buffer): TranscribeResult | null {
    const no = (error: string, reason: string) => ({ ok: false, error, reason });
    if (!isWav(wav)) return no(tr('o áudio chegou inválido'), 'formato');
    if (wav.length > MAX_WAV_BYTES) return no(tr('fala de até 10 minutos por vez'), 'longo');
    if (!supported()) return no(tr('a transcrição não está disponível nesta cópia'), 'sem-programa');
    if (!store.ready()) return no(tr('o modelo de voz ainda não foi baixado'), 'sem-modelo');
    if (transcribing) return no(tr('já estou transcrevendo outra fala'), 'ocupado');
    return null;
  }

  /** Waits until the program has really ended, since it holds the recording open. */
  function run(args: string[], cwd: string, ms: number): Promise<string> {
    // The promise never rejects. It gives "0" for success, otherwise another exit code, a signal's
    // name, "tempo" or "spawn", and transcribe puts that into its reason.
    return new Promise((done) => {
      const env = { ...process.env };
      // The program's own folder comes first for its libraries. Empty parts are dropped, since the
      // loader reads an empty entry as the current folder.
      if (platform === 'linux') env.LD_LIBRARY_PATH = [binDir, env.LD_LIBRARY_PATH].filter(Boolean).join(':');
      let timedOut = false;
      try {
        const child = (o.spawn ?? spawn)(cliPath, args, { cwd, env, stdio: 'ignore', windowsHide: true });
        program = child;
        const timer = setTimeout(() => {
          // Only marks and kills; the answer still comes from the exit event, when the program no
          // longer holds the recording.
          timedOut = true;
          child.kill('SIGKILL');
        }, ms);
        child.once('error', () => {
          clearTimeout(timer);
          done('spawn');
        });
        child.once('exit', (code, signal) => {
          clearTimeout(timer);
          done(timedOut ? 'tempo' : String(code ?? signal));
        });
        try {
          // Lower priority keeps the computer usable meanwhile. It is no condition: if the system
          // refuses, the transcription goes on.
          if (child.pid) setPriority(child.pid, constants.priority.PRIORITY_BELOW_NORMAL);
        } catch {}
      } catch {
        done('spawn');
      }
    });
  }

  async function transcribe(bytes: Uint8Array | undefined, { language = 'pt' }: { language?: Lang } = {}): Promise<TranscribeResult> {
    // Missing bytes become an empty buffer, which refusal turns down as "formato".
    const wav = Buffer.from(bytes ?? []);
    const refused = refusal(wav);
    if (refused) return refused;
    // Set with no await since refusal looked at it, so a second call can't slip in between.
    transcribing = true;
    const audioSeconds = Math.round((wav.length - WAV_HEADER) / BYTES_PER_SECOND);
    const started = Date.now();
    try {
      folder = mkdtempSync(join(tmpdir(), `${RECORDING}${process.pid}-`));
      // The program runs in the model's folder, which is why -m gets the bare file name.
      const cwd = dirname(store.path);
      // seen from the model's folder: on Windows the program can't open a path with an accent, such as the person's name
      const named = (path: string) => (platform === 'win32' ? relative(cwd, path) : path);
      const recording = join(folder, 'fala.wav');
      const output = join(folder, 'texto');
      writeFileSync(recording, wav, { mode: 0o600 });
      // Leaves two cores free, within 2 to 8 threads: 4 cores give 2, 8 give 6, 16 give 8.
      const threads = Math.min(8, Math.max(2, cores - 2));
      const args = ['-m', model.file, '-f', named(recording), '-l', language, '-t', String(threads)];
      // The output is named without an ending; the program adds .txt, and that file is read below.
      args.push('-nt', '-np', '-otxt', '-of', named(output));
      const vad = join(binDir, VAD_MODEL);
      // Voice detection is optional: without its model file the program runs over the whole
      // recording.
      if (sizeOf(vad) > 0) args.push('--vad', '-vm', named(vad));
      const outcome = await run(args, cwd, limitMs(audioSeconds));
      if (outcome !== '0') {
        const error = outcome === 'tempo' ? tr('a transcrição demorou demais') : tr('não consegui transcrever essa fala');
        return { ok: false, error, reason: `saida-${outcome}` };
      }
      const text = cleanTranscript(sizeOf(`${output}.txt`) ? readFileSync(`${output}.txt`, 'utf8') : '');
      if (text) return { ok: true, text, audioSeconds, tookMs: Date.now() - started };
      const error = tr('não entendi nada nessa gravação; tente falar mais perto do microfone');
      return { ok: false, error, reason: 'vazio', audioSeconds };
    } finally {
      transcribing = false;
      program = undefined;
      // Taken out of the shared variable before the await: a new transcription may start during
      // the removal and set its own folder, which must not be lost.
      const done = folder;
      folder = '';
      // The answer waits for the removal, but a failed removal doesn't change it.
      if (done) await rm(done, { recursive: true, force: true, maxRetries: 5, retryDelay: 200 }).catch(() => {});
    }
  }

  /** The program quits: nobody will read this recording's text any more. */
  function stop() {
    // All synchronous, as the process may not live long enough for a promise. The killed program
    // can hold the recording for a moment more, hence the retries.
    program?.kill('SIGKILL');
    if (folder) tryTo(() => rmSync(folder, { recursive: true, force: true, maxRetries: 5, retryDelay: 100 }));
  }

  return {
    status,
    transcribe,
    stop,
    modelPath: store.path,
    cliPath,
    downloadModel: store.downloadModel,
    cancelDownload: store.cancelDownload,
    // The program reads the model while it transcribes, so removal is refused until it is done.
    removeModel: () => !transcribing && store.removeModel(),
  };
}
export type Voice = ReturnType<typeof createVoice>;

/** Of a program that ended in the middle of a transcription. Another one that runs now keeps its own. */
export function removeLostRecordings() {
  for (const name of readdirSync(tmpdir()).filter((entry) => entry.startsWith(RECORDING))) {
    const path = join(tmpdir(), name);
    // "pevanto-voz-1234-AbCdEf" gives 1234, as parsing stops at the hyphen.
    const owner = Number.parseInt(name.slice(RECORDING.length), 10);
    const isFresh = (tryTo(() => Date.now() - statSync(path).mtimeMs) ?? 0) < HOUR; // no transcription lasts as long
    // A folder stays only if it is under an hour old and belongs to another running process. One
    // with this process's own number goes too, so call this before the first transcription, not
    // during one.
    if (!(isFresh && owner !== process.pid && isRunning(owner))) tryTo(() => rmSync(path, { recursive: true, force: true }));
  }
}

function isRunning(pid: number): boolean {
  try {
    // Signal 0 sends nothing and only asks whether the process exists. A name without a number
    // gives NaN, which fails the comparison and counts as not running.
    return pid > 0 && process.kill(pid, 0);
  } catch (error) {
    return (error as NodeJS.ErrnoException).code === 'EPERM'; // somebody else's
  }
}
