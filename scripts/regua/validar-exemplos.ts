// Judges pasted training examples for the Portuguese radar model; only right ones pass, and none that a proof set resembles:
// `node scripts/run.mjs scripts/regua/validar-exemplos.ts pasted.jsonl [output.jsonl]`.
import { readFileSync, writeFileSync } from 'node:fs';
import { semAcento, separar } from '../../desktop/osterlo/palavras.ts';
import { casosPt, provaV2 } from './casos.ts';
import { normalizar, parecidas, prepararMensagem } from './parecidas.ts';

/**
 * Sorts pasted JSON lines into approved training examples and counted refusals. Each line is
 * parsed and judged by julgar, which finds every marked span in the message or its context and
 * throws a Recusa at the first broken rule. What survives is checked for repetition and then for
 * likeness to the proof messages, so that the proof stays unseen in training. Only then is it
 * approved, reported and, if an output is named, written.
 */
const PAPEIS = ['acao', 'objeto', 'pessoa', 'prazo'] as const;
type Papel = (typeof PAPEIS)[number];
type Onde = 'msg' | number;
/**
 * ini and fim are offsets into the message, or into the context line that onde numbers; fim is the
 * position after the last character. null means that the role isn't there.
 */
type Trecho = { t: string; onde: Onde; ini: number; fim: number } | null;
type Item = { tarefa: string; verbo: string } & Record<Papel, Trecho>;
interface Exemplo {
  msg: string;
  ctx: string[];
  promessa: boolean;
  itens: Item[];
  jeito: string;
  estilo: string;
  ambigua: boolean;
}
/** Why a line doesn't pass. */
class Recusa extends Error {}

/**
 * The "?" also stands for any style that isn't in this list, and the report prints the styles in
 * this order.
 */
const ESTILOS = ['certinho', 'emendado', 'torto', '?'];
/**
 * A single word, with "-se" allowed after it: "ligar", "pôr" and "lembrar-se" pass, "ligo" and
 * "ligar para" don't.
 */
const INFINITIVO = /^[a-zà-ú]+(?:ar|er|ir|or|ôr)(?:-se)?$/i;
const temTexto = (valor: unknown): valor is string => typeof valor === 'string' && valor.trim() !== '';
/**
 * The reason doubles as the key under which main counts refusals, so it should stay free of text
 * from the example, or each line would get a row of its own.
 */
const exigir = (condicao: boolean, motivo: string) => {
  if (!condicao) throw new Recusa(motivo);
};

/**
 * The result is an exit status: 1 only when no input is named. Refused lines still end in 0, as
 * they are an expected outcome.
 */
export function main([entrada, saida]: string[], { log = console.log as (linha: string) => unknown } = {}): number {
  if (!entrada) {
    log('uso: node scripts/run.mjs scripts/regua/validar-exemplos.ts <colado.jsonl> [saida.jsonl]');
    return 1;
  }
  // Prepared once, before the loop, because each new example is compared with these messages.
  const provas = [...casosPt(), ...provaV2()].map(({ msg }) => prepararMensagem(msg));
  const linhas = readFileSync(entrada, 'utf8')
    .split(/\r?\n/)
    .map((linha) => linha.trim())
    .filter((linha) => linha.startsWith('{'));
  const recusas = new Map<string, number>();
  const vistas = new Set<string>();
  const aprovados: Exemplo[] = [];
  let [repetidas, iguaisAProva] = [0, 0];
  for (const linha of linhas) {
    try {
      const exemplo = julgar(lerJson(linha));
      // The context is part of the key, so the same message in another conversation isn't a
      // repetition.
      const chave = `${normalizar(exemplo.msg)}|${exemplo.ctx.map(normalizar).join('|')}`;
      if (vistas.has(chave)) {
        repetidas++;
        continue;
      }
      // Noted before the comparison with the proof, so a second copy of a line that resembles it
      // counts as repeated and not as another likeness.
      vistas.add(chave);
      const mensagem = prepararMensagem(exemplo.msg);
      if (provas.some((prova) => parecidas(mensagem, prova))) iguaisAProva++;
      else aprovados.push(exemplo);
    } catch (erro) {
      // Only a Recusa is a verdict on the line; any other error stops the run.
      if (!(erro instanceof Recusa)) throw erro;
      recusas.set(erro.message, (recusas.get(erro.message) ?? 0) + 1);
    }
  }
  relatar({ entrada, encontradas: linhas.length, aprovados, repetidas, iguaisAProva, recusas }, log);
  if (saida) {
    // Replaces what the file held before. With nothing approved it holds a single line break.
    writeFileSync(saida, `${aprovados.map((exemplo) => JSON.stringify(exemplo)).join('\n')}\n`);
    log(`\n   salvo: ${saida}`);
  }
  log('');
  return 0;
}

