import { expect, test } from 'vitest';
import { INGLES, PORTUGUES } from '../../../desktop/osterlo/despejo/lingua.ts';
import { comACoisaDeAntes } from '../../../desktop/osterlo/regras/coisa-de-antes.ts';
import { comOndeEComo } from '../../../desktop/osterlo/regras/como-e-onde.ts';
import { comoSeDiz } from '../../../desktop/osterlo/regras/complemento.ts';
import { comOQueFalta } from '../../../desktop/osterlo/regras/o-que-falta.ts';
import { porAcao } from '../../../desktop/osterlo/regras/por-acao.ts';

/** A reading that marked `*deeds*`, `_things_` and `^days^`, and the message without the marks. */
function marked(text: string, lingua: 'pt' | 'en', tarefa = 'x') {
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

test.each<['pt' | 'en', string, string, string, string[], string]>([
  ['pt', 'tenho sim o vaso verde, *separo* um ^amanhã^', 'Separar um (amanhã)', '', [], 'Separar um — tenho sim o vaso verde (amanhã)'],
  ['en', "that wardrobe is heavy, I'll *do* it ^Sunday^", 'Do it (Sunday)', '', [], 'Do it — that wardrobe is heavy (Sunday)'],
  [
    'en',
    "I'll *bring* it up",
    'Bring it up',
    'Thank you for the idea about the racks.',
    [],
    'Bring it up — Thank you for the idea about the racks',
  ],
  [
    'pt',
    'eu *refaço* a parte dele',
    'Refazer a parte dele',
    '',
    ['Ana: a parte do Caio sumiu'],
    'Refazer a parte dele — a parte do Caio sumiu',
  ],
  ['pt', 'ok, *mando* ^hoje^', 'Mandar (hoje)', '', ['Ana: a parte do Caio sumiu'], 'Mandar (hoje)'],
  ['en', "tired now, I'll *send* _the deck_", 'Send the deck', '', [], 'Send the deck'],
])('%s: "%s", read as "%s" after "%s" and %j, is "%s"', (lingua, text, task, before, lines, whole) => {
  const { reading, message } = marked(text, lingua, task);
  expect(comACoisaDeAntes(reading, message, before, lines).tarefa).toBe(whole);
});

test('a long run of blanks is looked through once, not from each of its places', () => {
  const blanks = ' '.repeat(2e5);
  const { reading, message } = marked(`*pego* _o bolo_ e *passo* no correio${blanks}.`, 'pt');
  expect(porAcao(reading, message)).toHaveLength(2);
  for (const { acharQuandos, acharTempos } of [PORTUGUES, INGLES])
    expect([acharQuandos(`x${blanks}x`), acharTempos(`x${blanks}x`)]).toEqual([[], []]);
}, 5000);

test.each([
  ['*compro* ^na volta^', 'Comprar o gato (na volta)', 'Ana: amor o gato tá sem areia', 'Comprar areia do gato (na volta)'],
  ['já *troco*', 'Trocar leito', 'Ana: leito 7 tá sem soro', 'Trocar soro do leito 7'],
  ['eu *levo*', 'Levar o bolo', 'Ana: tô sem carro', 'Levar o bolo'],
  ['te *busco*', 'Buscar Ana', 'Ana: o Téo tá sem carona', 'Buscar Ana'],
])('"%s", read as "%s" after "%s", is "%s"', (text, task, line, whole) => {
  const { reading, message } = marked(text, 'pt', task);
  expect(comOQueFalta({ ...reading, contextLines: 1 }, message, [line]).tarefa).toBe(whole);
});

test.each([
  ['*deixo* na portaria', 'Deixar a mochila para Ana', 'Deixar a mochila na portaria para Ana'],
  ['*aviso* a TI', 'Avisar o projetor', 'Avisar a TI sobre o projetor'],
  ['vou *pedir* uma maquininha', 'Pedir cartão', 'Pedir uma maquininha'],
  ['te *mando* 20', 'Mandar o táxi para Ana', 'Mandar 20 para Ana'],
  ['*pego* no caminho', 'Pegar a areia', 'Pegar a areia'],
  ['*faço* com prazer', 'Fazer o bolo', 'Fazer o bolo'],
  ['vou *buscar* mais', 'Buscar o cimento', 'Buscar o cimento'],
])('"%s", read with the conversation as "%s", is "%s"', (text, task, whole) => {
  const { reading, message } = marked(text, 'pt', task);
  expect(comOndeEComo({ ...reading, contextLines: 1 }, message).tarefa).toBe(whole);
});

test.each([
  ['Pegar o exame de Sogra (amanhã)', 'Pegar o exame da sogra (amanhã)'],
  ['Mandar a foto para Tio Nelson', 'Mandar a foto para o tio Nelson'],
  ['Ajudar Pai com a mudança', 'Ajudar o pai com a mudança'],
  ['Deixar na portaria — Mãe: esqueci a mochila', 'Deixar na portaria — Mãe: esqueci a mochila'],
  ['Mandar a nota para Paiva', 'Mandar a nota para Paiva'],
])('"%s" is said "%s"', (task, said) => {
  expect(comoSeDiz(task)).toBe(said);
});
