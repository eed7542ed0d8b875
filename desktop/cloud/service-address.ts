/** Where the cloud service is, and the name under which this installation writes to it. */
import { randomUUID } from 'node:crypto';
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { ADDRESSES } from '../../proxy/lib/addresses.ts';
import { tryTo } from '../files/try-to.ts';

/** The person's own choice, else the program's; "" is none. */
export function getProxyUrl({ proxy_url: own }: { proxy_url?: unknown }): string {
  return typeof own === 'string' && own.trim() ? own.trim().replace(/\/$/, '') : ADDRESSES.service;
}

/** Random: it says nothing about the person, who can ask by it for their rows to be deleted. */
export function getAnonId(folder: string): string {
  const file = join(folder, 'anon-id.txt');
  const kept = tryTo(() => readFileSync(file, 'utf8').trim());
  if (kept) return kept;
  const id = randomUUID();
  tryTo(() => {
    mkdirSync(folder, { recursive: true });
    writeFileSync(file, id);
  }); // else a new one the next time
  return id;
}
