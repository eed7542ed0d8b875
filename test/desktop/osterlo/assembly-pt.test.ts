/*
 * Pins how a promise in a Portuguese chat message becomes a short task line. Tagged tokens are
 * gathered into pieces by role (acao, objeto, pessoa, prazo), the pieces are worded as a task, and
 * interpretar joins that wording with a two-way score that decides whether the message is a
 * promise at all. No model runs here: marcar builds offsets, tags and scores by hand, so a test
 * fixes what the model would have said and checks the rules that come after it.
 */
import { expect, test } from 'vitest';
import {
  infinitivo,
  interpretar,
  montarTarefa,
  palpitesObjeto,
  pedacos,
  prepararLeitura,
  TAGS,
} from '../../../desktop/osterlo/montagem.ts';
import type { PairEncoding, Trecho } from '../../../desktop/osterlo/tokenizer.ts';

// Columns are the message, the pieces and the expected task; with an empty message the pieces
// alone must do. Where both are given, the message can change the verb: "dar" beside "vou dar um
// retorno" becomes "Retornar". A pessoa who is also the falante is dropped after "revisar" but
// kept after "mandar", unless the name is a number such as "+55". A palpite steps in when objeto
// is absent or says no more than "isso".
test.each([
  [
    '',
    { acao: ['mandar'], objeto: ['o relatório'], pessoa: ['para a Telma'], prazo: ['amanhã'] },
    'Mandar o relatório para a Telma (amanhã)',
  ],
  ['vou dar um retorno pro Celso', { acao: ['dar'], pessoa: ['para o Celso'] }, 'Retornar para o Celso'],
  ['vou dar uma ajeitada na sala', { acao: ['dar'], objeto: ['a sala'] }, 'Ajeitar a sala'],
  ['tô revisando isso agora', { acao: ['revisando'] }, ''],
  ['deixa comigo o relatório', { objeto: ['o relatório'] }, 'Cuidar do relatório'],
  ['o relatório está bonito', { objeto: ['o relatório'] }, ''],
  ['pode deixar pra revisar', { acao: ['deixar'] }, 'Revisar'],
  ['', { acao: ['avisar'], pessoa: ['para a Telma'] }, 'Avisar a Telma'],
  ['', { acao: ['ligar'], objeto: ['sobre o orçamento'], pessoa: ['para o Celso'] }, 'Ligar para o Celso sobre o orçamento'],
  ['', { acao: ['falar'], objeto: ['o orçamento'], pessoa: ['com o Celso'] }, 'Falar com o Celso sobre o orçamento'],
  ['', { acao: ['conferir'], objeto: ['a conferência do caixa'] }, 'Conferir o caixa'],
  ['', { acao: ['ajudar'], objeto: ['a mudança'] }, 'Ajudar com a mudança'],
  ['', { acao: ['pagar'], objeto: ['o boleto'], prazo: ['sexta', 'sexta de manhã'] }, 'Pagar o boleto (sexta de manhã)'],
  ['', { acao: ['pagar'], objeto: ['o boleto'], prazo: ['aí'] }, 'Pagar o boleto'],
  ['', { acao: ['revisar'], objeto: ['isso'], palpite: ['o contrato'] }, 'Revisar o contrato'],
  ['', { acao: ['revisar'], pessoa: ['Telma'], falante: ['Telma'] }, 'Revisar'],
  ['', { acao: ['mandar'], pessoa: ['Telma'], falante: ['Telma'] }, 'Mandar para Telma'],
  ['', { acao: ['mandar'], pessoa: ['+55'], falante: ['+55'] }, 'Mandar'],
  ['', { acao: ['pagar'], palpite: ['o DAS vence'] }, 'Pagar o DAS'],
  ['', { acao: ['passar'], objeto: ['o pente'], prazo: ['fino hoje'] }, 'Passar o pente (hoje)'],
  ['', { acao: ['checar'], palpite: ['o aplicativo não abre'] }, 'Checar o aplicativo'],
  ['', { acao: ['desligar'], palpite: ['desligar o ar'] }, 'Desligar o ar'],
  ['', { acao: ['assinar'], objeto: ['a autorização assinada'] }, 'Assinar a autorização'],
  ['', { acao: ['ficar'], objeto: ['a turma'], pessoa: ['com a turma'] }, 'Ficar com a turma'],
  ['', { acao: ['entregar'], objeto: ['o casaco'], prazo: ['amanhã na'] }, 'Entregar o casaco (amanhã)'],
  ['pode contar comigo', { acao: ['voluntários'], objeto: ['a feira'] }, ''],
  ['mando entregar amanhã', { acao: ['mandar'], objeto: ['a areia'], pessoa: ['Telma'], falante: ['Telma'] }, 'Mandar entregar a areia'],
  ['empresto, faço o pix agora', { acao: ['empresto', 'fazer'], objeto: ['o pix'] }, 'Fazer o pix'],
])('"%s" with %o: %s', (mensagem, partes, tarefa) => {
  expect(montarTarefa(partes, {}, mensagem)).toBe(tarefa);
});

