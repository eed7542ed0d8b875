/*
 * Covers the dump, the free text a person unloads into the app: how it is cut into tasks, and how
 * it survives the app being ended. The text is first put in a pending file, then turned into
 * tasks, and the file goes once the day holding them is saved. Tests stop the app at different
 * points on that path, by snapshots of the disk, refused writes or a model that never answers, and
 * start it again from what is there.
 */
import { expect, test, vi } from 'vitest';
import { linhasDoDespejo } from '../../mobile/src/dump-lines.ts';
import { emptyDisk, moments, refusing, start } from './phone.ts';

const texts = (tasks: any[]) => tasks.map((task) => task.text);

// Line breaks, full stops, semicolons and closing marks cut a dump, but not after an abbreviation,
// an initial, a list label or inside a number. Some cases hang on what follows: "5 p.m. Friday"
// goes on, "6 p.m. buy bread" is cut. A lone letter makes no task: in "e; ligar; x" both join
// ligar.
test.each([
  ['ligar pro contador\r\n\npagar o boleto', ['ligar pro contador', 'pagar o boleto']],
  ['call the accountant. pay the rent; buy coffee', ['call the accountant', 'pay the rent', 'buy coffee']],
  ['ligar já! responder a Telma? pagar.', ['ligar já!', 'responder a Telma?', 'pagar']],
  ['A. ligar para o banco', ['A. ligar para o banco']],
  ['comprar pão; e; ligar; x', ['comprar pão', 'e; ligar x']],
  ['versão 2.5 do site', ['versão 2.5 do site']],
  ['call Dr. Smith about the results. buy bread', ['call Dr. Smith about the results', 'buy bread']],
  [
    'ligar pro sr. Paulo; passar na Av. Paulista; falar com J. Prado',
    ['ligar pro sr. Paulo', 'passar na Av. Paulista', 'falar com J. Prado'],
  ],
  ['10. buy bread', ['10. buy bread']],
  ['sala No. 12 às 9. say no. call back', ['sala No. 12 às 9', 'say no', 'call back']],
  ['levar recibos, notas, etc. para o contador. pagar a luz', ['levar recibos, notas, etc. para o contador', 'pagar a luz']],
  ['meet Ana at 5 p.m. Friday. call mom at 6 p.m. buy bread', ['meet Ana at 5 p.m. Friday', 'call mom at 6 p.m.', 'buy bread']],
  ['...', ['...']],
])('%j', (dump, tasks) => {
  expect(linhasDoDespejo(dump)).toEqual(tasks);
});

test('every word of a dump outlives the app, whenever Android ends it', async () => {
  const disk = emptyDisk();
  // Collects the states the disk goes through, so that each can serve as the disk of an app ended
  // at that instant.
  const { all, kept } = moments(disk);
  const app = await start(disk, { kept });
  // The second line is 17 characters repeated 700 times, 11,900 in all, so a shortened copy would
  // show. It ends in a space, hence the trim in the comparison below.
  const dump = `ligar pro contador amanhã cedo\n${'renovar o seguro '.repeat(700)}`;
  expect(await app.ask.capture(dump)).toMatchObject({ ok: true, count: 2, local: true });
  await app.settled();
  await vi.waitFor(() => expect(disk.files).not.toHaveProperty('/data/despejo-pendente.json'));
  // Before this moment the dump had not reached the disk, so nothing could be given back.
  const begun = all.findIndex(({ files }) => '/data/despejo-pendente.json' in files);
  for (const moment of all.slice(begun)) {
    const again = await start(moment);
    const inDay = (await again.data()).tasks.length === 2;
    // Exactly one of the two must hold. Giving the text back when the day already has both tasks
    // would enter them twice; an empty answer without the tasks would lose them.
    expect(again.ask['despejo-pendente']()).toBe(inDay ? '' : dump.trim());
  }
});

test('a dump is not done before the day that holds it is on the disk', async () => {
  const disk = emptyDisk();
  let broken = true;
  // Refuses just the file of the day, so the pending dump can still be written.
  const app = await start(disk, { answers: refusing(disk, (path) => broken && path.endsWith('brivane.json')) });
  const answered = vi.fn();
  const done = app.ask.capture('comprar pão').then(answered);
  await vi.waitFor(async () => expect((await app.data()).health).toMatchObject([{ id: 'data-write-failed', unsaved: true }]));
  // An early answer would tell the person that the line is kept while the day is not yet on the
  // disk.
  expect(answered).not.toHaveBeenCalled();
  expect((await start(disk)).ask['despejo-pendente']()).toBe('comprar pão');
  broken = false;
  app.writes.tentarNaoSalvos();
  await done;
  expect(answered).toHaveBeenCalledWith(expect.objectContaining({ ok: true, count: 1 }));
  expect((await (await start(disk)).data()).tasks).toHaveLength(1);
  await vi.waitFor(() => expect(disk.files).not.toHaveProperty('/data/despejo-pendente.json'));
});

test('a dump that the model is still reading is given back by the next start, for a day', async () => {
  let now = Date.now();
  const disk = emptyDisk();
  // A promise that never settles keeps both captures open, as if the app were ended in the middle
  // of reading.
  const model = { disponivel: () => true, despejar: () => new Promise<never>(() => {}) };
  const app = await start(disk, { model });
  void app.ask.capture('ligar pro contador amanhã cedo\nrenovar o seguro');
  void app.ask.capture('comprar pão');
  await app.settled();

  const next = await start(disk, { clock: () => now });
  // Two unfinished dumps come back as one text, in the order they were given.
  expect(next.ask['despejo-pendente']()).toBe('ligar pro contador amanhã cedo\nrenovar o seguro\ncomprar pão');
  now += 24 * 3_600_000 + 1000;
  // After a day and a second the text is no longer offered; the file itself goes when the screen
  // reports it as seen.
  expect(next.ask['despejo-pendente']()).toBe('');
  next.ask['despejo-pendente-visto']();
  await vi.waitFor(() => expect(disk.files).not.toHaveProperty('/data/despejo-pendente.json'));
});

test('a model that fails costs nobody a line; a second dump adds to the day', async () => {
  const model = { disponivel: () => true, despejar: () => Promise.reject(new Error('gone')) };
  const app = await start(emptyDisk(), { model });
  // The lines are then cut by the simple rules, and degraded tells that the model had no part in
  // it.
  expect(await app.ask.capture('ligar pro banco. pagar a luz')).toMatchObject({ ok: true, count: 2, degraded: true });
  const [first] = (await app.data()).tasks;
  await app.ask.capture('comprar pão');
  const { tasks } = await app.data();
  // The same first id shows that the second dump was added to the day and did not rebuild it.
  expect([tasks[0].id, texts(tasks)]).toEqual([first.id, ['ligar pro banco', 'pagar a luz', 'comprar pão']]);
});
