/** The pinned speech program and its voice-activity model, taken from their publishers and checked before anything is written. */
import { execFileSync, spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import {
  chmodSync,
  copyFileSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  realpathSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs';
import { tmpdir } from 'node:os';
import { join, relative } from 'node:path';

interface Pin {
  file: string;
  sha256: string;
}
/**
 * `release` is the address that the archives' file names are joined to; its last segment is also
 * the version in the closing message. `win32` and `linux` are keyed like Target, so `pins[target]`
 * finds the archive.
 */
export interface SpeechPins {
  model: Pin & { url: string; bytes: number };
  vad: Pin & { url: string };
  release: string;
  win32: Pin;
  linux: Pin;
}
type Target = 'win32' | 'linux';

/**
 * The part after `-cpu-` must be there: `ggml-cpu-haswell.dll` is kept, while `ggml-cpu.dll` is
 * not.
 */
const VARIANT = '-cpu-[A-Za-z0-9_]+';
/**
 * `top` is the folder inside the archive, `out` the one under vendor/whisper. `keep` is anchored
 * at both ends, so other tools and libraries in the archive stay behind.
 */
const TARGETS: Record<Target, { top: string; out: string; program: string; keep: RegExp }> = {
  win32: {
    top: 'Release',
    out: 'win',
    program: 'whisper-cli.exe',
    keep: new RegExp(`^(?:whisper-cli\\.exe|whisper\\.dll|ggml(?:-base|${VARIANT})?\\.dll)$`),
  },
  linux: {
    top: 'whisper-bin-ubuntu-x64',
    out: 'linux',
    program: 'whisper-cli',
    keep: new RegExp(`^(?:whisper-cli|libwhisper\\.so\\.1|libggml\\.so\\.0|libggml-base\\.so\\.0|libggml${VARIANT}\\.so)$`),
  },
};
/**
 * hasOwn looks at own keys only, so a word such as `toString` doesn't pass as a platform.
 */
export const isTarget = (platform: string): platform is Target => Object.hasOwn(TARGETS, platform);

interface FetchOptions {
  target: Target;
  root: string; // of the project
  pins: SpeechPins;
  fetch?: typeof fetch;
}

/** Without a network it says what was wanted from where. */
export const reach =
  (get: typeof fetch): typeof fetch =>
  async (address, options) => {
    try {
      return await get(address, options);
    } catch (e) {
      // Node's fetch rejects with a general message and puts the real reason in `cause`, so that
      // is preferred. An HTTP error status is no rejection and passes through to the caller.
      throw new Error(`no answer from the network for ${address} (${((e as Error).cause as Error)?.message ?? (e as Error).message})`);
    }
  };

/**
 * Downloads and checks the archive, unpacks it in a temporary folder, then fills vendor/whisper
 * with the kept files, the voice-activity model and both licences. Any failure throws; the text
 * returned is the line to print.
 */
export async function fetchWhisper({ target, root, pins, fetch: asked = fetch }: FetchOptions): Promise<string> {
  const get = reach(asked);
  const download = async (address: string, pin: Pin): Promise<Buffer> => {
    const answer = await get(address, { redirect: 'follow' });
    // fetch resolves for a 404 too, and without this the error page would be reported as a digest
    // mismatch.
    if (!answer.ok) throw new Error(`download failed: ${answer.status} ${address}`);
    const bytes = Buffer.from(await answer.arrayBuffer());
    const digest = createHash('sha256').update(bytes).digest('hex');
    // The whole body is held in memory and hashed before it is returned, so the caller can't write
    // bytes that differ from the pin.
    if (digest !== pin.sha256) throw new Error(`${pin.file}: SHA-256 ${digest} does not match the pinned ${pin.sha256}`);
    return bytes;
  };
  const asset = pins[target];
  const { top, out, program, keep } = TARGETS[target];
  // Comes before the old folder is removed: a failed download or a wrong digest here leaves the
  // earlier program in place.
  const archive = await download(`${pins.release}/${asset.file}`, asset);

  const work = mkdtempSync(join(tmpdir(), 'pevanto-whisper-'));
  try {
    writeFileSync(join(work, asset.file), archive);
    // Windows' own tar reads zip archives; another one on the path may not
    const tar = process.platform === 'win32' ? join(process.env.SystemRoot || 'C:\\Windows', 'System32', 'tar.exe') : 'tar';
    execFileSync(tar, ['-xf', asset.file], { cwd: work, stdio: 'inherit' });

    const folder = join(root, 'vendor', 'whisper', out);
    // Emptied first, or libraries of an earlier release would stay beside the new ones.
    rmSync(folder, { recursive: true, force: true });
    mkdirSync(folder, { recursive: true });
    const kept = readdirSync(join(work, top)).filter((name) => keep.test(name));
    for (const name of kept) {
      // Where the name is a link, the file behind it is copied under the link's own name, which is
      // the one `keep` lists.
      copyFileSync(realpathSync(join(work, top, name)), join(folder, name)); // packaging may not keep links
      if (target !== 'win32') chmodSync(join(folder, name), 0o755);
    }
    const licence = (from: string, to: string) => copyFileSync(join(root, 'build', 'licenses', from), join(folder, to));
    licence('whisper.cpp-LICENSE.txt', 'LICENSE-whisper.cpp.txt');
    writeFileSync(join(folder, pins.vad.file), await download(pins.vad.url, pins.vad));
    licence('silero-vad-LICENSE.txt', 'LICENSE-silero-vad.txt');
    if (!kept.includes(program)) throw new Error(`${program} missing from ${asset.file}`);
    // Only a program for this machine's platform can be started; one fetched for the other is left
    // untried.
    if (target === process.platform) tryProgram(folder, program);

    const names = [...kept, pins.vad.file];
    // Counts the kept files and the model but not the licences, in units of 1,048,576 bytes:
    // 3,145,728 bytes read as 3.0 MB.
    const megabytes = names.reduce((sum, name) => sum + statSync(join(folder, name)).size, 0) / 2 ** 20;
    const version = pins.release.slice(pins.release.lastIndexOf('/') + 1);
    return `fetch-whisper: ${version} ${asset.file} verified; ${names.length} files, ${megabytes.toFixed(1)} MB → ${relative(root, folder)}`;
  } finally {
    rmSync(work, { recursive: true, force: true });
  }
}

/** Proves that the program starts and finds its libraries. */
function tryProgram(folder: string, program: string) {
  // The Linux loader doesn't search the program's own folder by itself, so it is named here.
  // Windows does look there.
  const env = process.platform === 'linux' ? { ...process.env, LD_LIBRARY_PATH: folder } : process.env;
  const { status, stderr, error } = spawnSync(join(folder, program), ['--help'], { cwd: folder, env, encoding: 'utf8' });
  // `status` is null when the program couldn't start or a signal ended it, which also counts as
  // failure. `error` is set when it couldn't start; otherwise stderr tells why.
  if (status !== 0) throw new Error(`${program} --help exited ${status}: ${String(error ?? stderr).slice(0, 300)}`);
}

/** The digests as the publishers give them; somebody looks at them before they are committed. */
export async function publishedPins(pins: SpeechPins, asked: typeof fetch = fetch): Promise<SpeechPins> {
  const get = reach(asked);
  const hub = async (address: string) => {
    // The digest and size are headers of this first answer, so the redirect isn't followed; HEAD
    // spares the body.
    const answer = await get(address, { method: 'HEAD', redirect: 'manual' });
    const digest = (answer.headers.get('x-linked-etag') ?? '').replaceAll('"', '');
    // A missing header has become '' and fails here too, so no empty digest reaches the pins.
    if (!/^[0-9a-f]{64}$/.test(digest)) throw new Error(`no digest published at ${address}`);
    return { sha256: digest, bytes: Number(answer.headers.get('x-linked-size')) };
  };
  const [, host, project, version] = /^(https:\/\/[^/]+)\/(.+)\/releases\/download\/(.+)$/.exec(pins.release) ?? [];
  const api = host === 'https://github.com' ? 'https://api.github.com' : host;
  const release: any = await (await get(`${api}/repos/${project}/releases/tags/${version}`)).json();
  const asset = (pin: Pin): Pin => {
    // The API writes `sha256:` before the digest, while the pins hold the bare hex. An asset that
    // isn't in the release ends as '' and throws below.
    const digest = String(release.assets?.find((a: any) => a.name === pin.file)?.digest ?? '').replace(/^sha256:/, '');
    if (!/^[0-9a-f]{64}$/.test(digest)) throw new Error(`no digest published for ${pin.file}`);
    return { ...pin, sha256: digest };
  };
  const model = await hub(pins.model.url);
  const { sha256 } = await hub(pins.vad.url);
  // Builds a new object and leaves `pins` alone. The model takes both digest and size, the
  // voice-activity model only its digest.
  return { ...pins, model: { ...pins.model, ...model }, vad: { ...pins.vad, sha256 }, win32: asset(pins.win32), linux: asset(pins.linux) };
}

export const readPins = (root: string): SpeechPins => JSON.parse(readFileSync(join(root, 'desktop', 'speech', 'pins.json'), 'utf8'));
