// How fast texts are read: `node scripts/run.mjs scripts/measure-reading.ts`.
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { _janelas } from '../desktop/osterlo/janelas.ts';
import { criarLeitor } from '../desktop/osterlo/leitor.ts';
import { INGLES, PORTUGUES } from '../desktop/osterlo/lingua.ts';
import { montarTarefa } from '../desktop/osterlo/montagem.ts';
import { montarTarefa as montarTarefaEn } from '../desktop/osterlo/montagem-en.ts';
import { separarPrazo } from '../desktop/osterlo/plano-local.ts';
import { acharTempo } from '../desktop/osterlo/portugues/prazos.ts';
import { criarOsterlo } from '../desktop/osterlo/processo.ts';
import { type ModelProcess, nodeProcess } from '../desktop/osterlo/processo-node.ts';
import { runtimePadrao } from '../desktop/osterlo/sessao.ts';
import { carregarTokenizador } from '../desktop/osterlo/tokenizer.ts';
import { bundleWorker } from '../test/desktop/osterlo/worker-bundle.ts';
import { writeSmallModel } from '../test/small-model.ts';

/**
 * Sorts the given array in place, so the caller's order is lost. With an even count it takes the
 * upper of the two middle values: for 30 times that is index 15, the 16th smallest.
 */
const median = (values: number[]) => values.sort((a, b) => a - b)[values.length >> 1]!;
/**
 * Values under 10 keep two decimals, larger ones none: 0.4 prints as 0.40 and 48.7 as 49. The
 * limit is printed beside the value and not enforced.
 */
const show = (what: string, value: number, unit: string, limit?: number) =>
  console.log(`${what.padEnd(62)} ${value.toFixed(value < 10 ? 2 : 0).padStart(6)} ${unit}${limit ? `   (limit ${limit})` : ''}`);

// ---- a dump of 100 words, through the process
const DUMP = Array(20).fill('call the bank by 5pm').join('\n');
const worker = await bundleWorker();
const temporary = mkdtempSync(join(tmpdir(), 'osterlo-'));
const folders = { 'a model that takes no time': writeSmallModel(temporary, 'en'), 'the English model': 'vendor/osterlo-en' };
for (const [name, dir] of Object.entries(folders)) {
  let child: ModelProcess | undefined;
  // Hooking into the fork gives this script the child itself, whose pid is needed further down to
  // read its memory.
  const handle = criarOsterlo({
    dir,
    fork: (options) => {
      child = nodeProcess(worker.file)(options);
      return child;
    },
  });
  const first = performance.now();
  // The first dump is timed apart from the others, because it also waits for the process to start
  // and would distort the median.
  await handle.despejar(DUMP, '2026-09-30');
  const started = performance.now() - first;
  const times: number[] = [];
  for (let i = 0; i < 30; i++) {
    const from = performance.now();
    await handle.despejar(DUMP, '2026-09-30');
    times.push(performance.now() - from);
  }
  // The limit holds for the model in the temporary folder alone, where the time is that of the
  // code around the model. With the real model the figure is just shown.
  show(`100 words with ${name}`, median(times), 'ms', dir === temporary ? 50 : undefined);
  show('  the first time, with the start of its process', started, 'ms');
  // Linux gives VmRSS in kB, so 204800 becomes 200 MB. The child must still be running here, as
  // its entry in /proc goes away with it. Without a match the result is NaN.
  const memory = /VmRSS:\s+(\d+)/.exec(readFileSync(`/proc/${child!.pid}/status`, 'utf8'));
  show('  memory of its process', Number(memory?.[1]) / 1024, 'MB');
  handle.encerrar();
}
// Both handles fork from this worker file, so it may go only after the loop.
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
  // A spread copies own properties only. The names are listed again because getters on a class
  // would be lost by it.
  const session = {
    ...real,
    inputNames: real.inputNames,
    outputNames: real.outputNames,
    // The real model runs once, and its answer is given to all later calls whatever they feed in.
    // That is valid here because each reader sees a single message, and it leaves the cost of the
    // rules alone in the measurement.
    run: async (feed: any, wanted: string[]) => (answer ??= await real.run(feed, wanted)),
  };
  const reader = await criarLeitor(dir, { ort, sessao: session });
  // These 300 readings fill the stored answer and let the engine optimise the code before the
  // clock starts.
  for (let i = 0; i < 300; i++) await reader.ler(message);
  const from = performance.now();
  for (let i = 0; i < 1000; i++) await reader.ler(message);
  // The total in ms over 1,000 readings gives ms for one: 400 ms in all is shown as 0.40.
  show(`rules for a message, ${dir}`, (performance.now() - from) / 1000, 'ms', 1);
}

