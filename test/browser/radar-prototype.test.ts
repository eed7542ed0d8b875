/*
 * Opens the prototype chat straight from disk under a fake clock, then compares the listed
 * messages, the page's own `enviadas` counter and what is left in the text box.
 */
import { pathToFileURL } from 'node:url';
import { expect, test } from 'vitest';
import { getBrowser } from './chromium.ts';

const ADDRESS = pathToFileURL('prototipos/radar-linux/zap.html').href;

const open = async (address: string) => {
  const page = await (await getBrowser()).newPage();
  // Installed before the page loads, so that timers set during loading also run on the fake clock.
  await page.clock.install();
  await page.goto(address);
  return {
    page,
    rows: () => page.getByRole('list', { name: 'Mensagens' }).getByRole('listitem').allInnerTexts(),
    sent: () => page.evaluate(() => (window as any).enviadas),
  };
};

test('the test chat sends as a real one does', async () => {
  const { page, rows, sent } = await open(ADDRESS);
  await page.keyboard.press('Enter');
  await page.keyboard.type('levo o bolo');
  await page.keyboard.press('Shift+Enter');
  await page.keyboard.type('e a vela');
  // Zero covers two cases: Enter in an empty box, and Shift+Enter, which only breaks the line.
  expect(await sent()).toBe(0);
  await page.keyboard.press('Enter');
  await page.keyboard.type('ok');
  await page.getByRole('button', { name: 'Enviar' }).click();
  await page.evaluate(() => (window as any).responder('obrigada!'));
  await page.keyboard.type('de nada');
  expect(await rows()).toEqual(['Marina: oi! cadê o contrato?', 'levo o bolo\ne a vela', 'ok', 'Marina: obrigada!']);
  expect(await page.getByRole('textbox', { name: 'Digite uma mensagem' }).innerText()).toBe('de nada');
  // Two, although four rows are listed: Marina's messages do not count as sent.
  expect(await sent()).toBe(2);
});

test('it types ten messages by itself', async () => {
  const { page, rows, sent } = await open(`${ADDRESS}#auto`);
  await page.clock.runFor(7900);
  expect(await sent()).toBe(0);
  // Brings the clock to 37.9 seconds, by which time all ten must be out.
  await page.clock.runFor(30_000);
  expect(await sent()).toBe(10);
  expect((await rows())[8]).toBe('te passo o arquivo agora 🙏🚀');
  expect(await page.title()).toBe('WhatsApp — Teste do radar — FIM');
});
