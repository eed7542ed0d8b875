import { expect, test } from 'vitest';
import { foundPromise } from '../mobile/phone.ts';
import { ON, phone, tab } from './phone-page.ts';

test('the morning review is asked alone, and what was just decided hides nothing of the next task', async () => {
  const first = await phone({ state: ON });
  const evening = await first.open();
  await tab(evening, 'Despejar');
  await evening.fill('.cap-text', 'ligar pro dentista\nresponder a Joelma');
  await evening.click('.cap-go');
  await evening.waitForSelector('text=Fora da cabeça.');
  // The second launch has to find a day that was saved yesterday, so the files of the first are
  // taken out and `savedAt` is moved back by 86,400,000 ms, exactly 24 hours. The two captured
  // lines stay in the file untouched and become the two tasks the review asks about.
  const { files } = await first.disk(evening);
  const day = JSON.parse(files['/data/brivane.json']!);
  files['/data/brivane.json'] = JSON.stringify({ ...day, savedAt: Date.now() - 86_400_000 });

  const page = await (await phone({ disk: { files, promises: [foundPromise()] } })).open('.triage'); // the radar's offer is due too
  await page.setViewportSize({ width: 320, height: 640 });
  // Scoped to the review's own buttons, because words like "hoje" can also stand elsewhere on the
  // page.
  const decide = (choice: string) => page.click(`.triage-actions >> text=${choice}`);
  await decide('guardar');
  const notice = (await page.locator('.undo-toast').boundingBox())!;
  const hint = (await page.locator('.triage .hint').boundingBox())!;
  // The notice must begin below the lower edge of the hint. If the hint starts at 400 and is 20
  // high, the notice has to start after 420, otherwise it would cover the next task's text.
  expect(notice.y).toBeGreaterThan(hint.y + hint.height);
  // Read at once and without waiting, while the second task is still undecided: the radar's offer
  // has to hold back until the review is over.
  expect(await page.locator('.bubble').count()).toBe(0);
  // This decides the last of the two tasks, so the offer that was held back may now appear.
  await decide('hoje');
  await page.waitForSelector('.bubble:has-text("radar de promessas")');
});

test('on a small phone with everything drawn larger, no button is cut off', async () => {
  const page = await (await phone({ state: ON })).open();
  await page.setViewportSize({ width: 280, height: 620 });
  // Gives the labels of panel buttons that run past the right edge of the window or whose content
  // is wider than the button. Widths are rounded to whole pixels, hence the tolerance of one:
  // content of 101 in a button of 100 passes, 102 is reported. An empty list is the good result,
  // and a failure names the buttons at fault.
  const cut = () =>
    page.evaluate(() =>
      [...document.querySelectorAll('.panel button')]
        .filter((b) => b.getBoundingClientRect().right > innerWidth || b.scrollWidth > b.clientWidth + 1)
        .map((b) => b.textContent),
    );
  expect((await page.locator('.modes button:has-text("Despejar")').boundingBox())!.height).toBeLessThan(50); // in one line
  await tab(page, 'Despejar');
  await page.fill('.cap-text', 'ligar pro contador');
  await page.click('.cap-go');
  await page.click('text=ver a lista');
  await page.click('.glance-row-text');
  // `cut` sees only the buttons present at that moment, so it is asked again after each change of
  // screen.
  expect(await cut()).toEqual([]);
  await page.click('text=ajustar');
  expect(await cut()).toEqual([]);
  await tab(page, 'Ajustes');
  await page.click('text=Calendário');
  expect(await cut()).toEqual([]);
});

