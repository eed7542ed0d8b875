/**
 * A scripted run of the real program: it opens the panel, walks one named view, takes pictures, and ends with 0 when
 * every check held. `--shot --shot-view=NAME`.
 */
import type { App } from '../app/app.ts';
import type { ShellWindow } from '../shell/shell.ts';
import { MINUTE } from '../time/durations.ts';
import { FH, FW, SMALL } from '../window/geometry.ts';
import { createSteps, type ShotOptions, type Steps } from './steps.ts';
import { shotSwitches } from './switches.ts';
import { VIEWS } from './views.ts';

/**
 * The longest wait for the first load. A page that never reports 'loaded' ends the run with a
 * failure instead of leaving it hanging.
 */
const LOADS_WITHIN = MINUTE;

/** Runs with each new window, once, from its first load on. */
export function createShotRun(app: App, o: ShotOptions & { anchor: () => unknown }) {
  const { shell, args } = app;
  const asked = shotSwitches(args);
  // Accepts whatever was thrown: the stack if there is one, then the message, then the value
  // itself, so a thrown string is still printed. The process exits with 1 after 300 ms.
  function fail(e: unknown) {
    console.error('shot test failed', (e as Error)?.stack ?? (e as Error)?.message ?? e);
    setTimeout(() => shell.exit(1), 300);
  }
  return (window: ShellWindow) => {
    const late = setTimeout(() => fail(new Error('the page did not load')), LOADS_WITHIN);
    let begun = false;
    window.on('loaded', () => {
      // A reload reports 'loaded' again. Without this flag a second flow would click through the
      // same window while the first is still at work.
      if (begun) return;
      begun = true;
      clearTimeout(late);
      flow(createSteps(app, o), asked, o.anchor).then(() => setTimeout(() => shell.quit(), 300), fail);
    });
  };
}

async function flow(s: Steps, asked: ReturnType<typeof shotSwitches>, anchor: () => unknown) {
  const { window, wait } = s;
  s.stepAside();
  window.show(false);
  await wait(1400);
  await s.openPanel();
  await wait(900);
  await s.until(s.panelOpen, 'pet click did not open the panel');
  // Comes before the view because it needs the panel open; it closes the panel and opens it again,
  // so the view still finds it open.
  if (asked.resize) await resizeCheck(s, anchor);
  if (asked.view) {
    await s.clickIfThere('.triage-later');
    await wait(250);
    // Only the table's own keys count, so a name like 'toString' is not taken for a view. An
    // unknown name runs no view, and the run goes on to the picture.
    if (Object.hasOwn(VIEWS, asked.view)) await VIEWS[asked.view]!(s);
    await wait(500);
  }
  if (asked.drag) await dragCheck(s, asked.dragTop);
  await s.picture('app_shot');
  if (asked.dragTop) {
    await drag(s, { x: 2400, y: 1400 });
    await wait(150);
  }
}

async function resizeCheck(s: Steps, anchor: () => unknown) {
  const { window, wait, check } = s;
  const linux = s.app.platform === 'linux';
  const bounds = () => window.getBounds();
  const same = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b);
  // A copy, because a live object would later be compared with itself and could never show a
  // change.
  const place = structuredClone(anchor());
  const initial = bounds();
  check(await s.count('.pet-hit'), 'pet button not found');
  await s.clickPet();
  await wait(350);
  const small = bounds();
  if (linux) check(small.width <= SMALL.width + 6 && small.height <= SMALL.height + 6, 'closed Linux window did not shrink');
  else check(same(small, initial), 'fixed desktop window moved or resized when panel closed');
  await s.clickPet();
  await wait(350);
  const full = bounds();
  // The window cannot outgrow the work area. If that is 600 high and FH is larger, a height of 594
  // already passes, given the 6 pixels of tolerance.
  const room = Math.min(FH, s.app.shell.displays()[0]!.workArea.height);
  check(full.width >= FW - 6 && full.height >= room - 6, 'open window did not grow');
  check(linux || same(full, initial), 'fixed desktop window moved or resized when panel opened');
  check(same(anchor(), place), 'resize moved the pet anchor');
  s.print(linux ? 'window resize test' : 'window fixed-size test', initial, small, full, place);
}

async function dragCheck(s: Steps, top: boolean) {
  // Moves the pet down and right first, so the long pull up and left that follows has room to
  // travel.
  if (top) {
    await drag(s, { x: 1800, y: 1000 });
    await s.wait(250);
  }
  const before = s.window.getBounds();
  await drag(s, top ? { x: -1500, y: -250 } : { x: 420, y: 440 });
  await s.wait(250);
  const after = s.window.getBounds();
  // A change on one axis is enough, so a window stopped by a screen edge on the other still
  // passes.
  s.check(after.x !== before.x || after.y !== before.y, 'pet drag did not move the window');
  s.print('pet drag test', before, after);
}

/** As the page's own drag calls them. */
const drag = (s: Steps, to: { x: number; y: number }) =>
  s.page((to) => {
    // The drag starts at 500, 500 and `to` is where the pointer ends, not a distance: { x: 420, y:
    // 440 } is a pull of 80 left and 60 up.
    petAPI.dragStart({ x: 500, y: 500 });
    petAPI.dragMove(to);
    petAPI.dragEnd();
  }, to);

/**
 * Gives the page's global a type and creates nothing here, so it may be used only inside functions
 * that run in the page.
 */
declare const petAPI: import('../bridge/brain.ts').PetAPI;
