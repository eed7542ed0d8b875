/*
 * Checks how usage counts become one row for each local day, when that row is written and which
 * names are let in. Delayed saves land in a timers array instead of a real clock, so a test
 * decides when one runs by calling it. The last test joins the counters to the report of failed
 * writes, which itself counts.
 */
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { setWriteFailListener } from '../../../desktop/files/safe-json.ts';
import { reportWriteFailures } from '../../../desktop/health/write-failures.ts';
import { createCounters } from '../../../desktop/usage/counters.ts';
import { COUNTERS } from '../../../proxy/api/signals.ts';
import { COUNTED_NAMES } from '../../../proxy/lib/counts.ts';

let folder: string;
let file: string;
let logged: unknown[][];
let timers: (() => void)[];
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'signals-'));
  file = join(folder, 'signals-days.json');
  [logged, timers] = [[], []];
});
afterEach(() => {
  // The listener outlives a test, so the one set by the last test is taken off here.
  setWriteFailListener(null);
  rmSync(folder, { recursive: true, force: true });
});
const log = (...parts: unknown[]) => logged.push(parts);
const start = () =>
  createCounters({
    file,
    log,
    later: (f, ms) => {
      expect(ms).toBe(5000);
      timers.push(f);
      return () => {};
    },
  });
const lateEvening = new Date(2026, 2, 4, 23, 30); // the next day in UTC

test('a burst of counts is one row of the local day and one write', () => {
  const counters = start();
  // The first bump plans the write and the other 362 find it already waiting.
  for (let i = 0; i < 363; i++) counters.bump('radar_observed', 1, lateEvening);
  expect(timers).toHaveLength(1);
  timers[0]!();
  counters.bump('voice_seconds', 12, lateEvening);
  // 12 less 20 stops at 0 instead of going to -8. The NaN after it changes nothing, and max is
  // refused for a name that is summed.
  counters.bump('voice_seconds', -20, lateEvening);
  counters.bump('voice_seconds', Number.NaN, lateEvening);
  counters.max('calendar_failing_max', 1, lateEvening);
  counters.max('calendar_failing_max', 0, lateEvening);
  counters.max('voice_seconds', 5, lateEvening);
  expect([timers.length, counters.flush()]).toEqual([2, true]);
  const row = { radar_observed: 363, voice_seconds: 0, calendar_failing_max: 1 };
  expect(JSON.parse(readFileSync(file, 'utf8'))).toEqual({ version: 2, days: { '2026-03-04': row }, sent: [] });
  expect(start().kept.days).toEqual({ '2026-03-04': row });
});

test('a name that is not on the list is dropped and told once', () => {
  const counters = start();
  const words = 'Ligar pro médico amanhã de manhã, antes das dez';
  // Four names are refused but only three lines logged, as the same words come twice. A plain
  // lookup would find "constructor" on any object, and calendar_failing_max is only open to max.
  for (const name of [words, words, 'constructor', 'calendar_failing_max']) counters.bump(name);
  expect([counters.kept.days, timers, logged.map(([what]) => what)]).toEqual([{}, [], Array(3).fill('sinal desconhecido')]);
  expect(logged[0]).toEqual(['sinal desconhecido', words.slice(0, 40)]);
});

test.each(['{"days":', '[]', 'null', '{"days":[1],"sent":"x"}'])('the counts start again from %s', (text) => {
  writeFileSync(file, text);
  expect(start().kept).toEqual({ days: {}, sent: [] });
});

test('the service knows every name', () => {
  // The service may know more names than the program counts, never fewer.
  expect(COUNTED_NAMES).toHaveLength(137);
  expect(COUNTED_NAMES.filter((name) => !COUNTERS.includes(name))).toEqual([]);
  expect(new Set(COUNTERS).size).toBe(150);
});

test('a count that cannot be saved does not report itself for ever', () => {
  rmSync(folder, { recursive: true });
  writeFileSync(folder, '');
  let now = 0;
  const counters = start();
  setWriteFailListener(reportWriteFailures({ log, count: counters.bump, clock: () => now }));
  counters.bump('app_started');
  // A failed write is counted, and a count plans another write, so this could go round without
  // end. 100 rounds of 5 seconds stay well inside the hour added below, after which the failure is
  // told again.
  for (let i = 0; i < 100 && timers.length; i++) {
    timers.shift()!();
    now += 5000;
  }
  expect(logged).toEqual([['gravar FALHOU', { arquivo: 'signals-days.json', code: expect.any(String) }]]);
  now += 60 * 60_000;
  expect([counters.flush(), logged.length]).toEqual([false, 2]);
});
