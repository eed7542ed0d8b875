import { expect, test } from 'vitest';
import { foundPromise } from '../mobile/phone.ts';
import { type PhonePage, phone } from './phone-page.ts';

const tab = (page: PhonePage, name: string) => page.click(`.modes button:has-text("${name}")`);
const ON = { acessibilidade: true, consentiu: true };

test('what was being typed is there again after Android ended the app', async () => {
  const { open } = await phone({ state: ON });
  const first = await open();
  await tab(first, 'Despejar');
  await first.locator('.cap-text').pressSequentially('ligar pro contador');
  await tab(first, 'Ajustes');
  await first.click('text=Feedback');
  await first.fill('textarea', 'gostei do pet');
  await first.evaluate(() => {
    Object.defineProperty(document, 'hidden', { value: true });
    document.dispatchEvent(new Event('visibilitychange')); // another app is in front
  });
  await first.close();

  const second = await open();
  await tab(second, 'Ajustes');
  await second.click('text=Feedback');
  expect(await second.inputValue('textarea')).toBe('gostei do pet');
  await tab(second, 'Despejar');
  expect(await second.inputValue('.cap-text')).toBe('ligar pro contador');
  await second.click('.cap-go');
  await second.waitForSelector('text=Fora da cabeça.');
  await second.close();

  const third = await open();
  expect(await third.textContent('.glance-row')).toContain('ligar pro contador');
  await tab(third, 'Despejar');
  expect([await third.inputValue('.cap-text'), third.errors]).toEqual(['', []]);
});

test('a focus block goes on after Android ended the app', async () => {
  const { open } = await phone({ state: ON });
  const first = await open();
  await tab(first, 'Despejar');
  await first.fill('.cap-text', 'ligar pro contador');
  await first.click('.cap-go');
  await first.click('text=ver a lista');
  await first.click('.glance-row-text');
  await first.click('text=começar foco');
  await first.waitForSelector('.sprint:has-text("24:5")');
  await first.context().clock.install({ time: Date.now() + 10 * 60_000 });
  await first.close();

  const second = await open('.sprint');
  expect(await second.textContent('.sprint')).toMatch(/14:\d\d.*Ligar pro contador/i);
  await second.click('text=Parar');
  await second.close();
  expect(await (await open('.glance-row')).locator('.sprint').count()).toBe(0);
});

test('a full disk is told of before anything else, wherever the person is, and nothing is called done or saved', async () => {
  const tasks = Array.from({ length: 9 }, (_, i) => `tarefa ${i + 1}`).join('\n');
  const first = await phone({ state: ON });
  const before = await first.open();
  await tab(before, 'Despejar');
  await before.fill('.cap-text', tasks);
  await before.click('.cap-go');
  await before.waitForSelector('text=marcar as de hoje');
  const files = (await first.disk(before)).files;
  files['/data/pagina.json'] = '{}'; // the introduction waits, and the radar's offer

  const page = await (await phone({ disk: { files, full: true } })).open();
  const notice = page.locator('.bubble:has-text("Não estou conseguindo salvar")');
  await notice.waitFor();
  const button = (await page.locator('.choose-confirm').boundingBox())!;
  expect(button.y + button.height).toBeLessThan((await notice.boundingBox())!.y);

  await tab(page, 'Ajustes');
  await page.click('text=Aparência');
  await page.click('text=English');
  await page.waitForSelector('.fault:has-text("Não estou conseguindo salvar")');

  await tab(page, 'Despejar');
  await page.fill('.cap-text', 'comprar pão');
  await page.click('.cap-go');
  await notice.locator('text=agora não').click();
  await page.waitForSelector('.cap-error:has-text("Não estou conseguindo salvar")');
  expect(await page.locator('text=Fora da cabeça.').count()).toBe(0);
  await page.evaluate(() => {
    (globalThis as any).PEVANTO_DISCO.full = false;
    document.dispatchEvent(new Event('visibilitychange')); // back from where some space was made
  });
  await page.waitForSelector('text=Fora da cabeça.');
});

