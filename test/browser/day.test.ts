/** A whole day in the panel, over the real stores. */
import { afterAll, afterEach, expect, test } from 'vitest';
import { withoutServices } from '../../desktop/requests/services.ts';
import { setLang } from '../../panel/i18n.ts';
import { tidyUp } from '../desktop/requests/world.ts';
import { openPanel, type PanelPage } from './panel.ts';
import { realDay } from './real-day.ts';

afterAll(tidyUp);
// The split test below switches the language to English for one of its rounds; without this reset
// the sentences that later tests expect in Portuguese would not match.
afterEach(() => setLang('pt'));

const rows = (page: PanelPage) => page.locator('.glance-list .glance-row-text').allTextContents();
const toast = (page: PanelPage) => page.locator('.undo-toast span').textContent();

test('a day too full is chosen, worked, taken back, focused on and reviewed the next morning', async () => {
  // The stores and the page each get their own time, here and in the other tests. world.goTo moves
  // only the stores, so a page for a later hour is opened with that hour as well.
  const { world, host } = realDay({ now: '2026-03-10T10:00' });
  const open = (now: string) => openPanel({ host, pixel: true, now: new Date(now) });
  // Each line of a dump becomes a task of its own, so these eight lines are the eight rows to
  // choose from below.
  await world.ask.capture('um\ndois\ntrês\nquatro\ncinco\nseis\nsete\noito');
  const page = await open('2026-03-10T10:00');

  // eight came, six fit; the choice is there again however the panel was left
  await page.click('.modes button >> nth=1');
  // The panel is closed and opened again from the pet before anything is chosen: the choice has to
  // be waiting there still.
  await page.click('.panel .x');
  await page.click('.pet-hit');
  const choose = page.locator('.choose-row');
  expect(await choose.count()).toBe(8);
  // Six taps fill the day, so the seventh row (index 6) can no longer be picked. Confirming then
  // sends the remaining 8 - 6 = 2 to the parked ones.
  for (let i = 0; i < 6; i++) await choose.nth(i).click();
  expect(await choose.nth(6).isDisabled()).toBe(true);
  await page.click('.choose-confirm');
  await expect.poll(() => rows(page)).toEqual(['um', 'dois', 'três', 'quatro', 'cinco', 'seis']);
  expect(await page.locator('.hchip').allTextContents()).toEqual([' 2 guardadas']);
  expect(await toast(page)).toBe('2 foram pras guardadas.');

  // done, and taken back
  await page.evaluate(() => {
    // The listener has to be in place before the tick. It notes the event's detail and the meter's
    // text at that very moment, two entries an event, so the comparison below also shows that the
    // event came exactly once, while the meter still said six.
    const seen: unknown[] = [];
    Object.assign(globalThis, { seen });
    addEventListener('z64done', (event) =>
      seen.push((event as CustomEvent).detail, document.querySelector('.hoje-meter span')?.textContent),
    );
  });
  await page.click('.check >> nth=0');
  await expect.poll(() => rows(page)).toEqual(['dois', 'três', 'quatro', 'cinco', 'seis']);
  expect(await page.evaluate(() => (globalThis as any).seen)).toEqual([{ count: 1, reward: 10, dayDone: false }, '6 / 6 tarefas']);
  expect(world.counts).toMatchObject({ done_box: 1, tasks_completed: 1 });
  // The undo must bring the row back to the list, which has six again; the rest of the test relies
  // on that full list.
  await page.keyboard.press('Control+z');
  await expect.poll(() => rows(page)).toHaveLength(6);

  // the person's own order and marks
  await page.click('.prio-open');
  // The third row, três, gets its first mark, which is stored as importance 5, and after the
  // button at the top it leads the list.
  await page.click('.prio-row:nth-child(3) .prio-marks button:first-child');
  await page.click('.prio-top button');
  // By now the sixth row is seis, and its first move button lifts it over cinco: três, um, dois,
  // quatro, cinco, seis becomes três, um, dois, quatro, seis, cinco.
  await page.locator('.prio-row:nth-child(6) .move').first().click();
  await page.click('.prio-actions .accent');
  await expect.poll(() => rows(page)).toEqual(['três', 'um', 'dois', 'quatro', 'seis', 'cinco']);
  expect(world.day.getTasks().map((t) => [t.text, t.importance])).toContainEqual(['três', 5]);

  // set aside from the row's menu, by keyboard
  await page.focus('.glance-row-text >> nth=1');
  // No mouse from here on: the menu opens on the focused second row, um, and one step up lands on
  // the entry that sets it aside.
  await page.keyboard.press('ContextMenu');
  await page.keyboard.press('ArrowUp');
  await page.keyboard.press('Enter');
  await expect.poll(() => rows(page)).toEqual(['três', 'dois', 'quatro', 'seis', 'cinco']);

  // a focus block runs out while the computer sleeps
  await page.click('.glance-row-text >> nth=0');
  await page.click('.glance-row-actions .btn >> nth=0');
  expect(await page.textContent('.sprint-clock')).toBe('25:00');
  // fastForward jumps the page's clock as a sleeping computer would. Ten minutes off 25:00 leave
  // 15:00, and the pattern also takes 14:xx because the clock may tick on before it is read.
  await page.clock.fastForward('10:00');
  await expect.poll(() => page.textContent('.sprint-clock')).toMatch(/^1[45]:/);
  // Ten and twenty minutes are thirty, more than the block's 25, so it is over on waking and not
  // stuck at some remainder.
  await page.clock.fastForward('20:00');
  await expect.poll(() => page.textContent('.sprint h2')).toBe('Bloco encerrado.');
  // Just the next save of the day fails. The first press must therefore leave the block's heading
  // as it was and show the error, and the same press a second time goes through.
  world.breakNextSave('day');
  await page.click('.sprint .accent');
  await expect.poll(() => toast(page)).toBe('não consegui salvar a alteração');
  expect(await page.textContent('.sprint h2')).toBe('Bloco encerrado.'); // nothing is said to be done that isn't
  await page.click('.sprint .accent');
  await expect.poll(() => page.textContent('.sprint h2')).toBe('Tarefa concluída.');
  // The closing view gives way to the list by itself after a moment; the jump spares the test that
  // wait.
  await page.clock.fastForward(1700);
  await expect.poll(() => rows(page)).toEqual(['dois', 'quatro', 'seis', 'cinco']);
  expect(page.errors).toEqual([]);
  // The page is closed before the night, so that the morning starts from what the stores kept and
  // not from anything the page remembered.
  await page.context().close();

  // the next morning
  world.goTo('2026-03-11T08:00');
  // Turning the day puts what was left open up for review: dois, quatro, seis and cinco, which
  // makes the first card 1/4.
  world.day.rollDayIfNeeded();
  const morning = await open('2026-03-11T08:00');
  const at = () => morning.locator('.triage-top span, .triage-text').allTextContents();
  expect(await at()).toEqual(['pendências · 1/4', 'dois']);
  await morning.click('.triage-actions .accent');
  await expect.poll(at).toEqual(['pendências · 2/4', 'quatro']);
  // The second button decides about quatro and moves on to seis. The undo after it brings quatro
  // back, while dois stays decided, hence three cards and no longer four.
  await morning.click('.triage-actions .btn >> nth=1');
  await expect.poll(at).toEqual(['pendências · 3/4', 'seis']);
  await morning.click('.undo-toast button');
  await expect.poll(at).toEqual(['pendências · 1/3', 'quatro']); // the list is now one without the task that stays
  // A card shows two texts, its counter and its task. With quatro, seis and cinco to go, two texts
  // are expected after the first and second press and none after the third.
  for (let left = 3; left; left--) {
    await morning.click('.triage-actions .btn >> nth=2');
    await expect.poll(at).toHaveLength(left > 1 ? 2 : 0);
  }
  await expect.poll(() => rows(morning)).toEqual(['dois']);
  expect(morning.errors).toEqual([]);
  await morning.context().close();
});

