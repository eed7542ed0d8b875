/** People keep whole addresses in their tasks: nothing may be pushed out of sight by them. */
import { expect, test } from 'vitest';
import { item, promised, reviewing, toRevisar } from './despejar-scenes.ts';
import { openPanel, type PanelPage, stillHost } from './panel.ts';
import { DAY, meeting, NOW, parked, task } from './scenes.ts';

/**
 * The path comes to 100 characters and the query to 90 digits with no space or slash among them,
 * so a line cannot break inside the digits unless the styles allow it.
 */
const LONG = `Conferir https://exemplo.com/${'um/endereco/sem/fim/'.repeat(5)}?id=${'0123456789'.repeat(9)} antes de sexta`;
const tasks = [task('a', LONG, LONG), task('b', LONG, 'Casa', { before: '18:00', timebox: 60 })];
/**
 * One meeting starts an hour after `NOW`, the other 30 hours after it and so on a later date.
 */
const day = {
  ...DAY,
  tasks,
  parked: [parked('p', LONG, { why: 'guardado por você' })],
  events: [1, 30].map((hours) => meeting(`m${hours}`, LONG, NOW.getTime() + hours * 3_600_000, 'https://meet.test/a')),
};
/**
 * Name, host record, and the steps that lead to the screen. Entries without steps rely on the
 * record alone to bring their screen up.
 */
const screens: [string, object, ((page: PanelPage) => Promise<unknown>)?][] = [
  ['hoje, its meeting and what is kept', day, (page) => page.click('.hchip')],
  ['an open task', day, (page) => page.click('.glance-row-text')],
  ['arranging', day, (page) => page.click('.prio-open')],
  ['choosing', { ...day, choosing: tasks }],
  ['the morning review', { ...day, tasks: tasks.map((t) => ({ ...t, carried: true })) }],
  ['what came in', { ...day, inbox: [item('i', LONG, { person: LONG })], ...reviewing({ ...promised, text: LONG }) }, toRevisar],
  ['the palette', day, (page) => page.keyboard.press('Control+k').then(() => page.keyboard.type('conf'))],
];

test.each(screens)('%s', async (_, record, steps) => {
  const page = await openPanel({ now: NOW, pixel: true, host: stillHost(record) });
  await steps?.(page);
  // `scrollWidth` exceeds `clientWidth` when content is wider than its box, even where overflow is
  // hidden. Class names are returned so that a failure tells which container was too narrow;
  // selectors absent from a screen just match nothing.
  const wider = await page.evaluate(() =>
    [...document.querySelectorAll('.panel, .panel-body, .triage, .palette-veil, .palette')]
      .filter((e) => e.scrollWidth > e.clientWidth)
      .map((e) => e.className),
  );
  expect(wider).toEqual([]);
});
