/*
 * Checks what the phone sends out, with fetch replaced so that nothing leaves the machine. The
 * main test uses the app for one day, moves its clock into the next and asks twice for the report,
 * then looks at how many went out and what the body holds. The other sends feedback to a server
 * that stays silent and expects the app to give up.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { emptyDisk, start, stored } from './phone.ts';

const DAY = 24 * 3_600_000;
const YESTERDAY = new Date('2027-03-09T15:00').getTime();

// The columns are the settings, what the phone says of its build, and the number of posts
// expected. A debug build keeps quiet unless send_dev_data is set, and usage_counts: false
// silences a normal one.
test.each([
  ['a test phone sends nothing', {}, { depuracao: true, emulador: false }, 0],
  ['unless a developer asks for it', { send_dev_data: true }, { depuracao: true, emulador: true }, 1],
  ['nor does one whose owner said no', { usage_counts: false }, { depuracao: false, emulador: false }, 0],
  ['a closed day goes out once', {}, { depuracao: false, emulador: false }, 1],
])('%s', async (_, settings, phone, reports) => {
  // Each call gets a new Response, because a body can be read only once.
  const post = vi.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response('{"stored":true}'));
  let now = YESTERDAY;
  const disk = emptyDisk({ '/data/settings.json': JSON.stringify({ language: 'pt', ...settings }) });
  // The phone's own counts come with a key that is free text and a day, x, that is no set of
  // counters. Neither may upset the report.
  const answers = {
    estado: () => ({ ...phone, versao: '0.1.0', acessibilidade: true, widget: true, modelo: true }),
    tirarContagens: () => ({ dias: { '2027-03-09': { bubble_tapped: 3, 'comprei um presente': 1 }, x: 1 } }),
  };
  const app = await start(disk, { answers, clock: () => now });
  await app.ask.capture('comprar pão');
  await app.ask['set-done']((await app.data()).tasks[0].id, true);
  // The app's clock reads this variable at each call, so adding a day closes the one just used.
  now += DAY;
  await app.usage.enviarSinais();
  await app.usage.enviarSinais(); // within the hour
  expect(post).toHaveBeenCalledTimes(reports);
  // Without a post there is no body to look at.
  if (!reports) return;

  const report = JSON.parse(post.mock.calls[0]![1]!.body as string);
  expect(report).toMatchObject({
    platform: 'android',
    version: '0.1.0',
    day: '2027-03-09',
    anonId: app.ask['get-settings'] && expect.any(String),
  });
  expect(report.anonId).toBe((await app.ask['get-settings']()).anonId);
  // Counts of the app, such as the one task done, and of the phone, such as the 3 taps, are joined
  // in one set. The phone's state names no bubble, which is sent as false.
  expect(report.counters).toMatchObject({
    tasks_completed: 1,
    bubble_tapped: 3,
    a11y_on: true,
    bubble_on: false,
    model_local: true,
    day_closed: true,
  });
  // Neither the text of the task nor the unknown counter's name may appear anywhere in the body.
  expect(JSON.stringify(report)).not.toMatch(/presente|pão/);
  await app.settled();
  // A day that was sent leaves the stored counts.
  expect(Object.keys(stored(disk, 'signals-days.json').days)).toEqual([]);
});

test('what is sent waits for no answer for ever, whatever Android does with it', async () => {
  vi.spyOn(globalThis, 'fetch').mockReturnValue(new Promise(() => {}));
  const app = await start(emptyDisk({ '/data/settings.json': '{"feedback_url":"https://feedback.test"}' }));
  // Set after start, so the app comes up on real timers.
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const answer = app.ask['send-feedback']('gostei do pet');
  // The answer is not awaited before this, since it comes only once the faked time has passed. Any
  // limit up to 20 seconds satisfies the test.
  await vi.advanceTimersByTimeAsync(20_000);
  expect(await answer).toEqual({ ok: false, error: 'timeout' });
});
