import { afterAll, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import capture from '../../proxy/api/capture.ts';
import plan from '../../proxy/api/plan.ts';
import signals from '../../proxy/api/signals.ts';
import { createHost } from '../../proxy/host.ts';
import { CAPTURE_PROMPT, PLAN_PROMPT, RADAR_PROMPT, SPLIT_PROMPT } from '../../proxy/lib/prompts.ts';
import { listen, said, standIn } from './local-service.ts';

let model: Awaited<ReturnType<typeof standIn>>;
let service: Awaited<ReturnType<typeof listen>>;
beforeAll(async () => {
  model = await standIn();
  service = await listen(createHost({ trustForwarded: true }).listeners('request')[0] as any);
});
afterAll(() => {
  model.stop();
  service.stop();
});

let caller = 0;
beforeEach(() => {
  caller++; // a budget of its own for each test
  model.heard.length = model.answers.length = 0;
  vi.stubEnv('GEMINI_API_URL', model.url);
  // The blank and the slash show whether the key is encoded when it goes into the URL.
  vi.stubEnv('GEMINI_API_KEY', 'a key/');
  vi.stubEnv('GEMINI_MODEL', '');
  vi.stubEnv('SUPABASE_URL', '');
  // Keeps expected failures out of the output and lets a test read what was logged.
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
async function post(path: string, body: unknown, method = 'POST') {
  const headers = { 'Content-Type': 'application/json', 'x-real-ip': `caller ${caller}` };
  // A string is sent as it stands, which makes broken JSON possible; anything else is serialised.
  // `fetch` refuses a body on GET, so only POST has one.
  const text = method === 'POST' ? (typeof body === 'string' ? body : JSON.stringify(body)) : undefined;
  const answer = await fetch(`${service.url}/api/${path}`, { method, headers, body: text });
  const said = await answer.text();
  return { status: answer.status, headers: answer.headers, body: said ? JSON.parse(said) : null };
}
const prompt = (call = 0) => model.heard[call]!.body.contents[0].parts[0].text as string;
/**
 * The first four are special patterns in a replacement string of `replace`, the rest are slot
 * names. User text that went in by plain replacement would come out changed or be filled a second
 * time.
 */
const DOLLARS = "$$ $& $` $' __CLIP__ __TASK__ __INPUT__";

test('preflight, wrong method, bad JSON, no key, no such path', async () => {
  expect(await post('plan', null, 'OPTIONS')).toMatchObject({ status: 204, body: null });
  expect(await post('plan', null, 'GET')).toMatchObject({ status: 405, body: { error: 'POST only' } });
  expect(await post('plan', '{"a":')).toMatchObject({ status: 400, body: { error: 'invalid json' } });
  // An inherited property name must not be found in a table of endpoints.
  expect(await post('constructor', {})).toMatchObject({ status: 404 });
  vi.stubEnv('GEMINI_API_KEY', '');
  const answer = await post('capture', {});
  expect(answer).toMatchObject({ status: 500, body: { error: 'server key not configured' } });
  expect(answer.headers.get('access-control-allow-origin')).toBe('*');
});

// A clip whose `toString` is a number makes `String()` throw, so it has to be turned down by type.
// The nested brackets are valid JSON, small in content but about 18,000 characters long.
test.each([
  ['plan', {}, 400, 'missing input'],
  ['plan', { input: 'text' }, 400, 'missing input'],
  ['plan', { input: { dump: 'x'.repeat(20_000) } }, 413, 'input too large'],
  ['plan', `{"input":${'['.repeat(9000)}${']'.repeat(9000)}}`, 413, 'input too large'],
  ['capture', { imageB64: 5 }, 400, 'nothing to capture'],
  ['capture', { clip: { toString: 1 } }, 400, 'nothing to capture'],
  ['capture', { imageB64: 'x'.repeat(8_000_001) }, 413, 'image too large'],
  ['split', { text: '  ' }, 400, 'missing task'],
])('%s refuses %.60s', async (path, body, status, error) => {
  expect(await post(path, body)).toMatchObject({ status, body: { error } });
  // Refused input costs no call to the model.
  expect(model.heard).toEqual([]);
});

// The upstream's own words are not passed on, just its status. Braces that don't parse are a
// failure, while an answer without braces counts as no steps; text around a JSON object is
// ignored.
test.each([
  [{ status: 429, body: { error: 'a secret' } }, 502, { error: 'upstream 429' }],
  [{ body: '<html>' }, 502, { error: 'model call failed' }],
  [said('{not json}'), 502, { error: 'model call failed' }],
  [said('no braces at all'), 200, { steps: [] }],
  [{ body: {} }, 200, { steps: [] }],
  [said('Here: {"steps":[{"text":"Abrir"}]} done'), 200, { steps: [{ text: 'Abrir', timebox_min: 0 }] }],
])('the model answers %o', async (answer, status, body) => {
  model.answers.push(answer);
  expect(await post('split', { text: 'Tarefa' })).toMatchObject({ status, body });
});

test('the 21st plan in ten minutes is refused', async () => {
  // Refused requests use up the budget too: these twenty all end in 400.
  for (let i = 0; i < 20; i++) expect((await post('plan', {})).status).toBe(400);
  // The body is broken on purpose: 429 and not 400 shows that the limit is applied before parsing.
  // 600 seconds are the ten minutes.
  const answer = await post('plan', 'a body that nobody reads any more: {');
  expect([answer.status, answer.body, answer.headers.get('retry-after')]).toEqual([429, { error: 'too many requests' }, '600']);
});

test('split: the words arrive character for character, the steps within their bounds', async () => {
  const steps = [
    'text',
    { text: ' ' },
    { text: ` ${'a'.repeat(200)}`, timebox_min: 90 },
    { text: 'b', timebox_min: -5 },
    { text: 'c', timebox_min: 'x' },
    { text: 'd', timebox_min: 12.5 },
    { text: 'e' },
  ];
  model.answers.push(said({ steps }));
  const answer = await post('split', { text: ` ${DOLLARS} `, project: DOLLARS, timebox: '45' });
  // The expected text is built with a function as well, since a string here would have its `$`
  // patterns expanded.
  expect(prompt()).toBe(SPLIT_PROMPT.replace('__TASK__', () => `${DOLLARS} (projeto: ${DOLLARS}) (estimativa atual: 45 min)`));
  // The bare string and the blank text drop out, 200 letters are cut to 140, and minutes are held
  // between 0 and 60, with 0 for what is no number. `e`, the fifth usable step, is left off.
  expect(answer.body.steps).toEqual([
    { text: 'a'.repeat(140), timebox_min: 60 },
    { text: 'b', timebox_min: 0 },
    { text: 'c', timebox_min: 0 },
    { text: 'd', timebox_min: 12.5 },
  ]);
  expect(model.heard[0]!.path).toBe('/v1beta/models/gemini-2.5-flash:generateContent?key=a%20key%2F');
});

test('capture: snippet and image go to the model, English adds its line', async () => {
  // Two answers for two requests; in the second, `tasks` is not a list and must do no harm.
  model.answers.push(said({ tasks: [{ text: 'Responder' }, { text: ' ' }, 'x'], source: ' e-mail ' }), said({ tasks: 'none' }));
  expect((await post('capture', { clip: DOLLARS, imageB64: 'QUJD', judge: true, context: ['a row'], lang: 'en' })).body).toEqual({
    tasks: [{ text: 'Responder' }],
    source: 'e-mail',
  });
  const filled = CAPTURE_PROMPT.replace('__CLIP__', () => DOLLARS);
  expect(prompt().startsWith(`${filled}\n\nAPP LANGUAGE: English.`)).toBe(true);
  expect(model.heard[0]!.body.contents[0].parts[1]).toEqual({ inlineData: { mimeType: 'image/png', data: 'QUJD' } });
  await post('capture', { clip: DOLLARS, lang: '<script>' });
  // An unknown language adds nothing to the prompt. This being the second call also shows that
  // `judge` caused none of its own outside the radar.
  expect(prompt(1)).toBe(filled);
});

describe('radar', () => {
  const radar = (more: object) => post('capture', { mode: 'commitment-radar', clip: 'te mando amanhã', ...more });

  test('nothing that names a person reaches the model', async () => {
    model.answers.push(said({ tasks: [] }));
    // Five rows go in and the oldest is dropped. A speaker's name before the colon, or before a
    // time, is cut off, while a placeholder such as `[PESSOA_1]` may stay; addresses, links and
    // numbers become marks.
    await radar({
      imageB64: 'SECRET',
      recipient: 'Lena Prado',
      context: [
        'oldest row',
        'Lena Prado: escreve pra lena@site.test',
        '[PESSOA_1]: veja www.site.test/x ou https://site.test',
        'Otto Reis, 10:42, liga +55 (11) 98765-4321',
        'newest row',
      ],
      signal: { eventType: 'PROMISE', reason: `__CLIP__${'x'.repeat(3000)}`, confidence: 1, extra: 'SECRET' },
    });
    // One part means text alone: the image is not passed on in this mode.
    expect(model.heard[0]!.body.contents[0].parts).toHaveLength(1);
    for (const word of ['SECRET', 'Lena', 'Otto', 'site.test', '98765', 'oldest row']) expect(prompt()).not.toContain(word);
    expect(prompt()).toContain('<<<\nescreve pra [EMAIL]\n[PESSOA_1]: veja [LINK] ou [LINK]\nliga [TELEFONE]\nnewest row\n>>>');
    // Three known fields remain, and the reason is cut to 40 characters: 8 of `__CLIP__` and 32 of
    // `x`. The slot name inside it stays as text and is not filled with the message.
    expect(prompt()).toContain(`\n{"eventType":"PROMISE","reason":"__CLIP__${'x'.repeat(32)}","confidence":1}\n`);
    expect(prompt()).toContain('MESSAGE:\n<<<\nte mando amanhã\n>>>');
  });

  test('the judge grades within bounds, and never fails the reading', async () => {
    const tasks = [{ text: 'Mandar para [PESSOA_1]' }];
    // The queue alternates reading and judging, twice; the second judge fails with 429.
    model.answers.push(said({ tasks }), said({ promise: true, right: 'yes', score: 14 }), said({ tasks }), { status: 429, body: {} });
    // Only a real `true` counts, so `yes` becomes false, and the score of 14 is held at 10.
    // `concrete` and `hasDue` are there although the judge's answer names neither.
    expect((await radar({ judge: true, recipient: ' [PESSOA_1] ' })).body).toEqual({
      tasks,
      source: '',
      judge: { promise: true, right: false, concrete: true, hasDue: false, score: 10 },
    });
    expect(prompt(1)).toMatch(/^You grade[\s\S]*te mando amanhã\n\nEXTRACTED:\n- Mandar para \[PESSOA_1\]$/);
    // When the judge fails, its grade is missing and the tasks still arrive.
    expect((await radar({ judge: true })).body).toEqual({ tasks, source: '' });
    await radar({ judge: 'true' });
    // Two calls for each judged reading and one for the last: the text `'true'` does not ask for a
    // judge.
    expect(model.heard).toHaveLength(5);
  });

  test('each slot stands once in the prompt', () => {
    expect(capture._radarPrompt).toBe(RADAR_PROMPT);
    // A slot named twice, or one missing, would leave raw markers in the prompt or drop an input
    // without notice.
    expect(RADAR_PROMPT.match(/__[A-Z]+__/g)).toEqual(['__SIGNAL__', '__RECIPIENT__', '__CONTEXT__', '__CLIP__']);
  });
});

describe('plan', () => {
  const input = {
    today: '2026-12-22',
    dump: DOLLARS.repeat(250),
    meetings_today: [{ time: '10:00', title: 'SECRET' }],
    backlog: [{ id: 1, text: 'SECRET' }],
  };

  test('the input reaches the model as typed; no record unless asked for', async () => {
    model.answers.push(said({ today: [], note: 'ok' }));
    // Consent has to be the boolean `true`; the text `'true'` stores nothing.
    expect((await post('plan', { input, allowLog: 'true' })).body).toEqual({
      plan: { today: [], note: 'ok' },
      telemetry: { requested: false, stored: false },
    });
    expect(prompt()).toBe(PLAN_PROMPT.replace('__INPUT__', () => JSON.stringify(input)));
  });

  test('an improvement record keeps no title and no open task', async () => {
    // The slash at the end must not end up doubled in the path.
    vi.stubEnv('SUPABASE_URL', `${model.url}/`);
    vi.stubEnv('SUPABASE_SERVICE_KEY', 'old-form');
    // In order: the plan from the model, a first insert refused with PostgREST's code for an
    // unknown column, and a second one accepted.
    model.answers.push(said({ note: 'ok' }), { status: 400, body: { code: 'PGRST204' } }, { status: 201, body: {} });
    expect((await post('plan', { input, allowLog: true, version: '1.2.3' })).body.telemetry).toEqual({
      requested: true,
      stored: true,
      compatibilityFallback: true,
    });
    const [, first, second] = model.heard;
    expect(first).toMatchObject({ path: '/rest/v1/telemetry', headers: { apikey: 'old-form', authorization: 'Bearer old-form' } });
    expect(first!.body).toMatchObject({ app_version: '1.2.3', input: { meetings_today: [{ time: '10:00' }], backlog_count: 1 } });
    // The second try leaves out `app_version`, but sends the same reduced input, with the backlog
    // as a mere count.
    expect(second!.body).toEqual({ anon_id: null, input: first!.body.input, plan: { note: 'ok' } });
    expect(JSON.stringify(first)).not.toContain('SECRET');
  });

  test.each([
    [{ status: 401, body: { code: '42501', message: 'a row with SECRET words' } }, 'http-401', ['telemetry insert failed', 401, '42501']],
    [null, 'network-econnrefused', ['telemetry connection failed', 'network-econnrefused']],
  ])('a database that answers %o is told, its words are not logged', async (answer, reason, logged) => {
    if (answer) model.answers.push(answer);
    // A service that was started and stopped leaves an address where nobody listens, which gives a
    // refused connection.
    const gone = await listen(() => {});
    gone.stop();
    const url = answer ? model.url : gone.url;
    const stored = await plan._storeTelemetry({ input, plan: {}, url, serviceKey: 'sb_secret_x' });
    expect(stored).toEqual({ stored: false, compatibilityFallback: false, reason });
    expect(vi.mocked(console.error).mock.calls).toEqual([logged]);
  });
});

describe('signals', () => {
  test('only known names with numbers in range or yes/no are kept', () => {
    const raw = {
      tasks_today: 27,
      tasks_done: 1e9,
      tasks_pending: 3.7,
      max_roll_days: ' 12 ',
      tasks_parked: -5,
      data_problems: 0,
      see_all_used: 'a dump',
      radar_on: true,
      share_on: 'true',
      note: 'a name',
    };
    // 1e9 and -5 are out of range, 3.7 is rounded to 4, and `' 12 '` is read as a number. Zero is
    // a value and stays; the text `'true'` is no yes, and `note` is no known name.
    expect(signals._cleanCounters(raw)).toEqual({ tasks_today: 27, tasks_pending: 4, max_roll_days: 12, data_problems: 0, radar_on: true });
  });

  test('a closed day becomes one row; without a database nothing is sent', async () => {
    // Identifier, version and platform each have a form that isn't accepted; they become null, and
    // the day is still stored.
    const report = { anonId: 'someone@site.test', version: '1.2.3.4', platform: 'site', day: '2026-12-21', counters: { inbox_open: 2 } };
    expect((await post('signals', report)).body).toEqual({ ok: true, stored: false, reason: 'not-configured' });
    vi.stubEnv('SUPABASE_URL', model.url);
    vi.stubEnv('SUPABASE_SERVICE_KEY', 'sb_secret_x');
    expect((await post('signals', report)).body).toEqual({ ok: true, stored: true });
    // A single call after two reports: the first, without a database, sent nothing.
    expect(model.heard).toHaveLength(1);
    // A key of the `sb_secret_` form doesn't go out as a bearer token, unlike the older form in
    // the plan test.
    expect(model.heard[0]!.headers.authorization).toBeUndefined();
    const row = { anon_id: null, app_version: null, platform: null, day: '2026-12-21', counters: { inbox_open: 2 } };
    expect(model.heard[0]).toMatchObject({ path: '/rest/v1/signals', body: row });
  });
});
