/*
 * Drives the automatic update flow over a recording updater and fake timers, so no installer runs
 * and six hours pass at once. The helper puts the recorder into the test app's shell before
 * setupAutoUpdate is called, since the first check comes right then. Tests fire updater events and
 * read back checks, installs and app state. What happens to a download depends on the uptime
 * passed in, the idle seconds and the app's flags.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { RecordingUpdater } from '../../../desktop/shell/recording.ts';
import { createUpdates } from '../../../desktop/tray/updates.ts';
import { testApp } from '../app/test-app.ts';

const MINUTE = 60_000;
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

function start({ uptime = 1000, settings = {}, args = [] as string[] } = {}) {
  const t = testApp({ settings, args });
  const updater = new RecordingUpdater();
  t.shell.updates = updater;
  const updates = createUpdates(t.app, { flush: () => {}, uptime: () => uptime });
  updates.setupAutoUpdate();
  return { ...t, ...updates, updater };
}
const idle = async (t: ReturnType<typeof start>, seconds: number) => {
  t.shell.idle = seconds;
  await vi.advanceTimersByTimeAsync(5 * MINUTE);
};

test('it looks at the start, every six hours and after a sleep, and says what it finds', async () => {
  const t = start();
  expect(t.updater.checks).toBe(1);
  t.shell.fire('resume');
  await vi.advanceTimersByTimeAsync(30_000);
  expect(t.updater.checks).toBe(2);
  // Six hours hold exactly one more check, so waking up must not leave a second interval running
  // beside the first.
  await vi.advanceTimersByTimeAsync(6 * 60 * MINUTE);
  expect(t.updater.checks).toBe(3);
  t.updater.fire('downloaded', '0.7.0');
  expect(t.app.update).toMatchObject({ ready: true, version: '0.7.0', installing: false });
  expect(t.shell.notices[0]!.slice(0, 2)).toEqual(['Pevanto atualizado ✨', 'Nova versão pronta — clique para reiniciar e aplicar.']);
});

test('right after the start it installs at once, but never the same version twice', () => {
  // An uptime of 120 still counts as right after the start; the 200 of the next test no longer
  // does.
  const first = start({ uptime: 120 });
  first.updater.fire('downloaded', '0.7.0');
  expect([first.updater.installs, first.app.isQuitting, first.counted.update_boot_install]).toEqual([[{ silent: true }], true, 1]);
  // The settings kept by the first run carry the version already tried into the next one.
  const again = start({ uptime: 5, settings: first.kept.settings });
  again.updater.fire('downloaded', '0.7.0');
  expect(again.updater.installs).toEqual([]);
  const newer = start({ uptime: 5, settings: first.kept.settings });
  newer.updater.fire('downloaded', '0.7.1');
  expect(newer.updater.installs).toHaveLength(1);
});

test('later it waits until nobody is there', async () => {
  const t = start({ uptime: 200 });
  t.updater.fire('downloaded', '0.7.0');
  // 29 minutes are too short. 31 would do, but first the open panel and then the capture hold the
  // install back. Exactly 30 with both flags off is enough.
  await idle(t, 29 * 60);
  t.app.panelOpen = true;
  await idle(t, 31 * 60);
  t.app.panelOpen = false;
  t.app.capturing = true;
  await idle(t, 31 * 60);
  expect(t.updater.installs).toEqual([]);
  t.app.capturing = false;
  await idle(t, 30 * 60);
  expect(t.updater.installs).toEqual([{ silent: true }]);
});

test('of many requests only the first counts; an installer that fails leaves the update ready', () => {
  const t = start();
  t.updater.fire('downloaded', '0.7.0');
  for (let i = 0; i < 6; i++) t.installUpdate();
  expect([t.app.update.clicksAccepted, t.updater.installs]).toEqual([1, []]);
  vi.advanceTimersByTime(1200);
  expect([t.updater.installs, t.app.isQuitting]).toEqual([[{ silent: false }], true]);
  // The error comes after isQuitting was set, so it has to be taken back along with installing, or
  // no later request would be accepted.
  t.updater.fire('error', 'no space');
  expect([t.app.isQuitting, t.app.update.installing, t.app.update.ready]).toEqual([false, false, true]);
  vi.spyOn(t.updater, 'install').mockImplementation(() => {
    throw new Error('locked');
  });
  t.installUpdate();
  vi.advanceTimersByTime(1200);
  expect([t.app.isQuitting, t.app.update.installing]).toEqual([false, false]);
  expect(t.logged.at(-1)).toEqual(['update ERRO ao instalar', 'locked']);
});

test('a scripted run only counts the click', () => {
  const t = start({ args: ['--shot'] });
  t.installUpdate();
  vi.advanceTimersByTime(5000);
  expect([t.app.update.clicksAccepted, t.updater.installs, t.app.isQuitting]).toEqual([1, [], false]);
});
