/*
 * Exercises the phone app's core against a simulated disk: language, tasks, settings, health
 * messages, the inbox, focus answers and public pages. Requests go in through app.ask, and results
 * are read back from app.data, from the files on the disk or from the recorded native calls.
 * Writes finish later than the requests that cause them, so settled is awaited before the disk is
 * examined or the app is started again. Starting again on the same disk shows what survives the
 * end of the app.
 */
import { expect, test, vi } from 'vitest';
import { emptyDisk, foundPromise, refusing, start, stored } from './phone.ts';

test('a new phone speaks its own language and starts empty; one with data stays Portuguese', async () => {
  const disk = emptyDisk();
  const pt = await start(disk);
  expect(await pt.data()).toMatchObject({ lang: 'pt', tasks: [], todayCap: 6, todayRoom: 6, appVersion: '0.1.0', health: [] });
  await pt.settled();
  expect(stored(disk, 'settings.json').language).toBe('pt');

  const en = await start(emptyDisk(), { idioma: 'en-US' });
  expect([(await en.data()).lang, (await en.ask['get-settings']()).radarConsent]).toEqual(['en', false]);
  await en.ask['save-settings']({ radarConsent: true });
  expect((await en.ask['get-settings']()).radarConsent).toBe(true);

  // Settings without a language mean the phone was already in use, so the system's en-US does not
  // switch it to English.
  const used = emptyDisk({ '/data/settings.json': '{"usage_counts":true}' });
  expect((await (await start(used, { idioma: 'en-US' })).data()).lang).toBe('pt');
});

test('what the person did is there after the app was ended, whenever that was', async () => {
  const disk = emptyDisk();
  const first = await start(disk);
  await first.ask.capture('ligar pro contador\npagar o boleto');
  // Takes the first task, "ligar pro contador"; its id has to stay valid until set-done.
  const [call] = (await first.data()).tasks;
  expect((await first.ask['set-done'](call.id, true)).ok).toBe(true);
  await first.settled();

  const second = await start(disk);
  expect((await second.data()).tasks.map((t: any) => [t.text, t.done])).toEqual([
    ['ligar pro contador', true],
    ['pagar o boleto', false],
  ]);
  // The summary counts open and done tasks separately, and its texts leave out the done one.
  expect(second.resumo()).toEqual({ abertas: 1, feitas: 1, entrada: 0, teto: 6, textos: ['pagar o boleto'] });
});

test('a file that the phone could not read is told of and never written over', async () => {
  const ilegiveis = ['brivane.json', 'anon-id.txt', 'signals-days.json', 'pagina.json'].map((name) => `/data/${name}`);
  const onPhone = Object.fromEntries(ilegiveis.map((file) => [file, 'on the phone']));
  // The backup can be read and holds an empty day. Starting from it must still not lead to a write
  // over brivane.json, whose real content is merely out of reach.
  const disk = emptyDisk({ ...onPhone, '/data/brivane.json.bak': '{"tasks":[]}' });
  const app = await start(disk, { ilegiveis });
  expect((await app.data()).health).toMatchObject([{ needsYou: true, unsaved: true, text: expect.stringContaining('Feche o Pevanto') }]);
  const { anonId } = await app.ask['get-settings']();
  // With anon-id.txt unreadable the id cannot be stored, but within one run it has to stay the
  // same.
  expect((await app.ask['get-settings']()).anonId).toBe(anonId);
  // This write and the counts after it aim at two of the unreadable files, and the capture below
  // at a third; the disk must keep the old text in them.
  app.vfs.writeFileSync('/data/pagina.json', '{}');
  app.gravarContagens();
  expect(await app.ask.capture('comprar pão')).toEqual({ ok: false, count: 0, error: 'não consegui salvar o plano' });
  await app.settled();
  expect(disk.files).toMatchObject(onPhone);
  // The plan could not take the line, but the dump itself was kept apart, so the next start hands
  // it back.
  expect((await start(disk)).ask['despejo-pendente']()).toBe('comprar pão');
});

test('a phone that stops saving says so once, and again when it saves', async () => {
  const disk = emptyDisk();
  let full = true;
  const app = await start(disk, { answers: refusing(disk, () => full) });
  // Not awaited, because a capture does not finish while its day cannot be written; awaiting it
  // here would hang the test.
  void app.ask.capture('comprar pão');
  await vi.waitFor(async () => expect((await app.data()).health).toMatchObject([{ id: 'data-write-failed', needsYou: true }]));
  // One notice to the screens, however long the disk goes on refusing.
  expect(app.pushed.filter(([name]) => name === 'data-changed')).toHaveLength(1);
  full = false;
  // Asks for the unsaved files to be written now; the health message goes once that succeeds.
  app.writes.tentarNaoSalvos();
  await app.settled();
  expect([(await app.data()).health, app.writes.quantosNaoSalvos()]).toEqual([[], 0]);
  expect((await (await start(disk)).data()).tasks).toMatchObject([{ text: 'comprar pão' }]);
});