test('a press outside the app opens its screen, however long the phone takes to start', async () => {
  const { open } = await phone({
    before: `PEVANTO_SUBSTITUTO.fire('abrir', { tela: 'ajustes' });
      PEVANTO_SUBSTITUTO = new Proxy(PEVANTO_SUBSTITUTO, {
        get: (part, name) => (name === 'pegarPromessas' ? () => new Promise(() => {}) : part[name]),
      });`,
  });
  const page = await open();
  await page.waitForSelector('h1:has-text("No celular")');

  await page.setViewportSize({ width: 412, height: 430 }); // beside another app
  // Going back leaves the settings screen, which is what lets the balloon with "desligar" show in
  // the low window.
  await page.fire('voltar');
  const off = (await page.locator('.bubble >> text=desligar').boundingBox())!;
  // The button must lie below the top edge and end above 430, the height just set, so that it can
  // be tapped without scrolling.
  expect([off.x > 0, off.y > 0, off.y + off.height < 430]).toEqual([true, true, true]);
});

test('what was asked over another app is there when the app has to start for it; what waited for days is put away', async () => {
  const { open, disk } = await phone({ state: ON, disk: { promises: [foundPromise()] } });
  const first = await open('.inbox-bubble');
  const { files } = await disk(first);
  const day = JSON.parse(files['/data/brivane.json']!);
  // Times are in milliseconds, so this makes each captured item four days old. The second launch
  // is given no promises, which leaves the edited file as the only source of the old item.
  for (const item of day.inbox) item.capturedAt -= 4 * 86_400_000;

  // Written into the script with JSON.stringify, which yields a valid JavaScript literal. Its 30
  // minutes come back in the balloon as "30 min".
  const nudge = { kind: 'focus-drift', site: 'youtube', label: 'YouTube', minutes: 30, open: 2 };
  const later = await phone({
    state: ON,
    disk: { files: { ...files, '/data/brivane.json': JSON.stringify(day) } },
    before: `PEVANTO_SUBSTITUTO.fire('foco', ${JSON.stringify(nudge)});`,
  });
  const page = await later.open('.nudge-bubble:has-text("YouTube e afins · 30 min")');
  await page.click('text=é trabalho');
  // The note about the item put away comes only after the nudge is answered, so the two balloons
  // do not compete.
  await page.waitForSelector('.bubble:has-text("Guardei 1 coisa")');
  // Comparing the whole list also proves that the answer was sent once and not repeated.
  expect(await page.calls('escolhaDoFoco')).toEqual([{ decisao: 'work' }]);
});

test('Accessibility opens only after the person read what it is for, and agreed', async () => {
  const { open } = await phone();
  const page = await open();
  await tab(page, 'Ajustes');
  await page.click('text=No celular');
  await page.setViewportSize({ width: 320, height: 568 });
  await page.clock.install();
  // Time in the page jumps a minute ahead and then stands still until `runFor` or `resume`. That
  // makes "too soon" exact: no time at all passes between opening the text and the first tap on
  // yes.
  await page.clock.pauseAt(Date.now() + 60_000);
  await page.click('text=ligar na Acessibilidade');
  expect(await page.evaluate(() => document.querySelector('.disclosure')!.scrollTop)).toBe(0); // it begins at its beginning
  const yes = page.locator('text=concordo, abrir a Acessibilidade');
  await yes.click(); // too soon to have been meant
  expect(await yes.isVisible()).toBe(true);
  // Backing out counts as a refusal: the text goes away and Android's settings have not been
  // opened.
  await page.fire('voltar');
  await yes.waitFor({ state: 'detached' });
  expect(await page.calls('abrirAcessibilidade')).toEqual([]);
  await page.evaluate(() => {
    // The switch is now on, but without the person having agreed in the app. The event makes the
    // page look at the state again, and the button must still be offered because the switch alone
    // is not consent.
    (globalThis as any).PEVANTO_SUBSTITUTO.state.acessibilidade = true; // in Android's settings, by themselves
    document.dispatchEvent(new Event('visibilitychange'));
  });

  await page.click('text=ligar na Acessibilidade');
  // Moves the stopped clock past the delay that guards the yes button. The missing notice is then
  // checked with 650 ms gone by, so it is not merely late.
  await page.clock.runFor(650);
  expect(await page.locator('.undo-toast').count()).toBe(0); // the radar reads nothing yet
  // The clock has to run again before the tap, since the waits that follow depend on the page's
  // timers.
  await page.clock.resume();
  await yes.click();
  await yes.waitFor({ state: 'detached' });
  // The count covers the whole life of the page, so one call also proves that the early tap and
  // the way back opened nothing.
  await expect.poll(() => page.calls('abrirAcessibilidade')).toHaveLength(1);
  // The settings may be written more than once, so the newest write to that path is the one that
  // counts. It must carry the moment of agreement as a number above zero.
  const saved = (await page.calls('gravar')).findLast(({ caminho }) => caminho === '/data/settings.json');
  expect(JSON.parse(saved.texto).acessibilidade_aceita_em).toBeGreaterThan(0);

  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange'))); // back from Android's settings
  await page.waitForSelector('text=Ligado na Acessibilidade');
  await page.waitForSelector('.undo-toast:has-text("Radar ligado")');
  await page.click('text=pôr o widget na tela inicial');
  await page.waitForSelector('text=Seu Android não deixou');
});

