/** The program in a Chromium, as it runs from a clone. */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { chromiumShell } from '../shell/chromium.ts';
import { launch } from './launch.ts';

const project = fileURLToPath(new URL('../..', import.meta.url)); // this runs as dist/desktop/start.js
const headless = process.argv.map((a) => /^--headless(?:=(\d+)x(\d+))?$/.exec(a)).find(Boolean); // with the screen's size, if it matters
const shell = chromiumShell({
  root: join(project, 'dist/page'),
  userData: join(project, 'data'),
  version: JSON.parse(readFileSync(join(project, 'package.json'), 'utf8')).version,
  headless: !!headless,
  screen: headless?.[1] ? { width: Number(headless[1]), height: Number(headless[2]) } : undefined,
});
// the terminal's Ctrl+C, its closing, a polite end from outside, and the end of whoever started this
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP', 'disconnect'] as const) process.on(signal, () => shell.quit());
await (await launch(shell))?.();
