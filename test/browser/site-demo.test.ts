/** The desk on the home page: by hand, as a visitor tries it, and by itself. */
import { expect, test } from 'vitest';
import { handedOver, openSite, type SitePage, withoutLivePets } from './site-page.ts';

const NOW = '2026-10-05T10:00'; // a Monday
/**
 * With less motion there is no story to sit through. No `now` is passed, so the page keeps real
 * time and these tests wait for elements instead of moving a clock.
 */
async function hands(path = '/') {
  const page = await openSite(path, { reducedMotion: 'reduce', serve: withoutLivePets });
  await handedOver(page);
  return page;
}
/**
 * `allInnerTexts` does not wait; it reads the rows present at that moment. A caller has to make
 * sure first that the list has been drawn, as `dump` does.
 */
const tasks = (page: SitePage) => page.locator('#d-view .glance-row-text').allInnerTexts();
const step = (page: SitePage) => page.innerText('#d-step');
const act = (page: SitePage, name: string) => page.click(`[data-act="${name}"]`);
/**
 * It returns once both the text field and the organise button have left the page, whether a list
 * or a choice follows. A dump that is turned down keeps them there, so the empty case below
 * presses the buttons itself.
 */
async function dump(page: SitePage, text: string) {
  await page.click('[data-v=despejar]');
  await page.fill('#d-ta', text);
  await act(page, 'organizar');
  await page.waitForSelector('#d-ta, [data-act=organizar]', { state: 'detached' });
}

test('a dump becomes the list, in its own words and never as markup', async () => {
  const page = await hands();
  // Comma, semicolon and line break each part two tasks, and the blank line gives none. Spaces are
  // trimmed and the first letter is raised; '<b>ler</b>' begins with a sign, so it stays as typed
  // and must show as text.
  await dump(page, 'pagar, ligar; <b>ler</b>\n\n  ir');
  expect(await tasks(page)).toEqual(['Pagar', 'Ligar', '<b>ler</b>', 'Ir']);
  expect(await step(page)).toBe('Pronto: sua lista, na ordem que você escreveu.');
  expect(await page.textContent('#d-open-count')).toBe('4 abertas hoje');
  await page.click('.check >> nth=1');
  expect(await page.innerText('.done-today')).toBe('1');
  // Focus has to be on the same check after the list changes, or the Space pressed next would not
  // undo the mark.
  expect(await page.evaluate(() => document.activeElement!.matches('.check[data-chk="1"]'))).toBe(true);
  await page.keyboard.press('Space');
  expect([await page.innerText('.done-today'), await step(page)]).toEqual([
    '0',
    'Sua lista de hoje. Clique numa tarefa pra marcar como feita.',
  ]);
});

test('an empty dump makes up nothing', async () => {
  const page = await hands('/en/');
  await page.click('[data-v=despejar]');
  await act(page, 'organizar');
  expect(await page.innerText('[data-act=organizar]')).toBe('organizing…');
  // The answer comes after a short spell of 'organizing…', so the line is awaited before the
  // button is checked for being usable again.
  await page.waitForFunction(() => document.querySelector('#d-step')!.textContent!.startsWith('Type something'));
  expect(await page.isEnabled('[data-act=organizar]')).toBe(true);
});

test('of more than fits the visitor marks six, with the keyboard too', async () => {
  const page = await hands('/en/');
  // Fifteen tasks are written and twelve are offered.
  await dump(page, Array.from({ length: 15 }, (_, i) => `task ${i}`).join('\n'));
  const rows = page.locator('[data-pick]');
  expect(await rows.count()).toBe(12);
  expect(await page.isDisabled('[data-act=choose]')).toBe(true);
  // Rows 5, 0, 1, 2, 3 and 4 fill the six places. Row 6 comes seventh and is not taken, so the
  // button still says six.
  for (const i of [5, 0, 1, 2, 3, 4, 6]) await rows.nth(i).click();
  expect(await page.innerText('[data-act=choose]')).toBe('6 for today');
  // Space unmarks rows 1 to 4, which leaves 0 and 5. Focus must stay on the row just pressed, here
  // row 4.
  for (const i of [1, 2, 3, 4]) {
    await rows.nth(i).focus();
    await page.keyboard.press('Space');
  }
  expect(await page.evaluate(() => (document.activeElement as HTMLElement).dataset.pick)).toBe('4');
  await act(page, 'choose');
  // The list follows the order of the dump and not of the clicks: row 5 was marked first but comes
  // second. The ten saved for later are the twelve offered less these two.
  expect(await tasks(page)).toEqual(['Task 0', 'Task 5']);
  expect(await step(page)).toBe('10 saved for later. Nothing gets lost.');

  // Seven tasks are one more than fit, so this dump stops at the choice and is left there
  // unanswered.
  await dump(page, '1, 2, 3, 4, 5, 6, 7');
  await dump(page, 'only this'); // takes the place of what was still to be marked
  expect([await tasks(page), await step(page)]).toEqual([['Only this'], 'Done: your list, in the order you wrote it.']);
});

