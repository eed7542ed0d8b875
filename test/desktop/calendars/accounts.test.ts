import { createCipheriv, createDecipheriv, createHash, randomBytes } from 'node:crypto';
import { existsSync, mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { createOAuth, PROVIDERS } from '../../../desktop/calendars/oauth.ts';
import { createSources } from '../../../desktop/calendars/sources.ts';
import { listen } from '../../proxy/local-service.ts';

/** A sign-in service that keeps to the protocol: the code is worth something only with the verifier behind its challenge. */
let service: Awaited<ReturnType<typeof listen>>;
const asked: Record<string, string>[] = [];
let challenge = '';
let reply: { status?: number; body: object | string };
let email = '';
beforeAll(async () => {
  service = await listen(async (req, res) => {
    let text = '';
    for await (const piece of req) text += piece;
    const send = (status: number, body: object | string) =>
      res.writeHead(status).end(typeof body === 'string' ? body : JSON.stringify(body));
    if (req.url !== '/token') return void send(email ? 200 : 403, { email, mail: email });
    const fields = Object.fromEntries(new URLSearchParams(text));
    asked.push(fields);
    const proven = !fields.code_verifier || createHash('sha256').update(fields.code_verifier).digest('base64url') === challenge;
    send(proven ? (reply.status ?? 200) : 400, proven ? reply.body : { error: 'invalid_grant' });
  });
});
afterAll(() => service.stop());

let folder = '';
let now = 1_780_000_000_000;
let protectedHere = true;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'accounts-'));
  asked.length = 0;
  protectedHere = true;
  page = '';
  email = 'Ana@site.test';
  reply = { body: { access_token: 'access', refresh_token: 'refresh', expires_in: 3600 } };
  return () => rmSync(folder, { recursive: true });
});

/** The person's browser: what it does with the consent screen's address. */
type Browser = (redirect: string, state: string) => Promise<unknown>;
const consents: Browser = (redirect, state) => fetch(`${redirect}?code=c&state=${state}`);
let page = '';

const key = randomBytes(32);
const secrets = {
  available: async () => protectedHere,
  async encrypt(text: string) {
    const cipher = createCipheriv('aes-256-ctr', key, key.subarray(0, 16));
    return Buffer.concat([cipher.update(text), cipher.final()]).toString('base64');
  },
  decrypt: async (data: string) => createDecipheriv('aes-256-ctr', key, key.subarray(0, 16)).update(Buffer.from(data, 'base64')).toString(),
};
function signIn(browser: Browser = consents, limitMs?: number) {
  const here = (p: (typeof PROVIDERS)['google']) => ({ ...p, tokenUrl: `${service.url}/token` });
  return createOAuth({
    providers: { google: here(PROVIDERS.google), microsoft: here(PROVIDERS.microsoft) },
    limitMs,
    async openExternal(address) {
      const query = new URL(address).searchParams;
      challenge = query.get('code_challenge')!;
      browser(query.get('redirect_uri')!, query.get('state')!).then(
        async (answer) => {
          page = answer instanceof Response ? await answer.text() : '';
        },
        () => {},
      );
    },
  });
}
function sources(browser?: Browser) {
  const env = { PEVANTO_GOOGLE_CLIENT_ID: ' id ', PEVANTO_MICROSOFT_CLIENT_ID: 'm' };
  const addresses = { PEVANTO_GOOGLE_USERINFO: service.url, PEVANTO_MICROSOFT_API: service.url };
  return createSources({ folder, buildFolder: folder, oauth: signIn(browser), secrets, clock: () => now, env: { ...env, ...addresses } });
}
const stored = () => JSON.parse(readFileSync(join(folder, 'accounts.json'), 'utf8'));

test('an account is connected through a real redirect; its tokens never lie in the clear', async () => {
  const { connect, listAccounts, accessToken } = sources(async (redirect, state) => {
    expect((await fetch(`${redirect}/favicon.ico`)).status).toBe(404);
    return consents(redirect, state);
  });
  const account = await connect('google');
  expect(account).toMatchObject({ provider: 'google', email: 'Ana@site.test', label: 'Ana@site.test', tint: '#4fb0a6', enabled: true });
  await expect.poll(() => page).toContain('Conectado ✓');
  expect(asked[0]).not.toHaveProperty('client_secret');
  expect(listAccounts()).toEqual([account]);
  const text = readFileSync(join(folder, 'accounts.json'), 'utf8');
  for (const secret of ['access', 'refresh']) expect(text + Buffer.from(stored()[0].token.slice(4), 'base64')).not.toContain(`"${secret}"`);
  expect(statSync(join(folder, 'accounts.json')).mode & 0o777).toBe(0o600);
  expect(await accessToken(account.id)).toBe('access');
});

