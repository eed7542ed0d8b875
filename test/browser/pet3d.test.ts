/*
 * Checks the 3D pet in a real browser: how it lights up, blinks, turns, smiles and falls back to
 * simpler pictures. A test opens it with `openPet`, changes its props through `show`, reports
 * finished tasks through `taskDone` and moves the held clock with `after`, so that a look is read
 * at a known moment. `figure` reads the state that the pet keeps on its stack, and `cost` tells
 * whether anything was drawn in between. Two tests go past the component to the renderer and
 * compare pixels. The last three take away WebGL 2, the photos or motion.
 */
import { expect, test } from 'vitest';
import type { PetProps } from '../../panel/pets/contract.ts';
import { after, openPet, type PetPage, show, taskDone, work } from './pet-page.ts';

/**
 * Two of five done leaves 5 - 2 = 3 lights, the number that the tests start from.
 */
const pet: PetProps = { kind: 'pevanto3d', mood: 'wide', px: 7, done: 2, total: 5 };
const figure = (page: PetPage) =>
  page.evaluate(() => {
    const stack = document.querySelector<HTMLElement>('.z3d-stack')!;
    // The class names hold `z3d-` twice, and what follows the second names the layer; an added
    // class such as `fresh` stays in the name.
    const sources = [...stack.querySelectorAll('img')].map((image) => `${image.className.split('z3d-')[2]}: ${image.src.split('/').pop()}`);
    return { ...(stack.dataset as Record<'live' | 'lit' | 'face' | 'yaw' | 'view', string>), layers: sources, top: stack.style.top };
  });
/**
 * Two equal results mean that nothing was drawn with WebGL and no frame ran between them.
 */
const cost = async (page: PetPage) => ({ ...(await work(page)), animations: await page.evaluate(() => document.getAnimations().length) });

test('the lights come on one by one, and then nothing moves but a blink', async () => {
  const page = await openPet({ pet });
  const seen: string[] = [];
  for (let i = 0; i < 8; i++) {
    seen.push((await figure(page)).lit!);
    await after(page, 70);
  }
  // Eight looks 70 ms apart: each number must turn up at least once, and none may come back after
  // a higher one.
  expect(seen.join('')).toMatch(/^0+1+2+3+$/);
  await after(page, 900);

  const still = await cost(page);
  expect(still.animations).toBe(0);
  await after(page, 1200, 70);
  expect(await cost(page)).toEqual(still);
  await after(page, 4000, 70);
  const blinked = await cost(page);
  // At least two draws within four seconds, yet no animation frame: the blink is drawn without
  // asking for one.
  expect(blinked.draws - still.draws).toBeGreaterThanOrEqual(2);
  expect(blinked.frames).toBe(still.frames);

  await page.evaluate(() => document.documentElement.classList.add('pet-rest'));
  await after(page, 700, 70); // a wink under way ends
  const resting = await cost(page);
  await after(page, 9000, 70);
  expect(await cost(page)).toEqual(resting);
});

test('it turns gradually toward the cursor, leans back to look up, and faces front to work', async () => {
  const page = await openPet({ pet });
  await show(page, { ...pet, look: { x: 2, up: 0 } });
  await after(page, 80);
  const turning = await figure(page);
  await after(page, 250);
  const looking = await figure(page);
  // `yaw` is the goal, 2 × 5 degrees, and stands already; `view` is how far the turn has got.
  expect(turning.yaw).toBe('10');
  expect(Number(turning.view)).toBeGreaterThan(0);
  expect(Number(looking.view)).toBeGreaterThan(Number(turning.view));
  await after(page, 700);
  expect((await figure(page)).view).toBe('10.0');
  await show(page, { ...pet, look: { x: 0, up: 3 } });
  // No time passes between `show` and this look: goal, tilt and shift come with the rendering
  // itself. An `up` of 3 gives 3 × 5 = 15.
  expect(await figure(page)).toMatchObject({ yaw: '0', pitch: '15', top: '6px' });
  await show(page, { ...pet, mood: 'focus', look: { x: 6, up: -1 } });
  // In another mood an x of 6 would ask for a yaw of 30; at work the look is ignored.
  expect(await figure(page)).toMatchObject({ yaw: '0', pitch: '0', face: 'focus' });
});

