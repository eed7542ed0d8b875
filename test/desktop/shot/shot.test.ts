/*
 * Checks the scripted picture run on two levels: the reading of its command-line switches as plain
 * function calls, then the built program started as a child process. run() collects exit code,
 * output and picture path, and gives each process a new temporary folder, so two runs can go side
 * by side without sharing data or overwriting a picture.
 */
import { spawn } from 'node:child_process';
import { existsSync, mkdtempSync, readFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { shotMeetings } from '../../../desktop/shot/meetings.ts';
import { shotSwitches } from '../../../desktop/shot/switches.ts';

test('the command line names the view and the checks', () => {
  const none = { view: '', resize: false, drag: false, dragTop: false };
  expect(shotSwitches(['.', '--shot'])).toEqual(none);
  // The first --shot-view counts, and its value ends at the next equals sign and is trimmed: '
  // ring =x' gives 'ring', and 'hoje' is passed over.
  expect(shotSwitches(['--shot-view= ring =x', '--shot-view=hoje', '--test-drag-top'])).toEqual({
    ...none,
    view: 'ring',
    drag: true,
    dragTop: true,
  });
  expect([shotMeetings([]).length, shotMeetings(['--shot-view=perf']).length]).toEqual([2, 0]);
});

async function run(...args: string[]) {
  const folder = mkdtempSync(join(tmpdir(), 'shot-'));
  const env = { ...process.env, PEVANTO_DATA_DIR: join(folder, 'data'), PEVANTO_SHOT_DIR: folder };
  const program = spawn(process.execPath, ['dist/desktop/start.js', '--headless', '--shot', ...args], { env });
  const said = { stdout: '', stderr: '' };
  for (const stream of ['stdout', 'stderr'] as const) program[stream].on('data', (text) => (said[stream] += text));
  const code = await new Promise((done) => program.once('exit', done));
  return { code, ...said, picture: join(folder, 'app_shot.png') };
}

test('a scripted run ends with a picture, or with 1 and the check that failed', async () => {
  const [held, failed] = await Promise.all([run('--test-resize', '--test-drag-top'), run('--shot-view=health-bubble')]);
  expect([held.code, held.stderr]).toEqual([0, '']);
  expect(held.stdout).toMatch(/resize test.*\n(.*\n)*pet drag test/);
  const png = readFileSync(held.picture);
  // A PNG has 8 bytes of signature, then 4 of length and 4 of chunk type, so width and height
  // stand at bytes 16 and 20, big-endian.
  expect([png.readUInt32BE(16), png.readUInt32BE(20)]).toEqual([430, 780]);
  expect([failed.code, existsSync(failed.picture)]).toEqual([1, false]);
  expect(failed.stderr).toContain('shot test failed Error: health bubble did not render alone with the damaged-file notice');
});
