/*
 * Checks how the English assembly turns marked words into a short task that starts with a verb.
 * `read` stands in for the network: it cuts the conversation and the message into tokens, gives
 * them tags and a chosen confidence, and passes them to `interpretar`. Most cases compare the
 * finished task; the last tests look at nested spans, numbers after an object, the threshold and
 * pronouns. The verb table is loaded once and shared by both ways into the code.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { interpretar, montarTarefa } from '../../../desktop/osterlo/montagem-en.ts';
import type { PairEncoding, Trecho } from '../../../desktop/osterlo/tokenizer.ts';

/**
 * The path is relative to the working directory, so the tests must run from the folder that holds
 * `vendor`. The file is read on loading, and without it no test here can run.
 */
const verbs = JSON.parse(readFileSync('vendor/osterlo-en/verbos.json', 'utf8'));
// Taken out so that `gonna repot the plants this weekend` tests a verb that the table lacks: the
// task must still be `Repot the plants (this weekend)`.
delete verbs.repot;
/**
 * A tag's number is its position here: `O` is 0, `B-ACTION` 1, `I-ACTION` 2, `B-OBJECT` 3. The
 * same list goes to `interpretar` as `tagNames`, so both sides agree on the numbers.
 */
const TAGS = ['O', ...['ACTION', 'OBJECT', 'PERSON', 'DEADLINE'].flatMap((t) => [`B-${t}`, `I-${t}`])];

/**
 * The keys, in capitals, must match the types in `TAGS`. A value has to stand word for word in its
 * text, since it is found by plain search, and its first occurrence is the one marked.
 */
interface Marks {
  action?: string;
  object?: string;
  person?: string;
  deadline?: string;
}
/** Reads a message as if the model had marked these words in it, or (`there`) in the conversation. */
function read(msg: string, here: Marks = {}, ctxTxt = '', there: Marks = {}, sure = 0.95, limiar = 0.8) {
  // The three lists run in step, one entry per token. They open with an entry that belongs to
  // neither text, with an empty range, a null side and tag `O`.
  const offsets: Trecho[] = [[0, 0]];
  const seq: PairEncoding['seq'] = [null];
  const tags: number[] = [0];
  // The conversation comes first as side 0, then the message as side 1. Offsets start again at 0
  // for the message, so an offset means something only together with its side.
  for (const [side, text, marks] of [[0, ctxTxt, there] as const, [1, msg, here] as const])
    for (const m of text.matchAll(/[\p{L}\p{N}]+|[^\s\p{L}\p{N}]/gu)) {
      const marked = Object.entries(marks).find(([, words]) => {
        const at = text.indexOf(words);
        return m.index >= at && m.index < at + words.length;
      });
      // The token at the start of the mark opens the span with `B`, the others continue it with
      // `I`: `the dishes` becomes `B-OBJECT`, `I-OBJECT`.
      const first = marked && text.indexOf(marked[1]) === m.index;
      offsets.push([m.index, m.index + m[0].length]);
      seq.push(side);
      tags.push(marked ? TAGS.indexOf(`${first ? 'B' : 'I'}-${marked[0].toUpperCase()}`) : 0);
    }
  // One clear winner per token, so the cases test the assembly and not how close scores are
  // settled.
  const logitTags = tags.map((t) => TAGS.map((_, i) => (i === t ? 9 : 0)));
  // The inverse of softmax over two values, so that the promise gets exactly the probability asked
  // for. For 0.95 the second value is ln 19, about 2.94, and 19 / (1 + 19) gives 0.95 back.
  const logitPromessa = [0, Math.log(sure / (1 - sure))];
  return interpretar({ ctxTxt, msg, offsets, seq, logitPromessa, logitTags, verbos: verbs, tagNames: TAGS, limiar });
}

