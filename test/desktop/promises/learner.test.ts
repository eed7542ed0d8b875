/*
 * Checks what the ledger learns from accepted and rejected promises, and the text and person
 * helpers beside it. The learning tests teach through the ordinary path, a promise created and
 * then reviewed, and read the result as a probability. They restart in between, so the counts have
 * to survive in the file.
 */
import { expect, test } from 'vitest';
import { capOldest } from '../../../desktop/day/learning.ts';
import { tokenSimilarity } from '../../../desktop/promises/matching.ts';
import { cleanPerson, personFrom } from '../../../desktop/promises/persons.ts';
import { tokens } from '../../../desktop/promises/text.ts';
import { aTask, freshLedger, here, restart } from './a-ledger.ts';

freshLedger();
let n = 0;
const teach = (text: string, accepted: boolean, person = '') => {
  const { id } = here.ledger.createFromTask(aTask(`c${n++}`, text), { person })!;
  here.ledger.resolveReview(id, accepted ? 'accept' : 'reject');
};

// Several of these words are names that plain objects inherit, so a careless table lookup would
// find a function instead of no entry.
test.each(['relatório', 'constructor', '__proto__', 'hasOwnProperty', 'valueOf', '2026'])('what is learned about "%s"', (word) => {
  expect(here.ledger.learnedProbability('creation', word)).toBe(0.5);
  teach(word, true);
  const known = () => [word, 'outra'].map((text) => here.ledger.learnedProbability('creation', text));
  // A probability of 0.6 is odds of 1.5 and 0.75 is odds of 3: one accepted example lifts any text
  // a little, and the word it contained doubles the odds again.
  expect(known()).toEqual([expect.closeTo(0.75, 12), expect.closeTo(0.6, 12)]);
  const before = known();
  restart();
  expect(known()).toEqual(before);
  expect(here.ledger.markTaskDone('', true)).toBe(true);
});

test.each(['Teodora', '__proto__', 'constructor'])('%s weighs in from the fourth example on', (person) => {
  const weight = () => {
    const [known, unknown] = [person, ''].map((who) => here.ledger.learnedProbability('creation', 'relatório', who)) as [number, number];
    // The same word is asked with and without the person, so subtracting the log odds leaves the
    // person's share alone.
    return Math.log(known / (1 - known)) - Math.log(unknown / (1 - unknown));
  };
  for (let i = 0; i < 3; i++) teach('relatório', false, person);
  expect(weight()).toBeCloseTo(0, 12);
  restart();
  teach('relatório', true, person);
  // One acceptance and three rejections, each raised by one, give 2/4; the share is 0.35 ·
  // ln(0.5), about -0.24.
  expect(weight()).toBeCloseTo(0.35 * Math.log(2 / 4), 12);
});

test('a table over its limit loses the entries updated longest ago', () => {
  const entries = Object.fromEntries([5, 1, 3, 1, 4].map((updatedAt, i) => [`w${i}`, { positive: 1, negative: 0, updatedAt }]));
  capOldest(entries, 2);
  expect(Object.keys(entries)).toEqual(['w0', 'w4']);
});

test('a text is its telling words and their neighbours', () => {
  // Neighbours are paired after the filler words are gone: "proposta" counts once as a word, yet
  // still pairs with its own repeat.
  expect(tokens('Vou ENVIAR a Proposta, e a proposta é p/ você!')).toEqual([
    ...['enviar', 'proposta', 'voce'],
    ...['enviar_proposta', 'proposta_proposta', 'proposta_voce'],
  ]);
  // 159 is 80 words and their 79 pairs; all hundred words would give 199.
  expect(tokens(Array.from({ length: 100 }, (_, i) => `w${i}`).join(' '))).toHaveLength(159);
  // One shared token out of three in the union gives 1/3. A text without tokens gives 0, not a
  // division by zero.
  expect([tokenSimilarity('enviar proposta', 'proposta'), tokenSimilarity('a', 'a')]).toEqual([1 / 3, 0]);
});

test.each([
  ['Valdemar Quirino', 'Valdemar Quirino'],
  ['(4) Valdemar', 'Valdemar'],
  ['mensagem de Valdemar Quirino', 'Valdemar Quirino'],
  ['Grupo Q7 Vela', 'Grupo Q7 Vela'],
  ['Amélio', 'Amélio'],
  ['@teodora silva', '@teodora silva'],
  ['teodora', 'teodora'],
  ['+55 11 5555', '+55 11 5555'],
  ['LOCAL', ''],
  ['unknown', ''],
  ['undefined', ''],
  ['A Benedita', ''],
  ['conversa com o professor', ''],
  ['grupo do projeto', ''],
  ['Grupo do projeto', ''],
  ['minha irmã', ''],
  ['Oi Teodora, tudo bem', ''],
  ['Ontem Falei Com Ela Sobre Isso', ''],
  ['(3) WhatsApp and 12 more pages - Pessoal - Navegador', ''],
  [undefined, ''],
])('the person in "%s" is "%s"', (value, person) => {
  expect(cleanPerson(value)).toBe(person);
});

// A project that names a person wins over the source; a general one such as "geral" gives way to
// it.
test.each([
  ['Benedita', 'Mensagem de Teodora', 'Benedita'],
  ['geral', 'Mensagem de Teodora Reis no WhatsApp (2)', 'Teodora Reis'],
  ['Inbox', 'conversa', ''],
])('a task of "%s" from "%s" is for "%s"', (project, source, person) => {
  expect(personFrom({ project }, source)).toBe(person);
});
