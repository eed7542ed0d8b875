/*
 * Drives the settings in a browser page and compares what the page shows with what the program has
 * stored. Most tests build a day with its services switched on, open one area through the shared
 * helper and read the settings file again after each step. To test refusals and slow answers, they
 * make the next save fail or put their own answer in place of a request's. The tests of the pet's
 * look and of the release notes use a still host instead, as they need just its answers and its
 * log of requests. The worlds are tidied up after each test.
 */
import { afterEach, expect, test } from 'vitest';
import type { CalendarFeed, Provider } from '../../desktop/bridge/records/calendars.ts';
import { withoutServices } from '../../desktop/requests/index.ts';
import { tidyUp } from '../desktop/requests/world.ts';
import { openPanel, type PanelPage, stillHost } from './panel.ts';
import { type RealDay, realDay } from './real-day.ts';
import { DAY } from './scenes.ts';
import { type AreaName, openArea } from './settings-scenes.ts';

afterEach(tidyUp);

/** A copy of the program that has everything. */
function fullDay(): RealDay {
  const { calendars, radar, focus } = withoutServices;
  // readCalendars refers to the day that is still being made here. That works as long as it is
  // called after realDay has returned; a call during the construction would throw, because the
  // constant has no value yet.
  const day: RealDay = realDay({
    services: {
      calendars: { ...calendars, readCalendars: () => stored(day).calendars ?? [], canConnect: () => true },
      radar: { ...radar, available: true },
      focus: { ...focus, available: true },
    },
    app: { installed: false },
  });
  return day;
}
/**
 * Reads the settings again at each call, so an expectation sees what was saved and not what the
 * page believes.
 */
const stored = (day: RealDay): Record<string, any> => day.world.settings.readSettingsFile();

/**
 * Pass a day to prepare its settings or answers before the page opens; otherwise each call makes a
 * fresh one.
 */
async function open(name: AreaName, day = fullDay()) {
  const page = await openPanel({ host: day.host, pixel: true });
  await openArea(page, name);
  return { day, page };
}
const status = (page: PanelPage) => page.textContent('.settings .status');

test('the program hears of each look that is chosen, also of the one that it runs with: an earlier wish may still wait', async () => {
  const host = stillHost(DAY, { 'pet-leve-estado': () => ({ leve: false, roupaNova: false }) });
  const page = await openPanel({ host, pixel: true, now: '2026-03-10T10:00' });
  // Lets half a second pass on the page's own clock before reading the log, since a wish may be
  // sent with a delay. The log grows: the second poll expects the first wish too.
  const wishes = async () => {
    await page.clock.runFor(500);
    return host.asked.filter(([name]) => name === 'set-pet-leve').map(([, pixel]) => pixel);
  };
  await openArea(page, 'aparencia');
  // Nothing has been clicked yet: opening the area alone must send the look that is already
  // running.
  await expect.poll(wishes).toEqual([true]);
  await page.click('.look [role=radio]:has-text("3D")');
  await expect.poll(wishes).toEqual([true, false]);
});

// ---------------------------------------------------------------- saved at once

const SWITCHES: [area: AreaName, control: string, key: string, before: unknown, after: unknown][] = [
  ['aparencia', 'Abrir junto com o sistema', 'open_at_login', undefined, false],
  ['aparencia', 'Pedir um despejo diário', 'planning_mode', undefined, 'daily-dump'],
  ['privacidade', 'Contagens anônimas', 'usage_counts', undefined, false],
  ['privacidade', 'Ajudar a melhorar', 'share_data', undefined, true],
  ['privacidade', 'Permitir “Guardar pro pet”', 'capture_consent', undefined, true],
  ['privacidade', 'Ler mensagens de qualquer app', 'radar_any_app', undefined, true],
  ['privacidade', 'Radar de compromissos', 'radar_consent', undefined, false],
  ['privacidade', 'Twitch', 'focus_guard_sites', undefined, expect.arrayContaining(['youtube', 'twitch'])],
  ['privacidade', '45 min', 'focus_guard_minutes', undefined, 45],
  ['privacidade', 'Aviso de distração', 'focus_guard_consent', undefined, false],
];

