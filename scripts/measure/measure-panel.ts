/**
 * From a click that changes the day to the screen that shows it, over the real stores on the disk.
 * `npm run build -- page && node scripts/run.mjs scripts/measure/measure-panel.ts`
 */
import { closeBrowser } from '../../test/browser/chromium.ts';
import { openPanel } from '../../test/browser/panel.ts';
import { realDay } from '../../test/browser/real-day.ts';
import { tidyUp } from '../../test/desktop/requests/world.ts';

const ROUNDS = 20;
const { world, host } = realDay({ now: new Date().toISOString() });
await world.ask.capture(['um', 'dois', 'três', 'quatro', 'cinco', 'seis'].join('\n'));
const page = await openPanel({ host, pixel: true });

/** Milliseconds until the first frame in which the number of rows is another one. */
const click = (selector: string) =>
  page.evaluate(async (selector) => {
    const rows = () => document.querySelectorAll('.glance-list .glance-row').length;
    const before = rows();
    const started = performance.now();
    document.querySelector<HTMLElement>(selector)!.click();
    while (rows() === before) await new Promise(requestAnimationFrame);
    await new Promise(requestAnimationFrame);
    return performance.now() - started;
  }, selector);

const times: number[] = [];
for (let i = 0; i < ROUNDS; i++)
  for (const selector of ['.glance-row .check', '.undo-toast button']) {
    await page.waitForTimeout(400); // a quick hand
    times.push(await click(selector));
  }
times.sort((a, b) => a - b);
const ms = (at: number) => times[Math.floor(at * (times.length - 1))]!.toFixed(0);
console.log(`a task done or taken back is on screen after ${ms(0.5)} ms (median), ${ms(0.95)} ms (95 %), ${ms(1)} ms (slowest)`);
await closeBrowser();
tidyUp();
