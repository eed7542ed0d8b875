/** English task assembly: from what the model marked to a to-do line, "Send the deck to Milo (tonight)". */
import { type Cena, prepararCena, soPedeAviso } from './ingles/cena.ts';
import { objetoDaTarefa, oQueDiz, semCoisa } from './ingles/coisa-da-tarefa.ts';
import { AINDA_APONTA, comACoisaNoLugar } from './ingles/no-lugar.ts';
import { limparObjeto } from './ingles/objeto.ts';
import { ehPronome } from './ingles/palavras.ts';
import { pedacos, type TaskPieces } from './ingles/pedacos.ts';
import { oPedido, soAceita } from './ingles/pedido.ts';
import { COM_PREPOSICAO, comPreposicao, ehDireto, pessoaDaTarefa } from './ingles/pessoa.ts';
import { semNomeNoLugarDoVerbo, verboDaMensagem, verboFraco } from './ingles/verbo-da-tarefa.ts';
import type { JanelaLida } from './montagem.ts';
import { conjunto, maiuscula, palavra } from './palavras.ts';
import { maior, softmax, tresCasas } from './sessao.ts';
import type { Verbos } from './verbos.ts';

export { _lema } from './ingles/palavras.ts';
export { type MarkedSpan, pedacos, type TaskPieces } from './ingles/pedacos.ts';
export { verboEm } from './ingles/verbo.ts';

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
  const partes = pedacos(j.offsets, j.seq, j.logitTags.map(maior), j.tagNames, j.ctxTxt, j.msg);
  const tarefa = chance >= limiar ? montarTarefa(partes, j.verbos, j) : '';
  const semObjeto = AINDA_APONTA.test(tarefa) || !partes.objeto.some((o) => o.seg === 1 && !ehPronome(limparObjeto(o.t, false)));
  return { promessa: tarefa !== '', confianca: tresCasas(chance), tarefa, partes, semObjeto, limiar };
}

/** The to-do line of the pieces, or an empty text when they make none. */
export function montarTarefa(marcadas: TaskPieces, verbos: Verbos | null | undefined, { msg = '', ctxTxt = '' } = {}): string {
  const cena = prepararCena(marcadas, verbos, msg, ctxTxt);
  if (soPedeAviso(cena)) return '';
  const avisado = AVISAR.exec(msg)?.[1];
  const tarefa = avisado ? avisarAlguem(cena, avisado) : tarefaDe(cena);
  const jaDiz = !cena.prazo || tarefa.toLowerCase().includes(cena.prazo.toLowerCase());
  return tarefa && !jaDiz ? `${tarefa} (${cena.prazo})` : tarefa;
}

function tarefaDe(cena: Cena): string {
  const outro = oQueDiz(cena, 'get');
  if (outro) return `Get ${outro.quem} ${outro.coisa}`; // "I'll get Leo to change the lock"
  const proprio = verboDaMensagem(cena);
  const pedida = soAceita(cena, proprio) ? oPedido(cena, proprio) : '';
  const escolhido = proprio || verboFraco(cena);
  const dita = pedida || comACoisaNoLugar(cena, escolhido);
  if (dita) return maiuscula(dita);
  if (!escolhido) return semVerbo(cena);

  const dito = oQueDiz(cena, escolhido);
  let objeto = dito?.coisa || objetoDaTarefa(cena, escolhido);
  let pessoa = pessoaDaTarefa(cena, objeto, dito?.quem);
  if (!objeto) [objeto, pessoa] = semCoisa(cena, escolhido, pessoa);
  const verbo = semNomeNoLugarDoVerbo(cena, escolhido, objeto);
  const direto = ehDireto(cena, verbo, objeto);
  return ordenar(verbo, objeto, comPreposicao(pessoa, verbo, cena.msg, direto), direto);
}

/** "leave it with me", "I'll do it tonight", after "the visitors ask about parking permits" */
function semVerbo({ acoes, coisas, coisasDaConversa }: Cena): string {
  const coisa = coisas.length ? '' : coisasDaConversa.at(-1);
  return coisa ? `${acoes.length ? 'Do' : 'Take care of'} ${coisa}` : '';
}

const NOME = "\\p{Lu}[\\p{L}'-]*(?:\\s+\\p{Lu}[\\p{L}'-]*)?";
const AVISAR = palavra(
  `[Ll]et\\s+([Yy]ou|u|ya|[Hh]im|[Hh]er|[Tt]hem|(?:the|my|our)\\s+\\p{L}+(?=\\s+know\\s*(?:$|[.,!?]))|${NOME})\\s+know`,
  '',
);
/** "I'll let you know about the venue"; "I'll check with Ann and let you know" is first of all a check. */
function avisarAlguem(cena: Cena, dito: string): string {
  const quem = /^(?:you|u|ya)$/i.test(dito) ? cena.quemPediu : /^(?:him|her|them)$/i.test(dito) ? '' : dito;
  const coisa = cena.coisas[0] ?? cena.coisasDaConversa.at(-1);
  const avisar = `et ${quem || 'them'} know`;
  const antes = cena.acoes.filter((a) => !/(?:^|\s)(?:let|know)(?:$|\s)/i.test(a.t));
  const tarefa = antes.length ? tarefaDe({ ...cena, acoes: antes }) : '';
  if (tarefa) return `${tarefa} and l${avisar}`;
  return `L${avisar}${coisa ? ` about ${coisa}` : ''}`;
}

/** "Call Milo about the invoice", but "Pay Milo the invoice". */
const COM_ABOUT = conjunto('call ring phone text email message remind ask tell brief update ping nudge chase meet see visit');
function ordenar(verbo: string, objeto: string, pessoa: string, direto: boolean): string {
  const cabeca = maiuscula(!objeto && / (?:on|at|into|for|with|about|up with)$/.test(verbo) ? `${verbo} it` : verbo);
  const [base = '', particula] = cabeca.split(' ');
  const [, pronome, resto] = /^(it|them|him|her)(?:$| (.*))/.exec(objeto) ?? [];
  let partes = particula && pronome ? [base, pronome, particula, resto, pessoa] : [cabeca, objeto, pessoa]; // "take it up with Ann"
  if (/^(?:talk|speak|chat)$/.test(verbo) && objeto && /^(?:to|with) /.test(pessoa))
    partes = [cabeca, pessoa, /^about /i.test(objeto) ? objeto : `about ${objeto}`]; // "have a chat with Phil about the trip"
  if (/^(?:if|whether) /.test(objeto) && pessoa) partes = [cabeca, pessoa, objeto]; // "check with Ann if the room is free"
  if (direto && pessoa && !COM_PREPOSICAO.test(pessoa)) {
    const sobre =
      objeto && COM_ABOUT.has(verbo.replace(/ back$/, '')) && !/^(?:about|on|re|to|if|whether) /i.test(objeto) ? `about ${objeto}` : objeto;
    partes = [cabeca, pessoa, sobre];
  }
  return partes.filter(Boolean).join(' ').replace(/\s+/g, ' ').trim();
}
