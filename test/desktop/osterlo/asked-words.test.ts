import { expect, test } from 'vitest';
import { pedidoDito } from '../../../desktop/osterlo/pedido-dito.ts';

const NAMES = ['O', 'B-ACTION', 'B-OBJECT'];
const SIGNS = ' *_?';

/** "*fix the _tap": a deed and a thing that the network is sure of; "?tap" might be meant. */
function asked(marked: string) {
  const ctxTxt = marked.replace(/(?<=^| )[*_?]/g, '');
  const offsets: [number, number][] = [];
  const logitTags: number[][] = [];
  let from = 0;
  for (const word of marked.split(' ')) {
    const sign = Math.max(0, SIGNS.indexOf(word[0]!));
    const length = word.length - Number(sign > 0);
    offsets.push([from, from + length]);
    logitTags.push(sign === 3 ? [0.9, 0, 1] : NAMES.map((_, tag) => (tag === sign ? 9 : 0)));
    from += length + 1;
  }
  return pedidoDito({ ctxTxt, msg: 'ok', offsets, seq: offsets.map(() => 0), logitPromessa: [], logitTags, verbos: {} }, NAMES);
}

test.each([
  ['Ann: morning! | Ann: lol can you *fix the _tap? its 3.15 already', 'Ann: can you fix the tap?', false],
  ['Ann: The ?logo is too big. *reduce it | Bo: nice _logo', 'Ann: The logo is too big. reduce it', true],
  ['Ann: *bring ?chairs (the old ones)', 'Ann: bring chairs, the old ones', true],
  ['~ Ann: *fix the _tap?', 'Ann: fix the tap?', false],
  ['Ann: the _tap drips', '', false],
])('%s → %s', (conversation, pedido, incerto) => {
  expect(asked(conversation)).toEqual({ pedido, incerto });
});
