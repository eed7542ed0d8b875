/*
 * Cuts the power at successive steps of a change to two stores and reads the files back as the
 * next start would. The stores are bundled with a replacement for node:fs whose writes, renames
 * and deletions count down power.steps. Each turn of the loop uses its own folder and allows one
 * step more, until the change gets through without a cut.
 */
import { mkdtempSync, readdirSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { build } from 'esbuild';
import { expect, test } from 'vitest';

/** The real disk, until the power goes: the step that it meets is done by half, and none after it. */
const disk = `
  import fs from 'fs';
  export const power = { steps: Infinity };
  const powered = (step, half = () => {}) => (...args) => {
    if (power.steps-- > 0) return step(...args);
    if (power.steps === -1) half(...args);
    throw new Error('no power');
  };
  export const writeFileSync = powered(fs.writeFileSync, (file, text) => fs.writeFileSync(file, text.slice(0, text.length / 2)));
  export const renameSync = powered(fs.renameSync);
  export const unlinkSync = powered(fs.unlinkSync);
  export const { constants, copyFileSync, existsSync, mkdirSync, readFileSync, statSync } = fs;`;

test('a power cut at any step of a change of two stores leaves both old or both new', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'power-cut-'));
  const outfile = join(folder, 'stores.mjs');
  await build({
    stdin: {
      contents: `export * from './desktop/files/kept-state.ts'; export * from './desktop/files/safe-json.ts'; export { power } from 'node:fs';`,
      resolveDir: resolve('.'),
    },
    outfile,
    bundle: true,
    platform: 'node',
    format: 'esm',
    plugins: [
      {
        name: 'disk',
        setup(b) {
          // Only the name with the node: prefix is redirected. The replacement itself imports
          // plain fs, which passes this filter by and reaches the real module.
          b.onResolve({ filter: /^node:fs$/ }, ({ path }) => ({ path, namespace: 'disk' }));
          b.onLoad({ filter: /.*/, namespace: 'disk' }, () => ({ contents: disk }));
        },
      },
    ],
  });
  const { both, keepState, readJson, power } = await import(/* @vite-ignore */ outfile);

  const ends: string[] = [];
  for (let steps = 0; ends.at(-1) !== 'answered'; steps++) {
    const store = (name: string) => {
      const file = join(folder, `${steps}`, name);
      const kept = keepState({ file, state: { word: '' } });
      return { file, kept, say: (word: string) => kept.change((state: object) => Object.assign(state, { word })) };
    };
    const [day, ledger] = [store('day.json'), store('ledger.json')];
    const change = (word: string) => both(day, ledger, () => day.say(word) && ledger.say(word));
    // Steps are still infinite here, and counting down from Infinity leaves Infinity, so this
    // change goes through whole.
    change('old');

    power.steps = steps;
    change('new');
    // The count drops below zero only if a step was asked for after the allowance ran out. With 2
    // allowed and 2 used it ends at 0, which is no cut.
    const wasCut = power.steps < 0;
    // Power must be back before the files are read, since readJson may have to write in order to
    // recover.
    power.steps = Number.POSITIVE_INFINITY;

    const words = [day, ledger].map(({ file }) => readJson(file).value.word);
    expect(words[0], `cut at step ${steps}`).toBe(words[1]);
    expect(readdirSync(join(folder, `${steps}`))).not.toContain('juntos.tmp');
    ends.push(wasCut ? words[0] : 'answered');
  }
  rmSync(folder, { recursive: true });
  // An early cut leaves both stores old, and a late one leaves both new although the change was
  // not answered. If either word were missing, the loop would not have reached that side of the
  // turning point.
  expect([...new Set(ends)]).toEqual(['old', 'new', 'answered']);
});
