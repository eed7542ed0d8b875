/*
 * Checks when the pet warns about time spent on a site, when it holds the warning back and how a
 * dead helper is started again. Scripted helper lines go into the watch and come out as notices in
 * `pushed`, log phrases and counters. Two clocks run apart: `now.at` tells how much time was
 * active, while the faked timeouts bring a dead helper back. A test builds its own watch, starts
 * it, then changes `now`, the settings or the panel while it runs.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createFocusWatch, focusGuardWorkHours } from '../../../desktop/focus/watch.ts';
import { scriptedHelpers } from '../app/scripted-helper.ts';
import { testApp } from '../app/test-app.ts';
import { task } from '../day/a-day.ts';

const MINUTE = 60_000;
// Only the timeouts are faked. `setImmediate` has to stay real, because `until` relies on it to
// let pending asynchronous work run.
beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }));
afterEach(() => void vi.useRealTimers());
const until = async (holds: () => unknown) => {
  while (!holds()) await new Promise((done) => setImmediate(done));
};

function aFocusWatch(settings: Record<string, unknown> = {}, platform = 'win32') {
  const t = testApp({ settings: { focus_guard_minutes: 10, ...settings }, platform });
  const { started, start } = scriptedHelpers();
  // The callbacks below read this object at each call, so a test changes the world by writing to
  // it. Only task `a` is both undone and `mine`, hence `open: 1` in the notice.
  const now = {
    at: Date.parse('2026-03-10T10:00'),
    free: true,
    visible: true,
    tasks: [task('a'), task('b', { done: true }), task('c', { mine: false })],
  };
  const pushed: unknown[][] = [];
  t.app.win = { isVisible: () => now.visible, push: (...notice: unknown[]) => void pushed.push(notice) } as any;
  const focus = createFocusWatch(t.app, {
    tasks: () => now.tasks,
    isReceptiveNow: () => now.free,
    clock: () => now.at,
    startHelper: start,
  });
  /** So many minutes of active time on YouTube, as the helper tells them. */
  async function watch(minutes: number) {
    const line = { kind: 'potential-detour', site: 'youtube', idleSeconds: 1 };
    for (let s = 0; s < minutes * 60; s += 5) {
      now.at += 5000;
      // Only entries logged from here on count; the malformed-output entry of the previous step
      // would otherwise end the wait too early.
      const seen = t.logged.length;
      started.at(-1)!.print(line, 'x\n'); // the broken line tells that this one was read
      await until(() => t.logged.slice(seen).some(([phrase]) => phrase === 'focus sentinel malformed output'));
    }
  }
  const said = (phrase: string) => t.logged.filter(([first]) => first === phrase).map((parts) => parts[1] as any);
  return { ...t, focus, started, now, pushed, watch, said };
}

test.each([
  [{}, 'win32', ['-Sites', 'youtube,instagram,tiktok,reddit,x,facebook']],
  [{ focus_guard_sites: ['x'] }, 'win32', ['-Sites', 'x']],
  [{ focus_guard_sites: [] }, 'win32', undefined],
  [{ focus_guard_consent: false }, 'win32', undefined],
  [{}, 'linux', undefined],
])('%j on %s watches %j', (settings, platform, args) => {
  const { focus, started } = aFocusWatch(settings, platform);
  focus.start();
  focus.start();
  expect([started[0]?.args.slice(-2), started.length, focus.running()]).toEqual([args, args ? 1 : 0, Boolean(args)]);
});

