// Runs a TypeScript file of the project: `node scripts/run.mjs scripts/measure/measure-store.ts [arguments]`.
// A file that exports `main` has it called with the arguments; what it gives is the exit status.
// An error that it throws for its user to read (`new Error('…')`, or a file that isn't there) is said in one sentence.
import { spawn } from 'node:child_process';
import { existsSync, mkdtempSync, rmSync } from 'node:fs';
import { dirname, join, resolve } from 'node:path';
import { fileURLToPath } from 'node:url';
import { build } from 'esbuild';

const [file, ...args] = process.argv.slice(2);
if (!file || !existsSync(file)) {
  console.error(file ? `No such file: ${file}` : 'Name the file to run.');
  process.exit(1);
}
// inside the project, so that its packages are found
const folder = mkdtempSync(join(dirname(fileURLToPath(import.meta.url)), '..', 'node_modules', '.run-'));
const outfile = join(folder, 'script.mjs');
const end = () => rmSync(folder, { recursive: true, force: true });
process.once('exit', end);
const sayErrors = `process.on('uncaughtException', (error) => {
  const missing = error?.code === 'ENOENT' && error.path;
  console.error(missing ? \`No such file: \${missing}\` : error?.constructor === Error ? error.message : error);
  process.exit(1);
});`;
await build({
  banner: { js: sayErrors },
  stdin: {
    contents: `import * as script from ${JSON.stringify(resolve(file))};
      const status = await script.main?.(process.argv.slice(2));
      if (status) process.exitCode = status;`,
    resolveDir: process.cwd(),
  },
  logOverride: { 'import-is-undefined': 'silent' },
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
