/** An outside helper played by the test: a real process that passes on the lines it is given. */
import { type ChildProcess, spawn } from 'node:child_process';
import { onTestFinished } from 'vitest';
import type { StartHelper } from '../../../desktop/app/outside-helper.ts';

interface ScriptedHelper {
  args: string[]; // as the program started it
  process: ChildProcess;
  print(...lines: unknown[]): void;
  /** Ends by itself. */
  exit(code: number, complaint?: string): void;
}

const SCRIPT = `
  process.stdin.setEncoding('utf8').on('data', (text) => {
    const [output, ending] = text.split('\\u0004');
    process.stdout.write(output);
    if (ending) process.stderr.write(ending.slice(1), () => process.exit(Number(ending[0])));
  });`;

export function scriptedHelpers() {
  const started: ScriptedHelper[] = [];
  const start: StartHelper = (program, args) => {
    const child = spawn(process.execPath, ['-e', SCRIPT], { stdio: 'pipe' });
    const print = (...lines: unknown[]) =>
      child.stdin.write(lines.map((line) => (typeof line === 'string' ? line : `${JSON.stringify(line)}\n`)).join(''));
    started.push({ args: [program, ...args], process: child, print, exit: (code, complaint = '') => print(`\u0004${code}${complaint}`) });
    return child;
  };
  onTestFinished(() => {
    for (const { process: child } of started) child.kill('SIGKILL');
  });
  return { started, start };
}
