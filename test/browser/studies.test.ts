/** The design studies as somebody opens them: straight from their files. */
import { pathToFileURL } from 'node:url';
import type { Page } from 'playwright-core';
import { afterEach, expect, test } from 'vitest';
import { closePages, getBrowser } from './chromium.ts';

let page: Page;
let errors: string[] = [];
afterEach(async () => {
  await closePages();
  expect(errors).toEqual([]);
});

async function open(name: string) {
  page = await (await getBrowser()).newPage({ viewport: { width: 1200, height: 1000 } });
  errors = [];
  page.on('pageerror', (error) => errors.push(error.message));
  page.on('requestfailed', (request) => errors.push(request.url()));
  await page.clock.install({ time: new Date('2026-03-10T09:59') });
  await page.goto(pathToFileURL(`style/project/${name}.html`).href);
  await page.clock.pauseAt(new Date('2026-03-10T10:00'));
}
const button = (name: string | RegExp) => page.getByRole('button', { name }).first();
const press = (name: string | RegExp) => button(name).click();
const text = async (place: string) => (await page.locator(place).first().innerText()).trim();
const picture = (place: string) =>
  page
    .locator(place)
    .last()
    .evaluate((canvas) => (canvas as HTMLCanvasElement).toDataURL());
/** The design tool's word to the page that it frames. */
const toTool = (type: string) => page.evaluate((type) => window.postMessage({ type }, '*'), type);

test.each(['Pevanto Mascote', 'Pevanto Mascote v2', 'Pevanto Mascote v3', 'Pevanto Mascote v4'])(
  '%s: faces and the dance',
  async (name) => {
    await open(name);
    const calm = await picture('.tiny'); // the one that never blinks
    await page.locator('.card').last().getByRole('button', { name: 'foco' }).click();
    const focused = await picture('.tiny');
    expect(focused).not.toBe(calm);
    await press('★ dança!');
    await page.clock.runFor(160);
    expect(await picture('.tiny')).not.toBe(focused);
    expect(await page.locator('.mascot').last().getAttribute('style')).toContain('rotate(-4deg)');
    await page.clock.runFor(2500);
    expect(await picture('.tiny')).toBe(focused);
    expect(await page.locator('.cur').allInnerTexts()).toEqual(['expressão: calmo', 'expressão: foco']);
  },
);

test('a tweak draws, colours and exports the mascots anew, and tells the design tool', async () => {
  await open('Pevanto Mascote v3');
  await page.evaluate(() => {
    const told: unknown[] = [];
    Object.assign(window, { told });
    window.addEventListener('message', ({ data }) => data.edits && told.push(data.edits));
  });
  expect(await text('#p64')).toContain('face: "#2a1e00"');
  await toTool('__activate_edit_mode');
  await press('#b3a4d6,#75659c,#d0d0de');
  const before = await picture('.tiny');
  await page.getByRole('slider', { name: 'Inclinação do anel' }).fill('-10');
  await expect.poll(() => picture('.tiny')).not.toBe(before);
  expect(await text('#p64')).toContain('face: "#241d38"');
  expect(await page.evaluate(() => (window as any).told)).toEqual([{ palette: 'lunar' }, { tilt: -10 }]);
  await press('close');
  expect(await page.getByText('Temperamento').count()).toBe(0);
});

test('the ring breaks loose after five tasks, and a new day brings it back', async () => {
  await open('Pevanto Mascote v5');
  const ring = await picture('.ring');
  const tasks = page.locator('.task');
  for (const at of [0, 1, 2, 3]) await tasks.nth(at).click();
  expect([await text('.meta'), await text('.count')]).toEqual(['anel +144px · combo 4', '4 / 5']);
  await tasks.nth(3).click();
  await tasks.nth(3).click();
  await tasks.nth(4).click();
  await page.clock.runFor(700);
  expect([await text('.title'), await text('.count')]).toEqual(['PEVANTO · plasma puro', 'SATURADO']);
  expect(await picture('.ring')).not.toBe(ring);
  await tasks.nth(0).click();
  expect(await page.locator('.task[aria-pressed=true]').count()).toBe(5);
  await press('↺ recomeçar o dia');
  await page.clock.runFor(5000);
  expect([await text('.meta'), await text('.count')]).toEqual(['respirando · esperando você marcar algo', '0 / 5']);
  expect(await picture('.ring')).toBe(ring);
});

test('the later panel draft hands over one step at a time', async () => {
  await open('Brivane');
  const first = await text('.one h1');
  await press('not now');
  expect(await text('.one h1')).not.toBe(first);
  await press('done');
  expect(await text('.plate')).toBe('8 on your plate · 5 parked & out of your hands');
  await press('Capture');
  await press('sort it for me');
  for (let line = 0; line < 5; line++) await page.clock.runFor(520);
  await press("see what's next");
  expect(await text('.one h1')).toBe('Send Tomás the table of contents');
  await press('Day');
  for (const step of await page.locator('.chip').all()) await step.click();
  expect(await text('.streak')).toBe('9');
  await press('Now');
  expect(await text('.rest')).toContain('5 things are parked with other people.');
});

test('the earlier panel draft watches deadlines', async () => {
  await open('Brivane v1');
  expect(await text('.next')).toContain("Deadline's close — let's move.");
  await press('done ✓');
  expect(await text('.next')).toContain("We've got time. Easy does it.");
  await press('+ add');
  await page.getByPlaceholder('send the slide draft').fill('water the plants');
  await page.getByLabel('time limit').fill('4m');
  await press('add to the watch');
  expect(await text('.next h1')).toBe('water the plants');
  await press('close');
  expect(await text('.bubble')).toMatch(/^4m 00s\s+water the plants$/);
  await press('toggle companion');
  await press('▶ focus 25:00');
  await page.clock.runFor(61_000);
  expect(await text('.sprint time')).toBe('23:59');
});