function lerJson(linha: string): any {
  try {
    // A line copied out of a JSON array ends in a comma, which JSON.parse would refuse.
    return JSON.parse(linha.replace(/,$/, ''));
  } catch {
    throw new Recusa('JSON inválido');
  }
}

/** The example with every marked span found, or a refusal for the first rule that it breaks. */
export function julgar(linha: any): Exemplo {
  const { msg, promessa, itens, jeito, estilo, ambigua } = linha;
  // A ctx that isn't an array is taken as no context and doesn't refuse the example.
  const ctx: string[] = Array.isArray(linha.ctx) ? linha.ctx : [];
  exigir(temTexto(msg), 'msg vazia');
  exigir(ctx.length <= 4 && ctx.every((fala) => typeof fala === 'string'), 'ctx fora do formato');
  exigir(typeof promessa === 'boolean', 'promessa não é true/false');
  // Must come before the rules on length and the map below, which need an array.
  exigir(Array.isArray(itens), 'itens ausente');
  exigir(!promessa || itens.length > 0, 'promessa sem item');
  // Together with the rule above: a promise has at least one item, and anything else has none.
  exigir(promessa || itens.length === 0, 'não-promessa com item');
  const limpos = itens.map((item: any) => julgarItem(item, msg, ctx));
  // The own lines lose their five-character "Você:" and their accents. If there are any, one must
  // begin with the message: with "Você: vou ligar amanhã", "vou ligar" passes and "ligar amanhã"
  // is refused.
  const proprias = ctx.filter((fala) => fala.startsWith('Você:')).map((fala) => semAcento(fala.slice(5).trimStart()));
  exigir(
    !proprias.length || proprias.some((fala) => fala.startsWith(semAcento(msg.trim()))),
    'cortada: a linha "Você:" não começa com a mensagem',
  );
  // Builds a new object, so unknown fields are dropped. A missing jeito or an unknown estilo
  // becomes "?", and ambigua holds only for a real true.
  return {
    msg,
    ctx,
    promessa,
    itens: limpos,
    jeito: String(jeito ?? '').trim() || '?',
    estilo: ESTILOS.includes(estilo) ? estilo : '?',
    ambigua: ambigua === true,
  };
}

function julgarItem(item: any, msg: string, ctx: string[]): Item {
  exigir(temTexto(item?.tarefa), 'item sem tarefa');
  const tarefa = item.tarefa.trim();
  const verbo = typeof item.verbo === 'string' ? item.verbo.trim() : '';
  exigir(INFINITIVO.test(verbo), 'verbo não está no infinitivo');
  exigir(separar(tarefa).length <= 16, 'tarefa longa demais');
  // Only acao is required; each of the other roles may be null.
  const trechos = PAPEIS.map((papel) => [papel, localizar(item[papel], msg, ctx, papel, papel === 'acao')] as const);
  return { tarefa, verbo: verbo.toLowerCase(), ...(Object.fromEntries(trechos) as Record<Papel, Trecho>) };
}

/**
 * Turns a quoted piece into offsets, which are worked out here and never taken from the input. In
 * "vou ligar pra Ana" the piece "ligar" gives ini 4 and fim 9.
 */