test('at the limit the pet asks, held back while it would disturb; the answer quiets it and is counted', async () => {
  const w = aFocusWatch();
  w.focus.start();
  w.app.panelOpen = true;
  await w.watch(11.5);
  // The 10-minute limit passes within these 11.5 minutes, and the delay is logged once, not for
  // each later line.
  expect([w.said('focus return adiado'), w.pushed]).toEqual([[{ motivo: 'painel aberto', site: 'youtube', activeMinutes: 10 }], []]);
  w.app.panelOpen = false;
  await w.watch(0.5);
  expect(w.pushed).toEqual([['nudge', { kind: 'focus-drift', site: 'youtube', label: 'YouTube', minutes: 12, open: 1 }]]);

  // `later` leaves no count at all, while `Work` is taken in lower case and, with no site given,
  // credited to the site of the last notice.
  w.focus.answer('later');
  w.focus.answer('Work');
  expect(w.kept.settings.focus_guard_stats).toEqual({ youtube: { work: 1 } });
  w.kept.failing = true;
  w.focus.answer('break', 'instagram');
  w.focus.answer('ignored');
  expect(w.counted).toEqual({ focus_warned: 1, focus_work: 1, focus_break: 1, focus_ignored: 1 });
  expect(w.said('focus choice stats save error')).toEqual(['disk full']);
  expect(w.said('focus return choice').at(-1)).toEqual({ site: 'other', decision: 'ignored' });
  await w.watch(11);
  expect(w.pushed).toHaveLength(1);
});

test.each<[string, (w: ReturnType<typeof aFocusWatch>) => unknown]>([
  ['desligado', (w) => Object.assign(w.kept.settings, { focus_guard_consent: false })],
  ['pet escondido', (w) => Object.assign(w.now, { visible: false, free: false })],
  ['foco em andamento', (w) => w.focus.setSession(true)],
  ['fora do horario', (w) => Object.assign(w.kept.settings, { focus_guard_start_hour: 20, focus_guard_end_hour: 2 })],
  ['reuniao', (w) => Object.assign(w.now, { free: false })],
  ['nenhuma tarefa aberta', (w) => Object.assign(w.now, { tasks: [task('m', { isMeeting: true })] })],
])('held back: %s', async (motivo, hold) => {
  const w = aFocusWatch();
  w.focus.start();
  // The hold comes after the start, so the reason is judged at the limit. A hidden pet outranks a
  // meeting, as that case sets both. Hours 20 to 2 cross midnight and leave out 10:00.
  hold(w);
  await w.watch(10.5);
  expect([w.said('focus return adiado').map((held) => held.motivo), w.pushed]).toEqual([[motivo], []]);
});

test('two warnings are 45 minutes apart', async () => {
  const w = aFocusWatch();
  w.focus.start();
  await w.watch(10.5);
  // The first warning came by 10:10:30. The second stretch ends at 10:54, still under 45 minutes
  // after it, so it is held back; two more minutes lead to 10:56 and the second notice.
  w.now.at += 33 * MINUTE;
  await w.watch(10.5);
  expect([w.pushed.length, w.said('focus return adiado')[0].motivo]).toEqual([1, 'aviso recente']);
  await w.watch(2);
  expect(w.pushed).toHaveLength(2);
});

test('a helper that dies is started again, unless its end was wanted', async () => {
  const w = aFocusWatch();
  w.focus.start();
  for (const wait of [5000, 10_000]) {
    w.started.at(-1)!.exit(3, 'x');
    await until(() => !w.focus.running());
    expect(w.said('focus sentinel restart agendado').at(-1)).toMatchObject({ emMs: wait, code: 3 });
    vi.advanceTimersByTime(wait);
    expect(w.focus.running()).toBe(true);
  }
  w.focus.stop();
  await until(() => w.said('focus sentinel helper exit').length === 3);
  // Far longer than either wait above, so a restart still pending after `stop` would show as a
  // fourth helper.
  vi.advanceTimersByTime(10 * MINUTE);
  expect([w.started.length, w.focus.running()]).toEqual([3, false]);
});

test.each([
  [undefined, 5, 3, true],
  ['', '', 3, true],
  [8, 8, 3, true],
  [22, 2, 1, true],
  [22, 2, 2, false],
  [8, 19, 18, true],
  [8, 19, 19, false],
])('from %s to %s, at %i: %s', (focus_guard_start_hour, focus_guard_end_hour, hour, expected) => {
  // Minute 59 shows that whole hours are compared and that the end hour is left out: 8 to 19 holds
  // at 18:59 but not at 19:59. From 22 to 2 crosses midnight, and equal or empty hours set no
  // limit.
  expect(focusGuardWorkHours({ focus_guard_start_hour, focus_guard_end_hour }, new Date(2026, 2, 10, hour, 59))).toBe(expected);
});
