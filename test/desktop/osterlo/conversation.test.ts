/*
 * Checks what the model gets to read of a chat and who is taken to be asking. contextoParaModelo
 * picks and trims the lines, formatoDoContexto sums up the shape of the same lines in letters, and
 * quemPediu and outroLado read names from them.
 */
import { expect, test } from 'vitest';
import { contextoParaModelo, formatoDoContexto, quemPediu } from '../../../desktop/osterlo/index.ts';
import { outroLado } from '../../../desktop/osterlo/regras/conversa.ts';

// One letter per line: n for a named speaker, p for the user's own line, s for text without a
// usable name, 0 for nothing but a number, a time, an emoji or blank. Just the n lines are read,
// at most the last four, without their closing time and cut to 400 characters.
test.each<[(string | null | undefined)[], string[], string]>([
  [
    ['Dalva: cadê a nota?', 'You: te mando amanhã 09:15', 'Você: kkk', 'Abel: e o recibo?', '', undefined],
    ['Dalva: cadê a nota?', 'Abel: e o recibo?'],
    'nppn00',
  ],
  [['10', 'Abel: e a reunião?', '14:30', '2'], ['Abel: e a reunião?'], '0n00'],
  [
    ['te mando a proposta amanhã 11:05', 'Dalva: consegue me mandar o recibo? 11:06', 'então assim: preciso do envio'],
    ['Dalva: consegue me mandar o recibo?'],
    'sns',
  ],
  [['+55 21 98888-1111: me passa o endereço 08:40'], ['+55 21 98888-1111: me passa o endereço'], 'n'],
  [
    ['You: segue o orçamento 20:58', 'Dalva Lemos: oi? 21:18', 'Dalva Lemos: pode revisar a ata 21:19', '21:20'],
    ['Dalva Lemos: oi?', 'Dalva Lemos: pode revisar a ata'],
    'pnn0',
  ],
  [[1, 2, 3, 4, 5, 6, 7, 8, 9].map((n) => `Gilda: linha ${n}`), [6, 7, 8, 9].map((n) => `Gilda: linha ${n}`), 'nnnnnnnnn'],
  [[`Dalva: ${'a'.repeat(593)}`], [`Dalva: ${'a'.repeat(393)}`], 'n'],
  [
    ['Celso: a', 'Dr. Prado: a', 'Gilda Prado de Lemos: a', '~ Gilda: a', 'Gilda Prado ❤️: a'],
    ['Dr. Prado: a', 'Gilda Prado de Lemos: a', '~ Gilda: a', 'Gilda Prado ❤️: a'],
    'nnnnn',
  ],
  [['celso: a', 'Dalva (casa): a', 'Gilda & Teo: a', 'Ana Bia Clara Dora Eva: a', 'Celso:a', 'VOCE : a', '👍'], [], 'sssssp0'],
])('of %j the model reads %j', (lines, read, letters) => {
  expect(contextoParaModelo(lines)).toEqual(read);
  expect(formatoDoContexto(lines)).toBe(letters);
});

test('who asked', () => {
  // The last line decides, with the "~" and the time taken off.
  expect(quemPediu(['Dalva: me manda?', '~ Abel Prado: eu também quero 10:00'])).toBe('Abel Prado');
  expect(quemPediu(['+55 21 98888-1111: me passa o endereço 08:40'])).toBe('+55 21 98888-1111');
  expect(quemPediu(['me manda?'])).toBe('');
  expect(outroLado(['Dalva: alguém leva o bolo?', 'Você: eu', 'Dalva: kkk'])).toBe('Dalva');
  // Two other speakers leave the other side open, so no name is given.
  expect(outroLado(['Dalva: alguém leva o bolo?', 'Abel: kkk'])).toBe('');
  // A lone string is no list of lines either and must give empty results, not be walked letter by
  // letter.
  for (const nothing of [null, undefined, 'Dalva: oi', {}] as any[])
    expect([contextoParaModelo(nothing), formatoDoContexto(nothing), quemPediu(nothing)]).toEqual([[], '', '']);
});
