/*
 * Guards the proof files that the scripts are scored on: their sizes, their ids, keys that occur
 * in their own text, and no near repeats among the radar messages or of training lines. The proofs
 * are read once, as the module loads, and shared by the tests. Since comparing every pair with the
 * training texts would be slow, those lines are indexed by word first and only likely matches are
 * compared in full.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { semAcento } from '../../../desktop/osterlo/palavras.ts';
import { casosPt, lerCasos, provaV2 } from '../../../scripts/regua/casos.ts';
import { dobrar, lerDespejos } from '../../../scripts/regua/despejos.ts';
import { type MensagemPreparada, parecidas, prepararMensagem } from '../../../scripts/regua/parecidas.ts';

/**
 * Paths are relative, so the tests must run from the project root.
 */
const FOLDER = join('scripts', 'regua');
const dumps = readdirSync(FOLDER)
  .filter((name) => name.startsWith('despejos-'))
  .map((name) => ({ name, cases: lerDespejos(join(FOLDER, name)) }));
const messages = [...casosPt(), ...provaV2()];
const sent = readdirSync(FOLDER)
  .filter((name) => name.startsWith('mensagens-'))
  .map((name) => ({ name, cases: lerCasos(name) }));

test('the radar proofs are whole', () => {
  // Counts all cases, clear promises and ambiguous ones; the first set's 145 - 85 - 6 leaves 54
  // that promise nothing.
  const sizes = [casosPt(), provaV2()].map((cases) => [
    cases.length,
    cases.filter((c) => c.promessa && !c.ambigua).length,
    cases.filter((c) => c.ambigua).length,
  ]);
  expect(sizes).toEqual([
    [145, 85, 6],
    [305, 155, 18],
  ]);
  // 145 + 305 ids make 450 only if none is used twice, across the two sets as well.
  expect(new Set(messages.map((c) => c.id)).size).toBe(450);
  expect(casosPt().find((c) => c.jeito === 'frase cortada')).toEqual({
    id: 'cortada-01',
    jeito: 'frase cortada',
    promessa: true,
    msg: 'vou levar o projetor e a ext',
    ctx: ['Você: vou levar o projetor e a extensão na quinta'],
    chave: ['extensao'],
  });
});

test('every key stands in its own case, written as tasks are compared', () => {
  // Strays are gathered with file and case, so one run names them all instead of stopping at the
  // first.
  const lost = [{ name: 'radar', cases: messages }, ...sent].flatMap(({ name, cases }) =>
    cases.flatMap(({ id, msg, ctx = [], chave = [] }) => {
      // dobrar brings the text to the form keys are written in: 'extensão' has to contain the key
      // 'extensao'.
      const text = dobrar([msg, ...ctx].join(' '));
      return chave.filter((key) => !text.includes(key)).map((key) => `${name} ${id}: ${key}`);
    }),
  );
  for (const { name, cases } of dumps)
    for (const { id, texto, hoje, guardar, qualquer, nada, tempo } of cases) {
      // hoje, qualquer and nada are lists of keys, while guardar and tempo hold theirs under
      // chave; flat leaves the single words.
      const keys = [...hoje, ...qualquer, ...nada, ...[...guardar, ...tempo].map(({ chave }) => chave)].flat();
      lost.push(...keys.filter((key) => !dobrar(texto).includes(key)).map((key) => `${name} ${id}: ${key}`));
      // Both sides must agree: the reason 'data' needs a day in the last three months of 2026, and
      // another reason may not have one.
      for (const { por, due } of guardar) if ((por === 'data') !== /^2026-1[0-2]-\d\d$/.test(due ?? '')) lost.push(`${name} ${id}: ${due}`);
    }
  expect(lost).toEqual([]);
});

// Short replies repeat by nature.
const written = ({ palavras }: MensagemPreparada) => palavras.size >= 5;

/** Every line of a language's training texts, without its marks; of a conversation the answer. */
function trainingLines(lang: 'pt' | 'en') {
  const folder = join('ml', 'modelo', lang);
  // The pattern is greedy, so a line with several ' => ' keeps what follows the last one.
  return readdirSync(folder)
    .filter((name) => name.endsWith('.txt') && name !== 'prova.txt')
    .flatMap((name) => readFileSync(join(folder, name), 'utf8').split('\n'))
    .map((line) => prepararMensagem(line.replace(/^.* => |[*_~^%[\]<>{}]/g, '')));
}

/** Lines that share four words in five share one of the rarest, too: only those are worth a look. */
function finder(lines: readonly MensagemPreparada[]) {
  const withWord = new Map<string, MensagemPreparada[]>();
  for (const line of lines)
    for (const word of line.palavras)
      withWord
        .set(word, withWord.get(word) ?? [])
        .get(word)!
        .push(line);
  const found = (word: string) => withWord.get(word) ?? [];
  // A line of ten words may miss two and still share four in five, so at least one of its three
  // rarest must be shared. A word unknown to the index sorts first and brings no candidates.
  return ({ palavras }: MensagemPreparada) =>
    [...palavras]
      .sort((a, b) => found(a).length - found(b).length)
      .slice(0, Math.floor(palavras.size / 5) + 1)
      .flatMap(found);
}

test('no proof was seen in training, and none repeats another', () => {
  // Files with neither 'novas' nor 'cegas' in their name are left out of the training check.
  const own = (lang: 'pt' | 'en') => sent.filter(({ name }) => /novas|cegas/.test(name) && name.endsWith('-en.txt') === (lang === 'en'));
  const texts = (lang: 'pt' | 'en') => own(lang).flatMap(({ cases }) => cases.map(({ msg }) => msg));
  const lines = [...messages.map(({ msg }) => msg), ...dumps.flatMap(({ cases }) => cases.flatMap(({ texto }) => texto.split('\n')))];
  for (const [lang, proofs] of [['pt', [...lines, ...texts('pt')]] as const, ['en', texts('en')] as const]) {
    const like = finder(trainingLines(lang));
    const seen = proofs
      .map(prepararMensagem)
      .filter(written)
      .filter((line) => like(line).some((other) => parecidas(line, other)));
    expect(seen.map(({ texto }) => texto)).toEqual([]);
  }

  const prepared = messages.map(({ msg }) => prepararMensagem(msg));
  // Comparing with later messages alone tests each pair once and keeps a message from matching
  // itself.
  const twice = prepared.filter((one, i) => prepared.slice(i + 1).some((other) => parecidas(one, other)));
  expect(twice.map(({ texto }) => texto)).toEqual([]);
});

test('a message that was cut off begins its whole sentence', () => {
  const cut = messages.filter(({ jeito }) => /cortada/.test(jeito));
  expect(cut).toHaveLength(9);
  // The last context line holds the sentence in full: 'vou levar o projetor e a ext' begins '... a
  // extensão na quinta' once the sender is taken off.
  for (const { msg, ctx } of cut) expect(semAcento(ctx!.at(-1)!.replace('Você: ', ''))).toMatch(new RegExp(`^${semAcento(msg)}`));
});
