/** English task assembly: the deed as it was said, by the person or by who asked: "Send the deck to Milo (tonight)". */

import { type Cena, prepararCena } from './ingles/cena.ts';
import { comoTarefa, soAponta } from './ingles/coisa.ts';
import { feitoDaConversa, feitoDaMensagem } from './ingles/feito.ts';
import { pedacos, type TaskPieces } from './ingles/pedacos.ts';
import type { JanelaLida } from './montagem.ts';
import { maiuscula, palavra } from './palavras.ts';
import { maior, softmax, tresCasas } from './sessao.ts';
import type { Verbos } from './verbos.ts';

export { type MarkedSpan, pedacos, type TaskPieces } from './ingles/pedacos.ts';

export interface LeituraEn {
  promessa: boolean;
  confianca: number;
  tarefa: string;
  partes: TaskPieces;
  semObjeto: boolean; // the message names no thing of its own, or not all of them
  limiar: number;
}
interface JanelaEmIngles extends JanelaLida {
  tagNames: readonly string[];
  limiar?: number;
}

export function interpretar(j: JanelaEmIngles): LeituraEn {
  if (!Array.isArray(j.tagNames)) throw new Error('cabeca.json: radar_tags missing');
  const limiar = j.limiar ?? 0.5;
  const chance = softmax(j.logitPromessa)[1]!;
  const tags = j.logitTags.map(maior);
  const partes = pedacos(j.offsets, j.seq, tags, j.tagNames, j.ctxTxt, j.msg);
  const tarefa = chance >= limiar ? montarTarefa(partes, j.verbos, j) : '';
  const semObjeto = soAponta(tarefa) || !partes.objeto.some((o) => o.seg === 1 && !soAponta(`x ${o.t}`));
  return { promessa: tarefa !== '', confianca: tresCasas(chance), tarefa, partes, semObjeto, limiar };
}

/** The to-do line of the pieces, or an empty text when they make none. */
export function montarTarefa(marcadas: TaskPieces, verbos: Verbos | null | undefined, { msg = '', ctxTxt = '' } = {}): string {
  const cena = prepararCena(marcadas, verbos, msg, ctxTxt);
  if (ME_AVISA.test(msg) && !AVISO_VOCE.test(msg) && cena.acoes.every((a) => ME_AVISA.test(a.t))) return '';
  const avisado = AVISAR.exec(msg)?.[1];
  const tarefa = avisado ? avisarAlguem(cena, avisado) : tarefaDe(cena);
  const jaDiz = !cena.prazo || tarefa.toLowerCase().includes(cena.prazo.toLowerCase());
  return tarefa && !jaDiz ? `${tarefa} (${cena.prazo})` : tarefa;
}

function tarefaDe(cena: Cena): string {
  const proprio = feitoDaMensagem(cena);
  const pedido = feitoDaConversa(cena, proprio);
  if (pedido) return maiuscula(comoTarefa(cena, pedido, true));
  if (proprio) return maiuscula(comoTarefa(cena, proprio, false));
  const coisa = cena.coisas.length ? '' : cena.coisasDaConversa.at(-1); // "leave it with me", after "the bins are full"
  return coisa ? `Take care of ${coisa}` : '';
}

/** "let me know" asks the other side. */
const ME_AVISA = palavra('let (?:me|us) know');
const AVISO_VOCE = palavra("(?:i'll|ill|i will|will|gonna) [^.?!]*let (?:you|u) know");
const NOME = "\\p{Lu}[\\p{L}'-]*(?:\\s+\\p{Lu}[\\p{L}'-]*)?";
const AVISAR = palavra(
  `[Ll]et\\s+([Yy]ou|u|ya|[Hh]im|[Hh]er|[Tt]hem|(?:the|my|our)\\s+\\p{L}+(?=\\s+know\\s*(?:$|[.,!?]))|${NOME})\\s+know`,
  '',
);
/** "I'll let you know about the venue"; "I'll check with Ann and let you know" is first of all a check. */
function avisarAlguem(cena: Cena, dito: string): string {
  const quem = /^(?:you|u|ya)$/i.test(dito) ? cena.linha.quem : /^(?:him|her|them)$/i.test(dito) ? '' : dito;
  const coisa = cena.coisas[0] ?? cena.coisasDaConversa.at(-1);
  const avisar = `et ${quem || 'them'} know`;
  const antes = cena.acoes.filter((a) => !/(?:^|\s)(?:let|know)(?:$|\s)/i.test(a.t));
  const tarefa = antes.length ? tarefaDe({ ...cena, acoes: antes }) : '';
  if (tarefa) return `${tarefa} and l${avisar}`;
  return `L${avisar}${coisa ? ` about ${coisa}` : ''}`;
}