test('the same person again is one account, another one gets the next colour', async () => {
  const { connect, listAccounts } = sources();
  const first = await connect('google');
  email = 'ana@SITE.test';
  now += 1000;
  expect(await connect('google')).toMatchObject({ id: first.id, tint: first.tint });
  email = 'rui@site.test';
  expect((await connect('google')).tint).toBe('#e8b24e');
  expect(listAccounts()).toHaveLength(2);
});

test('a Microsoft account that hides its address is known by its sign-in', async () => {
  email = '';
  const claims = Buffer.from('{"preferred_username":"ana@work.test"}').toString('base64url');
  reply = { body: { access_token: 'a', id_token: `x.${claims}.x` } };
  const { connect, listAccounts } = sources();
  await connect('microsoft');
  await connect('microsoft');
  expect(listAccounts().map((a) => a.email)).toEqual(['ana@work.test']);
});

test.each([
  ['cancelled', (r: string) => fetch(`${r}?error=access_denied`), 'access_denied', 'A autorização foi cancelada'],
  ['wrong state', (r: string) => fetch(`${r}?code=c&state=wrong`), 'state mismatch', 'A resposta de segurança'],
])('%s: nothing is stored', async (_, browser, error, words) => {
  await expect(sources(browser).connect('google')).rejects.toThrow(error);
  await expect.poll(() => page).toContain(words);
  expect(existsSync(join(folder, 'accounts.json'))).toBe(false);
});

test('a refused exchange gives the code, silence ends after its limit', async () => {
  const keep = async () => 'kept';
  reply = { status: 400, body: { error: 'invalid_client' } };
  await expect(signIn().authorize('google', 'id', 'secret', keep)).rejects.toThrow('invalid_client');
  expect(asked[0]!.client_secret).toBe('secret');
  await expect(signIn(async () => {}, 50).authorize('google', 'id', '', keep)).rejects.toThrow('tempo de autorização esgotado');
  await expect(signIn().authorize('google', '', '', keep)).rejects.toThrow('google client id not configured');
});

test.each([
  ['an answer without a token', {}, 'sem access_token na resposta'],
  ['a full disk', { access_token: 'a' }, 'não consegui salvar a conta conectada'],
])('the browser says “connected” only once the account is kept: %s', async (_, body, why) => {
  reply = { body };
  mkdirSync(join(folder, 'accounts.json.tmp')); // nothing can be saved
  await expect(sources().connect('google')).rejects.toThrow(why);
  await expect.poll(() => page).toContain('Não foi possível concluir a conexão');
});

test('without the system’s protection nobody is asked to consent', async () => {
  protectedHere = false;
  const browser = vi.fn(consents);
  await expect(sources(browser).connect('google')).rejects.toThrow('armazenamento seguro indisponível');
  expect([browser.mock.calls, readdirSync(folder)]).toEqual([[], []]);
});

test('a token is renewed in its last minute, and keeps what the answer leaves out', async () => {
  const { connect, accessToken } = sources();
  const { id } = await connect('microsoft');
  const before = readFileSync(join(folder, 'accounts.json'), 'utf8');
  now += 3_539_000;
  expect(await accessToken(id)).toBe('access');
  expect(readFileSync(join(folder, 'accounts.json'), 'utf8')).toBe(before);
  now += 2000;
  reply = { body: { access_token: 'newer' } };
  expect(await accessToken(id)).toBe('newer');
  expect(asked.at(-1)).toMatchObject({ grant_type: 'refresh_token', refresh_token: 'refresh', scope: PROVIDERS.microsoft.scope });
  expect(JSON.parse(await secrets.decrypt(stored()[0].token.slice(4)))).toMatchObject({ refresh_token: 'refresh' });
  now += 3_600_000;
  reply = { status: 400, body: { error: 'invalid_grant', error_description: 'Bad Request' } };
  await expect(accessToken(id)).rejects.toThrow('invalid_grant: Bad Request');
  reply = { status: 500, body: '<html>' };
  await expect(accessToken(id)).rejects.toThrow('http-500');
  reply = { body: { access_token: 'newest' } };
  await connect('microsoft');
  expect(JSON.parse(await secrets.decrypt(stored()[0].token.slice(4)))).toMatchObject({ access_token: 'newest', refresh_token: 'refresh' });
});

test('an account removed while its token is renewed stays removed', async () => {
  const { connect, remove, accessToken, listAccounts } = sources();
  const { id } = await connect('google');
  now += 3_600_000;
  const renewing = accessToken(id);
  expect(remove(id)).toBe(true);
  await renewing;
  expect(listAccounts()).toEqual([]);
});

test('a list that cannot be read is kept aside before a new one is written', async () => {
  writeFileSync(join(folder, 'accounts.json'), '[{"id":"google_1"');
  await sources().connect('google');
  const aside = readdirSync(folder).find((name) => name.includes('corrompido'))!;
  expect(readFileSync(join(folder, aside), 'utf8')).toBe('[{"id":"google_1"');
});