test('the morning review is asked alone, and what was just decided hides nothing of the next task', async () => {
  const first = await phone({ state: ON });
  const evening = await first.open();
  await tab(evening, 'Despejar');
  await evening.fill('.cap-text', 'ligar pro dentista\nresponder a Joelma');
  await evening.click('.cap-go');
  await evening.waitForSelector('text=Fora da cabeça.');
  const { files } = await first.disk(evening);
  const day = JSON.parse(files['/data/brivane.json']!);
  files['/data/brivane.json'] = JSON.stringify({ ...day, savedAt: Date.now() - 86_400_000 });

  const page = await (await phone({ disk: { files, promises: [foundPromise()] } })).open('.triage'); // the radar's offer is due too
  await page.setViewportSize({ width: 320, height: 640 });
  const decide = (choice: string) => page.click(`.triage-actions >> text=${choice}`);
  await decide('guardar');
  const notice = (await page.locator('.undo-toast').boundingBox())!;
  const hint = (await page.locator('.triage .hint').boundingBox())!;
  expect(notice.y).toBeGreaterThan(hint.y + hint.height);
  expect(await page.locator('.bubble').count()).toBe(0);
  await decide('hoje');
  await page.waitForSelector('.bubble:has-text("radar de promessas")');
});

test('on a small phone with everything drawn larger, no button is cut off', async () => {
  const page = await (await phone({ state: ON })).open();
  await page.setViewportSize({ width: 280, height: 620 });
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
  expect(await cut()).toEqual([]);
  await page.click('text=ajustar');
  expect(await cut()).toEqual([]);
  await tab(page, 'Ajustes');
  await page.click('text=Calendário');
  expect(await cut()).toEqual([]);
});

test('a new language waits for what was just done, on however slow a phone', async () => {
  const { open } = await phone({
    state: ON,
    before: `PEVANTO_SUBSTITUTO = new Proxy(PEVANTO_SUBSTITUTO, {
      get: (part, name) => (name === 'gravar' ? (file) => new Promise((done) => setTimeout(() => done(part.gravar(file)), 400)) : part[name]),
    });`,
  });
  const page = await open();
  await page.evaluate(() => {
    const { brain } = globalThis as any;
    void brain.capture('comprar pão');
    void brain.setLanguage('en');
  });
  await page.waitForSelector('h1:has-text("Today")');
  expect(await page.textContent('.glance-row')).toContain('comprar pão');
});

test('a press outside the app opens its screen, however long the phone takes to start', async () => {
  const { open } = await phone({
    before: `PEVANTO_SUBSTITUTO.fire('abrir', { tela: 'ajustes' });
      PEVANTO_SUBSTITUTO = new Proxy(PEVANTO_SUBSTITUTO, {
        get: (part, name) => (name === 'pegarPromessas' ? () => new Promise(() => {}) : part[name]),
      });`,
  });
  const page = await open();
  await page.waitForSelector('h1:has-text("Privacidade")');

  await page.setViewportSize({ width: 412, height: 430 }); // beside another app
  await page.fire('voltar');
  const off = (await page.locator('.bubble >> text=desligar').boundingBox())!;
  expect([off.x > 0, off.y > 0, off.y + off.height < 430]).toEqual([true, true, true]);
});

test('a dump that the model was still reading comes back as text', async () => {
  const { open } = await phone({
    state: ON,
    before: `PevantoNativo = { modeloExiste: () => '{"existe":true}', asset: () => '{}', pedir() {} };`,
  });
  const first = await open();
  await first.evaluate(() => {
    void (globalThis as any).brain.capture('renovar o seguro\ncomprar pão');
  });
  await first.waitForFunction(() => (globalThis as any).PEVANTO_SUBSTITUTO.calls.some(([, file]: any) => /pendente/.test(file?.caminho)));
  await first.close();
  const second = await open();
  await second.waitForSelector('text=não chegou a ser salvo');
  expect(await second.inputValue('.cap-text')).toBe('renovar o seguro\ncomprar pão');
});

