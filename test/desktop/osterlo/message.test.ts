/*
 * Runs Portuguese and English chat messages through the reading pipeline with a scripted model in
 * place of the network, so the expected values pin down what the surrounding code adds, drops or
 * refuses. A message is split into parts, the model reads them, and the answers are then corrected
 * from the message's own words and from the chat lines before it. Those lines matter when a
 * promise such as "eu levo" doesn't say what it is about. The verb table is shared state inside
 * the module: it has to be installed before any reading, and a test that swaps it must put it
 * back.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import {
  _frases,
  _objetoDoPedidoPT,
  _semObjetoPT,
  _verboDoPedidoPT,
  lerMensagem,
  lerParaORadar,
  usarDicionario,
  usarVerbos,
} from '../../../desktop/osterlo/index.ts';
import type { TaskPieces } from '../../../desktop/osterlo/montagem.ts';

/**
 * Maps each infinitive to itself, so "levar mandar" becomes { levar: 'levar', mandar: 'mandar' }.
 * An infinitive and a conjugated form can then be looked up in the same way.
 */
const infinitives = (list: string) => Object.fromEntries(list.split(' ').map((verb) => [verb, verb]));
/**
 * Keys are the forms met in messages and values are their infinitives. The table is small on
 * purpose of the rows below: "conferir", for one, is missing from it, and a request that uses it
 * gives no verb.
 */
const VERBS = {
  ...infinitives('levar mandar ficar ligar revisar dar ser olhar'),
  ...{ leva: 'levar', levo: 'levar', manda: 'mandar', mando: 'mandar', fico: 'ficar', ligo: 'ligar' },
};
// The table and the dictionary setting live in the imported module, not in an argument, so they
// must be set before the first test body runs.
beforeAll(() => {
  usarVerbos(VERBS);
  usarDicionario('pt', null);
});
afterAll(() => usarVerbos(null));

/**
 * What a row says about the model's answer. Only the task is required; reading() fills in the
 * rest, and the pieces sit flat beside the other fields until it gathers them under partes.
 */
type Answer = { tarefa: string; confianca?: number; promessa?: boolean; lingua?: string; semObjeto?: boolean } & Partial<TaskPieces>;
/**
 * The empty list for every kind of piece. Pieces given by a row are spread over it, so an unnamed
 * kind is an empty array rather than undefined.
 */
const PIECES = { acao: [], objeto: [], pessoa: [], prazo: [], falante: [] };
/**
 * Builds a full model answer from a short one. Unless a row says otherwise, promessa follows from
 * whether tarefa is empty, so own('') is no promise and own('Mandar') is one. The fields semObjeto
 * and limiar are added for English alone; a Portuguese answer never carries them. Because ms is
 * fixed at 5, a result with ms 10 shows that the times of two reads were added up.
 */
const reading = ({ tarefa, confianca = 0.98, promessa = tarefa !== '', lingua = 'pt', semObjeto, ...pieces }: Answer): any => ({
  ...{ tarefa, confianca, promessa, lingua, ms: 5, partes: { ...PIECES, ...pieces } },
  ...(lingua === 'en' ? { semObjeto, limiar: 0.5 } : {}),
});
/** Answers with the first reading for a message alone, with the second when lines come with it. */
function script(alone: Answer, withLines = alone) {
  // Keeps the lines passed on each call. Its length is the number of reads, and an empty first
  // entry proves that the message was first read alone.
  const asked: string[][] = [];
  const ler = async (_: string, lines: string[]) => {
    asked.push(lines);
    // The choice rests on the lines alone; the message is ignored. When withLines is left out,
    // both kinds of read give the same answer.
    return reading(lines.length ? withLines : alone);
  };
  return { ler, asked };
}

