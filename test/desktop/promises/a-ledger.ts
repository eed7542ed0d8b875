/*
 * Gives each test a real ledger on a temporary file and shares it through the mutable `here`.
 * freshLedger must be called once at the top of a test file: its hooks fill `here` before a test
 * and delete the folder after it. restart puts a new ledger over the same file, so tests read
 * `here.ledger` afresh instead of holding on to it.
 */
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach } from 'vitest';
import type { Task } from '../../../desktop/bridge/records/day.ts';
import { forgetReads } from '../../../desktop/files/safe-json.ts';
import { createLedger, type Ledger } from '../../../desktop/promises/ledger.ts';

/** A ledger in a folder of its own, made anew for each test; its clock stands still until a test moves it. */
export const here = { folder: '', file: '', now: 0, ledger: {} as Ledger };

export function freshLedger() {
  beforeEach(() => {
    here.folder = mkdtempSync(join(tmpdir(), 'ledger-'));
    here.file = join(here.folder, 'commitments.json');
    here.now = Date.parse('2026-03-04T12:00:00Z');
    restart();
  });
  afterEach(() => rmSync(here.folder, { recursive: true, force: true }));
}

export function restart(): Ledger {
  forgetReads();
  // The clock reads `here.now` at each call, so moving that field also moves time for a ledger
  // that already exists.
  here.ledger = createLedger({ file: here.file, clock: () => here.now });
  return here.ledger;
}

export function onDisk(): any {
  return JSON.parse(readFileSync(here.file, 'utf8'));
}

export function eventTypes(): string[] {
  return here.ledger.snapshot().events.map((event) => event.type);
}

export function aTask(id: string, text = 'Enviar a proposta', more: Partial<Task> = {}): Task {
  return { id, text, project: 'geral', kind: 'deep', before: '', done: false, ...more } as Task;
}