test('a task done puts a light out and brings a smile; the last one lights the whole ring for a moment', async () => {
  const page = await openPet({ pet });
  await after(page, 600);
  // A reward of 0 brings no smile; the next event leaves the reward out and does.
  await taskDone(page, { count: 3, reward: 0 });
  await after(page, 200);
  expect((await figure(page)).face).toBe('neutral');

  await taskDone(page, { count: 3 });
  // The event brings the smile, but the lights follow the props: 5 - 3 = 2.
  await show(page, { ...pet, done: 3 });
  await after(page, 100);
  expect(await figure(page)).toMatchObject({ face: 'happy', lit: '2' });

  await taskDone(page, { count: 5, reward: 10, dayDone: true });
  await show(page, { ...pet, done: 5 });
  await after(page, 950);
  // The whole ring has six lights, one more than the day's five tasks; once the moment is over, 5
  // - 5 = 0 are left.
  expect(await figure(page)).toMatchObject({ face: 'happy', lit: '6' });
  await after(page, 1800);
  expect(await figure(page)).toMatchObject({ lit: '0' });
});

test('the renderer draws nothing before its bands are in, lights from the left, and tilts the planet but not the ring', async () => {
  const page = await openPet({ pet });
  const seen = await page.evaluate(async () => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 232, height: 186 });
    const renderer = globalThis.ZalmirGL!.create(canvas)!;
    const early = renderer.draw({});
    await renderer.ready;
    const gl = canvas.getContext('webgl2')!;
    const frame = (state: Parameters<typeof renderer.draw>[0]) => {
      renderer.draw({ radius: 0.293, ...state });
      const pixels = new Uint8Array(232 * 186 * 4);
      // Read in the same task as the draw, since WebGL may clear its buffer once the page has been
      // composited.
      gl.readPixels(0, 0, 232, 186, gl.RGBA, gl.UNSIGNED_BYTE, pixels);
      return pixels;
    };
    /** Which twelfths of the width differ between two frames. */
    const differ = (a: Uint8Array, b: Uint8Array) => {
      const columns = new Set<number>();
      // Four bytes make a pixel: byte 4000 is in pixel 1000, in column 1000 % 232 = 72, so in
      // twelfth 72 × 12 / 232, rounded down to 3. Differences up to 40 pass as equal.
      for (let i = 0; i < a.length; i++) if (Math.abs(a[i]! - b[i]!) > 40) columns.add(Math.floor((((i >> 2) % 232) * 12) / 232));
      return [...columns].sort((x, y) => x - y);
    };
    const dark = frame({});
    const missing = await globalThis.ZalmirGL!.create(document.createElement('canvas'), 'nowhere/')!.ready.catch((error) => error.message);
    return {
      early,
      missing,
      first: differ(dark, frame({ lit: 1 })),
      tooMany: differ(frame({ lit: 6 }), frame({ lit: 9 })),
      stranger: differ(dark, frame({ face: 'angry' })),
      leaning: differ(dark, frame({ pitch: 15 })),
    };
  });
  // Empty lists mean no visible difference: nine lights look like six, and an unknown face like
  // the default one.
  expect(seen).toMatchObject({ early: false, missing: 'ZalmirGL: could not load zal-bands.png', tooMany: [], stranger: [] });
  expect(Math.max(...seen.first)).toBeLessThan(4);
  expect(seen.leaning.every((column) => column > 2 && column < 9)).toBe(true); // the ring reaches beyond on both sides
});

test('the photo layers put together are what the live renderer draws', async () => {
  const page = await openPet({ pet });
  const off = await page.evaluate(async () => {
    const { createZalmir, zalmirLayers, LAYER_MAIN, PARTS } = (globalThis as any).lab;
    const frame = () => Object.assign(document.createElement('canvas'), { width: 232, height: 186 });
    const onBlack = () => {
      const context = frame().getContext('2d')!;
      // On opaque black both pictures have alpha 255 throughout, so only colours can differ: 232 ×
      // 186 × 3 = 129,456 values.
      context.fillRect(0, 0, 232, 186);
      return context;
    };
    const [live, part] = [frame(), frame()];
    const [renderer, taker] = [createZalmir(live), createZalmir(part, undefined, LAYER_MAIN)];
    await Promise.all([renderer.ready, taker.ready]);
    const [whole, parts] = [onBlack(), onBlack()];
    // Painted in this order, each over the one before, with slots 0 and 1 for the two lights of
    // `lit: 2` below.
    for (const name of ['back-r10-u5', 'front-r10-u5', 'light-r10-u5-0', 'light-r10-u5-1']) {
      const { state, part: kind, slot = -1 } = zalmirLayers().find((layer: { name: string }) => layer.name === name);
      taker.draw({ ...state, radius: 0.293 }, { uPart: PARTS.indexOf(kind), uSlot: slot });
      parts.drawImage(part, 0, 0);
    }
    renderer.draw({ yaw: 10, pitch: 5, lean: 3, lit: 2, radius: 0.293 });
    whole.drawImage(live, 0, 0);
    const [a, b] = [whole, parts].map((context) => context.getImageData(0, 0, 232, 186).data);
    return a!.filter((value, at) => Math.abs(value - b![at]!) > 24).length;
  });
  expect(off).toBeLessThan(60); // of 129,456 values: some pixels of the capsules' rims
});

