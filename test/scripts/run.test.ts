/*
 * Starts scripts/run.mjs as a real child process on a small tool written for each case, then
 * checks that it exits with 1 and what it prints to stderr.
 */
import { spawnSync } from 'node:child_process';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';

test.each([
  ['a file that isn’t there', "readFileSync('typo.txt')", /^No such file: typo\.txt\n$/],
  ['what the user should know', "throw new Error('Name a folder')", /^Name a folder\n$/],
  ['a fault of the program, with its place', 'null.length', /^TypeError: .+\n +at main \(.+tool\.ts:2/],
])('a tool that ends early says why: %s', (_, work, said) => {
  const folder = mkdtempSync(join(tmpdir(), 'run-'));
  const tool = join(folder, 'tool.ts');
  // The work stands on the tool's second line, which the expected place tool.ts:2 relies on. A
  // throw is a statement and needs braces, while the other cases are expressions.
  writeFileSync(
    tool,
    `import { readFileSync } from 'node:fs';\nexport const main = async () => ${work.startsWith('throw') ? `{ ${work} }` : work};`,
  );
  const { status, stderr } = spawnSync(process.execPath, ['scripts/run.mjs', tool], { encoding: 'utf8' });
  rmSync(folder, { recursive: true });
  expect([status, stderr]).toEqual([1, expect.stringMatching(said)]);
});