// A part begins where a new errand does. An infinitive after "vou" borrows that word again: "vou
// te mandar a planilha e colocar na pasta" gives "vou colocar na pasta" as its second part. "Ligo"
// has nothing to lend, so "e pagar a conta depois" stays attached. A verb without a thing of its
// own stays too, as "imprimir" does in "vou separar os papéis, imprimir". Greetings and bare
// replies yield no part, which is why "ok. blz" gives an empty list.
test.each<[string, string[]]>([
  ['ligo pro banco e te passo o saldo', ['ligo pro banco', 'te passo o saldo']],
  ['vou te mandar a planilha e colocar na pasta', ['vou te mandar a planilha', 'vou colocar na pasta']],
  ['comprar arroz e feijão pra semana', ['comprar arroz e feijão pra semana']],
  ['toda segunda eu rodo o relatório e confiro os números', ['toda segunda eu rodo o relatório e confiro os números']],
  ['preciso revisar e enviar', ['preciso revisar e enviar']],
  ['revisar o texto e enviar a proposta', ['revisar o texto e enviar a proposta']],
  ['Vou revisar o texto hoje. Amanhã te mando a proposta.', ['Vou revisar o texto hoje.', 'Amanhã te mando a proposta.']],
  ['ligo pro banco e pagar a conta depois', ['ligo pro banco e pagar a conta depois']],
  ['ok. blz', []],
  ['Oi! vou mandar o relatório amanhã', ['vou mandar o relatório amanhã']],
  ['reviso o texto hoje e amanhã mando pro cliente', ['reviso o texto hoje', 'amanhã mando pro cliente']],
  ['reviso o texto e à noite te mando pronto', ['reviso o texto', 'à noite te mando pronto']],
  ['reviso o texto e te olho o resto', ['reviso o texto', 'te olho o resto']],
  ['levo o pão e olho de sogra', ['levo o pão e olho de sogra']],
  ['vou arrumar a cama, lavar a louça e varrer a sala', ['vou arrumar a cama,', 'vou lavar a louça', 'vou varrer a sala']],
  ['vou separar os papéis, imprimir e levar no cartório', ['vou separar os papéis, imprimir', 'vou levar no cartório']],
  // neither nouns nor names that end like a verb begin an errand, and "Dr." ends no sentence
  ['vou comprar café e açúcar pra semana', ['vou comprar café e açúcar pra semana']],
  ['vou chamar a Dalva e Valter pra reunião', ['vou chamar a Dalva e Valter pra reunião']],
  ['vou ligar pro Dr. Prado amanhã de manhã', ['vou ligar pro Dr. Prado amanhã de manhã']],
])('"%s" has the parts %j', (message, parts) => {
  // These rows need a few more conjugated forms than the other tests. The spread makes a new
  // table, so VERBS itself is not changed.
  usarVerbos({ ...VERBS, reviso: 'revisar', passo: 'passar', rodo: 'rodar', confiro: 'conferir' });
  expect(_frases(message)).toEqual(parts);
  // Later tests count on the smaller table, so it is installed again here.
  usarVerbos(VERBS);
});

// Rui's line addresses the speaker as Ana-Clara, so "para Ana-Clara" in the model's task would
// have her sending the note to herself. That recipient is removed, and "amanhã", which the model
// missed, comes from the message: the result is "Mandar a nota (amanhã)".
test('the name that the person is called by may have a hyphen', async () => {
  const { ler } = script({ tarefa: 'Mandar a nota para Ana-Clara', acao: ['mando'], objeto: ['a nota'] });
  const { promessas } = await lerMensagem(ler, 'mando a nota amanhã', ['Rui: Ana-Clara, me manda a nota?']);
  expect(promessas.map(({ tarefa }) => tarefa)).toEqual(['Mandar a nota (amanhã)']);
});

test.each<[string, string[]]>([
  ["I'll call the bank and pay the invoice by Friday", ["I'll call the bank", "I'll pay the invoice by Friday"]],
  ["I'll send the deck and then call Milo", ["I'll send the deck", "I'll call Milo"]],
  ["let me hang up and I'll call her", ['let me hang up', "I'll call her"]],
  ["I'll book the flights and the hotel", ["I'll book the flights and the hotel"]],
  ["I'll review the PR and then merge it", ["I'll review the PR and then merge it"]],
  ["I'll try and get the tickets", ["I'll try and get the tickets"]],
  ["I'll come round saturday and fix the tap", ["I'll come round saturday and fix the tap"]],
  ["bring it over and I'll fix it", ["I'll fix it"]],
  ['she called the bank and paid the invoice', ['she called the bank and paid the invoice']],
])('in English "%s" has the parts %j', (message, parts) => {
  expect(_frases(message, 'en')).toEqual(parts);
});

// The two answers differ only in the case of the first letter, "Revisar" against "revisar". Both
// stay in lidas, in the order they were read, but promessas counts them as one task and keeps the
// first.
test('each part is read on its own with the same lines, after the one before', async () => {
  const asked: string[] = [];
  const ler = async (message: string) => {
    asked.push(message);
    return reading({ tarefa: message.startsWith('Vou') ? 'Revisar o texto (hoje)' : 'revisar o texto (hoje)', objeto: ['o texto'] });
  };
  const { lidas, promessas } = await lerMensagem(ler, 'Vou revisar o texto hoje. Amanhã reviso o texto hoje.');
  expect(asked).toEqual(['Vou revisar o texto hoje.', 'Amanhã reviso o texto hoje.']);
  expect(lidas.map((part) => part.frase)).toEqual(asked);
  expect(promessas).toEqual([lidas[0]]);
});

