/*
 * Works through the review screen and the inbox balloon. Most tests run the page over `realDay`,
 * so a click passes through the program's own handlers and its effect is read back from `world`;
 * the others use `stillHost` with a fixed record, where exact times or answers matter. The usual
 * path is to decide an item, wait for the notice and perhaps undo it from there. A change made
 * outside the page reaches it only after `data-changed` is pushed.
 */
import { afterEach, expect, test } from 'vitest';
import { tidyUp } from '../desktop/requests/world.ts';
import { delivered, INBOX, item, promised, reviewing, toRevisar } from './despejar-scenes.ts';
import { openPanel, type PanelPage, said, stillHost } from './panel.ts';
import { realDay } from './real-day.ts';
import { DAY, NOW } from './scenes.ts';

afterEach(tidyUp);

const WHAT = 'O que precisa acontecer';
/**
 * Rows count from 1 and the label must match exactly. When a row goes, those after it move up, so
 * a number means the place on the screen now and not a certain item.
 */
const press = (page: PanelPage, text: string, row = 1) => page.click(`.inbox-row:nth-of-type(${row}) >> button:text-is("${text}")`);

test('each captured item can be decided, corrected first, and taken back', async () => {
  const day = realDay();
  const { world } = day;
  world.promise('Mandar a planilha');
  world.add('Ver o preço da passagem', {}, 'inbox');
  const page = await openPanel({ host: day.host, pixel: true });
  await toRevisar(page);
  expect(await page.locator('.inbox-row').count()).toBe(2);
  expect(await page.locator('.inbox-row:nth-of-type(1) button').allTextContents()).toEqual([
    'hoje',
    'guardar',
    'não é',
    'já fiz',
    'editar',
  ]);
  expect(await page.textContent('.review-badge')).toBe('2');

  // deciding one leaves the editor of the other as it is
  await press(page, 'editar', 1);
  expect(await page.getByLabel(WHAT).evaluate((field) => field.tagName)).toBe('TEXTAREA');
  // These corrections are never saved on their own; they live in the open editor until a decision
  // takes them along.
  await page.getByLabel(WHAT).fill('Mandar a planilha revisada');
  await page.getByLabel('Para quem / contexto').fill('Paulo');
  await press(page, 'não é', 2);
  await said(page, 'Tirei da entrada.');
  expect(await page.inputValue('.inbox-row textarea')).toBe('Mandar a planilha revisada');

  await page.click('.undo-toast button:text("desfazer")');
  // The undone row must be back before the next press, because the rows are found by their place.
  await page.waitForSelector('.inbox-row:nth-of-type(2)');
  await press(page, 'hoje', 1);
  await said(page, 'Foi pra hoje.');
  // The decision carried both corrections: the new words became the task's text, and the context
  // field became its project.
  expect(world.day.getTasks()).toMatchObject([{ text: 'Mandar a planilha revisada', project: 'Paulo' }]);
  await page.click('.undo-toast button:text("desfazer")');
  await page.waitForSelector('.inbox-row:nth-of-type(2)');
  // Undo restores the item as it was captured, with its original words and in its original order.
  // The corrected words are not written into the inbox.
  expect([world.tasks(), world.day.getInbox().map(({ text }) => text)]).toEqual([[], ['Mandar a planilha', 'Ver o preço da passagem']]);

  // From here the decision fails on purpose. The handler's own message has to be shown, and the
  // row must not vanish as if it had been saved.
  day.instead('inbox-decide', () => ({ ok: false, error: 'não consegui salvar a decisão' }));
  await press(page, 'já fiz', 2);
  await said(page, 'não consegui salvar a decisão');
  expect(await page.locator('.inbox-row').count()).toBe(2);
});

