import { expect, test, vi } from 'vitest';
import type { RadarCandidate } from '../../../desktop/radar/commitment-radar.ts';
import { createRadarQueue, PromiseNotFiled } from '../../../desktop/radar/radar-queue.ts';

const said = (text: string, eventType = 'PROMISE') => ({ text, eventType }) as RadarCandidate;

function aQueue(fails: (text: string) => unknown = () => undefined, maxPending = 5) {
  const waiting: { id: string; candidate: RadarCandidate }[] = [];
  const retry = {
    add: vi.fn((candidate: RadarCandidate, _reason: string) => Boolean(waiting.push({ id: candidate.text, candidate }))),
    due: () => [...waiting],
    failed: vi.fn(),
    succeeded: vi.fn(
      (id: string) =>
        void waiting.splice(
          waiting.findIndex((item) => item.id === id),
          1,
        ),
    ),
    expire: vi.fn(() => 0),
    summary: () => ({ waiting: waiting.length }),
    clear: vi.fn(() => void waiting.splice(0)),
  };
  const ran: string[] = [];
  const counts: Record<string, number> = {};
  const logged: unknown[][] = [];
  const on = { consent: true };
  const queue = createRadarQueue({
    async run({ text }) {
      ran.push(text);
      await new Promise((done) => setImmediate(done));
      const failure = fails(text);
      if (failure) throw failure;
    },
    retry,
    log: (...parts) => void logged.push(parts),
    count(name, by = 1) {
      counts[name] = (counts[name] ?? 0) + by;
    },
    consentOn: () => on.consent,
    maxPending,
  });
  return { queue, retry, ran, counts, logged, on, waiting };
}

test('one after the other; only a promise that failed is kept', async () => {
  const { queue, retry, ran, counts, logged } = aQueue((text) => (text === 'c' ? undefined : new Error(`osterlo: leu "${text}"`)));
  await Promise.all([queue.enqueue(said('a')), queue.enqueue(said('b', 'DELIVERY')), queue.enqueue(said('c'))]);
  expect([ran, queue.pending()]).toEqual([['a', 'b', 'c'], 0]);
  expect(retry.add.mock.calls).toEqual([[said('a'), 'osterlo: leu …']]);
  expect(counts).toEqual({ radar_errors: 2, radar_kept: 1 });
  expect(logged[0]).toEqual(['radar candidate error', { eventType: 'PROMISE', error: 'osterlo: leu …', reenvio: false }]);
});

test('a promise that the model found in small talk is kept when it could not be filed', async () => {
  const { queue, retry } = aQueue(() => new PromiseNotFiled('full'));
  await queue.enqueue(said('blz', 'CHAT'));
  expect(retry.add).toHaveBeenCalledOnce();
});

test('a full line turns away: promises wait, talk is dropped', async () => {
  const { queue, ran, waiting, counts } = aQueue(undefined, 1);
  const first = queue.enqueue(said('a'));
  await Promise.all([queue.enqueue(said('b')), queue.enqueue(said('c', 'CHAT'))]);
  await first;
  expect([ran, waiting.map(({ id }) => id), counts]).toEqual([['a'], ['b'], { radar_kept: 1 }]);
});

test('a store or a counter that fails keeps nobody else from running', async () => {
  const { queue, retry, ran, logged } = aQueue(() => new Error('offline'));
  retry.add.mockImplementation(() => {
    throw new Error('disk full');
  });
  await Promise.all([queue.enqueue(said('a')), queue.enqueue(said('b'))]);
  expect([ran, logged.at(-1)]).toEqual([
    ['a', 'b'],
    ['radar fila ERRO', 'disk full'],
  ]);
});

test('what waits is tried again, one at a time and behind fresh messages', async () => {
  let offline = true;
  const { queue, retry, ran, counts, waiting } = aQueue(() => offline && new Error('offline'));
  await queue.enqueue(said('a'));
  const fresh = queue.enqueue(said('talk', 'CHAT'));
  await queue.drain();
  expect(ran).toEqual(['a', 'talk']);
  await fresh;
  retry.expire.mockReturnValueOnce(2);
  await queue.drain();
  expect(retry.failed.mock.calls).toEqual([['a', 'offline']]);
  offline = false;
  await queue.drain();
  expect([waiting, retry.add.mock.calls.length]).toEqual([[], 1]);
  expect(counts).toEqual({ radar_errors: 3, radar_kept: 1, radar_expired: 2, radar_retried_ok: 1 });
});

test('with the radar off nothing is kept, and what waited goes', async () => {
  const { queue, retry, on, waiting } = aQueue(() => new Error('offline'), 1);
  await queue.enqueue(said('a'));
  const running = queue.enqueue(said('b'));
  on.consent = false;
  void queue.enqueue(said('c')); // the line is full
  queue.keepUnfinished();
  await running;
  expect(waiting).toHaveLength(1);
  await queue.drain();
  await queue.drain();
  expect([waiting, retry.clear.mock.calls.length]).toEqual([[], 1]);
});

test('promises that are still in the line when the program ends wait for its next start', async () => {
  const { queue, waiting } = aQueue();
  const all = [queue.enqueue(said('a')), queue.enqueue(said('b')), queue.enqueue(said('c', 'CHAT'))];
  queue.keepUnfinished();
  expect(waiting.map(({ id }) => id)).toEqual(['a', 'b']);
  await Promise.all(all);
});
