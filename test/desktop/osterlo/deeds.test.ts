/*
 * Checks how a chat promise becomes tasks, with the reading of the sentence made by hand instead
 * of by a model. marked() turns one annotated sentence into a reading plus the bare message, and
 * that pair goes to porAcao, which cuts it into deeds, or to comACoisaDeAntes, which adds what the
 * task leaves vague. soOFeito and comoSeDiz work later, on finished task texts, and are called
 * directly. The tests share no state, so their order is free.
 */
import { expect, test } from 'vitest';
import { INGLES, PORTUGUES } from '../../../desktop/osterlo/despejo/lingua.ts';
import { comACoisaDeAntes } from '../../../desktop/osterlo/regras/coisa-de-antes.ts';
import { comoSeDiz } from '../../../desktop/osterlo/regras/complemento.ts';
import { porAcao, soOFeito } from '../../../desktop/osterlo/regras/por-acao.ts';

/** A reading that marked `*deeds*`, `_things_` and `^days^`, and the message without the marks. */
function marked(text: string, lingua: 'pt' | 'en', tarefa = 'x') {
  // The mark is escaped because * and ^ mean something in a pattern; the needless escape of _ is
  // accepted only as long as the pattern has no u flag.
  const found = (mark: string) => [...text.matchAll(new RegExp(`\\${mark}([^${mark}]+)\\${mark}`, 'g'))].map(([, words]) => words!);
  const partes = { acao: found('*'), objeto: found('_'), prazo: found('^'), pessoa: [], falante: [] };
  return {
    reading: { promessa: true, confianca: 0.95, contextLines: 0, tarefa, lingua, partes } as any,
    message: text.replace(/[*_^]/g, ''),
  };
}

test.each<['pt' | 'en', string, string[]]>([
  [
    'en',
    "I'll *strip* _the beds_ and after lunch I'll *take* _the bins_ out",
    ["I'll strip the beds", "after lunch I'll take the bins out"],
  ],
  ['en', 'gonna *rinse* _the bibs_ n *pump* _the balls_', ['gonna rinse the bibs', 'gonna pump the balls']],
  ['en', "I'll *print* _the form_ and *sign* it ^tonight^", ["I'll print the form", "I'll sign the form tonight"]],
  ['pt', '*pego* _o bolo_ e na volta *passo* no correio', ['pego o bolo', 'na volta passo no correio']],
  ['pt', '^terça^ *levo* _o carro_ na oficina e ^quinta^ *busco*', ['terça levo o carro na oficina', 'quinta busco o carro']],
  ['pt', 'vou *renovar* _a receita_ e *deixar* na portaria', ['vou renovar a receita', 'vou deixar na portaria']],
  // one deed, or one and the word that it is done
  ['en', "I'll *clean* and *oil* _the bike_", []],
  ['en', "I'll *check* _the stock_ and *let you know*", []],
  ['pt', 'vou *revisar* e *enviar*', []],
  ['pt', '*confiro* _a nota_ e te *aviso*', []],
])('%s: "%s" is read as %j', (lingua, text, parts) => {
  const { reading, message } = marked(text, lingua);
  expect(porAcao(reading, message)).toEqual(parts);
});

// The addition goes between the task and its bracketed day. The message's own words serve first,
// then the message before, without its full stop; "send the deck" already names its thing and
// gains nothing.
test.each<['pt' | 'en', string, string, string, string]>([
  ['pt', 'tenho sim o vaso verde, *separo* um ^amanhã^', 'Separar um (amanhã)', '', 'Separar um — tenho sim o vaso verde (amanhã)'],
  ['en', "that wardrobe is heavy, I'll *do* it ^Sunday^", 'Do it (Sunday)', '', 'Do it — that wardrobe is heavy (Sunday)'],
  [
    'en',
    "I'll *bring* it up",
    'Bring it up',
    'Thank you for the idea about the racks.',
    'Bring it up — Thank you for the idea about the racks',
  ],
  ['en', "tired now, I'll *send* _the deck_", 'Send the deck', '', 'Send the deck'],
])('%s: "%s", read as "%s" after "%s", is "%s"', (lingua, text, task, before, whole) => {
  const { reading, message } = marked(text, lingua, task);
  expect(comACoisaDeAntes(reading, message, before).tarefa).toBe(whole);
});

test('a long run of blanks is looked through once, not from each of its places', () => {
  // Retrying from each blank would cost about 2e5 × 2e5 / 2 = 2e10 steps, far beyond the 5000 ms
  // limit.
  const blanks = ' '.repeat(2e5);
  const { reading, message } = marked(`*pego* _o bolo_ e *passo* no correio${blanks}.`, 'pt');
  expect(porAcao(reading, message)).toHaveLength(2);
  for (const { acharQuandos, acharTempos } of [PORTUGUES, INGLES])
    expect([acharQuandos(`x${blanks}x`), acharTempos(`x${blanks}x`)]).toEqual([[], []]);
}, 5000);

// Merely going somewhere or telling someone is dropped beside a real deed, but its time moves
// over: "(às 7)" lands on "Pegar Guto", and "(amanhã)" replaces "(depois da festa)". A lone
// "Avisar" stays.
test.each<[parts: [sentence: string, task: string][], tasks: string[]]>([
  [
    [
      ['passo aí às 7', 'Passar aí (às 7)'],
      ['te pego', 'Pegar Guto'],
    ],
    ['Pegar Guto (às 7)'],
  ],
  [
    [
      ['passo lá amanhã', 'Passar lá (amanhã)'],
      ['recolho tudo', 'Recolher tudo (depois da festa)'],
    ],
    ['Recolher tudo (amanhã)'],
  ],
  [
    [
      ['vou ver o preço', 'Ver o preço'],
      ['te conto', 'Contar'],
    ],
    ['Ver o preço'],
  ],
  [[['te aviso amanhã', 'Avisar (amanhã)']], ['Avisar (amanhã)']],
  [
    [
      ['vou aí levar o bolo', 'Levar o bolo'],
      ['compro o pão hoje', 'Comprar o pão (hoje)'],
    ],
    ['Levar o bolo', 'Comprar o pão (hoje)'],
  ],
])('%j is done as %j', (parts, tasks) => {
  const read = parts.map(([frase, tarefa]) => ({ frase, tarefa, lingua: 'pt' }) as any);
  expect(soOFeito(read).map(({ tarefa }) => tarefa)).toEqual(tasks);
});

// A kinship word gains its article and a small letter, but only as a whole word: "Paiva" stays,
// and so does a speaker's name after the dash.
test.each([
  ['Pegar o exame de Sogra (amanhã)', 'Pegar o exame da sogra (amanhã)'],
  ['Mandar a foto para Tio Nelson', 'Mandar a foto para o tio Nelson'],
  ['Ajudar Pai com a mudança', 'Ajudar o pai com a mudança'],
  ['Deixar na portaria — Mãe: esqueci a mochila', 'Deixar na portaria — Mãe: esqueci a mochila'],
  ['Mandar a nota para Paiva', 'Mandar a nota para Paiva'],
])('"%s" is said "%s"', (task, said) => {
  expect(comoSeDiz(task)).toBe(said);
});