test('what was ticked off by mistake comes back hours later, and its promise with it', async () => {
  const { world, host } = realDay({ now: '2026-03-10T10:00' });
  const { id } = world.promise('Mandar as fotos', 'today');
  world.add('Comprar pão');
  // Both tasks are ticked off at ten through the same request the page would use, so at four
  // o'clock the page opens on a day that already has them done.
  for (const task of world.day.getTasks()) await world.ask['set-done'](task.id, true);
  world.goTo('2026-03-10T16:00');
  const page = await openPanel({ host, pixel: true, now: new Date('2026-03-10T16:00') });
  await page.click('.hchip:has-text("2 feitas")');
  // Ticking the task had completed the promise it belongs to. This is read before the undo, so
  // that the later status shows a real change back to promised.
  expect(world.promiseOf(id)!.status).toBe('completed');
  await page.focus('[aria-label="trazer de volta: Mandar as fotos"]');
  await page.keyboard.press('Enter');
  await expect.poll(() => rows(page)).toEqual(['Mandar as fotos']);
  expect(world.promiseOf(id)!.status).toBe('promised');
  // Enter is pressed again without a new focus, so it works only if the focus moved from the
  // vanished button to that of the other task.
  await page.keyboard.press('Enter'); // the keyboard is on the next one
  await expect.poll(() => rows(page)).toEqual(['Mandar as fotos', 'Comprar pão']);
});