// Each row goes through two clicks, the first with a save that fails and the second with one that
// works. For usage_counts the file has no key at first, still none after the refused click, and
// false after the good one.
test('every choice is saved the moment it changes; a refused one goes back and says so', async () => {
  const { day, page } = await open('aparencia');
  let shown: AreaName = 'aparencia';
  for (const [area, control, key, before, after] of SWITCHES) {
    // The area is changed only when the row asks for another one, so rows of the same area should
    // stand together.
    if (area !== shown) {
      await page.click('.back-bar button');
      await openArea(page, area);
      shown = area;
    }
    const choice = page.locator('.settings :is(.box, [role=radio])', { hasText: control }).first();
    // A box answers with its input's checked state, a radio with aria-checked. The ?? matters: an
    // unchecked box gives false, which must count as an answer and not fall through to the
    // attribute.
    const on = () => choice.evaluate((e) => e.querySelector('input')?.checked ?? e.getAttribute('aria-checked') === 'true');
    const was = await on();

    // Breaks one save, so the second click below goes through without any repair.
    day.world.breakNextSave('settings');
    await choice.click();
    await page.waitForSelector('.status.fault');
    // The control's name is in the comparison so that a failure tells which row it came from. The
    // switch must be back where it was and the file unchanged.
    expect([control, await on(), stored(day)[key]]).toEqual([control, was, before]);
    // The choice of how the day starts has a message of its own; the other rows share the general
    // one.
    expect(await status(page)).toBe(
      key === 'planning_mode' ? 'não consegui salvar como o dia começa' : 'Nada mudou: não consegui gravar settings.json',
    );

    await choice.click();
    await expect.poll(() => [control, stored(day)[key]]).toEqual([control, after]);
    expect([control, await on()]).toEqual([control, !was]);
    // A save that works must also take away the fault shown by the one before.
    expect(await page.locator('.status').count()).toBe(0);
  }
  expect(await page.locator('.inner').count()).toBe(0); // what belongs to a watcher goes with it
  expect(page.errors).toEqual([]);
});

test('clicks faster than the saves end where the person left them', async () => {
  const { day, page } = await open('privacidade');
  // Collects one function for each save, so the test decides when the page hears back.
  const answers: (() => void)[] = [];
  const real = day.world.ask['save-settings'];
  // The real save runs when its answer is released, not when the page asks, so the file still
  // holds the old value until then.
  day.instead('save-settings', (patch) => new Promise((answer) => answers.push(() => answer(real(patch)))));
  const box = page.locator('.box input').first();
  // The box starts on, so three clicks ask for off, on and off.
  for (const _ of [1, 2, 3]) await box.click();
  await expect.poll(() => answers).toHaveLength(3);
  for (const answer of answers) {
    answer();
    // The page gets a moment to react to the answer. The second one belongs to a click that asked
    // for on, and it must not turn the box on again; a check made at once could miss that.
    await page.waitForTimeout(30);
    expect(await box.isChecked()).toBe(false);
  }
  expect(stored(day).usage_counts).toBe(false);
});

// ---------------------------------------------------------------- calendars

test('links wait for their button, which waits for the stored ones', async () => {
  const day = fullDay();
  const feed: CalendarFeed = { id: 'cal1', url: 'https://exemplo.com/a.ics', label: 'Família', tint: '#4fb0a6', enabled: true };
  day.world.settings.writeSettingsFile({ calendars: [feed] });
  // Taken before the request is replaced below, so that the late answer holds the stored feed.
  const snapshot = await day.world.ask['get-settings']();
  // Does nothing until the page asks for its settings; the request then puts its own answer here.
  let arrive = () => {};
  day.instead('get-settings', () => new Promise((answer) => (arrive = () => answer(snapshot))));
  const { page } = await open('calendario', day);
  await page.click('.fold');
  const save = page.locator('.btn', { hasText: 'salvar links' });
  // While the stored links are on their way, saving is closed, as the page doesn't yet know which
  // list it would replace.
  expect(await save.isDisabled()).toBe(true);
  arrive();
  await page.waitForSelector('.ical');

  await page.click('text=+ adicionar link iCal');
  // The second link's two fields, first the name and then the address. Locators look the element
  // up at each use, so they still hold after the page has drawn the list again.
  const [name, address] = [0, 1].map((n) => page.locator('.ical').nth(1).locator('input').nth(n));
  await name!.fill(' https://exemplo.com/b.ics '); // into the wrong field: it moves where it belongs
  await page.click('text=+ adicionar link iCal');
  // Adding rows changes the page only: the file keeps its one link until the button is pressed.
  expect(stored(day).calendars).toHaveLength(1);
  await save.click();
  await expect.poll(() => status(page)).toBe('salvo ✓ 0 eventos no calendário');
  // The address is stored without the spaces around it and has been given a tint, though the test
  // chose none. The row that was left empty isn't stored.
  expect(stored(day).calendars.map((c: CalendarFeed) => [c.url, c.tint])).toEqual([
    [feed.url, feed.tint],
    ['https://exemplo.com/b.ics', '#4fb0a6'],
  ]);
  // The page shows the move as well: the name is empty and the address stands in its own field.
  expect(await Promise.all([name!.inputValue(), address!.inputValue()])).toEqual(['', 'https://exemplo.com/b.ics']);
  expect(await page.textContent('.fold')).toContain('2 conectados');

  day.world.breakNextSave('settings');
  await save.click();
  await expect.poll(() => status(page)).toBe('erro: não consegui gravar settings.json');
  // This answer is a success with one unread link, so the status must mention the link although
  // the save itself went well.
  day.instead('save-settings', () => ({ ok: true, events: 4, failed: 1 }));
  await save.click();
  await expect.poll(() => status(page)).toContain('não consegui ler 1 link.');
});

