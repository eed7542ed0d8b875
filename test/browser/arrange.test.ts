import { expect, test } from 'vitest';
import type { Urgency } from '../../desktop/bridge/records/day.ts';
import { openPanel, stillHost } from './panel.ts';
import { DAY, NOW, parked, task } from './scenes.ts';

const arranging = async (marks: [importance: number, urgency: Urgency][]) => {
  const tasks = marks.map(([importance, urgency], i) => task(`t${i + 1}`, `${i + 1}`, 'Geral', { importance, urgency }));
  const record = { ...DAY, tasks, events: [], parked: [] };
  const host = stillHost(record, { 'today-arrange': () => ({ ok: false, error: 'não deu' }) });
  const page = await openPanel({ host, pixel: true, now: NOW });
  await page.click('.prio-open');
  return { page, host, order: async () => (await page.locator('.prio-text').allTextContents()).join('') };
};

test('rows are dragged to their place, also the one that a failed save leaves standing', async () => {
  const { page, host, order } = await arranging([
    [3, 'stirring'],
    [2, 'calm'],
    [4, 'imminent' as Urgency],
  ]);
  const drag = (from: number, to: number) => page.locator(`.prio-row >> nth=${from}`).dragTo(page.locator(`.prio-row >> nth=${to}`));
  await drag(0, 2);
  expect(await order()).toBe('213');
  await drag(2, 0);
  expect(await order()).toBe('321');

  await page.click('.prio-row:nth-child(2) .prio-marks button:last-child');
  await page.click('.prio-actions .accent');
  await expect.poll(() => page.textContent('.undo-toast span')).toBe('não deu');
  expect(await order()).toBe('321');
  // marks that weren't touched leave the finer stored values alone
  expect(host.asked.find(([name]) => name === 'today-arrange')![1]).toEqual([
    { id: 't3' },
    { id: 't2', importance: 2, urgency: 'charged' },
    { id: 't1' },
  ]);
});

test('what is chosen between can be read whole', async () => {
  const text = 'Responder o e-mail da Joelma sobre o aluguel do apartamento da praia';
  const record = { ...DAY, choosing: [task('a', text, 'Casa', { before: '18:00' }), task('b', 'Lavar roupa')] };
  const page = await openPanel({ host: stillHost(record), pixel: true, now: NOW });
  const shown = page.locator(`.choose-row span:text-is("${text}")`);
  expect(await shown.evaluate((e) => [e.scrollWidth - e.clientWidth, e.scrollHeight - e.clientHeight])).toEqual([0, 0]);
});

test("sorting goes by the person's own marks and keeps the rest in order", async () => {
  const { page, order } = await arranging([
    [2, 'calm'],
    [2, 'charged'],
    [5, 'settled'],
    [5, 'charged'],
    [5, 'settled'],
  ]);
  await page.click('.prio-top button');
  expect(await order()).toBe('43521');
});

test('the keyboard leads to no row that lies behind a button', async () => {
  const many = Array.from({ length: 9 }, (_, i) => task(`t${i}`, `Tarefa ${i}`));
  const show = (record: object) => openPanel({ host: stillHost({ ...DAY, ...record }), pixel: true, now: NOW });
  const choosing = await show({ choosing: many });
  const { page: ordering } = await arranging(many.slice(0, 6).map(() => [3, 'calm']));
  const saved = await show({ parked: many.map(({ id, text }) => parked(id, text)) });
  await saved.click('.hchip:has-text("guardadas")');

  for (const [page, rowsAre, key] of [
    [choosing, '.choose-row', 'Tab'],
    [ordering, '.prio-row', 'Tab'],
    [saved, '.chips + div li', 'Shift+Tab'],
  ] as const) {
    const buttons = page.locator(`${rowsAre}:is(button), ${rowsAre} button`);
    const hidden = new Set<string>();
    await (key === 'Tab' ? buttons.first() : buttons.last()).focus();
    for (let i = await buttons.count(); i--; await page.keyboard.press(key))
      hidden.add(
        await page.evaluate((rowsAre) => {
          const row = document.activeElement!.closest(rowsAre)!;
          const button = document.activeElement!.getBoundingClientRect();
          const seen = (x: number, y: number) => row.contains(document.elementFromPoint(x, y));
          return seen(button.x + 20, button.bottom - 3) && seen(button.x + 20, row.getBoundingClientRect().y + 12) ? '' : row.textContent!;
        }, rowsAre),
      );
    expect([...hidden]).toEqual(['']);
  }
});
