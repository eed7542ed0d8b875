/*
 * Drives a pet page through moods, looks, finished tasks and stretches of time, and compares what
 * is then displayed. For the 3D and photo figure the checks read the data attributes and image
 * layers of its stack, plus a count of draws; for the pixel figure they compare whole canvas
 * pictures. One test skips the displayed figure and samples pixels from the phase painting
 * directly. Within a test the page keeps its state, so each expectation depends on the time
 * already spent and the looks shown before it.
 */
import { expect, test } from 'vitest';
import type { PetProps, PetTestState } from '../../panel/pets/contract.ts';
import { after, openPet, type PetPage, show, taskDone, work } from './pet-page.ts';

const pet: PetProps = { kind: 'luna3d', mood: 'wide', px: 7, done: 1, total: 4 };
const FULL = '2026-03-04T10:00'; // the day of a full moon
const figure = (page: PetPage) =>
  page.evaluate(() => {
    const stack = document.querySelector<HTMLElement>('.l3d-stack')!;
    // Keeps the file name up to its first dot, so an image at `/x/fx-joy.webp` gives `fx-joy`. The
    // list follows document order, and the expectations compare that order too.
    const layers = [...stack.querySelectorAll('img')].map((image) => image.src.split('/').pop()!.split('.')[0]);
    return { ...(stack.dataset as Record<'live' | 'pose' | 'phase' | 'yaw', string>), layers, top: stack.style.top };
  });
const draws = async (page: PetPage) => (await work(page)).draws;
const hold = (page: PetPage, detail: PetTestState) =>
  page.evaluate((detail) => dispatchEvent(new CustomEvent('pet-test', { detail })), detail);

test('she shows the real phase, turns to the cursor, and draws nothing while she is still', async () => {
  const page = await openPet({ pet, now: FULL });
  expect(await figure(page)).toMatchObject({ pose: 'neutral', phase: '0.52', layers: [] });
  expect(await page.getAttribute('.l3d', 'title')).toBe('Lua cheia');
  // Eight seconds at rest must leave the count exactly where it was: an idle figure that kept
  // redrawing would fail here.
  const before = await draws(page);
  await after(page, 8000, 100);
  expect(await draws(page)).toBe(before);

  await show(page, { ...pet, look: { x: 6, up: 0 } });
  await after(page, 300);
  expect(await figure(page)).toMatchObject({ yaw: '30', pose: 'neutral' });
  // More than five draws within 300 ms show that she turns over several frames instead of jumping
  // to yaw 30.
  expect(await draws(page)).toBeGreaterThan(before + 5);
  await after(page, 1500, 50);
  // Taken 1.8 seconds after the look was given, when the turn must be over; another second may not
  // add a single draw.
  const arrived = await draws(page);
  await after(page, 1000, 100);
  expect(await draws(page)).toBe(arrived);
});

test('she laughs for a task, and longer for the whole day', async () => {
  const page = await openPet({ pet });
  // A single task with a reward of 0 leaves her neutral. It is `dayDone` that sets off the
  // sequence below.
  await taskDone(page, { count: 1, reward: 0 });
  await after(page, 200);
  expect((await figure(page)).pose).toBe('neutral');
  await taskDone(page, { count: 4, dayDone: true });
  await after(page, 200);
  expect(await figure(page)).toMatchObject({ pose: 'yay', layers: ['fx-joy', 'fx-yay'] });
  // Counted from the finished day, the samples fall at 200 ms (yay), 1500 ms (joy) and 3000 ms
  // (neutral), so the larger laugh gives way to the smaller one before both end.
  await after(page, 1300);
  expect(await figure(page)).toMatchObject({ pose: 'joy', layers: ['fx-joy'] });
  await after(page, 1500);
  expect(await figure(page)).toMatchObject({ pose: 'neutral', layers: [] });
});

test('she puts on her glasses to work and nods off at night', async () => {
  const page = await openPet({ pet });
  await show(page, { ...pet, mood: 'focus' });
  expect(await figure(page)).toMatchObject({ pose: 'focus', layers: ['swirl-back', 'fx-letsfocus', 'swirl-front', 'fx-focus'] });
  // `fx-letsfocus` belongs only to the beginning of the focus mood and must be gone after 3.1
  // seconds.
  await after(page, 3100, 50);
  expect((await figure(page)).layers).not.toContain('fx-letsfocus');
  await show(page, pet);
  await hold(page, { night: true });
  expect(await figure(page)).toMatchObject({ pose: 'sleepy', layers: ['fx-zz'] });
});

