/**
 * Walks the program's views side by side, each on data of its own, and keeps their pictures in dist/shots/NAME:
 * `npm run shots`, or `npm run shots -- hoje ring` for some of them. Ends with 1 when a view's checks fail.
 */
import { spawn } from 'node:child_process';
import { existsSync, mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { availableParallelism, tmpdir } from 'node:os';
import { join } from 'node:path';
import { VIEWS } from '../desktop/shot/views.ts';

const AT_ONCE = Math.max(1, Math.min(6, availableParallelism() - 1));
/** What can't be shown here, and why. */
const ELSEWHERE: Record<string, string> = {
  ...(process.platform !== 'win32' && { 'focus-settings': 'needs Windows' }),
  ...(!existsSync('vendor/whisper') && { 'despejar-voz': 'needs the speech program' }),
  'despejar-voz-real': 'needs a recording and the speech model',
};
/** Beyond an empty day. */
const BEFORE: Record<string, (data: string) => void> = {
  'health-bubble': (data) => writeFileSync(join(data, 'brivane.json'), '{"tasks": [{'),
};

const asked = process.argv.slice(2);
const LONGEST = ['themes', 'perf']; // first, so that nothing waits for them at the end
const here = new Set([...LONGEST, 'plain', 'laptop', ...Object.keys(VIEWS)].filter((name) => !ELSEWHERE[name]));
const names = asked.length ? asked : [...here];
if (!asked.length) for (const [name, why] of Object.entries(ELSEWHERE)) console.log(`left out: ${name}, which ${why}`);
const waiting = [...names];
const failed: string[] = [];
await Promise.all(Array.from({ length: AT_ONCE }, worker));
console.log(failed.length ? `Failed: ${failed.join(', ')}` : `${names.length} views hold; their pictures are in dist/shots`);
process.exit(failed.length ? 1 : 0);

async function worker() {
  for (let name = waiting.shift(); name; name = waiting.shift()) {
    const began = Date.now();
    const { code, output } = await show(name);
    const seconds = ((Date.now() - began) / 1000).toFixed(1);
    const told = code ? output : (output.match(/^PERF \{.*$/gm)?.join('\n') ?? '');
    console.log(`${code ? 'FAILED' : 'ok    '} ${name} (${seconds} s)${told && `\n${told}`}`);
    if (code) failed.push(name);
  }
}

async function show(name: string): Promise<{ code: number | null; output: string }> {
  const folder = mkdtempSync(join(tmpdir(), 'pevanto-shot-'));
  const data = join(folder, 'data');
  mkdirSync(data);
  BEFORE[name]?.(data);
  const pictures = join('dist/shots', name);
  rmSync(pictures, { recursive: true, force: true });
  const env = {
    PEVANTO_PERF_SECS: '5',
    ...process.env,
    PEVANTO_DATA_DIR: data,
    PEVANTO_USER_DATA_DIR: join(folder, 'profile'),
    PEVANTO_SHOT_DIR: pictures,
  };
  const how = name === 'plain' ? ['--test-resize', '--test-drag'] : [`--shot-view=${name === 'laptop' ? 'panels' : name}`];
  const screen = name === 'laptop' ? '=1280x672' : ''; // what a small one leaves of itself
  const program = spawn(process.execPath, ['dist/desktop/start.js', `--headless${screen}`, '--shot', ...how], { env });
  let output = '';
  for (const stream of [program.stdout, program.stderr]) stream.on('data', (text) => (output += text));
  const code = await new Promise<number | null>((done) => program.once('exit', done));
  rmSync(folder, { recursive: true, force: true, maxRetries: 5 });
  return { code, output };
}
