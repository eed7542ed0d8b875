/** The program as people install it: packed as for a release, then started over the stand-in for Electron. */
import { type ChildProcess, fork } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { build } from 'esbuild';
import { afterAll, beforeAll, describe, expect, onTestFinished, test, vi } from 'vitest';
import { PACKER, pack } from '../../scripts/pack.ts';

const folder = mkdtempSync(join(tmpdir(), 'pevanto-packed-'));
/** Where updates would be, and what the program told there. */
const checks: string[] = [];
/**
 * Answers 404 to everything, so a check for updates ends in an error that the log can show. The
 * query is cut off before comparing, and the header is noted to prove that it is sent empty.
 */
const feed = createServer(({ url, headers }, answer) => {
  checks.push(`${url?.split('?')[0]} "${headers['x-user-staging-id']}"`);
  answer.writeHead(404).end();
});
const packed = join(folder, 'linux-unpacked');

describe.skipIf(!existsSync(PACKER))('the packed program', () => {
  beforeAll(async () => {
    const program = join(folder, 'electron'); // Electron's own program can't be had everywhere, and isn't needed
    mkdirSync(program);
    writeFileSync(join(program, 'electron'), '');
    // Without asar the program stays a plain folder, into which the files below can be put after
    // packing.
    const settings = [`electronDist=${program}`, `directories.output=${folder}`, 'asar=false'].map((setting) => `-c.${setting}`);
    // Port 0 takes any free port, known only once the server listens. This must come before
    // packing, because the address goes into the package.
    await once(feed.listen(0, '127.0.0.1'), 'listening');
    const updates = `http://127.0.0.1:${(feed.address() as AddressInfo).port}`;
    pack(['--linux', 'dir', ...settings], { updates, quiet: true });

    const app = join(packed, 'resources', 'app');
    const common = { bundle: true, platform: 'node', target: 'node20', format: 'cjs' } as const;
    await build({ ...common, entryPoints: ['test/electron/stand-in.ts'], outfile: join(app, 'node_modules/electron/index.js') });
    writeFileSync(join(app, 'begin.mjs'), STARTER);
    // This stays alive only if PSModulePath is empty, and launch sets it, so a helper that merely
    // inherits the environment ends at once. With exec, sleep keeps the process id that the tests
    // watch.
    writeFileSync(join(folder, 'powershell.exe'), '#!/bin/sh\n[ -z "$PSModulePath" ] && exec sleep 60\n', { mode: 0o755 });
    // Leaves its arguments in the home folder, where a test can read how the program was reopened.
    writeFileSync(join(folder, 'pevanto.AppImage'), '#!/bin/sh\necho "$@" > "$HOME/reopened"\n', { mode: 0o755 });
  }, 120_000);
  afterAll(() => {
    feed.close();
    rmSync(folder, { recursive: true, force: true });
  });

  test('it carries the licences of what it holds, and no package that only installs', () => {
    const licences = readFileSync(join(packed, 'LICENSES.pevanto.txt'), 'utf8');
    // Each name must fill a line of its own, or "react" would also be found inside a longer
    // package name.
    expect(['react', 'onnxruntime', 'whisper.cpp', 'electron-updater'].filter((name) => !licences.includes(`\n${name}\n`))).toEqual([]);
    expect(readdirSync(join(packed, 'resources/app/node_modules')).sort()).toEqual(['electron', 'onnxruntime-common', 'onnxruntime-node']);
  });

  test('it shows its page, reads a dump in a process of its own, and quits in order', async () => {
    const program = await start('linux');
    expect(await program.inPage('[ZALMIR_DATA.lang, ZALMIR_DATA.appVersion]')).toEqual(['pt', version]);
    const dump = await program.inPage(`brain.capture('ligar pro banco\\ncomprar pão\\npagar a conta de luz')`);
    expect(dump).toEqual({ ok: true, count: 3, local: true, degraded: false });
    expect(program.log()).toContain('osterlo carregado');
    expect(readFileSync(join(program.home, '.config/autostart/pevanto.desktop'), 'utf8')).toContain('Exec=');

    const [reader] = program.children();
    expect(commandOf(reader!)).toContain('worker.js');
    // The click waits for a timer so that the answer gets back before the program starts to quit.
    await program.inHost(`void setTimeout(e.trays[0].items.find((item) => item.label === 'Sair do Pevanto').click)`);
    expect(await program.ended).toBe(0);
    // The reason is logged before the window closes, and the window must already know that the
    // program is leaving; otherwise it would only hide.
    expect(program.log()).toMatch(/app saindo \{"motivo":"bandeja"\}\n.*janela do pet fechada \{"saindo":true\}\n/);
    await vi.waitFor(() => expect(commandOf(reader!)).toBe(''));
  });

  test('on Windows it waits for its screen, fits a small one, leaves the keyboard alone, and ends with the session', async () => {
    const program = await start('win32');
    expect(await program.inHost('[...e.windows][0].getBounds()')).toEqual({ x: 850, y: 0, width: 430, height: 672 });
    expect(await program.inHost('[e.menus.application, e.trays[0].tooltip]')).toEqual([null, 'Pevanto — seu companheiro']);
    await program.inHost(`e.trays[0].items.find((item) => item.label === 'Mostrar o pet').click()`);
    // The first show is the program's own and leaves the keyboard alone; the second was asked for
    // in the tray menu.
    expect((await program.inHost('e.events')).filter((event: string) => event.startsWith('show'))).toEqual([
      'show',
      'show with the keyboard',
    ]);

    await vi.waitFor(() => expect(program.log()).toContain('update ERRO'), 5000);
    // One request and one logged error: the failure is neither repeated nor told twice. The list
    // is shared by all runs, so the Linux run before this one asked for nothing.
    expect([checks, program.log().match(/update ERRO/g)]).toEqual([['/latest.yml ""'], ['update ERRO']]);

    await program.inPage(`brain.setTrayIcon({ 1: '${PNG}small', 2: '${PNG}large' })`);
    expect(await program.inHost('e.trays[0].image.pictures')).toEqual([{ scaleFactor: 1, dataURL: `${PNG}large` }]);

    await program.inPage('brain.saveSettings({ openAtLogin: true })'); // it is on, unless Windows was told otherwise
    expect((await program.inHost('e.events')).filter((event: string) => event.startsWith('login'))).toEqual(['login true']);

    // That two are still running also shows that they were started without PSModulePath.
    const helpers = program.children();
    expect(helpers).toHaveLength(2); // those of the radar and of the distraction warning
    // Not awaited, since the process may end before it answers.
    void program.inHost(`[...e.windows][0].emit('session-end')`);
    expect(await program.ended).toBe(1);
    expect(program.log()).toContain('app saindo {"motivo":"windows"}');
    await vi.waitFor(() => expect(helpers.map(commandOf)).toEqual(['', '']));
  });

  test('an AppImage reopens from its own file: for X11 before anything else, for another look at its end', async () => {
    const env = { APPIMAGE: join(folder, 'pevanto.AppImage') };
    const reopened = ({ home }: { home: string }) => vi.waitFor(() => readFileSync(join(home, 'reopened'), 'utf8'));
    // This uses launch because the run never shows a window: it starts the AppImage again for X11
    // and ends with 0.
    const onWayland = launch('linux', { ...env, WAYLAND_DISPLAY: 'wayland-0' });
    expect([await onWayland.ended, await reopened(onWayland)]).toEqual([0, '--ozone-platform=x11\n']);

    const program = await start('linux', env);
    void program.inPage('brain.setPetLeve(true)'); // it ends before it could answer
    expect([await program.ended, await reopened(program)]).toEqual([0, '--roupa-nova\n']);
  });
});