test.each<[string, Marks, string, Marks, string]>([
  [
    'Will do.',
    {},
    'Tessa: Could you send me the signed quote for invoice 312?',
    { object: 'the signed quote for invoice', person: 'Tessa' },
    'Send the signed quote for invoice 312 to Tessa',
  ],
  [
    "I'll do the dishes after dinner",
    { action: 'do', object: 'the dishes', deadline: 'after dinner' },
    '',
    {},
    'Do the dishes (after dinner)',
  ],
  ["I'll get the coffee", { action: 'get', object: 'the coffee' }, 'Tessa: could you call the bank?', {}, 'Get the coffee'],
  ["I'll take care of it", { action: 'take care' }, 'Tessa: please renew the domain', { object: 'the domain' }, 'Renew the domain'],
  ["I'll update the page", { action: 'update', object: 'the page' }, 'Tessa: could you do it for me?', {}, 'Update the page'],
  ['on it', {}, 'Tessa: someone has to call the landlord', { action: 'call', person: 'landlord' }, 'Call the landlord'],
  // a list keeps all its things and people
  ["I'll buy milk, eggs and bread on the way", { action: 'buy', object: 'milk' }, '', {}, 'Buy milk, eggs and bread on the way'],
  [
    "I'll send the deck to Milo and Tessa",
    { action: 'send', object: 'the deck', person: 'Milo' },
    '',
    {},
    'Send the deck to Milo and Tessa',
  ],
  [
    "I'll book the flights and the hotel",
    { action: 'book', object: 'the flights', person: 'hotel' },
    '',
    {},
    'Book the flights and the hotel',
  ],
  ["I'll send the deck and Milo will print it", { action: 'send', object: 'the deck' }, '', {}, 'Send the deck'],
  ["I'll pack the boxes and call the movers", { action: 'pack', object: 'the boxes' }, '', {}, 'Pack the boxes'],
  ['Hold on, give me two minutes', { action: 'give' }, '', {}, ''],
  ['Let me try to fix it', { action: 'try to fix it' }, '', {}, 'Fix it'],
  ["I'll work on it tonight", { action: 'work on it', deadline: 'tonight' }, '', {}, 'Work on it (tonight)'],
  ["I'll make a quick sketch", { action: 'make' }, '', {}, 'Make a quick sketch'],
  [
    "I'll ask Milo to book the room tomorrow.",
    { action: 'ask', person: 'Milo', deadline: 'tomorrow' },
    '',
    {},
    'Ask Milo to book the room (tomorrow)',
  ],
  ["Sure, I'll have a look tonight", { action: 'have a look', deadline: 'tonight' }, '', {}, 'Look at it (tonight)'],
  [
    'gonna repot the plants this weekend',
    { action: 'repot', object: 'the plants', deadline: 'this weekend' },
    '',
    {},
    'Repot the plants (this weekend)',
  ],
  ["Let me know when it's live", { action: 'Let me know' }, '', {}, ''],
  ["I'll let you know by Friday", { deadline: 'by Friday' }, 'Tessa: Is the venue confirmed?', {}, 'Let Tessa know (by Friday)'],
  ["I'll get back to you", { action: 'get back' }, 'Milo: any news?', {}, 'Get back to Milo'],
  ["I'll call Milo about the invoice", { action: 'call', person: 'Milo', object: 'the invoice' }, '', {}, 'Call Milo about the invoice'],
  ["I'll check the numbers with Milo", { action: 'check', object: 'the numbers', person: 'Milo' }, '', {}, 'Check the numbers with Milo'],
  ["I'll book a table for Milo", { action: 'book', object: 'a table', person: 'Milo' }, '', {}, 'Book a table for Milo'],
  [
    "I'll check with Milo and let you know tomorrow",
    { action: 'check', person: 'Milo', deadline: 'tomorrow' },
    'Tessa: is the hall free?',
    {},
    'Check with Milo and let Tessa know (tomorrow)',
  ],
  [
    'going to ask Milo tonight if he can look at the roof',
    { action: 'ask', person: 'Milo', deadline: 'tonight' },
    '',
    {},
    'Ask Milo if he can look at the roof (tonight)',
  ],
  ["I'll give you an answer about the job", { action: 'give', object: 'an answer' }, '', {}, 'Give an answer about the job'],
  // the words around the thing stay
  ["I'll wait for the parcel", { action: 'wait', object: 'the parcel' }, '', {}, 'Wait for the parcel'],
  ["I'll leave the key under the mat", { action: 'leave', object: 'the key' }, '', {}, 'Leave the key under the mat'],
  ["I'll put the kettle on", { action: 'put', object: 'the kettle' }, '', {}, 'Put the kettle on'],
  ["I'll drop them at mum's", { action: 'drop' }, '', {}, "Drop them at mum's"],
  ["I'll pick him up from practice", { action: 'pick', deadline: 'from practice' }, '', {}, 'Pick him up (from practice)'],
  ["I'll take care of dinner", { action: 'take care of', object: 'dinner' }, '', {}, 'Take care of dinner'],
  ['I will raise it with the registrar', { action: 'raise', person: 'registrar' }, '', {}, 'Raise it with the registrar'],
  ['coming!', { action: 'coming' }, 'Bex: can you grab the door', { action: 'grab', object: 'the door' }, 'Grab the door'],
  // what was asked for, in its own words
  [
    'yes',
    {},
    'Tom: can you give Dave a lift to the station?',
    { action: 'give', object: 'a lift to the station' },
    'Give Dave a lift to the station',
  ],
  ['sure', {}, 'Jess: can you get me a coffee?', { action: 'get', object: 'a coffee' }, 'Get Jess a coffee'],
  [
    "I'll do it Sunday",
    { action: 'do', deadline: 'Sunday' },
    'Mum: have you written to Pat?',
    { action: 'written' },
    'Write to Pat (Sunday)',
  ],
  [
    'forgot, doing it now',
    { deadline: 'now' },
    'Beth: did you put the washing out?',
    { action: 'put', object: 'the washing' },
    'Put the washing out (now)',
  ],
  ['leave that one with me', {}, 'Boss: who is calling the bank?', { action: 'calling', object: 'the bank' }, 'Call the bank'],
  [
    "I'll get her",
    { action: 'get' },
    'Shaz: Mia needs picking up from netball',
    { action: 'picking up', object: 'netball' },
    'Pick up Mia from netball',
  ],
  // the thing stands where the answer has its pronoun
  [
    "I'll put it back up",
    { action: 'put' },
    'Mike: the fence panel came down',
    { object: 'the fence panel' },
    'Put the fence panel back up',
  ],
  ["I'll get some on my way", { action: 'get' }, "Bill: we're out of milk", { object: 'milk' }, 'Get milk on my way'],
  ["I'll come and get it", { action: 'get' }, 'Steve: you forgot your drill', { object: 'your drill' }, 'Get my drill'],
  [
    "I'll drop it round",
    { action: 'drop' },
    'Pete: can I borrow the trailer?',
    { object: 'the trailer' },
    'Drop the trailer round to Pete',
  ],
  ["I'll pick you up", { action: 'pick' }, "Gus: I've got no lift", {}, 'Pick Gus up'],
  ["I'll call her", { action: 'call' }, 'Al: the client asked about the timeline', { object: 'the timeline' }, 'Call her'],
  [
    'you will have it tonight',
    { deadline: 'tonight' },
    'Ann: no invoice for May yet',
    { object: 'invoice for May' },
    'Send invoice for May to Ann (tonight)',
  ],
  [
    "I'll put a bolt on it",
    { action: 'put' },
    'Rob: the back gate is open again',
    { object: 'the back gate' },
    'Put a bolt on the back gate',
  ],
  [
    "I'll take a photo of it",
    { action: 'take', object: 'a photo' },
    'Ed: what is the model of the boiler?',
    { object: 'the boiler' },
    'Take a photo of the boiler',
  ],
  ["I'll be there Tuesday to let him in", { action: 'be there', deadline: 'Tuesday' }, '', {}, 'Let him in (Tuesday)'],
  ["I'll nail it back", { action: 'nail' }, "Mum: the gutter's come loose", { object: "the gutter's" }, 'Nail the gutter back'],
  [
    "I'll send Gary round to fix it",
    { action: 'send', person: 'Gary' },
    'Al: the handle is loose',
    { object: 'the handle' },
    'Send Gary round to fix the handle',
  ],
  ["I'll go to the bank", { action: 'go', person: 'the bank' }, 'Jo: we need a float', { object: 'a float' }, 'Go to the bank'],
  [
    "I'll do it",
    { action: 'do' },
    'Jo: are you doing the handover or am I',
    { action: 'doing', object: 'the handover' },
    'Do the handover',
  ],
  // people run on without a mark, and call each other by name
  ['ok', {}, 'Tee: open the door its raining', { action: 'open', object: 'the door' }, 'Open the door'],
  ['I can do that Tee', { action: 'do' }, 'Tee: who is calling the bank?', { action: 'calling', object: 'the bank' }, 'Call the bank'],
  ["I'll ring her", { action: 'ring' }, 'Mum: Nan had her scan today', { person: 'Nan' }, 'Ring Nan'],
  ['drinks I settle', { action: 'settle', object: 'drinks' }, '', {}, 'Settle drinks'],
  // a verb further on is not what is promised
  ["I'll need the oat milk by six", { object: 'milk', deadline: 'by six' }, '', {}, ''],
  ['doing it tonight instead of sleeping', { deadline: 'tonight' }, '', {}, ''],
  ["I'll get the plans to the team", { action: 'get', object: 'the plans' }, '', {}, 'Get the plans to the team'],
  ["I'll have the budget checked today", { action: 'have', object: 'the budget', deadline: 'today' }, '', {}, 'Check the budget (today)'],
  ["I'll book Dr Lee", { action: 'book', person: 'Dr Lee' }, '', {}, 'Book Dr Lee'],
  [
    '👍 will send it tonight',
    { deadline: 'tonight' },
    'Milo: can you send the deck?',
    { object: 'the deck' },
    'Send the deck to Milo (tonight)',
  ],
])('"%s" %o after "%s": %s', (msg, here, ctx, there, task) => {
  // In the first case the message marks nothing, so the deed comes from the conversation: `send`
  // is found though it is unmarked, `312` is added to the object, and `me` becomes `to Tessa`. A
  // pronoun gives way to the thing in its own place, as in `Put the fence panel back up`, but
  // `her` does not take `the timeline`. `your drill` turns into `my drill`, as the task is written
  // from the side of the one who promised.
  const reading = read(msg, here, ctx, there);
  // A deadline goes to the end in brackets wherever it stood: `ask Milo tonight if he can look at
  // the roof` ends in `(tonight)`. Without a deadline mark the words stay in place, as in `bread
  // on the way`.
  expect(reading.tarefa).toBe(task);
  expect(reading.promessa).toBe(task !== '');
});

