/** From the command to a pet that can be clicked, and what the program costs while nobody touches it. */
import { spawn } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

const TIMES = 7;
const IDLE_S = 10;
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
await new Promise((later) => setTimeout(later, 3000));
const status = () => {
  const text = readFileSync(`/proc/${program.pid}/status`, 'utf8');
  return Number(/^voluntary_ctxt_switches:\s*(\d+)/m.exec(text)?.[1]);
};
const before = status();
await new Promise((later) => setTimeout(later, IDLE_S * 1000));
console.log(`main process at rest: wakes up ${((status() - before) / IDLE_S).toFixed(1)} times a second`);
await program.end();