export function localizar(marca: any, msg: string, ctx: string[], papel: string, obrigatorio: boolean): Trecho {
  if (marca === null || marca === undefined) {
    exigir(!obrigatorio, `${papel} faltando`);
    return null;
  }
  exigir(temTexto(marca.t), `${papel} mal formado`);
  const { t, onde } = marca;
  // The bounds check is what lets the next step index ctx without a test for undefined.
  exigir(onde === 'msg' || (Number.isInteger(onde) && onde >= 0 && onde < ctx.length), `${papel}: "onde" inválido`);
  // An exact search, accents and capitals included; if the piece occurs more than once, the first
  // place is taken.
  const ini = (onde === 'msg' ? msg : ctx[onde]!).indexOf(t);
  exigir(ini >= 0, `${papel}: trecho não existe onde a IA disse`);
  return { t, onde, ini, fim: ini + t.length };
}

interface Resultado {
  entrada: string;
  encontradas: number;
  aprovados: Exemplo[];
  repetidas: number;
  iguaisAProva: number;
  recusas: Map<string, number>;
}
function relatar({ entrada, encontradas, aprovados, repetidas, iguaisAProva, recusas }: Resultado, log: (linha: string) => unknown) {
  const linha = (rotulo: string, valor: string | number) => log(`   ${rotulo.padEnd(26)} ${valor}`);
  const entradas = (contagem: Map<string, number>, quantas = Infinity) => {
    const maisPrimeiro = [...contagem].sort(([, a], [, b]) => b - a).slice(0, quantas);
    for (const [nome, vezes] of maisPrimeiro) log(`     ${String(vezes).padStart(4)}  ${nome}`);
  };
  // Ambiguous examples are left out of the promise counts only; the jeitos, styles and verbs below
  // include them.
  const principais = aprovados.filter(({ ambigua }) => !ambigua);
  const promessas = principais.filter(({ promessa }) => promessa).length;
  const itens = aprovados.flatMap((exemplo) => exemplo.itens);
  // An absent span gives undefined here and so counts as not in the context.
  const noContexto = (trecho: Trecho) => typeof trecho?.onde === 'number';

  log(`\nJUIZ DOS EXEMPLOS · ${entrada}`);
  linha('linhas JSON encontradas:', encontradas);
  linha('aprovadas:', `${aprovados.length} (${encontradas ? Math.round((100 * aprovados.length) / encontradas) : 0}%)`);
  log(
    `   promessas ${promessas} · não-promessas ${principais.length - promessas} · ambíguas ${aprovados.length - principais.length} (ambíguas ficam fora do treino principal)`,
  );
  linha('repetidas removidas:', repetidas);
  linha('parecidas com a régua:', `${iguaisAProva} (removidas: a régua continua sendo prova)`);
  if (recusas.size) {
    log('   recusadas por:');
    entradas(recusas);
  }
  const jeitos = new Map<string, number>();
  for (const { jeito } of aprovados) jeitos.set(jeito, (jeitos.get(jeito) ?? 0) + 1);
  log(`   jeitos diferentes: ${jeitos.size}`);
  entradas(jeitos, 30);
  log('   estilos (promessas / total):');
  for (const estilo of ESTILOS) {
    const dele = aprovados.filter((exemplo) => exemplo.estilo === estilo);
    const nome = estilo === '?' ? 'sem estilo marcado' : estilo;
    if (dele.length) log(`     ${dele.length}  ${nome}  (${dele.filter(({ promessa }) => promessa).length} promessas)`);
  }
  log(`   verbos diferentes: ${new Set(itens.map(({ verbo }) => verbo)).size}`);
  // Counts examples, not items: one with two such items adds 1. Spans of acao and prazo in the
  // context don't matter here.
  const deFora = aprovados.filter((exemplo) => exemplo.itens.some(({ objeto, pessoa }) => noContexto(objeto) || noContexto(pessoa)));
  log(`   com o objeto/pessoa vindo do contexto: ${deFora.length}`);
}
