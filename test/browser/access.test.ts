/** For tired eyes, for the keyboard alone, and for a computer that shouldn't notice the pet. */
import { expect, test } from 'vitest';
import { weakTexts } from './contrast.ts';
import { DESPEJAR } from './despejar-scenes.ts';
import { costOf, type PanelOptions, type PanelPage } from './panel.ts';
import { openScene, SCENES } from './scenes.ts';

/**
 * The caller's options are spread last, so they can also override pixel.
 */
const show = (name: string, more: Partial<PanelOptions> = {}) => openScene(SCENES[name]!, { pixel: true, ...more });

test('every text can be read, on each ground and with each accent', async () => {
  const still: Partial<PanelOptions> = { context: { reducedMotion: 'reduce' } };
  const pages = [await show('hoje-reuniao', still), await show('hoje-ajustar', still), await show('revisao-parada', still)];
  const accents = { pevanto: ['#e8b24e'], luna: ['#aaa8e8'], classic: ['#dd7a52', '#9a78c8', '#4fa6a0', '#d65f7a'] };
  // Five accents in two themes make ten measurements a page, thirty in all. The pages stay open
  // and are repainted in place.
  for (const { page } of pages) {
    for (const theme of ['dark', 'light'])
      for (const [pet, golds] of Object.entries(accents))
        for (const gold of golds) {
          // The function runs inside the browser and can't see the loop's variables, so they
          // travel as an argument.
          await page.evaluate(
            ([theme, pet, gold]) => {
              const root = document.querySelector<HTMLElement>('.desktop')!;
              Object.assign(root.dataset, { theme, petTheme: pet });
              root.style.setProperty('--gold', gold!);
            },
            [theme, pet, gold] as const,
          );
          expect(await weakTexts(page), `${theme} ${pet} ${gold}`).toEqual([]);
        }
    // With the faint colour set to that of the lines, the first page must now fail the measure.
    // This comes after the page's own checks, since the style stays on the root.
    await page.evaluate(() => document.querySelector<HTMLElement>('.desktop')!.style.setProperty('--faint', 'var(--line)'));
  }
  expect(await weakTexts(pages[0]!.page)).not.toEqual([]); // the measure itself sees a weak one
});

/** What the keyboard stands on, and whether that can be seen. */
const focused = (page: PanelPage) =>
  page.evaluate(() => {
    // The name is the aria-label if there is one, otherwise the trimmed text. Visible means a
    // solid outline of at least 2 pixels; a dotted one or one of 1 pixel doesn't count.
    const element = document.activeElement!;
    const { outlineStyle, outlineWidth } = getComputedStyle(element);
    const name = element.getAttribute('aria-label') ?? element.textContent!.trim();
    return [name, outlineStyle === 'solid' && Number.parseFloat(outlineWidth) >= 2] as const;
  });

test('the keyboard alone reaches everything, and sees where it is', async () => {
  const { page, host } = await show('hoje', { open: false });
  await page.keyboard.press('Tab');
  expect((await focused(page))[0]).toContain('ver a lista');
  await page.keyboard.press('Enter');
  await page.waitForSelector('.panel');

  // Counted after the panel has appeared, as this sets the number of steps: 12 enabled buttons
  // give 13 presses of Tab.
  const all = await page.locator('.panel button:enabled').count();
  const seen = new Map<string, boolean>();
  for (let i = 0; i <= all; i++) {
    await page.keyboard.press('Tab');
    const [name, visible] = await focused(page);
    seen.set(name, visible);
  }
  expect([...seen.values()].every(Boolean)).toBe(true);
  for (const name of [
    'Hoje',
    'Despejar',
    'ajustes',
    'fechar',
    'priorizar',
    'Comprar ração da Mel',
    'marcar Comprar ração da Mel como feita',
    '2 feitas',
  ])
    expect([...seen.keys()]).toContain(name);

  await page.keyboard.press('Control+k');
  // Typed without accents and in capitals, the search must still find "ração".
  await page.keyboard.type('RACAO');
  await page.keyboard.press('Enter');
  await expect.poll(() => page.textContent('.glance-row.open .glance-row-text')).toBe('Comprar ração da Mel');
  expect((await focused(page))[0]).toBe('Comprar ração da Mel');

  // The menu takes the focus to its first entry, and Escape gives it back to the row. Opening and
  // leaving the menu must not mark the task as done, so the host may have no such request.
  await page.keyboard.press('ContextMenu');
  expect((await focused(page))[0]).toBe('Marcar como feita');
  await page.keyboard.press('Escape');
  expect((await focused(page))[0]).toBe('Comprar ração da Mel');
  expect(host.asked.filter(([name]) => name === 'set-done')).toEqual([]);
});

