import { expect, test, vi } from 'vitest';
import type { PhoneRadarEntry } from '../../mobile/src/native.ts';
import { emptyDisk, foundPromise, type Life, moments, refusing, start, stored } from './phone.ts';

/**
 * Takes day and hour, as in '10T11:00'. Without an offset the text is read in the local time zone,
 * the one in which days are told apart.
 */
const at = (time: string) => new Date(`2027-03-${time}`).getTime();
const NOW = at('10T11:00');
/**
 * Each field given replaces the default as a whole, so a case that passes tarefas must list all
 * its tasks.
 */
const entry = (about: Partial<PhoneRadarEntry> = {}) =>
  foundPromise({ tarefas: [{ tarefa: 'Mandar a planilha (amanhã)', frase: 'mando a planilha amanhã' }], em: NOW, ...about });
/**
 * The entries replace what the disk held. A clock in life wins over NOW because life is spread
 * last. The returned data is what the app knew right after collecting, when the phone may still
 * hold the promises.
 */
async function withPromises(entries: PhoneRadarEntry[], life: Life = {}, disk = emptyDisk()) {
  disk.promises = entries;
  const app = await start(disk, { clock: () => NOW, ...life });
  await app.collectPromises();
  return { app, disk, data: await app.data() };
}
/**
 * Letting go happens after collectPromises has resolved, so this polls; one promise left over
 * makes it fail.
 */
const confirmed = (disk: { promises: unknown[] }) => vi.waitFor(() => expect(disk.promises).toEqual([]));

test('a promise waits in the inbox with its person, its day and a review, and is let go once it is saved', async () => {
  const { app, disk, data } = await withPromises([entry()]);
  // The word in brackets leaves the text and becomes the day: "amanhã" said on 10 March is
  // 2027-03-11. It names no hour, so before stays empty.
  expect(data.inbox).toMatchObject([{ text: 'Mandar a planilha', person: 'Telma Prado', due: '2027-03-11', before: '' }]);
  expect(data.commitment.commitments).toMatchObject([
    { channel: 'whatsapp', reviewStatus: 'pending', evidence: 'mando a planilha amanhã' },
  ]);
  expect(app.pushed).toContainEqual(['commitment-detected', expect.objectContaining({ text: 'Mandar a planilha', person: 'Telma Prado' })]);
  await confirmed(disk);
  // The received list keeps its entry although the phone no longer holds the promise.
  expect(stored(disk, 'radar-recebidas.json')).toHaveLength(1);

  const [item] = data.inbox;
  expect((await app.ask['inbox-decide'](item.id, 'today')).ok).toBe(true);
  app.gravarContagens();
  await app.settled();
  // The one day is taken by position, so its key need not be known here.
  const [counts] = Object.values(stored(disk, 'signals-days.json').days);
  expect(counts).toMatchObject({ radar_created: 1, inbox_added: 1, radar_from_whatsapp: 1, radar_ok_whatsapp: 1, inbox_today: 1 });
});

test('ended after any single write, the app loses no promise and asks about none twice', async () => {
  const disk = emptyDisk();
  const two = [{ tarefa: 'Subir no drive' }, { tarefa: 'Passar o link', frase: 'te passo o link' }];
  disk.promises = [entry({ tarefas: two }), entry()];
  // The first moment is the disk before the app has started; each change then adds a copy.
  const { all, kept } = moments(disk);
  await withPromises(disk.promises, { kept }, disk);
  await confirmed(disk);
  // Keeps the loop below from passing over a list with hardly a moment in it.
  expect(all.length).toBeGreaterThan(5);
  for (const moment of all) {
    // Each moment is started with the promises its own disk still held, so nothing is supplied
    // again. No kept is passed, so these lives add nothing to the list being walked.
    const { data } = await withPromises(moment.promises, {}, moment);
    const texts = data.inbox.map((item: any) => item.text);
    // Two tasks of the first entry and one of the second make three. A fourth would be a promise
    // taken twice, a missing one a promise lost.
    expect(texts).toEqual(['Subir no drive', 'Passar o link para Telma', 'Mandar a planilha']);
    expect(data.commitment.reviews).toHaveLength(3);
    await confirmed(moment);
  }
});