test('whom Android refused the switch is shown what helps', async () => {
  // Here the request only records consent and leaves the accessibility switch as it was, which is
  // how a refusal by Android looks to the page.
  const { open } = await phone({
    before: `PEVANTO_SUBSTITUTO = new Proxy(PEVANTO_SUBSTITUTO, {
      get: (part, name) => (name === 'abrirAcessibilidade' ? async () => void (part.state.consentiu = true) : part[name]),
    });`,
  });
  const page = await open();
  await page.click('.bubble button:text-is("ligar")');
  await page.waitForTimeout(650); // a tap too soon answers nothing
  await page.click('text=concordo, abrir a Acessibilidade');
  // Consent must be recorded before the return is announced, or the page would look at the state
  // too early and find no agreement in it.
  await expect.poll(() => page.evaluate(() => (globalThis as any).PEVANTO_SUBSTITUTO.state.consentiu)).toBe(true);
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange'))); // back from Android's settings
  await page.waitForSelector('text=configuração restrita');
});

test("promises arrive by themselves; Android's back key leads home, then out", async () => {
  const { open } = await phone({ pixel: false, state: ON, disk: { promises: [foundPromise()] } });
  const page = await open();
  await page.waitForSelector('.inbox-bubble:has-text("Mandar a planilha")');
  await tab(page, 'Ajustes');
  // The waiting promise keeps its balloon off the settings screen; going back brings it up again.
  expect(await page.locator('.bubble').count()).toBe(0);
  await page.fire('voltar');
  await page.click('.inbox-bubble >> text=hoje');
  await page.waitForSelector('.glance-row:has-text("Mandar a planilha")');
  await page.fire('voltar');
  // One call in all: the first press of back closed the settings, and only the second, made at
  // home, leaves the app.
  await expect.poll(() => page.calls('sair')).toHaveLength(1);
  await page.fire('abrir', { tela: 'ajustes' });
  await page.waitForSelector('h1:has-text("No celular")');
  // The summary can be sent several times, so only the latest is compared. While there is none,
  // the optional chaining gives undefined and the poll tries again.
  await expect.poll(async () => (await page.calls('atualizarResumo')).at(-1)?.resumo.textos).toEqual(['Mandar a planilha']);
  await expect.poll(async () => (await page.calls('imagemDoPet')).length, { timeout: 9000 }).toBeGreaterThan(0);
  expect(page.errors).toEqual([]);
});

