/** Stops one machine that loops. The caller's address lives only inside a request: what is kept is a salted hash. */
import { createHash } from 'node:crypto';
import type { ServiceRequest, ServiceResponse } from './http.ts';

const BOOT_SALT = crypto.getRandomValues(new Uint8Array(16));
/** The platform's own headers first: a caller can't choose those. */
export const ADDRESS_HEADERS = ['x-vercel-forwarded-for', 'x-real-ip', 'x-forwarded-for'];

export function requestIp(req: Pick<ServiceRequest, 'headers' | 'socket'>): string {
  const header = ADDRESS_HEADERS.map((name) => req.headers[name]).find((value) => value?.length);
  const address = String(header ?? (req.socket?.remoteAddress || 'unknown'));
  return address.split(',')[0]!.trim().slice(0, 100);
}

export const requestKey = (req: Pick<ServiceRequest, 'headers' | 'socket'>) =>
  createHash('sha256').update(BOOT_SALT).update(requestIp(req), 'utf8').digest('hex');

interface Bucket {
  startedAt: number;
  count: number;
}

export function createRateLimiter({ windowMs = 600_000, maxRequests = 60, bucketLimit = 1000 } = {}) {
  const config = Object.freeze({ windowMs, maxRequests, bucketLimit });
  const buckets = new Map<string, Bucket>(); // in the order in which callers first came

  function allowed(req: Pick<ServiceRequest, 'headers' | 'socket'>, now = Date.now()): boolean {
    const expired = (b: Bucket) => now - b.startedAt >= windowMs;
    const key = requestKey(req);
    let bucket = buckets.get(key);
    if (!bucket || expired(bucket)) {
      bucket = { startedAt: now, count: 0 };
      buckets.set(key, bucket);
    }
    if (bucket.count >= maxRequests) return false;
    bucket.count++;
    if (buckets.size > bucketLimit) {
      for (const [k, b] of buckets) if (expired(b)) buckets.delete(k);
      for (const oldest of buckets.keys()) {
        if (buckets.size <= bucketLimit) break;
        buckets.delete(oldest);
      }
    }
    return true;
  }

  /** True when the request was refused; the answer is then written. */
  function rejected(req: ServiceRequest, res: ServiceResponse): boolean {
    if (allowed(req)) return false;
    res.setHeader('Retry-After', String(Math.ceil(windowMs / 1000)));
    res.status(429).json({ error: 'too many requests' });
    return true;
  }

  return { allowed, rejected, reset: () => buckets.clear(), config };
}