test('a promise put off to the next day stays one, and its new day waits to be confirmed', async () => {
  // The same words said on the 9th and on the 10th mean the 10th and the 11th. The day keeps the
  // first date, and the later one is only a review of kind transition until it is confirmed.
  const { data } = await withPromises([entry({ id: 'first', em: at('09T11:00') }), entry({ id: 'again' })]);
  expect(data.inbox).toMatchObject([{ text: 'Mandar a planilha', due: '2027-03-10' }]);
  expect(data.commitment.reviews).toContainEqual(expect.objectContaining({ kind: 'transition', due: '2027-03-11' }));
});

test('while the day cannot be saved nothing is let go', async () => {
  let full = true;
  const disk = emptyDisk();
  // The function reads full at each write, so clearing the flag later opens the same disk. Only
  // the file of the day is refused; the others are written.
  const answers = refusing(disk, (path) => full && path.endsWith('brivane.json'));
  const { app } = await withPromises([entry()], { answers }, disk);
  // The refusal is known only after the write was tried, so the log line is waited for before the
  // disk is judged.
  await vi.waitFor(() => expect(app.logged.flat()).toContain('radar: promessas ficam no celular (a entrada nao foi gravada)'));
  // A file that does not exist reads as null: the promise is not noted as received either.
  expect([disk.promises.length, stored(disk, 'radar-recebidas.json')]).toEqual([1, null]);
  full = false;
  // The unsaved day has to reach the disk first; only then can collecting again let the promise
  // go. The inbox still ends with one item, not two.
  app.writes.tentarNaoSalvos();
  await app.settled();
  await app.collectPromises();
  await confirmed(disk);
  expect((await app.data()).inbox).toHaveLength(1);
});

test('a ledger that cannot be written keeps the promise on the phone, and half of it out of the day', async () => {
  const disk = emptyDisk({ '/data/commitments.json': '?' });
  // The file is there but is named as unreadable, so the commitment has nowhere to go. The inbox
  // then has to stay empty too, and the promise waits on the phone.
  const { app, data } = await withPromises([entry()], { ilegiveis: ['/data/commitments.json'] }, disk);
  await app.settled();
  expect([data.inbox, disk.promises.length]).toEqual([[], 1]);
});

// NOW is 11:00 on the 10th and the words count from when they were sent. "hoje 17h" sent on the
// 9th means 17:00 of the 9th, which limits nothing today, while "amanhã 10h" sent on the 9th is
// 10:00 today and is kept though that hour has passed.
test.each([
  ['today, an hour of today', '10T09:00', 'hoje 17h', { before: '17:00' }],
  ['an hour of yesterday is no limit of today', '09T09:00', 'hoje 17h', { before: '' }],
  ['promised yesterday for today', '09T23:50', 'amanhã', { before: '', due: '2027-03-10' }],
  ['and for an hour of today', '09T09:00', 'amanhã 10h', { before: '10:00' }],
])('%s', async (_, sent, words, expected) => {
  const { data } = await withPromises([entry({ em: at(sent), tarefas: [{ tarefa: `Ligar pro banco (${words})` }] })]);
  expect(data.inbox).toMatchObject([{ text: 'Ligar pro banco', ...expected }]);
});

test('one that cannot be taken keeps no other waiting', async () => {
  // The null task makes the first entry fail. It stays on the phone, and the entry behind it is
  // still taken and let go.
  const { disk, data } = await withPromises([entry({ tarefas: [null as never] }), entry()]);
  expect(data.inbox).toHaveLength(1);
  await vi.waitFor(() => expect(disk.promises).toHaveLength(1));
});

test('an entry of an older version, one without a promise, and a radar that is off', async () => {
  // The first entry has its task in the single field tarefa; the second says it is no promise and
  // gives no item.
  const old = await withPromises([entry({ tarefas: undefined, tarefa: 'Ligar pro banco' }), entry({ promessa: false })]);
  expect(old.data.inbox).toMatchObject([{ text: 'Ligar pro banco' }]);
  // With the phone in English nothing enters the inbox, yet the promise is let go and does not
  // pile up.
  const english = await withPromises([entry()], { idioma: 'en-US' });
  expect(english.data.inbox).toEqual([]);
  await confirmed(english.disk);
});
