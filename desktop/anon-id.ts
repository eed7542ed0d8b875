/** A random name for this installation: what usage counts are sent under. It says nothing about the person. */
import { randomUUID } from 'node:crypto';
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

export function anonId(folder: string): string {
  const file = join(folder, 'anon-id.txt');
  try {
    const kept = readFileSync(file, 'utf8').trim();
    if (kept) return kept;
  } catch {}
  const id = randomUUID();
  try {
    mkdirSync(folder, { recursive: true });
    writeFileSync(file, id);
  } catch {} // a new one the next time
  return id;
}
