import { expect, test } from 'vitest';
import { pedidoDito } from '../../../desktop/osterlo/pedido-dito.ts';

const NAMES = ['O', 'B-ACTION', 'B-OBJECT'];
const SIGNS = ' *_?+';
/** How much the message points at a word: at one that might be meant less than at nothing there, twice as much at both together. */
const POINTS = [-9, 3, 3, 1.5, -9];

/** "*fix the _tap": a deed and a thing that the network is sure of, and points at; "?tap" might be meant; "+the +tap drips" is needed as well. */
function asked(marked: string) {
  const ctxTxt = marked.replace(/(?<=^| )[*_?+]/g, '');
  const offsets: [number, number][] = [[0, 0]];
  const logitTags: number[][] = [[9, 0, 0]];
  const [logitPedido, logitCitado] = [[1], [-9]];
  let from = 0;
  for (const word of marked.split(' ')) {
    const sign = Math.max(0, SIGNS.indexOf(word[0]!));
    const length = word.length - Number(sign > 0);
    offsets.push([from, from + length]);
    logitTags.push(sign === 3 ? [0.9, 0, 1] : NAMES.map((_, tag) => (tag === sign ? 9 : 0)));
    logitPedido.push(POINTS[sign]!);
    logitCitado.push(sign === 4 ? 9 : -9);
    from += length + 1;
  }
  const seq = offsets.map((_, i) => (i ? 0 : null));
  return pedidoDito({ ctxTxt, msg: 'ok', offsets, seq, logitPromessa: [], logitTags, logitPedido, logitCitado, verbos: {} }, NAMES);
}

const SURE = { incerto: false };
const UNSURE = { incerto: true };

test.each([
  ['Ann: can you *fix the _tap? its 3.15 already', 'Ann: can you fix the tap?', SURE],
  ['~ Ann: lol *fix the _tap?', 'Ann: fix the tap?', SURE],
  ['Ann: *bring _chairs (the old ones)', 'Ann: bring chairs, the old ones', SURE],
  ['Ann: the _tap drips', 'Ann: the tap drips', SURE],
  ['Ann: he hit me again, can I *sleep at _yours?', 'Ann: can I sleep at yours?', SURE],
  ['Ann: morning! | Ann: can you *fix the _tap?', 'Ann: can you fix the tap?', SURE],
  // a thing of another sentence would be mistaken for the one that is meant
  ['Ann: the _door sticks | Ann: can you *fix the +tap?', 'Ann: can you fix the tap?', UNSURE],
  // what takes several sentences to say is no task of a few words
  ['Ann: I +love +that polish. can you *bring it?', 'Ann: I love that polish. can you bring it?', UNSURE],
  ['Ann: The +logo +is too big. *reduce it | Bo: nice ?logo', 'Ann: The logo is too big. reduce it', UNSURE],
  [
    'Ann: +did +you take your pills? | Bo: +lol +lol | Ann: can you *fix the _tap?',
    'Ann: did you take your pills? can you fix the tap?',
    UNSURE,
  ],
  // it answers nothing of what stands there
  ['Ann: morning! | Bo: hi', '', { incerto: false, daLinha: -1 }],
])('%s → %s', (conversation, pedido, rest) => {
  expect(asked(conversation)).toMatchObject({ pedido, propriaIncerta: false, ...rest });
});

test('where two may be meant, both are known', () => {
  const chat = 'Ann: the ?cert expires friday | Bo: the ?export ?is nearly there | Bo: lol';
  expect(asked(chat)).toMatchObject({ pedido: 'Bo: the export is nearly there', daLinha: 1, ouEntao: 'Ann: the cert expires friday' });
  expect(asked('Ann: can you *fix the _tap? | Bo: lol')).toMatchObject({ daLinha: 0, ouEntao: '' });
});
