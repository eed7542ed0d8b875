// How much the radar gets right, and which way of phrasing it loses:
// `node scripts/run.mjs scripts/regua/regua.ts [--ia] [--reais] [--json file]`. With --ia every message costs a call of the cloud model.
import { writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { errorText } from '../../desktop/files/error-text.ts';
import { semAcento } from '../../desktop/osterlo/palavras.ts';
import { casosPt, type RadarRulerCase } from './casos.ts';
import { cobertura } from './cobertura.ts';
import { filtrar } from './filtro.ts';
import { escreverFora } from './fora-do-projeto.ts';
import { chaveDaNuvem, criarNuvem } from './nuvem.ts';
import { type CapturaRevisada, capturasRevisadas, livroDeCompromissos } from './reais.ts';

/**
 * Measures how well the radar's filter tells promises from other talk, and how well a cloud model
 * then writes them as tasks. Each labelled case is judged once with filtrar, and that list feeds
 * the counting, the grouping and the printing; ambiguous cases are split off first and stay out of
 * the score. One cloud function is made at most and handed first to lerPromessas, then to
 * lerReais, and both stop asking it at the first error. Without it lerReais still runs the filter
 * over the reviewed captures. Only the counts of those captures come back to main, while their
 * texts go to a file apart.
 */
type Julgado = { caso: RadarRulerCase } & ReturnType<typeof filtrar>;
type Nuvem = ReturnType<typeof criarNuvem>;
type Escrever = (linha: string) => unknown;

/**
 * An empty whole gives 0% instead of NaN, so a group without cases can still be printed; 2 of 3
 * gives 67%.
 */
const porcento = (parte: number, todo: number) => `${todo ? Math.round((100 * parte) / todo) : 0}%`;
const rotulo = (promessa: boolean) => (promessa ? 'promessa' : 'não é');

export async function main(args: string[], { env = process.env, log = console.log as Escrever } = {}) {
  const comIA = args.includes('--ia');
  // The key is looked up in the env that was passed in but set on the real process, where it stays
  // after main returns.
  if (comIA) process.env.GEMINI_API_KEY = chaveDaNuvem(env); // where the service's handler looks
  const nuvem = comIA ? criarNuvem('a IA') : null;
  // With --json as the last argument this is undefined, and nothing is saved.
  const arquivo = args.includes('--json') ? args[args.indexOf('--json') + 1] : undefined;

  const julgados = casosPt().map((caso) => ({ caso, ...filtrar(caso.msg, caso.ctx) }));
  const principais = julgados.filter(({ caso }) => !caso.ambigua);
  const ambiguas = julgados.filter(({ caso }) => caso.ambigua);
  const filtro = contar(principais);
  const porJeito = agrupar(principais);
  log(`\nRÉGUA DO RADAR · português · ${principais.length} mensagens (+ ${ambiguas.length} ambíguas à parte)\n`);
  mostrarFiltro(filtro, porJeito, ambiguas, log);

  // vp + fn is the number of all unambiguous promises, lost ones included, so the end-to-end rate
  // also pays for what the filter stopped.
  const ia = nuvem ? await lerPromessas(nuvem, principais, filtro.vp + filtro.fn, log) : [];
  const reais = args.includes('--reais') ? await lerReais(nuvem, env, log) : null;
  if (arquivo) {
    // JSON.stringify would write a Map as {}, so it becomes a plain object here; the erros lists
    // are left out of it.
    const resumo = Object.fromEntries([...porJeito].map(([jeito, { total, certos }]) => [jeito, { total, certos }]));
    writeFileSync(arquivo, JSON.stringify({ quando: new Date().toISOString(), filtro, porJeito: resumo, ia, reais }, null, 2));
    log(`\nsalvo em ${arquivo}`);
  }
  log('');
}

/**
 * Right in two ways: a promise that passes, or another message that is stopped.
 */
const acertou = ({ caso, passa }: Julgado) => caso.promessa === passa;

/**
 * The first letter says whether the filter was right (v) or wrong (f), the second whether it let
 * the message pass (p) or not (n). So fn counts lost promises and fp the talk that passes.
 */
function contar(julgados: Julgado[]) {
  const quantos = (promessa: boolean, passa: boolean) => julgados.filter((j) => j.caso.promessa === promessa && j.passa === passa).length;
  return { vp: quantos(true, true), fn: quantos(true, false), fp: quantos(false, true), vn: quantos(false, false) };
}

/**
 * Groups keep the order in which their jeito first appears, and a group takes its promessa from
 * its first case. A group exists only once it has a case, so total is at least 1 and the divisions
 * by it further on hold.
 */
function agrupar(julgados: Julgado[]) {
  const grupos = new Map<string, { promessa: boolean; total: number; certos: number; erros: Julgado[] }>();
  for (const julgado of julgados) {
    const { jeito, promessa } = julgado.caso;
    const grupo = grupos.get(jeito) ?? { promessa, total: 0, certos: 0, erros: [] };
    grupos.set(jeito, grupo);
    grupo.total++;
    if (acertou(julgado)) grupo.certos++;
    else grupo.erros.push(julgado);
  }
  return grupos;
}

function mostrarFiltro(
  { vp, fn, fp, vn }: ReturnType<typeof contar>,
  porJeito: ReturnType<typeof agrupar>,
  ambiguas: Julgado[],
  log: Escrever,
) {
  const linha = (nome: string, resto: string) => log(`   ${nome.padEnd(30)}${resto}`);
  log('1. FILTRO DO COMPUTADOR (decide o que chega à IA)');
  linha('promessas que passam:', `${vp} de ${vp + fn}  (${porcento(vp, vp + fn)})   <- as que morrem aqui ninguém vê`);
  linha('conversas barradas:', `${vn} de ${vn + fp}  (${porcento(vn, vn + fp)})`);
  linha('conversas que passam à toa:', `${fp}  (cada uma vira uma chamada de IA)\n`);

  log('   por jeito de escrever:');
  // Sorts a copy: promises before the rest, and within each kind the lowest share of right answers
  // first, so 3 of 10 stands above 9 of 10.
  const piorPrimeiro = [...porJeito].sort(
    ([, a], [, b]) => Number(b.promessa) - Number(a.promessa) || a.certos / a.total - b.certos / b.total,
  );
  for (const [jeito, { promessa, total, certos }] of piorPrimeiro) {
    // Ten cells in all: 7 of 9 rounds 7.8 up to 8 full blocks, and two dots fill the rest.
    const barra = '█'.repeat(Math.round((10 * certos) / total)).padEnd(10, '·');
    log(`   ${rotulo(promessa).padEnd(8)}  ${barra} ${String(certos).padStart(2)}/${String(total).padEnd(2)}  ${jeito}`);
  }
  log('\n   o que ele erra:');
  for (const [jeito, { erros }] of piorPrimeiro)
    for (const { caso, texto, evento } of erros) {
      // The filter may hand on a text other than the message itself; it is shown only when the two
      // differ.
      const completou = texto === caso.msg ? '' : `  (completou: "${texto}")`;
      // Only wrong verdicts are in erros, so the label alone tells the kind of error: a promise
      // here was stopped, anything else here was let through.
      log(`   ${caso.promessa ? 'PERDEU ' : 'PEGOU  '} [${jeito}] "${caso.msg}"${completou}  -> ${evento}`);
    }
  if (ambiguas.length) log('\n   ambíguas (fora da nota):');
  for (const { caso, passa } of ambiguas) log(`   ${passa ? 'passa ' : 'barra '} "${caso.msg}"  (rótulo: ${rotulo(caso.promessa)})`);
}

async function lerPromessas(nuvem: Nuvem, principais: Julgado[], promessas: number, log: Escrever) {
  // A promise that the filter stopped would never reach the model, so it isn't sent here; messages
  // that aren't promises are left out too.
  const alvos = principais.filter(({ caso, passa }) => caso.promessa && passa);
  const lidas: { id: string; jeito: string; msg: string; tarefa: string; faltou: string[] }[] = [];
  log(`\n2. IA ESCREVENDO A TAREFA (${alvos.length} promessas que o filtro deixou passar)`);
  for (const { caso, texto, confianca } of alvos) {
    let tarefa: string;
    try {
      // Several tasks become one string, so a key word may stand in any of them, and no task at
      // all gives an empty string. Any confidence other than high goes out as medium.
      tarefa = (await nuvem(texto, caso.ctx ?? [], '', confianca === 'high' ? 'high' : 'medium')).join(' | ');
    } catch (erro) {
      log(`   ERRO ${(erro as Error).message}`);
      // One failed call ends the reading, but what was read before it is still scored and
      // returned.
      break;
    }
    // Both sides lose their accents before the search. A case without chave can miss nothing, so
    // any task that isn't empty counts as complete for it.
    const faltou = (caso.chave ?? []).filter((chave) => !semAcento(tarefa).includes(semAcento(chave)));
    lidas.push({ id: caso.id, jeito: caso.jeito, msg: caso.msg, tarefa, faltou });
    const nota = !tarefa ? 'NADA ' : faltou.length ? 'FALTA' : 'ok   ';
    log(`   ${nota} "${caso.msg}" -> ${tarefa || '(nenhuma tarefa)'}${faltou.length ? `   falta: ${faltou.join(', ')}` : ''}`);
  }
  const completas = lidas.filter(({ tarefa, faltou }) => tarefa && !faltou.length).length;
  log(`\n   tarefas completas (objeto e pessoa certos): ${completas} de ${lidas.length} (${porcento(completas, lidas.length)})`);
  // The two rates divide by different wholes. With 50 promises, 40 of them past the filter and
  // read, and 30 complete, the line above says 75% and this one 60%.
  log(`   DE PONTA A PONTA: de ${promessas} promessas, ${completas} viram tarefa bem escrita (${porcento(completas, promessas)})`);
  return lidas;
}

async function lerReais(nuvem: Nuvem | null, env: NodeJS.ProcessEnv, log: Escrever) {
  const livro = livroDeCompromissos(env);
  let capturas: CapturaRevisada[];
  try {
    capturas = capturasRevisadas(livro);
  } catch (erro) {
    log(`\n3. CASOS REAIS: não consegui ler ${livro} (${errorText(erro, 500)})`);
    // An unreadable book costs only this section: main goes on and saves reais as null.
    return null;
  }
  const julgadas = capturas.map((captura) => ({
    captura,
    promessa: captura.reviewStatus === 'accepted',
    ...filtrar(captura.evidence),
  }));
  const aceitas = julgadas.filter(({ promessa }) => promessa).length;
  const passam = julgadas.filter(({ passa }) => passa).length;
  log(`\n3. CASOS REAIS (você já julgou ${julgadas.length}: ${aceitas} eram promessa, ${julgadas.length - aceitas} não eram)`);
  log(`   o filtro de hoje deixaria passar ${passam} de ${julgadas.length}`);
  log('   (todas já tinham passado pelo filtro quando aconteceram: isto trava mudanças que percam o que antes pegava)');
  // Without the model only the printed filter figures exist, and the caller gets null as it does
  // for an unreadable book.
  if (!nuvem) return null;

  // These entries hold real message texts, so they go to escreverFora alone; main receives resumo,
  // which has nothing but counts.
  const todos: { promessa: boolean; criou: boolean; cobertura: number; msg: string; sua: string; ia: string }[] = [];
  log('\n   IA nos seus casos (sem as linhas da conversa, que nunca foram guardadas):');
  for (const { captura, promessa, texto, confianca } of julgadas) {
    try {
      const tarefas = await nuvem(texto, [], captura.person ?? '', confianca === 'high' ? 'high' : 'medium');
      const sua = captura.text ?? '';
      // The best of the written tasks counts. The leading 0 matters when there are none, as
      // Math.max of nothing is -Infinity. A rejected capture has no wanted task to compare with
      // and gets 0.
      const melhor = promessa ? Math.max(0, ...tarefas.map((tarefa) => cobertura(sua, tarefa))) : 0;
      todos.push({
        promessa,
        criou: tarefas.length > 0,
        cobertura: Math.round(100 * melhor) / 100,
        msg: captura.evidence,
        sua,
        ia: tarefas.join(' | '),
      });
    } catch (erro) {
      log(`   ERRO ${(erro as Error).message}`);
      // The percentages below still divide by all the accepted or rejected captures, so those not
      // reached after an error count as not achieved.
      break;
    }
  }
  // Compares the value already rounded to two decimals, so 0.496 was stored as 0.5 and is enough.
  const parecida = (lido: (typeof todos)[number]) => lido.criou && lido.cobertura >= 0.5;
  const resumo = {
    aceitas,
    criouAc: todos.filter((lido) => lido.promessa && lido.criou).length,
    boaAc: todos.filter((lido) => lido.promessa && parecida(lido)).length,
    recusadas: julgadas.length - aceitas,
    barrouRe: todos.filter((lido) => !lido.promessa && !lido.criou).length,
  };
  const { criouAc, boaAc, recusadas, barrouRe } = resumo;
  log(
    `   das ${aceitas} que você aceitou: a IA criou tarefa em ${criouAc} (${porcento(criouAc, aceitas)}); parecida com a SUA versão em ${boaAc} (${porcento(boaAc, aceitas)})`,
  );
  log(`   das ${recusadas} que você recusou: a IA não criou tarefa em ${barrouRe} (${porcento(barrouRe, recusadas)})`);

  // An accepted capture disagrees when no task, or an unlike one, was written; a rejected one when
  // any task was.
  const discordancias = todos.filter((lido) => (lido.promessa ? !parecida(lido) : lido.criou));
  // REGUA_REAIS_OUT names the whole file, while the other settings name only the folder that
  // regua-reais.json goes into.
  const saida = env.REGUA_REAIS_OUT || join(env.TEMP || env.TMPDIR || tmpdir(), 'regua-reais.json');
  escreverFora(saida, { quando: new Date().toISOString(), discordancias, todos }, 2);
  log(`   ${discordancias.length} discordâncias, com o texto de cada uma, em ${saida} (só no seu PC, fora do projeto)`);
  return resumo;
}
