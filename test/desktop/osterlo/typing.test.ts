/*
 * Checks the repair of typing slips in messages and in a task's opening verb, and the guess of a
 * message's language. The functions read word lists and verb forms that usarDicionario and
 * usarVerbos install for the whole module. Each test therefore installs what it needs before
 * calling them, and the hook below clears it afterwards.
 */
import { afterEach, expect, test } from 'vitest';
import { _corrigirVerbo, corrigirDigitacao, linguaDaMensagem, usarDicionario, usarVerbos } from '../../../desktop/osterlo/index.ts';

// Without this reset, a list from one case would change the next, since several cases depend on no
// dictionary being there.
afterEach(() => {
  usarVerbos(null);
  usarDicionario('pt', null);
  usarDicionario('en', null);
});
const words = (list: string) => list.split(' ');

// A doubled letter is dropped when that gives a known word, but 'abbaccate' stays because two
// known words are equally near. Tripled letters shrink even in unknown words.
test.each([
  ['trocar lavar essa fazer', 'vou ttrocar o pneu e lavvar o carro', 'vou trocar o pneu e lavar o carro'],
  ['trocar lavar essa fazer', 'Ttrocar esssa fazerr', 'Trocar essa fazer'],
  ['trocar', 'kkkkk hahaha PPTX oo carro pneu', 'kkkkk hahaha PPTX oo carro pneu'],
  ['trocar', 'prottocolo', 'prottocolo'],
  ['protocolo', 'prottocolo', 'protocolo'],
  ['abaccate abbacate', 'abbaccate', 'abbaccate'],
  ['trocar', 'pagggar esssa', 'pagar esa'],
  ['', 'pagggar corrreto esssa aquiii Ttrocar lavvar', 'pagar correto essa aqui Trocar lavvar'],
  // links and addresses stay as typed
  ['', 'vejaaa www.site.test/aaa', 'veja www.site.test/aaa'],
  ['trocar', 'https://bbbase.test/xxx ccc@ddd.test', 'https://bbbase.test/xxx ccc@ddd.test'],
])('knowing "%s", "%s" is meant as "%s"', (known, typed, meant) => {
  // An empty string installs nothing, which differs from a list lacking the word: 'esssa' becomes
  // 'essa' with no list, but 'esa' when only 'trocar' is known.
  if (known) usarDicionario('pt', words(known));
  expect(corrigirDigitacao(typed)).toBe(meant);
});

test('a verb form is a known word in Portuguese only, and an English name stays', () => {
  // Keys are the written forms and values the infinitives, so 'confiro' counts as known though the
  // Portuguese list holds only 'a'.
  usarVerbos({ confiro: 'conferir' });
  usarDicionario('pt', ['a']);
  usarDicionario('en', ['all', 'pots']);
  expect(corrigirDigitacao('leave alll with Mrs Potts', 'en')).toBe('leave all with Mrs Potts');
  expect(corrigirDigitacao('conffiro')).toBe('confiro');
  expect(corrigirDigitacao('conffiro alll', 'en')).toBe('conffiro all');
});

// A real word is not bent towards a listed verb: 'Lavar' stays beside 'levar', and 'Pescar' beside
// 'pecar'. 'Pasar' stays because 'passar' and 'pausar' fit equally well. A missing cedilla wins
// over a missing letter, so 'Lancar' gives 'Lançar', not 'Lanchar'.
test.each([
  ['', '', 'Mmandar a nota', 'Mandar a nota'],
  ['', '', 'Llevar as cadeiras', 'Levar as cadeiras'],
  ['enviar', '', 'Envviar o boleto', 'Enviar o boleto'],
  ['enviar', '', 'Evniar o boleto', 'Enviar o boleto'],
  ['revisar', '', 'Revissar o texto', 'Revisar o texto'],
  ['levar', '', 'Lavar o carro', 'Lavar o carro'],
  ['passar pausar', '', 'Pasar o recado', 'Pasar o recado'],
  ['pecar', 'pescar', 'Pescar no rio', 'Pescar no rio'],
  ['', 'almoçar', 'Almocar com a equipe', 'Almoçar com a equipe'],
  ['lanchar', 'lançar', 'Lancar as notas', 'Lançar as notas'],
  ['', 'ver', 'Abracar a causa', 'Abraçar a causa'],
  ['buscar', 'busca', 'Busca ela na escola', 'Buscar ela na escola'],
  ['', 'pode pôde', 'Pode ser', 'Pode ser'],
  ['enviar', '', 'Enviar o boleto', 'Enviar o boleto'],
  ['enviar', '', '3 caixas', '3 caixas'],
])('with the verbs "%s" and the words "%s", the task "%s" is "%s"', (verbs, known, task, mended) => {
  if (verbs) usarVerbos(Object.fromEntries(words(verbs).map((verb) => [verb, verb])));
  if (known) usarDicionario('pt', words(known));
  expect(_corrigirVerbo(task)).toBe(mended);
});

// An empty result means undecided, as when 'send the' meets 'hoje'; one borrowed noun such as
// 'meeting' does not outweigh a Portuguese sentence.
test.each([
  ['I will send the draft later', 'en'],
  ['ok will do', 'en'],
  ['blz, mando amanhã', 'pt'],
  ['me manda o arquivo do meeting', 'pt'],
  ['send the planilha hoje', ''],
  ['please call Nuno asap bro', ''],
  ['I’ll check', 'en'],
  ['ok', ''],
])('"%s" is written in "%s"', (message, lang) => {
  expect(linguaDaMensagem(message)).toBe(lang);
});

test.each([
  ['ill fix the gate sunday', 'en'],
  ['gonna pick up teh permit', 'en'],
  ['levo a escada sábado', 'pt'],
  ['blip 👍', ''],
])('"%s", that no common word tells, is in the language whose model knows it: "%s"', (message, lang) => {
  usarDicionario('en', words('ill fix gate sunday gonna pick up permit'));
  // 'permit' is in both lists and so favours neither language; 'gonna', 'pick' and 'up' settle
  // that message.
  usarDicionario('pt', words('levo escada sábado permit'));
  expect(linguaDaMensagem(message)).toBe(lang);
});
