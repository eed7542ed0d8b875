import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { defineConfig } from 'vitest/config';

export default defineConfig({
  test: {
    include: ['test/**/*.test.{ts,tsx}'],
    pool: 'forks', // a process per worker, so tests may change the folder or the environment
    isolate: false, // one module cache per worker: about five times as fast with hundreds of files
    restoreMocks: true,
    unstubEnvs: true,
    unstubGlobals: true,
    testTimeout: 20_000,
    env: {
      TZ: 'America/Sao_Paulo', // days are local: the tests run in one fixed zone
      PEVANTO_DATA_DIR: mkdtempSync(join(tmpdir(), 'pevanto-tests-')), // never the day of whoever runs them
    },
    reporters: ['default', './test/closing-line.ts'],
  },
});
