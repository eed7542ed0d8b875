// Runs a TypeScript file of the project: `node scripts/run.mjs scripts/measure-store.ts [arguments]`.
import { spawn } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { build } from 'esbuild';

const [file, ...args] = process.argv.slice(2);
if (!file) throw new Error('Name the file to run');
// inside the project, so that its packages are found
const folder = mkdtempSync(resolve('node_modules', '.run-'));
const outfile = join(folder, 'script.mjs');
const end = () => rmSync(folder, { recursive: true, force: true });
process.once('exit', end);
await build({
  entryPoints: [file],
  outfile,
  bundle: true,
  platform: 'node',
  target: 'node20',
  format: 'esm',
  packages: 'external',
  sourcemap: 'inline',
});
const child = spawn(process.execPath, ['--enable-source-maps', outfile, ...args], { stdio: 'inherit' });
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => child.kill(signal));
child.once('exit', (code) => process.exit(code ?? 1));
