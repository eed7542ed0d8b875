/*
 * Exercises the voice service with a shell script in place of the speech program and with invented
 * or local downloads in place of the model's host. Each test gets a new folder that is both data
 * folder and program folder, so what a test puts there through ready() and program() decides how
 * far a transcription gets. The recordings' temporary folders are watched as well, since none may
 * outlive its transcription. The tests at the end cover the cleaning of the text and the search
 * for the program's folder.
 */
import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { chmodSync, existsSync, mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, utimesSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { cleanTranscript, createVoice, removeLostRecordings, type VoiceOptions, whisperFolder } from '../../../desktop/speech/voice.ts';
import { listen } from '../../proxy/local-service.ts';

const BODY = Buffer.alloc(300_000, 'model');
const MODEL = {
  file: 'small.bin',
  url: 'https://hub.test/small.bin',
  bytes: BODY.length,
  sha256: createHash('sha256').update(BODY).digest('hex'),
};
let folder = '';
// Vitest runs the returned function after the test, as its cleanup. The space and the accent in
// the name make every path built from it a harder case.
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'voz é '));
  return () => rmSync(folder, { recursive: true });
});

/** Stands in for whisper-cli: notes its arguments and what it finds, and writes the text. */
function program(script: string) {
  const path = join(folder, 'whisper-cli');
  // The script writes its working folder and its arguments to "args", one per line, then shifts
  // until -of comes first, so that $2 is the output path without its ending. The lines passed in
  // can use it as "$out". It relies on -of being among the arguments.
  writeFileSync(
    path,
    `#!/bin/sh\nprintf '%s\\n' "$PWD" "$@" > "${folder}/args"\nwhile [ "$1" != -of ]; do shift; done\nout="$2"\n${script}\n`,
  );
  chmodSync(path, 0o755);
}
/**
 * "more" is spread last, so a test can replace any of the defaults, the fixed platform included.
 */
const create = (more: Partial<VoiceOptions> = {}) => createVoice({ folder, binDir: folder, model: MODEL, platform: 'linux', ...more });
const serving = (body: Uint8Array | ReadableStream, status = 200) => ({ fetch: async () => new Response(body as BodyInit, { status }) });
/**
 * A missing folder and an empty one both count as no files, so "nothing is left" holds whether or
 * not the download made the folder.
 */
const files = () => (existsSync(join(folder, 'voz')) ? readdirSync(join(folder, 'voz')) : []);

describe('the model', () => {
  test('arrives whole, once, and can be removed', async () => {
    const onProgress = vi.fn();
    const voice = create(serving(BODY));
    expect(await voice.downloadModel({ onProgress })).toEqual({ ok: true });
    expect(readFileSync(voice.modelPath).equals(BODY)).toBe(true);
    expect(onProgress).toHaveBeenLastCalledWith({ received: BODY.length, total: BODY.length });
    expect([await voice.downloadModel(), voice.status().modelReady]).toEqual([{ ok: true, already: true }, true]);
    expect([voice.removeModel(), files()]).toEqual([true, []]);
  });

  const altered = Buffer.from(BODY);
  // The length stays the same, so the size check can't catch this one and the hash has to.
  altered[1000]!++;
  // 299,999 and 600,000 bytes both end as 'tamanho'. A refused request carries its status in the
  // reason, and an error thrown by fetch passes its own message on.
  test.each([
    ['one byte changed', serving(altered), 'verificacao'],
    ['cut short', serving(BODY.subarray(1)), 'tamanho'],
    ['too long', serving(Buffer.concat([BODY, BODY])), 'tamanho'],
    ['refused', serving(BODY, 404), 'http-404'],
    ['no connection', { fetch: async () => Promise.reject(new Error('fetch failed')) }, 'fetch failed'],
  ])('%s: nothing is left, and the reason is told', async (_, source, reason) => {
    expect(await create(source).downloadModel()).toMatchObject({ ok: false, reason, error: expect.any(String) });
    expect(files()).toEqual([]);
  });

  test('a full disk is told before anything is fetched', async () => {
    // Exactly the model's 300,000 bytes are free, and that is refused: room beyond the file itself
    // is wanted.
    const answer = await create({ ...serving(BODY), freeSpace: () => BODY.length }).downloadModel();
    expect(answer).toEqual({ ok: false, error: 'falta espaço no disco para o modelo de voz' });
  });

  test('cancelled in the middle of a real download: gone', async () => {
    // The response is never ended, so the download stands still at 1000 of 300,000 bytes until it
    // is cancelled, and the steps below don't race against its end.
    const hub = await listen((_req, res) => void res.write(BODY.subarray(0, 1000)));
    try {
      const voice = create({ model: { ...MODEL, url: hub.url } });
      const first = voice.downloadModel();
      await expect.poll(() => voice.status().downloading).toEqual({ received: 1000, total: BODY.length });
      expect(await voice.downloadModel()).toEqual({ ok: false, error: 'o download já está em andamento' });
      // The order counts: removing is tried while the download still runs and must be refused, and
      // then the cancelling succeeds. Once nothing runs, cancelling answers false.
      expect([voice.removeModel(), voice.cancelDownload()]).toEqual([false, true]);
      expect(await first).toEqual({ ok: false, error: 'cancelado', reason: 'cancelado' });
      expect([files(), voice.cancelDownload()]).toEqual([[], false]);
    } finally {
      hub.stop();
    }
  });
});

