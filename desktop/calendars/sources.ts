/** The person's connected calendar accounts. Tokens are kept only under the operating system's own protection. */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { tr } from '../../panel/i18n.ts';
import type { ConnectedAccount, Provider } from '../bridge/records/calendars.ts';
import { keepUnusable, readJson, renewBackup, writeAtomic } from '../files/safe-json.ts';
import { tryTo } from '../files/try-to.ts';
import { MINUTE } from '../time/durations.ts';
import { withTimeLimit } from '../time/time-limit.ts';
import type { OAuth, TokenResponse } from './oauth.ts';

const TINTS = ['#4fb0a6', '#e8b24e', '#dd7a52', '#6f93d8', '#d65f7a', '#9a78c8'];
const NAMES: Record<string, string> = { google: 'Google', microsoft: 'Microsoft' };

interface StoredAccount extends ConnectedAccount {
  token: string;
}
interface TokenBundle {
  refresh_token: string;
  access_token: string;
  expires_at: number;
}
interface SourcesOptions {
  folder: string; // the data folder
  buildFolder: string; // beside the program's modules: the clients that the build brings
  oauth: OAuth;
  secrets: { available(): Promise<boolean>; encrypt(text: string): Promise<string>; decrypt(data: string): Promise<string> };
  fetch?: typeof fetch;
  clock?: () => number;
  env?: NodeJS.ProcessEnv;
}

/** The address in a sign-in's own token, which came straight from the provider over HTTPS. */
function emailInside(idToken: string | undefined): string {
  try {
    const claims = JSON.parse(Buffer.from(idToken!.split('.')[1]!, 'base64url').toString('utf8'));
    return String(claims.email || claims.preferred_username || '');
  } catch {
    return '';
  }
}

function accessTokenIn({ access_token }: TokenResponse): string {
  if (!access_token) throw new Error('sem access_token na resposta');
  return access_token;
}

