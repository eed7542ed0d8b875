/**
 * The program in a window of an installed Chromium, from a clone and in scripted runs. A browser has no tray, global
 * shortcut, power events or key store: there it answers so, and the program goes on without.
 */
import { execFile, spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import { accessSync, constants, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { connect, createServer, type Server } from 'node:net';
import { tmpdir } from 'node:os';
import { delimiter, dirname, join } from 'node:path';
import { type StartedBrowser, startBrowser } from './chromium-browser.ts';
import { ChromiumWindow } from './chromium-window.ts';
import { Events } from './events.ts';
import { ORIGIN } from './page-road.ts';
import { createRequestTable } from './request-table.ts';
import type { HostFacts, PermissionAsked, ProcessUse, Shell, ShellEvents, WindowOptions } from './shell.ts';
import { XDisplay } from './x11.ts';

interface ChromiumOptions {
  root: string; // the folder with the page's files
  userData: string;
  version: string;
  headless?: boolean;
  screen?: { width: number; height: number }; // of a headless run
  display?: string; // address of the X server; the user's own where none is given
  flags?: string[];
  end?: (code: number) => void;
}

export function chromiumShell(o: ChromiumOptions): Shell & { window(): ChromiumWindow | undefined } {
  const facts: HostFacts = {
    host: 'chromium',
    installed: false,
    version: o.version,
    executable: process.execPath,
    userData: o.userData,
    pageFolder: o.root,
    pageAddress: `${ORIGIN}/`,
  };
  const address = o.headless || process.platform !== 'linux' ? undefined : (o.display ?? process.env.DISPLAY);
  const screen = { x: 0, y: 0, ...(o.screen ?? { width: 1920, height: 1040 }) };
  const end = o.end ?? ((code) => process.exit(code));
  const switches: string[] = [];
  const { answer, ask } = createRequestTable();
  const { on, fire } = new Events<ShellEvents>();
  let videoCard = true;
  let allowed: (asked: PermissionAsked) => boolean = () => false;
  const connecting = address ? XDisplay.connect(address).catch(() => undefined) : undefined; // from the first moment on
  let display: XDisplay | undefined;
  let dark = false;
  let window: ChromiumWindow | undefined;
  let early: StartedBrowser | undefined; // for the first window
  let lock: Server | undefined;
  let chosen = false; // somebody named the profile's folder
  let passing = ''; // profile of a run beside another copy
  let next: (() => unknown) | undefined;
  let quitting = false;
  let used = new Map<number, { seconds: number; wakes: number }>();
  let usedAt = 0;

  /** Two copies of Chromium can't share a profile: a run without the lock gets a passing one. */
  function profile() {
    if (lock || chosen) return join(facts.userData, 'browser');
    if (!passing) passing = mkdtempSync(join(tmpdir(), 'pevanto-run-'));
    return passing;
  }

  const startOwn = (previous?: Promise<void>) =>
    startBrowser({
      program: findChromium(),
      flags: [
        ...FLAGS,
        ...(videoCard ? ['--enable-unsafe-swiftshader'] : ['--disable-gpu']),
        ...(process.getuid?.() === 0 ? ['--no-sandbox'] : []),
        ...(o.headless ? ['--headless=new', `--screen-info={${screen.width}x${screen.height}}`] : []),
        ...(display ? ['--ozone-platform=x11', `--force-device-scale-factor=${display.scale}`, DARK_EDGES] : []),
        ...switches,
        ...(o.flags ?? []),
      ],
      profile: profile(),
      display,
      address,
      previous,
    });

  async function leave() {
    if (quitting) return;
    quitting = true;
    fire('quit-asked');
    await closeBrowser();
    fire('will-quit');
    finish(0);
  }
  async function closeBrowser() {
    window?.destroy();
    early?.end();
    await (window ?? early)?.ended;
  }
  async function finish(code: number) {
    lock?.close();
    display?.close();
    if (passing) rmSync(passing, { recursive: true, force: true, maxRetries: 5, retryDelay: 100 });
    await next?.();
    end(code);
  }

  return {
    facts,
    on,
    setProfileFolder(folder) {
      facts.userData = folder;
      chosen = true;
    },
    addSwitch: (name, value) => void switches.push(value === undefined ? `--${name}` : `--${name}=${value}`),
    withoutVideoCard() {
      videoCard = false;
    },
    async lock() {
      lock = (await holdLock(lockName(facts.userData), () => fire('second-start'))) ?? undefined;
      if (!lock) console.log('It runs already, and shows its pet now.');
      return !!lock;
    },
    async ready() {
      const asked = address ? desktopIsDark() : false;
      display = await connecting;
      if (address && !display) {
        console.error(
          `The display ${address} doesn't answer, and the pet has nowhere to sit. A picture of it: DISPLAY= npm start -- --shot`,
        );
        return finish(1);
      }
      early = startOwn(); // while the program reads what its first page shows
      dark = await asked;
    },

    open(w: WindowOptions) {
      const opened = new ChromiumWindow(
        {
          started: early ?? startOwn(window?.ended),
          root: o.root,
          headless: !!o.headless,
          display: !!display,
          dark,
          microphone: allowed({ permission: 'media', address: `${ORIGIN}/${w.page}`, media: ['audio'] }),
          answer: ask,
        },
        w,
      );
      early = undefined;
      window = opened;
      opened.on('closed', () => {
        if (window === opened) window = undefined;
      });
      return opened;
    },
    window: () => window,
    answer,
    permissions(judge) {
      allowed = judge;
    },
    displays() {
      display?.readDisplays().catch(() => {}); // one may have come or gone by the next time
      return display?.displays ?? [{ bounds: screen, workArea: screen, scale: 1 }];
    },
    cursor: () => null,
    idleSeconds: async () => display?.idle() ?? 0,

    tray: () => null,
    async notify(title, text) {
      if (!display || !(await started('notify-send', ['--app-name=Pevanto', '--', title, text]))) console.log(`${title}: ${text}`);
    },
    shortcut: () => null,
    shortcutTaken: () => false,
    releaseShortcuts() {},
    clipboardText: async () => '',
    screenPicture: async () => null,
    openExternal: async (to) => void (await openOnDesktop(to)),
    openFolder: (folder) => openOnDesktop(folder),
    showFile: (file) => void openOnDesktop(dirname(file)),
    startAtLogin() {},
    updater: () => null,
    secrets: {
      available: async () => false,
      encrypt: async () => Promise.reject(new Error('This host keeps no keys')),
      decrypt: async () => Promise.reject(new Error('This host keeps no keys')),
    },

    languages: () => [],
    async processes() {
      const now = performance.now();
      const span = (now - usedAt) / 1000;
      const { user, system } = process.cpuUsage();
      const all = [{ pid: process.pid, type: 'main', seconds: (user + system) / 1e6 }, ...((await window?.processes()) ?? [])];
      const before = used;
      used = new Map(all.map((p) => [p.pid, { seconds: p.seconds, wakes: wakes(p.pid) }]));
      usedAt = now;
      return all.map(({ pid, type, seconds }): ProcessUse => {
        const last = before.get(pid) ?? { seconds: 0, wakes: 0 };
        return { pid, type, cpu: (100 * (seconds - last.seconds)) / span, wakes: (used.get(pid)!.wakes - last.wakes) / span };
      });
    },
    relaunch(executable, args) {
      next = () => {
        if (process.send) return new Promise((told) => process.send!(args, told)); // who started this one starts the next
        spawn(executable, args, { detached: true, stdio: 'inherit' }).unref();
      };
    },
    quit: () => void leave(),
    exit: (code) => void closeBrowser().then(() => finish(code)),
  };
}

function findChromium(): string {
  for (const dir of (process.env.PATH ?? '').split(delimiter))
    for (const name of ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome.exe', 'msedge.exe']) {
      try {
        accessSync(join(dir, name), constants.X_OK);
        return join(dir, name);
      } catch {}
    }
  throw new Error('No Chromium found on PATH. On Debian: apt-get install chromium');
}

/** Behind the page a browser is white, or with this the colour of a shadow: it shows beside whatever has just moved. */
const DARK_EDGES = '--force-dark-mode';
const FLAGS = [
  '--test-type', // else a bar that warns of these flags pushes the page down, out of what the window is cut to
  '--no-first-run',
  '--no-default-browser-check',
  '--hide-crash-restore-bubble',
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-sync',
  '--disable-quic',
  '--host-resolver-rules=MAP * ~NOTFOUND', // it needs nobody: the page's files come over the pipe
  '--password-store=basic',
  '--autoplay-policy=no-user-gesture-required',
  // one page and one process for it, the one that the browser starts with
  '--disable-features=Translate,MediaRouter,SpareRendererForSitePerProcess',
  '--disable-site-isolation-trials',
  '--renderer-process-limit=1',
  // a notice must reach the page at once, also while the pet is hidden
  '--disable-background-timer-throttling',
  '--disable-renderer-backgrounding',
  '--disable-backgrounding-occluded-windows',
];

function lockName(userData: string) {
  const name = `pevanto-${createHash('sha256').update(userData).digest('hex').slice(0, 24)}`;
  if (process.platform === 'win32') return `\\\\.\\pipe\\${name}`;
  if (process.platform === 'linux') return `\0${name}`; // no file: it is free again however a copy ended
  return join(tmpdir(), name);
}

/** The server that keeps the lock, or null when another copy does; that copy has been told. */
function holdLock(name: string, secondStart: () => void): Promise<Server | null> {
  return new Promise((done, no) => {
    const take = () => {
      const server = createServer((caller) => {
        caller.on('error', () => {}).end();
        secondStart();
      });
      server.once('error', (e: NodeJS.ErrnoException) => (e.code === 'EADDRINUSE' ? call() : no(e)));
      server.listen(name, () => done(server));
    };
    const call = () =>
      connect(name)
        .once('close', (failed) => !failed && done(null))
        .once('error', () => {
          if (name.startsWith('/')) rmSync(name, { force: true }); // left behind by a copy that was killed
          take();
        })
        .resume();
    take();
  });
}

function openOnDesktop(what: string): Promise<boolean> {
  return started({ win32: 'explorer.exe', darwin: 'open' }[process.platform as string] ?? 'xdg-open', [what]);
}

/** What the person chose for their desktop: the browser, made dark, can't tell the page any more. */
function desktopIsDark(): Promise<boolean> {
  if (!process.env.DBUS_SESSION_BUS_ADDRESS) return Promise.resolve(false);
  const portal = ['--dest', 'org.freedesktop.portal.Desktop', '--object-path', '/org/freedesktop/portal/desktop'];
  const read = ['--method', 'org.freedesktop.portal.Settings.Read', 'org.freedesktop.appearance', 'color-scheme'];
  return new Promise((done) => {
    execFile('gdbus', ['call', '--session', ...portal, ...read], { timeout: 1000 }, (_, answer) => done(answer.includes('uint32 1')));
  });
}

/** Whether the program is there; it goes its own way. */
function started(program: string, args: string[]): Promise<boolean> {
  return new Promise((done) => {
    spawn(program, args, { stdio: 'ignore', detached: true })
      .once('spawn', () => done(true))
      .once('error', () => done(false))
      .unref();
  });
}

/** How often a process gave up the processor of itself: what wakes a resting computer. */
function wakes(pid: number) {
  try {
    return Number(/^voluntary_ctxt_switches:\s*(\d+)/m.exec(readFileSync(`/proc/${pid}/status`, 'utf8'))?.[1] ?? 0);
  } catch {
    return 0;
  }
}