describe('a recording', () => {
  beforeEach(() => {
    // os.tmpdir() reads TMPDIR at each call, so leftovers() and the recordings' folders both move
    // into the test's own folder.
    vi.stubEnv('TMPDIR', folder); // another run may be leaving its own at the moment
  });
  const wav = (seconds: number) => {
    // The format fields stay zero; the length gives the duration. For 3 seconds that is 96,044
    // bytes, and (96,044 - 44) / 32,000 = 3.
    const bytes = Buffer.alloc(44 + seconds * 32_000);
    bytes.write('RIFF');
    bytes.write('WAVE', 8);
    return bytes;
  };
  const ready = () => {
    mkdirSync(join(folder, 'voz'));
    writeFileSync(join(folder, 'voz', MODEL.file), BODY);
  };
  // The process id in the name tells this process's recordings from those of others.
  const leftovers = () => readdirSync(tmpdir()).filter((name) => name.startsWith(`pevanto-voz-${process.pid}-`));

  test('becomes text; the program gets the right arguments and nothing stays behind', async () => {
    ready();
    // The recording lies beside the output file and is gone after the run, so the script copies it
    // to "heard" for the comparison below. The sound tag in the text must be cleaned away.
    program('cp "$(dirname "$out")/fala.wav" "$(dirname "$0")/heard"; printf " Comprar pão. [MÚSICA]\\n" > "$out.txt"');
    writeFileSync(join(folder, 'ggml-silero-v6.2.0.bin'), 'x');
    // Six cores lead to four threads, the "-t 4" expected below.
    const answer = await create({ cores: 6 }).transcribe(wav(3));
    expect(answer).toMatchObject({ ok: true, text: 'Comprar pão.', audioSeconds: 3 });
    expect(readFileSync(join(folder, 'heard')).equals(wav(3))).toBe(true);
    // The first line is the working folder, the rest are the arguments. The model is passed as a
    // bare file name, which is found only because the program is started inside "voz".
    const [cwd, ...args] = readFileSync(join(folder, 'args'), 'utf8').trim().split('\n');
    expect(cwd).toBe(join(folder, 'voz'));
    expect(args.join(' ')).toMatch(
      /^-m small\.bin -f .+\/fala\.wav -l pt -t 4 -nt -np -otxt -of .+\/texto --vad -vm .*\/ggml-silero-v6\.2\.0\.bin$/,
    );
    expect(leftovers()).toEqual([]);
  });

  // A failing exit code becomes part of the reason. "exec" puts sleep in the shell's own process,
  // so ending that process leaves no sleeper behind. A text holding just a sound tag and a missing
  // text file both count as an empty recording.
  test.each([
    ['exit 1', 'saida-1', 'não consegui transcrever essa fala'],
    ['exec sleep 5', 'saida-tempo', 'a transcrição demorou demais'],
    ['printf "[BLANK_AUDIO]" > "$out.txt"', 'vazio', 'não entendi nada nessa gravação; tente falar mais perto do microfone'],
    ['', 'vazio', 'não entendi nada nessa gravação; tente falar mais perto do microfone'],
  ])('the program does «%s»', async (script, reason, error) => {
    ready();
    program(script);
    // Just the sleeping script gets the short limit; the others have ample time, so a slow machine
    // doesn't turn their reason into a timeout.
    const voice = create({ limitMs: () => (reason === 'saida-tempo' ? 300 : 20_000) });
    // Not awaited yet: while it runs, a second recording is turned away and the model can't be
    // removed.
    const first = voice.transcribe(wav(1));
    expect(await voice.transcribe(wav(1))).toMatchObject({ reason: 'ocupado' });
    expect(voice.removeModel()).toBe(false);
    expect(await first).toMatchObject({ ok: false, reason, error });
    expect(leftovers()).toEqual([]);
  });

  test('quitting ends the program and takes the recording away', async () => {
    ready();
    program('exec sleep 30');
    const voice = create();
    const answer = voice.transcribe(wav(1));
    // The script writes "args" first, so once the file exists the program is surely running and
    // there is something to stop.
    await expect.poll(() => existsSync(join(folder, 'args'))).toBe(true);
    expect(leftovers()).toHaveLength(1);
    voice.stop();
    // Nothing is awaited after stop(), so the recording has to be gone by the time it returns.
    expect(leftovers()).toEqual([]);
    expect(await answer).toMatchObject({ ok: false, reason: 'saida-SIGKILL' });
  });

  test('one that a crash left behind goes at the next start; that of a running program stays', () => {
    // spawnSync returns after the process has ended, so this id belongs to no running copy.
    const ended = spawnSync('true').pid;
    const [mine, theirs, old] = [ended, process.ppid, process.ppid].map((pid) => mkdtempSync(join(tmpdir(), `pevanto-voz-${pid}-`)));
    writeFileSync(join(mine!, 'fala.wav'), '');
    // "old" bears the id of a running process but dates from 1970. Age outweighs the id here, as
    // systems give ids out again.
    utimesSync(old!, 0, 0);
    removeLostRecordings();
    expect([mine, theirs, old].map((path) => existsSync(path!))).toEqual([false, true, false]);
    rmSync(theirs!, { recursive: true });
  });

  // The checks go from format to length to program to model, and each call here gets one check
  // further than the one before, up to the missing model.
  test('is refused in order, with nothing started', async () => {
    const reason = async (bytes: Buffer, more = {}) => (await create(more).transcribe(bytes)).reason;
    expect(await reason(Buffer.from('not a wav'))).toBe('formato');
    // The limit is 600 seconds inclusive: 601 is too long, while 600 passes on to the next check.
    expect(await reason(wav(601))).toBe('longo');
    expect(await reason(wav(600))).toBe('sem-programa');
    program('');
    expect(await reason(wav(600))).toBe('sem-modelo');
    // The script is still there, but on this platform it doesn't count as the program.
    expect(await reason(wav(600), { platform: 'darwin' })).toBe('sem-programa');
  });
});

