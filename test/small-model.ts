/**
 * Writes a model folder of a few KB for tests: every word of its small vocabulary has one tag of each kind,
 * and a word it doesn't know has none. It reads through the same files and outputs as the real models.
 */
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

const DUMP_TAGS = ['O', ...['HOJE', 'OUTRA', 'DATA', 'PRAZO', 'TEMPO'].flatMap((t) => [`B-${t}`, `I-${t}`])];
const RADAR_TAGS = {
  pt: ['O', ...['acao', 'objeto', 'pessoa', 'prazo'].flatMap((t) => [`B-${t}`, `I-${t}`])],
  en: ['O', ...['ACTION', 'OBJECT', 'PERSON', 'DEADLINE'].flatMap((t) => [`B-${t}`, `I-${t}`])],
};

/** Tag → words, written as the tokenizer folds them. */
const WORDS = {
  pt: {
    dump: {
      'B-HOJE': 'ligar pagar terminar comprar mandar',
      'I-HOJE': 'pro banco conta luz planilha pao relatorio a o de',
      'B-OUTRA': 'nuno',
      'I-OUTRA': 'vai trazer cadeiras',
      'B-DATA': 'dentista',
      'B-PRAZO': 'ate amanha quinta',
      'I-PRAZO': '18h 9h que vem cedo',
      'B-TEMPO': 'umas',
      'I-TEMPO': '2 3 horas',
    },
    radar: {
      'B-acao': 'mandar ligar pagar',
      'B-objeto': 'a o',
      'I-objeto': 'relatorio planilha conta luz',
      'B-pessoa': 'telma nuno',
      'B-prazo': 'amanha quinta ate',
      'I-prazo': '18h 9h cedo',
    },
    promise: 'vou prometo',
    verbs: { mando: 'mandar', ligo: 'ligar', pago: 'pagar', passo: 'passar' },
  },
  en: {
    dump: {
      'B-HOJE': 'call pay finish buy send',
      'I-HOJE': 'the bank bill report bread a',
      'B-OUTRA': 'milo',
      'I-OUTRA': 'will bring chairs',
      'B-DATA': 'dentist',
      'B-PRAZO': 'by tomorrow next at',
      'I-PRAZO': 'thursday 5pm 3pm morning',
      'B-TEMPO': 'about',
      'I-TEMPO': '2 3 hours',
    },
    radar: {
      'B-ACTION': 'send call pay',
      'B-OBJECT': 'the a',
      'I-OBJECT': 'report bill bank',
      'B-PERSON': 'tessa milo',
      'B-DEADLINE': 'tomorrow by',
      'I-DEADLINE': '5pm 3pm',
    },
    promise: 'll promise',
    verbs: { call: 'call', pay: 'pay', send: 'send', sending: 'send', finish: 'finish', buy: 'buy' },
  },
};

interface SmallModelOptions {
  dumps?: boolean; // false leaves out the dump's description, as the shipped Portuguese model does
  broken?: boolean; // its verb table can't be read
}

/**
 * Builds one vocabulary from all words of the language, then a table per output with one row for
 * each word, and writes the model, tokenizer and verb files around them. It returns the folder so
 * that a call can stand where a path is needed.
 */
export function writeSmallModel(dir: string, lang: 'pt' | 'en', { dumps = true, broken = false }: SmallModelOptions = {}): string {
  const { dump, radar, promise, verbs } = WORDS[lang];
  // Turns tag → words round into word → tag. A word listed under two tags of one table would keep
  // the later one.
  const tagOf = (table: Record<string, string>) =>
    new Map(Object.entries(table).flatMap(([tag, words]) => words.split(' ').map((word) => [word, tag] as const)));
  const [dumpTag, radarTag] = [tagOf(dump), tagOf(radar)];
  const promises = promise.split(' ');
  // The position in this list is at once the token id and the row number in each table. The set
  // drops words that dump and radar share, since a second copy would shift the ids away from the
  // rows.
  const vocab = [...new Set(['[PAD]', '[UNK]', '[CLS]', '[SEP]', ...dumpTag.keys(), ...radarTag.keys(), ...promises])];
  // A word scores 8 for its own tag and 0 for the rest; a word without a tag in this table scores
  // 8 for O. After a softmax over 11 tags the 8 is worth about 0.997, so there is no close call.
  const rows = (tags: string[], of: Map<string, string>) =>
    vocab.flatMap((word) => tags.map((tag) => (tag === (of.get(word) ?? 'O') ? 8 : 0)));
  // Two columns that are summed over the sentence. [CLS] puts 3 in the first and each promise word
  // 6 in the second: without such a word the sum is 3 to 0, with one it is 3 to 6, and the second
  // column wins.
  const sure = vocab.flatMap((word) => [word === '[CLS]' ? 3 : 0, promises.includes(word) ? 6 : 0]);

  const outputs = [
    { name: 'tags', width: RADAR_TAGS[lang].length, table: rows(RADAR_TAGS[lang], radarTag) },
    { name: 'despejo', width: DUMP_TAGS.length, table: rows(DUMP_TAGS, dumpTag) },
    { name: 'promessa', width: 2, table: sure },
  ];
  // Leaving out the dump removes only cabeca.json; the despejo output stays in the model.
  const files = {
    'osterlo.onnx': lookUpModel(vocab.length, outputs),
    'tokenizer.json': JSON.stringify({
      model: { vocab: Object.fromEntries(vocab.map((word, id) => [word, id])) },
      normalizer: { lowercase: true },
    }),
    'verbos.json': broken ? 'not JSON' : JSON.stringify(verbs),
    ...(dumps ? { 'cabeca.json': JSON.stringify({ lang, limiar: 0.5, radar_tags: RADAR_TAGS[lang], tags: DUMP_TAGS }) } : {}),
  };
  mkdirSync(dir, { recursive: true });
  for (const [name, content] of Object.entries(files)) writeFileSync(join(dir, name), content);
  return dir;
}

