import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { build } from 'esbuild';
import { expect, test } from 'vitest';

/** The plain calls that a host without Node.js gives the stores, over texts in memory. */
const memory = `
  const files = new Map();
  const no = (code) => { throw Object.assign(new Error(code), { code }); };
  export const constants = { COPYFILE_EXCL: 1 };
  export const readFileSync = (path) => files.get(path)?.text ?? no('ENOENT');
  export const writeFileSync = (path, text) => void files.set(path, { text, mtimeMs: Date.now() });
  export const renameSync = (from, to) => { writeFileSync(to, readFileSync(from)); files.delete(from); };
  export const copyFileSync = (from, to, flags) => (flags && files.has(to) ? no('EEXIST') : writeFileSync(to, readFileSync(from)));
  export const statSync = (path) => files.get(path) ?? no('ENOENT');
  export const existsSync = (path) => files.has(path);
  export const unlinkSync = (path) => files.delete(path) || no('ENOENT');
  export const readdirSync = () => [...files.keys()];
  export const mkdirSync = () => {};`;
/**
 * Enough for paths with forward slashes: "/data/brivane.json" gives "brivane.json", "/data" and
 * ".json". The backslash is doubled because the code stands inside a template string.
 */
const paths = `
  export const basename = (path) => path.split('/').pop();
  export const dirname = (path) => path.split('/').slice(0, -1).join('/');
  export const extname = (path) => /\\.[^./]*$/.exec(path)?.[0] ?? '';`;

test('the store runs in a page, over any files that can be read, written, renamed and copied', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'any-host-'));
  const outfile = join(folder, 'store.mjs');
  await build({
    stdin: {
      contents: `export { createTaskStore } from './desktop/day/task-store.ts'; export * from 'node:fs'; export { forgetReads } from './desktop/files/safe-json.ts';`,
      resolveDir: resolve('.'),
    },
    outfile,
    bundle: true,
    platform: 'browser',
    format: 'esm',
    plugins: [
      {
        name: 'host',
        setup(b) {
          // Only these two modules are answered here. If the store came to import another Node.js
          // module, the browser build could not resolve it and the test would fail.
          b.onResolve({ filter: /^node:(fs|path)$/ }, ({ path }) => ({ path, namespace: 'host' }));
          b.onLoad({ filter: /.*/, namespace: 'host' }, ({ path }) => ({ contents: path === 'node:fs' ? memory : paths }));
        },
      },
    ],
  });
  // The path is known only at run time. Once the import has finished, the module is in memory and
  // its folder can go.
  const host = await import(/* @vite-ignore */ outfile);
  rmSync(folder, { recursive: true });

  const file = '/data/brivane.json';
  // Forgetting the reads makes each opening depend on the file texts alone.
  const open = () => {
    host.forgetReads();
    return host.createTaskStore({ file });
  };
  expect(open().addTasks([{ text: 'a' }])).toBe(1);
  expect(open().getTasks()).toMatchObject([{ text: 'a' }]);
  // JSON that breaks off in the middle, as after an interrupted write. The next opening has to
  // fall back on the backup, which still holds the one task.
  host.writeFileSync(file, '{"tasks":');
  const restored = open();
  expect([restored.getTasks().length, restored.getLoadProblem().kind]).toEqual([1, 'restored']);
  expect(host.readdirSync()).toHaveLength(3); // the day, its backup and the damaged copy
});