/**
 * Each row gives the raw error and a part of the message expected for it. Case doesn't matter:
 * ACCESS_DENIED and access_denied both read as a refusal. The AADSTS text gets the provider's
 * general message, and null stands for a request that throws instead of answering.
 */
const REFUSED: [Provider, error: string | null, said: string][] = [
  ['google', 'ACCESS_DENIED: client', 'O Google não liberou esta conexão'],
  ['microsoft', 'access_denied', 'A Microsoft não liberou esta conexão'],
  ['google', 'canceled by the client', 'conexão cancelada'],
  ['google', 'Secure storage is missing', 'armazenamento seguro; use iCal'],
  ['microsoft', 'microsoft client id not configured', 'a conexão Microsoft desta versão'],
  ['google', 'tempo de autorização esgotado', 'o login demorou demais'],
  ['microsoft', 'AADSTS9002326', 'não foi possível conectar à Microsoft'],
  ['microsoft', null, 'não foi possível abrir o login da Microsoft'],
];
test('a sign-in that fails names its own provider', async () => {
  const { day, page } = await open('calendario');
  for (const [provider, error, said] of REFUSED) {
    day.instead('oauth-connect', () => {
      if (error === null) throw new Error('gone');
      return { ok: false, error };
    });
    await page.click(provider === 'google' ? 'text=Conectar Google Agenda' : 'text=Conectar Outlook');
    // Neighbouring rows must expect different texts, or the status left by the row before would
    // pass at once.
    await expect.poll(() => status(page)).toContain(said);
  }
  const account = { id: 'a1', provider: 'google', email: 'joana@exemplo.com', label: 'joana@exemplo.com', enabled: true };
  day.instead('oauth-connect', () => ({ ok: true, account, accounts: [account] }));
  await page.click('text=Conectar Google Agenda');
  await page.waitForSelector('text=conectar outra conta Google');

  // The same account, now with a trouble that asks for a new connection. The page learns of it
  // through the push below, and must then offer the first connect button again.
  const lost = { ...account, fix: 'reconnect' as const, text: 'A autorização expirou.' };
  day.world.context.calendars.issues = () => [lost];
  await page.push('data-changed');
  await page.waitForSelector('.account:has-text("parou de responder.")');
  await page.waitForSelector('button:text("Conectar Google Agenda")');
  // The push must not wipe the message of the last action.
  expect(await status(page)).toBe('conta conectada ✓');
  day.instead('oauth-remove', () => ({ ok: true, accounts: [] }));
  await page.click('[aria-label="desconectar joana@exemplo.com"]');
  await page.waitForSelector('text=Conectar Google Agenda');
});

// ---------------------------------------------------------------- the other areas

test('what was learned is deleted by the second click only', async () => {
  const { day, page } = await open('privacidade');
  // Counts the requests that reached the program, which shows that the first click changes the
  // label and sends nothing.
  const asked = () => day.asked.filter(([name]) => name === 'reset-task-learning').length;
  const button = page.locator('.learned button');
  await button.click();
  expect([await button.textContent(), asked()]).toEqual(['confirmar exclusão', 0]);
  day.instead('reset-task-learning', () => ({ ok: false }));
  await button.click();
  await expect.poll(() => status(page)).toBe('não consegui apagar o aprendizado');
  // null takes the replacement away, so the real answer is back. The button is still waiting for
  // its confirmation after the refusal, so a single click is enough now.
  day.instead('reset-task-learning', null);
  await button.click();
  await expect.poll(() => button.textContent()).toBe('apagar aprendizado');
});

