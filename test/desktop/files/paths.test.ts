/*
 * Checks where the program keeps its data, where helper programs are found, and who may open the
 * data folder. DATA_DIR is fixed while paths.ts loads, so the tests drop loaded modules and import
 * them again inside the test body.
 */
import { mkdirSync, mkdtempSync, rmSync, statSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { afterEach, expect, test, vi } from 'vitest';

afterEach(() => vi.resetModules());

// A folder asked for through the environment wins over the installed program's own, and a relative
// one is resolved against the working directory.
test.each([
  { name: 'a development tree', env: '', facts: {}, data: resolve('data') },
  {
    name: 'the folder that is asked for',
    env: 'somewhere/else',
    facts: { installed: true, userData: '/home/x' },
    data: resolve('somewhere/else'),
  },
  { name: 'the installed program', env: '', facts: { installed: true, userData: '/home/x/Pevanto' }, data: '/home/x/Pevanto' },
])('the data folder of $name', async ({ env, facts, data }) => {
  vi.resetModules();
  vi.stubEnv('PEVANTO_DATA_DIR', env);
  // setWhere must run before paths.ts is first imported. Both imports then share the same new copy
  // of where.ts.
  (await import('../../../desktop/files/where.ts')).setWhere(facts);
  expect((await import('../../../desktop/files/paths.ts')).DATA_DIR).toBe(data);
});

test('an outside program gets the unpacked file', async () => {
  vi.resetModules();
  const { helperPath } = await import('../../../desktop/files/paths.ts');
  expect(helperPath('radar.ps1')).toBe(resolve('desktop/radar.ps1'));
  // The operating system sees an asar archive as a single file, so a path inside it is useless to
  // an outside program and must point to the unpacked folder beside it.
  expect(helperPath('radar.ps1', '/opt/pevanto/resources/app.asar')).toBe('/opt/pevanto/resources/app.asar.unpacked/desktop/radar.ps1');
});

test("a clone's data folder is its owner's alone; one that the person chose stays as it is", async () => {
  const clone = mkdtempSync(join(tmpdir(), 'clone-'));
  const { closeDataFolder } = await import('../../../desktop/files/paths.ts');
  // Both folders start as 755, and only the one named data directly under the clone is narrowed to
  // 700.
  const modes = ['data', 'chosen'].map((name) => {
    const folder = join(clone, name);
    mkdirSync(folder, { mode: 0o755 });
    closeDataFolder(folder, clone);
    return (statSync(folder).mode & 0o777).toString(8);
  });
  // Removed before the assertion so that a failure leaves no folder behind.
  rmSync(clone, { recursive: true });
  expect(modes).toEqual(['700', '755']);
});