// ---- the few protobuf fields of an ONNX file that a table look-up needs

const varint = (n: number): number[] => (n > 127 ? [(n % 128) | 128, ...varint(Math.floor(n / 128))] : [n]);
/**
 * A protobuf number: the key is the field times 8 with wire type 0, then the value. int(1, 7)
 * gives the bytes 8 and 7.
 */
const int = (field: number, n: number) => Buffer.from([...varint(field * 8), ...varint(n)]);
/**
 * A protobuf field with a length, wire type 2, which serves for strings, raw bytes and nested
 * messages alike. Parts are joined first because the length, in bytes, goes before them.
 */
const part = (field: number, ...parts: (Buffer | string)[]) => {
  const body = Buffer.concat(parts.map((p) => Buffer.from(p as string)));
  return Buffer.concat([Buffer.from([...varint(field * 8 + 2), ...varint(body.length)]), body]);
};
const FLOAT = 1;
const INT64 = 7;
/**
 * An ONNX node attribute holds either one integer in field 3 or a list in field 8. Field 20 states
 * which, as 2 or 7, and has to agree with the field used.
 */
const attribute = (name: string, value: number, list = false) => part(5, part(1, name), int(list ? 8 : 3, value), int(20, list ? 7 : 2));
/**
 * Inputs are repeated fields, and their order is the operator's argument order: for Gather the
 * table comes first, then the ids.
 */
const node = (op: string, inputs: string[], output: string, ...attributes: Buffer[]) =>
  part(1, ...inputs.map((i) => part(1, i)), part(2, output), part(4, op), ...attributes);
/**
 * Describes an input or output of the graph. A number is a fixed dimension and a string a named
 * one, so 'n' lets a sentence have any number of tokens.
 */
const value = (field: number, name: string, type: number, dims: (number | string)[]) => {
  const shape = dims.map((d) => part(1, typeof d === 'number' ? int(1, d) : part(2, d)));
  return part(field, part(1, name), part(2, part(1, int(1, type), part(2, ...shape))));
};
/**
 * Stores the table as raw 32-bit floats. The length of data must equal the product of dims, here
 * words times width.
 */
const weights = (name: string, dims: number[], data: number[]) =>
  part(5, ...dims.map((d) => int(1, d)), int(2, FLOAT), part(8, name), part(9, Buffer.from(Float32Array.from(data).buffer)));

/** Each output is a row of its table for every token; the promise is the sum of its rows. */
function lookUpModel(words: number, outputs: { name: string; width: number; table: number[] }[]): Buffer {
  // The nodes read input_ids alone; the other two are declared so that a caller can feed the same
  // three names.
  const inputs = ['input_ids', 'attention_mask', 'token_type_ids'];
  // Gather replaces each id by its table row, so [1, n] becomes [1, n, width]. For the promise,
  // ReduceSum adds up axis 1 and drops it, leaving [1, 2].
  const nodes = outputs.flatMap(({ name }) =>
    name === 'promessa'
      ? [
          node('Gather', [`${name}.table`, 'input_ids'], `${name}.rows`),
          node('ReduceSum', [`${name}.rows`], name, attribute('axes', 1, true), attribute('keepdims', 0)),
        ]
      : [node('Gather', [`${name}.table`, 'input_ids'], name)],
  );
  const graph = [
    ...nodes,
    part(2, 'small'),
    ...outputs.map((o) => weights(`${o.name}.table`, [words, o.width], o.table)),
    ...inputs.map((name) => value(11, name, INT64, [1, 'n'])),
    ...outputs.map((o) => value(12, o.name, FLOAT, o.name === 'promessa' ? [1, 2] : [1, 'n', o.width])),
  ];
  // Operator set 12 belongs with the axes attribute above: from set 13 on, ReduceSum takes its
  // axes as an input.
  return Buffer.concat([int(1, 7), part(7, ...graph), part(8, int(2, 12))]);
}
