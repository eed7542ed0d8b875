/** A developer's own key for the language model: in the environment, or in a file that only its owner can read. */
import { mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { tryTo } from '../files/try-to.ts';

export function createModelKey(folder: string, env: NodeJS.ProcessEnv = process.env) {
  const file = join(folder, 'gemini-key.txt');

  function read(): string {
    return env.GEMINI_API_KEY?.trim() || (tryTo(() => readFileSync(file, 'utf8').trim()) ?? '');
  }

  return {
    read,
    exists: () => read() !== '',
    write(key: string) {
      mkdirSync(folder, { recursive: true });
      rmSync(`${file}.tmp`, { force: true }); // an older one would keep its own rights
      writeFileSync(`${file}.tmp`, key.trim(), { mode: 0o600, flag: 'wx' });
      renameSync(`${file}.tmp`, file);
    },
  };
}