test('what is spoken into the phone becomes text in the box', async () => {
  const { open } = await phone({
    state: ON,
    before: `const voice = { supported: true, modelReady: true, modelBytes: 1, downloading: null, transcribing: false };
      const said = { ok: true, text: 'comprar pão', audioSeconds: 1, tookMs: 9 };
      PEVANTO_SUBSTITUTO = new Proxy(PEVANTO_SUBSTITUTO, {
        get: (part, name) => (name === 'vozEstado' ? async () => voice : name === 'vozTranscrever' ? async () => said : part[name]),
      });`,
  });
  const page = await open();
  await page.context().grantPermissions(['microphone']);
  await tab(page, 'Despejar');
  await page.click('.voice-mic');
  // Gives the recorder a little over a second of sound before it is told to stop.
  await page.waitForTimeout(1200);
  await page.click('text=pronto');
  await expect.poll(() => page.inputValue('.cap-text'), { timeout: 9000 }).toBe('comprar pão');
  const [piece] = await page.calls('vozPedaco');
  // The sound travels as base64. "RIFF" is how a WAV file begins, so the first piece must hold the
  // header and not bare samples.
  expect(atob(piece.dados).slice(0, 4)).toBe('RIFF');
});

test('a calendar link brings the meetings of the day, which open in the phone', async () => {
  const link = 'https://agenda.example/a.ics';
  // The meeting is a minute away but never slips into tomorrow: at 23:59:30 a minute more would be
  // 00:00:30, so 23:59:58 is taken instead. The replace turns 2026-11-12T12:10:00.000Z into
  // 20261112T121000Z, the form a calendar file uses for UTC.
  const start = new Date(Math.min(Date.now() + 60_000, new Date().setHours(23, 59, 58))).toISOString().replace(/[-:]|\.\d+/g, '');
  const event = `UID:1\r\nSUMMARY:Conversa com a Telma\r\nDTSTART:${start}\r\nLOCATION:https://meet.google.com/abc-defg-hij`;
  const { open } = await phone({
    state: ON,
    web: { [link]: `BEGIN:VCALENDAR\r\nBEGIN:VEVENT\r\n${event}\r\nEND:VEVENT\r\nEND:VCALENDAR\r\n` },
  });
  const page = await open();
  await tab(page, 'Ajustes');
  await page.click('text=Calendário');
  await page.click('text=adicionar link');
  // `nth` counts from zero, so this is the second input of the settings.
  await page.fill('.settings input >> nth=1', link);
  await page.click('text=salvar links');
  await page.fire('voltar');
  await page.click('.panel :text("Conversa com a Telma")');
  // The event has its link only under LOCATION, so the page must have found it there and passed it
  // on unchanged.
  expect(await page.calls('abrirReuniao')).toEqual([{ url: 'https://meet.google.com/abc-defg-hij' }]);
  expect(page.errors).toEqual([]);
});

/** As the app's shell presents a plugin; the stand-in answers behind it. */

const SHELL = `
  const part = PEVANTO_SUBSTITUTO;
  delete globalThis.PEVANTO_SUBSTITUTO;
  const methods = 'estado lerArquivos gravar apagar pegarPromessas confirmarPromessas tirarContagens atualizarResumo imagemDoPet pronta sessaoDeFoco vozEstado'
    .split(' ').map((name) => ({ name, rtype: 'promise' }));
  globalThis.androidBridge = {};
  globalThis.Capacitor = {
    PluginHeaders: [{ name: 'Pevanto', methods: [...methods, { name: 'addListener' }, { name: 'removeListener' }] }],
    nativePromise: (_, method, given) => part[method](given),
    nativeCallback: (_, method, { eventName }, heard) => (part.addListener(eventName, heard), Promise.resolve('1')),
  };
  globalThis.fire = part.fire;`;

test("the Android part is reached through the app's own shell", async () => {
  const { open, disk } = await phone({ state: ON, before: SHELL });
  const page = await open();
  await tab(page, 'Despejar');
  await page.fill('.cap-text', 'comprar pão');
  await page.click('.cap-go');
  await page.waitForSelector('text=Fora da cabeça.');
  // The notice can come before the file is written, so the disk is asked until the words are
  // there.
  await expect.poll(async () => (await disk(page)).files['/data/brivane.json']).toContain('comprar pão');
  await page.evaluate(() => (globalThis as any).fire('voltar'));
  await page.waitForSelector('.glance-row');
  expect(page.errors).toEqual([]);
});
