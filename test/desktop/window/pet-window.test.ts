/*
 * Runs the pet's window against a recording shell, with fake time that begins at ten in the
 * morning on 22 December 2026. Tests play the page by calling the window's handlers through tell,
 * and the system by firing events on window or shell. They then read bounds, visibility, pushed
 * messages, saved settings and counts. Most begin with "ready", since the window stays hidden
 * until then or until its time limit.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { RecordingShell } from '../../../desktop/shell/recording.ts';
import { createPetWindow } from '../../../desktop/window/pet-window.ts';
import { snoozeTime } from '../../../desktop/window/snooze.ts';
import { testApp } from '../app/test-app.ts';

beforeEach(() => void vi.useFakeTimers({ now: new Date(2026, 11, 22, 10) }));
afterEach(() => void vi.useRealTimers());

function start(options: Parameters<typeof testApp>[0] = {}, before = (_shell: RecordingShell) => {}) {
  const t = testApp(options);
  // This has to come before the window is made, because its first bounds depend on the screens
  // known at that moment.
  before(t.shell);
  const pet = createPetWindow(t.app, { boot: () => null });
  pet.createWindow();
  const window = t.shell.windows[0]!;
  const tell = pet.handlers as Record<string, (...args: any[]) => any>;
  return { ...t, pet, window, tell, pushes: (name: string) => window.pushed.filter((p) => p[0] === name).map((p) => p[1]) };
}

test('the window shows itself when it is ready, else after 8 seconds', () => {
  const ready = start();
  expect(ready.window.visible).toBe(false);
  ready.window.fire('ready');
  expect([ready.window.visible, ready.window.onTop, ready.pushes('pet-layout')]).toEqual([
    true,
    1,
    [{ horizontal: 'left', vertical: 'above' }],
  ]);
  // A page that never gets ready must not leave the program running unseen.
  const late = start();
  vi.advanceTimersByTime(7999);
  expect(late.window.visible).toBe(false);
  vi.advanceTimersByTime(1);
  expect(late.window.visible).toBe(true);
});

test('closing hides the pet; while the program quits the window goes', () => {
  const { window, app, counted, shell } = start();
  window.fire('ready');
  window.close();
  expect([app.win === window, window.visible, counted.pet_hidden]).toEqual([true, false, 1]);
  app.showPet();
  expect(window.visible).toBe(true);
  // Unlike close, destroy isn't turned into hiding, so showPet finds no window and has to make a
  // second one.
  window.destroy();
  app.showPet();
  expect(shell.windows).toHaveLength(2);
  app.isQuitting = true;
  shell.windows[1]!.close();
  expect(app.win).toBe(null);
});

// Both endings are counted, but only the crash is answered with a reload.
test.each([
  ['crashed', 1],
  ['clean-exit', 0],
])('a page whose process ended (%s) is loaded again %i times', (reason, reloads) => {
  const { window, counted } = start();
  window.fire('gone', reason, 5);
  vi.advanceTimersByTime(2000);
  expect([window.reloads, counted.renderer_crashed]).toEqual([reloads, 1]);
});

test('clicks pass through outside the pet, and the page hears where the cursor is', () => {
  const { window, shell, tell, pet, pushes } = start();
  pet.startClickThrough();
  window.fire('ready');
  const at = (x: number, y: number) => {
    // The pointer is in screen coordinates and the region in those of the window, so the window's
    // corner is added. The 120 ms give the regular look at the pointer time to run.
    shell.pointer = { x: window.bounds.x + x, y: window.bounds.y + y };
    vi.advanceTimersByTime(120);
    return window.ignoresMouse;
  };
  expect(at(5, 5)).toBe(false); // the page has named no region yet
  tell['pet-region']!({ x: 100, y: 200, w: 50, h: 60 });
  // Both edges belong to the region: x from 100 to 150 and y from 200 to 260 take clicks, while 99
  // and 151 let them through.
  expect([at(99, 200), at(100, 200), at(150, 260), at(151, 260)]).toEqual([true, false, false, true]);
  expect(pushes('pet-cursor')).toEqual([]);
  tell['watch-pet-cursor']!(true);
  // Three looks give two messages, as a cursor that stands still isn't told again.
  at(10, 20);
  at(10, 20);
  at(11, 20);
  expect(pushes('pet-cursor')).toEqual([
    { x: 10, y: 20 },
    { x: 11, y: 20 },
  ]);
  tell['drag-start']!({ x: 0, y: 0 });
  expect([window.ignoresMouse, at(0, 0)]).toEqual([false, false]); // the drag owns the mouse
});

test('on Linux the window is small while the panel is closed, and the pet stays where it is', () => {
  const { window, tell, counted } = start({ platform: 'linux' });
  window.fire('ready');
  // The small and the full window share their lower right corner, 1600 + 320 = 1490 + 430 = 1920,
  // which is why the pet doesn't jump when the panel opens.
  expect(window.bounds).toEqual({ x: 1600, y: 540, width: 320, height: 500 });
  tell['panel-state']!(true);
  // Saying again that the panel is open must not count as a second opening.
  tell['panel-state']!(true);
  expect([window.bounds, counted.panel_opened]).toEqual([{ x: 1490, y: 260, width: 430, height: 780 }, 1]);
  const elsewhere = start();
  elsewhere.window.fire('ready');
  elsewhere.tell['panel-state']!(true);
  expect(elsewhere.window.bounds).toEqual({ x: 1490, y: 260, width: 430, height: 780 });
});

test('a drag moves pet and window, turns the panel, and is saved once, at its end', () => {
  const { window, tell, kept, pushes } = start({ settings: { pet_anchor: { x: '1500', y: 1026 }, other: 1 } });
  window.fire('ready');
  const { x, y } = window.bounds;
  tell['drag-start']!({ x: 500, y: 500 });
  tell['drag-move']!({ x: 420, y: 440 });
  // A move without a proper number is ignored, so the window stays at the 80 and 60 of the move
  // before.
  tell['drag-move']!({ x: Number.NaN, y: 0 });
  expect(window.bounds).toMatchObject({ x: x - 80, y: y - 60 });
  expect(kept.settings.pet_anchor.y).toBe(1026);
  // This point lies 2000 to the left of the start and 1450 above it, far off the screen. The
  // anchor is held at 147, 147, where only right and below have room. Saving it leaves the other
  // settings alone.
  tell['drag-move']!({ x: -1500, y: -950 });
  tell['drag-end']!();
  expect(kept.settings).toEqual({ pet_anchor: { x: 147, y: 147 }, other: 1 });
  expect(pushes('pet-layout').at(-1)).toEqual({ horizontal: 'right', vertical: 'below' });
});

// Zero and unknown words give 15 minutes; other numbers are held between 1 and 1440. From two in
// the morning, "tomorrow" is 30 hours away, at eight the next day.
test.each([
  [0, 15],
  ['soon', 15],
  [5000, 1440],
  [-3, 1],
  [60, 60],
  ['tomorrow', 30 * 60],
])('a snooze of %s lasts %i minutes', (asked, minutes) => {
  expect(snoozeTime(asked, new Date(2026, 11, 22, 2))).toBe(minutes * 60_000);
});

test('a low screen holds the whole window, from its first moment', () => {
  const laptop = { x: 0, y: 0, width: 1280, height: 672 };
  const { window, tell } = start({}, (shell) => {
    shell.screens = [{ bounds: { ...laptop, height: 720 }, workArea: laptop, scale: 1.5 }];
  });
  // The work area is 672 high, so the window is cut from 780 to that.
  expect(window.bounds).toEqual({ x: 850, y: 0, width: 430, height: 672 });
  tell['drag-start']!({ x: 0, y: 0 });
  tell['drag-move']!({ x: 0, y: -60 });
  expect(window.bounds).toMatchObject({ y: -60, height: 672 }); // a drag only moves it
  tell['drag-end']!();
  // Once the drag ends the window is fitted again: its lower edge went up from 672 to 612, and
  // with the top at 0 that is the height left.
  expect(window.bounds).toMatchObject({ y: 0, height: 612 });
});

test('a pet whose screen was unplugged is called to another one, and goes home when its own is back', () => {
  const { window, app, shell, kept, pushes } = start({ settings: { pet_anchor: { x: 3000, y: 300 } } }, (shell) => {
    const area = { x: 1920, y: 0, width: 1920, height: 1080 };
    shell.screens.push({ bounds: area, workArea: area, scale: 1 });
  });
  const home = { ...window.bounds };
  const [first, second] = shell.screens;
  shell.screens = [first!];
  app.showPet();
  // The anchor comes in to x 1906. Its y of 300 can stay, with the panel opening below it.
  expect(window.bounds).toMatchObject({ x: 1906 + 14 - 430, y: 300 - 147 });
  // The move to the other screen is not saved. The stored place is what brings the pet home on the
  // next showPet.
  expect(kept.settings).toEqual({ pet_anchor: { x: 3000, y: 300 } });
  shell.screens = [first!, second!];
  app.showPet();
  expect(window.bounds).toEqual(home);
  expect(pushes('pet-layout').length).toBeGreaterThan(0);
});

test('only a pet that was called takes the keyboard', () => {
  const { window, app, tell } = start();
  window.fire('ready');
  expect([window.visible, window.focused]).toEqual([true, false]);
  app.showPet({ called: true });
  expect(window.focused).toBe(true);
  tell['snooze-pet']!(15);
  vi.advanceTimersByTime(15 * 60_000);
  // A pet that returns by itself must not take the keyboard from whatever the person is typing in.
  expect([window.visible, window.focused]).toEqual([true, false]);
});

test('a snooze goes by the clock, also when the computer slept', () => {
  const { window, tell } = start();
  window.fire('ready');
  tell['snooze-pet']!('tomorrow');
  // Setting the clock fires no timers, just as a sleeping computer fires none. The snooze ends at
  // eight, so a single timer of 22 hours would come almost a day late.
  vi.setSystemTime(new Date(2026, 11, 23, 7, 59));
  vi.advanceTimersByTime(59_000);
  expect(window.visible).toBe(false);
  vi.advanceTimersByTime(61_000);
  expect(window.visible).toBe(true);
});

test('a snoozed pet comes back by itself, unless somebody called it before', () => {
  const { window, tell, app, counted } = start();
  window.fire('ready');
  tell['snooze-pet']!(15);
  expect([window.visible, counted.ring_used]).toEqual([false, 1]);
  vi.advanceTimersByTime(15 * 60_000);
  expect(window.visible).toBe(true);
  tell['snooze-pet']!(15);
  // Calling the pet ends the snooze. The hiding after it is a plain one, and no timer left over
  // may undo it.
  app.showPet();
  app.hidePet();
  vi.advanceTimersByTime(60 * 60_000);
  expect(window.visible).toBe(false);
});

test('the pet rests while nobody can see it', async () => {
  const { window, shell, pet, pushes } = start();
  pet.setupPetRest();
  window.fire('ready');
  // Lock, suspend and hiding are three reasons to rest but give one message, for the page hears
  // only of changes. It is awake again after resume and show, although no unlock was fired.
  shell.fire('lock');
  shell.fire('suspend');
  window.hide();
  shell.fire('resume');
  window.show();
  shell.idle = 179;
  await vi.advanceTimersByTimeAsync(20_000);
  expect(pushes('pet-rest')).toEqual([true, false]);
  // Rest begins at 180 seconds without input, and 179 is still too short.
  shell.idle = 180;
  await vi.advanceTimersByTimeAsync(20_000);
  expect(pushes('pet-rest')).toEqual([true, false, true]);
});

test('a change of look reopens the program once a minute at most, and only once it is saved', () => {
  const now = Date.now();
  const ask = (settings: object, { failing = false, pixel = true, env = {} } = {}) => {
    const t = start({ args: ['.', '--roupa-nova'], env, settings });
    // Saving fails only from here on, so the start itself is not disturbed. Without a saved look
    // the program would reopen just as it was.
    t.kept.failing = failing;
    t.tell['set-pet-leve']!(pixel);
    return t.shell.asked.filter(([what]) => what === 'relaunch' || what === 'quit');
  };
  expect(ask({})).toEqual([['relaunch', '/opt/pevanto', ['.', '--roupa-nova']], ['quit']]);
  // Inside an AppImage the running program lies in a temporary mount, so the file named by
  // APPIMAGE has to be started instead.
  expect(ask({}, { env: { APPIMAGE: '/home/me/P.AppImage' } })[0]![1]).toBe('/home/me/P.AppImage');
  expect(ask({ pet_leve_em: now - 59_999 })).toEqual([]);
  expect(ask({ pet_leve_em: now - 60_000 })).toHaveLength(2);
  expect(ask({}, { pixel: false })).toEqual([]);
  expect(ask({}, { failing: true })).toEqual([]);
});

test('a look asked for within that minute comes when it is over, unless it was taken back', () => {
  // The last change was 20 seconds ago, which leaves 40. The wait runs from that change and not
  // from the request, so asking 1 ms before its end is early enough.
  const { tell, shell } = start({ settings: { pet_leve_em: Date.now() - 20_000 } });
  const reopened = () => shell.asked.some(([what]) => what === 'relaunch');
  tell['set-pet-leve']!(true);
  tell['set-pet-leve']!(false);
  vi.advanceTimersByTime(39_999);
  tell['set-pet-leve']!(true);
  expect(reopened()).toBe(false);
  vi.advanceTimersByTime(1);
  expect(reopened()).toBe(true);
});

test("the page's errors reach the log cut short", () => {
  const { tell, logged, counted } = start();
  // The kind is cut to 12 characters and the message to 160, the 3 of "a b" and 157 more. A run of
  // line breaks becomes one space, which keeps an error on one line of the log.
  tell['report-error']!({ kind: 'rejection-and-more', name: 'TypeError', msg: `a\r\n\nb${'x'.repeat(200)}` });
  tell['report-error']!(null);
  expect(logged.slice(-2)).toEqual([
    ['tela ERRO', { tipo: 'rejection-an', nome: 'TypeError', msg: `a b${'x'.repeat(157)}`, onde: '' }],
    ['tela ERRO', { tipo: '', nome: '', msg: '', onde: '' }],
  ]);
  expect(counted.renderer_errors).toBe(2);
});