// ---- texts made to be slow, 8,000 characters each
const HOSTILE = [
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
].flatMap((part) => [
  part.repeat(Math.ceil(8000 / part.length)).slice(0, 8000),
  `by ${part.repeat(Math.ceil(8000 / part.length)).slice(0, 7990)}x`,
]);
const verbs = {
  pt: JSON.parse(readFileSync('vendor/osterlo/verbos.json', 'utf8')),
  en: JSON.parse(readFileSync('vendor/osterlo-en/verbos.json', 'utf8')),
};
const tokenizer = carregarTokenizador('vendor/osterlo/tokenizer.json');
/**
 * Presents the whole text as one marked span that reaches from 0 to its length.
 */
const span = (t: string) => [{ t, seg: 1 as const, ini: 0, fim: t.length }];
/**
 * Taken once, so that all texts are resolved against the same day.
 */
const day = new Date();
/**
 * Maps the printed name to a function of one text. Results are thrown away, since only the time
 * counts, so an entry may bundle several calls and is then timed as their sum.
 */
const RULES: Record<string, (t: string) => unknown> = {
  ...Object.fromEntries(
    Object.entries({ pt: PORTUGUES, en: INGLES }).flatMap(([lang, set]) => [
      [`${lang} acharPrazo`, (t: string) => set.acharPrazo(t)],
      [`${lang} dataDoPrazo`, (t: string) => set.dataDoPrazo(t, day)],
      [`${lang} minutos`, (t: string) => set.minutos(t)],
      [`${lang} ehRelogio`, (t: string) => set.ehRelogio(t)],
      [`${lang} soFuncional`, (t: string) => set.soFuncional(t)],
      [`${lang} comoTarefa`, (t: string) => set.comoTarefa(t, verbs[lang as 'pt' | 'en'])],
    ]),
  ),
  'pt acharTempo': acharTempo,
  // The text stands inside the brackets, then both before and inside them, which doubles the
  // length to about 16,000 characters, and at last alone with the English rules.
  separarPrazo: (t) => [separarPrazo(`x (${t})`), separarPrazo(`${t} (${t})`), separarPrazo(t, { lingua: 'en' })],
  'pt montarTarefa': (t) => [
    montarTarefa({ acao: [t], objeto: [t], pessoa: [t], prazo: [t], palpite: [t] }, verbs.pt, t),
    montarTarefa({ acao: ['dar'], objeto: [t] }, verbs.pt, t),
  ],
  'en montarTarefa': (t) => [
    montarTarefaEn({ acao: span(t), objeto: span(t), pessoa: span(t), prazo: span(t), falantes: [t] }, verbs.en, { msg: t, ctxTxt: t }),
    montarTarefaEn({ acao: span('ask'), objeto: [], pessoa: [], prazo: [], falantes: [] }, verbs.en, {
      msg: `ask ${t}`,
      ctxTxt: `A: ${t}`,
    }),
  ],
  windows: _janelas,
  // Called through the tokenizer so that the method keeps its `this`.
  tokens: (t) => tokenizer.tokens(t),
};
for (const [name, rule] of Object.entries(RULES)) {
  let worst = { ms: 0, text: '' };
  for (const text of HOSTILE) {
    const from = performance.now();
    rule(text);
    const ms = performance.now() - from;
    // Only a strictly longer time replaces the worst, so the earlier of two equal texts stays.
    if (ms > worst.ms) worst = { ms, text };
  }
  // JSON.stringify makes line breaks and tabs visible and keeps the output on one line. The first
  // 14 characters are enough to recognise the repeated part.
  show(`slowest hostile text, ${name}: ${JSON.stringify(worst.text.slice(0, 14))}…`, worst.ms, 'ms');
}
