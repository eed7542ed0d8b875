/*
 * Pins down how the word rules sort an outgoing message before any model reads it. The large table
 * covers event type, confidence and reason together; the smaller tests cover the narrower answers
 * built around it: whether a text counts as a commitment, is worth a model's read, or repeats a
 * promise that is already open.
 */
import { expect, test } from 'vitest';
import { classifyCommitment, classifyOutgoingEvent, repeatsOpenCommitment, worthReading } from '../../../desktop/radar/commitment-radar.ts';

// Order and context matter here. "Mandei ontem, e te ligo amanhã" is a delivery although a promise
// follows, and a closing question turns "Pronto" or "Deixa para segunda" into chat. A pasted
// conversation is recognised when it opens with a stamp and has a second one; a single stamp, or
// own words in front, leaves the promise readable.
test.each([
  ['Te ligo amanhã cedo', 'PROMISE high explicit-action'],
  ['Ok, peço', 'PROMISE high explicit-action'],
  ['eu passo mal', 'PROMISE high explicit-action'],
  ['vou te dar retorno', 'PROMISE high explicit-action'],
  ['Vou dar uma olhada', 'PROMISE high explicit-action'],
  ['Pode deixar!', 'PROMISE high explicit-action'],
  ['I’ll send it tonight', 'PROMISE high explicit-action'],
  ['Vou ver se consigo hoje', 'PROMISE medium conditional-action'],
  ['Acho que te mando hoje', 'PROMISE medium conditional-action'],
  ['Combinado, até sexta', 'PROMISE medium ack-with-deadline'],
  ['fechado, em 10 minutos', 'PROMISE medium ack-with-deadline'],
  ['talvez te mando hoje', 'CHAT none '],
  ['Vejo que deu certo', 'CHAT none '],
  ['não vou esquecer, te mando amanhã', 'CHAT none '],
  ['fico de te ligar', 'CHAT none '],
  ['ok', 'CHAT none '],
  ['envios atrasados', 'CHAT none '], // no word begins or ends inside another
  ['Não vou conseguir terminar hoje', 'CANCELLATION high explicit-cancellation'],
  ['deixa pra lá', 'CANCELLATION high explicit-cancellation'],
  ['Mandei ontem, e te ligo amanhã', 'DELIVERY high delivery-language'],
  ['Segue a proposta', 'DELIVERY high delivery-language'],
  ['Já incluí', 'DELIVERY high delivery-language'],
  ['Pronto!', 'DELIVERY high delivery-language'],
  ['Pronto, e agora?', 'CHAT none '],
  ['Pedi para o Teo revisar', 'DELEGATION high delegation-language'],
  ['O Teo ficou de mandar a planilha', 'DELEGATION high delegation-language'],
  ['ficou de mandar a planilha', 'CHAT none '],
  ['Deixa para segunda.', 'DEADLINE_CHANGE medium deadline-change-language'],
  ['Deixa para segunda, ok?', 'CHAT none '],
  ['Fica para sábado.', 'CHAT none '],
  ['Estou preparando agora', 'PROGRESS medium progress-language'],
  ['[09:12, 03/02/2027] Teo: vou enviar hoje [09:13, 03/02/2027] Berta: ok', 'CHAT none quoted-transcript'],
  ['[10:42 AM, 3/2/2027] Teo: vou enviar [10:43 AM, 3/2/2027] Berta: ok', 'CHAT none quoted-transcript'],
  ['Te mando o resumo depois [09:12] Teo: vou enviar hoje [09:13] Berta: ok', 'PROMISE high explicit-action'],
  ['[09:12] Teo: vou enviar hoje', 'PROMISE high explicit-action'],
])('%s → %s', (message, expected) => {
  const { eventType, confidence, reason } = classifyOutgoingEvent(message);
  // An empty reason leaves a space at the end, hence "CHAT none " in the rows.
  expect(`${eventType} ${confidence} ${reason}`).toBe(expected);
});

test('only a promise has a confidence as a commitment', () => {
  expect(classifyCommitment('te mando hoje')).toEqual({ confidence: 'high', reason: 'explicit-action' });
  // The same message is a delivery of high confidence above; as a commitment it counts for
  // nothing.
  expect(classifyCommitment('mandei ontem')).toEqual({ confidence: 'none', reason: '' });
});

test('what is worth a read by the model', () => {
  const answers = (messages: string[]) => messages.filter(worthReading);
  expect(answers(['kkkkk', 'hahahah', 'rsrsrs', 'hehe', 'huahua', '👍👍', '10:30', 'https://a.example/kkk'])).toEqual([]);
  // Laughter alone is skipped, but two different laughs together are still read, as is a short
  // "blz".
  const worth = ['blz', 'ok 👍', 'kkk vou ver', 'kkk rsrs'];
  expect(answers(worth)).toEqual(worth);
});

// Words in brackets don't count: "Enviar (amanhã)" leaves "enviar", which the open promise
// contains, while "(hoje)" leaves nothing and so repeats nothing. "ata" is missing from the
// promise, so that task is new. Accents and the case of the event type make no difference.
test.each([
  ['PROGRESS', 'Enviar (amanhã)', true],
  ['delegation', 'Enviar a planilha', true],
  ['PROGRESS', 'Enviar a ata', false],
  ['PROGRESS', '(hoje)', false],
  ['DELIVERY', 'Enviar a planilha', false], // delivered: whatever is promised now is new
])('%s: «%s» repeats the open promise: %s', (eventType, task, expected) => {
  expect(repeatsOpenCommitment(task, { eventType, commitmentText: 'Enviar a planílha para Teo' })).toBe(expected);
});
