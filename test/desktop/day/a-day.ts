/** A store on a real file in a folder of its own, with a clock that the test sets. */
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { onTestFinished } from 'vitest';
import type { DayState, ParkedItem, Task } from '../../../desktop/bridge/records/day.ts';
import { createTaskStore, type TaskStore } from '../../../desktop/day/task-store.ts';
import { forgetReads } from '../../../desktop/files/safe-json.ts';

/** Wednesday, 4 March 2026, 10:00 local time. */
export const MORNING = new Date(2026, 2, 4, 10).getTime();
export const HOUR = 60 * 60 * 1000;
export const DAY = 24 * HOUR;

export interface ADay extends TaskStore {
  folder: string;
  file: string;
  /** Sets the clock, in milliseconds after the morning. */
  at(time: number): void;
  /** Ends the program and starts it again. */
  restart(): ADay;
  onDisk(): DayState;
  texts(): string[]; // of today
}

/**
 * Stored state is written as JSON and a string as it stands, so a test can also give damaged text.
 * Without either, the store starts with no file. Call it inside a running test, because the folder
 * is removed when that test finishes.
 */
export function aDay(stored?: Partial<DayState> | string): ADay {
  const folder = mkdtempSync(join(tmpdir(), 'a-day-'));
  onTestFinished(() => rmSync(folder, { recursive: true, force: true }));
  const file = join(folder, 'brivane.json');
  if (stored) writeFileSync(file, typeof stored === 'string' ? stored : JSON.stringify(stored));
  const clock = { now: MORNING };
  // A restart closes over the same file and clock, so the new store finds what was saved and the
  // time that was last set.
  const start = (): ADay => {
    // Must come before the new store is made, or it could start from reads remembered within this
    // process, which a real restart would not have.
    forgetReads();
    const store = createTaskStore({ file, clock: () => clock.now });
    return {
      ...store,
      folder,
      file,
      at: (time) => {
        // Counted from the morning and not from the last setting: at(7 * DAY) and then at(9 * DAY)
        // is nine days on. A negative time goes back.
        clock.now = MORNING + time;
      },
      restart: start,
      // Reads the file anew on each call, so it shows what was saved, not what the store holds in
      // memory.
      onDisk: () => JSON.parse(readFileSync(file, 'utf8')),
      texts: () => store.getTasks().map((task) => task.text),
    };
  };
  return start();
}

/**
 * The text equals the id, so that a list can be checked by either. What is in "more" wins over the
 * defaults.
 */
export function task(id: string, more: Partial<Task> = {}): Task {
  return {
    id,
    text: id,
    project: 'Geral',
    projectId: 'geral',
    tint: '#e8b24e',
    mine: true,
    isMeeting: false,
    isBigRock: false,
    kind: 'admin',
    importance: 3,
    urgency: 'settled',
    before: '',
    block: 'morning',
    reason: 'stalled',
    reasonText: 'no seu tempo',
    done: false,
    timebox: 25,
    ...more,
  };
}

export function parked(id: string, more: Partial<ParkedItem> = {}): ParkedItem {
  return {
    id,
    text: id,
    project: 'Geral',
    tint: '#e8b24e',
    mine: false,
    est_min: 0,
    kind: 'admin',
    importance: 3,
    urgency: 'settled',
    why: 'guardado por você',
    ...more,
  };
}

/** As a dump gives it. */
export function plan(today: (string | object)[], more: object = {}): any {
  return {
    today: today.map((entry) => (typeof entry === 'string' ? { text: entry } : entry)),
    parked: [],
    pushback: [],
    note: '',
    ...more,
  };
}
