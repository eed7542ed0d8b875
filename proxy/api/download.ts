/**
 * GET /api/download: leads to the installers, under a limit for each caller, so that no robot uses up the file store's traffic.
 * The program's own updates don't pass here.
 */
import { ADDRESSES } from '../lib/addresses.ts';
import type { Endpoint, ServiceRequest, ServiceResponse } from '../lib/http.ts';
import { createRateLimiter, requestKey } from '../lib/rate-limit.ts';
import { setVerifyTimeout, turnstileKeys, verifyToken } from '../lib/turnstile.ts';

export { allowedHosts, turnstileKeys, verifyToken } from '../lib/turnstile.ts';

const BLOB = `${ADDRESSES.files}/`;
const FILES: Record<string, string> = { win: `${BLOB}pevanto-setup.exe`, linux: `${BLOB}pevanto.AppImage` };
const SITE = new URL(ADDRESSES.site);
const LOCAL_ORIGIN = /^http:\/\/(localhost|127\.0\.0\.1)(:\d{1,5})?$/;
const HOUR = 3_600_000;

const verifiedLimiter = createRateLimiter({ windowMs: HOUR, maxRequests: 10 });
const unverifiedLimiter = createRateLimiter({ windowMs: 24 * HOUR, maxRequests: 3 }); // never zero: people block checks too

/**
 * Answers in a fixed order: preflight, method, trap, configuration, and only then a file. The
 * limiters are asked in that last step alone, so reading the configuration uses up nobody's
 * downloads.
 */
const downloadHandler: Endpoint = async (req, res) => {
  if (req.method === 'OPTIONS') {
    crossOrigin(req, res);
    return void res.status(204).end();
  }
  if (req.method !== 'GET') return void res.status(405).json({ error: 'GET only' });
  res.setHeader('X-Robots-Tag', 'noindex, nofollow');
  const query = queryOf(req);
  const turnstile = turnstileKeys();
  res.setHeader('Cache-Control', 'no-store');
  if (one(query.hp) === '1') {
    trap(req);
    return void res.status(404).end();
  }
  if (one(query.config) === '1') {
    crossOrigin(req, res);
    // Replaces the no-store set above: the site key may be cached for five minutes, while the
    // redirects may not be cached.
    res.setHeader('Cache-Control', 'public, max-age=300');
    return void res.status(200).json({ siteKey: turnstile?.siteKey ?? '' });
  }
  const os = one(query.os);
  // Object.hasOwn keeps inherited names such as "constructor" from passing as a file.
  if (!Object.hasOwn(FILES, os)) return void res.status(400).json({ error: 'os must be win or linux' });

  // With keys configured the token decides; without them, whoever isn't in the trap counts as
  // verified. Being unverified refuses nobody by itself: it only picks the tighter limiter, 3
  // downloads in 24 hours instead of 10 in one hour.
  const verified = turnstile ? await verifyToken(one(query.t), req, turnstile.secret) : !isTrapped(req);
  const limiter = verified ? verifiedLimiter : unverifiedLimiter;
  if (!limiter.allowed(req)) return tooMany(res, limiter.config.windowMs);
  // The check of os above guarantees that the FILES entry exists. Only Windows goes by the update
  // feed; Linux has one fixed name.
  res.setHeader('Location', os === 'win' ? await winInstaller() : FILES[os]!);
  res.status(302).end();
};

function crossOrigin(req: ServiceRequest, res: ServiceResponse): void {
  const origin = one(req.headers.origin);
  if (origin === SITE.origin || LOCAL_ORIGIN.test(origin)) res.setHeader('Access-Control-Allow-Origin', origin);
  // Set for refused origins too, so that a cache doesn't hand one origin's answer to another.
  res.setHeader('Vary', 'Origin');
}

/** The function host may have read the query already. */
export function queryOf({ query, url }: Pick<ServiceRequest, 'query' | 'url'>): Record<string, unknown> {
  if (query) return query;
  try {
    const { searchParams } = new URL(url ?? '', SITE);
    // Repeated names keep all their values: "os=win&os=linux" gives ["win", "linux"], of which
    // one() takes the first. An address that can't be parsed counts as having no query.
    return Object.fromEntries([...searchParams.keys()].map((key) => [key, searchParams.getAll(key)]));
  } catch {
    return {};
  }
}
/**
 * Missing and null values become an empty string, so callers can compare or test the result
 * without checking its type.
 */