test('corrected words stay with their item wherever the person goes, and into its decision', async () => {
  const day = realDay();
  const { world } = day;
  world.promise('Mandar a planilha');
  // With 'today' the promise lands among the day's tasks and is asked about in the review part,
  // not in an inbox row. The test thus has two separate editors to keep apart.
  world.promise('Ligar pro contador', 'today');
  const page = await openPanel({ host: day.host, pixel: true });
  await toRevisar(page);
  await press(page, 'editar');
  await page.locator('.inbox-row textarea').fill('Mandar a planilha revisada');
  await press(page, 'fechar');
  await page.locator('.review textarea').fill('Ligar pro contador novo');
  // Closes the panel down to the balloon, which must show the corrected words although the inbox
  // still holds the old ones.
  await page.click('.pet-hit');
  expect(await page.textContent('.inbox-bubble .item')).toBe('Mandar a planilha revisada');
  await page.click('.inbox-bubble button:text-is("hoje")');
  await expect.poll(() => world.tasks()).toEqual(['Ligar pro contador', 'Mandar a planilha revisada']);

  await page.click('.undo-toast button:text("desfazer")');
  // The store is back at the original words, while the page keeps the correction. The last check
  // shows this: both fields hold their new text again, including the review text that was never
  // decided.
  await expect.poll(() => world.day.getInbox().map(({ text }) => text)).toEqual(['Mandar a planilha']);
  await page.click('.pet-hit');
  await press(page, 'editar');
  expect(await page.locator('textarea').evaluateAll((fields) => fields.map((field) => (field as HTMLTextAreaElement).value))).toEqual([
    'Mandar a planilha revisada',
    'Ligar pro contador novo',
  ]);
});

test('the balloon is worked through by keyboard: the next item has the keyboard on the same button', async () => {
  const { world, host } = realDay();
  for (const text of ['Mandar a planilha', 'Ligar pro contador', 'Ver o preço da passagem']) world.promise(text);
  // The panel stays closed so that the balloon is what gets the keyboard.
  const page = await openPanel({ host, pixel: true, open: false });
  // Focus is set by hand only this once. With three items, the first Enter leaves "2 pra decidir"
  // and the second leaves 1.
  await page.focus('.inbox-bubble button:text-is("hoje")');
  for (const left of ['2 pra decidir', '1 pra decidir']) {
    await page.keyboard.press('Enter');
    await page.waitForSelector(`.inbox-bubble .head:text-is("${left}")`);
    // Without this wait the next Enter could be pressed before the new item's button has the
    // focus, and would decide nothing.
    await page.waitForSelector('.inbox-bubble button:text-is("hoje"):focus');
  }
  expect(world.tasks()).toHaveLength(2);
});

test('a promise found meanwhile waits until the one before it is decided', async () => {
  // Replaced as a whole and never changed in place; the host's functions read this variable on
  // each call and so see the newest record.
  let record = { ...DAY, ...reviewing(promised, delivered) };
  const decided: unknown[] = [];
  const host = stillHost(record, {
    'get-data': () => record,
    'commitment-review': (...args) => {
      decided.push(args);
      // The first decision is refused. Later ones drop the review whose id was given and answer
      // with the new record.
      if (decided.length === 1) return { ok: false, error: 'revisão não encontrada' };
      record = { ...DAY, ...reviewing(...record.commitment.reviews.filter(({ id }) => id !== args[0])) };
      return { ok: true, data: record };
    },
  });
  // `stillHost` was handed the first record, so this makes the host give the current one.
  host.record = () => record;
  const page = await openPanel({ host, now: NOW, pixel: true });
  await toRevisar(page);
  await page.getByLabel(WHAT).fill('  ');
  // Two spaces count as no text. Only the two answers that need words are blocked; the rest stay
  // open.
  expect(await page.locator('.creation-review-actions button:disabled').allTextContents()).toEqual(['já resolvi', 'continua aberto']);
  await page.getByLabel(WHAT).fill('Mandar só as fotos da sala');

  // The new promise is put in front of the one being edited. The page must still keep the earlier
  // one on screen, with its half-written correction, and only raise the number to 3.
  record = { ...DAY, ...reviewing({ ...promised, id: 'c9', text: 'Outra coisa', confidence: 0 }, promised, delivered) };
  await page.push('data-changed');
  await page.waitForSelector('text=· 3 pendentes');
  expect(await page.getByLabel(WHAT).inputValue()).toBe('Mandar só as fotos da sala');

  await page.click('text=continua aberto');
  expect(await page.textContent('.review [role=alert]')).toBe('revisão não encontrada');
  // The same button works again after the refusal, and the typed words were not lost to the error.
  await page.click('text=continua aberto');
  await page.waitForSelector('text=legado');
  expect(await page.getByLabel(WHAT).inputValue()).toBe('Outra coisa');
  // The decision names the promise that was on screen, c1, and not c9, which had come to stand
  // first in the list.
  expect(decided.at(-1)).toEqual(['c1', 'accept', { text: 'Mandar só as fotos da sala', person: 'Cláudia' }]);
});

