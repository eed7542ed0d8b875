import { expect, test } from 'vitest';
import type { PetRegion } from '../../desktop/bridge/records/page.ts';
import { COMPANION, rest, SMALL } from './companion-scenes.ts';
import { costOf, openPanel, type PanelPage, said, settled, stillHost } from './panel.ts';
import { drawnNow } from './pet-page.ts';
import { DAY, NOW, openScene, task } from './scenes.ts';

const told = (host: ReturnType<typeof stillHost>, ...names: string[]) => host.asked.filter(([name]) => names.includes(name));
const closed = { now: NOW, open: false, size: SMALL, pixel: true };
const pet = { x: SMALL.width - 80, y: SMALL.height - 80 };

test('the ring opens for a resting pointer, offers its shortcuts, and goes when the pointer leaves', async () => {
  const host = stillHost(DAY);
  const page = await openPanel({ host, ...closed });
  const buttons = page.locator('.pet-ring-btn');
  await page.clock.pauseAt(NOW.getTime() + 60_000);
  await page.mouse.move(pet.x, pet.y);
  await page.clock.runFor(400);
  expect(await buttons.count()).toBe(0);
  await page.clock.runFor(50);
  await buttons.first().waitFor();
  expect(await buttons.evaluateAll((all) => all.map((button) => button.ariaLabel))).toEqual([
    'esconder um tempo',
    'despejar escrevendo',
    'falar agora (eu anoto)',
    'foco: escolha a tarefa',
    'hoje · 3 abertas',
    'ajustes',
  ]);

  // from the pet to the arc and back it stays, and every tip is inside the window
  for (let i = 0; i < 6; i++) {
    await buttons.nth(i).hover();
    const tip = await buttons.nth(i).locator('.tip').boundingBox();
    expect(tip!.x >= 0 && tip!.x + tip!.width <= SMALL.width, `tip ${i}`).toBe(true);
  }
  await page.mouse.move(pet.x, pet.y);
  await page.clock.runFor(700);
  expect(await buttons.count()).toBe(6);

  await buttons.first().click();
  expect(await buttons.evaluateAll((all) => all.map((button) => button.firstChild?.textContent))).toEqual(['', '15m', '1h', 'amanhã']);
  await buttons.nth(1).click();
  expect(await buttons.count()).toBe(0);
  expect(told(host, 'snooze-pet', 'count').slice(-3)).toEqual([
    ['count', 'ring_hide'],
    ['count', 'ring_s15'],
    ['snooze-pet', 15],
  ]);

  await page.mouse.move(pet.x, pet.y - 5);
  await page.clock.runFor(450);
  await buttons.first().waitFor();
  await page.mouse.move(10, 10);
  await page.clock.runFor(500);
  expect(await buttons.count()).toBe(6);
  await page.clock.runFor(100);
  await buttons.first().waitFor({ state: 'detached' });
});

test('a trembling click opens the panel; 5 pixels are a drag, whose click is swallowed', async () => {
  const host = stillHost(DAY);
  const page = await openPanel({ host, ...closed });
  const press = async (...way: number[]) => {
    host.asked.length = 0;
    await page.mouse.move(pet.x, pet.y);
    await page.mouse.down();
    for (const x of way) await page.mouse.move(pet.x - x, pet.y);
    await page.mouse.up();
    await expect.poll(() => told(host, 'drag-end').length).toBe(1);
    return { open: (await page.locator('.panel').count()) > 0, moves: told(host, 'drag-start', 'drag-move', 'drag-end') };
  };
  const dragged = await press(3, 5, 30, 80);
  expect(dragged.open).toBe(false);
  expect(dragged.moves.map(([name]) => name)).toEqual(expect.arrayContaining(['drag-start', 'drag-move', 'drag-end']));
  const [, start] = dragged.moves[0]! as [string, { x: number; y: number }];
  expect(dragged.moves.at(-2)).toEqual(['drag-move', { x: start.x - 80, y: start.y }]);
  expect(dragged.moves.at(-1)).toEqual(['drag-end']);

  const clicked = await press(4);
  expect([clicked.open, clicked.moves.map(([name]) => name)]).toEqual([true, ['drag-start', 'drag-end']]);
});

