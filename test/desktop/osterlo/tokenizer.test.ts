/*
 * Checks that a tokenizer splits text into vocabulary pieces, reports where each lies in the text
 * as typed, and packs two texts into one model input. Two tokenizers share one small vocabulary
 * and differ only in folding case and accents. Offsets count UTF-16 units of the original string,
 * even where folding or dropped characters change the length.
 */
import { expect, test } from 'vitest';
import { _palavras, carregarTokenizador } from '../../../desktop/osterlo/tokenizer.ts';

/**
 * A piece's index is its id, so reordering breaks the literal ids expected below: 1 and 2 for the
 * marks, 5 for 'ok', 6 for '!'.
 */
const pieces = [
  '[UNK]',
  '[CLS]',
  '[SEP]',
  'cafe',
  'Café',
  'ok',
  '!',
  'ca',
  '##fe',
  '##f',
  'a',
  'b',
  '##b',
  'i',
  'ß',
  '中',
  '文',
  'constructor',
];
const vocab = Object.fromEntries(pieces.map((piece, id) => [piece, id]));
const cased = carregarTokenizador({ model: { vocab } });
const folding = carregarTokenizador({ model: { vocab }, normalizer: { lowercase: true } });
const read = (t: typeof cased, text: string) => t.tokens(text).map(({ id, start, end }) => [pieces[id], start, end]);

// A word that cannot be covered to its end becomes one [UNK]: 'cafz' matches 'ca' and '##f', then
// fails at 'z'. 'toString' guards against finding inherited object properties in the vocabulary.
test.each([
  [cased, 'Café', [['Café', 0, 4]]],
  [
    folding,
    'Café ok',
    [
      ['cafe', 0, 4],
      ['ok', 5, 7],
    ],
  ],
  [
    folding,
    'Cafe\u0301!',
    [
      ['cafe', 0, 4],
      ['!', 5, 6],
    ],
  ],
  [
    folding,
    'İ ß',
    [
      ['i', 0, 1],
      ['ß', 2, 3],
    ],
  ],
  [
    cased,
    'a\r\nb',
    [
      ['a', 0, 1],
      ['b', 3, 4],
    ],
  ],
  [
    cased,
    'a\u200bb',
    [
      ['a', 0, 1],
      ['##b', 2, 3],
    ],
  ],
  [
    cased,
    'a👍 b',
    [
      ['[UNK]', 0, 3],
      ['b', 4, 5],
    ],
  ],
  [
    cased,
    '中文ok!',
    [
      ['中', 0, 1],
      ['文', 1, 2],
      ['ok', 2, 4],
      ['!', 4, 5],
    ],
  ],
  [cased, 'cafz', [['[UNK]', 0, 4]]],
  [
    cased,
    'cafe constructor toString',
    [
      ['cafe', 0, 4],
      ['constructor', 5, 16],
      ['[UNK]', 17, 25],
    ],
  ],
  [cased, 'a'.repeat(101), [['[UNK]', 0, 101]]],
])('%#: the pieces of a text lie where they were written', (tokenizer, text, expected) => {
  expect(read(tokenizer, text)).toEqual(expected);
});

test('punctuation stands alone', () => {
  expect(_palavras('e-mail, «ok»', false).map((w) => w.texto)).toEqual(['e', '-', 'mail', ',', '«', 'ok', '»']);
});

test('a pair holds both texts between its marks', () => {
  expect(cased.encodePar('', 'ok!')).toEqual({
    ids: [1, 2, 5, 6, 2],
    typeIds: [0, 0, 1, 1, 1],
    attention: [1, 1, 1, 1, 1],
    seq: [null, null, 1, 1, null],
    offsets: [
      [0, 0],
      [0, 0],
      [0, 2],
      [2, 3],
      [0, 0],
    ],
  });
  // The closing mark counts as the second text even when that text is empty.
  expect(cased.encodePar('ok', '').typeIds).toEqual([0, 0, 0, 1]);
});

// Both texts share 189 places, which with three marks makes 192. 20 and 300 leave 169 for the
// longer; an even cut gives the odd place to the first, 95 to 94.
test.each([
  [20, 300, 20, 169],
  [100, 100, 95, 94],
  [100, 150, 95, 94],
  [150, 100, 95, 94],
])('%i and %i pieces are cut to %i and %i, the longer text first', (a, b, keptA, keptB) => {
  const { seq } = cased.encodePar('a '.repeat(a), 'b '.repeat(b));
  expect([seq.filter((s) => s === 0).length, seq.filter((s) => s === 1).length]).toEqual([keptA, keptB]);
});