test('after a dump on a full day one press keeps it, and nothing new or undecided is chosen', async () => {
  const { world, host } = realDay({ now: '2026-03-10T10:00' });
  await world.ask.capture('um\ndois\ntrês\nquatro\ncinco\nseis');
  world.goTo('2026-03-11T08:00');
  world.day.rollDayIfNeeded();
  // All but the first are kept from yesterday, so um is still undecided when the page opens.
  for (const { id } of world.day.getTriage().slice(1)) world.day.triageKeep(id);
  // The sixth task, seis, is replaced by two steps, which share one place in the day. With dois,
  // três, quatro, cinco and sete that makes seven rows in six places.
  world.day.splitTaskInto(world.day.getTasks()[5]!.id, [
    { text: 'seis, começo', timebox_min: 0 },
    { text: 'seis, fim', timebox_min: 0 },
  ]);
  world.add('sete');
  // Read before oito arrives and without um, these are the seven rows that should be ticked
  // beforehand. Together with um and oito they are the 9 in the bubble.
  const decided = world.tasks().slice(1);
  await world.ask.capture('oito');

  const page = await openPanel({ host, pixel: true, now: new Date('2026-03-11T08:00'), open: false });
  await page.click('.bubble:has-text("9 pra escolher") button');
  expect(await page.locator('.choose-row.on .few-lines').allTextContents()).toEqual(decided);
  // Six, although seven rows are ticked, because the two steps count once.
  expect(await page.textContent('.choose [role=status]')).toBe('6 de 6');
  expect(await page.locator('.choose-row:disabled .few-lines').allTextContents()).toEqual(['um', 'oito']);
  await page.click('.choose-confirm');
  await expect.poll(() => rows(page)).toEqual(decided);
  expect(world.day.getParked().map(({ text }) => text)).toEqual(['um', 'oito']);

  // one more was taken back meanwhile: which of them goes is the person's choice
  await world.ask['set-done'](world.day.getTasks()[0]!.id, true);
  world.add('nove');
  await world.ask['set-done'](world.day.getTasks()[0]!.id, false);
  await world.ask.capture('dez');
  // The stores were changed behind the page's back; this message makes it fetch the day again.
  await page.push('data-changed');
  await page.waitForSelector('.choose-confirm:disabled:text-is("desmarque 1")');
  // The first ticked row is let go, so the list ends as the others plus nove. dez was never
  // decided on and stays out.
  await page.click('.choose-row.on >> nth=0');
  await page.click('.choose-confirm');
  await expect.poll(() => rows(page)).toEqual([...decided.slice(1), 'nove']);
});

test('a row that sleeps begins with its return, and the head counts the steps of a split task', async () => {
  const { world, host } = realDay({ now: '2026-03-10T10:00' });
  const planned = { text: 'Relatório', project: '', importance: 3, kind: 'admin', timebox_min: 0, before: '13:00', reason: '' };
  world.day.savePlan({ big_rock: null, today: [planned], parked: [], pushback: [], note: '' });
  const { id } = world.day.getTasks()[0]!;
  // Snoozed until 10:37 with a limit of 13:00: the label names the return first and the limit
  // after it.
  await world.ask['snooze-task'](id, new Date('2026-03-10T10:37').getTime());
  const page = await openPanel({ host, pixel: true, now: new Date('2026-03-10T10:00') });
  expect(await page.textContent('.glance-row-label')).toBe('volta às 10:37 · até 13h');
  expect(await page.textContent('.hoje-meter span')).toBe('1 / 6 tarefa');
  // One task becomes two steps. The head then stops measuring against six places and counts what
  // is open, which is 2.
  await world.ask['task-split-apply'](id, [
    { text: 'Reler', timebox_min: 0 },
    { text: 'Mandar', timebox_min: 0 },
  ]);
  await page.push('data-changed');
  await page.waitForSelector('.hoje-meter span:text-is("2 abertas hoje")');
});

