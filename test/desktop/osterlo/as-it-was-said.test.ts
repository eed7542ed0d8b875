import { expect, test } from 'vitest';
import { citadoUmaVez } from '../../../desktop/osterlo/regras/citado-uma-vez.ts';
import { comOQuePediram, comoFoiPedido } from '../../../desktop/osterlo/regras/como-foi-pedido.ts';
import type { ModelReading } from '../../../desktop/osterlo/regras/leitura.ts';
import { comODiaDeAntes, soComPrazo } from '../../../desktop/osterlo/regras/prazo-da-tarefa.ts';

const BORROW = 'Lia: can I borrow the drill?';
const READY = 'Tom: your phone is ready';

/** A task made with the help of a chat: what it becomes when it stands on sure marks, and when it doesn't. */
test.each<[tarefa: string, frase: string, pedido: string, rest: object, then: string]>([
  ['Lend the drill (friday)', 'sure, friday', BORROW, {}, 'Lend the drill (friday)'],
  ['Lend the party (friday)', 'sure, friday', BORROW, { incerto: true }, 'Lia: can I borrow the drill? (friday)'],
  ['Lend', 'sure', BORROW, {}, 'Lia: can I borrow the drill?'],
  // the message has its own deed: that sentence, and what it answers
  [
    'Bring party (friday)',
    "ok ok I'll bring it friday",
    BORROW,
    { incerto: true, soACoisa: true, doProprio: true },
    `Bring it — ${BORROW} (friday)`,
  ],
  [
    'Come (weds after college)',
    'yeah ill come weds after college and sort it',
    BORROW,
    { incerto: true, soACoisa: true, doProprio: true },
    `Come and sort it — ${BORROW} (weds after college)`,
  ],
  ['Pick card up', "haha, I'll pick it up later", READY, { incerto: true, soACoisa: true, doProprio: true }, `Pick it up later — ${READY}`],
  ['Buscar o troco', 'busco sim', READY, { incerto: true, soACoisa: true, doProprio: true }, `Busco — ${READY}`],
  // an hour from another sentence is another thing's, a day mostly isn't: then the request says what for
  ['Lend the drill (at 9)', 'sure', BORROW, {}, 'Lend the drill'],
  ['Lend the drill (on Tuesday)', 'sure', BORROW, {}, `${BORROW} (on Tuesday)`],
  ['Tell Karen (Tuesday)', "I'll tell Karen", '', {}, 'Tell Karen'],
])('%s, after "%s" and "%s"', (tarefa, frase, pedido, rest, then) => {
  const lida = { lingua: 'en', tarefa, frase, pedido, contextLines: 3, incerto: false, soACoisa: false, partes: { acao: [] }, ...rest };
  expect(comoFoiPedido(lida as unknown as Parameters<typeof comoFoiPedido>[0]).tarefa).toBe(then);
});

test.each([
  ['Show Amara (around)', 'Happy to show Amara around.', 'Show Amara around'],
  [
    'Montar um quadro com os aniversários pra colar (do mês)',
    'vou montar um quadro com os aniversários do mês pra colar',
    'Montar um quadro com os aniversários do mês pra colar',
  ],
  ["Feed the chooks (till you're home)", "I'll feed the chooks till you're home", "Feed the chooks (till you're home)"],
  ['Find Frik a leopard (Frik)', "Frik we'll find you one", 'Find Frik a leopard'],
])('%s, made of "%s", says as its deadline only when', (tarefa, frase, then) => {
  expect(soComPrazo({ lingua: 'en', tarefa, frase } as Parameters<typeof soComPrazo>[0]).tarefa).toBe(then);
});

const FENCE = 'Sue: the fence is loose';
test.each<[said: string[], then: string[]]>([
  [
    [`Get there early — ${FENCE}`, `Do the fence — ${FENCE} (today)`],
    ['Get there early', `Do the fence — ${FENCE} (today)`],
  ],
  [[`${FENCE} (today)`, `Fix it — ${FENCE}`], [`Fix it — ${FENCE} (today)`]],
  [
    [`*${FENCE}`, `Do the fence — ${FENCE}`],
    ['Ring Ben', `Do the fence — ${FENCE}`],
  ], // * a deed of its own
  [
    [FENCE, 'Ring Ben'],
    [FENCE, 'Ring Ben'],
  ],
])('%j quotes each request once', (said, then) => {
  const lidas = said.map((tarefa) => ({ tarefa: tarefa.replace('*', ''), doProprio: tarefa.startsWith('*'), frase: "I'll ring Ben" }));
  expect(citadoUmaVez(lidas as unknown as Parameters<typeof citadoUmaVez>[0]).map(({ tarefa }) => tarefa)).toEqual(then);
});

