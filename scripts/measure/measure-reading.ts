// How fast texts are read: `node scripts/run.mjs scripts/measure/measure-reading.ts`.
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { criarDespejoNeural } from '../../desktop/osterlo/despejo/despejo-neural.ts';
import { _janelas } from '../../desktop/osterlo/despejo/janelas.ts';
import { INGLES, PORTUGUES } from '../../desktop/osterlo/despejo/lingua.ts';
import { separarPrazo } from '../../desktop/osterlo/despejo/plano-local.ts';
import { comDestino, lerMensagem, linguaDaMensagem } from '../../desktop/osterlo/index.ts';
import { criarLeitor } from '../../desktop/osterlo/leitor.ts';
import { montarTarefa } from '../../desktop/osterlo/montagem.ts';
import { montarTarefa as montarTarefaEn } from '../../desktop/osterlo/montagem-en.ts';
import { acharTempo } from '../../desktop/osterlo/portugues/duracoes.ts';
import { criarOsterlo, type ModelProcess } from '../../desktop/osterlo/processo.ts';
import { nodeProcess } from '../../desktop/osterlo/processo-node.ts';
import { runtimePadrao } from '../../desktop/osterlo/sessao.ts';
import { carregarTokenizador } from '../../desktop/osterlo/tokenizer.ts';
import { teachModelWords } from '../../desktop/radar/words.ts';
import { bundleWorker } from '../../test/desktop/osterlo/worker-bundle.ts';
import { writeSmallModel } from '../../test/small-model.ts';

/**
 * Reorders the array it is given. For the 30 times below it returns index 15, the upper of the two
 * middle ones.
 */
const median = (values: number[]) => values.sort((a, b) => a - b)[values.length >> 1]!;
/**
 * Pads the name and the number so that the lines form columns. The limit is for the reader to
 * compare: exceeding it changes neither the output nor the exit code.
 */
const show = (what: string, value: number, unit: string, limit?: number) =>
  console.log(`${what.padEnd(62)} ${value.toFixed(value < 10 ? 2 : 0).padStart(6)} ${unit}${limit ? `   (limit ${limit})` : ''}`);

// ---- a dump of 100 words, through the process
const DUMP = Array(20).fill('call the bank by 5pm').join('\n');
const worker = await bundleWorker();
const temporary = mkdtempSync(join(tmpdir(), 'osterlo-'));
const folders = { 'a model that takes no time': writeSmallModel(temporary, 'en'), 'the English model': 'vendor/osterlo-en' };
for (const [name, dir] of Object.entries(folders)) {
  // Set from inside `fork`, since the handle starts the process itself and the script needs its
  // pid for the memory.
  let child: ModelProcess | undefined;
  const handle = criarOsterlo({
    dir,
    fork: (options) => {
      child = nodeProcess(worker.file)(options);
      return child;
    },
  });
  const first = performance.now();
  await handle.despejar(DUMP, '2026-09-30');
  // Holds the start of the process as well as the dump, hence its own line instead of a place
  // among the 30 times.
  const started = performance.now() - first;
  const times: number[] = [];
  for (let i = 0; i < 30; i++) {
    const from = performance.now();
    await handle.despejar(DUMP, '2026-09-30');
    times.push(performance.now() - from);
  }
  show(`100 words with ${name}`, median(times), 'ms', dir === temporary ? 50 : undefined);
  show('  the first time, with the start of its process', started, 'ms');
  // Has to come before `encerrar`, while the process still has its entry in /proc. The figure is
  // in kB, so 1024 of them make 1 MB.
  const memory = /VmRSS:\s+(\d+)/.exec(readFileSync(`/proc/${child!.pid}/status`, 'utf8'));
  show('  memory of its process', Number(memory?.[1]) / 1024, 'MB');
  handle.encerrar();
}
// The bundled worker and the temporary model are needed until both handles have ended.
worker.remove();
rmSync(temporary, { recursive: true });

