/** English task assembly: from what the model marked to a to-do line, "Send the deck to Milo (tonight)". */
import { type Cena, prepararCena, soPedeAviso } from './ingles/cena.ts';
import { SEGUE_COISA } from './ingles/lista.ts';
import { limparObjeto, objetoDepoisDoVerbo } from './ingles/objeto.ts';
import { ehPronome } from './ingles/palavras.ts';
import { pedacos, type TaskPieces } from './ingles/pedacos.ts';
import { COM_PREPOSICAO, comPreposicao, ehACoisa, ehDireto, pessoaDaTarefa } from './ingles/pessoa.ts';
import { semNomeNoLugarDoVerbo, verboDaConversa, verboDaMensagem } from './ingles/verbo-da-tarefa.ts';
import type { JanelaLida } from './montagem.ts';
import { ANTES, conjunto, maiuscula, palavra } from './palavras.ts';
import { maior, softmax, tresCasas } from './sessao.ts';
import type { Verbos } from './verbos.ts';

export { _lema } from './ingles/palavras.ts';
export { type MarkedSpan, pedacos, type TaskPieces } from './ingles/pedacos.ts';
export { verboDoPedido, verboEm } from './ingles/verbo.ts';

export interface LeituraEn {
  promessa: boolean;
  confianca: number;
  tarefa: string;
  partes: TaskPieces;
  semObjeto: boolean; // the message names no thing of its own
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
  const semObjeto = !partes.objeto.some((o) => o.seg === 1 && !ehPronome(limparObjeto(o.t, false)));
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
  const proprio = verboDaMensagem(cena);
  const pedido = verboDaConversa(cena, proprio);
  const escolhido = pedido || proprio;
  if (!escolhido) return '';
  const doPedido = !proprio || pedido !== '';

  const dito = oQueDiz(cena, escolhido);
  let objeto = dito?.coisa || objetoDaTarefa(cena, escolhido, doPedido);
  let pessoa = pessoaDaTarefa(cena, escolhido, objeto, doPedido, dito?.quem);
  if (pessoa && !objeto && cena.pessoas.length)
    if (COM_PREPOSICAO.test(pessoa))
      objeto = APONTA.exec(cena.msg)?.[0] ?? ''; // "raise it with the registrar"
    else if (ehACoisa(escolhido)) [objeto, pessoa] = [cena.aponta || pessoa, '']; // "book Dr Lee", but "we owe Ann a photo, I'll print it"
  if (!objeto && !pessoa && escolhido.includes(' ')) objeto = ENTRE.exec(cena.msg)?.[1]?.toLowerCase() ?? '';
  const verbo = semNomeNoLugarDoVerbo(cena, escolhido, objeto);
  const direto = ehDireto(cena, verbo, objeto);
  return ordenar(verbo, objeto, comPreposicao(pessoa, verbo, cena.msg, direto), direto);
}