test('Accessibility opens only after the person read what it is for, and agreed', async () => {
  const { open } = await phone();
  const page = await open();
  await tab(page, 'Ajustes');
  await page.click('text=No celular');
  await page.setViewportSize({ width: 320, height: 568 });
  await page.clock.install();
  await page.clock.pauseAt(Date.now() + 60_000);
  await page.click('text=ligar na Acessibilidade');
  expect(await page.evaluate(() => document.querySelector('.disclosure')!.scrollTop)).toBe(0); // it begins at its beginning
  const yes = page.locator('text=concordo, abrir a Acessibilidade');
  await yes.click(); // too soon to have been meant
  expect(await yes.isVisible()).toBe(true);
  await page.fire('voltar');
  await yes.waitFor({ state: 'detached' });
  expect(await page.calls('abrirAcessibilidade')).toEqual([]);

  await page.click('text=ligar na Acessibilidade');
  await page.clock.runFor(650);
  await page.clock.resume();
  await yes.click();
  await yes.waitFor({ state: 'detached' });
  await expect.poll(() => page.calls('abrirAcessibilidade')).toHaveLength(1);
  const saved = (await page.calls('gravar')).findLast(({ caminho }) => caminho === '/data/settings.json');
  expect(JSON.parse(saved.texto).acessibilidade_aceita_em).toBeGreaterThan(0);

  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange'))); // back from Android's settings
  await page.waitForSelector('text=Ligado na Acessibilidade');
  await page.click('text=pôr o widget na tela inicial');
  await page.waitForSelector('text=Seu Android não deixou');
});

test("promises arrive by themselves; Android's back key leads home, then out", async () => {
  const { open } = await phone({ pixel: false, state: ON, disk: { promises: [foundPromise()] } });
  const page = await open();
  await page.waitForSelector('.inbox-bubble:has-text("Mandar a planilha")');
  await tab(page, 'Ajustes');
  expect(await page.locator('.bubble').count()).toBe(0);
  await page.fire('voltar');
  await page.click('.inbox-bubble >> text=hoje');
  await page.waitForSelector('.glance-row:has-text("Mandar a planilha")');
  await page.fire('voltar');
  await expect.poll(() => page.calls('sair')).toHaveLength(1);
  await page.fire('abrir', { tela: 'ajustes' });
  await page.waitForSelector('h1:has-text("Privacidade")');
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
  await page.waitForTimeout(1200);
  await page.click('text=pronto');
  await expect.poll(() => page.inputValue('.cap-text'), { timeout: 9000 }).toBe('comprar pão');
  const [piece] = await page.calls('vozPedaco');
  expect(atob(piece.dados).slice(0, 4)).toBe('RIFF');
});

test('a calendar link brings the meetings of the day, which open in the phone', async () => {
  const link = 'https://agenda.example/a.ics';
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
  await page.fill('.settings input >> nth=1', link);
  await page.click('text=salvar links');
  await page.fire('voltar');
  await page.click('.panel :text("Conversa com a Telma")');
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
  await expect.poll(async () => (await disk(page)).files['/data/brivane.json']).toContain('comprar pão');
  await page.evaluate(() => (globalThis as any).fire('voltar'));
  await page.waitForSelector('.glance-row');
  expect(page.errors).toEqual([]);
});

test('data that the phone does not let be read is left alone, and an old web view starts nothing', async () => {
  const broken = await phone({
    lang: 'en-US',
    before: `PEVANTO_SUBSTITUTO = new Proxy(PEVANTO_SUBSTITUTO, {
      get: (part, name) => (name === 'lerArquivos' ? () => Promise.reject(new Error('pasta-ilegivel')) : part[name]),
    });`,
  });
  const page = await broken.open('h1');
  expect(await page.textContent('body')).toMatch(/Pevanto could not open.*Nothing was changed/);
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  expect(await page.calls('gravar')).toEqual([]);

  const old = await phone({ userAgent: 'Mozilla/5.0 (Linux; Android 9) Chrome/109.0.0 Mobile' });
  const told = await old.open('h1');
  expect(await told.textContent('body')).toContain('está na versão 109');
  expect(await told.evaluate(() => (globalThis as any).PEVANTO_SUBSTITUTO.calls)).toEqual([]);
});
