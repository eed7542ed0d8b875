/*
 * Runs the download endpoint in a real local server and checks where it leads, whom it limits and
 * what it reveals. Requests go out through the real `fetch`, while the endpoint, in the same
 * process, meets a stub that plays the update feed and the Turnstile check. `asked` records each
 * outside call, so a test can also prove that none was made. Feed, rate limits and timeout are
 * kept between requests and are reset before each test.
 */
import { readFileSync } from 'node:fs';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import download from '../../proxy/api/download.ts';
import { createHost } from '../../proxy/host.ts';
import { ADDRESSES } from '../../proxy/lib/addresses.ts';
import { listen } from './local-service.ts';

const HOST = new URL(ADDRESSES.site).hostname;
const FILES = `${ADDRESSES.files}/`;
/**
 * Taken before the stub replaces the global; otherwise the tests' own requests would end in the
 * stub.
 */
const realFetch = fetch;
let service: Awaited<ReturnType<typeof listen>>;
beforeAll(async () => {
  // With forwarded headers trusted, `x-real-ip` decides who is calling, and one test can play
  // several callers.
  service = await listen(createHost({ trustForwarded: true }).listeners('request')[0] as any);
});
afterAll(() => service.stop());

/** What the service asked outside, and what it is told there. */
const asked: { url: string; body?: string; timed: boolean }[] = [];
let feed: () => Response | Promise<Response>;
let verdict: () => Response | Promise<Response>;
beforeEach(() => {
  asked.length = 0;
  feed = () => new Response('version: 9.9.9\nfiles:\n  - url: pevanto-setup-9.9.9.exe\npath: pevanto-setup-9.9.9.exe\n');
  // The host comes back in capitals because the comparison must not depend on case.
  verdict = () => Response.json({ success: true, hostname: HOST.toUpperCase() });
  download._resetFeedForTests();
  download._resetRateLimitForTests();
  download._setVerifyTimeoutForTests(5000);
  vi.stubEnv('TURNSTILE_SITE_KEY', '');
  vi.stubEnv('TURNSTILE_SECRET_KEY', '');
  vi.stubGlobal('fetch', async (url: string, init?: RequestInit) => {
    asked.push({ url, body: init?.body?.toString(), timed: Boolean(init?.signal) });
    const answer = Promise.resolve(url.includes('siteverify') ? verdict() : feed());
    // Stands in for the abort of a real `fetch`: without it, a check that never answers would hang
    // and its timeout could not be seen.
    const late = new Promise<never>((_, fail) => init?.signal?.addEventListener('abort', () => fail(init.signal!.reason)));
    return Promise.race([answer, late]);
  });
});
const turnstileOn = () => {
  // The blanks are deliberate: the key has to come out trimmed as `public`.
  vi.stubEnv('TURNSTILE_SITE_KEY', ' public ');
  vi.stubEnv('TURNSTILE_SECRET_KEY', 'secret');
};
async function get(query: string, { caller = 'one', method = 'GET', origin = '' } = {}) {
  const headers = { 'x-real-ip': caller, ...(origin && { origin }) };
  // Redirects are not followed, so that the 302 and its `location` can be read and nothing is
  // downloaded.
  const answer = await realFetch(`${service.url}/api/download?${query}`, { method, headers, redirect: 'manual' });
  const { status, headers: said } = answer;
  return { status, text: await answer.text(), to: said.get('location'), said: (name: string) => said.get(name) };
}
/**
 * The requests go one after the other, so the place of the 429 in the string shows which one was
 * refused.
 */
const statuses = async (times: number, query: string, caller?: string) => {
  const all = [];
  for (let i = 0; i < times; i++) all.push((await get(query, { caller })).status);
  return all.join(' ');
};

