// Starts the built program: in Electron where its program is present, else, and for pictures, in a Chromium.
import { spawn, spawnSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

/**
 * Resolved from this script's place, not the working directory, so the program starts from any
 * folder.
 */
const here = (path) => fileURLToPath(new URL(`../${path}`, import.meta.url));
const args = process.argv.slice(2);
const shot = args.includes('--shot');
/**
 * Platforms other than Linux count as having a display; Linux needs an X or Wayland one named in
 * the environment.
 */
const display = process.platform !== 'linux' || process.env.DISPLAY || process.env.WAYLAND_DISPLAY;
const electron = electronProgram();

if (!display && !shot) {
  console.error('There is no display here for the pet to sit on. A picture of it: npm start -- --shot (writes app_shot.png)');
  process.exit(1);
}
/** Fetched only when somebody asks for it: nothing goes over the network unasked. */
const speech = { win32: 'win/whisper-cli.exe', linux: 'linux/whisper-cli' }[process.platform];
// Only a hint, and the start goes on. It is skipped on platforms without an entry above, and where
// the variable names another folder.
if (!shot && speech && !process.env.PEVANTO_WHISPER_DIR && !existsSync(here(`vendor/whisper/${speech}`)))
  console.log('To speak your dumps, fetch the speech program once (10 MB): npm run speech');
if (display && electron && !shot) {
  console.log('Pevanto runs in Electron. The icon in your tray shows it, hides it and quits.');
  const child = spawn(electron, [here('electron'), ...args], { stdio: 'inherit' });
  // The signal goes to the child, and this process waits for its exit to pass on the code. A child
  // ended by a signal has no code, which becomes 1.
  for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => child.kill(signal));
  child.once('exit', (code) => process.exit(code ?? 1));
} else {
  if (shot) console.log(`Pevanto runs in a Chromium${display ? '' : ' without a display'}, for a picture.`);
  else console.log('Pevanto runs in a Chromium, which has no tray: Ctrl+C here quits, and npm start again calls a hidden pet back.');
  if (spawnSync(process.execPath, [here('scripts/need.mjs'), 'chromium'], { stdio: 'inherit' }).status) process.exit(1);
  run([here('dist/desktop/start.js'), ...args, ...(display ? [] : ['--headless'])]);
}

/** One that reopens itself says how, and stays with this terminal. */
function run(script) {
  // The `ipc` channel lets the child send a message: the full argument list for its successor.
  const child = spawn(process.execPath, script, { stdio: ['inherit', 'inherit', 'inherit', 'ipc'] });
  const pass = (signal) => child.kill(signal);
  const signals = ['SIGINT', 'SIGTERM', 'SIGHUP'];
  for (const signal of signals) process.on(signal, pass);
  let again;
  child.once('message', (message) => {
    again = message;
  });
  // The successor starts only once the old process has exited. Without a message, the exit is
  // final.
  child.once('exit', (code) => {
    if (!again) process.exit(code ?? 1);
    // The old handlers still hold the ended child; left on, they would add up with each reopening.
    for (const signal of signals) process.off(signal, pass);
    run(again);
  });
}

/** Present once `npm run electron` has fetched it. */
function electronProgram() {
  // path.txt names the program relative to `dist`. Either file missing gives '', which sends the
  // start to Chromium.
  const folder = here('electron/node_modules/electron');
  if (!existsSync(`${folder}/path.txt`)) return '';
  const file = `${folder}/dist/${readFileSync(`${folder}/path.txt`, 'utf8').trim()}`;
  return existsSync(file) ? file : '';
}
