import { mkdtempSync, rmSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { build } from 'esbuild';

/** The model process's code as one file, inside the project so that it finds the runtime. */
export async function bundleWorker(): Promise<{ file: string; remove(): void }> {
  const folder = mkdtempSync(resolve('node_modules', '.osterlo-'));
  const file = join(folder, 'worker.mjs');
  await build({
    entryPoints: ['desktop/osterlo/worker.ts'],
    outfile: file,
    bundle: true,
    platform: 'node',
    target: 'node20',
    format: 'esm',
    packages: 'external',
  });
  return { file, remove: () => rmSync(folder, { recursive: true, force: true }) };
}