test('the keyboard keeps its place when what it stood on goes', async () => {
  const { page } = await show('hoje', { now: undefined });
  // Focuses the button directly instead of tabbing to it. The name must match exactly, and the
  // first match is taken where several buttons share it.
  const go = async (name: string, key = 'Enter') => {
    await page.getByRole('button', { name, exact: true }).first().focus();
    await page.keyboard.press(key);
  };
  // Returns a poll, because the focus may move some time after the key press. Each use needs its
  // matcher and an await.
  const at = () => expect.poll(async () => (await focused(page))[0]);

  await go('Comprar ração da Mel');
  await go('ajustar');
  await at().toBe('fechar ajustes');
  // No new focus call here: the line before has shown that the close button already holds it, and
  // Enter must lead back to the row's task.
  await page.keyboard.press('Enter');
  await at().toBe('Comprar ração da Mel');
  await go('priorizar');
  await at().toContain('ordenar pelas marcas');
  await go('cancelar');
  await at().toBe('priorizar');
  await go('marcar Comprar ração da Mel como feita');
  // Sets the place to return to before the focus goes to the toast. Pressing undo removes the
  // toast's button, and the focus must go back to this one.
  await page.getByRole('button', { name: 'priorizar' }).focus();
  await page.focus('.undo-toast button');
  await page.keyboard.press('Enter');
  await at().toBe('priorizar');

  await go('ajustes');
  await page.focus('[data-label="Ajuda"]');
  await page.keyboard.press('Enter');
  await at().toBe('voltar para os ajustes');
  await page.keyboard.press('Enter');
  await at().toContain('Ajuda');
  expect(await page.locator('.modes .on').allTextContents()).toEqual(['Ajustes']);

  await page.focus('[data-label="Aparência"]');
  await page.keyboard.press('Enter');
  await page.getByRole('radio', { name: 'Escuro' }).focus();
  // In this radio group the arrow both moves the focus and makes the choice, so the theme changes
  // without Enter.
  await page.keyboard.press('ArrowLeft');
  await at().toBe('Claro');
  expect(await page.getAttribute('.panel', 'data-theme')).toBe('light');
});

test('the tabs stand still, whatever they show', async () => {
  const { page } = await show('hoje');
  // A set keeps one entry for equal heights, so a size of 1 at the end means that the bar had the
  // same y in all six measurements, the last with a row opened.
  const places = new Set<number>();
  for (const tab of ['Despejar', 'Revisar', 'ajustes', 'ajuda e recursos', 'Hoje']) {
    await page.getByRole('button', { name: tab, exact: true }).click();
    places.add((await page.locator('.modes').boundingBox())!.y);
  }
  await page.click('.glance-row-text');
  places.add((await page.locator('.modes').boundingBox())!.y);
  expect(places.size).toBe(1);
});

test('on the smallest phone, and on one that lies on its side, the pet lies over nothing that can be pressed or must be read', async () => {
  const small = [SCENES['hoje-ajustar']!, DESPEJAR['despejar-voz']!, DESPEJAR['revisar-editar']!, DESPEJAR['revisar-tudo']!];
  for (const scene of [...small, SCENES.foco!]) {
    // The four list and dump scenes are tried upright, the focus scene lying on its side.
    const size = small.includes(scene) ? { width: 320, height: 568 } : { width: 844, height: 390 };
    const { page } = await openScene(scene, { pixel: true, mobile: true, size });
    // Gives the texts of the panel's elements whose boxes overlap the pet's box.
    const covered = () =>
      page.evaluate(() => {
        const pet = document.querySelector('.pet-hitwrap')!;
        const at = pet.getBoundingClientRect();
        // A pet that has faded out completely covers nothing; one that is still half visible does,
        // which is why the callers poll.
        if (getComputedStyle(pet).opacity === '0') return [];
        return [...document.querySelectorAll('.panel :is(button, p, b, textarea)')]
          .filter((one) => {
            const { left, right, top, bottom } = one.getBoundingClientRect();
            // Strict comparisons let edges touch: a button that ends at 100 isn't covered by a pet
            // that starts at 100.
            return right > at.left && left < at.right && bottom > at.top && top < at.bottom;
          })
          .map((one) => one.textContent);
      });
    await expect.poll(covered).toEqual([]);
    if (scene === SCENES.foco) {
      const { width, height } = (await page.locator('text=Parar').boundingBox())!;
      // A trial click checks that the point can be reached but doesn't press, so the sprint keeps
      // running. The point lies 9 pixels in from the lower right corner.
      await page.click('text=Parar', { position: { x: width - 9, y: height - 9 }, trial: true }); // where the pet would be
    }
    // The browser stops at the end of the content, so 9999 simply means the bottom.
    await page.evaluate(() => document.querySelector('.panel-body, .sprint')!.scrollTo(0, 9999));
    // The pet must be back in full before the second check, which a hidden pet would pass without
    // proving anything.
    await expect.poll(() => page.evaluate(() => getComputedStyle(document.querySelector('.pet-hitwrap')!).opacity)).toBe('1');
    await expect.poll(covered).toEqual([]);
  }
});

test('a still page draws nothing', async () => {
  const { page } = await show('hoje', { now: undefined });
  // The hint has to be gone first, so that it doesn't add to the count.
  await page.locator('.wheel-hint').waitFor({ state: 'detached' });
  // Each try measures anew, so the page may take up to 15 seconds to settle but must then show a
  // whole span without a frame or animation.
  await expect.poll(() => costOf(page, 2000), { timeout: 15_000 }).toEqual({ frames: 0, animations: [] });
});
