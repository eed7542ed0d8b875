import { mkdtempSync, readdirSync, readFileSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { forgetReads } from '../../../desktop/files/safe-json.ts';
import type { RadarCandidate } from '../../../desktop/radar/commitment-radar.ts';
import { createRadarRetry, MAX_AGE_MS } from '../../../desktop/radar/radar-retry.ts';

const MINUTE = 60_000;
const NOW = Date.parse('2026-03-10T10:00');

function aStore() {
  const folder = mkdtempSync(join(tmpdir(), 'retry-'));
  onTestFinished(() => rmSync(folder, { recursive: true, force: true }));
  const file = join(folder, 'radar-pendentes.json');
  const start = () => {
    forgetReads();
    return createRadarRetry(file);
  };
  return { folder, file, start, store: start(), onDisk: () => JSON.parse(readFileSync(file, 'utf8')) };
}
const said = (text: string, more: Partial<RadarCandidate> = {}) =>
  ({ text, eventType: 'PROMISE', conversation: 'Gilda', context: ['Gilda: segredo'], bounds: { x: 1 }, ...more }) as RadarCandidate;

test('a promise is kept once for each chat, without what others wrote', () => {
  const { folder, store, start, onDisk } = aStore();
  expect(store.add(said('te mando hoje'), 'offline', NOW)).toBe(true);
  expect(store.add(said('te mando hoje'), 'offline', NOW)).toBe(false);
  expect(onDisk().items).toHaveLength(1);
  expect(onDisk().items[0].candidate).toEqual({ text: 'te mando hoje', eventType: 'PROMISE', conversation: 'Gilda', context: [] });
  expect(store.add(said('te mando hoje', { conversation: 'Teo' }), 'offline', NOW)).toBe(true);

  const again = start();
  expect(again.summary()).toEqual({ waiting: 2 });
  expect(readdirSync(folder)).toEqual(['radar-pendentes.json']); // no copy of the messages beside it
  again.succeeded(again.due(NOW + 2 * MINUTE)[0]!.id);
  expect(start().summary()).toEqual({ waiting: 1 });
});

test('tries come at growing distances, for two days', () => {
  const { store } = aStore();
  store.add(said('te mando hoje'), 'offline', NOW);
  expect(store.due(NOW)).toEqual([]);
  const [item] = store.due(NOW + 2 * MINUTE);
  store.failed(item!.id, 'offline', NOW + 2 * MINUTE);
  expect(store.due(NOW + 5 * MINUTE)).toEqual([]);
  expect(store.due(NOW + 12 * MINUTE)).toHaveLength(1);
  expect([store.expire(NOW + 47 * 60 * MINUTE), store.expire(NOW + MAX_AGE_MS), store.summary().waiting]).toEqual([0, 1, 0]);
});

test('fifty wait at most, and clearing leaves nothing behind', () => {
  const { folder, file, store, start } = aStore();
  for (let i = 0; i < 55; i++) store.add(said(`promessa ${i}`), 'offline', NOW);
  const texts = store.due(NOW + 2 * MINUTE).map(({ candidate }) => candidate.text);
  expect([texts.length, texts[0], texts.at(-1)]).toEqual([50, 'promessa 5', 'promessa 54']);
  for (const copy of ['.tmp', '.bak']) writeFileSync(file + copy, 'promessa');
  store.clear();
  expect(readdirSync(folder)).toEqual([]);
  expect(start().summary()).toEqual({ waiting: 0 });
});

test('a file of an older version is tried at once, its days counted from when it was kept', () => {
  const { file, start } = aStore();
  const since = Date.now() - MINUTE;
  writeFileSync(file, JSON.stringify({ items: [{ id: 'a', since, candidate: { text: 'te mando hoje' } }, null] }));
  const store = start();
  expect([store.expire(), store.due()]).toEqual([0, [{ id: 'a', candidate: { text: 'te mando hoje', at: since } }]]);
});

test('with a full disk a promise waits in memory until it can be written', () => {
  const { file, store, onDisk } = aStore();
  symlinkSync('/dev/full', `${file}.tmp`);
  expect(store.add(said('te mando hoje'), 'offline', NOW)).toBe(true);
  expect(store.summary()).toEqual({ waiting: 1 });
  expect(store.expire(NOW)).toBe(0);
  expect(onDisk().items).toHaveLength(1);
});
