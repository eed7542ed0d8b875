/** `node scripts/run.mjs scripts/measure/measure-phone.ts`: how long the phone's page takes to show the day, on a processor four times as slow. */
import { closeBrowser } from '../../test/browser/chromium.ts';
import { phone } from '../../test/browser/phone-page.ts';

const STARTS = 9;
const { open } = await phone({ storage: { 'zalmir.tweaks': '{"zalmirStyle":"pixel"}' } });
const shown: number[] = [];
for (let i = 0; i < STARTS; i++) {
  const page = await open();
  const session = await page.context().newCDPSession(page);
  await session.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  await page.reload();
  await page.waitForSelector('.panel');
  shown.push(await page.evaluate(() => performance.getEntriesByName('first-contentful-paint')[0]?.startTime ?? performance.now()));
  await page.close();
}
shown.sort((a, b) => a - b);
console.log(`first words after ${Math.round(shown[STARTS >> 1]!)} ms (median of ${STARTS}, ${shown.map(Math.round).join(' ')})`);
await closeBrowser();