test('the window takes clicks wherever something is shown, at once', async () => {
  const host = stillHost({ ...DAY, tasks: [], events: [] });
  const page = await openPanel({ host, ...closed });
  const region = async () => {
    await page.evaluate(() => new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done))));
    return told(host, 'pet-region').at(-1)?.[1] as PetRegion;
  };
  const covers = async (selector: string) => {
    const { x, y, w, h } = await region();
    const boxes = await page.locator(selector).evaluateAll((all) => all.map((one) => one.getBoundingClientRect().toJSON() as DOMRect));
    return boxes.length > 0 && boxes.every((box) => box.left >= x && box.top >= y && box.right <= x + w && box.bottom <= y + h);
  };
  expect(await region()).toEqual({ x: 167, y: 347, w: 145, h: 145 });
  await page.push('nudge', { kind: 'focus-drift', site: 'youtube', label: 'YouTube', minutes: 30, open: 5 });
  expect(await covers('.bubble')).toBe(true);
  expect(await page.textContent('.bubble')).toMatch(/YouTube e afins · 30 min.*5 abertas hoje/);
  await rest(page);
  expect(await covers('.pet-ring-btn')).toBe(true);
  await page.hover('.pet-ring-btn');
  expect(await covers('.pet-ring-btn:hover .tip')).toBe(true);
});

test('the wheel plays with the pet while the panel is open, and passes while it is closed', async () => {
  const page = await openPanel({ host: stillHost(DAY), now: NOW, pixel: true });
  const roll = () =>
    page.evaluate(async () => {
      const wheel = new WheelEvent('wheel', { deltaY: 100, bubbles: true, cancelable: true });
      document.querySelector('.pet-hit')!.dispatchEvent(wheel);
      for (let step = 0; step < 5; step++) await (globalThis as any).drawnNow();
      const rocking = document.querySelector('.z64 .body')!.getAnimations().length;
      return { taken: wheel.defaultPrevented, rocking, playing: document.querySelector('.pet-playing') !== null };
    });
  await page.evaluate(`globalThis.drawnNow = ${drawnNow}`);
  expect(await page.textContent('.wheel-hint')).toBe('role para brincar');
  expect(await roll()).toEqual({ taken: true, rocking: 1, playing: true });
  await page.locator('.pet-playing').waitFor({ state: 'detached' });
  await settled(page);
  await page.click('.pet-hit');
  expect(await roll()).toEqual({ taken: false, rocking: 0, playing: false });
});

test('the pet turns toward a near cursor only while the panel is closed', async () => {
  const host = stillHost(DAY);
  const page = await openPanel({ host, ...closed });
  const picture = () => page.evaluate(() => document.querySelector<HTMLCanvasElement>('.z64 .body')!.toDataURL());
  const ahead = await picture();
  await page.push('pet-cursor', { x: pet.x - 200, y: pet.y - 100 });
  await expect.poll(picture).not.toBe(ahead);
  await page.click('.pet-hit');
  expect(told(host, 'watch-pet-cursor')).toEqual([
    ['watch-pet-cursor', true],
    ['watch-pet-cursor', false],
  ]);
});

test('a closed pet is still but for one breath now and then, and a blink', async () => {
  const page = await openPanel({ host: stillHost(DAY), ...closed });
  await expect.poll(() => costOf(page, 1700), { timeout: 15_000 }).toEqual({ frames: 0, animations: [] });

  await page.clock.fastForward(31_000);
  await page.locator('.pet-hit.breath').waitFor();
  await page.evaluate(() => document.getAnimations().forEach((animation) => void animation.finish()));
  await page.locator('.pet-hit:not(.breath)').waitFor();
});

