import { expect, test } from 'vitest';
import type { Answers } from '../../mobile/stand-in/native-part.ts';
import { emptyDisk, start } from './phone.ts';

/**
 * The values repeat every 251 bytes, which does not divide the size of a piece, so swapped or lost
 * pieces change the bytes.
 */
const WAV = new Uint8Array(1_000_000).map((_, i) => i % 251);
const speak = async (answers: Answers) => {
  const app = await start(emptyDisk(), { answers });
  return { app, answer: await app.ask['voice-transcribe'](WAV) };
};

test('a recording crosses in pieces, in order, and comes back as clean text', async () => {
  const { app, answer } = await speak({
    // The mark in brackets and the outer spaces are to be removed; the two numbers pass unchanged.
    vozTranscrever: () => ({ ok: true, text: ' comprar pão [MÚSICA]\n', audioSeconds: 31.2, tookMs: 4000 }),
  });
  expect(answer).toEqual({ ok: true, text: 'comprar pão', audioSeconds: 31.2, tookMs: 4000 });
  const pieces = app.native.calls.filter(([name]) => name === 'vozPedaco').map(([, piece]) => piece);
  // The lengths are base64 characters: 1,000,000 bytes make 1,333,336, and two pieces of 524,288
  // leave 284,760.
  expect(pieces.map(({ dados }) => dados.length)).toEqual([524_288, 524_288, 284_760]);
  // The pieces can be joined before decoding because 524,288 is a multiple of 4, so each cut falls
  // between whole groups.
  expect(Buffer.from(pieces.map(({ dados }) => dados).join(''), 'base64').equals(WAV)).toBe(true);
  // The request for the text comes after the last piece and carries the id of the pieces. The
  // default pt-BR of the phone is shortened to pt.
  expect(app.native.calls.at(-1)).toEqual(['vozTranscrever', { id: pieces[0].id, idioma: 'pt' }]);
});

// A rejection is told apart by its message, and an unknown one ends as saida, like an answer
// without a reason. The last row succeeds on the phone, but cleaning leaves no text, which counts
// as a failure.
test.each<[string, Answers, string, string]>([
  ['too long', { vozPedaco: () => Promise.reject(new Error('longo demais')) }, 'longo', 'fala de até 10 minutos por vez'],
  ['lost on the way', { vozPedaco: () => Promise.reject(new Error('pipe')) }, 'saida', 'não consegui transcrever essa fala'],
  ['no reason', { vozTranscrever: () => ({ ok: false }) }, 'saida', 'não consegui transcrever essa fala'],
  ['no model', { vozTranscrever: () => ({ ok: false, reason: 'sem-modelo' }) }, 'sem-modelo', 'o modelo de voz ainda não foi baixado'],
  [
    'nothing said',
    { vozTranscrever: () => ({ ok: true, text: '[MÚSICA]', audioSeconds: 3 }) },
    'vazio',
    'não entendi nada nessa gravação; tente falar mais perto do microfone',
  ],
])('%s', async (_, answers, reason, error) => {
  expect((await speak(answers)).answer).toMatchObject({ ok: false, reason, error });
});

test.each([
  ['cancelado', 'cancelado'],
  ['espaco', 'falta espaço no celular para o modelo de voz'],
  ['verificacao: sha', 'o arquivo baixado não conferiu; tente de novo'],
  ['', 'não consegui baixar o modelo de voz; confira a conexão'],
])('a download refused with "%s"', async (reason, error) => {
  // A refusal may come as an answer or as a rejection, and both must read the same. For the empty
  // reason the error says "Error", which is no known reason either and gets the general sentence.
  for (const vozBaixar of [() => ({ ok: false, reason }), () => Promise.reject(new Error(reason || 'Error'))]) {
    const app = await start(emptyDisk(), { answers: { vozBaixar } });
    expect(await app.ask['voice-download']()).toMatchObject({ ok: false, error });
  }
});
