/**
 * `npm run release`: all that an installer for this system needs, in order. It stops at the first thing that is missing,
 * and says how to get it. The installers lie in electron/release, the site in dist/site.
 */
import { execFileSync } from 'node:child_process';
import { ADDRESSES } from '../proxy/lib/addresses.ts';
import { main as buildClients } from './build-oauth-config.ts';
import { main as lookAtData } from './checar-antes-do-deploy.ts';
import { pack } from './pack.ts';
import { bringLibraries } from './runtime-libraries.ts';
import { main as findSecrets } from './security-check.ts';
import { main as fetchSpeech } from './speech/fetch-whisper.ts';

/**
 * Takes a release through its steps one at a time and ends at the first that throws or returns a
 * truthy status, with the help text of that step. Some steps call a function of another script and
 * pass its status on, others start a child process whose failure throws. The order counts, as
 * later steps use what earlier ones fetched or built.
 */
interface Step {
  name: string;
  run: () => unknown; // an exit status other than 0, or an error, ends the release
  help: string;
}

/**
 * execFileSync throws when the child ends with a status other than 0, which is how a failed script
 * stops the release; void drops the output, so success gives undefined.
 */
const node = (...args: string[]) => void execFileSync(process.execPath, args, { stdio: 'inherit' });

export function checkAddresses() {
  // The top-level domain .invalid is reserved and never resolves, so it marks an address that is
  // still to be filled in. The error names the first one found.
  for (const [place, address] of Object.entries(ADDRESSES))
    if (/\.invalid\b/.test(address)) throw new Error(`"${place}" in proxy/lib/addresses.ts is ${address}, which nobody can reach`);
}

/** What somebody has to set comes first, what takes minutes last. */
const STEPS: Step[] = [
  { name: 'addresses', run: checkAddresses, help: 'Put your own addresses there.' },
  {
    name: 'sign-in clients',
    run: () => buildClients(['--require-google']),
    help: "Set it to the client that you registered with Google for the people's calendars.",
  },
  {
    name: 'data of a program in use',
    run: () => lookAtData(),
    help: 'Set PEVANTO_DATA_DIR to the data folder of a program that you use, and look at the numbers.',
  },
  { name: 'secrets', run: () => findSecrets(), help: 'Take it out of the files, and make a new one: it may have been seen.' },
  {
    name: 'packages of the installer',
    // On Windows npm is a .cmd file, which can't be started without a shell.
    run: () => void execFileSync('npm', ['install', '--prefix', 'electron', '--loglevel=error'], { stdio: 'inherit', shell: true }),
    help: 'They come from the npm registry, which must be in reach.',
  },
  {
    name: 'pictures of the pets',
    run() {
      // Runs first because the pictures need the browser; if it fails, it throws and the drawing
      // doesn't start.
      node('scripts/need.mjs', 'chromium');
      node('scripts/run.mjs', 'scripts/pet-photos/index.ts');
    },
    help: 'A Chromium draws them; CHROMIUM names one that lies elsewhere than in /usr/bin.',
  },
  { name: 'build', run: () => node('scripts/build.mjs'), help: 'Each version has its notes in panel/release-notes.ts.' },
  {
    name: 'speech program',
    run: () => fetchSpeech(),
    help: 'Its publishers must be in reach; scripts/speech/pin-speech.ts pins a new version.',
  },
  {
    name: "Windows' C++ libraries",
    // Has to follow the packages and the speech program, since it reads their folders and copies
    // the libraries into them. On systems other than Windows it returns at once and the step
    // passes.
    run: () => bringLibraries(),
    help: 'Install the newest "Visual C++ Redistributable" of Microsoft on this computer.',
  },
  { name: 'installers', run: () => pack(), help: 'Electron itself is fetched here, which needs a network.' },
];

export async function main(_args: string[] = [], { steps = STEPS, log = console.log, error = console.error } = {}): Promise<number> {
  for (const [i, { name, run, help }] of steps.entries()) {
    log(`\n${i + 1}/${steps.length} ${name}`);
    try {
      // await takes plain values and promises alike, so steps may be of either kind, and a
      // rejected promise lands in the catch below.
      const status = await run();
      // 0 and undefined both mean success.
      if (!status) continue;
    } catch (e) {
      error((e as Error).message);
    }
    // Reached by a bad status as well as by an error; only an error has had its own message
    // printed before.
    error(`\nNo release yet: ${name}. ${help}`);
    return 1;
  }
  log('\nThe installers are in electron/release, the site in dist/site. The phone app is built apart: npm run apk:release.');
  return 0;
}
