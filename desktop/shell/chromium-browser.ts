/** A browser's process with one window and one page, driven over the DevTools pipe. */
import { type ChildProcess, spawn } from 'node:child_process';
import { randomBytes } from 'node:crypto';
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { DevTools, type DevToolsMessage } from './devtools.ts';
import type { Bounds } from './shell.ts';
import type { XDisplay } from './x11.ts';

const HANGS_AFTER = 5000;
const TRIES = 5;

export interface BrowserOptions {
  program: string;
  flags: string[];
  profile: string;
  display?: XDisplay; // none: headless, or a system without X
  address?: string; // of the X server
  previous?: Promise<void>; // a browser on the same profile that must have ended first
}
export type Browser = Awaited<ReturnType<typeof connect>>;

/** A browser on its way; it can be ended before it stands. */
export type StartedBrowser = ReturnType<typeof startBrowser>;

export function startBrowser(o: BrowserOptions) {
  const stop = new AbortController();
  let browser: Browser | undefined;
  const standing = start(o, stop.signal).then((b) => {
    browser = b;
    return b;
  });
  return {
    standing,
    ended: standing.then(
      (b) => b.ended,
      () => {},
    ),
    end: () => (browser ? browser.end() : stop.abort()),
  };
}

async function start(o: BrowserOptions, signal: AbortSignal): Promise<Browser> {
  await o.previous;
  for (let tries = 1; ; tries++) {
    signal.throwIfAborted();
    const mark = `pevanto-${randomBytes(6).toString('hex')}`; // the window's name until its page has one
    const child = launch(o, mark, signal);
    const failed = new Promise<never>((_, no) => child.once('error', no).once('exit', () => no(new Error('The browser has ended'))));
    try {
      return await Promise.race([connect(child, mark, o.display), failed]);
    } catch (e) {
      child.kill();
      // a browser of an earlier run that was killed may still be on its way out, and hold the profile
      if (signal.aborted || !child.pid || tries === TRIES) throw e;
      await new Promise((later) => setTimeout(later, 500));
    }
  }
}

function launch({ program, flags, profile, address }: BrowserOptions, mark: string, signal: AbortSignal) {
  mkdirSync(join(profile, 'Default'), { recursive: true, mode: 0o700 });
  try {
    const frameless = { browser: { custom_chrome_frame: false } };
    writeFileSync(join(profile, 'Default', 'Preferences'), JSON.stringify(frameless), { flag: 'wx' });
  } catch {} // kept from an earlier start
  const own = [
    `--user-data-dir=${profile}`,
    '--remote-debugging-pipe',
    '--window-position=20000,20000', // out of sight until it has its place
    `--app=data:text/html,<title>${mark}</title>`,
  ];
  return spawn(program, [...flags, ...own], {
    env: { ...process.env, ...(address ? { DISPLAY: address } : {}) },
    stdio: ['ignore', 'ignore', process.env.SHELL_LOG ? 'inherit' : 'ignore', 'pipe', 'pipe'],
    detached: true, // Ctrl+C in the terminal is ours: we end it in order
    signal,
  });
}

async function connect(child: ChildProcess, mark: string, display?: XDisplay) {
  const ended = new Promise<void>((done) => child.once('exit', () => done()));
  const tools = new DevTools(child);
  const targetId = await onlyPage(tools);
  const [{ sessionId }, { windowId }, x] = await Promise.all([
    tools.send('Target.attachToTarget', { targetId, flatten: true }),
    tools.send('Browser.getWindowForTarget', { targetId }),
    display?.find(mark),
  ]);
  await x?.cutTo([]);
  await x?.float();
  const setWindow = (bounds: object) => tools.send('Browser.setWindowBounds', { windowId, bounds });
  return {
    ended,
    x,
    send: (method: string, params?: object) => tools.send(method, params),
    toPage: (method: string, params?: object) => tools.send(method, params, sessionId),
    onPage: (f: (message: DevToolsMessage) => void) => tools.on((message) => message.sessionId === sessionId && f(message)),

    async place(b: Bounds) {
      if (x) return x.setBounds(b);
      await setWindow({ left: b.x, top: b.y, width: b.width, height: b.height });
    },
    async bounds(): Promise<Bounds> {
      if (x) return x.getBounds();
      const { left, top, width, height } = (await tools.send('Browser.getWindowBounds', { windowId })).bounds;
      return { x: left, y: top, width, height };
    },
    minimize: (on: boolean) => setWindow({ windowState: on ? 'minimized' : 'normal' }),
    end() {
      tools.send('Browser.close').catch(() => {});
      setTimeout(() => child.kill('SIGKILL'), HANGS_AFTER).unref();
    },
  };
}

/** The first page that opens; any that it opens itself is closed. */
async function onlyPage(tools: DevTools): Promise<string> {
  const first = new Promise<string>((found) => {
    tools.on(({ method, params }) => {
      if (method !== 'Target.targetCreated' || params.targetInfo.type !== 'page') return;
      const { targetId, openerId } = params.targetInfo;
      if (openerId) tools.send('Target.closeTarget', { targetId }).catch(() => {});
      else found(targetId);
    });
  });
  await tools.send('Target.setDiscoverTargets', { discover: true });
  return first;
}
