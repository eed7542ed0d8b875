/** Whoever looks for something finds it wherever it waits, and is led there. */
import { expect, test } from 'vitest';
import { openPanel, type PanelPage, stillHost } from './panel.ts';
import { DAY, parked, task } from './scenes.ts';

/**
 * Twenty fillers stand before the sought entries in both long lists, so those rows start far down
 * and have to be brought into view. None of the fillers contains "ligar", while every list here
 * holds at least one entry that does.
 */
const record = {
  ...DAY,
  tasks: [task('t', 'Ligar pro banco')],
  choosing: [...Array.from({ length: 20 }, (_, i) => task(`x${i}`, `Tarefa ${i}`)), task('x', 'Ligar pro contador')],
  inbox: [{ id: 'i', text: 'Ligar pra Teodora', capturedAt: 0, origin: 'manual' }] as never,
  parked: [
    ...Array.from({ length: 20 }, (_, i) => parked(`p${i}`, `Guardada ${i}`)),
    parked('p', 'Ligar pra seguradora', { deadlineText: 'até 11h', why: 'não marcada pra hoje' }),
    parked('d', 'Ligar pro dentista', { due: '2099-01-01' }),
  ],
};
/**
 * The row around whatever has the focus, or undefined while the focus is still outside a row.
 */
const focused = (page: PanelPage) => page.evaluate(() => document.activeElement!.closest('.glance-row, li, .inbox-row')?.textContent);

test('the search leads to what waits to be chosen, to be decided, or for later', async () => {
  const page = await openPanel({ host: stillHost(record) });
  const look = async (words: string) => {
    await page.keyboard.press('Control+k');
    await page.keyboard.type(words);
  };
  await look('ligar');
  expect(await page.locator('.palette-list button').allTextContents()).toEqual([
    'Ligar pro banco',
    'Ligar pro contador',
    'Ligar pra Teodora',
    'Ligar pra seguradora',
    'Ligar pro dentista',
  ]);
  await page.keyboard.press('Escape');

  for (const text of [
    'Ligar pra seguradoraaté 11h · não marcada pra hoje',
    'Ligar pro contador',
    'Ligar pro dentista',
    'Ligar pro banco',
  ]) {
    // Seventeen characters stay within the title: the first text gives "Ligar pra segurad",
    // without the deadline and the reason that the row's text runs on with.
    await look(text.slice(0, 17));
    await page.keyboard.press('Enter');
    await expect.poll(() => focused(page)).toContain(text);
    expect(await page.evaluate(() => document.activeElement!.getBoundingClientRect().bottom <= innerHeight)).toBe(true);
  }
  // An inbox entry is found by a word from its middle, in small letters; here it is enough that
  // its row appears.
  await look('teodora');
  await page.keyboard.press('Enter');
  await page.waitForSelector('.inbox-row:has-text("Ligar pra Teodora")');
  expect(page.errors).toEqual([]);
});
