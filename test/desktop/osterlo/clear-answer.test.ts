/*
 * Checks that a short reply is reworded to say by itself what is being promised. respostaClara
 * gets the reply, the chat lines before it and the language; a bare "ok" turns into "pode deixar"
 * or "will do" when the line before asks for something, and stays when that line just tells
 * something. Verb forms come from a table set for the whole module, not from an argument.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { respostaClara } from '../../../desktop/osterlo/regras/resposta-clara.ts';
import { type Idioma, usarVerbos } from '../../../desktop/osterlo/regras/vocabulario.ts';

// Has to run before the rows, since the call under test takes no verbs.
beforeAll(() => usarVerbos({ tira: 'tirar', traz: 'trazer', traze: 'trazer', chega: 'chegar', leva: 'levar', manda: 'mandar' }));
afterAll(() => usarVerbos(null));

// Being a known verb form is not enough to make an order: "tira a carne" counts as one, "chega
// amanhã a encomenda" does not. Names and forms of address are cut when they merely address
// someone, so "levo sim mãe" loses "mãe" while "vou levar minha mãe" keeps her, and "ann" goes
// when Ann wrote the line before but "tom" stays.
test.each<[Idioma, string, string, string]>([
  ['pt', 'ok', 'Ana: tira a carne do freezer', 'pode deixar'],
  ['pt', 'Blz.', 'Ana: amor, me manda a nota', 'pode deixar'],
  ['pt', 'ok', 'Ana: chega amanhã a encomenda', 'ok'],
  ['pt', 'ok', 'Ana: leva um tempinho ainda', 'ok'],
  ['pt', 'ok', 'Ana: cheguei', 'ok'],
  ['pt', 'ok', '', 'ok'],
  ['pt', 'blz', 'Ana: filho traz pão quando vier', 'pode deixar'],
  ['pt', 'tá bom minha preta', 'Ana: Caio, traz camarão pro jantar', 'pode deixar'],
  ['pt', 'não esqueço', 'Ana: não esquece de levar a nota', 'pode deixar'],
  ['pt', 'claro minha filha, quatro horas tô lá', 'Ana: me leva na rodoviária?', 'pode deixar, quatro horas'],
  ['pt', 'levo sim mãe', '', 'levo sim'],
  ['pt', 'vou levar minha mãe', '', 'vou levar minha mãe'],
  ['pt', 'te passo ate sexta dona ana', 'Dona Ana: e o orçamento?', 'te passo ate sexta'],
  ['pt', 'já já eu troco a lâmpada.', '', 'eu troco a lâmpada já já.'],
  ['pt', 'já troco a lâmpada', '', 'já troco a lâmpada'],
  ['pt', 'ajudo, que horas?', 'Ana: me ajuda na mudança?', 'ajudo'],
  ['pt', 'ajudo no sábado', '', 'ajudo no sábado'],
  ['en', 'ok', 'Ann: can you call Sam?', 'will do'],
  ['en', 'ok', 'Ann: Take the meat out', 'will do'],
  ['en', 'yep no probs', 'Ann: can you pick up the prescription?', 'will do'],
  ['en', 'Of course, have a lovely time!', 'Ann: Would you mind putting our bins out on Thursday?', 'will do'],
  ['en', 'Sure, give me two minutes', 'Ann: Can you reset the password?', 'will do'],
  ['en', "I won't!!", "Ann: Don't forget to buy the present!", 'will do'],
  ['en', "I won't", 'Ann: are you coming?', "I won't"],
  ['en', 'sure sure', 'Ann: bro bring the speaker tomorrow', 'will do'],
  ['en', 'ok ann will call him today', 'Ann: Call your uncle', 'ok, will call him today'],
  ['en', "yes ann I won't forget", 'Ann: please buy my medicine', 'will do'],
  ['en', 'ok tom will call him', 'Ann: who calls him?', 'ok tom will call him'],
  ['en', 'Apologies! In the post tomorrow.', 'Ann: You forgot to leave the warranty card', "I'll send it In the post tomorrow"],
  ['pt', 'Tá quase! Hoje no fim do dia', 'Ana: cadê a escala de outubro?', 'te mando Hoje no fim do dia'],
  ['pt', 'Hoje no fim do dia', 'Ana: quando é a reunião?', 'Hoje no fim do dia'],
  ['en', 'copy, doing it at 4', 'Ann: the boss wants the stock count', 'doing it at 4'],
  ['en', 'sweet as', 'Ann: can u grab nails', 'will do'],
  ['pt', 'blz', 'Filho: pai, tira meu casaco?', 'pode deixar'],
  ['en', 'sure', 'Ann: Take your time', 'sure'],
  ['en', 'ok', 'Ann: the meeting moved to 3', 'ok'],
  ['en', 'ok will get', 'Ann: we are out of dal', "I'll get it"],
  ['en', 'ok will get the dal', '', 'ok will get the dal'],
])('%s: "%s", after "%s", says "%s"', (lingua, message, line, clear) => {
  // The line before goes in as a list of one, even when it is empty.
  expect(respostaClara(message, [line], lingua)).toBe(clear);
});