test('the tray follows what is open', async () => {
  const record = { ...DAY };
  const host = stillHost(record);
  const page = await openPanel({ host, ...closed });
  const icons = () => told(host, 'set-tray-icon').map(([, icon]) => icon);
  record.tasks = [task('n1', 'Uma só')];
  await page.push('data-changed');
  await expect.poll(() => new Set(icons().map((icon) => JSON.stringify(icon))).size).toBe(2);
  await page.push('data-changed');
  await expect.poll(() => told(host, 'get-data').length).toBe(2);
  expect(icons()).toHaveLength(2);
});

/** The tallest ones, in the look and the language that need the most room. */
test.each(['balao-cheio', 'balao-entrada', 'balao-apresentacao-2', 'balao-radar', 'balao-distracao'])(
  '%s fits the smallest window',
  async (name) => {
    const { page } = await openScene(COMPANION[name]!, { lang: 'en', pixel: true });
    await settled(page);
    expect(await outside(page)).toEqual([]);
    expect(await page.locator('.pet-dock .bubble').count()).toBe(1);
  },
);
const outside = (page: PanelPage) =>
  page.locator('.pet-dock .bubble, .pet-dock .bubble *').evaluateAll((all) =>
    all.flatMap((one) => {
      const { left, top, right, bottom } = one.getBoundingClientRect();
      return left < 0 || top < 0 || right > innerWidth || bottom > innerHeight ? [`${one.className}: ${one.textContent}`] : [];
    }),
  );

test('the ring opens, moves and closes by keyboard alone', async () => {
  const page = await openPanel({ host: stillHost(DAY), ...closed });
  const focused = () => page.evaluate(() => document.activeElement?.getAttribute('aria-label'));
  const pet = await page.getAttribute('.pet-hit', 'aria-label');
  await page.focus('.pet-hit');
  await page.keyboard.press('ArrowUp');
  expect(await focused()).toBe('esconder um tempo');
  await page.keyboard.press('ArrowLeft');
  expect(await focused()).toBe('ajustes');
  await page.keyboard.press('ArrowRight');
  await page.keyboard.press('Enter');
  await expect.poll(focused).toBe('voltar');
  await page.keyboard.press('Escape');
  expect([await page.locator('.pet-ring').count(), await focused()]).toEqual([0, pet]);
});

test.each([1.25, 1.5])('at a screen scale of %d every pet stands on whole screen pixels, in each corner', async (scale) => {
  for (const pixel of [true, false]) {
    const page = await openPanel({ host: stillHost(DAY), ...closed, pixel, context: { deviceScaleFactor: scale } });
    const canvas = page.locator('.pet-hit canvas:not([hidden])');
    await canvas.waitFor();
    for (const horizontal of ['left', 'right'] as const) {
      await page.push('pet-layout', { horizontal, vertical: 'above' });
      await page.waitForSelector(horizontal === 'right' ? '.opens-right' : '.companion:not(.opens-right)');
      const { box, dots } = await canvas.evaluate((it) => {
        const { x, y, width, height } = it.getBoundingClientRect();
        const { width: columns, height: rows } = it as HTMLCanvasElement;
        return { box: [x, y, width, height].map((length) => length * devicePixelRatio), dots: [columns, rows] };
      });
      for (const length of box) expect(Math.abs(length - Math.round(length))).toBeLessThan(0.02);
      const size = box.slice(2).map(Math.round);
      expect(size).toEqual(pixel ? [96 * scale, 96 * scale] : dots);
    }
  }
});

test.each([
  [undefined, 'Nada mudou: não consegui salvar os ajustes', true], // nobody answered
  [{ ok: false }, 'Radar desligado até eu abrir de novo: não consegui salvar os ajustes.', false],
  [{ ok: true }, 'Radar desligado. Dá pra ligar de novo', false],
])('the radar is said to be off when it is: %j', async (answer, words, comesBack) => {
  const answers = { 'radar-aviso': () => true, ...(answer && { 'radar-aviso-visto': () => answer }) };
  const page = await openPanel({ host: stillHost(DAY, answers), ...closed });
  await page.click('.radar-aviso-bubble button:text("desligar")');
  await said(page, words);
  expect(await page.locator('.radar-aviso-bubble').count()).toBe(comesBack ? 1 : 0);
});