test('the panel closes and opens, and the balloon tells how many are open', async () => {
  const page = await hands();
  await page.click('[data-v=x]');
  expect(await page.isVisible('#d-demo')).toBe(false);
  // Closing hands focus to the pet, and that is what lets Enter open the panel again below.
  expect(await page.evaluate(() => document.activeElement!.id)).toBe('d-pet');
  expect(await page.getAttribute('#d-pet', 'aria-label')).toBe('Abrir o painel');
  const [balloon, pet] = [(await page.locator('#d-bubble').boundingBox())!, (await page.locator('#d-dock').boundingBox())!];
  // This is the gap from the balloon's lower edge to the top of the dock; with zero digits,
  // `toBeCloseTo` allows less than half a pixel either way.
  expect(pet.y - balloon.y - balloon.height).toBeCloseTo(6, 0);
  await page.keyboard.press('Enter');
  expect([await page.isVisible('#d-demo'), await step(page)]).toEqual([true, 'Painel aberto.']);
});

test('the pet can be dragged, and stays inside the desk', async () => {
  const page = await hands();
  const pet = page.locator('#d-pet');
  const from = (await pet.boundingBox())!;
  await page.mouse.move(from.x + 60, from.y + 60);
  await page.mouse.down();
  // The pointer goes far beyond the desk in four moves, so the pet has to be held back: its right
  // edge ends 6 px inside.
  await page.mouse.move(from.x + 3000, from.y + 40, { steps: 4 });
  await page.mouse.up();
  const [to, desk] = [(await pet.boundingBox())!, (await page.locator('#desk').boundingBox())!];
  expect(desk.x + desk.width - to.x - to.width).toBeCloseTo(6, 0);
  expect(await step(page)).toBe('Arrastou: no app, o pet fica onde você soltar.');
  expect(await page.getAttribute('#desk', 'data-panel')).toBe('open'); // no click followed
});

/** What the story says at each moment, in ms. */
const STORY: [number, string, string][] = [
  [0, 'Someone asks you for something in a chat…', 'closed'],
  [2600, '…and you promise, on WhatsApp or wherever.', 'closed'],
  [6400, 'Pevanto notices the promise and asks if it goes into your day.', 'closed'],
  [11_100, 'You tap “today”: it goes on your list, and a light comes on in the ring.', 'open'],
  [15_300, 'Now a dump: your way, as messy as it comes.', 'open'],
  [19_700, 'Osterlo reads it right here, on your computer…', 'open'],
  [22_300, 'Done: two for today, and the car comes back by itself on its day.', 'open'],
  [27_300, 'On the list, each one with its time and how long it takes.', 'open'],
  [31_500, 'Later, you deliver…', 'closed'],
  [35_300, "…and Pevanto notices, and asks in Review if it's done.", 'open'],
  [40_300, 'One tap: done, and its light on the ring goes out.', 'open'],
  [44_900, 'Your turn: click the pet and the tasks.', 'open'],
];
const played = () => openSite('/en/', { now: NOW, serve: withoutLivePets });
/**
 * The page's clock stands still until a test moves it. Each poll runs it 100 ms until the story
 * begins, so the start is known to within one such step; the 20 ms after it put every later check
 * just past its moment instead of on it.
 */
async function start(page: SitePage) {
  await expect
    .poll(
      async () => {
        await page.clock.runFor(100);
        return page.evaluate(() => document.body.className);
      },
      { timeout: 10_000 },
    )
    .toBe('playing');
  await page.clock.runFor(20);
}

test('the story plays by itself, to the second, and can be watched again', async () => {
  const page = await played();
  await start(page);
  let now = 0;
  for (const [at, line, panel] of STORY) {
    // Only the difference is run, for example 3800 ms from 2600 to 6400, so the times in the table
    // stay counted from the start.
    await page.clock.runFor(at - now);
    now = at;
    expect([await step(page), await page.getAttribute('#desk', 'data-panel')], String(at)).toEqual([line, panel]);
    if (at === 22_300) expect(await page.innerText('.done-view .sub')).toBe('Take the car in for service comes back by itself on Oct 16.');
  }
  expect(await tasks(page)).toEqual(['Send the revised proposal', 'Call the bank', 'Finish the report']);
  expect(await page.locator('#d-dots .done').count()).toBe(7);
  await page.click('#d-replay');
  // The clock is not moved after the press, so the first line and the empty list must be back at
  // once.
  expect([await step(page), await page.textContent('#d-open-count')]).toEqual([STORY[0]![1], 'nothing open today']);
});

// Each row gives the moment of the press, the button, and a check that runs inside the page. The
// moments fall in different scenes: the promise just noticed, the dump, the reading, and the
// finished list.
test.each([
  [8000, '#d-pet', () => document.querySelectorAll('#d-view [data-chk].check').length === 3], // never an empty panel
  [17_000, '[data-v=revisar]', () => document.querySelector('#d-view')!.textContent!.includes('Nothing to review')],
  [20_500, '[data-act=mic]', () => document.querySelector<HTMLButtonElement>('[data-act=organizar]')!.disabled === false],
  [24_000, '[data-act=ver-lista]', () => document.querySelectorAll('#d-view [data-chk].check').length === 3],
])('a press after %i ms takes over, and does what it says', async (at, button, holds) => {
  const page = await played();
  await start(page);
  await page.clock.runFor(at);
  await page.click(button);
  expect(await page.evaluate(holds)).toBe(true);
  expect(await page.innerText('#d-label')).toBe('YOUR TURN: CLICK THE PET AND THE TASKS');
  // Thirty more seconds would carry an unstopped story through several scenes, even from the press
  // at 8000 ms. The same markup before and after shows that none of its timers still changes the
  // desk.
  const before = await page.innerHTML('#desk');
  await page.clock.runFor(30_000);
  expect(await page.innerHTML('#desk')).toBe(before);
});
