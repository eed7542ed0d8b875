import { expect, test } from 'vitest';
import {
  identityCandidatesFromContext,
  redactForModel,
  restoreFromModel,
  restoreTaskFromModel,
} from '../../../desktop/radar/privacy-redactor.ts';

test.each([
  [
    'Oi Lena Prado, vou mandar o contrato para Iara amanhã em https://a.example/x.',
    ['Lena Prado'],
    'Oi [PESSOA_1], vou mandar o contrato para [PESSOA_2] amanhã em [LINK_1]',
  ],
  ['Teo vai revisar o orçamento.', [], '[PESSOA_1] vai revisar o orçamento.'],
  ['Eu vou revisar o projeto amanhã.', [], 'Eu vou revisar o projeto amanhã.'],
  ['Vou entregar o relatório para o Nuno hoje.', [], 'Vou entregar o relatório para o [PESSOA_1] hoje.'],
  ['Edu, vou revisar a educação física amanhã.', ['Edu'], '[PESSOA_1], vou revisar a educação física amanhã.'],
  ['edu e Edu', ['Edu', 'Edu', 'E'], '[PESSOA_1] e [PESSOA_1]'],
  ['Ana Lima e Ana', ['Ana', 'Ana Lima'], '[PESSOA_1] e [PESSOA_2]'],
  ['me liga: +55 (11) 90000-0000 é meu, ou a.b@c.example, @teo', [], 'me liga: [TELEFONE_1] é meu, ou [EMAIL_1], [PESSOA_1]'],
  ['www.a.example do Link', ['Link'], '[LINK_1] do [PESSOA_1]'], // a name that is also a placeholder's
])('%s', (text, knownPeople, expected) => {
  const redacted = redactForModel(text, { knownPeople });
  expect(redacted.text).toBe(expected);
  const back = restoreFromModel(redacted.text, redacted.replacements);
  expect(back.toLowerCase().replace(/\s/g, '')).toBe(text.toLowerCase().replace(/\s/g, ''));
});

test('what the model answers gets its names back', () => {
  const people = Array.from({ length: 10 }, (_, i) => `Pessoa${'abcdefghij'[i]}`);
  const { replacements, summary } = redactForModel(people.join(', '), { knownPeople: people });
  expect(summary).toEqual({ PESSOA: 10 });
  expect(restoreFromModel('pessoa_10, [PESSOA_1] e [PESSOA_11]', replacements)).toBe('Pessoaj, Pessoaa e [PESSOA_11]');
  const task = { text: 'Mandar a [PESSOA_2]', person: 'PESSOA_2', importance: 3, kind: '[PESSOA_1]' };
  expect(restoreTaskFromModel(task, replacements)).toEqual({ ...task, text: 'Mandar a Pessoab', person: 'Pessoab' });
  expect(restoreTaskFromModel(null, replacements)).toBe(null);
});

test('who speaks in the visible rows', () => {
  const group = 'Grupo de quem organiza a festa do bairro e a rifa de junho';
  const rows = ['Lena Prado: você pode revisar a planilha?', 'Otto Reis, 10:42, posso sim', `${group}: oi`, 'Você: mando amanhã'];
  expect(identityCandidatesFromContext(rows)).toEqual(['Lena Prado', 'Otto Reis', group]);
  expect(identityCandidatesFromContext(['x: y', '[09:12] (3) Teo: a', 'teo 10:00 b', 'eu: c'])).toEqual(['Teo']);
  expect(identityCandidatesFromContext('rows')).toEqual([]);
});