/**
 * These constants stand below the tests that use them. That works because hooks and tests run
 * after the whole module was read; code directly inside describe could not use them.
 */
const PNG = 'data:image/png;base64,';
const version = JSON.parse(readFileSync('package.json', 'utf8')).version;

/**
 * Runs inside the forked process. It takes its own path out of argv, so the program sees arguments
 * as a packed one would, and listens for messages before the program begins. A script runs in the
 * first window's page or, with e at hand, in the host. Errors travel back as text.
 */
const STARTER = `
import * as e from 'electron';
process.argv.splice(1, 1);
process.on('message', async ({ id, place, script }) => {
  const page = () => [...e.windows][0].webContents;
  try {
    const value = await (place === 'page' ? page().run(script) : new Function('e', 'return ' + script)(e));
    process.send({ id, value });
  } catch (error) {
    process.send({ id, error: error.stack });
  }
});
await e.begin(new URL('dist/start.js', import.meta.url).href);
`;

async function start(platform: string, more?: NodeJS.ProcessEnv) {
  const program = launch(platform, more);
  // Reading the log throws until the file exists; waitFor takes that as a reason to try again,
  // like a failed expectation.
  await vi.waitFor(() => expect(program.log()).toContain('win show'), 15_000);
  return program;
}

/**
 * Must be called while a test runs, because the process is killed when that test finishes. Each
 * program gets a home of its own, the folder with the false powershell.exe comes first in PATH,
 * and the values in more win over the rest.
 */
function launch(platform: string, more: NodeJS.ProcessEnv = {}) {
  const home = mkdtempSync(join(folder, 'home-'));
  const env = {
    ...process.env,
    HOME: home,
    PATH: `${folder}:${process.env.PATH}`,
    STAND_IN_FOLDER: packed,
    STAND_IN_PLATFORM: platform,
    PEVANTO_DATA_DIR: join(home, 'data'),
    PSModulePath: 'of PowerShell 7',
    ...more,
  };
  // The ipc channel is what carries the scripts and their answers.
  const child = fork(join(packed, 'resources/app/begin.mjs'), { env, stdio: ['ignore', 'inherit', 'inherit', 'ipc'] });
  onTestFinished(() => void child.kill('SIGKILL'));
  // Listens from the start, so that an early end isn't missed. A process killed by a signal gives
  // null.
  const ended = new Promise<number | null>((done) => child.once('exit', done));
  const log = () => readFileSync(join(home, 'data', 'diagnostico.log'), 'utf8');
  // Linux lists here the children started by the main thread. With none the text is empty, and the
  // filter keeps that from becoming process 0.
  const children = () =>
    readFileSync(`/proc/${child.pid}/task/${child.pid}/children`, 'utf8').trim().split(' ').filter(Boolean).map(Number);
  const ask = (place: string) => (script: string) => asked(child, place, script);
  return { home, ended, log, children, inPage: ask('page'), inHost: ask('host') };
}

/** Empty for a process that has ended. */
function commandOf(pid: number) {
  try {
    return readFileSync(`/proc/${pid}/cmdline`, 'utf8');
  } catch {
    return '';
  }
}

let last = 0;
const asked = (child: ChildProcess, place: string, script: string) =>
  new Promise<any>((ok, no) => {
    const id = ++last;
    // Scripts can finish in another order than they were sent, so each call waits for its own id.
    // If the process ends first the promise stays open, and awaiting it would hang the test.
    child.on('message', (answer: any) => {
      if (answer.id === id) answer.error ? no(new Error(answer.error)) : ok(answer.value);
    });
    child.send({ id, place, script });
  });