test('the installers are packed under the names that are led to', async () => {
  const settings = readFileSync('electron/electron-builder.yml', 'utf8');
  // Reads the name pattern from the packer's own settings, so renaming an installer there without
  // changing the endpoint fails here.
  const packed = (target: string, ext: string) =>
    new RegExp(`^${target}:\\n +artifactName: (.+)`, 'm')
      .exec(settings)![1]!
      .replace(/\$\{version}/, '1.2.3')
      .replace(/\$\{ext}/, ext);
  feed = () => new Response(`path: ${packed('nsis', 'exe')}`);
  expect((await get('os=win')).to).toBe(FILES + packed('nsis', 'exe'));
  expect((await get('os=linux')).to).toBe(FILES + packed('appImage', 'AppImage'));
});

test('the installers, and what is none', async () => {
  const win = await get('os=win');
  expect([win.status, win.to, win.said('cache-control'), win.said('x-robots-tag')]).toEqual([
    302,
    `${FILES}pevanto-setup-9.9.9.exe`,
    'no-store',
    'noindex, nofollow',
  ]);
  expect((await get('os=linux')).to).toBe(`${FILES}pevanto.AppImage`);
  // Names such as `__proto__` and `toString` exist on plain objects and must not pass as a system;
  // case and lists don't pass either.
  for (const query of ['', 'os=mac', 'os=WIN', 'os=__proto__', 'os=toString', 'os=win,linux'])
    expect(await get(query)).toMatchObject({ status: 400, to: null, text: '{"error":"os must be win or linux"}' });
  expect((await get('os=win', { method: 'POST' })).status).toBe(405);
  const headers = new Map();
  // A bare response with just the methods needed, and a request without a parsed `query`: the
  // endpoint has to read the URL itself.
  const res: any = { setHeader: (name: string, value: string) => headers.set(name, value), status: () => res, end() {} };
  await download({ method: 'GET', url: '/api/download?os=linux', headers: {} }, res); // a host that reads no query
  expect(headers.get('Location')).toBe(`${FILES}pevanto.AppImage`);
});

// A name is taken from `path` or, failing that, from the list, even with a Windows line end.
// Anything that is not a plain file name, or no good answer, falls back to the installer without a
// version.
test.each([
  ['another host', () => new Response('path: https://elsewhere.example/pevanto-setup.exe'), 'pevanto-setup.exe'],
  ['another folder', () => new Response('path: ../pevanto-setup.exe'), 'pevanto-setup.exe'],
  ['only the list', () => new Response('files:\n  - url: pevanto-setup-1.2.3.exe\r\n'), 'pevanto-setup-1.2.3.exe'],
  ['an error', () => new Response('path: pevanto-setup-1.2.3.exe', { status: 500 }), 'pevanto-setup.exe'],
  ['no connection', () => Promise.reject(new Error('down')), 'pevanto-setup.exe'],
])('an update feed with %s', async (_, answer, file) => {
  feed = answer;
  expect((await get('os=win')).to).toBe(FILES + file);
});

test('the feed is read once in five minutes, and its last good name outlives a failure', async () => {
  await get('os=win');
  feed = () => new Response('', { status: 503 });
  expect((await get('os=win')).to).toContain('9.9.9');
  expect(asked).toHaveLength(1);
  // One millisecond past five minutes. The argument is worked out before the fixed value applies,
  // so it still starts from the real time.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 300_001);
  expect((await get('os=win')).to).toContain('9.9.9');
  expect(asked).toHaveLength(2);
});

test('the configuration tells the public key only when the check is on, and only to the site', async () => {
  const { site } = ADDRESSES;
  expect((await get('config=1')).text).toBe('{"siteKey":""}');
  // One key alone does not switch the check on; the secret has to be there as well.
  vi.stubEnv('TURNSTILE_SITE_KEY', 'public');
  expect((await get('config=1')).text).toBe('{"siteKey":""}');
  turnstileOn();
  const answer = await get('config=1', { origin: site });
  expect([answer.text, answer.said('access-control-allow-origin'), answer.said('vary')]).toEqual(['{"siteKey":"public"}', site, 'Origin']);
  expect(answer.said('cache-control')).toBe('public, max-age=300');
  // An origin has to match whole: a host that merely begins with an allowed one gets no header.
  for (const [origin, let_in] of [
    ['http://localhost:8787', true],
    [`${site}.elsewhere.example`, false],
    ['http://localhost:8787.elsewhere.example', false],
  ] as const)
    expect((await get('', { method: 'OPTIONS', origin })).said('access-control-allow-origin')).toBe(let_in ? origin : null);
  expect(asked).toEqual([]);
});