test('infinitives', () => {
  // Solved with an empty verb table, so the endings alone must lead to the infinitive.
  // "constructor" is here because a plain object inherits a member of that name: a careless lookup
  // in {} would return a function instead of a miss.
  const formas = {
    mandarei: 'mandar',
    farei: 'fazer',
    fazendo: 'fazer',
    reviso: 'revisar',
    apareco: 'aparecer',
    constructor: 'constructor',
  };
  for (const [forma, verbo] of Object.entries(formas)) expect(infinitivo(forma, {})).toBe(verbo);
  // "vendo" can belong to "ver" or "vender"; the table holds "vende" but not "vendo" itself, and
  // that must not pull the answer over to "vender".
  expect(infinitivo('vendo', { vende: 'vender' })).toBe('ver');
  // Here a sister form does help: "corro" is not in the table, yet "corre" leads to the right
  // ending, -er.
  expect(infinitivo('corro', { corre: 'correr' })).toBe('correr');
  // The table may also be a Map, and the capital is folded before the lookup.
  expect(infinitivo('Passo', new Map([['passo', 'passar']]))).toBe('passar');
});

test('a thing that was marked as the action is not made a verb', () => {
  const verbos = { levo: 'levar' };
  // "remédio" is no verb form, so the verb is taken from the message, where "levo" is in the
  // table.
  expect(montarTarefa({ acao: ['remédio'] }, verbos, 'levo teu remédio')).toBe('Levar');
  // "reviso" is missing from the table too, but its ending reads as a verb, so the marked action
  // wins over "levo".
  expect(montarTarefa({ acao: ['reviso'] }, verbos, 'levo e reviso')).toBe('Revisar');
});

/** Words of a text as tokens with their tags; every "|" stands before the next text. */
function marcar(ctxTxt: string, msg: string, marcas: Record<string, string>) {
  // The three arrays run in parallel, one entry per token. They start with an entry that belongs
  // to neither text: an empty range, a null side and tag 0.
  const offsets: Trecho[] = [[0, 0]];
  const seq: PairEncoding['seq'] = [null];
  const tags = [0];
  // entries() numbers the context 0 and the message 1, and that number goes into seq as the side.
  // A run of letters or digits is one token, and each other visible sign is a token by itself.
  for (const [lado, texto] of [ctxTxt, msg].entries())
    for (const m of texto.matchAll(/[\p{L}\p{N}]+|[^\s\p{L}\p{N}]/gu)) {
      // Offsets count from the start of the token's own text, so a range means nothing without its
      // seq entry.
      offsets.push([m.index, m.index + m[0].length]);
      seq.push(lado as 0 | 1);
      // indexOf gives -1 for a label that TAGS lacks; the clamp turns that into 0, so later code
      // gets a valid index.
      tags.push(Math.max(0, TAGS.indexOf(marcas[m[0]] ?? 'O')));
    }
  // The chosen tag scores 9 and the others 0, which a softmax turns into near certainty.
  return { ctxTxt, msg, offsets, seq, tags, logitTags: tags.map((t) => TAGS.map((_, i) => (i === t ? 9 : 0))) };
}

