/**
 * Microsoft's C++ libraries, which a new Windows doesn't have: the model's runtime and the speech program find them
 * beside themselves. They come from the computer that makes the installer.
 */
import { copyFileSync, existsSync, readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

const system = join(process.env.SystemRoot ?? 'C:\\Windows', 'System32');
const programs = [`electron/node_modules/onnxruntime-node/bin/napi-v6/win32/${process.arch}`, 'vendor/whisper/win'];

export function bringLibraries({ platform = process.platform as string, from = system, to = programs } = {}) {
  if (platform !== 'win32') return;
  for (const folder of to) {
    const asked = new Set(readdirSync(folder).flatMap((file) => askedBy(join(folder, file))));
    for (const name of asked) {
      const library = join(from, name);
      if (!existsSync(library)) throw new Error(`${folder} needs ${name}, which is not in ${from}`);
      copyFileSync(library, join(folder, name));
      for (const more of askedBy(library)) asked.add(more); // they come up in this loop too
    }
  }
}

/** A program names them in its list of imports. */
const askedBy = (program: string) =>
  (readFileSync(program, 'latin1').match(/\b(?:msvcp|vcruntime|vcomp|concrt)\w*\.dll\b/gi) ?? []).map((name) => name.toLowerCase());