// Each row gives a request, its choice and the error expected while the disk is full. Whatever the
// request, a choice counts as made when it is on the disk, not before.
test.each([
  ['the radar goes on reading', 'save-settings', { radarConsent: false }, 'não consegui salvar os ajustes'],
  ['also when its notice is answered', 'radar-aviso-visto', 'desligar', 'não consegui salvar os ajustes'],
  ['nothing was agreed to', 'a11y-consent', true, 'não consegui salvar os ajustes'],
  ['the language stays', 'set-language', 'en', /Não estou conseguindo salvar/],
])('a choice that the phone cannot save is not made: %s', async (_, request, choice, why) => {
  const disk = emptyDisk({ '/data/settings.json': '{"language":"pt","planning_mode":"passive"}' });
  let full = true;
  const app = await start(disk, { answers: refusing(disk, () => full) });
  const before = await app.ask['get-settings']();
  await app.settled();
  expect(await app.ask[request as 'save-settings'](choice)).toMatchObject({ ok: false, error: expect.stringMatching(why) });
  // Neither the settings in memory nor the language of the texts may run ahead of the disk.
  expect([await app.ask['get-settings'](), app.texts.getLang()]).toEqual([before, 'pt']);

  full = false;
  app.writes.tentarNaoSalvos();
  await app.settled();
  // The refused choice must not linger among the unsaved writes: once there is room, the file
  // still holds the old settings, and the person has to choose again.
  expect(JSON.parse(disk.files['/data/settings.json']!)).toEqual({ language: 'pt', planning_mode: 'passive' });
  expect(await app.ask[request as 'save-settings'](choice)).toMatchObject({ ok: true });
  // One alternative per kind of choice: the two radar rows write the consent as false,
  // a11y-consent writes its own key, and set-language writes "en".
  expect(disk.files['/data/settings.json']).toMatch(/"radar_consent": false|acessibilidade|"en"/);
});

test('the settings keep only what a phone has, and the agreement outlives them', async () => {
  const disk = emptyDisk();
  // The clock stands still, so the time stored with the agreement can be compared exactly.
  const app = await start(disk, { clock: () => 1_800_000_000_000 });
  // Refusing leaves no trace in the file; agreeing, further down, stores the moment it happened.
  await app.ask['a11y-consent'](false);
  await app.settled();
  expect(stored(disk, 'settings.json')).toEqual({ language: 'pt' });
  await app.ask['a11y-consent'](true);
  // Saving answers ok although shareData and openAtLogin do not reach the file; usageCounts does,
  // and the agreement beside it stays.
  expect(await app.ask['save-settings']({ shareData: true, openAtLogin: true, usageCounts: false })).toMatchObject({ ok: true });
  await app.settled();
  expect(stored(disk, 'settings.json')).toEqual({ language: 'pt', acessibilidade_aceita_em: 1_800_000_000_000, usage_counts: false });
  expect(await app.ask['get-settings']()).toMatchObject({ platform: 'android', openAtLogin: false, radarAvailable: true, bolha: false });
});

test('the minute puts away what waited too long', async () => {
  let now = Date.now();
  const disk = emptyDisk();
  // The promise waits on the native side until collectPromises brings it into the inbox.
  disk.promises = [foundPromise()];
  const app = await start(disk, { clock: () => now });
  await app.collectPromises();
  app.minuto();
  expect((await app.data()).inboxAutoParked).toBe(0);
  // Thirty days on, the same minuto call that left the fresh promise alone moves it out of the
  // inbox and counts it, until the person has seen the notice.
  now += 30 * 24 * 3_600_000;
  app.minuto();
  expect(await app.data()).toMatchObject({ inboxAutoParked: 1, inbox: [] });
  app.ask['inbox-autoparked-seen']();
  expect((await app.data()).inboxAutoParked).toBe(0);
});

test('the focus answers go to the phone, and only known ones are counted', async () => {
  const disk = emptyDisk();
  const app = await start(disk);
  app.ask['focus-choice']('work');
  // Free text is passed on to the native side but must not become the name of a count, or a
  // person's words would end up in the statistics file.
  app.ask['focus-choice']('a sentence');
  app.gravarContagens();
  await app.settled();
  expect(app.native.calls.filter(([name]) => name === 'escolhaDoFoco').map(([, given]) => given.decisao)).toEqual(['work', 'a sentence']);
  const [counts] = Object.values(stored(disk, 'signals-days.json').days) as Record<string, number>[];
  expect(counts).toEqual({ app_started: 1, focus_work: 1 });
});

test('nothing but the phone itself is asked for a task in steps or a public page', async () => {
  const fetch = vi.spyOn(globalThis, 'fetch');
  const app = await start(emptyDisk());
  await app.ask.capture('escrever o relatório inteiro');
  const [task] = (await app.data()).tasks;
  expect(await app.ask['task-split-suggest'](task.id)).toEqual({ ok: false, error: 'não consegui quebrar essa agora' });
  expect(await app.ask['open-public-page']('privacy')).toEqual({ ok: true });
  expect(app.native.calls).toContainEqual(['abrirPagina', { pagina: 'privacy' }]);
  // Splitting a task fails with a message and the privacy page opens through the native side, so
  // neither is a reason to use the network.
  expect(fetch).not.toHaveBeenCalled();
});