export function createSources({
  folder,
  buildFolder,
  oauth,
  secrets,
  fetch: get = fetch,
  clock = Date.now,
  env = process.env,
}: SourcesOptions) {
  const file = join(folder, 'accounts.json');

  function readAccounts(): { accounts: StoredAccount[]; canWrite: boolean } {
    const { value, canWrite } = readJson(file, { usable: Array.isArray });
    if (Array.isArray(value)) return { accounts: value.filter((a) => a?.id), canWrite };
    return { accounts: [], canWrite: value === null ? canWrite : keepUnusable(file).canWrite };
  }
  /** Changes the list as it is now: a sign-in may have come in while a token was being refreshed. */
  function change(change: (accounts: StoredAccount[]) => StoredAccount[]): boolean {
    const { accounts, canWrite } = readAccounts();
    if (!canWrite || !writeAtomic(file, change(accounts))) return false;
    renewBackup(file); // a removed account's key
    return true;
  }

  function readConfig(): Record<string, Record<string, string>> {
    const read = (path: string) => tryTo(() => JSON.parse(readFileSync(path, 'utf8'))) ?? {};
    const build = read(join(buildFolder, 'oauth-client.json'));
    const local = read(join(folder, 'oauth.json'));
    return Object.fromEntries(Object.keys(NAMES).map((provider) => [provider, { ...build[provider], ...local[provider] }]));
  }
  function creds(provider: string): { clientId: string; clientSecret: string } {
    const config = readConfig()[provider] ?? {};
    const own = (what: string) => env[`PEVANTO_${provider === 'google' ? 'GOOGLE' : 'MICROSOFT'}_CLIENT_${what}`];
    const first = (...values: unknown[]) => String(values.find(Boolean) ?? '').trim();
    return {
      clientId: first(own('ID'), config.clientId, config.client_id),
      clientSecret: first(own('SECRET'), config.clientSecret, config.client_secret),
    };
  }

  async function needProtection(): Promise<void> {
    if (!(await secrets.available())) throw new Error(tr('armazenamento seguro indisponível neste sistema; use o link iCal por enquanto'));
  }
  async function enc(bundle: TokenBundle): Promise<string> {
    await needProtection();
    return `enc:${await secrets.encrypt(JSON.stringify(bundle))}`;
  }
  async function dec(token: string): Promise<Partial<TokenBundle>> {
    try {
      if (token.startsWith('enc:')) return JSON.parse(await secrets.decrypt(token.slice(4)));
      if (token.startsWith('raw:')) return JSON.parse(Buffer.from(token.slice(4), 'base64').toString('utf8')); // written by early versions
    } catch {}
    return {};
  }
  /** A provider may send a new refresh token only the first time. */
  const bundleOf = (answer: TokenResponse, refreshToken = ''): TokenBundle => ({
    refresh_token: answer.refresh_token || refreshToken,
    access_token: accessTokenIn(answer),
    expires_at: clock() + (Number(answer.expires_in) || 3600) * 1000,
  });

  async function fetchUserEmail(provider: string, accessToken: string): Promise<string> {
    const address =
      provider === 'google'
        ? `${env.PEVANTO_GOOGLE_USERINFO || 'https://openidconnect.googleapis.com'}/v1/userinfo`
        : `${env.PEVANTO_MICROSOFT_API || 'https://graph.microsoft.com'}/v1.0/me`;
    try {
      return await withTimeLimit(20_000, async (signal) => {
        const response = await get(address, { signal, headers: { Authorization: `Bearer ${accessToken}` } });
        const who: any = response.ok ? await response.json() : {};
        return String(who.email || who.mail || who.userPrincipalName || '');
      });
    } catch {
      return '';
    }
  }

  const view = ({ id, provider, label, email, tint, enabled }: StoredAccount): ConnectedAccount => ({
    id,
    provider,
    label,
    email,
    tint,
    enabled: enabled !== false,
  });

  async function connect(provider: Provider): Promise<ConnectedAccount> {
    const { clientId, clientSecret } = creds(provider);
    if (!clientId) throw new Error(`${provider} não configurado (falta client id em data/oauth.json)`);
    await needProtection(); // before anybody consents in vain
    return oauth.authorize(provider, clientId, clientSecret, (answer) => keep(provider, answer));
  }

  async function keep(provider: Provider, answer: TokenResponse): Promise<ConnectedAccount> {
    const email = (await fetchUserEmail(provider, accessTokenIn(answer))) || emailInside(answer.id_token);
    const isSame = (a: StoredAccount) => email !== '' && a.provider === provider && a.email?.toLowerCase() === email.toLowerCase();
    const earlier = await dec(String(readAccounts().accounts.find(isSame)?.token));
    const token = await enc(bundleOf(answer, earlier.refresh_token));
    let stored!: StoredAccount;
    const saved = change((accounts) => {
      const known = accounts.findIndex(isSame);
      const before = accounts[known];
      stored = {
        id: before?.id ?? `${provider}_${clock().toString(36)}`,
        provider,
        email,
        label: email || NAMES[provider]!,
        tint: before?.tint || TINTS[accounts.length % TINTS.length]!,
        enabled: true,
        token,
      };
      return before ? accounts.with(known, stored) : [...accounts, stored];
    });
    if (!saved) throw new Error(tr('não consegui salvar a conta conectada'));
    return view(stored);
  }

  async function accessToken(id: string): Promise<string> {
    const account = readAccounts().accounts.find((a) => a.id === id);
    if (!account) throw new Error('account not found');
    const bundle = await dec(String(account.token));
    if (bundle.access_token && (bundle.expires_at ?? 0) > clock() + MINUTE) return bundle.access_token;
    const { clientId, clientSecret } = creds(account.provider);
    const fresh = bundleOf(await oauth.refresh(account.provider, clientId, bundle.refresh_token ?? '', clientSecret), bundle.refresh_token);
    const token = await enc(fresh);
    if (!change((accounts) => accounts.map((a) => (a.id === id ? { ...a, token } : a))))
      throw new Error(tr('não consegui salvar o token atualizado'));
    return fresh.access_token;
  }

  return {
    configured: (provider: Provider) => creds(provider).clientId !== '',
    listAccounts: () => readAccounts().accounts.map(view),
    connect,
    remove: (id: string) => change((accounts) => accounts.filter((a) => a.id !== id)),
    accessToken,
  };
}
export type Sources = ReturnType<typeof createSources>;