test('an adjustment says only what was chosen in it, and gives no minutes to the tasks that come after', async () => {
  const { world, host } = realDay({ now: '2026-03-10T10:00' });
  await world.ask.capture('um\ndois');
  const page = await openPanel({ host, pixel: true, now: new Date('2026-03-10T10:00') });
  // Opens the n-th row, picks one choice in its adjustment and saves. Waiting until the form is
  // gone keeps the next call from clicking in the old one.
  const adjust = async (n: number, choice: string) => {
    await page.click(`.glance-row-text >> nth=${n}`);
    await page.click('.glance-row-actions .btn >> nth=1');
    await page.click(`.task-adjust [role=radio]:text-is("${choice}")`);
    await page.click('.task-adjust .accent');
    await page.waitForSelector('.task-adjust', { state: 'detached' });
  };
  await adjust(0, 'importante');
  await adjust(1, '90m');
  await world.ask.capture('comprar pão');
  // um has a new importance and still 0 minutes, dois has 90 minutes and still importance 3, and
  // the task captured last inherits neither.
  expect(world.day.getTasks().map((t) => [t.text, t.timebox, t.importance])).toEqual([
    ['um', 0, 5],
    ['dois', 90, 3],
    ['comprar pão', 0, 3],
  ]);
});

test.each([
  { language: 'en', notice: 'Task split into steps.' },
  { language: 'pt', notice: 'Tarefa quebrada em passos.' },
] as const)(
  'a split is taken back from its notice, and the next morning its steps say what they are part of ($language)',
  async (words) => {
    const steps = ['Juntar os números', 'Reler e mandar'].map((text) => ({ text, timebox_min: 0 }));
    // Only the splitting is replaced, with a fixed answer, so the outcome is known and no service
    // has to be reached.
    const cloud = { ...withoutServices.cloud, splitTask: async () => steps };
    const { world, host } = realDay({ now: '2026-03-10T10:00', services: { cloud } });
    setLang(words.language);
    world.add('Relatório da diretoria', { project: 'Acme', timebox_min: 90 });
    const page = await openPanel({ host, pixel: true, now: new Date('2026-03-10T10:00') });
    const split = async () => {
      await page.click('.split-offer');
      await page.click('.split .accent');
      await expect.poll(() => rows(page)).toEqual(['Juntar os números', 'Reler e mandar']);
    };
    await page.click('.glance-row-text');
    await page.click('.glance-row-actions .btn >> nth=1');
    await split();
    expect(await toast(page)).toBe(words.notice);
    await page.click('.undo-toast button');
    await expect.poll(() => rows(page)).toEqual(['Relatório da diretoria']);
    // The second split starts without opening the row again: after the undo its offer must still
    // be within reach.
    await split();
    // Both steps carry the title of the task they came from, and not its project, Acme.
    expect(await page.locator('.glance-row-label').allTextContents()).toEqual(Array(2).fill('Relatório da diretoria'));

    world.goTo('2026-03-11T08:00');
    world.day.rollDayIfNeeded();
    const morning = await openPanel({ host, pixel: true, now: new Date('2026-03-11T08:00') });
    expect(await morning.textContent('.triage .tag')).toBe('Relatório da diretoria');
    expect([page.errors, morning.errors]).toEqual([[], []]);
  },
);

