/*
 * Checks how many calls a caller gets within a window, which callers are remembered, and how a
 * caller's address is drawn from the headers. Times are passed in as plain numbers, so no test
 * waits for a clock.
 */
import { expect, test } from 'vitest';
import { createRateLimiter, requestIp, requestKey } from '../../proxy/lib/rate-limit.ts';

const from = (address: string) => ({ headers: { 'x-real-ip': address } });

test('a fixed window for each caller, which a refusal does not extend', () => {
  const { allowed } = createRateLimiter({ windowMs: 1000, maxRequests: 3 });
  const a = from('a');
  expect([0, 1, 2, 3].map((at) => allowed(a, at))).toEqual([true, true, true, false]);
  // The window opened at 0 and lasts 1000: 999 still falls inside it, and 1000 opens the next,
  // although a call was refused at 3.
  expect([allowed(from('b'), 3), allowed(a, 999), allowed(a, 1000)]).toEqual([true, false, true]);
});

test('however many callers come, the oldest are forgotten first', () => {
  const { allowed } = createRateLimiter({ maxRequests: 1, bucketLimit: 10 });
  for (let i = 0; i < 500; i++) expect(allowed(from(`caller ${i}`), i)).toBe(true);
  // With room for 10 callers, 499 is still known and refused, while 3 was dropped and counts as
  // new.
  expect([allowed(from('caller 499'), 500), allowed(from('caller 3'), 500)]).toEqual([false, true]);
});

// An empty header gives way to the next one, a list yields its first address, and a long value is
// cut to 100 characters.
test.each([
  [{ 'x-vercel-forwarded-for': '1.1.1.1', 'x-real-ip': '2.2.2.2' }, '1.1.1.1'],
  [{ 'x-real-ip': '', 'x-forwarded-for': ' 3.3.3.3 , 4.4.4.4' }, '3.3.3.3'],
  [{ 'x-forwarded-for': 'x'.repeat(200) }, 'x'.repeat(100)],
  [{}, 'unknown'],
])('address of %o', (headers, address) => {
  expect(requestIp({ headers })).toBe(address);
  expect(requestKey({ headers })).toMatch(/^[0-9a-f]{64}$/);
});
