import { expect, test } from 'vitest';
import { comoFoiDito } from '../../../desktop/osterlo/regras/como-foi-dito.ts';
import type { ModelReading } from '../../../desktop/osterlo/regras/leitura.ts';

type Read = Parameters<typeof comoFoiDito>[0][number];

const BORROW = 'Lia: can I borrow the drill?';
const CHAT = ['Lia: morning!', BORROW, 'Tom: lol'];

/** The tasks of a message whose promised sentences are marked `*so*`; the network points at `pedido` in the rows. */
async function said(marked: string, rows: string[], answered: Partial<ModelReading> = {}, rest: Partial<Read> = {}) {
  const acao = [...marked.matchAll(/\*([^*]+)\*/g)].map(([, deed]) => deed!);
  const message = marked.replaceAll('*', '');
  const partes = { acao, objeto: [], pessoa: [], prazo: [], falante: [] };
  // One reading is made for each sentence that holds a marked deed. A message without marks, such
  // as `sure`, becomes a single reading of its whole text.
  const sentences = message.split(/(?<=[.!?]) /).filter((sentence) => acao.some((deed) => sentence.includes(deed)));
  const lidas = (sentences.length ? sentences : [message]).map(
    (frase) =>
      ({
        promessa: true,
        lingua: 'en',
        tarefa: 'Lend it',
        contextLines: rows.length,
        frase,
        enviada: frase,
        partes,
        ...rest,
      }) as unknown as Read,
  );
  // The reader's answer is fixed in advance and names `BORROW` unless a test overrides it, so the
  // rows do not influence what it points at.
  const ler = async () => ({ partes, pedido: BORROW, ...answered }) as unknown as ModelReading;
  return (await comoFoiDito(lidas, message, rows, ler)).map(({ tarefa }) => tarefa);
}

test.each<[message: string, task: string]>([
  ['sure', BORROW],
  ['yes of course Lia 😊', BORROW],
  ["haha ok Lia, I'll *drop* it round xx", `Drop it round — ${BORROW}`],
  ["I'll *drop* it round on Friday", `Drop it round on Friday — ${BORROW} (on Friday)`],
  // an unmarked sentence is small talk, but for a yes
  ["my feet are killing me. I'll *drop* it round", `Drop it round — ${BORROW}`],
  ["it's *in* the shed. yep that's on me", `It's in the shed. yep that's on me — ${BORROW}`],
])('in a chat, "%s" is kept as it was said, with what it answers: %s', async (message, task) => {
  expect(await said(message, CHAT)).toEqual([task]);
});

test('deeds of one message are one task, unless each has its own day', async () => {
  expect(await said("I'll *charge* it. then I'll *drop* it round", CHAT)).toEqual([`Charge it. Drop it round — ${BORROW}`]);
  expect(await said("I'll *charge* it today. I'll *drop* it round on Friday", CHAT, {}, { doProprio: true })).toEqual([
    `Charge it today — ${BORROW} (today)`,
    `Drop it round on Friday — ${BORROW} (on Friday)`,
  ]);
});

test('where either of two may be meant, the task says both; where nothing that is seen was answered, at least in which chat', async () => {
  // When both candidates come from one speaker, the name is written once. With neither, the chat
  // is named by its speakers, and the `~ ` before Bo is removed.
  const answered = (pedido: string, ouEntao = '') => said('on it', ['Ann: lol', '~ Bo: who ate my yoghurt'], { pedido, ouEntao });
  expect(await answered('Ann: the cert expires', 'Bo: who calls the bank?')).toEqual(['Ann: the cert expires / Bo: who calls the bank?']);
  expect(await answered('Ann: the cert expires', 'Ann: who calls the bank?')).toEqual(['Ann: the cert expires / who calls the bank?']);
  expect(await answered('')).toEqual(['On it — in the chat with Ann, Bo']);
});

/** Without a chat: the task as it was put together, or, where that lost something, the sentence itself. */
test.each<[message: string, read: string, task: string]>([
  ["I'll *send* the deck tonight", 'Send the deck (tonight)', 'Send the deck (tonight)'],
  ["I'll *show* Amara around", 'Show Amara (around)', 'Show Amara around'],
  ["I'll *update* the rota and *stick* it up", 'Update the rota', 'Update the rota and stick it up'],
  [
    "You forgot your charger. I'm *bringing* it in tomorrow",
    'Bring it in (tomorrow)',
    "You forgot your charger. I'm bringing it in tomorrow (tomorrow)",
  ],
  ["I'll *make* a chart of the last 12 months", 'Make a chart of the last', 'Make a chart of the last 12 months'],
])('"%s", read as "%s", becomes "%s"', async (message, tarefa, task) => {
  // With no rows, the reader's default request must leave no trace in the task. `Update the rota`
  // lacks the second marked deed, so the sentence replaces it; `Send the deck (tonight)` lost
  // nothing and stays.
  expect(await said(message, [], {}, { tarefa, contextLines: 0 })).toEqual([task]);
});

test('the day is the one that the request names', async () => {
  const day = async (pedido: string, marked: string, rows: string[] = [], message = 'pode ser') => {
    const [tarefa = ''] = await said(message, ['Bia: oi', pedido, ...rows], { pedido }, { lingua: 'pt', tarefa: `Ir (${marked})`, pedido });
    // Only brackets at the very end count as the day, so an empty result means that the task
    // carries none.
    return / \(([^()]*)\)$/.exec(tarefa)?.[1] ?? '';
  };
  // The reading says `sexta`, a day from Léo's row, but the request says `no sábado` and wins. A
  // day that tells since when, or when something happened, is dropped. `amanhã` in the request
  // joins the answer's `14h`, while `quinta 9h` from a later row stays, as the request names no
  // day.
  expect(await day('Bia: rega no sábado?', 'sexta', ['Léo: sexta, pago eu'])).toBe('no sábado');
  expect(await day('Mãe: liga pra vó, ela pergunta desde domingo', 'domingo')).toBe('');
  expect(await day('Bia: a bola furou domingo', 'domingo')).toBe('');
  expect(await day('Bia: pode vir amanhã?', '14h', [], '14h tô aí')).toBe('amanhã 14h');
  expect(await day('Bia: manda até quinta, que sexta o sistema cai', 'sexta')).toBe('até quinta');
  expect(await day('Bia: quem leva a vó?', 'quinta 9h', ['Bia: é quinta 9h'])).toBe('quinta 9h');
  // an hour alone, where another day was spoken of: of which day is it?
  expect(await day('Bia: você busca o Téo?', '7h15', ['Bia: amanhã ele não tem aula'], 'chego 7h15')).toBe('');
  expect(await day('Bia: você busca o Téo?', '7h15', [], 'chego 7h15')).toBe('7h15');
});
