// Measures a reader of brain dumps on a proof set, by default the rules on the tuned one:
// `node scripts/run.mjs scripts/regua/despejo-prova.ts [set.txt] [--neural vendor/osterlo] [--regiao en-GB] [--detalhe] [--estresse] [--json file]`.
import { writeFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { APP_DIR } from '../../desktop/files/paths.ts';
import { criarDespejoNeural } from '../../desktop/osterlo/despejo/despejo-neural.ts';
import type { DumpResult } from '../../desktop/osterlo/despejo/resultado.ts';
import { ARQUIVOS, criarLeitor, lerJson } from '../../desktop/osterlo/leitor.ts';
import { osterloDir } from '../../desktop/osterlo/local-model.ts';
import { usarRegiao } from '../../desktop/osterlo/quando/regiao.ts';
import { despejar } from './despejo-regras.ts';
import { DIA_DE_REFERENCIA, type DumpProofCase, lerDespejos } from './despejos.ts';
import { type DumpTotals, novosTotais, pontuar } from './nota-do-despejo.ts';

/**
 * What both readers are reduced to, so that scoring and stress runs don't depend on which one was
 * opened.
 */
type Leitor = (texto: string) => Promise<DumpResult>;

export async function main(args: string[]): Promise<number> {
  // Gives the argument that follows an option, or undefined when the option wasn't passed; that
  // undefined is what selects the rules in `abrirLeitor` and skips the file in `provar`.
  const depoisDe = (opcao: string) => (args.includes(opcao) ? args[args.indexOf(opcao) + 1] : undefined);
  const conjunto = args.find((arg) => /\.(?:txt|jsonl)$/.test(arg));
  usarRegiao(depoisDe('--regiao'));
  // A set named by the caller is resolved against the working directory, the default one against
  // `APP_DIR`.
  const casos = lerDespejos(conjunto ? resolve(conjunto) : join(APP_DIR, 'scripts', 'regua', 'despejos-prova.txt'));
  try {
    const ler = await abrirLeitor(depoisDe('--neural'));
    await provar(casos, ler, { detalhe: args.includes('--detalhe'), arquivo: depoisDe('--json') });
    if (args.includes('--estresse')) await estressar(casos, ler);
    // Wrong answers don't change the exit code: 0 says that the run came to its end, 1 that
    // opening or running the reader threw.
    return 0;
  } catch (erro) {
    console.error('ERRO', erro);
    return 1;
  }
}

/**
 * Both readers get the fixed reference day instead of the clock's, because the proof sets hold
 * absolute dates such as 2026-10-02, which would stop matching on another day. Models and verbs
 * are loaded here, once, so their loading doesn't count in the times that `provar` takes.
 */
async function abrirLeitor(pastaNeural?: string): Promise<Leitor> {
  const hoje = DIA_DE_REFERENCIA();
  if (pastaNeural) {
    const neural = await criarDespejoNeural(resolve(pastaNeural));
    return (texto) => neural.despejar(texto, { hoje });
  }
  const pasta = osterloDir('pt');
  const { ler } = await criarLeitor(pasta);
  const verbos = lerJson(pasta, ARQUIVOS.verbos);
  return (texto) => despejar(texto, { ler, verbos, hoje });
}

/**
 * Reads and scores the cases one after another, prints those with errors (all of them with
 * `detalhe`) and ends with the summary.
 */
async function provar(casos: DumpProofCase[], ler: Leitor, { detalhe, arquivo }: { detalhe: boolean; arquivo?: string }) {
  const totais = novosTotais();
  const porJeito = new Map<string, DumpTotals>();
  const tempos: number[] = [];
  const falhas: object[] = [];
  for (const caso of casos) {
    const inicio = performance.now();
    const lido = await ler(caso.texto);
    tempos.push(performance.now() - inicio);
    // `pontuar` fills fresh totals for this case alone, which are then added both to the overall
    // sums and to those of its `jeito`; each case is thus scored once, and the two tables can't
    // disagree.
    const doCaso = novosTotais();
    const erros = pontuar(caso, lido, doCaso);
    const doJeito = porJeito.get(caso.jeito) ?? novosTotais();
    porJeito.set(caso.jeito, doJeito);
    for (const nome of Object.keys(totais) as (keyof DumpTotals)[]) {
      totais[nome] += doCaso[nome];
      doJeito[nome] += doCaso[nome];
    }
    const guardadas = lido.guardadas.map(({ text, por, due }) => `${text} — ${por}${due ? ` ${due}` : ''}`);
    if (erros.length) {
      // An empty `prazo` adds nothing; otherwise the task reads like "Pagar a luz (hoje)".
      const hoje = lido.hoje.map(({ text, prazo }) => text + (prazo && ` (${prazo})`));
      falhas.push({ id: caso.id, texto: caso.texto, hoje, guardadas, erros });
    }
    if (erros.length || detalhe) mostrarCaso(caso, lido, guardadas, erros);
  }
  // Holds failures only, so a run without errors writes an empty array.
  if (arquivo) writeFileSync(resolve(arquivo), JSON.stringify(falhas, null, 1));
  mostrarResumo(casos.length, totais, porJeito, tempos);
}

function mostrarCaso(caso: DumpProofCase, lido: DumpResult, guardadas: string[], erros: string[]) {
  // The dump is squeezed onto one line, its line breaks shown as " / ", and cut at 110 characters.
  console.log(`\n[${caso.id}] ${erros.length ? '✗' : '✓'}  ${caso.texto.replaceAll('\n', ' / ').slice(0, 110)}`);
  for (const { text, prazo, timebox_min, importance, fonte } of lido.hoje) {
    const marcas = [prazo && `(${prazo})`, timebox_min ? `[${timebox_min} min]` : '', importance === 5 ? '[urgente]' : '', `<${fonte}>`];
    console.log(`   ${['HOJE'.padEnd(10) + text, ...marcas.filter(Boolean)].join('  ')}`);
  }
  for (const guardada of guardadas) console.log(`   ${'GUARDADA'.padEnd(10)}${guardada}`);
  for (const erro of erros) console.log(`   ! ${erro}`);
}

function mostrarResumo(quantos: number, t: DumpTotals, porJeito: Map<string, DumpTotals>, tempos: number[]) {
  // 3 of 4 gives "3/4 (75%)"; with nothing expected it gives "0/0 (-)", since dividing by zero
  // would print NaN.
  const parte = (certas: number, todas: number) => `${certas}/${todas} (${todas ? `${Math.round((100 * certas) / todas)}%` : '-'})`;
  const ms = (tempo = 0) => `${Math.round(tempo)} ms`;
  const linhas: [string, string | number][] = [
    ['tarefas de Hoje encontradas:', parte(t.hojeOk, t.hoje)],
    ['guardadas certas (e pelo motivo):', `${parte(t.guardarOk, t.guardar)} · datas certas ${t.dueOk}/${t.dueTot}`],
    ['"qualquer lugar":', `${t.qualquerOk}/${t.qualquer}`],
    ['no lugar errado (hoje×guardadas):', t.lugarErrado],
    ['tarefas inventadas:', t.inventadas],
    ['viraram tarefa e não deviam:', t.nada],
    ['tempo ("max 1h") certo:', `${t.tempoOk}/${t.tempo}`],
    ['hora certa:', `${t.horaOk}/${t.hora}`],
    ['dias escritos, ainda com a coisa:', parte(t.diasOk, t.dias)],
    ['horas escritas, idem:', parte(t.horasOk, t.horas)],
    ['PERDIDAS, sem rastro:', t.perdidas],
  ];
  console.log(`\n================ DESPEJAR LOCAL — prova de ${quantos} despejos`);
  for (const [rotulo, valor] of linhas) console.log(rotulo.padEnd(34) + valor);
  // Sorts the caller's array in place, with a numeric comparison because the default one compares
  // as text. Times of 12, 5, 30 and 8 become 5, 8, 12, 30: index 4 >> 1 = 2 gives a median of 12,
  // the upper of the middle two, and the last gives the worst, 30.
  tempos.sort((a, b) => a - b);
  console.log(`tempo por despejo: mediana ${ms(tempos[tempos.length >> 1])} · pior ${ms(tempos.at(-1))}`);
  console.log('\npor jeito:');
  for (const [jeito, j] of porJeito) {
    const inventadas = j.inventadas ? `  · ${j.inventadas} inventada(s)` : '';
    // Tasks for today and stored ones are scored together here; the "qualquer" entries are left
    // out.
    console.log(`  ${jeito.padEnd(14)} ${j.hojeOk + j.guardarOk}/${j.hoje + j.guardar}${inventadas}`);
  }
}

/**
 * There is no right answer for these: an input passes when the reader doesn't throw.
 */
const ESTRANHAS = [
  '',
  '   ',
  '\n\n\n',
  '!!!???',
  '🙃🔥🫠',
  'a'.repeat(5000),
  '- \n- \n- ',
  '1.\n2.\n3.',
  '<script>alert(1)</script>',
  'null',
  'undefined',
  '\u0000\u0001',
];

/**
 * Three loads on an already opened reader: one huge dump, many dumps in a row, and odd inputs. It
 * prints figures and judges none of them.
 */
async function estressar(casos: DumpProofCase[], ler: Leitor) {
  const cronometrar = async <T>(trabalho: () => Promise<T>): Promise<[T, number]> => {
    const inicio = performance.now();
    return [await trabalho(), Math.round(performance.now() - inicio)];
  };
  // Joined by line breaks, so that the last line of one dump doesn't run into the first of the
  // next.
  const enorme = casos
    .filter(({ jeito }) => jeito !== 'vazio')
    .map(({ texto }) => texto)
    .join('\n');
  const [lido, ms] = await cronometrar(() => ler(enorme));
  const palavras = enorme.split(/\s+/).length;
  console.log(
    `\nESTRESSE: despejo enorme (${palavras} palavras) -> ${lido.hoje.length} em Hoje, ${lido.guardadas.length} guardadas em ${ms} ms`,
  );
  const [, total] = await cronometrar(async () => {
    // Awaited one by one, so the total measures consecutive reads and not parallel ones.
    for (const { texto } of [...casos, ...casos, ...casos]) await ler(texto);
  });
  console.log(`ESTRESSE: ${3 * casos.length} despejos seguidos em ${total} ms`);
  let inteiras = 0;
  for (const entrada of ESTRANHAS) {
    try {
      await ler(entrada);
      // Reached only if the read succeeded; a failure is reported and the loop goes on with the
      // next input.
      inteiras++;
    } catch (erro) {
      console.log(`   quebrou com ${JSON.stringify(entrada.slice(0, 20))} ${(erro as Error).message}`);
    }
  }
  console.log(`ESTRESSE: entradas estranhas sem quebrar: ${inteiras}/${ESTRANHAS.length}`);
  // Resident memory of the whole process, loaded models included, from bytes to units of 2^20.
  console.log(`memória do processo: ${Math.round(process.memoryUsage().rss / 2 ** 20)} MB`);
}