/** "him" in "pick him up" */
const ENTRE = /\s(it|them|him|her)\s+(?:up|out|off|down|back|over|through)(?![\p{L}'])/iu;
const APONTA = /(?<!\S)(?:it|them)(?=\s+(?:(?:up|over|out|back)\s+)?(?:with|to|for|from|past|by)\s)/i;
/** "at the station" in "I'll drop you at the station", "them at mum's" in "drop them at mum's" */
function paraOnde({ msg, acoes, pessoas, prazo }: Cena): string {
  const ultima = acoes.at(-1);
  const depois = ultima && !pessoas.length ? msg.slice(ultima.fim).replace(prazo, '') : '';
  const [pronome = ''] = /^\s+(?:you|u|us|it|him|her|them)(?=\s)/i.exec(depois) ?? [];
  const onde = SEGUE_COISA.exec(depois.slice(pronome.length))?.[0] ?? '';
  return onde && (/you|u|us/i.test(pronome) ? onde : pronome + onde).trim();
}

/** The thing that the message names: "the kettle on" in "put the kettle on", "the roof" for "look at" in "look at the roof". */
function comFim({ coisas: [coisa = ''], msg, prazo }: Cena, verbo: string): string {
  const lugar = coisa ? msg.indexOf(coisa) : -1;
  const fim = lugar < 0 ? '' : (/^\s+(?:in|on)(?=\s*(?:[.,;!?]|$))/i.exec(msg.slice(lugar + coisa.length).replace(prazo, ''))?.[0] ?? '');
  const [preposicao = ''] = coisa.split(' ', 1);
  return (verbo.endsWith(` ${preposicao}`) ? coisa.slice(preposicao.length + 1) : coisa) + fim;
}

const COM_ON = /^(?:get back|call back|follow up)$/;
function objetoDaTarefa(cena: Cena, verbo: string, doPedido: boolean): string {
  const seguinte = (solto: boolean) => (doPedido || cena.marcouCoisa ? '' : objetoDepoisDoVerbo(cena.limpa, verbo, cena.verbos, solto));
  const objeto =
    comFim(cena, verbo) || seguinte(false) || cena.coisasDaConversa.at(-1) || seguinte(true) || (doPedido ? '' : paraOnde(cena));
  if (!COM_ON.test(verbo)) return objeto;
  return objeto && !/^(?:the )?(?:status|answer|reply)/i.test(objeto) ? `on ${objeto}` : '';
}

const QUANDO =
  /\s(?:first thing|tomorrow|today|tonight|asap|later|this|next|by|before|after|(?:on|at)(?=\s+(?:\d|noon|half|lunch|the \d|mon|tue|wed|thu|fri|sat|sun)))(?![\p{L}\p{N}_])/iu;
/** "ask Milo to book the room", "see if Ann has the key": what follows is the thing. */
function oQueDiz({ limpa, prazo }: Cena, verbo: string): { quem: string; coisa: string } | null {
  const quem = /^(?:ask|tell|remind)$/.test(verbo) ? "([\\p{L}'-]+(?:\\s+[\\p{L}'-]{2,})?)\\s+" : /^(?:see|check)$/.test(verbo) ? '()' : '';
  const m = quem && new RegExp(`${ANTES}${verbo}\\s+${quem}(to|if|whether)\\s+([^.,;!?]{3,70})`, 'iu').exec(limpa.replace(prazo, ''));
  if (!m || /^(?:me|us)(?!\S)/i.test(m[1]!)) return null;
  const coisa = m[3]!.slice(0, QUANDO.exec(m[3]!)?.index).trim();
  return { quem: m[1]!, coisa: coisa && `${m[2]!.toLowerCase()} ${coisa}` };
}

const NOME = "\\p{Lu}[\\p{L}'-]*(?:\\s+\\p{Lu}[\\p{L}'-]*)?";
const AVISAR = palavra(`[Ll]et\\s+([Yy]ou|u|ya|[Hh]im|[Hh]er|[Tt]hem|${NOME})\\s+know`, '');
/** "I'll let you know about the venue"; "I'll check with Ann and let you know" is first of all a check. */
function avisarAlguem(cena: Cena, dito: string): string {
  const quem = /^(?:you|u|ya)$/i.test(dito) ? cena.quemPediu : /^(?:him|her|them)$/i.test(dito) ? '' : dito;
  const coisa = cena.coisas[0] ?? cena.coisasDaConversa.at(-1);
  const avisar = `et ${quem || 'them'} know`;
  if (coisa) return `L${avisar} about ${coisa}`;
  const antes = cena.acoes.filter((a) => !/(?:^|\s)(?:let|know)(?:$|\s)/i.test(a.t));
  const tarefa = antes.length ? tarefaDe({ ...cena, acoes: antes }) : '';
  return tarefa ? `${tarefa} and l${avisar}` : `L${avisar}`;
}

/** "Call Milo about the invoice", but "Pay Milo the invoice". */
const COM_ABOUT = conjunto('call ring phone text email message remind ask tell brief update ping nudge chase meet see visit');
function ordenar(verbo: string, objeto: string, pessoa: string, direto: boolean): string {
  const cabeca = maiuscula(!objeto && / (?:on|at|into|for|with|about|up with)$/.test(verbo) ? `${verbo} it` : verbo);
  const [base = '', particula] = cabeca.split(' ');
  let partes = particula && /^(?:it|them|him|her)$/.test(objeto) ? [base, objeto, particula, pessoa] : [cabeca, objeto, pessoa]; // "take it up with"
  if (direto && pessoa && !COM_PREPOSICAO.test(pessoa)) {
    const sobre = objeto && COM_ABOUT.has(verbo) && !/^(?:about|on|re|to|if|whether) /i.test(objeto) ? `about ${objeto}` : objeto;
    partes = [cabeca, pessoa, sobre];
  }
  return partes.filter(Boolean).join(' ').replace(/\s+/g, ' ').trim();
}
