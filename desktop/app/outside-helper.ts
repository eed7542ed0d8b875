/** The outside programs that watch the desktop for us on Windows: PowerShell scripts that print one JSON record a line. */
import { type ChildProcess, spawn } from 'node:child_process';
import { existsSync } from 'node:fs';
import { errorText } from '../files/error-text.ts';
import { helperPath } from '../files/paths.ts';
import { MINUTE } from '../time/durations.ts';

interface HelperOptions {
  script: string; // its path below desktop/, without an ending: the C# lies beside it
  args: string[]; // after those that every helper gets
  longestLine: number; // a longer one loses its start
  onData?: () => void; // a sign of life, even half a line
  onLine: (line: string) => void;
  /** It couldn't be started or signalled. */
  onError: (reason: string) => void;
  /** Once, after its last line, also for one that never started; `complaint` is what it wrote to its standard error. */
  onExit: (code: number | null, signal: string, complaint: string) => void;
  start?: StartHelper;
}
export type StartHelper = (program: string, args: string[]) => ChildProcess;
interface HelperProcess {
  end(): void;
  /** Ends what it started, too: for one that no longer answers. */
  endTree(): void;
}

const LONGEST_COMPLAINT = 1000;

/** A copy may lack one, or a virus scanner may have taken it away. */
export const hasHelper = (script: string) => ['ps1', 'cs'].every((kind) => existsSync(helperPath(`${script}.${kind}`)));

const startHidden: StartHelper = (program, args) =>
  spawn(program, args, {
    windowsHide: true,
    stdio: ['ignore', 'pipe', 'pipe'],
    // whoever started us from PowerShell 7 handed its commands' folders on, and Windows PowerShell can't load those
    env: { ...process.env, PSModulePath: undefined },
  });

export function startHelper({ start = startHidden, onData = () => {}, ...o }: HelperOptions): HelperProcess {
  const options = ['-NoLogo', '-NoProfile', '-NonInteractive', '-ExecutionPolicy', 'Bypass', '-File', helperPath(`${o.script}.ps1`)];
  let child: ChildProcess | undefined;
  let unfinished = '';
  let complaint = '';
  let ended = false;

  function exited(code: number | null, signal: string | null) {
    if (ended) return;
    ended = true;
    o.onExit(code, signal ?? '', complaint.replace(/\s+/g, ' ').trim());
  }
  function failed(error: unknown) {
    o.onError(errorText(error));
    if (!child?.pid) exited(null, '');
  }
  function end() {
    try {
      child?.kill();
    } catch {} // already gone
  }

  try {
    child = start('powershell.exe', [...options, '-ParentPid', String(process.pid), ...o.args]);
  } catch (error) {
    setImmediate(failed, error); // the caller has no handle yet
    return { end, endTree: end };
  }
  child.stdout?.setEncoding('utf8').on('data', (chunk: string) => {
    onData();
    const lines = (unfinished + chunk).split(/\r?\n/);
    unfinished = lines.pop()!.slice(-o.longestLine);
    for (const line of lines) if (line.trim()) o.onLine(line);
  });
  child.stderr?.setEncoding('utf8').on('data', (chunk: string) => {
    complaint = (complaint + chunk).slice(-LONGEST_COMPLAINT);
  });
  child.on('error', failed);
  child.on('close', exited);

  return {
    end,
    endTree() {
      // before the helper itself: without it, nothing tells any more what it had started
      const { pid } = child;
      if (!pid) return;
      const killer = spawn('taskkill', ['/PID', String(pid), '/T', '/F'], { windowsHide: true, stdio: 'ignore' });
      killer.on('error', end);
      killer.on('close', end);
    },
  };
}

const FIRST_WAIT = 5000;
const LONGEST_WAIT = 5 * MINUTE;

/** A helper that died is started again after 5, 10, 20 … seconds; one that had lived for a while, after 5. */
export function createRestarts(again: () => void, clock: () => number) {
  let inARow = 0;
  let waiting: NodeJS.Timeout | undefined;
  return {
    /** Null when one is waiting already. */
    schedule(startedAt: number) {
      if (waiting) return null;
      const zerou = startedAt > 0 && clock() - startedAt > LONGEST_WAIT;
      if (zerou) inARow = 0;
      const emMs = Math.min(FIRST_WAIT * 2 ** inARow++, LONGEST_WAIT);
      waiting = setTimeout(() => {
        waiting = undefined;
        again();
      }, emMs);
      return { tentativa: inARow, emMs, zerou };
    },
    cancel() {
      clearTimeout(waiting);
      waiting = undefined;
      inARow = 0;
    },
  };
}
