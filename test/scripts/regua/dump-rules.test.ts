/*
 * Feeds short Portuguese notes to despejar and checks what becomes a task for today, what is kept
 * for later and what is passed over. read fixes the date and the verb table, and puts a fake in
 * place of the message reader that logs the clauses it is asked about, so results depend on the
 * rules and a known answer. The last test calls the cutting and trimming helpers directly.
 */
import { expect, test } from 'vitest';
import { cortar, limpar } from '../../../scripts/regua/despejo-cortes.ts';
import { despejar } from '../../../scripts/regua/despejo-regras.ts';

const verbos = { liga: 'ligar', paga: 'pagar', compro: 'comprar' };
const none: any = { promessa: false, confianca: 0, tarefa: '', lingua: 'pt', partes: { prazo: [] } };
async function read(dump: string, reading: object = none) {
  const asked: string[] = [];
  const ler = async (clause: string) => {
    asked.push(clause);
    // The merge is shallow: a reading with its own partes replaces that whole object.
    return { ...none, ...reading };
  };
  // Months count from 0, so today is Wednesday, 30 September 2026, at 15:00.
  return { ...(await despejar(dump, { ler, verbos, hoje: new Date(2026, 8, 30, 15) })), asked };
}

// A heading with a verb and a day is itself kept for later, and its day does not pass to the line
// below. A comma list stays one task, 'e' before a verb starts a second, and a repeated line
// counts once.
test.each([
  ['Casa:', [], []],
  ['Para levar amanhã:\ncomprar pão', ['Comprar pão'], ['Levar']],
  ['- [x] comprar pão', [], []],
  ['comprar pão, leite, ovos', ['Comprar pão, leite, ovos'], []],
  ['pagar a luz e ligar pro banco', ['Pagar a luz', 'Ligar pro banco'], []],
  ['Pagar o DAS\nPagar o DAS', ['Pagar o DAS'], []],
  ['liga pro Nuno', ['Ligar pro Nuno'], []],
  ['dentista', ['Dentista'], []],
  ['vou ligar pro banco', ['Ligar pro banco'], []],
  ['precisamos comprar pão', ['Comprar pão'], []],
  ['14:30 buscar o bolo', ['Buscar o bolo'], []],
  ['o contador ficou de ver o imposto', [], ['O contador ficou de ver o imposto']],
  ['a reunião vai ser às 3', ['A reunião vai ser'], []],
  ['!!! 123', [], []],
])('"%s" is for today %j, for later %j', async (dump, today, later) => {
  const { hoje, guardadas } = await read(dump);
  expect([hoje.map((t) => t.text), guardadas.map((t) => t.text)]).toEqual([today, later]);
});

test.each([
  ['já paguei a luz', 'feito ou cancelado'],
  ['- [x] comprar pão', 'feito ou cancelado'],
  ['não preciso mais ligar pro banco', 'feito ou cancelado'],
  ['deixa eu colocar tudo aqui', 'comentário'],
  ['tô morta kkk', 'comentário'],
])('"%s" is passed over: %s', async (dump, por) => {
  expect((await read(dump)).ignorados.map((i) => i.por)).toEqual([por]);
});

test('durations, urgency, days', async () => {
  // A line with just a duration is no task of its own but sets the time of the one before it.
  expect((await read('terminar o relatório\nmax 1h')).hoje).toMatchObject([
    { text: 'Terminar o relatório', timebox_min: 60, fonte: 'verbo' },
  ]);
  expect((await read('ligar pro banco às 14h')).hoje).toMatchObject([{ text: 'Ligar pro banco', timebox_min: 0, prazo: 'às 14h' }]);
  // Friday is 2 October. With 'até' it is a deadline and the task stays in today's list; the bare
  // day in the next check puts the task off until then.
  expect((await read('URGENTE pagar o boleto até sexta')).hoje).toMatchObject([
    { text: 'Pagar o boleto', importance: 5, prazo: 'até sexta', due: '2026-10-02' },
  ]);
  expect((await read('levar o carro na revisão sexta')).guardadas).toEqual([
    { text: 'Levar o carro na revisão', por: 'data', due: '2026-10-02', prazo: 'sexta' },
  ]);
  expect((await read('amanhã tenho reunião com a Sara')).guardadas).toMatchObject([
    { text: 'Reunião com a Sara', por: 'data', due: '2026-10-01' },
  ]);
});

test('the reader of messages is asked for the rest, and its failure is told', async () => {
  const reading = { promessa: true, tarefa: 'Resolver o portão (amanhã)', partes: { prazo: ['amanhã'] } };
  // The duration is taken off before the reader is asked, as asked shows. The day in its answer
  // leaves the task text and becomes the date, 1 October.
  const { guardadas, asked } = await read('o portão está quebrado 20 min', reading);
  expect([guardadas, asked]).toEqual([
    [{ text: 'Resolver o portão', por: 'data', due: '2026-10-01', prazo: 'amanhã' }],
    ['o portão está quebrado'],
  ]);
  await expect(despejar('pagar', { ler: () => Promise.reject(new Error('x')) })).rejects.toThrow('x');
});

test('clauses and their places', () => {
  const piece = { feito: false, virgula: false, linha: false, grupo: 1 };
  // ' e ' divides before the verb 'comprar' but not before 'leite'. The full stop starts group 2,
  // and the heading yields no piece.
  expect(cortar('1) ligar pro banco, pagar a luz e comprar pão e leite. dormir\nCasa:', new Set())).toEqual([
    { ...piece, texto: 'ligar pro banco' },
    { ...piece, texto: 'pagar a luz', virgula: true },
    { ...piece, texto: 'comprar pão e leite' },
    { ...piece, texto: 'dormir', grupo: 2 },
  ]);
  expect(limpar('aí tenho que ligar pro banco, tá')).toBe('ligar pro banco');
});