// The scripted deadline depends on whether the part contains "hoje", so the first message yields
// tasks that differ in nothing but the deadline, and both survive. In the second message the model
// is sure of a promise, yet "sempre" marks a habit: the part stays in lidas with its task emptied
// and the reason in recusa, and is absent from promessas.
test('tasks with other deadlines are two, and a refused part is no promise', async () => {
  const ler = async (message: string) =>
    reading({ tarefa: `Mandar o relatório (${message.includes('hoje') ? 'hoje' : 'amanhã'})`, objeto: ['o relatório'] });
  const two = await lerMensagem(ler, 'te mando o relatório hoje. te mando o relatório amanhã.');
  expect(two.promessas.map((part) => part.tarefa)).toEqual(['Mandar o relatório (hoje)', 'Mandar o relatório (amanhã)']);
  const one = await lerMensagem(ler, 'sempre mando o relatório cedo. te mando o relatório hoje.');
  expect(one.lidas[0]).toMatchObject({ promessa: false, tarefa: '', recusa: 'habito', frase: 'sempre mando o relatório cedo.' });
  expect(one.promessas).toEqual([one.lidas[1]]);
});

// Splitting gives no part for the first message and a single one, without the "Oi!", for the
// second. Neither has two parts to read apart, so the model gets the message as written and frase
// holds all of it.
test.each(['ok. blz', 'Oi! vou mandar o relatório amanhã'])('"%s" is read whole', async (message) => {
  const { lidas } = await lerMensagem(async () => reading({ tarefa: '', confianca: 0.1 }), message);
  expect(lidas.map((part) => part.frase)).toEqual([message]);
});

test.each<[message: string, sure: number, marked: Partial<TaskPieces>, task: string]>([
  ['os salgados ficam na minha conta', 0.95, { objeto: ['os salgados'] }, 'Os salgados ficam na minha conta'],
  ['Oi! o laudo tá na sua mesa sexta', 0.95, { objeto: ['o laudo'], prazo: ['sexta'] }, 'O laudo tá na sua mesa sexta (sexta)'],
  ['os salgados ficam na minha conta', 0.85, { objeto: ['os salgados'] }, ''],
  ['todo ano os salgados ficam na minha conta', 0.95, { objeto: ['os salgados'] }, ''],
  ['pode deixar', 0.95, {}, ''],
])('"%s", %d sure and without a verb, is the task "%s"', async (message, confianca, marked, task) => {
  const { promessas } = await lerMensagem(async () => reading({ tarefa: '', confianca, ...marked }), message);
  // With no promise the list is empty and join() returns '', which is how the rows write "no
  // task".
  expect(promessas.map(({ tarefa }) => tarefa).join()).toBe(task);
});

/**
 * Short form for the rows below, so that the task comes first and only unusual fields need naming.
 */
