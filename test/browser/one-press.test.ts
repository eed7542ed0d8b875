/** Tired hands: a double click, or Enter held too long, decides one thing. With the pauses of real hands. */
import { afterAll, expect, test } from 'vitest';
import { tidyUp } from '../desktop/requests/world.ts';
import { openPanel, type PanelPage, stillHost } from './panel.ts';
import { realDay } from './real-day.ts';
import { DAY, task } from './scenes.ts';
import { openArea } from './settings-scenes.ts';

afterAll(tidyUp);

type Press = (page: PanelPage, selector: string) => Promise<void>;

/**
 * The position is measured once, so all three clicks land on the same spot of the screen even if
 * the first one moves the row or puts another button there. The rising `clickCount` makes the
 * browser see them as one multiple click.
 */
const threeClicks: Press = async (page, selector) => {
  await page.locator(selector).first().scrollIntoViewIfNeeded();
  const box = await page.locator(selector).first().boundingBox();
  await page.mouse.move(box!.x + box!.width / 2, box!.y + box!.height / 2);
  for (const clickCount of [1, 2, 3]) {
    await page.mouse.down({ clickCount });
    await page.mouse.up({ clickCount });
    await page.waitForTimeout(150);
  }
};
/**
 * Focus is set only once; later key presses go to whatever holds the focus by then. A second
 * `down` without an `up` is sent as a key repeat, so one hold gives 13 presses over about 700 ms.
 */
const holdEnter: Press = async (page, selector) => {
  await page.locator(selector).first().focus();
  await page.keyboard.down('Enter');
  await page.waitForTimeout(300);
  for (let i = 0; i < 12; i++) {
    await page.keyboard.down('Enter'); // it is down: the key repeats
    await page.waitForTimeout(33);
  }
  await page.keyboard.up('Enter');
};

test.each([
  ['a double click', threeClicks],
  ['Enter held down', holdEnter],
])('%s decides one thing, the whole day through', async (_, press) => {
  const day = realDay({ now: '2026-03-10T10:00' });
  const { world } = day;
  // Six captured lines, carried over by the change of day below, become the six items of the
  // review that counts from 1/6.
  await world.ask.capture('um\ndois\ntrês\nquatro\ncinco\nseis');
  world.goTo('2026-03-11T08:00');
  world.day.rollDayIfNeeded();
  for (const text of ['sete', 'oito', 'nove']) await world.ask['task-park'](world.add(text));
  for (const text of ['Mandar as fotos', 'Ligar pro contador', 'Ver o contrato']) world.promise(text);
  const asked = (name: string) => day.asked.filter(([request]) => request === name).length;
  const page = await openPanel({ host: day.host, pixel: true, open: false });

  await press(page, '.pet-hit');
  const title = page.locator('.triage-top > span');
  // The extra presses on the pet fell on an open panel, yet the review still stands at its first
  // item.
  expect(await title.textContent()).toBe('pendências · 1/6');
  await press(page, '.triage .link');
  // Each press may advance the review by one: 1/6, 2/6, 3/6. A repeat that reached the next item
  // would skip a number.
  await expect.poll(() => title.textContent()).toBe('pendências · 2/6');
  await press(page, '.triage-actions .btn:nth-child(3)');
  await expect.poll(() => title.textContent()).toBe('pendências · 3/6');
  await press(page, '.triage-later');

  await page.click('.hchip:has-text("guardadas")');
  await press(page, '.section .btn:text("remover")');
  await press(page, '.section .btn:text("feito")');
  await press(page, '.modes button:nth-child(3)');
  await press(page, '.inbox-row .btn:text("não é")');
  await press(page, '.inbox-row .btn:text("guardar")');
  // `inbox-decide` is asked twice because two different buttons were pressed, once for each; the
  // others were pressed once and may be asked once.
  expect(['triage-drop', 'triage-done', 'remove-parked', 'parked-complete', 'inbox-decide'].map(asked)).toEqual([1, 1, 1, 1, 2]);

  await openArea(page, 'privacidade');
  await press(page, '.learned button');
  // The first press only turns the button into its confirmation. Repeats of that same press must
  // not confirm it, so no request has gone out.
  expect([await page.textContent('.learned button'), asked('reset-task-learning')]).toEqual(['confirmar exclusão', 0]);
  expect(page.errors).toEqual([]);
});

test('what only moves a step goes on as often as it is pressed, with the row that it began with', async () => {
  const tasks = [1, 2, 3, 4, 5].map((n) => task(`t${n}`, `${n}`));
  const page = await openPanel({ host: stillHost({ ...DAY, tasks, events: [] }), pixel: true });
  await page.click('.prio-open');
  const order = async () => (await page.locator('.prio-text').allTextContents()).join('');
  // The pointer stays where row 4 was, but the clicks keep moving task 4: 12345, 12435, 14235,
  // 41235.
  await threeClicks(page, '.prio-row:nth-child(4) .move');
  expect(await order()).toBe('41235');
  await holdEnter(page, '[aria-label="descer 4"]');
  // Four presses take task 4 from first to last: 14235, 12435, 12345, 12354. The remaining repeats
  // of the hold change nothing.
  expect(await order()).toBe('12354');
});
