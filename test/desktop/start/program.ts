/** The whole program in a process of its own, headless, on a data folder of its own. */
import { type ChildProcess, fork } from 'node:child_process';
import { mkdtempSync, readFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { build } from 'esbuild';
import { onTestFinished } from 'vitest';

/**
 * Holds the promise, not the path, so starts that overlap wait for the same build and each test
 * process builds once.
 */
let bundle: Promise<string> | undefined;
const bundled = async () => {
  const outdir = `dist/test/program-${process.pid}`; // inside the project, so that its packages are found
  const common = { bundle: true, platform: 'node', target: 'node20', format: 'esm', packages: 'external' } as const;
  // The worker is an entry of its own, so it lands as a separate file beside the program.
  const entryPoints = { program: 'test/desktop/start/program-child.ts', worker: 'desktop/osterlo/worker.ts' };
  await build({ ...common, entryPoints, outdir });
  return `${outdir}/program.js`;
};

export interface Program {
  process: ChildProcess;
  folder: string;
  /**
   * The exit code, or null when a signal ended the process.
   */
  ended: Promise<number | null>;
  /** In the page; the value is awaited. */
  run(script: string): Promise<any>;
  log(): string;
  quit(): Promise<number | null>;
}

/**
 * Resolves once the page is ready or the process has ended, whichever comes first, so a copy that
 * gives way to a running one returns too. Passing an earlier program's folder starts again on its
 * data. It has to be called inside a test, because the cleanup is tied to that test.
 */
export async function startProgram({
  folder = mkdtempSync(join(tmpdir(), 'pevanto-program-')),
  args = [] as string[],
  env = {},
  execPath = process.execPath,
} = {}) {
  bundle ??= bundled();
  // The caller's variables are spread last and so can replace these folders, for instance to bring
  // in a real model.
  const child = fork(await bundle, args, {
    execPath,
    env: {
      ...process.env,
      PEVANTO_DATA_DIR: join(folder, 'data'),
      PEVANTO_USER_DATA_DIR: join(folder, 'profile'),
      PEVANTO_OSTERLO_DIR: join(folder, 'no-model'),
      PEVANTO_OSTERLO_EN_DIR: join(folder, 'no-model'),
      ...env,
    },
    stdio: ['ignore', 'inherit', 'inherit', 'ipc'],
  });
  const ended = new Promise<number | null>((done) => child.once('exit', done));
  onTestFinished(() => void child.kill('SIGKILL')); // when the test didn't come to its end
  // Scripts that are still running, by message id. Answers may come back in any order, each
  // finding its own promise.
  const waiting = new Map<number, { ok: (value: any) => void; no: (e: Error) => void }>();
  let last = 0;
  const ready = new Promise<void>((ok) => {
    child.on('message', (m: any) => {
      if (m === 'ready') return ok();
      const asked = waiting.get(m.id);
      waiting.delete(m.id);
      if (m.error) asked?.no(new Error(m.error));
      else asked?.ok(m.value);
    });
  });
  const program: Program = {
    process: child,
    folder,
    ended,
    run: (script) =>
      new Promise((ok, no) => {
        // Noted before sending, so the answer always finds its entry.
        waiting.set(++last, { ok, no });
        child.send({ id: last, script });
      }),
    log: () => readFileSync(join(folder, 'data', 'diagnostico.log'), 'utf8'),
    quit() {
      // The child takes this signal as a request to quit, so it ends in the regular way with its
      // own exit code.
      child.kill('SIGTERM');
      return ended;
    },
  };
  await Promise.race([ready, ended]);
  return program;
}