test('on a finer screen it is drawn anew', async () => {
  const page = await openPet({ pet });
  const drawn = () =>
    page.evaluate(() => {
      const canvas = document.querySelector('canvas')!;
      const pixel = new Uint8Array(4);
      canvas.getContext('webgl2')!.readPixels(canvas.width / 2, canvas.height / 2, 1, 1, 6408, 5121, pixel);
      return [canvas.width, pixel[3]];
    });
  expect(await drawn()).toEqual([116, 255]);
  // Playwright fixes the scale when the context is made, so the change has to go through the
  // DevTools protocol.
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Emulation.setDeviceMetricsOverride', { width: 260, height: 200, deviceScaleFactor: 2, mobile: false });
  await expect.poll(drawn).toEqual([232, 255]);
});

test('after a graphics reset the photos stand in, until it is drawn live again', async () => {
  const page = await openPet({ pet, photos: true });
  await page.evaluate(() => {
    const canvas = document.querySelector('canvas')!;
    const reset = canvas.getContext('webgl2')!.getExtension('WEBGL_lose_context')!;
    // Both are kept from before the loss: a lost context gives out no extensions, and the old
    // canvas is needed to tell that a new one took its place.
    Object.assign(globalThis, { reset, before: canvas });
    reset.loseContext();
  });
  await page.waitForSelector('.z3d-stack[data-live=""] .z3d-front');
  await page.evaluate(() => (globalThis as unknown as { reset: WEBGL_lose_context }).reset.restoreContext());
  await page.waitForSelector('.z3d-stack[data-live="1"]');
  expect(await page.evaluate(() => document.querySelector('canvas') !== (globalThis as unknown as { before: unknown }).before)).toBe(true);
  expect(await page.locator('.z3d-stack img').count()).toBe(0);
});

test('without WebGL 2 it is made of photos, which turn step by step', async () => {
  const page = await openPet({ pet, webgl: false, photos: true });
  await after(page, 500);
  expect(await figure(page)).toMatchObject({
    live: '',
    cells: '9',
    layers: [
      'cloud: cloud.2x.webp',
      'halo: glow-neutral.2x.webp',
      'back: back-neutral.2x.webp',
      'front: front-neutral.2x.webp',
      'glow: glow-neutral.2x.webp',
      ...[0, 1, 2].map((k) => `light${k === 2 ? ' fresh' : ''}: light-neutral-${k}.2x.webp`),
    ],
  });
  await show(page, { ...pet, look: { x: 2, up: 3 } });
  await after(page, 70);
  // On the way from the front to r10-u15 there is a photo at r5-u5, so the turn passes through it
  // rather than jumping.
  expect((await figure(page)).layers).toContain('front: front-r5-u5.2x.webp');
  await after(page, 200);
  expect(await figure(page)).toMatchObject({ face: 'r10-u15', top: '0px' });
  await show(page, { ...pet, mood: 'focus' });
  await after(page, 10);
  expect((await figure(page)).layers.slice(1)).toEqual([
    'halo: glow-focus.2x.webp',
    'back: back-focus.2x.webp',
    'front: front-focus.2x.webp',
    'glow: glow-focus.2x.webp',
    'fx: fx-focus.2x.webp',
  ]);
});

test('with neither WebGL 2 nor photos the pixel pet shows', async () => {
  const page = await openPet({ pet, webgl: false });
  await page.waitForSelector('.z64[data-lights="3"]');
  expect(await page.locator('img').count()).toBe(0);
});

test('with reduced motion it arrives at once and never hops', async () => {
  const page = await openPet({ pet, reducedMotion: true });
  await show(page, { ...pet, look: { x: -6, up: 0 }, playPulse: { turn: 9 } });
  // No `after` before this: the turn of -6 × 5 = -30 degrees is complete with the rendering.
  expect((await figure(page)).view).toBe('-30.0');
  await taskDone(page, { count: 5, dayDone: true });
  await after(page, 700);
  expect((await cost(page)).animations).toBe(0);
  expect(await figure(page)).toMatchObject({ face: 'happy', lit: '3' });
});
