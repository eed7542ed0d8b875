/**
 * Microsoft's C++ libraries, which a new Windows doesn't have: the model's runtime and the speech program find them
 * beside themselves. They come from the computer that makes the installer, and must be as new as the programs.
 */
import { copyFileSync, existsSync } from 'node:fs';
import { join } from 'node:path';

const system = join(process.env.SystemRoot ?? 'C:\\Windows', 'System32');
const users = [`electron/node_modules/onnxruntime-node/bin/napi-v6/win32/${process.arch}`, 'vendor/whisper/win'];

export const LIBRARIES = ['msvcp140', 'msvcp140_1', 'msvcp140_atomic_wait', 'vcruntime140', 'vcruntime140_1', 'vcomp140'].map(
  (name) => `${name}.dll`,
);

export function bringLibraries({ platform = process.platform as string, from = system, to = users } = {}) {
  if (platform !== 'win32') return;
  const missing = LIBRARIES.filter((name) => !existsSync(join(from, name)));
  if (missing.length) throw new Error(`not in ${from}: ${missing.join(', ')}`);
  for (const folder of to) for (const name of LIBRARIES) copyFileSync(join(from, name), join(folder, name));
}
