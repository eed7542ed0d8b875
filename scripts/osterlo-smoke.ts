// Shows that the local model works as the program runs it: messages and a dump read in one process, which then ends by itself.
// `node scripts/run.mjs scripts/osterlo-smoke.ts`
import { resolve } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { APP_DIR } from '../desktop/files/paths.ts';
import { planoDoDespejo } from '../desktop/osterlo/despejo/plano-local.ts';
import { criarOsterlo } from '../desktop/osterlo/index.ts';
import { arquivosProntos } from '../desktop/osterlo/leitor.ts';
import { nodeProcess } from '../desktop/osterlo/processo-node.ts';
import { bundleWorker } from '../test/desktop/osterlo/worker-bundle.ts';

/**
 * Each pair is the message to read and the lines of conversation that came before it, which may be
 * none.
 */
const MENSAGENS: [string, string[]][] = [
  ['mando a proposta amanhã cedo', ['Irene: e a proposta, sai quando?']],
  ['vou ver isso hoje', ['Caio: a impressora do escritório parou de novo']],
  ['kkkkkkk que figura', []],
  ['te ligo às 15h pra fechar o plano de mídia', ['Sandra: você tem um tempinho hoje?']],
  ['to chegando', []],
];
const DESPEJO = [
  'responder a Lúcia do fornecedor',
  'pagar o cartão até as 18h',
  'sexta que vem: revisão do carro',
  'o Davi ficou de mandar a planilha',
  'terminar o relatório, umas 2 horas',
].join('\n');

export async function main() {
  // The environment variable wins. If it is unset or empty, the first of vendor/osterlo and
  // data/osterlo that arquivosProntos accepts is taken, and failing both, an empty path.
  const dir =
    process.env.PEVANTO_OSTERLO_DIR || ['vendor', 'data'].map((place) => resolve(APP_DIR, place, 'osterlo')).find(arquivosProntos) || '';
  const worker = await bundleWorker();
  // The model's log lines are gathered here and printed at the end, so that they don't break up
  // the table of timings.
  const logged: unknown[][] = [];
  // The idle limit of 1500 ms belongs together with the wait of 2500 ms near the end: the wait
  // must stay the longer one.
  const model = criarOsterlo({ dir, ociosoMs: 1500, log: (...parts) => logged.push(parts), fork: nodeProcess(worker.file) });
  // Takes a promise that is already running, so work done before the call returned it isn't
  // counted. The time comes back as text five wide: 87.4 ms becomes "   87".
  const timed = async <T>(read: Promise<T>): Promise<[string, T]> => {
    const start = performance.now();
    const result = await read;
    return [
      Math.round(performance.now() - start)
        .toString()
        .padStart(5),
      result,
    ];
  };
  try {
    console.log(`modelo instalado: ${model.disponivel()}`);
    for (const [message, conversation] of MENSAGENS) {
      const [ms, { promessa, tarefa }] = await timed(model.ler(message, conversation));
      console.log(`${ms} ms  ${promessa ? 'PROMESSA' : '   -    '}  ${message.padEnd(34)} -> ${tarefa}`);
    }
    console.log(`despejo instalado: ${model.despejoDisponivel()}`);
    // Without the files for the dump this part is left out, and the run still ends with 0.
    if (model.despejoDisponivel()) {
      // The day is fixed, so that "sexta que vem" is read against the same day in every run.
      const [ms, result] = await timed(model.despejar(DESPEJO, '2026-09-27'));
      const { today, parked } = planoDoDespejo(result);
      console.log(`${ms} ms  despejo (mesmo processo):`);
      for (const { text, before, timebox_min } of today)
        console.log(`         hoje      ${text}${before && `  antes de ${before}`}${timebox_min ? `  ${timebox_min} min` : ''}`);
      for (const { text, why, due } of parked) console.log(`         guardada  ${text}  (${why || '-'}${due && `, ${due}`})`);
    }
    // Long enough for the idle limit to pass. The question on the next line only means something
    // before encerrar is called, since that would stop the process anyway.
    await wait(2500);
    console.log(`processo ainda vivo depois de parado? ${model.ativo()}`);
    for (const parts of logged) console.log(JSON.stringify(parts));
    // The answers are printed for a person to judge and compared with nothing: only a thrown error
    // gives 1.
    return 0;
  } catch (error) {
    console.error('ERRO', error);
    return 1;
  } finally {
    // Stops the process before the bundled file it was started from is removed, also after an
    // error.
    model.encerrar();
    worker.remove();
  }
}