// ---- the rules around the model, one message
const ort = await runtimePadrao();
for (const [dir, message] of [
  ['vendor/osterlo', 'beleza, vou te mandar a planilha do orçamento amanhã de manhã e ligo pro Celso'],
  ['vendor/osterlo-en', "sure, I'll send you the budget sheet tomorrow morning and call Milo about the invoice"],
] as const) {
  const real = await ort.InferenceSession.create(join(dir, 'osterlo.onnx'), {});
  let answer: Awaited<ReturnType<typeof real.run>> | undefined;
  // The two names are set by hand because a spread skips whatever a class defines on its
  // prototype.
  const session = {
    ...real,
    inputNames: real.inputNames,
    outputNames: real.outputNames,
    // Asks the real model the first time and then repeats that answer without looking at the feed.
    // One session therefore fits one message; with a second message the rules would work on marks
    // that belong to the first.
    run: async (feed: any, wanted: string[]) => (answer ??= await real.run(feed, wanted)),
  };
  const reader = await criarLeitor(dir, { ort, sessao: session });
  // Warms up the code and gets the one slow answer of the model out of the way before timing.
  for (let i = 0; i < 300; i++) await reader.ler(message);
  const from = performance.now();
  for (let i = 0; i < 1000; i++) await reader.ler(message);
  show(`rules for a message, ${dir}`, (performance.now() - from) / 1000, 'ms', 1);
}

// ---- texts made to be slow, 8,000 characters each; a message has 2,000
const PARTS = [
  ' ',
  '\n',
  'a',
  '1',
  '.',
  '(',
  ')',
  '-',
  "'",
  '👍',
  'é',
  'a ',
  '1 ',
  '1/',
  '1:',
  '- ',
  'dar ',
  'por ',
  'até ',
  'dia ',
  'às ',
  'by ',
  'at ',
  'in 2 ',
  'on the ',
  'the ',
  'end of ',
  'try to ',
  'get the ',
  'have it ',
  'let ',
  'ask a ',
  'give me ',
  'will ',
  'fica ',
  'pode deixar ',
  'um ',
  'de ',
  'com o ',
  'and ',
  'i need to ',
  'twenty five ',
  'a couple of ',
  'half a ',
  'hora e ',
  'segunda ',
  'friday ',
  'today ',
  'tomorrow at ',
  'max ',
  '[ ] ',
  'Ab ',
  'a\t',
  '1h ',
  'em 1 ',
  'k',
  'ha',
  'bb',
  'abbcc',
  'Aa',
  'A, ',
  ', ',
  'e ',
  'vou ',
  'vou e ',
  'mando e ',
  'mandar e te ',
  'eu te ',
  'se ',
  'talvez ',
  'toda segunda e ',
  'ele ah ',
  'pra ',
  'pra a ',
  'pra A ',
  'and ',
  'and pay the ',
  'com o A ',
  'pode me ',
  'me manda ',
  'vou no a ',
  'passo na ',
  'daqui a 1 ',
  'mando aqui ',
  'o que ver. ',
  'vou ver isso. ',
  '( ',
  '() ',
  '(a) ',
  '— ',
  '~ ',
  '1:1 ',
  ': ',
  'A: ',
];
/**
 * Makes two texts from each part: the bare repetition, cut to the exact length, and one between
 * `by ` and `x`, which lets a pattern begin and then spoils its end. For a part of 6 characters
 * and a length of 8,000, 1,334 repeats give 8,004, cut to 8,000. The second text is 6 shorter than
 * asked: 3 + 7,990 + 1 = 7,994.
 */
const hostile = (length: number) =>
  PARTS.flatMap((part) => [
    part.repeat(Math.ceil(length / part.length)).slice(0, length),
    `by ${part.repeat(Math.ceil(length / part.length)).slice(0, length - 10)}x`,
  ]);
const verbs = {
  pt: JSON.parse(readFileSync('vendor/osterlo/verbos.json', 'utf8')),
  en: JSON.parse(readFileSync('vendor/osterlo-en/verbos.json', 'utf8')),
};
const tokenizer = carregarTokenizador('vendor/osterlo/tokenizer.json');
/**
 * One span over the whole text, the shape in which the English assembly takes its marked parts.
 */
