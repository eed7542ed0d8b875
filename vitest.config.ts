import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { defineConfig } from 'vitest/config';

/** They start browsers, each with several busy processes, or pack the program. */
const screens = [
  'test/browser/**/*.test.ts',
  'test/electron/*.test.ts',
  'test/desktop/{start/program,start/quiet,shot/shot}.test.ts',
  'test/desktop/shell/chromium.test.ts',
];

export default defineConfig({
  test: {
    pool: 'forks', // a process per worker, so tests may change the folder or the environment
    isolate: false, // one module cache per worker: about five times as fast with hundreds of files
    maxWorkers: '75%', // a browser keeps more than one core busy
    restoreMocks: true,
    unstubEnvs: true,
    unstubGlobals: true,
    env: {
      TZ: 'America/Sao_Paulo', // days are local: the tests run in one fixed zone
      PEVANTO_DATA_DIR: mkdtempSync(join(tmpdir(), 'pevanto-tests-')), // never the day of whoever runs them
    },
    reporters: ['default', './test/closing-line.ts'],
    projects: [
      { extends: true, test: { name: 'logic', include: ['test/**/*.test.{ts,tsx}'], exclude: screens, testTimeout: 60_000 } },
      {
        extends: true,
        test: {
          name: 'screens',
          include: screens,
          setupFiles: 'test/browser/setup.ts',
          testTimeout: 60_000, // on a busy computer all takes longer
          expect: { poll: { timeout: 15_000 } },
        },
      },
    ],
  },
});
