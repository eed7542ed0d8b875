/** From the command to a pet that can be clicked, and what the program costs while nobody touches it. */
import { spawn } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

const TIMES = 7;
const IDLE_S = 20;
const PHRASE = 'janela do pet pronta';

async function start() {
  const folder = mkdtempSync(join(tmpdir(), 'pevanto-start-'));
  const env = { ...process.env, PEVANTO_DATA_DIR: join(folder, 'data'), PEVANTO_USER_DATA_DIR: join(folder, 'profile') };
  const began = performance.now();
  const program = spawn(process.execPath, ['dist/desktop/start.js', '--headless'], { env, stdio: 'ignore' });
  const log = () => {
    try {
      return readFileSync(join(folder, 'data', 'diagnostico.log'), 'utf8');
    } catch {
      return '';
    }
  };
  while (!log().includes(PHRASE)) await new Promise((later) => setTimeout(later, 5));
  const ms = performance.now() - began;
  const end = async () => {
    program.kill('SIGTERM');
    await new Promise((done) => program.once('exit', done));
    rmSync(folder, { recursive: true, force: true, maxRetries: 5 });
  };
  return { ms, pid: program.pid!, end };
}

const times: number[] = [];
for (let i = 0; i < TIMES; i++) {
  const program = await start();
  times.push(program.ms);
  await program.end();
}
times.sort((a, b) => a - b);
console.log(`start to usable window: median ${times[TIMES >> 1]!.toFixed(0)} ms, slowest ${times.at(-1)!.toFixed(0)} ms`);

const program = await start();
await new Promise((later) => setTimeout(later, 8000)); // the pet has arrived, and looks around
const wakes = () => Number(/^voluntary_ctxt_switches:\s*(\d+)/m.exec(readFileSync(`/proc/${program.pid}/status`, 'utf8'))?.[1]);
const before = { wakes: wakes(), seconds: cpuSeconds(program.pid) };
await new Promise((later) => setTimeout(later, IDLE_S * 1000));
const percent = (100 * (cpuSeconds(program.pid) - before.seconds)) / IDLE_S;
const rate = ((wakes() - before.wakes) / IDLE_S).toFixed(1);
console.log(`at rest: ${percent.toFixed(2)} % of a core, browser included; the main process wakes up ${rate} times a second`);
await program.end();

/** Of a process and of all that it started. */
function cpuSeconds(pid: number): number {
  const ticks = readFileSync(`/proc/${pid}/stat`, 'utf8').split(') ')[1]!.split(' ');
  const children = readFileSync(`/proc/${pid}/task/${pid}/children`, 'utf8').split(' ').filter(Boolean).map(Number);
  return (Number(ticks[11]) + Number(ticks[12])) / 100 + children.reduce((sum, child) => sum + cpuSeconds(child), 0);
}
