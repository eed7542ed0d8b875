/*
 * Compiles the proxy folder into a temporary one and imports its endpoints there in a separate
 * Node process, where the test runner's own handling of TypeScript cannot help them.
 */
import { execFileSync } from 'node:child_process';
import { copyFileSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { ENDPOINTS } from '../../proxy/host.ts';

test('compiled by itself, as its host does it, every endpoint of the service loads', () => {
  const out = mkdtempSync(join(tmpdir(), 'pevanto-service-'));
  execFileSync('node_modules/.bin/tsc', ['-p', 'proxy', '--outDir', out]);
  // Node reads the nearest package.json to tell whether a .js file is a module.
  copyFileSync('proxy/package.json', join(out, 'package.json'));
  const names = Object.keys(ENDPOINTS);
  // Relative imports in code given with -e resolve from cwd, here the compiled folder.
  const load = names.map((name) => `console.log(typeof (await import('./api/${name}.js')).default)`).join('\n');
  const said = execFileSync('node', ['--input-type=module', '-e', load], { cwd: out, encoding: 'utf8' });
  expect(said.trim().split('\n')).toEqual(names.map(() => 'function'));
  rmSync(out, { recursive: true });
});