test('her photo poses turn step by step, over the front when she looks up', async () => {
  const page = await openPet({ pet, webgl: false, photos: true });
  // Samples the pose six times, 60 ms apart, and records it only when it differs from the last
  // one. A pose that came and went between two samples would be missing from the list.
  const seen = async (look: { x: number; up: number }) => {
    await show(page, { ...pet, look });
    const poses: string[] = [];
    for (let i = 0; i < 6; i++) {
      const { pose } = await figure(page);
      if (poses.at(-1) !== pose) poses.push(pose);
      await after(page, 60);
    }
    return poses;
  };
  expect(await seen({ x: 6, up: 0 })).toEqual(['neutral', 'r5', 'r10']);
  expect((await figure(page)).layers).toEqual(['fx-swoosh-r']);
  // Starts from `r10`, where the previous look left her. She has to come back through neutral
  // before looking up, so the order of these two calls matters.
  expect(await seen({ x: 0, up: 3 })).toEqual(['r10', 'r5', 'neutral', 'u5', 'u10']);
  expect((await figure(page)).top).toBe('-4px');
});

test('a phase painted over her photos lights the sun’s side', async () => {
  const page = await openPet({ pet });
  const sides = await page.evaluate(async () => {
    const { createLuna, LUNA_LAYER_MAIN, lunaLayers, shadePhase } = (globalThis as any).lab;
    const canvas = Object.assign(document.createElement('canvas'), { width: 105, height: 105 });
    const renderer = createLuna(canvas, undefined, LUNA_LAYER_MAIN);
    await renderer.ready;
    // Draws one named layer and copies it to a second canvas, because pixels can be read only
    // through a 2D context.
    const pixels = (name: string) => {
      const { state, plain } = lunaLayers().find((layer: { name: string }) => layer.name === name);
      renderer.draw(state, { uPlain: plain });
      const ctx = Object.assign(document.createElement('canvas'), { width: 105, height: 105 }).getContext('2d')!;
      ctx.drawImage(canvas, 0, 0);
      return ctx.getImageData(0, 0, 105, 105).data;
    };
    const [day, dayr, flat] = ['day-neutral', 'dayr-neutral', 'flat-neutral'].map(pixels);
    return [0, 0.25, 0.5, 0.75].map((phase) => {
      // Phases above 0 and up to 0.5 are painted over `dayr-neutral`; 0 and 0.75 use
      // `day-neutral`.
      const painted = shadePhase(phase > 0 && phase <= 0.5 ? dayr : day, flat, 105, phase, [1, 1, 1]);
      // Looks at the green channel of two points on row 75, left and right of the middle. For x =
      // 32 the index is (75 * 105 + 32) * 4 + 1 = 31629. Above 100 counts as lit, so phase 0.25
      // gives dark left, lit right, and 0.75 the reverse.
      return [32, 72].map((x) => painted[(75 * 105 + x) * 4 + 1]! > 100);
    });
  });
  expect(sides).toEqual([
    [false, false],
    [false, true],
    [true, true],
    [true, false],
  ]);
});

test('in pixels she turns too, and is amazed at each finished task', async () => {
  const page = await openPet({ pet: { ...pet, kind: 'luna' }, now: FULL });
  const picture = () => page.evaluate(() => document.querySelector<HTMLCanvasElement>('.l64.full .body')!.toDataURL());
  const calm = await picture();
  await taskDone(page, { count: 1 });
  await after(page, 1000);
  const amazed = await picture();
  await taskDone(page, { count: 2 });
  await after(page, 1000);
  // The second task must bring back the very same picture as the first, so the reaction does not
  // depend on the count.
  expect([amazed !== calm, (await picture()) === amazed]).toEqual([true, true]);
  // By now 1.9 seconds have passed since the second task, and the picture must equal the calm one
  // exactly.
  await after(page, 900);
  expect(await picture()).toBe(calm);
  await show(page, { ...pet, kind: 'luna', look: { x: 6, up: 0 } });
  await after(page, 900);
  expect(await picture()).not.toBe(calm);
});
