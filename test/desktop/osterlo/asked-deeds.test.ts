/*
 * Checks how a request with several deeds is split, so that each deed gets its own words. `asked`
 * turns signs before words into tags and offsets, runs `feitosPedidos` and turns the token masks
 * back into text. Fewer than two deeds, or an answer that names one, give an empty list.
 */
import { expect, test } from 'vitest';
import { feitosPedidos } from '../../../desktop/osterlo/corridas.ts';
import type { Trecho } from '../../../desktop/osterlo/tokenizer.ts';

const NAMES = ['O', 'B-acao', 'B-objeto', 'B-pessoa', 'B-prazo'];
const SIGNS = ' *_~^';

/** "Ana: *compra _pão", a mark before each marked word, and the answer → the marked words of each deed. */
function asked(conversation: string, answer = 'ok') {
  const offsets: Trecho[] = [];
  const tags: number[] = [];
  const side: (0 | 1)[] = [];
  const texts = [conversation, answer].map((marked, seq) => {
    let text = '';
    for (const word of marked.split(' ')) {
      // The position in `SIGNS` is the index in `NAMES`: `_` gives 2, `B-objeto`. A word without a
      // sign gives -1, raised to 0, `O`.
      const tag = Math.max(0, SIGNS.indexOf(word[0]!));
      const plain = tag ? word.slice(1) : word;
      // Offsets count from the start of the word's own text, so `side` is needed to tell which
      // text to cut from.
      offsets.push([text.length, text.length + plain.replace(':', '').length]);
      tags.push(tag);
      side.push(seq as 0 | 1);
      text += `${plain} `;
    }
    return text;
  });
  return feitosPedidos(offsets, side, tags, NAMES, texts[0]!).map((deed) =>
    offsets.flatMap(([from, to], i) => (deed[i] ? [texts[side[i]!]!.slice(from, to)] : [])).join(' '),
  );
}

test.each([
  ['*compra _pão e *liga pra ~Téo ^hoje', 'os dois', ['compra pão hoje', 'liga Téo hoje']],
  ['~Ana: *lava _o-carro | ~Ana: e *guarda _a-chave', 'faço os dois', ['Ana lava o-carro Ana', 'Ana Ana guarda a-chave']],
  ['*compra _pão e *liga pra ~Téo', '*compro', []], // the answer says which
  ['*lembra de *comprar _pão', 'ok', []],
  ['*compra _pão', 'ok', []],
  ['*passa na _feira e *traz _limão', 'ok', ['traz limão']], // going there is no deed of its own
])('%s, answered with "%s"', (conversation, answer, deeds) => {
  expect(asked(conversation, answer)).toEqual(deeds);
});