// Calls `montarTarefa` directly, because `read` gives each token one tag and cannot put an object
// inside an action.
test('an action may hold its own thing', () => {
  const msg = "I'll have the slides finished by Monday";
  // `fim` is exclusive, and the offsets count within `msg`. The action covers 5 to 29 and the
  // object 10 to 20, so the object lies wholly inside it.
  const span = (t: string) => ({ t, seg: 1 as const, ini: msg.indexOf(t), fim: msg.indexOf(t) + t.length });
  const pieces = {
    acao: [span('have the slides finished')],
    objeto: [span('the slides')],
    pessoa: [],
    prazo: [span('by Monday')],
  };
  // The deed is taken from `finished`, not from `have`, and the slides are named once although two
  // spans hold them.
  expect(montarTarefa(pieces, verbs, { msg })).toBe('Finish the slides (by Monday)');
});

test('an object takes the number that follows it', () => {
  const { partes } = read("I'll send the invoice #204 today", { action: 'send', object: 'the invoice', deadline: 'today' });
  // The mark ends at `invoice`, and `#` and `204` are tagged `O`; the span is widened over both.
  // `seg: 1` says that it was cut from the message.
  expect(partes.objeto[0]).toMatchObject({ t: 'the invoice #204', seg: 1 });
});

test('the threshold of the folder decides, and a pronoun is no thing', () => {
  // Below the threshold the task is left empty too, even though a deed was marked.
  expect(read("I'll send it", { action: 'send' }, '', {}, 0.79)).toMatchObject({ promessa: false, tarefa: '', confianca: 0.79 });
  // 0.8001 keeps clear of floating-point error right at the limit of 0.8. The reported confidence
  // is rounded, hence 0.8.
  expect(read("I'll send it", { action: 'send' }, '', {}, 0.8001)).toMatchObject({ promessa: true, confianca: 0.8 });
  // The mark `them over` holds a pronoun and a particle, and together they still count as no
  // object, while `the contract` below does.
  expect(read("I'll send them over tonight", { action: 'send', object: 'them over' }).semObjeto).toBe(true);
  expect(read("I'll send the contract", { action: 'send', object: 'the contract' }).semObjeto).toBe(false);
});
