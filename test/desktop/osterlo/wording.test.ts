/*
 * Checks that the date and time finders stay fast on long blank runs, and that family words in a
 * task gain their article and small letter.
 */
import { expect, test } from 'vitest';
import { INGLES, PORTUGUES } from '../../../desktop/osterlo/despejo/lingua.ts';
import { comoSeDiz } from '../../../desktop/osterlo/regras/complemento.ts';

test('a long run of blanks is looked through once, not from each of its places', () => {
  // Retrying from each of 200,000 blanks would take some 20 billion steps and overrun the
  // five-second limit.
  const blanks = ' '.repeat(2e5);
  for (const { acharQuandos, acharTempos } of [PORTUGUES, INGLES])
    expect([acharQuandos(`x${blanks}x`), acharTempos(`x${blanks}x`)]).toEqual([[], []]);
}, 5000);

// 'Paiva' merely starts with 'Pai', and 'Mãe:' opens a quoted message, so both stay.
test.each([
  ['Pegar o exame de Sogra (amanhã)', 'Pegar o exame da sogra (amanhã)'],
  ['Mandar a foto para Tio Nelson', 'Mandar a foto para o tio Nelson'],
  ['Ajudar Pai com a mudança', 'Ajudar o pai com a mudança'],
  ['Deixar na portaria — Mãe: esqueci a mochila', 'Deixar na portaria — Mãe: esqueci a mochila'],
  ['Mandar a nota para Paiva', 'Mandar a nota para Paiva'],
])('"%s" is said "%s"', (task, said) => {
  expect(comoSeDiz(task)).toBe(said);
});