const span = (t: string) => [{ t, seg: 1 as const, ini: 0, fim: t.length }];
const day = new Date();
/**
 * Each entry takes one text and is timed as a whole, including those that make several calls. What
 * they return is ignored.
 */
const RULES: Record<string, (t: string) => unknown> = {
  ...Object.fromEntries(
    Object.entries({ pt: PORTUGUES, en: INGLES }).flatMap(([lang, set]) => [
      [`${lang} acharQuandos`, (t: string) => set.acharQuandos(t)],
      [`${lang} dataDoPrazo`, (t: string) => set.dataDoPrazo(t, day)],
      [`${lang} minutos`, (t: string) => set.minutos(t)],
      [`${lang} ehRelogio`, (t: string) => set.ehRelogio(t)],
      [`${lang} soFuncional`, (t: string) => set.soFuncional(t)],
      [`${lang} comoTarefa`, (t: string) => set.comoTarefa(t, verbs[lang as 'pt' | 'en'])],
    ]),
  ),
  'pt acharTempo': acharTempo,
  // In the second call the text appears twice, so that one works on about 16,000 characters.
  separarPrazo: (t) => [separarPrazo(`x (${t})`), separarPrazo(`${t} (${t})`), separarPrazo(t, { lingua: 'en' })],
  'pt montarTarefa': (t) => [
    montarTarefa({ acao: [t], objeto: [t], pessoa: [t], prazo: [t], palpite: [t] }, verbs.pt, t),
    montarTarefa({ acao: ['dar'], objeto: [t] }, verbs.pt, t),
  ],
  'en montarTarefa': (t) => [
    montarTarefaEn({ acao: span(t), objeto: span(t), pessoa: span(t), prazo: span(t) }, verbs.en, { msg: t, ctxTxt: t }),
    montarTarefaEn({ acao: span('ask'), objeto: [], pessoa: [], prazo: [] }, verbs.en, {
      msg: `ask ${t}`,
      ctxTxt: `A: ${t}`,
    }),
  ],
  windows: _janelas,
  tokens: (t) => tokenizer.tokens(t),
};
/**
 * Runs one rule over all hostile texts of the given length and reports the single worst, because
 * an average would hide one text that is slow.
 */
async function showSlowest(name: string, length: number, rule: (text: string) => unknown, limit?: number) {
  for (const text of ['sexta', 'sexta 👍']) await rule(text); // patterns are compiled with the first text of each width
  let worst = { ms: 0, text: '' };
  for (const text of hostile(length)) {
    const from = performance.now();
    // Awaiting also works for rules that return a plain value, so synchronous and asynchronous
    // ones share this loop.
    await rule(text);
    const ms = performance.now() - from;
    if (ms > worst.ms) worst = { ms, text };
  }
  show(`slowest hostile text, ${name}: ${JSON.stringify(worst.text.slice(0, 14))}…`, worst.ms, 'ms', limit);
}
// One rule after the other: if they overlapped, each would be charged with the time of the others.
for (const [name, rule] of Object.entries(RULES)) await showSlowest(name, 8000, rule);

// ---- a whole dump through all the rules, with a model that marks at random
for (const dir of ['vendor/osterlo', 'vendor/osterlo-en']) {
  // Set anew for each folder, so both start from the same row of numbers and a run can be
  // repeated.
  let seed = 7;
  const chance = () => {
    // A linear congruential generator: seed 7 becomes 1282168116, which divided by 2 ** 31 gives
    // about 0.597. Results lie from 0 up to but not including 1. Large products are rounded, but
    // in the same way each time.
    seed = (seed * 1103515245 + 12345) % 2 ** 31;
    return seed / 2 ** 31;
  };
  // Stands in for the model. It reads the number of pieces from the input and returns 11 chance
  // values for each, so 30 pieces get 330 values under the dims [1, 30, 11]. The data must fit the
  // dims, as the reader has nothing else to go by.
  const run = async ({ input_ids }: any) => {
    const [, pieces] = input_ids.dims;
    return { despejo: { dims: [1, pieces, 11], data: Float32Array.from({ length: pieces * 11 }, chance) } };
  };
  const sessao = { inputNames: ['input_ids'], outputNames: ['despejo'], run } as any;
  const reader = await criarDespejoNeural(dir, { ort, sessao });
  for (let i = 0; i < 20; i++) await reader.despejar(DUMP); // patterns are made with the first texts
  // The seed runs on from text to text, so the marks differ between texts while the whole series
  // stays the same.
  await showSlowest(`as a dump, ${dir}`, 8000, (t) => reader.despejar(t), 100);
}

