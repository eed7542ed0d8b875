/*
 * Runs the script that builds the table of English verb forms as a process of its own and checks
 * its exit status, output and written JSON. Each test works on a copy of the script in a temporary
 * folder, because the script reads the batches from `lotes` beside itself. `run` lays out those
 * batches and then starts it, so files from an earlier call in the same test are still there.
 */
import { spawnSync } from 'node:child_process';
import { copyFileSync, existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';

let folder: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'verbs-'));
  // The path is relative, so the tests have to be started from the root of the repository.
  copyFileSync('ml/ingles/verbos_en.mjs', join(folder, 'verbos_en.mjs'));
});
afterEach(() => rmSync(folder, { recursive: true }));

/**
 * An empty object makes an empty `lotes`, while null leaves the folder out; the script treats the
 * two differently.
 */
function run(batches: Record<string, string> | null, ...args: string[]) {
  if (batches) mkdirSync(join(folder, 'lotes'), { recursive: true });
  for (const [name, lines] of Object.entries(batches ?? {})) writeFileSync(join(folder, 'lotes', name), lines);
  return spawnSync(process.execPath, [join(folder, 'verbos_en.mjs'), ...args], { encoding: 'utf8' });
}
const batch = (...verbs: unknown[]) => `\n${JSON.stringify({ msg: 'x', items: verbs.map((verb) => ({ verb })) })}\n`;

test('without batches the list holds the built-in verbs', () => {
  const out = join(folder, 'verbos.json');
  // The README isn't JSON, yet the run succeeds: only files named as batches are read.
  expect(run({ 'README.md': 'text' }, out)).toMatchObject({ status: 0, stdout: `193 verbos, 874 formas, 0 com partícula -> ${out}\n` });
  const table = JSON.parse(readFileSync(out, 'utf8'));
  // Common misspellings such as `payed`, `bing` and `stoped` lead to their verb as well as the
  // right forms do.
  expect(table).toMatchObject({
    tries: 'try',
    washes: 'wash',
    washed: 'wash',
    payed: 'pay',
    paid: 'pay',
    bing: 'be',
    stoped: 'stop',
    stopping: 'stop',
  });
  expect(Object.entries(table).at(-1)).toEqual(['_particulas', {}]);
});

test('batch verbs bring their forms and particles', () => {
  const out = join(folder, 'verbos.json');
  // Spaces and capitals are evened out, so `look into` counts once. Entries that are no plain
  // verb, such as `top 3` or null, are passed over without failing the run, and `dump-1.jsonl`
  // isn't read for verbs.
  const batches = {
    'radar-2.jsonl': batch('found', 'agree', 'e-mail'),
    'radar-1.jsonl':
      batch(' Look   into ', 'keep an eye on', 'look into', 'look up', 'and/or', 'top 3', '', null) +
      JSON.stringify({ items: [null, 'text'] }),
    'dump-1.jsonl': batch('juggle'),
  };
  expect(run(batches, out).status).toBe(0);
  const table = JSON.parse(readFileSync(out, 'utf8'));
  expect(table._particulas).toEqual({ look: ['into', 'up'], keep: ['an eye on'] });
  expect(table).toMatchObject({ found: 'found', agreed: 'agree', agreeing: 'agree', 'e-mailed': 'e-mail' });
  expect([table.juggle, table.top, table['and/or']]).toEqual([undefined, undefined, undefined]);
});

test('a run that fails writes nothing', () => {
  const out = join(folder, 'verbos.json');
  expect(run({})).toMatchObject({ status: 2, stderr: expect.stringContaining('usage: ') });
  expect(run({ 'radar-1.jsonl': 'no JSON' }, out).status).toBe(1);
  rmSync(join(folder, 'lotes'), { recursive: true });
  expect(run(null, out).status).toBe(1);
  // Asked once, after both failing runs that were given this path.
  expect(existsSync(out)).toBe(false);
});