const own = (tarefa: string, more: Partial<Answer> = {}): Answer => ({ tarefa, ...more });
const toDalva = { pessoa: ['para a Dalva'], prazo: ['amanhã'] };
const toGilda = { pessoa: ['para a Gilda'], prazo: ['amanhã'] };
// The message is read alone first. A second read with the lines happens when the promise lacks a
// thing and the lines hold a request by a named person. A message with confidence 0, or with its
// own object, stops after one. The final confidence is that of the first read: "eu fico com essa"
// keeps 0.98 although the second read says 0.99. If the lines add nothing, contextLines goes back
// to 0 even after two reads, as for "vou contar pra Dalva amanhã".
test.each<[message: string, lines: string[], alone: Answer, withLines: Answer, reads: number, expected: object]>([
  ['oi tudo bem', ['Dalva: me manda a planilha?'], own('', { confianca: 0 }), own('Mandar'), 1, { promessa: false, contextLines: 0 }],
  [
    'vou mandar o contrato pra Dalva',
    ['Dalva: me manda a planilha?'],
    own('Mandar o contrato para a Dalva', { objeto: ['o contrato'] }),
    own('Mandar'),
    1,
    { tarefa: 'Mandar o contrato para a Dalva', contextLines: 0 },
  ],
  ['mando sim', ['me manda o recibo? 10:02'], own('Mandar'), own('Mandar o recibo'), 1, { tarefa: 'Mandar', contextLines: 0 }],
  [
    'eu fico com essa',
    ['Dalva: quem leva o projetor amanhã?'],
    own('Ficar', { confianca: 0.98 }),
    own('Ficar o projetor (amanhã)', { confianca: 0.99, acao: ['fico'], objeto: ['o projetor'], prazo: ['amanhã'] }),
    2,
    { tarefa: 'Levar o projetor (amanhã)', verboDoPedido: true, confianca: 0.98, contextLines: 1, quemPediu: 'Dalva', ms: 10 },
  ],
  [
    'pode deixar',
    ['Dalva: me manda a planilha hoje?'],
    own('', { confianca: 0.67 }),
    own('', { confianca: 1, objeto: ['a planilha'], prazo: ['hoje'] }),
    2,
    { promessa: true, tarefa: 'Mandar a planilha (hoje)', verboDoPedido: true, confianca: 0.67 },
  ],
  [
    'vou contar pra Dalva amanhã',
    ['Abel: me manda o laudo?'],
    own('Contar para a Dalva (amanhã)', toDalva),
    own('Contar para a Dalva (amanhã)', toDalva),
    2,
    { tarefa: 'Contar pra Dalva (amanhã)', contextLines: 0, quemPediu: undefined },
  ],
  [
    'te mando pra Dalva amanhã',
    ['Dalva: me manda o recibo assinado? 10:02'],
    own('Mandar para a Dalva (amanhã)', toDalva),
    own('Mandar para a Dalva (amanhã)', toDalva),
    2,
    { tarefa: 'Mandar o recibo assinado para a Dalva (amanhã)', objetoDoPedido: true, contextLines: 1, quemPediu: 'Dalva' },
  ],
  [
    'eu levo',
    ['Dalva: alguém leva o bolo pra festa?', 'Abel: tô sem carro', 'Abel: kkk'],
    own('Levar'),
    own('Levar'),
    2,
    { tarefa: 'Levar o bolo', quemPediu: 'Dalva', contextLines: 3, ms: 10 },
  ],
  ['eu levo', ['Dalva: alguém liga pro buffet?', 'Abel: tô sem carro', 'Abel: kkk'], own('Levar'), own('Levar'), 2, { tarefa: 'Levar' }],
  [
    'ok faço hj',
    ['Dalva: tu consegue revisar a ata?', 'Abel: kkk', 'Abel: verdade'],
    own('Fazer (hj)', { prazo: ['hj'] }),
    own('Fazer (hj)', { prazo: ['hj'] }),
    2,
    { tarefa: 'Revisar a ata (hj)', quemPediu: 'Dalva' },
  ],
  [
    'eu aviso aqui quando terminar',
    ['Abel: estamos testando o sistema novo', 'Abel: alguém viu?'],
    own('Avisar (quando terminar)', { prazo: ['quando terminar'] }),
    own('Avisar o sistema (quando terminar)', { palpite: ['o sistema'], prazo: ['quando terminar'] }),
    2,
    { tarefa: 'Avisar (quando terminar)', aquiNaConversa: true, contextLines: 0 },
  ],
  [
    'te mando pra Gilda amanhã',
    ['Abel: me manda o laudo?', 'Gilda: oi'],
    own('Mandar para a Gilda (amanhã)', toGilda),
    own('Mandar para a Gilda (amanhã)', toGilda),
    2,
    { tarefa: 'Mandar pra Gilda (amanhã)', objetoDoPedido: undefined },
  ],
  [
    'vou ligar pra Dalva amanhã',
    ['Abel: você viu o jogo?'],
    own('Ligar para a Dalva (amanhã)', toDalva),
    own('Ligar para a Dalva sobre o jogo (amanhã)', toDalva),
    1,
    { tarefa: 'Ligar pra Dalva (amanhã)', contextLines: 0, quemPediu: undefined },
  ],
  [
    'sim, faço isso',
    ['Dalva: dá pra você revisar a ata e o texto?'],
    own('Fazer'),
    own('Fazer a ata e o texto', { objeto: ['a ata e o texto'] }),
    2,
    { tarefa: 'Revisar a ata e o texto', verboDoPedido: true },
  ],
  // the request's own words when they name the thing, else what the network marked
  [
    'eu levo',
    ['Dalva: o cooler é contigo', 'Dalva: leva cheio'],
    own('Levar'),
    own('Levar o cooler', { acao: ['leva'], objeto: ['o cooler'] }),
    2,
    { tarefa: 'Levar o cooler' },
  ],
  [
    "I'll send it",
    ['Tessa: can you send the deck?'],
    own('Send it', { lingua: 'en', semObjeto: true }),
    own('Send the deck to Tessa', { lingua: 'en', semObjeto: true, confianca: 0.6 }),
    2,
    { tarefa: 'Send the deck to Tessa', quemPediu: 'Tessa', contextLines: 1, confianca: 0.98 },
  ],
])('"%s" after %j', async (message, lines, alone, withLines, reads, expected) => {
  const { ler, asked } = script(alone, withLines);
  const read = await lerParaORadar(ler, message, lines);
  // toMatchObject wants a key to be present even when its expected value is undefined. Both keys
  // are therefore preset here, and a reading that has them overrides the preset.
  expect({ quemPediu: undefined, objetoDoPedido: undefined, ...read }).toMatchObject(expected);
  expect(asked).toHaveLength(reads);
  expect(asked[0]).toEqual([]);
});

