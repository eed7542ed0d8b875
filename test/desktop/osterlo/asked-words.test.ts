import { expect, test } from 'vitest';
import { pedidoDito } from '../../../desktop/osterlo/pedido-dito.ts';

const NAMES = ['O', 'B-ACTION', 'B-OBJECT'];
const SIGNS = ' *_?';

/** "*fix the _tap": a deed and a thing that the network is sure of; "?tap" might be meant. */
function asked(marked: string, msg = 'ok') {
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
  return pedidoDito({ ctxTxt, msg, offsets, seq: offsets.map(() => 0), logitPromessa: [], logitTags, verbos: {} }, NAMES);
}

const SURE = { soACoisa: false, incerto: false };
const UNSURE = { soACoisa: false, incerto: true };

test.each([
  // one row: the marks are believed
  ['Ann: can you *fix the _tap? its 3.15 already', 'Ann: can you fix the tap?', SURE],
  ['~ Ann: lol *fix the _tap?', 'Ann: fix the tap?', SURE],
  ['Ann: *bring ?chairs (the old ones)', 'Ann: bring chairs, the old ones', UNSURE],
  ['Ann: I love that _polish. can you *bring it?', 'Ann: can you bring it? I love that polish', UNSURE],
  ['Ann: the _tap drips', 'Ann: the tap drips', { soACoisa: true, incerto: false }],
  // a whole chat: too much can be mistaken
  ['Ann: morning! | Ann: can you *fix the _tap?', 'Ann: can you fix the tap?', UNSURE],
  ['Ann: morning! | Ann: can you *fix for my old mother the _tap?', 'Ann: can you fix for my old mother the tap?', UNSURE],
  ['Ann: The ?logo is too big. *reduce it | Bo: nice _logo', 'Ann: reduce it. The logo is too big', UNSURE],
  ['Ann: did the form ever come? | Ann: can you *post it?', 'Ann: can you post it? did the form ever come?', UNSURE],
  [
    'Ann: did you do the chem | Ann: can you *bring my _hoodie i left it at yours?',
    'Ann: can you bring my hoodie i left it at yours?',
    UNSURE,
  ],
  // what is only told stays out, and what somebody else is asked
  ["Ann: can you *fix the _tap? | Ann: I'll *grab him by 5", 'Ann: can you fix the tap?', UNSURE],
  ['Bo: hi | Ann: can you *fix the _tap? | Ann: Bo *bring a _coat', 'Ann: can you fix the tap?', UNSURE],
  ['Ann: my son is ill again | Ann: could you *restart it?', 'Ann: could you restart it?', UNSURE],
  ['Ann: he hit me again, can I *sleep at _yours?', 'Ann: can I sleep at yours?', SURE],
  ['Ann: morning! | Ann: the ?tap drips', 'Ann: the tap drips', { soACoisa: true, incerto: true }],
  ['Ann: morning! | Bo: hi', '', { soACoisa: true, incerto: false }],
])('%s → %s', (conversation, pedido, rest) => {
  expect(asked(conversation)).toMatchObject({ pedido, outros: [], propriaIncerta: false, emGrupo: conversation.includes('Bo:'), ...rest });
});

test('another request is kept apart', () => {
  expect(asked('Ann: did you *take your _pills? | Ann: can you *fix the _tap?')).toMatchObject({
    pedido: 'Ann: can you fix the tap?',
    outros: ['did you take your pills?'],
  });
});

test('in a whole chat the marks are believed where the answer has the verb of the request, and its thing right behind it', () => {
  const incerto = (marked: string, msg: string) => asked(marked, msg).incerto;
  expect(incerto('Ann: morning! | Ann: can you *fix the _tap?', "I'll fix it")).toBe(false);
  expect(incerto('Ann: morning! | Ann: can you *fix for my old mother the _tap?', "I'll fix it")).toBe(true);
  expect(incerto('Ann: morning! | Ann: can you *fix the ?tap?', "I'll fix it")).toBe(true);
});

test('who speaks of the same as the answer is answered, whatever was marked', () => {
  const chat = 'Ann: can anybody do the ?flowers on the 22nd? | Bo: did anyone find a ?flask?';
  expect(asked(chat, 'I can do the 22nd').pedido).toBe('Ann: can anybody do the flowers on the 22nd?');
  expect(asked(chat, 'yes').pedido).toBe('Bo: did anyone find a flask?');
});

test('who only tells that something is missing asks for it, too; where two may be meant, both are known', () => {
  const chat = 'Ann: the ?cert expires friday | Bo: the ?export is nearly there | Bo: lol';
  expect(asked(chat)).toMatchObject({ pedido: 'Ann: the cert expires friday', seguro: false, ouEntao: 'Bo: the export is nearly there' });
  expect(asked('Ann: can you *fix the _tap? | Bo: lol')).toMatchObject({ seguro: true, ouEntao: '' });
});