test('who leaves the morning review half-way meets the day as it is', async () => {
  const { world, host } = realDay({ now: '2026-03-10T10:00' });
  await world.ask.capture('um\ndois\ntrês\nquatro');
  world.goTo('2026-03-11T08:00');
  world.day.rollDayIfNeeded();
  const page = await openPanel({ host, pixel: true, now: new Date('2026-03-11T08:00') });
  // The link settles the first card, um; putting off the rest leads to the day, where the three
  // undecided tasks are listed all the same.
  await page.click('.triage .link');
  await page.click('.triage-later');
  await expect.poll(() => rows(page)).toEqual(['dois', 'três', 'quatro']);

  await page.click('.carried-line');
  await page.click('.triage .link');
  // The panel is closed in the middle of the resumed review, with dois now settled too. So the pet
  // speaks of 2, and the next opening goes on at três as 1/2.
  await page.click('.pet-hit');
  await expect.poll(() => page.textContent('.bubble .count')).toBe('2 de ontem pra revisar');
  await page.click('.pet-hit');
  expect(await page.locator('.triage-top span, .triage-text').allTextContents()).toEqual(['pendências · 1/2', 'três']);

  await page.click('.triage-later');
  await page.reload(); // as a change of language does
  await page.click('.pet-hit');
  // After a reload the day shows its line about carried tasks instead of starting the review
  // again, so having put it off outlives the page.
  await page.waitForSelector('.carried-line');
});

test('what was left open says since when, also after days away', async () => {
  const { world, host } = realDay({ now: '2026-03-10T10:00' });
  await world.ask.capture('um\ndois');
  // Gives the same facts as three places tell them: the pet's bubble, the review card, then the
  // day's line and labels. Nothing is decided on the way, so the tasks are still open at the next
  // call.
  const seen = async (now: string) => {
    world.goTo(now);
    world.day.rollDayIfNeeded();
    const page = await openPanel({ host, pixel: true, now: new Date(now), open: false });
    const balloon = await page.textContent('.bubble .count');
    await page.click('.pet-hit');
    const review = await page.textContent('.triage .roll');
    await page.click('.triage-later');
    return [balloon, review, ...(await page.locator('.carried-line, .glance-row-label').allTextContents())];
  };
  expect(await seen('2026-03-11T08:00')).toEqual([
    '2 de ontem pra revisar',
    'ficou de ontem',
    '+ 2 de ontem esperando você decidir →',
    'de ontem',
    'de ontem',
  ]);
  // From 10 to 20 March are ten days, counted from the day the tasks came and not from the last
  // visit.
  expect(await seen('2026-03-20T08:00')).toEqual([
    '2 de antes pra revisar',
    'está aqui há 10 dias — vale decidir com calma',
    '+ 2 de antes esperando você decidir →',
    'há 10 dias',
    'há 10 dias',
  ]);
});

test('a day that turns takes nothing from under somebody who is typing', async () => {
  const { world, host } = realDay({ now: '2026-03-10T23:58' });
  await world.ask.capture('um\ndois');
  const page = await openPanel({ host, pixel: true, now: new Date('2026-03-10T23:58') });
  await page.click('.modes >> text=Despejar');
  await page.keyboard.type('não durmo porque ');
  world.goTo('2026-03-11T00:01');
  world.day.rollDayIfNeeded();
  world.add('três', {}, 'inbox');
  await page.push('data-changed');
  // The badge for the new inbox item is the sign that the page has taken in the new day. Typing
  // before that would prove nothing.
  await page.waitForSelector('.review-badge');
  // No click comes before this, so the words join the first half only if both the text and the
  // focus survived the update.
  await page.keyboard.type('falta o relatório');
  expect(await page.inputValue('.cap-text')).toBe('não durmo porque falta o relatório');
  await page.click('.modes >> text=Hoje');
  await page.waitForSelector('.triage');
});

test('a task whose day has come, but which finds no room, says both', async () => {
  // Seven tasks come due on the same morning, one more than the six places of a day, so the last,
  // sete, has to stay parked.
  const parked = ['um', 'dois', 'três', 'quatro', 'cinco', 'seis', 'sete'].map((text) => ({
    text,
    due: '2026-03-11',
    deadline_text: 'às 9h',
    why: 'volta sozinha dia 11/03',
  }));
  const { world, host } = realDay({ now: '2026-03-10T22:00' });
  world.day.savePlan({ today: [], parked, pushback: [], note: '' } as never);
  world.goTo('2026-03-11T08:00');
  world.day.rollDayIfNeeded();
  const page = await openPanel({ host, pixel: true, now: new Date('2026-03-11T08:00') });
  await page.click('.hchip');
  // The reason names the due time and the lack of room together, and no longer the return that was
  // planned for it.
  expect(await page.locator('.section li .text, .section small').allTextContents()).toEqual(['sete', 'hoje, às 9h · hoje já tinha 6']);
});
