/*
 * Covers two things that depend on the time: reminders that fall due, and a time zone that changes
 * while the program runs. The first moves a clock by hand and reads the notices from a recording
 * shell. The second runs a script in a process with an /etc of its own, so the zone can be
 * switched without touching the computer's.
 */
import { spawnSync } from 'node:child_process';
import { buildSync } from 'esbuild';
import { expect, test } from 'vitest';
import { createReminders } from '../../../desktop/start/minute-jobs.ts';
import { createPetWindow } from '../../../desktop/window/pet-window.ts';
import { testApp } from '../app/test-app.ts';
import { aDay, HOUR, MORNING, task } from '../day/a-day.ts';

test('the hour of "lembrar em 1h" is told once, also when the program was closed as it came', () => {
  const { app, shell } = testApp();
  createPetWindow(app, { boot: () => null }).createWindow();
  const [window] = shell.windows;
  // The last task's hour comes as well, but it is done, so no notice may name it.
  let day = aDay({ tasks: [task('call'), task('buy'), task('pay'), task('done before', { snoozedUntil: MORNING + HOUR, done: true })] });
  let now = MORNING;
  // Reads "day" at the moment of the call, so it has to be called again after the restart; "now"
  // is read anew at each tick.
  const begin = () => createReminders({ app, day, clock: () => now });
  let remind = begin();
  day.setSnoozedUntil('call', MORNING + HOUR);
  day.setSnoozedUntil('buy', MORNING + 2 * HOUR);
  day.setSnoozedUntil('pay', MORNING + 3 * HOUR);
  remind();
  expect([shell.notices, window!.visible]).toEqual([[], false]);
  now += HOUR;
  remind();
  remind();
  expect(shell.notices).toEqual([['Você pediu pra lembrar', 'call']]);
  expect([window!.visible, window!.focused]).toEqual([true, false]); // the person may be typing elsewhere

  // Now it is ten hours after MORNING, so the hours of "buy" (2) and "pay" (3) passed while closed
  // and share one notice. "call" isn't repeated, so having been told must outlast the restart.
  now += 9 * HOUR;
  day = day.restart();
  remind = begin();
  remind();
  remind();
  expect(shell.notices.slice(1)).toEqual([['Você pediu pra lembrar', 'buy\npay']]);
});

/** An /etc of its own that holds nothing: without it the script doesn't begin. */
const EMPTY_ETC = 'mount -t tmpfs none /etc && exec "$0" --input-type=module --eval "$1"';
const ownFolders = ['--map-root-user', '--mount'];
/**
 * Tries the very mount the test needs, as not every system lets an ordinary user do it.
 */
const hasFolders = spawnSync('unshare', [...ownFolders, 'mount', '-t', 'tmpfs', 'none', '/etc']).status === 0;

test.skipIf(!hasFolders)('a running program follows the computer into another time zone', () => {
  const { text } = buildSync({ entryPoints: ['desktop/time/time-zone.ts'], format: 'esm', write: false }).outputFiles[0]!;
  // Time zero is 9 o'clock in Tokyo (UTC+9) and 21 o'clock the day before in São Paulo (UTC-3).
  // The middle 9 shows that swapping the link alone changes nothing in a running process until
  // followTimeZone() is called.
  const script = `${text}
    import { renameSync, symlinkSync } from 'node:fs';
    const hour = () => new Date(0).getHours();
    symlinkSync('/usr/share/zoneinfo/Asia/Tokyo', '/etc/localtime'); // refused where there is one
    followTimeZone();
    const home = hour();
    symlinkSync('/usr/share/zoneinfo/America/Sao_Paulo', '/etc/next');
    renameSync('/etc/next', '/etc/localtime');
    const before = hour();
    followTimeZone();
    console.log(home, before, hour());`;
  const env = { PATH: process.env.PATH }; // no TZ
  const { stdout } = spawnSync('unshare', [...ownFolders, 'sh', '-c', EMPTY_ETC, process.execPath, script], { env, encoding: 'utf8' });
  expect(stdout).toBe('9 9 21\n');
});