test('without the check everybody has ten an hour, whoever followed the trap three a day', async () => {
  expect(await statuses(11, 'os=linux')).toBe('302 302 302 302 302 302 302 302 302 302 429');
  const trapped = await get('os=win&hp=1&f=pevanto-setup.exe', { caller: 'robot' });
  expect(trapped).toMatchObject({ status: 404, to: null, text: '' });
  expect(trapped.said('x-robots-tag')).toBe('noindex, nofollow');
  // The trap lowers the limit of this caller alone; `another` is still served four times.
  expect(await statuses(4, 'os=linux', 'robot')).toBe('302 302 302 429');
  expect(await statuses(4, 'os=linux', 'another')).toBe('302 302 302 302');
  expect(asked).toEqual([]);
});

test('a browser that passed the check has ten an hour, trapped or not', async () => {
  turnstileOn();
  // This caller steps into the trap first, and the passed check still gives it the full ten.
  await get('hp=1');
  expect(await statuses(11, 'os=linux&t=a%20token')).toBe('302 302 302 302 302 302 302 302 302 302 429');
  // The token arrives decoded from the query and is encoded again as a form, hence `a+token`;
  // `timed` shows that the call carries an abort signal.
  expect(asked[0]).toMatchObject({ body: 'secret=secret&response=a+token&remoteip=one', timed: true });
});

test.each([
  ['no token', '', null],
  ['a token too long', `t=${'x'.repeat(3000)}`, null],
  ['a refusal', 't=x', () => Response.json({ success: false, hostname: 'pevanto.invalid' })],
  ['a token of another site', 't=x', () => Response.json({ success: true, hostname: 'elsewhere.example' })],
  ['a test token in production', 't=x', () => Response.json({ success: true, hostname: 'example.com' })],
  ['a broken check', 't=x', () => Response.json({ success: true, hostname: 'pevanto.invalid' }, { status: 500 })],
  ['a check that never answers', 't=x', () => new Promise<Response>(() => {})],
])('%s gives three downloads, then a page without any file', async (_, query, answer) => {
  // The spies watch the whole run: neither a token nor a failed check may leave a line in the log.
  const log = (['log', 'error', 'warn'] as const).map((name) => vi.spyOn(console, name));
  turnstileOn();
  vi.stubEnv('NODE_ENV', 'production');
  download._setVerifyTimeoutForTests(30);
  // Where `answer` is null the stub would still say yes, so the low limit proves that the token
  // was turned down beforehand.
  if (answer) verdict = answer;
  expect(await statuses(3, `os=linux&${query}`)).toBe('302 302 302');
  const last = await get(`os=linux&${query}`);
  // 86400 seconds are one day, the span of the limit of three.
  expect([last.status, last.said('retry-after'), last.said('cache-control')]).toEqual([429, '86400', 'no-store']);
  expect(last.said('content-type')).toBe('text/html; charset=utf-8');
  expect(last.text).toContain('Muitos downloads deste endereço. Tente mais tarde.');
  expect(last.text).toContain('Too many downloads from this address. Try again later.');
  expect(last.text).not.toMatch(/AppImage|setup|\/download/);
  // Each of the four requests asks the check again, the refused one included; a missing or
  // overlong token is never sent.
  expect(asked).toHaveLength(answer ? 4 : 0);
  for (const line of log) expect(line).not.toHaveBeenCalled();
});

test('outside production the published test keys count', async () => {
  turnstileOn();
  // The same answer that counts as a refusal in production is accepted here, so the fourth
  // download still works.
  verdict = () => Response.json({ success: true, hostname: 'example.com' });
  expect(await statuses(4, 'os=linux&t=x')).toBe('302 302 302 302');
});