test('feedback stays in its box until it was received', async () => {
  const { day, page } = await open('feedback');
  // Spaces alone are no message: no status appears, and the log at the end has no entry for this
  // click.
  await page.fill('textarea', '  ');
  await page.click('.accent');
  expect(await page.locator('.status').count()).toBe(0);
  day.instead('send-feedback', () => ({ ok: false, error: 'sem internet' }));
  await page.fill('textarea', 'gostei do anel');
  await page.click('.accent');
  await expect.poll(() => status(page)).toBe('erro: sem internet');
  await page.waitForSelector('text=Sua mensagem continua aqui');
  // Leaves the settings and comes back, to show that the unsent text outlives the area that
  // displayed it.
  await page.click('.modes button');
  await openArea(page, 'feedback');
  expect(await page.inputValue('textarea')).toBe('gostei do anel');
  let received = (_answer: unknown) => {};
  // Holds the answer back, so the area can be left and opened again while the message is under
  // way.
  day.instead('send-feedback', () => new Promise((ok) => (received = ok)));
  await page.click('.accent');
  await page.click('.back-bar button');
  await openArea(page, 'feedback');
  // Two elements are expected together, the locked text and the disabled button: the reopened area
  // must know of the sending and not allow a second one.
  expect(await page.locator('textarea[readonly], .accent:disabled').count()).toBe(2); // still on its way
  received({ ok: true, status: 200 });
  await expect.poll(() => status(page)).toBe('valeu! recebido ✓');
  expect(await page.inputValue('textarea')).toBe('');
  // Just the refused try and the received one, both with the same text: going away and back sent
  // nothing.
  expect(day.asked.filter(([name]) => name === 'send-feedback')).toEqual([1, 2].map(() => ['send-feedback', 'gostei do anel']));
});

test('areas open from the menu and are counted; the way back leads there; the look follows its choice', async () => {
  const { day, page } = await open('aparencia');
  expect(day.asked.filter(([name]) => name === 'count').map(([, name]) => name)).toContain('sec_appearance');
  // While the colours follow the pet there is nothing to pick; the click below turns that off and
  // brings the swatches.
  expect(await page.locator('.swatches').count()).toBe(0);
  await page.click('.box:has-text("Cores acompanham o pet")');
  expect(await page.getAttribute('.swatches .on', 'aria-label')).toBe('#9a78c8');
  await page.click('.swatches [aria-label="#4fa6a0"]');
  await page.click('[role=radio]:has-text("Claro")');
  // The accent is read from the root's style, where the rest of the page takes it from.
  expect(await page.evaluate(() => document.querySelector<HTMLElement>('.desktop')!.style.getPropertyValue('--gold'))).toBe('#4fa6a0');
  expect(await page.getAttribute('.panel', 'data-theme')).toBe('light');
  await page.click('.look .link');
  expect(await page.textContent('.look .on')).toBe('3D');
  await page.click('.back-bar button');
  expect(await page.locator('.areas b').allTextContents()).toEqual([
    'Aparência',
    'Calendário',
    'Privacidade',
    'Novidades',
    'Ajuda',
    'Feedback',
  ]);
  await openArea(page, 'novidades');
  expect(await page.textContent('.settings')).toContain('Esta versão não tem notas publicadas.');
});

test('after an update the notes open by themselves, once, in the language of the app', async () => {
  // The page's storage names 0.0.9 as the last version while the host reports 0.1.0, and this
  // difference must open the notes although the panel starts closed.
  const host = stillHost({ ...DAY, lang: 'en', appVersion: '0.1.0' });
  const page = await openPanel({ host, pixel: true, open: false, storage: { 'zalmir.lastVersion': '0.0.9' } });
  expect(await page.textContent('.release h2')).toBe('Pevanto is here');
  // The storage outlives the reload, so the page now has to know that these notes were shown.
  await page.reload();
  await page.waitForSelector('.pet-hit');
  // Absence can't be waited for: a count of 0 would pass before a late panel had its chance to
  // open.
  await page.waitForTimeout(200);
  expect(await page.locator('.panel').count()).toBe(0);
});
