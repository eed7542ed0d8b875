import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import site, { cleanSiteCounters, dayInBrazil } from '../../proxy/api/site.ts';
import { createHost } from '../../proxy/host.ts';
import { listen, standIn } from './local-service.ts';

let database: Awaited<ReturnType<typeof standIn>>;
let service: Awaited<ReturnType<typeof listen>>;
beforeAll(async () => {
  database = await standIn();
  // Only the request handler of the host is taken, so that listen chooses the port and supplies
  // stop.
  service = await listen(createHost().listeners('request')[0] as any);
});
afterAll(() => {
  database.stop();
  service.stop();
});
beforeEach(() => {
  // Emptied in place, because the handler pushes to this very array and would not see a new one.
  database.heard.length = 0;
  site._resetRateLimitForTests();
  vi.stubEnv('SUPABASE_URL', database.url);
  vi.stubEnv('SUPABASE_SERVICE_KEY', 'key');
});
async function send(body: string, type = 'text/plain', method = 'POST') {
  // fetch throws when a GET has a body, so only a POST carries one.
  const answer = await fetch(`${service.url}/api/site`, {
    method,
    headers: { 'Content-Type': type },
    body: method === 'POST' ? body : null,
  });
  return { status: answer.status, text: await answer.text() };
}

test('only known names with bounded numbers or yes/no stay', () => {
  const kept = { site_view_index: 1, site_seconds: 95, site_demo_step_max: 8, site_faq_open: 3, site_mobile: true, site_ref_search: true };
  // site_view_recursos is a known name, as the visit stored further down shows, so here its value
  // of 2 is what gets it dropped.
  const dropped = {
    site_view_admin: 1,
    site_view_en_x: 1,
    site_view_recursos: 2,
    email: 'ana@exemplo.example',
    site_dl_linux: 5000,
    site_scroll: 101,
    site_lang_en: 'yes',
  };
  // The last entry replaces the number with the text '3', yet kept holds 3: numeric text has to
  // come out as a number.
  expect(cleanSiteCounters({ ...dropped, ...kept, site_faq_open: '3' })).toEqual(kept);
  expect(cleanSiteCounters('text')).toEqual({});
});

test('an evening in Brazil belongs to that day', () => {
  // Brazil's evening is three hours behind UTC, so 01:30 on the 29th is 22:30 on the 28th.
  expect(dayInBrazil(new Date('2026-09-29T01:30Z'))).toBe('2026-09-28');
  expect(dayInBrazil(new Date('2026-09-28T15:00Z'))).toBe('2026-09-28');
});

test('a visit is stored without anything that names the visitor', async () => {
  const counters = { site_view_recursos: 1, site_seconds: 12 };
  const report = { anonId: '00000000-0000-4000-8000-000000000000', version: '1.2.3', counters };
  expect(await send(JSON.stringify(report))).toEqual({ status: 200, text: '{"ok":true,"stored":true}' });
  expect(await send(JSON.stringify(report), 'application/json')).toMatchObject({ text: '{"ok":true,"stored":true}' });
  expect(database.heard.map(({ path }) => path)).toEqual(['/rest/v1/signals', '/rest/v1/signals']);
  const row = { anon_id: null, app_version: null, platform: 'site', day: dayInBrazil(), counters };
  expect(database.heard[0]!.body).toEqual(row);
});

// The third body has a counter that would be stored on its own; its length is what makes the whole
// report count as empty.
test.each([['{"counters":{"secret":1}}'], ['not json'], [`{"counters":{"site_seconds":1},"x":"${'x'.repeat(4000)}"}`], ['']])(
  'nothing is stored of %s',
  async (body) => {
    expect(await send(body)).toEqual({ status: 200, text: '{"ok":true,"stored":false,"reason":"empty"}' });
    expect(database.heard).toEqual([]);
  },
);

test('no database, wrong method, too many', async () => {
  vi.stubEnv('SUPABASE_URL', '');
  expect(await send('{"counters":{"site_seconds":1}}')).toMatchObject({ text: '{"ok":true,"stored":false,"reason":"not-configured"}' });
  expect(await send('', '', 'GET')).toEqual({ status: 405, text: '{"error":"POST only"}' });
  // With the first POST of this test these make 60, and the one after them must be refused.
  for (let i = 0; i < 59; i++) await send('');
  expect(await send('')).toEqual({ status: 429, text: '{"error":"too many requests"}' });
});

test.each([
  ['/terms', 200],
  ['/terms.html', 200],
  ['/', 404],
  ['/..%2fog.png', 404],
  ['/%2e%2e/og.png', 404],
  ['/%00', 404],
  ['/%c0%af', 404],
  ['//', 404],
  ['/terms.html/', 404],
  [`/${'x'.repeat(5000)}`, 404],
  ['/terms', 405, 'POST'],
])('the local host hands out %.20s of its folder: %i', async (path, status, method = 'GET') => {
  const host = await listen(createHost({ siteFolder: 'site/legal' }).listeners('request')[0] as any);
  // fetch resolves /%2e%2e/ itself and asks for /og.png, whereas /..%2f reaches the host still
  // encoded.
  expect((await fetch(host.url + path, { method })).status).toBe(status);
  host.stop();
});