// Sound tags and the subtitle credit go, in square or round brackets, and line ends and outer
// spaces are tidied. What a person said in brackets stays: "(risoto de sábado)" and "(musical da
// escola)" begin like "(risos)" and "(Música suave)" and must survive. A missing text becomes an
// empty one.
test.each([
  [
    ' Terminar o relatório até as 6.\r\n Comprar pão. [MÚSICA DE FUNDO]\n(risos)\nLegendas pela comunidade X',
    'Terminar o relatório até as 6.\nComprar pão.',
  ],
  ['Ligar pro contador (do MEI) (Música suave)', 'Ligar pro contador (do MEI)'],
  ['Fazer o almoço (risoto de sábado) (musical da escola)', 'Fazer o almoço (risoto de sábado) (musical da escola)'],
  [undefined, ''],
])('cleaned: %s', (text, expected) => {
  expect(cleanTranscript(text)).toBe(expected);
});

// The environment variable wins over the resources folder, and that over the project, where each
// platform has a subfolder of its own.
test('where the speech program lies', () => {
  expect(whisperFolder({ project: '/p' }, {}, 'linux')).toBe('/p/vendor/whisper/linux');
  expect(whisperFolder({ project: '/p', resources: '/r' }, {}, 'win32')).toBe('/r/whisper');
  expect(whisperFolder({ project: '/p', resources: '/r' }, { PEVANTO_WHISPER_DIR: '/w' }, 'linux')).toBe('/w');
});
