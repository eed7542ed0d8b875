/** The live pets as any page of the site mounts them, over renderers that only note what they are to draw. */
import { expect, test } from 'vitest';
import type { SitePetOptions } from '../../site/pets/site-pet.ts';
import { openSite, type SiteOptions, type SitePage } from './site-page.ts';

/**
 * This lives on the page's global object, where the fake renderers write and the tests read: the
 * states drawn, in order, and the functions that let waiting renderers become ready.
 */
interface Lab {
  drawn: any[];
  ready: (() => void)[];
}
/**
 * `now` comes after the caller's options, so the clock is paused in each of these tests and moves
 * only through `runFor`.
 */
async function mount(options: SitePetOptions | undefined, more: SiteOptions & { waits?: boolean } = {}) {
  const { waits = false, ...context } = more;
  const page = await openSite('/terms.html', { ...context, now: '2026-10-05T10:00' });
  await page.evaluate((waits) => {
    const lab: Lab = { drawn: [], ready: [] };
    const create = (pet: string) => () => ({
      ready: waits ? new Promise<void>((done) => lab.ready.push(done)) : Promise.resolve(),
      draw: (state: object) => lab.drawn.push({ pet, ...state }),
    });
    // The fake renderers must be in place before the pets' script is added and `mount` is called,
    // so that the pets draw through them.
    Object.assign(globalThis, {
      lab,
      ZalmirGL: { create: create('pevanto') },
      LunaGL: { create: create('luna') },
      LUNA64: { phaseFraction: () => 0.3, composePNG: () => '' },
    });
    // The host's middle lies at 600, 350, that is 500 + 200 / 2 and 300 + 100 / 2. The cursor test
    // measures from that point, so the two must change together.
    document.body.innerHTML = '<div id="host" style="position:fixed;left:500px;top:300px;width:200px;height:100px"></div>';
  }, waits);
  await page.addScriptTag({ url: '/pets3d.js' });
  await page.evaluate((options) => {
    (globalThis as any).pet = globalThis.SitePets!.mount(document.getElementById('host')!, options);
  }, options);
  return page;
}
const last = (page: SitePage) => page.evaluate(() => ((globalThis as any).lab as Lab).drawn.at(-1));
/**
 * `evaluate` hands over a single argument, so name and arguments travel as one array and are taken
 * apart in the page.
 */
const call = (page: SitePage, name: string, ...args: unknown[]) =>
  page.evaluate(([name, args]) => (globalThis as any).pet[name as string](...(args as unknown[])), [name, args]);

// The number of lights is cut down to a whole one and kept from 0 to 6: 3.7 lights 3, -2 none and
// 9 six. A size of 100 gives a stack 116 px wide; at that ratio the default 174 px stands for 150.
test.each([
  [undefined, 0, '174px'],
  [{ open: 3.7, size: 100 }, 3, '116px'],
  [{ open: -2 }, 0, '174px'],
  [{ open: 9 }, 6, '174px'],
])('mounted with %j', async (options, lit, width) => {
  const page = await mount(options);
  expect(await last(page)).toMatchObject({ pet: 'pevanto', face: 'neutral', lit, fresh: -1 });
  expect(await page.locator('.p3d-stack').evaluate((stack) => stack.style.width)).toBe(width);
});

// At 200 px to the side the yaw is 18; at that rate 400 px would give 36, but it stops at 30.
// Upwards, 300 px would give 18 at the rate of the last row and stops at 15.
test.each([
  [200, 0, 18, 0],
  [400, 0, 30, 0],
  [0, -300, 0, 15],
  [0, 100, 0, -6],
])('with the cursor %i, %i from its middle it looks there, and ahead once the cursor is gone', async (dx, dy, yaw, pitch) => {
  const page = await mount({});
  await page.mouse.move(600 + dx, 350 + dy);
  await page.clock.runFor(2000);
  expect(await last(page)).toMatchObject({ yaw: expect.closeTo(yaw, 5), pitch: expect.closeTo(pitch, 5) });
  // Once the gaze has settled nothing more may be drawn, so the count must not grow in two further
  // seconds.
  const still = await page.evaluate(() => ((globalThis as any).lab as Lab).drawn.length);
  await page.clock.runFor(2000);
  expect(await page.evaluate(() => ((globalThis as any).lab as Lab).drawn.length)).toBe(still);
  await page.evaluate(() => document.documentElement.dispatchEvent(new Event('pointerleave')));
  await page.clock.runFor(2000);
  expect(await last(page)).toMatchObject({ yaw: 0, pitch: 0 });
});

test('a new light flares once, and one that goes out does not', async () => {
  const page = await mount({ open: 2 });
  await call(page, 'setOpen', 3);
  await page.clock.runFor(300);
  const flaring = await last(page);
  // `fresh` counts from zero, so 2 is the third light, the one just added. At 300 ms the flash is
  // still fading; by 1200 ms it is over and `fresh` is back at -1.
  expect([flaring.lit, flaring.fresh, flaring.flash > 0.3 && flaring.flash < 1]).toEqual([3, 2, true]);
  await page.clock.runFor(900);
  expect(await last(page)).toMatchObject({ fresh: -1, flash: 0 });
  await call(page, 'setOpen', 2);
  expect(await last(page)).toMatchObject({ lit: 2, fresh: -1 });
});

test('a task done makes it glad for a moment; with less motion it neither hops nor flares', async () => {
  const page = await mount({ open: 2 }, { reducedMotion: 'reduce' });
  await call(page, 'setOpen', 3);
  // No time has run since the call, so the light must be there in the first drawing, without a
  // flare.
  expect(await last(page)).toMatchObject({ lit: 3, fresh: -1 });
  await call(page, 'cheer');
  expect(await last(page)).toMatchObject({ face: 'happy' });
  expect(await page.evaluate(() => document.getAnimations().length)).toBe(0);
  await page.clock.runFor(1600);
  expect(await last(page)).toMatchObject({ face: 'neutral' });
});

test('Luna takes the place of a pet that is still loading, in the phase that is seen from here', async () => {
  const page = await mount({ kind: 'pevanto' }, { waits: true });
  await call(page, 'setKind', 'luna');
  // Both renderers become ready only now, after the change of kind. The earlier pet's late
  // readiness must not lead to a drawing, so the list holds Luna alone, with 1 - 0.3 = 0.7 as her
  // phase.
  await page.evaluate(() => {
    for (const done of ((globalThis as any).lab as Lab).ready) done();
  });
  const drawn = await page.evaluate(() => ((globalThis as any).lab as Lab).drawn.map(({ pet, phase }) => [pet, phase]));
  expect(drawn).toEqual([['luna', 0.7]]); // São Paulo sees her other side lit
  expect(await page.locator('.p3d-pool').evaluate((pool) => pool.style.opacity)).toBe('0.59');
});
