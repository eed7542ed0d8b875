import { expect, test } from 'vitest';
import { comOQuePediram, comoFoiPedido } from '../../../desktop/osterlo/regras/como-foi-pedido.ts';

const BORROW = 'Lia: can I borrow the drill?';
const READY = 'Tom: your phone is ready';

/** A task made with the help of a chat: what it becomes when it stands on sure marks, and when it doesn't. */
test.each<[tarefa: string, frase: string, pedido: string, rest: object, then: string]>([
  ['Lend the drill (friday)', 'sure, friday', BORROW, {}, 'Lend the drill (friday)'],
  ['Lend the party (friday)', 'sure, friday', BORROW, { incerto: true }, 'Lia: can I borrow the drill? (friday)'],
  ['Lend', 'sure', BORROW, {}, 'Lia: can I borrow the drill?'],
  // the message has its own deed: that sentence, and what was asked; what is only told stays with who told it
  [
    'Bring party (friday)',
    "ok ok I'll bring it friday",
    BORROW,
    { incerto: true, soACoisa: true, doProprio: true },
    `Bring it — ${BORROW} (friday)`,
  ],
  ['Pick card up', "haha, I'll pick it up later", READY, { incerto: true, soACoisa: true, doProprio: true }, 'Pick it up later — Tom'],
  ['Buscar o troco', 'busco sim', READY, { incerto: true, soACoisa: true, doProprio: true }, 'Buscar o troco'],
  // an hour from another sentence is another thing's, a day mostly isn't: then the request says what for
  ['Lend the drill (at 9)', 'sure', BORROW, {}, 'Lend the drill'],
  ['Lend the drill (on Tuesday)', 'sure', BORROW, {}, `${BORROW} (on Tuesday)`],
  ['Tell Karen (Tuesday)', "I'll tell Karen", '', {}, 'Tell Karen'],
])('%s, after "%s" and "%s"', (tarefa, frase, pedido, rest, then) => {
  const lida = { lingua: 'en', tarefa, frase, pedido, contextLines: 3, incerto: false, soACoisa: false, ...rest };
  expect(comoFoiPedido(lida as unknown as Parameters<typeof comoFoiPedido>[0]).tarefa).toBe(then);
});

test('with a request stands what else was asked and not answered yet', () => {
  const lida = { lingua: 'en', tarefa: 'Fix', frase: 'ok', pedido: 'Ann: can you fix the tap?', outros: ['did you take your pills?'] };
  const said = (...rows: string[]) =>
    comoFoiPedido({ ...lida, contextLines: 2, incerto: true } as unknown as Parameters<typeof comoFoiPedido>[0], rows).tarefa;
  const [pills, tap] = ['Ann: did you take your pills?', 'Ann: can you fix the tap?'];
  expect(said(pills, tap)).toBe('Ann: can you fix the tap? did you take your pills?');
  expect(said(pills, 'You: yes', tap)).toBe('Ann: can you fix the tap?');
});

test('an English task keeps the order of the message', () => {
  const frase = "I'll go through the extras and see if I got it";
  const lida = { lingua: 'en', tarefa: 'See if I got the extras', frase, contextLines: 0, partes: { prazo: [] } };
  expect(comoFoiPedido(lida as unknown as Parameters<typeof comoFoiPedido>[0]).tarefa).toBe('Go through the extras and see if I got it');
});

test('few words of the message say more with what was asked, where both speak of the same', () => {
  const said = (tarefa: string, ...rows: string[]) =>
    comOQuePediram({ tarefa, frase: tarefa, contextLines: 0 } as unknown as Parameters<typeof comoFoiPedido>[0], rows).tarefa;
  const asked = 'Ben: did you book the pitch for the tuesday match?';
  expect(said('Do the pitch (tonight)', asked, 'Ben: 😂 go on')).toBe(`Do the pitch — ${asked} (tonight)`);
  expect(said('Do the pitch', asked)).toBe('Do the pitch'); // one row is known by heart
  expect(said('Do the pitch', 'Ben: the pitch was a swamp last week', 'Ben: lol')).toBe('Do the pitch'); // told, not asked
  expect(said('Book the pitch for the tuesday match', asked, 'Ben: lol')).toBe('Book the pitch for the tuesday match');
});
