import { expect, test } from 'vitest';
import { openPanel, stillHost } from './panel.ts';
import { DAY, NOW } from './scenes.ts';

test('the page opens from its files alone, and a click on the pet opens the panel', async () => {
  const host = stillHost(DAY);
  const page = await openPanel({ host, now: NOW, open: false });
  expect(await page.locator('.panel').count()).toBe(0);
  await page.click('.pet-hit');
  for (const [index, title] of ['Hoje', 'Despejar', 'Revisar', 'Ajustes'].entries()) {
    await page.click(`.modes button:nth-child(${index + 1})`);
    expect(await page.textContent('.panel .title')).toBe(title);
  }
  await page.click('.modes .x');
  expect(await page.locator('.panel').count()).toBe(0);

  await page.evaluate(() => document.fonts.ready);
  expect({ errors: page.errors, foreign: page.foreign }).toEqual({ errors: [], foreign: [] });
  // after a reload nobody may wait for a block or a panel that is gone
  expect(host.asked.filter(([name]) => name === 'focus-session' || name === 'panel-state')).toEqual([
    ['panel-state', false],
    ['focus-session', false],
    ['panel-state', true],
    ['panel-state', false],
  ]);
});
