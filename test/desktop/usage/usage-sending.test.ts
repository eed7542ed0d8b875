import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import type { ClosedDaySnapshot } from '../../../desktop/bridge/records/day.ts';
import type { Post } from '../../../desktop/cloud/post.ts';
import { getAnonId, getProxyUrl } from '../../../desktop/cloud/service-address.ts';
import { createTaskStore } from '../../../desktop/day/task-store.ts';
import { createSettingsFile } from '../../../desktop/files/settings-file.ts';
import { createLedger } from '../../../desktop/promises/ledger.ts';
import { withoutServices } from '../../../desktop/requests/services.ts';
import { createCounters } from '../../../desktop/usage/counters.ts';
import { createSending } from '../../../desktop/usage/sending.ts';
import { createUsageSending, reportOver, type Sources } from '../../../desktop/usage/usage-sending.ts';
import signalsHandler from '../../../proxy/api/signals.ts';
import { createHost } from '../../../proxy/host.ts';
import { listen, standIn } from '../../proxy/local-service.ts';

const DAY = 24 * 60 * 60 * 1000;
/**
 * Months count from 0, so noon(4) is midday on 4 March, local time. Midday keeps each date clear
 * of the day's edges.
 */
const noon = (day: number) => new Date(2026, 2, day, 12).getTime();
let database: Awaited<ReturnType<typeof standIn>>;
let service: Awaited<ReturnType<typeof listen>>;
let folder: string;
let log: unknown[][];
beforeAll(async () => {
  database = await standIn();
  // The host's own request listener is served rather than signalsHandler alone, so what the host
  // does before a handler runs is tested too.
  service = await listen(createHost().listeners('request')[0] as any);
});
afterAll(() => {
  database.stop();
  service.stop();
});
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'usage-'));
  log = [];
  // Database and service live as long as all the tests here. The list is emptied in place because
  // the database holds on to the same array, and the rate limit is reset so that one test can't
  // use up the allowance of the next.
  database.heard.length = 0;
  signalsHandler._resetRateLimitForTests();
});
afterEach(() => rmSync(folder, { recursive: true, force: true }));

const post: Post = async (address, body) => {
  const answer = await fetch(address, { method: 'POST', headers: { 'Content-Type': 'application/json' }, body: JSON.stringify(body) });
  return { status: answer.status, text: await answer.text() };
};
const start = () => {
  // The planned write never runs, so a test that wants the counts on disk calls flush.
  const counters = createCounters({ file: join(folder, 'signals-days.json'), log: () => {}, later: () => () => {} });
  return { ...counters, ...createSending(counters) };
};
const closed = (day: string): ClosedDaySnapshot => ({
  ...{ day, tasks_today: 5, tasks_done: 3, tasks_pending: 2, tasks_parked: 1, max_roll_days: 0 },
});

test('only closed days are offered, in order, and the moment goes with the newest', () => {
  const { bump, rowsToSend } = start();
  // The 4th is counted before the 3rd, so the order of the rows can't come from the order of the
  // bumps. The third bump falls on 6 February, which is too old to be offered at all.
  bump('app_started', 2, noon(4));
  bump('dump_used', 1, noon(3));
  bump('app_started', 1, noon(4) - 26 * DAY);
  const options = { closedDays: [closed('2026-03-04')], gauges: { inbox_open: 3, days_since_dump: undefined }, flags: { radar_on: false } };
  // On the 3rd that day is still open, and a day is offered only once it is over.
  expect(rowsToSend({ now: noon(3) })).toEqual([]);
  // The flag and day_closed go with both days, although the 3rd has no snapshot. The gauge
  // inbox_open goes with the newest day alone, and a gauge that is undefined is left out instead
  // of being sent empty.
  expect(rowsToSend({ ...options, now: noon(5) })).toEqual([
    { day: '2026-03-03', counters: { dump_used: 1, radar_on: false, day_closed: true } },
    {
      day: '2026-03-04',
      counters: {
        ...{ app_started: 2, tasks_today: 5, tasks_done: 3, tasks_pending: 2, tasks_parked: 1, max_roll_days: 0, tasks_carried: 2 },
        ...{ inbox_open: 3, radar_on: false, day_closed: true },
      },
    },
  ]);
});

