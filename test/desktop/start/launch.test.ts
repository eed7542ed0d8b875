/*
 * Tests what is decided around the start of the program: whether this copy goes on, reopens itself
 * or ends, what the page may use, and how starting at login is set up. RecordingShell writes down
 * what it is asked instead of doing it, so the launch cases compare a list of requests. The login
 * test works in a temporary home folder.
 */
import { mkdtempSync, readFileSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { readStart } from '../../../desktop/app/app.ts';
import { RecordingShell } from '../../../desktop/shell/recording.ts';
import { launch } from '../../../desktop/start/launch.ts';
import { applyOpenAtLogin, autostartEntry } from '../../../desktop/start/start-at-login.ts';
import { mayUse } from '../../../desktop/window/permissions.ts';

async function start(env: Record<string, string>, { args = ['.'], platform = 'linux', alone = true } = {}) {
  const shell = new RecordingShell();
  shell.alone = alone;
  // A returned function means that this copy goes on. The loaded main does nothing, so no real
  // program starts behind it.
  const goesOn = !!(await launch(shell, readStart(args, env, platform), { load: async () => ({ main: () => async () => {} }) }));
  // Switches are left out, so that the cases list just the steps that decide the start.
  return { goesOn, asked: shell.asked.filter(([what]) => what !== 'addSwitch') };
}

/**
 * The added switch also ends the circle: a copy that already carries it goes straight to the lock,
 * as "the reopened copy" shows.
 */
const reopened = [
  ['relaunch', '/opt/pevanto', ['.', '--ozone-platform=x11']],
  ['exit', 0],
];
const alone = [['lock'], ['ready']];
// Either variable marks a Wayland session, but on Linux alone. An AppImage is reopened by its own
// path. A scripted run takes no lock, so it can work beside another copy. The order is compared
// too: the profile folder has to be set before the lock is asked for.
test.each([
  ['Wayland', { XDG_SESSION_TYPE: 'wayland' }, {}, reopened],
  ['Wayland, from an AppImage', { WAYLAND_DISPLAY: 'w', APPIMAGE: '/a' }, {}, [['relaunch', '/a', reopened[0]![2]], reopened[1]]],
  ['Wayland, as wanted', { XDG_SESSION_TYPE: 'wayland', PEVANTO_WAYLAND: '1' }, {}, alone],
  ['the reopened copy', { XDG_SESSION_TYPE: 'wayland' }, { args: ['.', '--ozone-platform=x11'] }, alone],
  ['Windows', { WAYLAND_DISPLAY: 'w' }, { platform: 'win32' }, alone],
  ['a second copy', {}, { alone: false }, [['lock'], ['exit', 0]]],
  ['a scripted run beside another copy', {}, { alone: false, args: ['--shot'] }, [['ready']]],
  ['a profile of its own', { PEVANTO_USER_DATA_DIR: '/tmp/p/' }, {}, [['setProfileFolder', '/tmp/p'], ...alone]],
])('%s', async (_name, env, options, wanted) => {
  const { asked, goesOn } = await start(env as Record<string, string>, options);
  expect(asked).toEqual(wanted);
  expect(goesOn).toBe(!asked.some(([what]) => what === 'exit'));
});

test('the microphone is for the own page alone', () => {
  // The list must be exactly audio: one with video added and an empty one are both refused.
  const may = (address: string, media: string[], permission = 'media') => mayUse('page://pevanto/')({ permission, address, media });
  expect(may('page://pevanto/index.html', ['audio'])).toBe(true);
  expect(may('page://pevanto/index.html', ['audio', 'video'])).toBe(false);
  expect(may('page://pevanto/index.html', [])).toBe(false);
  expect(may('page://pevanto/index.html', ['audio'], 'geolocation')).toBe(false);
  expect(may('file:///home/me/download.html', ['audio'])).toBe(false);
});

test('the autostart entry names the program, whatever its path holds', () => {
  expect(autostartEntry('/opt/pevanto/pevanto')).toBe(
    '[Desktop Entry]\nType=Application\nName=Pevanto\nExec="/opt/pevanto/pevanto"\nX-GNOME-Autostart-enabled=true\n',
  );
  // Two layers of escaping meet here: quoting puts a backslash before $, " and \, and the file
  // format then doubles each backslash. So $ becomes \\$, " becomes \\", one backslash becomes
  // four, and % becomes %%.
  expect(autostartEntry('/a b/$x"\\50%')).toContain('Exec="/a b/\\\\$x\\\\"\\\\\\\\50%%"\n');
});

test('only the installed program starts with the system', () => {
  const home = mkdtempSync(join(tmpdir(), 'home-'));
  const shell = new RecordingShell();
  const on = (wanted: boolean, platform = 'linux') => applyOpenAtLogin({ shell, env: {}, platform }, wanted, home);
  const entry = () => {
    try {
      return readFileSync(join(home, '.config/autostart/pevanto.desktop'), 'utf8');
    } catch {
      return null;
    }
  };
  on(true);
  expect(entry()).toBe(null);
  shell.facts.installed = true;
  on(true);
  expect(entry()).toContain('/opt/pevanto');
  on(false);
  // The second time there is no entry left to remove, and that must not throw.
  on(false);
  expect(entry()).toBe(null);
  on(true, 'win32');
  // Windows goes through the shell; the Linux calls before it worked on the file and asked the
  // shell nothing.
  expect(shell.asked).toEqual([['startAtLogin', true]]);
  // A plain file stands where the home folder should be, so no folder can be made below it. The
  // failure must not reach the caller.
  writeFileSync(join(home, 'file'), '');
  expect(() => applyOpenAtLogin({ shell, env: {}, platform: 'linux' }, true, join(home, 'file'))).not.toThrow();
});
