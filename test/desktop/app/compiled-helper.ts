/** The C# inside a Windows helper as a program for Mono, which sees the made-up screen. */
import { execFileSync, spawnSync } from 'node:child_process';
import { copyFileSync, readFileSync, writeFileSync } from 'node:fs';
import { basename, join } from 'node:path';

export const hasMono = spawnSync('mcs', ['--version']).status === 0;

/** Windows PowerShell compiles C# 5; calls to Windows go to the made-up screen. */
export function compileHelper(folder: string, script: string, driver: string): string {
  const source = readFileSync(`desktop/${script}`, 'utf8');
  const call = /\[DllImport[^\]]*\] static extern (\w+ (Get(?:Foreground)?Window\w*)\((.*?)\));/g;
  const ofScreen = source.replace(call, (_, declared, name, parameters) => {
    const given = parameters.replace(/(^|, )(out )?\w+ (\w+)/g, '$1$2$3');
    return `static ${declared} { return Front.${name}(${given}); }`;
  });
  const code = join(folder, basename(script));
  writeFileSync(code, ofScreen);
  const program = `${code}.exe`;
  const sources = ['screen.cs', driver].map((name) => `test/desktop/app/${name}`);
  execFileSync('mcs', ['-langversion:5', `-out:${program}`, code, ...sources], { stdio: 'pipe' });
  return program;
}

/** Processes of these names can then be started there. */
export function addPrograms(folder: string, names: string[]): void {
  for (const name of names) copyFileSync('/bin/sleep', join(folder, name));
}