test('what each captured item tells, and what a full day leaves to choose', async () => {
  const day = 24 * 3_600_000;
  // Age is counted in full days of 24 hours, not by the calendar: 23 hours before 09:10 is 10:10
  // the day before and still reads "chegou hoje", 25 hours reads "chegou ontem" and 72 "há 3
  // dias". These rows follow the two from INBOX.
  const inbox = [23, 25, 72].map((hours, i) => item(`a${i}`, `Coisa ${i}`, { capturedAt: NOW.getTime() - (hours / 24) * day }));
  const page = await openPanel({ host: stillHost({ ...DAY, inbox: [...INBOX, ...inbox], todayRoom: 0 }), now: NOW, pixel: true });
  await toRevisar(page);
  expect(await page.locator('.inbox-row > p').allTextContents()).toEqual([
    'com Paulo · amanhã · chegou hoje',
    'há 2 dias',
    'chegou hoje',
    'chegou ontem',
    'há 3 dias',
  ]);
  expect(await page.locator('.inbox-row > p bdi').allTextContents()).toEqual(['Paulo']); // a name written the other way turns nothing round
  // The 6 agrees with `todayCap` in DAY, not with its three open tasks; it is `todayRoom: 0` that
  // makes the day full.
  expect(await page.textContent('.inbox-full')).toBe('Hoje já tem 6, está cheio. Conclua ou guarde uma para abrir espaço.');
  // With no room left "hoje" is not offered, while the other choices stay.
  expect(await page.locator('.inbox-row:nth-of-type(1) .row button').allTextContents()).toEqual(['guardar', 'não é', 'já fiz', 'editar']);
});

test('the verdict on a promise can be taken back, and the promise is there again', async () => {
  const day = realDay();
  const { world } = day;
  world.promise('Mandar as fotos', 'today');
  world.promise('Ligar pro contador', 'today');
  const page = await openPanel({ host: day.host, pixel: true });
  await toRevisar(page);
  // Which of the two promises is asked about first is not taken for granted, so its text is read
  // here and compared later.
  const asked = await page.getByLabel(WHAT).inputValue();
  await page.click('text=não era compromisso');
  await said(page, 'Decisão salva.');
  expect([...world.tasks(), await page.getByLabel(WHAT).inputValue()]).not.toContain(asked);
  await page.click('.undo-toast button:text("desfazer")');
  await expect.poll(() => page.getByLabel(WHAT).inputValue()).toBe(asked);
  // The task returns to its old place and not to the end of the list.
  expect(world.tasks()).toEqual(['Mandar as fotos', 'Ligar pro contador']);
});

test('a promise that was ticked off is asked about no more, until it is open again', async () => {
  const day = realDay();
  const { id, promiseId } = day.world.promise('Mandar as fotos', 'today');
  // The promise's own review is settled first, so that the only question left is the delivery
  // proposed on the next line.
  day.world.ledger.resolveReview(promiseId, 'accept');
  day.world.ledger.proposeTransition({ eventType: 'DELIVERY', message: 'mandei as fotos', person: 'Teodora' });
  const page = await openPanel({ host: day.host, pixel: true });
  await toRevisar(page);
  await page.waitForSelector('text=possível entrega');
  for (const [done, text] of [
    [true, 'Nada para revisar agora.'],
    [false, 'possível entrega'],
  ] as const) {
    // Ticked off directly in the handlers and not by a click, so the page knows nothing of it
    // until the push. The delivery question is only held back while the task is done: opening the
    // task again brings it back without a new proposal.
    await day.world.ask['set-done'](id, done);
    await page.push('data-changed');
    await page.waitForSelector(`text=${text}`);
  }
});
