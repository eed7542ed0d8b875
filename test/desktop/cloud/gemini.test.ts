import dns from 'node:dns';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { type CloudOptions, createCloudClient, proxyError } from '../../../desktop/cloud/gemini.ts';
import { type Post, postOverHttps } from '../../../desktop/cloud/post.ts';
import { isAiOutage } from '../../../desktop/health/health-watch.ts';
import { setLang } from '../../../panel/i18n.ts';
import { createHost } from '../../../proxy/host.ts';
import { listen, said, standIn } from '../../proxy/local-service.ts';

let model: Awaited<ReturnType<typeof standIn>>;
let service: Awaited<ReturnType<typeof listen>>;
const folder = mkdtempSync(join(tmpdir(), 'cloud-'));
beforeAll(async () => {
  model = await standIn();
  service = await listen(createHost().listeners('request')[0] as any);
});
afterAll(() => {
  model.stop();
  service.stop();
  rmSync(folder, { recursive: true });
});
beforeEach(() => {
  model.heard.length = model.answers.length = 0;
  vi.stubEnv('GEMINI_API_URL', model.url);
  vi.stubEnv('GEMINI_API_KEY', 'the service has its own');
});
afterEach(() => {
  setLang('pt');
  rmSync(join(folder, 'gemini-key.txt'), { force: true });
});

const post: Post = async (address, body) => {
  const answer = await fetch(address, { method: 'POST', headers: { 'Content-Type': 'application/json' }, body: JSON.stringify(body) });
  return { status: answer.status, text: await answer.text() };
};
const sent: { address: string; body: any }[] = [];
const answering =
  (...answers: (string | number | Error)[]): Post =>
  async (address, body) => {
    sent.push({ address, body });
    const answer = answers.shift() ?? '{}';
    if (answer instanceof Error) throw answer;
    return typeof answer === 'number' ? { status: answer, text: '{"error":"upstream   429"}' } : { status: 200, text: answer };
  };
const log = vi.fn();
function client(more: Partial<CloudOptions> = {}) {
  sent.length = 0;
  log.mockClear();
  const given = { address: () => service.url, anonId: () => 'id', shareData: () => true, version: '1.2.3', installed: false, log, post };
  return createCloudClient({ folder, env: { GEMINI_API_URL: model.url }, ...given, ...more });
}

test('capture, split and plan go through the real service', async () => {
  model.answers.push(said({ tasks: [{ text: 'Responder a Ana', ownership: 'me' }], source: ' chat ' }));
  expect(await client().captureShot({ clip: 'x'.repeat(5000), judge: true })).toEqual({
    tasks: [{ text: 'Responder a Ana', ownership: 'me' }],
    source: 'chat',
    judge: null,
  });
  model.answers.push(said({ steps: [{ text: ' Abrir o arquivo ', timebox_min: 5 }] }));
  expect(await client().splitTask({ text: 'Relatório', project: 'Acme' })).toEqual([{ text: 'Abrir o arquivo', timebox_min: 5 }]);
  model.answers.push(said({ today: [{ text: 'a' }, { text: '' }, null], note: ' oi ' }));
  expect(await client().planDay({ dump: 'a' })).toEqual({ big_rock: null, today: [{ text: 'a' }], parked: [], pushback: [], note: 'oi' });
});

test('what is sent of a message names nobody', async () => {
  const context = ['1', '2', undefined, 'x'.repeat(500), '5'];
  const radar = { mode: 'commitment-radar', recipient: 'Lena Prado', context, signal: { reason: 'r' }, judge: true, clip: 'oi' };
  await client({ post: answering() }).captureShot(radar);
  expect(sent[0]!.body).toMatchObject({ recipient: '', context: ['2', '', 'x'.repeat(400), '5'], judge: true, signal: { reason: 'r' } });
  expect(sent[0]!.body).not.toHaveProperty('anonId');
  await client({ post: answering() }).captureShot({ ...radar, mode: 'capture', recipient: ' [PESSOA_1] ' });
  expect(sent[0]!.body).toMatchObject({ recipient: '[PESSOA_1]', context: [], judge: false, signal: {} });
});

test.each([
  ['captureShot', 502, 'proxy 502 (upstream 429)'],
  ['captureShot', '<html>', 'bad proxy response'],
  ['planDay', new Error('connect ECONNREFUSED'), 'connect ECONNREFUSED'],
  ['splitTask', 502, 'servidor 502 (upstream 429)'],
  ['splitTask', '<html>', 'invalid answer'],
] as const)('%s answered with %s says «%s»', async (name, answer, message) => {
  setLang('en');
  await expect(client({ post: answering(answer) })[name]({ text: 'a' })).rejects.toThrow(message);
});

test('a key on this computer serves as a second way, but never for splitting', async () => {
  writeFileSync(join(folder, 'gemini-key.txt'), ' own key \n');
  setLang('en');
  const answer = JSON.stringify(said('Sure: {"tasks":[{"text":"a"},{"text":" "}]}').body);
  const { captureShot } = client({ post: answering(429, answer) });
  expect(await captureShot({ clip: '$& __SIGNAL__' })).toEqual({ tasks: [{ text: 'a' }], source: '' });
  expect(sent[1]!.address).toBe(`${model.url}/v1beta/models/gemini-2.5-flash:generateContent?key=own%20key`);
  expect(sent[1]!.body.contents[0].parts[0].text).toMatch(/<<<\n\$& __SIGNAL__\n>>>\n\nAPP LANGUAGE: English\./);
  await expect(client({ post: answering(429, answer) }).splitTask({ text: 'a' })).rejects.toThrow('servidor 429');
  await expect(client({ address: () => '' }).splitTask({ text: 'a' })).rejects.toThrow('no connection to Pevanto');
  const rows = JSON.stringify(said('[{"action":" Ligar "},{"project":"x"}]').body);
  expect(await client({ post: answering(rows) }).parseDump('ligar')).toEqual([
    { project: '', action: 'Ligar', trigger: '', deadline_text: '' },
  ]);
});

test.each([
  [false, {}, false],
  [false, { PEVANTO_SEND_DEV_DATA: '1' }, true],
  [true, {}, true],
])('an improvement record is asked for only by who may share: installed %s, %o', async (installed, env, allowLog) => {
  const refused = '{"telemetry":{"requested":true,"stored":false}}';
  await client({ installed, env, post: answering(refused) }).planDay({});
  expect(sent[0]!.body.allowLog).toBe(allowLog);
  expect(log).toHaveBeenCalledWith('telemetry NAO gravada', { reason: 'sem motivo' });
});

test('a long or unreadable reason is cut or left out', () => {
  expect(proxyError(502, JSON.stringify({ error: 'palavras '.repeat(100) })).reason).toHaveLength(80);
  expect(proxyError(502, '<html>').message).toBe('proxy 502');
});

test('a service that none of its addresses leads to is told as an outage', async () => {
  const addresses = ['127.0.0.1', '127.0.0.2'].map((address) => ({ address, family: 4 }));
  const lookup = vi
    .spyOn(dns, 'lookup')
    .mockImplementation(((_: string, __: object, answer: (e: null, found: object[]) => void) => answer(null, addresses)) as any);
  const error = await postOverHttps('https://service.test/api/split', {}, 5000, 'late').catch((e) => e);
  lookup.mockRestore();
  expect(error.message).toContain('ECONNREFUSED');
  expect(isAiOutage(error)).toBe(true);
});