// A rejected read must reach the caller, so that a broken model isn't mistaken for a message
// without a promise. A missing answer, a missing message or lines of the wrong type are tolerated
// and simply give no promise.
test('a failing model fails the whole reading, one without an answer gives no promise', async () => {
  const failing = async () => Promise.reject(new Error('osterlo: sem resposta'));
  await expect(lerMensagem(failing, 'vou mandar o relatório')).rejects.toThrow('sem resposta');
  expect(await lerParaORadar(async () => undefined as any, 'vou mandar', ['Dalva: oi'])).toEqual({ contextLines: 0 });
  expect((await lerMensagem(async () => undefined as any, undefined as any, 'x' as any)).promessas).toEqual([]);
});

// The result is an infinitive, or '' when no request is found. "Dar uma olhada" counts as "olhar"
// although "dar" is in the table as well, and "pode ser" asks for nothing although "ser" is there
// too. An earlier line still counts when the last one only adds a deadline, as "É pra hoje" does.
test.each([
  [['Dalva: quem leva o projetor?'], 'levar'],
  [['Dalva: alguém pode revisar a ata até sexta?'], 'revisar'],
  [['Dalva: me manda a planilha hoje? 10:41'], 'mandar'],
  [['Dalva: pode me dar uma olhada no texto?'], 'olhar'],
  [['Dalva: Pode revisar o relatório?', 'Dalva: É pra hoje'], 'revisar'],
  [['Dalva: dá pra você revisar a ata?'], 'revisar'],
  [['Dalva: tem que levar o lixo'], 'levar'],
  [['Dalva: pode conferir a nota?'], ''],
  [['Dalva: vc viu o jogo?'], ''],
  [['Dalva: pode ser na sexta?'], ''],
])('%j asks to "%s"', (lines, verb) => {
  expect(_verboDoPedidoPT(lines)).toBe(verb);
});

// The thing is returned only if the request's verb fits the one promised: "manda" serves "mandar"
// and "enviar" but not "ligar". Recipient, deadline and the time stamp at the end are cut off, so
// "o recibo pro contador até sexta" leaves "o recibo". A pronoun such as "isso" names nothing and
// gives ''. A place stays, as in "as caixas no depósito".
test.each([
  ['Dalva: me manda o recibo assinado? 10:02', 'mandar', 'o recibo assinado'],
  ['Dalva: me manda o recibo assinado? 10:02', 'enviar', 'o recibo assinado'],
  ['Dalva: me manda o recibo assinado? 10:02', 'ligar', ''],
  ['Dalva: me manda o recibo pro contador até sexta?', 'mandar', 'o recibo'],
  ['Dalva: me manda isso?', 'mandar', ''],
  ['Dalva: e o recibo?', 'mandar', ''],
  ['Dalva: me manda às 18h?', 'mandar', ''],
  ['Dalva: me manda mais fotos mais tarde?', 'mandar', 'mais fotos'],
  ['Abel: alguém pegue as caixas no depósito?', 'pegar', 'as caixas no depósito'],
  ['Abel: alguém pra revisar a ata?', 'revisar', 'a ata'],
  ['Dalva: manda pra mim o orçamento?', 'mandar', 'o orçamento'],
])('"%s" asks to "%s" this: "%s"', (line, verb, thing) => {
  expect(_objetoDoPedidoPT([line], verb)).toBe(thing);
});

// A pronoun counts as no thing, so "Mandar isso" still needs the lines. An empty task has nothing
// to complete, and an English answer is not judged here, so both are false.
test.each([
  [own('Mandar'), true],
  [own('Mandar isso', { objeto: ['isso'] }), true],
  [own('Mandar o contrato', { objeto: ['o contrato'] }), false],
  [own(''), false],
  [own('Send', { lingua: 'en' }), false],
])('whether %j lacks a thing of its own: %s', (answer, lacks) => {
  expect(_semObjetoPT(reading(answer))).toBe(lacks);
});
