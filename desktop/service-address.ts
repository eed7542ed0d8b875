/** Where the cloud service is, and the name under which this installation writes to it. */
import { randomUUID } from 'node:crypto';
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { ADDRESSES } from '../proxy/lib/addresses.ts';

/** The person's own choice, else the program's; "" is none. */
export function getProxyUrl({ proxy_url: own }: { proxy_url?: unknown }): string {
  return typeof own === 'string' && own.trim() ? own.trim().replace(/\/$/, '') : ADDRESSES.service;
}

/** Random: it says nothing about the person, who can ask by it for their rows to be deleted. */
export function getAnonId(folder: string): string {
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
