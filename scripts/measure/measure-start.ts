/** From the command to a pet that is seen and answers a click, and what the program costs while nobody touches it. */
import { spawn } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { XDisplay } from '../../desktop/shell/x11.ts';
import { startDisplay } from '../../test/display.ts';

const TIMES = 7;
const IDLE_S = 20;
/**
 * This phrase and the next are searched for literally in the program's log, so they must change
 * together with what the program writes there.
 */
const READY = 'janela do pet pronta';
const OPENED = 'painel aberto true';
const PET = { x: 1200, y: 725 }; // its middle, on the display of the tests

const { display } = await startDisplay();
const { X, root, extension } = await XDisplay.connect(display);
const mouse = await extension('xtest');

/**
 * Gives every start fresh data and profile folders, so none finds what an earlier one left. The
 * clock starts just before the spawn.
 */
function start(...how: string[]) {
  const folder = mkdtempSync(join(tmpdir(), 'pevanto-start-'));
  const env = { ...process.env, DISPLAY: display, PEVANTO_DATA_DIR: join(folder, 'data'), PEVANTO_USER_DATA_DIR: join(folder, 'profile') };
  const began = performance.now();
  const program = spawn(process.execPath, ['dist/desktop/start.js', ...how], { env, stdio: 'ignore' });
  return {
    pid: program.pid!,
    /** How long after the command it became true. */
    async when(isSo: () => boolean | Promise<boolean>) {
      // Asks again 5 ms after each failed check, so a result can be late by about that much.
      while (!(await isSo())) await new Promise((later) => setTimeout(later, 5));
      return performance.now() - began;
    },
    logged(phrase: string) {
      try {
        return readFileSync(join(folder, 'data', 'diagnostico.log'), 'utf8').includes(phrase);
      } catch {
        // The log does not exist until the program writes it, so a failed read means not yet.
        return false;
      }
    },
    async end() {
      program.kill('SIGTERM');
      // The exit is reported in a later turn of the event loop, so listening after the kill misses
      // nothing. The folder goes only once the program has stopped writing to it.
      await new Promise((done) => program.once('exit', done));
      rmSync(folder, { recursive: true, force: true, maxRetries: 5 });
    },
  };
}

/** Nothing else on this display has its warm colour. */
const petIsSeen = () =>
  new Promise<boolean>((done) => {
    // Reads a single pixel, whose bytes come as blue, green, red. With blue at 100, red must be
    // above 130.
    X.GetImage(2, root, PET.x, PET.y, 1, 1, 0xffffffff, (_: unknown, { data: [blue, , red] }: { data: number[] }) =>
      done(red! > blue! + 30),
    );
  });

/**
 * Moves the pointer first, since the press and release act wherever it stands.
 */
function click() {
  mouse.FakeInput(mouse.MotionNotify, 0, 0, root, PET.x, PET.y);
  for (const press of [mouse.ButtonPress, mouse.ButtonRelease]) mouse.FakeInput(press, 1, 0, root, 0, 0);
}

const times = { 'pet seen': [] as number[], 'click answered': [] as number[], 'window ready, without a display': [] as number[] };
for (let i = 0; i < TIMES; i++) {
  // Takes the pointer off the pet's place, where the previous round left it.
  mouse.FakeInput(mouse.MotionNotify, 0, 0, root, 0, 0);
  const program = start();
  times['pet seen'].push(await program.when(petIsSeen));
  click();
  // Counted from the command, like the other times, so it includes the wait until the pet was
  // seen.
  times['click answered'].push(await program.when(() => program.logged(OPENED)));
  await program.end();

  const headless = start('--headless');
  times['window ready, without a display'].push(await headless.when(() => headless.logged(READY)));
  await headless.end();
}
for (const [what, all] of Object.entries(times)) {
  all.sort((a, b) => a - b);
  console.log(`${what}: median ${all[TIMES >> 1]!.toFixed(0)} ms, slowest ${all.at(-1)!.toFixed(0)} ms`);
}

const program = start();
await new Promise((later) => setTimeout(later, 10_000)); // the pet has arrived, and looks around
/**
 * Counts how often the main thread gave up the processor of its own accord, which it does when it
 * goes to sleep.
 */
const wakes = () => Number(/^voluntary_ctxt_switches:\s*(\d+)/m.exec(readFileSync(`/proc/${program.pid}/status`, 'utf8'))?.[1]);
const before = { wakes: wakes(), seconds: cpuSeconds(program.pid) };
await new Promise((later) => setTimeout(later, IDLE_S * 1000));
/**
 * The share of one core: 0.4 seconds of work in 20 seconds is 2 %.
 */
const percent = (100 * (cpuSeconds(program.pid) - before.seconds)) / IDLE_S;
const rate = ((wakes() - before.wakes) / IDLE_S).toFixed(1);
console.log(`at rest: ${percent.toFixed(2)} % of a core, browser included; the main process wakes up ${rate} times a second`);
await program.end();
// The open connection to the display would otherwise keep the script alive.
process.exit();

/** Of a process and of all that it started. */
function cpuSeconds(pid: number): number {
  // The command's name stands in brackets and may hold spaces, so counting begins after it. Places
  // 11 and 12 are then user and system time, in hundredths of a second: 150 and 50 make 2 seconds.
  const ticks = readFileSync(`/proc/${pid}/stat`, 'utf8').split(') ')[1]!.split(' ');
  const children = readFileSync(`/proc/${pid}/task/${pid}/children`, 'utf8').split(' ').filter(Boolean).map(Number);
  return (Number(ticks[11]) + Number(ticks[12])) / 100 + children.reduce((sum, child) => sum + cpuSeconds(child), 0);
}
