/**
 * Promises that couldn't be processed wait here for a later try. They are the person's own messages: no row of anybody
 * else is kept, no copy of the file outlives its use, and one that can't be written now stays in memory until it can.
 */
import { readdirSync, unlinkSync } from 'node:fs';
import { basename, dirname, join, parse } from 'node:path';
import { readJson, writeAtomic } from '../files/safe-json.ts';
import { tryTo } from '../files/try-to.ts';
import { MINUTE } from '../time/durations.ts';
import type { RadarCandidate } from './lines.ts';

export interface RadarRetryItem {
  id: string;
  candidate: RadarCandidate;
  since: number;
  reason: string; // why the last try failed
  failures: number;
  dueAt: number;
}
export type RadarRetry = ReturnType<typeof createRadarRetry>;

const MOST = 50;
const LONGEST_WAIT = 60 * MINUTE;
export const MAX_AGE_MS = 48 * 60 * MINUTE;

/** 2, 8, 32 minutes, then an hour. */
const waitAfter = (failures: number) => Math.min(2 * MINUTE * 4 ** failures, LONGEST_WAIT);

export function createRadarRetry(file: string) {
  let items: RadarRetryItem[] = load();
  let saved = true;
  let last = 0;

  function load(): RadarRetryItem[] {
    const { value } = readJson(file, { usable: isStore });
    removeCopies();
    const known = isStore(value) ? value.items.filter((item) => item?.id && item.candidate) : [];
    const fresh = { since: Date.now(), reason: '', failures: 0, dueAt: 0 }; // for what an older version didn't note
    const waiting = known.map((item) => ({ ...fresh, ...item }));
    for (const { candidate, since } of waiting) candidate.at ??= since;
    return waiting;
  }
  function save() {
    saved = writeAtomic(file, { items });
  }
  function keepOnly(wanted: (item: RadarRetryItem) => boolean): number {
    const before = items.length;
    items = items.filter(wanted);
    if (items.length < before || !saved) save();
    return before - items.length;
  }
  function removeCopies({ itself = false } = {}) {
    const folder = dirname(file);
    const name = basename(file);
    for (const other of tryTo(() => readdirSync(folder)) ?? []) {
      if (other.startsWith(`${parse(name).name}.`) && (itself || other !== name)) tryTo(() => unlinkSync(join(folder, other)));
    }
  }

  return {
    /** False when this message waits already. */
    add(candidate: RadarCandidate, reason: string, now = Date.now()): boolean {
      if (items.some((item) => sameMessage(item.candidate, candidate))) return false;
      const { bounds, ...rest } = candidate;
      const id = `${now.toString(36)}_${++last}`;
      const kept = { ...rest, context: [] } as unknown as RadarCandidate;
      items = [...items, { id, candidate: kept, since: now, reason, failures: 0, dueAt: now + waitAfter(0) }].slice(-MOST);
      save();
      return true;
    },
    due: (now = Date.now()) => items.filter((item) => item.dueAt <= now).map(({ id, candidate }) => ({ id, candidate })),
    failed(id: string, reason: string, now = Date.now()) {
      const item = items.find((one) => one.id === id);
      if (!item) return;
      item.failures++;
      Object.assign(item, { reason, dueAt: now + waitAfter(item.failures) });
      save();
    },
    succeeded(id: string) {
      keepOnly((item) => item.id !== id);
    },
    /** How many were too old to be of use. */
    expire: (now = Date.now()) => keepOnly((item) => now - item.since < MAX_AGE_MS),
    summary: () => ({ waiting: items.length }),
    clear() {
      items = [];
      saved = true;
      removeCopies({ itself: true });
    },
  };
}

/** The same words to somebody else are another promise. */
function sameMessage(a: RadarCandidate, b: RadarCandidate): boolean {
  const chat = ({ conversation, title }: RadarCandidate) => conversation || title || '';
  return a.text === b.text && chat(a) === chat(b);
}

function isStore(value: any): value is { items: RadarRetryItem[] } {
  return Array.isArray(value?.items);
}
