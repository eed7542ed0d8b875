/** Signs in with Google or Microsoft: consent in the person's browser, the answer on a one-shot local address, PKCE. */
import { createHash, randomBytes } from 'node:crypto';
import { createServer, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { getLang, tr } from '../../panel/i18n.ts';
import type { Provider } from '../bridge/records/calendars.ts';
import { MINUTE } from '../time/durations.ts';
import { withTimeLimit } from '../time/time-limit.ts';
import { spokenOf } from './issue.ts';

/**
 * For the person in the browser; the exchange of the code that follows has the shorter limit
 * below.
 */
const CONSENT_LIMIT_MS = 5 * MINUTE;
const EXCHANGE_LIMIT_MS = 20_000;
const GOOGLE_SCOPES = 'https://www.googleapis.com/auth';

interface ProviderAddresses {
  authUrl: string;
  tokenUrl: string;
  scope: string;
  extraAuth: Record<string, string>;
}
/**
 * Both are asked for a refresh token: Google by `access_type` "offline", with "consent" so that an
 * account connected before gets one again; Microsoft by the scope "offline_access".
 */
export const PROVIDERS: Record<Provider, ProviderAddresses> = {
  google: {
    authUrl: 'https://accounts.google.com/o/oauth2/v2/auth',
    tokenUrl: 'https://oauth2.googleapis.com/token',
    scope: `openid email ${GOOGLE_SCOPES}/calendar.calendarlist.readonly ${GOOGLE_SCOPES}/calendar.events.readonly`,
    extraAuth: { access_type: 'offline', prompt: 'consent select_account' },
  },
  microsoft: {
    authUrl: 'https://login.microsoftonline.com/common/oauth2/v2.0/authorize',
    tokenUrl: 'https://login.microsoftonline.com/common/oauth2/v2.0/token',
    scope: 'offline_access openid email Calendars.Read',
    extraAuth: {},
  },
};

/**
 * Every field is optional, since an answer that can't be read as JSON becomes an empty object.
 */
export interface TokenResponse {
  access_token?: string;
  refresh_token?: string;
  id_token?: string;
  expires_in?: number;
  error?: string;
  error_description?: string;
}
interface OAuthOptions {
  openExternal: (address: string) => Promise<void>;
  providers?: Record<string, ProviderAddresses>;
  fetch?: typeof fetch;
  limitMs?: number;
}

/**
 * This alphabet has no "+", "/" or "=", so the values pass through an address unchanged, and PKCE
 * asks for this form.
 */
const base64url = (bytes: Buffer) => bytes.toString('base64url');

export function createOAuth({ openExternal, providers = PROVIDERS, fetch: post = fetch, limitMs = CONSENT_LIMIT_MS }: OAuthOptions) {
  function providerOf(key: string): ProviderAddresses {
    // Only the table's own keys count; a name that every object inherits, such as "toString", is
    // refused as well.
    if (!Object.hasOwn(providers, key)) throw new Error(`unknown provider: ${key}`);
    return providers[key]!;
  }

  // Doesn't throw when the service refuses: `authorize` and `refresh` each make their own error
  // from the status and the answer. A network failure or the time limit does throw.
  async function askToken(provider: ProviderAddresses, fields: Record<string, string>, clientSecret?: string) {
    // An empty or absent secret is left out altogether, not sent as an empty field. As
    // URLSearchParams, the body goes out as a form, which token addresses expect.
    const body = new URLSearchParams({ ...fields, ...(clientSecret && { client_secret: clientSecret }) });
    return withTimeLimit(EXCHANGE_LIMIT_MS, async (signal) => {
      const response = await post(provider.tokenUrl, { method: 'POST', body, signal });
      const answer = (((await response.json().catch(() => null)) as unknown) ?? {}) as TokenResponse;
      return { ok: response.ok, status: response.status, answer };
    });
  }

  /** The browser says "connected" only once `keep` has kept the tokens. */
  async function authorize<T>(
    providerKey: string,
    clientId: string,
    clientSecret: string,
    keep: (answer: TokenResponse) => Promise<T>,
  ): Promise<T> {
    // An unknown provider or a missing client id rejects here, before a server is opened or the
    // browser is called.
    const provider = providerOf(providerKey);
    if (!clientId) throw new Error(`${providerKey} client id not configured`);
    // 32 random bytes give 43 characters, the shortest verifier that PKCE allows. Only its hash
    // goes through the browser; the verifier itself follows with the code, and proves that both
    // come from the same sign-in.
    const verifier = base64url(randomBytes(32));
    const challenge = base64url(createHash('sha256').update(verifier).digest());
    const state = base64url(randomBytes(16));

    return new Promise((resolve, reject) => {
      let redirect = '';
      let taken = false; // one answer is exchanged, whatever else arrives
      const server = createServer(async (req, res) => {
        const query = new URLSearchParams(req.url?.split('?')[1]);
        const code = query.get('code');
        const refusal = query.get('error');
        // Browsers also ask for things such as an icon. A request with neither code nor error gets
        // a 404 and leaves the sign-in waiting.
        if (taken || (!code && !refusal)) return void res.writeHead(404).end();
        // Set before the first await, so that a second request arriving during the exchange finds
        // it taken.
        taken = true;
        clearTimeout(timer); // what follows has limits of its own
        if (refusal) {
          page(res, false, tr('A autorização foi cancelada. Pode fechar esta aba e voltar ao Pevanto.'));
          return fail(new Error(refusal));
        }
        // The state comes back unchanged from the consent address, so a code that belongs to
        // another sign-in is not exchanged.
        if (query.get('state') !== state) {
          page(res, false, tr('A resposta de segurança não corresponde à solicitação.'));
          return fail(new Error('state mismatch'));
        }
        try {
          // The redirect address must be the same one, port included, that the consent was asked
          // with, or the service refuses the code.
          const fields = {
            client_id: clientId,
            grant_type: 'authorization_code',
            code: code!,
            redirect_uri: redirect,
            code_verifier: verifier,
          };
          const { ok, status, answer } = await askToken(provider, fields, clientSecret);
          if (ok) {
            // If `keep` throws, the catch below shows the failure page and rejects, although the
            // service has already given tokens.
            const kept = await keep(answer);
            page(res, true, tr('Pode fechar esta aba e voltar ao Pevanto.'));
            return end(() => resolve(kept));
          }
          page(res, false, spokenOf(providerKey, tr('O Google recusou a troca de autorização. Volte ao Pevanto para ver o detalhe.')));
          // The service's own words go to the caller in the error; the page in the browser shows
          // only the app's sentence.
          fail(new Error(answer.error_description || answer.error || `token exchange failed: ${status}`));
        } catch (error) {
          page(res, false, tr('Não foi possível concluir a conexão. Volte ao Pevanto para tentar novamente.'));
          fail(error);
        }
      });
      // Covers a person who closes the tab or never answers: no request comes then, and the server
      // would listen forever.
      const timer = setTimeout(() => fail(new Error('tempo de autorização esgotado')), limitMs);
      // Every outcome passes through here, so the timer and the server never outlive the sign-in.
      // A late second call can't change the result, since a promise settles only once.
      const end = (settle: () => void) => {
        clearTimeout(timer);
        server.close();
        server.closeIdleConnections(); // the browser keeps its connection open
        // The page may still be on its way to the browser, so open connections get one more
        // second. Unref'd, this timer doesn't keep the program from ending.
        setTimeout(() => server.closeAllConnections(), 1000).unref();
        settle();
      };
      const fail = (error: unknown) => end(() => reject(error));

      // Such as when the address can't be listened on: the sign-in fails at once instead of
      // waiting for the limit.
      server.once('error', fail);
      server.listen(0, '127.0.0.1', () => {
        // The port is known only once the server listens, so the consent address can't be built
        // any earlier.
        redirect = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
        const query = new URLSearchParams({
          client_id: clientId,
          response_type: 'code',
          redirect_uri: redirect,
          scope: provider.scope,
          state,
          code_challenge: challenge,
          code_challenge_method: 'S256',
          ...provider.extraAuth,
        });
        // When the browser can't be opened, the person sees nothing to answer, so the wait ends
        // here.
        openExternal(`${provider.authUrl}?${query}`).catch(fail);
      });
    });
  }

  // The answer may come without a new refresh token, as Google's usually does; the one sent then
  // remains in use.
  async function refresh(providerKey: string, clientId: string, refreshToken: string, clientSecret?: string): Promise<TokenResponse> {
    const provider = providerOf(providerKey);
    const fields: Record<string, string> = { client_id: clientId, grant_type: 'refresh_token', refresh_token: refreshToken };
    // Only Microsoft is sent the scopes again; Google keeps to those already granted.
    if (providerKey === 'microsoft') fields.scope = provider.scope;
    const { ok, status, answer } = await askToken(provider, fields, clientSecret);
    if (ok) return answer;
    // The code stands first so that it can be recognised: "invalid_grant: ..." with a description,
    // the bare code without one, and "http-503" when the body told nothing.
    const code = answer.error || `http-${status}`;
    throw new Error(answer.error_description ? `${code}: ${answer.error_description}` : code);
  }

  return { authorize, refresh };
}
export type OAuth = ReturnType<typeof createOAuth>;

/**
 * The text goes into the page as it is, so callers pass the app's own sentences. The failure page
 * has status 400, and `Connection: close` asks the browser to let go, so that the server can end.
 */
function page(res: ServerResponse, good: boolean, text: string) {
  const title = good ? tr('Conectado ✓') : tr('Não conectou');
  res.writeHead(good ? 200 : 400, { 'Content-Type': 'text/html; charset=utf-8', Connection: 'close' });
  res.end(`<!doctype html>
<html lang="${getLang() === 'en' ? 'en' : 'pt-BR'}">
<head><meta charset="utf-8"><title>Pevanto</title>
<style>
  body { margin: 0; min-height: 100vh; display: grid; place-content: center; text-align: center; background: #17122a; color: #eee; font: 17px/1.5 system-ui }
  h1 { color: ${good ? '#f5c451' : '#e27d87'} }
</style></head>
<body><h1>${title}</h1><p>${text}</p></body>
</html>`);
}