export const one = (value: unknown): string => String((Array.isArray(value) ? value[0] : value) ?? '');

// ---------- the current Windows installer, as the update feed names it ----------

const FEED_MS = 300_000;
const INSTALLER = /^pevanto-setup(-\d+\.\d+\.\d+)?\.exe$/; // never a folder or an address: the feed can't lead elsewhere
let accepted = { name: '', at: 0 };

export async function winInstaller(): Promise<string> {
  // An accepted name is reused for five minutes. A failed or unfitting answer changes neither the
  // name nor its time, so the next call asks the feed again while the last good name still serves.
  // Until one has been accepted, the fixed file is used.
  if (!accepted.name || Date.now() - accepted.at >= FEED_MS) {
    const name = await nameInFeed().catch(() => '');
    if (INSTALLER.test(name)) accepted = { name, at: Date.now() };
  }
  return accepted.name ? BLOB + accepted.name : FILES.win!;
}

async function nameInFeed(): Promise<string> {
  // A feed slower than three seconds makes this throw, which winInstaller catches, so the download
  // still goes ahead.
  const answer = await fetch(`${BLOB}latest.yml`, { signal: AbortSignal.timeout(3000) });
  if (!answer.ok) return '';
  const lines = (await answer.text()).split('\n');
  const named = (line: RegExp) => lines.map((text) => line.exec(text)?.[1]).find(Boolean);
  // The path line wins over a url entry in the list: "path: pevanto-setup.exe" gives
  // "pevanto-setup.exe". With neither, the empty string fails the INSTALLER pattern.
  return named(/^path:\s*(\S+)\s*$/) ?? named(/^\s*-\s*url:\s*(\S+)\s*$/) ?? '';
}

// ---------- the trap: a link that no person can see or reach ----------

const TRAP_MS = 24 * HOUR;
const TRAP_MAX = 2000;
const trapped = new Map<string, number>(); // caller → until when, in the order in which they came

export function trap(req: ServiceRequest, now = Date.now()): void {
  // A Map yields its keys in the order of insertion, so the first key is the earliest one;
  // dropping it keeps the map within TRAP_MAX.
  if (trapped.size >= TRAP_MAX) trapped.delete(trapped.keys().next().value!);
  trapped.set(requestKey(req), now + TRAP_MS);
}

export function isTrapped(req: ServiceRequest, now = Date.now()): boolean {
  const key = requestKey(req);
  if ((trapped.get(key) ?? 0) > now) return true;
  // Expired entries are removed when their caller is next asked about; no timer clears them.
  trapped.delete(key);
  return false;
}

/** Names no file: a robot at its limit isn't handed one. */
export function tooMany(res: ServiceResponse, windowMs: number): void {
  // The header counts in seconds, so a window of 3,600,000 ms becomes 3600. It names the whole
  // window, not what is left of it.
  res.setHeader('Retry-After', String(Math.ceil(windowMs / 1000)));
  res.setHeader('Cache-Control', 'no-store');
  res.setHeader('Content-Type', 'text/html; charset=utf-8');
  res.status(429).end(`<!doctype html>
<html lang="pt-BR">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>Pevanto</title>
<style>
  :root { color-scheme: light dark }
  body { max-width: 30rem; margin: 20vh auto 0; padding: 0 24px; font: 1.125rem/1.6 system-ui, sans-serif }
</style>
<p>Muitos downloads deste endereço. Tente mais tarde.</p>
<p lang="en">Too many downloads from this address. Try again later.</p>
<p><a href="${SITE.origin}/">${SITE.host}</a></p>
</html>
`);
}

export default Object.assign(downloadHandler, {
  _files: FILES,
  _limits: { verified: verifiedLimiter.config, unverified: unverifiedLimiter.config },
  _resetFeedForTests: () => {
    // With no name held, the next call of winInstaller reads the feed again.
    accepted = { name: '', at: 0 };
  },
  _setVerifyTimeoutForTests: setVerifyTimeout,
  _resetRateLimitForTests: () => {
    verifiedLimiter.reset();
    unverifiedLimiter.reset();
    // The trap is emptied too, because it decides which limiter applies when no turnstile keys are
    // set.
    trapped.clear();
  },
});
