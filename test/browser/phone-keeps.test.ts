/** What was written stays, whatever Android does to the app and its disk. */
import { expect, test } from 'vitest';
import { ON, phone, tab } from './phone-page.ts';

// Each `open` is a new start of the app on the same disk; closing the page stands for Android
// ending it.
test('what was being typed is there again after Android ended the app', async () => {
  const { open } = await phone({ state: ON });
  const first = await open();
  await tab(first, 'Despejar');
  await first.locator('.cap-text').pressSequentially('ligar pro contador');
  await tab(first, 'Ajustes');
  await first.click('text=Feedback');
  await first.fill('textarea', 'gostei do pet');
  await first.evaluate(() => {
    // The property on `document` itself covers the inherited getter, since the browser does not
    // really put the page in the background.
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
  // Waits for the confirmation before closing, so that the third start judges a finished save.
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
  // The block had just begun at 24:5x; a clock ten minutes ahead makes the next start read 14:xx.
  // It is set on the context, so it also holds for the page opened next.
  await first.context().clock.install({ time: Date.now() + 10 * 60_000 });
  await first.close();

  const second = await open('.sprint');
  expect(await second.textContent('.sprint')).toMatch(/14:\d\d.*Ligar pro contador/i);
  await second.click('text=Parar');
  await second.close();
  // A third start shows that stopping was kept too.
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
  // This replaces the storage that `phone` would otherwise write, which marks the tour as over.
  files['/data/pagina.json'] = '{}'; // the introduction waits, and the radar's offer

  const page = await (await phone({ disk: { files, full: true } })).open();
  const notice = page.locator('.bubble:has-text("Não estou conseguindo salvar")');
  await notice.waitFor();
  const button = (await page.locator('.choose-confirm').boundingBox())!;
  // The button ends above where the notice begins, so it can still be pressed.
  expect(button.y + button.height).toBeLessThan((await notice.boundingBox())!.y);

  await tab(page, 'Ajustes');
  await page.click('text=Aparência');
  await page.click('text=English');
  // The message is still in Portuguese: a language that cannot be saved is not taken on.
  await page.waitForSelector('.fault:has-text("Não estou conseguindo salvar")');

  await tab(page, 'Despejar');
  await page.fill('.cap-text', 'comprar pão');
  await page.click('.cap-go');
  await notice.locator('text=agora não').click();
  await page.waitForSelector('.cap-error:has-text("Não estou conseguindo salvar")');
  // `count` does not wait, so it comes after the error, when the attempt has been answered.
  expect(await page.locator('text=Fora da cabeça.').count()).toBe(0);
  await page.evaluate(() => {
    // The capture that failed goes through without another click, once there is space and the page
    // is told that its visibility changed.
    (globalThis as any).PEVANTO_DISCO.full = false;
    document.dispatchEvent(new Event('visibilitychange')); // back from where some space was made
  });
  await page.waitForSelector('text=Fora da cabeça.');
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
    // Neither call is awaited, so the new language is asked for while the save, slowed by 400 ms
    // for each write, is still under way.
    void brain.capture('comprar pão');
    void brain.setLanguage('en');
  });
  await page.waitForSelector('h1:has-text("Today")');
  expect(await page.textContent('.glance-row')).toContain('comprar pão');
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
  // The native part takes the request and never answers, so the capture stays open. The page is
  // closed only after a file with `pendente` in its path was handed over; closing sooner could
  // lose the text.
  await first.waitForFunction(() => (globalThis as any).PEVANTO_SUBSTITUTO.calls.some(([, file]: any) => /pendente/.test(file?.caminho)));
  await first.close();
  const second = await open();
  await second.waitForSelector('text=não chegou a ser salvo');
  expect(await second.inputValue('.cap-text')).toBe('renovar o seguro\ncomprar pão');
});

test('data that the phone does not let be read is left alone, and an old web view starts nothing', async () => {
  const broken = await phone({
    lang: 'en-US',
    before: `PEVANTO_SUBSTITUTO = new Proxy(PEVANTO_SUBSTITUTO, {
      get: (part, name) => (name === 'lerArquivos' ? () => Promise.reject(new Error('pasta-ilegivel')) : part[name]),
    });`,
  });
  // The heading is awaited in place of the usual `.panel`, because the app does not open when
  // reading fails.
  const page = await broken.open('h1');
  expect(await page.textContent('body')).toMatch(/Pevanto could not open.*Nothing was changed/);
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  // A change of visibility must not lead to a write either: it could replace files that were
  // merely unreadable.
  expect(await page.calls('gravar')).toEqual([]);

  const old = await phone({ userAgent: 'Mozilla/5.0 (Linux; Android 9) Chrome/109.0.0 Mobile' });
  const told = await old.open('h1');
  expect(await told.textContent('body')).toContain('está na versão 109');
  // Stricter than above: the native part is not called at all, not even to read.
  expect(await told.evaluate(() => (globalThis as any).PEVANTO_SUBSTITUTO.calls)).toEqual([]);
});