test('the day is the one that the request names', () => {
  const said = (pedido: string, tarefa: string, outras: string[] = [], frase = 'pode ser') => {
    const lida = { lingua: 'pt', tarefa, frase, pedido, contextLines: 2, incerto: true, partes: { acao: [] } };
    return comoFoiPedido(lida as unknown as Parameters<typeof comoFoiPedido>[0], [pedido, ...outras]).tarefa;
  };
  expect(said('Bia: rega no sábado?', 'Regar (sexta)', ['Léo: sexta, pago eu'])).toBe('Bia: rega no sábado? (no sábado)');
  expect(said('Mãe: liga pra vó, ela pergunta desde domingo', 'Ligar (domingo)')).toBe('Mãe: liga pra vó, ela pergunta desde domingo');
  expect(said('Bia: a bola furou domingo', 'Levar (domingo)')).toBe('Bia: a bola furou domingo');
  expect(said('Bia: pode vir amanhã?', 'Vir (14h)', [], '14h tô aí')).toBe('Bia: pode vir amanhã? (amanhã 14h)');
  expect(said('Bia: pode mandar até sexta?', 'Mandar (15h)', [], '15h passo aí')).toBe('Bia: pode mandar até sexta? (15h)');
});

test('two deeds of one message have its day, not the one of the conversation', () => {
  const lidas = [
    { tarefa: 'Ring Ann (today)', frase: "I'll ring Ann today" },
    { tarefa: 'Ask her (friday)', frase: "I'll ask her" },
  ] as unknown as Parameters<typeof comODiaDeAntes>[2];
  expect(lidas.map(comODiaDeAntes).map(({ tarefa }) => tarefa)).toEqual(['Ring Ann (today)', 'Ask her (today)']);
});

test('an English task keeps the order of the message', () => {
  const frase = "I'll go through the extras and see if I got it";
  const lida = { lingua: 'en', tarefa: 'See if I got the extras', frase, contextLines: 0, partes: { prazo: [] } };
  expect(comoFoiPedido(lida as unknown as Parameters<typeof comoFoiPedido>[0]).tarefa).toBe('Go through the extras and see if I got it');
});

test('few words of the message say more with what was surely asked', async () => {
  const pedido = 'Ben: did you book the pitch for the tuesday match?';
  const said = async (tarefa: string, rest: object = {}, rows = [pedido, 'Ben: 😂 go on']) => {
    const ler = async () => ({ seguro: true, pedido, ...rest }) as unknown as ModelReading;
    return (await comOQuePediram({ tarefa, frase: tarefa, contextLines: 0 } as Parameters<typeof comOQuePediram>[0], rows, ler)).tarefa;
  };
  expect(await said('Do the pitch (tonight)')).toBe(`Do the pitch — ${pedido} (tonight)`);
  expect(await said('Do the pitch', {}, [pedido])).toBe('Do the pitch'); // one row is known by heart
  expect(await said('Do the pitch', { seguro: false })).toBe('Do the pitch');
  expect(await said('I can do it before I go home', { seguro: false })).toBe(`I can do it before I go home — ${pedido}`); // "it" says nothing alone
  expect(await said('Book the pitch for the tuesday match')).toBe('Book the pitch for the tuesday match');
});

test('where nothing that is seen was answered, the task says at least in which chat', () => {
  const said = (frase: string, rows: string[], tarefa = frase) => {
    const lida = { lingua: 'en', tarefa, frase, contextLines: rows.length, emGrupo: true, partes: { acao: [], objeto: [] } };
    return comoFoiPedido(lida as unknown as Parameters<typeof comoFoiPedido>[0], rows).tarefa;
  };
  expect(said('on it', ['Ann: lol', '~ Bo: who ate my yoghurt'])).toBe('On it — in the chat with Ann, Bo');
  expect(said("i'll learn the flags", ['Ann: lol', 'Bo: who ate my yoghurt'], 'Learn the flags')).toBe('Learn the flags');
  expect(said('will dig it out', ['Ann: lol', 'Bo: who has 200 quid'], 'Dig out 200 quid')).toBe('Dig it out — in the chat with Ann, Bo');
});

test('where either of two may be meant, the task says both', () => {
  const lida = { lingua: 'en', tarefa: 'Do', frase: 'on it', contextLines: 4, incerto: true, partes: { acao: [] } };
  const said = (pedido: string, ouEntao: string) =>
    comoFoiPedido({ ...lida, pedido, ouEntao } as unknown as Parameters<typeof comoFoiPedido>[0]).tarefa;
  expect(said('Ann: the cert expires', 'Bo: who calls the bank?')).toBe('Ann: the cert expires / Bo: who calls the bank?');
  expect(said('Ann: the cert expires', 'Ann: who calls the bank?')).toBe('Ann: the cert expires / who calls the bank?');
  expect(said('Ann: the cert expires', '')).toBe('Ann: the cert expires');
});
