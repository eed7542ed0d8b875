/** Cloudflare's check that a browser, not a robot, asks. It is on only with both of its keys. */
import { ADDRESSES } from './addresses.ts';
import type { ServiceRequest } from './http.ts';
import { requestIp } from './rate-limit.ts';

const VERIFY = 'https://challenges.cloudflare.com/turnstile/v0/siteverify';
const LONGEST_TOKEN = 2048;
const SITE_HOSTS = [new URL(ADDRESSES.site).hostname];
const DEV_HOSTS = ['localhost', '127.0.0.1', 'example.com']; // the last is what the published test keys report
let timeoutMs = 5000;

export function turnstileKeys(): { siteKey: string; secret: string } | null {
  const siteKey = process.env.TURNSTILE_SITE_KEY?.trim();
  const secret = process.env.TURNSTILE_SECRET_KEY?.trim();
  return siteKey && secret ? { siteKey, secret } : null;
}

export const allowedHosts = () => (process.env.NODE_ENV === 'production' ? SITE_HOSTS : [...SITE_HOSTS, ...DEV_HOSTS]);

/** True only for a token that was made on one of the site's own pages. */
export async function verifyToken(token: string, req: Pick<ServiceRequest, 'headers' | 'socket'>, secret: string): Promise<boolean> {
  if (!token || token.length > LONGEST_TOKEN) return false;
  const body = new URLSearchParams({ secret, response: token });
  const address = requestIp(req);
  if (address && address !== 'unknown') body.set('remoteip', address);
  try {
    const answer = await fetch(VERIFY, { method: 'POST', body, signal: AbortSignal.timeout(timeoutMs) });
    if (!answer.ok) return false;
    const { success, hostname } = (await answer.json()) as { success?: unknown; hostname?: unknown };
    return success === true && allowedHosts().includes(String(hostname).toLowerCase());
  } catch {
    return false;
  }
}

export const setVerifyTimeout = (ms: number) => {
  timeoutMs = ms;
};