test('pieces grow to whole words, bring their relation, and name the speakers', () => {
  const j = marcar('Telma: e o contrato?', 'mando pra Dalva com calma, sobre a ata', {
    Telma: 'B-pessoa',
    contrato: 'B-objeto',
    mando: 'B-acao',
    Dalva: 'B-pessoa',
    ata: 'B-objeto',
  });
  // Pieces from the message come before those from the context, hence "ata" ahead of "contrato".
  // "pra Dalva" is spelled out as "para a Dalva", and "Telma" is a falante because her name opens
  // the context line.
  expect(pedacos(j.offsets, j.seq, j.tags, j.ctxTxt, j.msg)).toEqual({
    acao: ['mando'],
    objeto: ['ata', 'contrato'],
    pessoa: ['para a Dalva', 'Telma'],
    prazo: [],
    falante: ['Telma'],
  });
});

test('what the conversation talks about is guessed for a message that names nothing', () => {
  const j = marcar('Telma: precisa mexer no contrato de aluguel', 'reviso hoje', {});
  // The four words get 0.6 and the rest 0.1. "Telma" scores as high as "contrato" but must not be
  // guessed, being the speaker, and the low "no" still lends its article: "o contrato de aluguel".
  const chances = j.offsets.map(([ini, fim], i) =>
    j.seq[i] === 0 && /contrato|de|aluguel|Telma/.test(j.ctxTxt.slice(ini, fim)) ? 0.6 : 0.1,
  );
  expect(palpitesObjeto(j.offsets, j.seq, chances, j.ctxTxt)).toEqual(['o contrato de aluguel']);
});

test('a window is a promise from one half on, if a task can be made', () => {
  const j = { ...marcar('Telma: e o contrato?', 'reviso amanhã', { Telma: 'B-pessoa', reviso: 'B-acao', amanhã: 'B-prazo' }), verbos: {} };
  const ler = (nao: number, sim: number) => interpretar({ ...j, logitPromessa: [nao, sim] });
  expect(ler(0, 0)).toMatchObject({ promessa: true, confianca: 0.5, tarefa: 'Revisar (amanhã)' });
  // The log of the odds gives back a probability of 0.9996, which is reported with three decimals
  // and so becomes 1.
  expect(ler(0, Math.log(0.9996 / 0.0004)).confianca).toBe(1);
  expect(ler(0, Math.log(0.49 / 0.51))).toMatchObject({ promessa: false, confianca: 0.49, tarefa: '' });
  // The score is high, 1 / (1 + e^-3) = 0.953, but "ok" yields no task, so the answer is no
  // promise while the confidence stays.
  expect(interpretar({ ...marcar('', 'ok', {}), verbos: {}, logitPromessa: [0, 3] })).toMatchObject({ promessa: false, confianca: 0.953 });
});

test('a long message is read in overlapping windows, a shouted one in lower case', () => {
  const palavras = (n: number) => Array.from({ length: n }, (_, i) => `p${i + 1}`).join(' ');
  const cortes = (n: number) => prepararLeitura(palavras(n), []).janelas.map((j) => [j.split(' ')[0], j.split(' ').at(-1)]);
  expect(cortes(120)).toEqual([['p1', 'p120']]);
  // Up to 120 words stay whole. Beyond that a window holds 100 words and the next starts 70
  // further on, so neighbours share 30, here p71 to p100.
  expect(cortes(121)).toEqual([
    ['p1', 'p100'],
    ['p71', 'p121'],
  ]);
  expect(cortes(240).map(([de]) => de)).toEqual(['p1', 'p71', 'p141', 'p211']);
  const lida = (msg: string) => prepararLeitura(msg, null).janelas[0];
  // Digits and signs do not count as letters. Five capitals are too few to be shouting, 5 of 6
  // letters is enough, 7 of 10 is not, and 8 of 10 is.
  expect(['ABCDE', 'ABCDEf', 'ABCDEFGhij', 'ABCDEFGHij 123!'].map(lida)).toEqual(['ABCDE', 'abcdef', 'ABCDEFGhij', 'abcdefghij 123!']);
  // The last four context lines are kept, and a null among them leaves an empty place instead of
  // shifting the rest.
  expect(prepararLeitura('x', ['a', 'b', 'c', null, 'e', 'f']).ctxTxt).toBe('c |  | e | f');
  // A link goes up to the next space, taking the comma along; the spaces around it stay.
  expect(prepararLeitura('vê https://a.test/b', ['A: é www.a.test, né?'])).toEqual({ ctxTxt: 'A: é  né?', janelas: ['vê '] });
});