// ---- a sent message through all the rules, with a model that answers at once
teachModelWords((lang) => (lang === 'en' ? 'vendor/osterlo-en' : 'vendor/osterlo'), console.error);

/**
 * Builds the reading a model would return. `promessa` follows from the task: an empty one means no
 * promise. The other parts are fixed, and `objeto` may stay empty to leave the thing open.
 */
const answer = (tarefa: string, objeto: string[] = []): any => ({
  ...{ promessa: tarefa !== '', confianca: 0.95, tarefa, lingua: 'pt', ms: 0 },
  partes: { acao: ['mandar'], objeto, pessoa: ['para a Dalva'], prazo: ['amanhã'], falante: [], palpite: [] },
});
/**
 * A short conversation with names, times and a last line without a name, given as context to the
 * messages below.
 */
const lines = ['Dalva: Bom dia Teresa, consegue me mandar o recibo do aluguel? 10:02', 'Abel: tô sem carro', 'Abel: kkk', 'te mando 10:04'];
/**
 * Pairs each message with its prepared reading. The last one overrides the confidence with 0.01,
 * so that its doubt is as clear as its empty task.
 */
const MESSAGES = {
  'a promise': ['beleza, vou te mandar a planilha do orçamento amanhã de manhã', answer('Mandar a planilha (amanhã)', ['a planilha'])],
  'one that leaves the thing open': ['pode deixar, te mando pra Dalva amanhã', answer('Mandar para a Dalva (amanhã)')],
  'no promise': ['vc viu o jogo ontem? foi muito bom', { ...answer(''), confianca: 0.01 }],
} as const;
for (const [name, [message, reading]] of Object.entries(MESSAGES)) {
  // Runs the same call 500 times untimed, so that the 1,000 after it meet warm code.
  for (let i = 0; i < 500; i++) await lerMensagem(async () => reading, message, lines);
  const from = performance.now();
  for (let i = 0; i < 1000; i++) await lerMensagem(async () => reading, message, lines);
  show(`rules for a sent message, ${name}`, (performance.now() - from) / 1000, 'ms', 1);
}
/**
 * Lets the measurements below give a plain function as the model. It receives the part that
 * `lerMensagem` asks about, so an answer can depend on it.
 */
const read = (message: string, conversation: string[], model: (part: string) => object) =>
  lerMensagem(async (part) => model(part) as any, message, conversation);
await showSlowest('as a message', 2000, (t) => read(t, lines, () => answer('Mandar para a Dalva (amanhã)')), 30);
await showSlowest('as an English message', 2000, (t) => lerMensagem(async () => answer(''), `I'll ${t}`, lines, { lingua: 'en' }), 30);
// The empty answer says that the model found no promise, which measures the path the message takes
// then.
await showSlowest('as an unread message', 2000, (t) => read(t, lines, () => answer('')), 30);
// The model hands the part it was asked about back as task and object, so the hostile text also
// goes through the rules that work on the answer.
await showSlowest('as a task', 2000, (t) => read(`vou mandar ${t}`, lines, (part) => answer(`Mandar ${part}`, [part])), 30);
// Here the message is short and the conversation hostile: the text stands as a bare line, after a
// name, as the name itself and inside a request.
await showSlowest(
  'as a conversation',
  2000,
  (t) => read('vou mandar', [t, `A: ${t}`, `${t}: a`, `A: me manda ${t}?`], () => answer('Mandar')),
  30,
);
// Calls the functions directly, without a model, with the text once as the task and once as the
// person and the message.
await showSlowest(
  'as a destination',
  2000,
  (t) => [comDestino(t, 'Dalva', `te ${t}`), comDestino('Mandar', t, t), linguaDaMensagem(t)],
  30,
);