/** The program's own parts over a folder of their own. */
function program(settings: object = {}, installed = true) {
  // The slash at the end is there on purpose: requests must reach the service all the same, and
  // the file must keep the address as it was typed.
  writeFileSync(join(folder, 'settings.json'), JSON.stringify({ proxy_url: `${service.url}/`, ...settings }));
  const counters = start();
  const file = createSettingsFile(join(folder, 'settings.json'));
  const now = noon(5);
  // The defaults come first, so that the parts named after them win.
  const sources: Sources = {
    ...withoutServices,
    day: createTaskStore({ file: join(folder, 'brivane.json'), clock: () => now }),
    ledger: createLedger({ file: join(folder, 'commitments.json') }),
    settings: { ...file, read: file.readSettingsFile, write: file.writeSettingsFile },
    post,
    log: (...parts) => log.push(parts),
    clock: () => now,
    app: { installed, version: '1.2.3', platform: 'linux', anonId: () => getAnonId(folder) } as Sources['app'],
  };
  return { ...counters, day: sources.day, enviarSinais: createUsageSending(sources, counters.sendClosedDays, {}) };
}

test('a closed day is sent until the service confirms it, and never again', async () => {
  const { bump, enviarSinais, flush } = program();
  bump('app_started', 1, noon(3));
  bump('app_started', 4, noon(4));
  await enviarSinais(); // the service has no database yet
  // Just the 3rd is logged: the first refusal ends the round, and the 4th isn't tried.
  expect(log).toEqual([['signals nao gravados', { day: '2026-03-03', reason: 'not-configured' }]]);

  // The service runs in this process and looks these up when a request comes, so it gets its
  // database without a new start.
  vi.stubEnv('SUPABASE_URL', database.url);
  vi.stubEnv('SUPABASE_SERVICE_KEY', 'key');
  await enviarSinais();
  expect(log.slice(1)).toEqual([
    ['signals enviados', { day: '2026-03-03' }],
    ['signals enviados', { day: '2026-03-04' }],
  ]);
  expect(database.heard.map(({ body }) => [body.day, body.anon_id, body.platform, body.counters.app_started])).toEqual([
    ['2026-03-03', getAnonId(folder), 'linux', 1],
    ['2026-03-04', getAnonId(folder), 'linux', 4],
  ]);
  expect(database.heard[1]!.body.counters).toMatchObject({ commitments_total: 0, model_local: false, radar_on: true });
  // Nobody has made a dump in this fresh folder, so there is no number of days to tell.
  expect(database.heard[1]!.body.counters).not.toHaveProperty('days_since_dump');

  // The second program knows what was sent only from the file. Even a snapshot of the 4th must not
  // bring that day back.
  flush();
  const again = program();
  expect(again.rowsToSend({ now: noon(5), closedDays: [closed('2026-03-04')] })).toEqual([]);
  await again.enviarSinais();
  expect(database.heard).toHaveLength(2);
});

test.each([
  ['a run from a clone', {}, false],
  ['a person who said no', { usage_counts: false }, true],
])('%s sends nothing', async (_, settings, installed) => {
  const { bump, enviarSinais } = program(settings, installed);
  bump('app_started', 1, noon(4));
  await enviarSinais();
  // An empty log means that no sending was tried, as a failed one would leave a line.
  expect([log, JSON.parse(readFileSync(join(folder, 'settings.json'), 'utf8')).proxy_url]).toEqual([[], `${service.url}/`]);
});

// A status of 200 doesn't confirm a day by itself. An HTML page, such as a network's login page,
// gives "http-200" and the day is kept.
test.each([
  ['bad url', 'nowhere', post],
  ['network', 'http://127.0.0.1:1', post],
  ['timeout', 'http://x.invalid', () => Promise.reject(new Error('timeout'))],
  ['http-200', 'http://x.invalid', async () => ({ status: 200, text: '<html>' })],
  ['http-500', 'http://x.invalid', async () => ({ status: 500, text: 'null' })],
])('a sending that ends in "%s" keeps the day', async (reason, proxyUrl, through) => {
  const { bump, kept, sendClosedDays } = start();
  bump('app_started', 1, noon(4));
  bump('app_started', 1, noon(4) - 26 * DAY);
  const options = { proxyUrl, anonId: 'id', version: '1.2.3', now: noon(5), log: (...parts: unknown[]) => log.push(parts) };
  expect(await sendClosedDays({ ...options, postImpl: reportOver(through as Post) })).toEqual({ sent: [] });
  // The row of 6 February is gone although nothing was sent, so age alone removes it.
  expect([log, kept.days]).toEqual([[['signals nao gravados', { day: '2026-03-04', reason }]], { '2026-03-04': { app_started: 1 } }]);
});

// Outer spaces and a final slash are cut off. Blanks or a number count as no setting and give the
// default address.
test.each([
  [' https://a.example/b/ ', 'https://a.example/b'],
  ['/', ''],
  ['  ', getProxyUrl({})],
  [7, getProxyUrl({})],
])('the service set as "%s" is at "%s"', (proxy_url, address) => {
  expect(getProxyUrl({ proxy_url })).toBe(address);
});
