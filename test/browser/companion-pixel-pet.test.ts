import { expect, test } from 'vitest';
import type { PetProps } from '../../panel/pets/contract.ts';
import { rockAngle } from '../../panel/pets/pixel/pixel-motion.ts';
import { after, openPet, type PetPage, show, taskDone, work } from './pet-page.ts';

const pet: PetProps = { kind: 'pevanto', mood: 'wide', px: 7, done: 0, total: 0 };
interface Drawn {
  lit: number;
  face: string;
  flash: number;
  yaw: number;
}

/** Opens the pet and notes every picture that it draws from then on. */
async function open(options: Partial<Parameters<typeof openPet>[0]> = {}) {
  const page = await openPet({ pet, webgl: false, ...options });
  await page.evaluate(() => {
    const drawn: Drawn[] = [];
    const renderer = globalThis.ZALMIR64!;
    const { render } = renderer;
    renderer.render = (layers, lit, face, flash, look) => {
      drawn.push({ lit, face, flash, yaw: look!.yaw });
      render(layers, lit, face, flash, look);
    };
    Object.assign(globalThis, { drawn });
  });
  return page;
}
const drawn = (page: PetPage) => page.evaluate(() => (globalThis as unknown as { drawn: Drawn[] }).drawn);
const lights = (page: PetPage) => page.getAttribute('.z64', 'data-lights').then(Number);
const moving = (page: PetPage) => page.evaluate(() => document.getAnimations().length);

test('new lights come on one by one, each white at first; a finished one goes out at once', async () => {
  const page = await open();
  expect(await lights(page)).toBe(0);
  await show(page, { ...pet, total: 4 });
  const seen = [];
  for (let i = 0; i < 5; i++) {
    seen.push(await lights(page));
    await after(page, 140);
  }
  expect(seen).toEqual([1, 2, 3, 4, 4]);
  expect((await drawn(page)).map(({ flash }) => flash)).toEqual([0, -1, 1, -1, 2, -1, 3, -1]);
  await show(page, { ...pet, done: 1, total: 4 });
  expect(await lights(page)).toBe(3);
});

test('a still pet costs nothing but a blink, and at rest not even that', async () => {
  const page = await open({ pet: { ...pet, total: 3 } });
  const { frames } = await work(page);
  await after(page, 12_000, 70);
  const faces = (await drawn(page)).map(({ face }) => face);
  expect(faces.length).toBeGreaterThanOrEqual(4);
  expect(faces).toEqual(faces.map((_, i) => (i % 2 ? 'calm' : 'blink')));
  await page.evaluate(() => document.documentElement.classList.add('pet-rest'));
  await after(page, 12_000, 70);
  expect((await drawn(page)).length - faces.length).toBeLessThanOrEqual(1);
  expect([(await work(page)).frames, await moving(page)]).toEqual([frames, 0]);
});

test('it cheers for a finished task, and more for the last one of the day', async () => {
  const page = await open({ pet: { ...pet, done: 3, total: 4 } });
  // a blink that has just begun hides what comes after it for a moment
  const faceAfter = async (ms: number) => {
    await after(page, ms, 50);
    return (await drawn(page)).filter(({ face }) => face !== 'blink').at(-1)?.face;
  };
  await taskDone(page, { count: 1 });
  expect(await moving(page)).toBe(1);
  expect([await faceAfter(10), await faceAfter(900), await faceAfter(2600)]).toEqual(['wow', 'happy', 'calm']);
  await show(page, { ...pet, done: 1, total: 4 });
  await taskDone(page, { count: 1 });
  expect([await faceAfter(1000), await faceAfter(900)]).toEqual(['happy', 'calm']);
});

test('it glides toward the cursor, and faces front to work', async () => {
  const page = await open();
  await show(page, { ...pet, look: { x: 6, up: 1 } });
  await after(page, 1500, 16);
  const turns = (await drawn(page)).map(({ yaw }) => yaw);
  expect(turns.length).toBeGreaterThan(5);
  expect(turns).toEqual([...turns].sort((a, b) => a - b));
  expect(turns.at(-1)).toBe(18);
  await show(page, { ...pet, mood: 'focus', look: { x: 6, up: 1 } });
  await after(page, 1500, 16);
  expect((await drawn(page)).at(-1)).toMatchObject({ yaw: 0 });
});

test('with reduced motion everything is there at once', async () => {
  const page = await open({ reducedMotion: true });
  await show(page, { ...pet, total: 4, look: { x: 6, up: 0 }, playPulse: { turn: 20 } });
  await taskDone(page, { count: 1 });
  expect([await lights(page), (await drawn(page)).at(-1)?.flash, await moving(page)]).toEqual([4, -1, 0]);
});

test('the pictures for tray and settings', async () => {
  const page = await open();
  const pictures = await page.evaluate(() => {
    const { composePNG, trayIcons } = globalThis.ZALMIR64!;
    const [none, four, all] = [0, 4, 12].map(composePNG);
    const made = {
      sizes: [none!.length > 2000, new Set([none, four, all]).size],
      rounded: [composePNG(), composePNG(-2), composePNG(3.6), composePNG(40)].map((png) => [none, four, all].indexOf(png)),
      tray: Object.entries(trayIcons(3)!).map(([scale, png]) => [scale, png.slice(0, 22)]),
    };
    HTMLCanvasElement.prototype.toDataURL = () => {
      throw new Error('no export');
    };
    return { ...made, failed: [composePNG(1), trayIcons(1)] };
  });
  expect(pictures).toEqual({
    sizes: [true, 3],
    rounded: [0, 0, 1, 2],
    tray: [
      ['1', 'data:image/png;base64,'],
      ['2', 'data:image/png;base64,'],
    ],
    failed: ['', null],
  });
});

test.each([
  [0, 0],
  [8, 4],
  [100, 9],
  [-20, -5.5],
  ['x', 0],
])('a wheel turn of %s rocks it by %s°', (turn, angle) => expect(rockAngle(turn)).toBe(angle));
