import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Commitment } from '../../../desktop/bridge/records/promises.ts';
import { aRadar } from './a-radar.ts';

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] }));
afterEach(() => void vi.useRealTimers());

/** For real processes, while the program's timers stand still. */
const until = async (holds: () => boolean) => {
  while (!holds()) await new Promise((done) => setImmediate(done));
};
const exits = (r: ReturnType<typeof aRadar>) => r.logged.filter(([phrase]) => phrase === 'radar helper exit').length;

test.each([
  [{ platform: 'win32', args: ['--commitment-radar'] }, {}, true, true],
  [{ platform: 'win32', args: ['--commitment-radar'] }, { radar_consent: false }, true, false],
  [{ platform: 'win32', args: [] }, {}, false, false],
  [{ platform: 'linux', args: ['--commitment-radar'] }, {}, false, false],
])('%j with %j: available %s, starts %s', (app, settings, available, starts) => {
  const r = aRadar({ app: { ...app, settings } });
  r.radar.start();
  r.radar.start();
  expect([r.radar.available, r.radar.running(), r.helpers.length]).toEqual([available, starts, starts ? 1 : 0]);
});

test('a helper that dies comes back after growing waits, one that had lived after five seconds', async () => {
  const r = aRadar();
  r.radar.start();
  const waits: number[] = [];
  for (let i = 0; i < 9; i++) {
    if (i === 8) r.time.now += 6 * 60_000;
    r.helpers[i]!.exit(1, 'x');
    await until(() => exits(r) === i + 1);
    const { emMs, zerou } = r.last('radar helper restart agendado');
    waits.push(emMs / 1000);
    expect(zerou).toBe(i === 8);
    vi.advanceTimersByTime(emMs - 1);
    expect(r.helpers).toHaveLength(i + 1);
    vi.advanceTimersByTime(1);
    expect(r.helpers).toHaveLength(i + 2);
  }
  expect(waits).toEqual([5, 10, 20, 40, 80, 160, 300, 300, 5]);
  expect(r.counted.radar_helper_restarts).toBe(9);
});

test('turned off while a helper is about to come back, it stays off', async () => {
  const r = aRadar();
  r.radar.start();
  r.helpers[0]!.exit(1, 'x');
  await until(() => exits(r) === 1);
  r.radar.stop();
  vi.advanceTimersByTime(10 * 60_000);
  expect([r.helpers.length, r.radar.running(), r.stopped.models]).toEqual([1, false, 1]);
});

test('one that ended while the radar was off starts again with it', async () => {
  const r = aRadar();
  r.radar.start();
  r.kept.settings.radar_consent = false;
  r.helpers[0]!.exit(0);
  await until(() => exits(r) === 1);
  r.kept.settings.radar_consent = true;
  r.radar.start();
  expect([r.helpers.length, r.radar.running()]).toEqual([2, true]);
});

test('stopped, it reads nothing more, though the settings could not be told', async () => {
  const r = aRadar({ pt: { 'te mando hoje': 'Mandar a ata' } });
  r.radar.start();
  const reading = r.say('te mando hoje');
  r.radar.stop();
  await reading;
  await r.say('te mando hoje');
  expect(r.inbox()).toEqual([]);
});

test('started over for another choice of apps: one helper runs, with the new choice', async () => {
  const r = aRadar();
  r.radar.start();
  r.kept.settings.radar_any_app = true;
  r.radar.stop();
  r.radar.start();
  await until(() => exits(r) === 1);
  vi.advanceTimersByTime(10 * 60_000);
  expect(r.helpers.map(({ args }) => args.includes('-AnyApp'))).toEqual([false, true]);
});

test('what the helper prints ends in the inbox; quitting keeps what is still being read', async () => {
  const r = aRadar({ pt: { 'te mando hoje': 'Mandar a ata', 'te ligo hoje': 'Ligar' } });
  r.radar.start();
  r.helpers[0]!.print({ text: 'te mando hoje', process: 'WhatsApp', title: '', conversation: 'Gilda' });
  await until(() => r.inbox().length === 1);
  const reading = r.say('te ligo hoje');
  r.app.isQuitting = true;
  r.radar.stop();
  expect(r.radar.waiting()).toBe(1);
  await reading;
  r.radar.forgetWaiting();
  expect(r.radar.waiting()).toBe(0);
});

test.each([
  ['whatsapp', true, {}, { radar_ok_whatsapp: 1 }],
  ['gmail', false, { text: 'Outra coisa' }, { radar_no_email: 1 }],
  ['outro', true, { text: ' Outra coisa ' }, { radar_edited: 1 }],
  ['qualquer', true, { text: ' Mandar a ata ' }, { radar_ok_any: 1 }],
])('a verdict on a promise from %s, kept %s, counts', (channel, kept, corrections, expected) => {
  const r = aRadar();
  const promise = { origin: 'commitment-radar', channel, text: 'Mandar a ata' } as Commitment;
  r.radar.countVerdict(promise, kept, corrections);
  r.radar.countVerdict({ ...promise, origin: 'legacy-capture' }, kept, corrections);
  r.radar.countVerdict(undefined, kept, corrections);
  expect(r.counted).toEqual(expected);
});
