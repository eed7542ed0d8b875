/*
 * Opens the panel page against a fixed host that records what the page asks of it. One test walks
 * through the four modes and checks titles, closing, page errors, foreign addresses and the state
 * requests in their order. The other throws errors inside the page and checks the `report-error`
 * requests: their kind, name and shortened message, and the limit on their number.
 */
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

  // Waits for the fonts, so that their requests have been made before the list of foreign
  // addresses is read.
  await page.evaluate(() => document.fonts.ready);
  expect({ errors: page.errors, foreign: page.foreign }).toEqual({ errors: [], foreign: [] });
  // after a reload nobody may wait for a block or a panel that is gone
  expect(host.asked.filter(([name]) => name === 'focus-session-state' || name === 'panel-state')).toEqual([
    ['panel-state', false],
    ['focus-session-state', false],
    ['panel-state', true],
    ['panel-state', false],
  ]);
});

test('errors of the page are told without what they quote, twenty times at most', async () => {
  const host = stillHost(DAY);
  const page = await openPanel({ host, pixel: true, open: false });
  const report = async (throwing: string) => {
    // Only requests made after this point are searched, so a report from an earlier row cannot be
    // taken for this one.
    const before = host.asked.length;
    // The timer runs the string as code outside `evaluate`, so the error reaches the page's own
    // handlers instead of failing this call.
    await page.evaluate((code) => void setTimeout(code), throwing);
    await expect.poll(() => host.asked.slice(before).find(([name]) => name === 'report-error')).toBeTruthy();
    const [, told] = host.asked.findLast(([name]) => name === 'report-error')! as [string, Record<string, string>];
    return [told.kind, told.name, told.msg];
  };
  // Each row holds the code to run, then the expected kind, name and beginning of the message. In
  // the 500-character row two spaces become one, and the message must begin with `a b` followed by
  // 157 times `c`.
  for (const [throwing, ...told] of [
    ['JSON.parse("ligar pro Zeca")', 'error', 'SyntaxError', 'Unexpected token …'],
    ['throw Error("falhou em «um\\n remédio» da Téo\'s")', 'error', 'Error', "falhou em … da Téo's"],
    ['throw Error("abriu \\"e não fechou")', 'error', 'Error', 'abriu …'],
    [`throw Error("a  b".padEnd(500, "c"))`, 'error', 'Error', 'a b'.padEnd(160, 'c')],
    ['Promise.reject("só um texto")', 'rejection', '', 'só um texto'],
    ['Promise.reject(7)', 'rejection', '', ''],
    [
      'document.head.append(Object.assign(document.createElement("script"), { src: "/pasta/some.js?x" }))',
      'load',
      '',
      'nao carregou some.js?x',
    ],
  ] as const) {
    const [kind, name, msg] = await report(throwing);
    expect([kind, name, msg!.startsWith(told[2]) ? told[2] : msg]).toEqual(told);
    // The line above compares only the beginning, so this one searches the whole message for the
    // quoted words.
    expect(msg).not.toMatch(/Zeca|remédio|fechou/);
  }
  // The seven errors above count towards the limit as well: 7 + 30 = 37 errors, but 20 reports.
  await page.evaluate(() => {
    for (let i = 0; i < 30; i++) setTimeout(() => Promise.reject(new Error('de novo')));
    return new Promise((done) => setTimeout(done)); // behind them all
  });
  await expect.poll(() => host.asked.filter(([name]) => name === 'report-error').length).toBe(20);
});
