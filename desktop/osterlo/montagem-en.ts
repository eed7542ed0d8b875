/** English task assembly: from what the model marked to a to-do line, "Send the deck to Milo (tonight)". */
import { comListas } from './ingles/lista.ts';
import { limparObjeto, objetoDepoisDoVerbo } from './ingles/objeto.ts';
import { _lema, DETERMINANTE, ehPronome, strip, words } from './ingles/palavras.ts';
import { type MarkedSpan, pedacos, type TaskPieces } from './ingles/pedacos.ts';
import { verboDoPedido, verboDoSpan, verboEm } from './ingles/verbo.ts';
import type { JanelaLida } from './montagem.ts';
import { ANTES, conjunto, DEPOIS, escapar, maiuscula, palavra } from './palavras.ts';
import { SEP_CTX } from './preparar.ts';
import { maior, softmax, tresCasas } from './sessao.ts';
import type { Verbos } from './verbos.ts';

export { _lema } from './ingles/palavras.ts';
export { type MarkedSpan, pedacos, type TaskPieces } from './ingles/pedacos.ts';
export { verboDoPedido, verboEm } from './ingles/verbo.ts';

const frases = (lista: string) => new Set(lista.split(',').map((f) => f.trim()));
/** The person follows with no word before it: "Call Milo". */
const DIRETO = frases(
  'call,email,text,message,ring,phone,remind,ask,tell,help,meet,invite,notify,thank,brief,contact,update,ping,pay,nudge,chase,cover,loop,call back,get back,follow up,reply,respond,answer,join,visit,see',
);
const COM_TO = conjunto(
  'send give show pass hand lend forward return bring share deliver sign submit resend mail post introduce explain present talk speak write get email text message',
);
const COM_WITH = frases('check,confirm,coordinate,talk,speak,sync,discuss,catch up,sort,work,follow,meet,chat,go over,go through');
/** "Call Milo about the invoice", but "Pay Milo the invoice". */
const COM_ABOUT = conjunto('call ring phone text email message remind ask tell brief update ping nudge chase meet see visit');
const COM_ON = frases('get back,call back,follow up');

const UNIDADE = 'secs?|seconds?|mins?|minutes?|moment|mo|bit|while|chance|hours?|hrs?';
/** Chat fillers: "give me two minutes" is no task. */
const ENCHIMENTO = palavra(
  `give\\s+(?:me|us)\\s+(?:(?:a\\s+few|a\\s+couple\\s+of|a\\s+couple|an|a|one|two|few|\\d+)\\s+)?(?:${UNIDADE})|stay\\s+tuned|bear\\s+with\\s+(?:me|us)|hold\\s+on|hang\\s+on|wait\\s+a\\s+(?:sec|second|min|minute|moment)`,
  'gi',
);
/** A reply that only accepts has no verb of its own. */
const ACEITE = new RegExp(
  `^(?:👍|(?:${[
    "will do|can do|on it|i'm on it|im on it|consider it done|leave it with me|no problem|np|sure thing|sure|you'll have it|youll have it",
    'got it|will get on it|happy to|of course|absolutely|yes|yep|yeah|ok|okay|say less|sounds good|alright|all right|for sure',
  ]
    .join('|')
    .replaceAll(' ', '\\s+')})${DEPOIS})`,
  'iu',
);
/** Taking on what was asked for: its verb is the request's. */
const ASSUMIR = palavra('(?:take\\s+care\\s+of|handle|deal\\s+with|sort)\\s+(?:it|that|this)|get\\s+(?:it|that|this)\\s+done');
const COMPROMISSO = new RegExp(
  `${ANTES}(?:i'll|ill|i will|we'll|well|we will|will|gonna|going to|let me|lemme|i can|we can|i'm|im)\\s`,
  'iu',
);
const ME_AVISA = palavra('[Ll]et (?:me|us) know', '');
const ME_AVISA_PEDACO = /let (?:me|us) know/i;
const AVISO_VOCE = palavra(`(?:i'll|ill|i will|will|gonna)${DEPOIS}[^.?!]*${ANTES}let (?:you|u) know`);
const NOME = "\\p{Lu}[\\p{L}'-]*(?:\\s+\\p{Lu}[\\p{L}'-]*)?";
const AVISAR = palavra(`[Ll]et\\s+([Yy]ou|u|ya|[Hh]im|[Hh]er|[Tt]hem|${NOME})\\s+know`, '');
const VOCE = palavra('you|u|ya|your|yours');
const EU = palavra('me|us');
const NAO_E_PESSOA = /^(?:you|u|ya|y'all|you guys)$/i;
const PEDIR_A = /^(?:ask|tell|remind)$/;
const QUANDO = /\s(?:first thing|tomorrow|today|tonight|asap|later|this|next|by|before|after|on|at)(?![\p{L}\p{N}_])/iu;
const SEM_NOME = /^[^:]{1,40}:\s*/;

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
  const p = comListas(marcadas, msg, verbos);
  const pedido = ctxTxt.split(SEP_CTX).at(-1)!;
  const quemPediu = /^([^:]{1,40}):\s/.exec(pedido)?.[1]?.trim() ?? '';
  const coisas = coisasDe(p);
  if (soPedeAviso(p, msg)) return '';
  const avisar = AVISAR.exec(msg);
  if (avisar) return avisarAlguem(avisar[1]!, quemPediu, coisas, p);

  const enche = [...msg.matchAll(ENCHIMENTO)].map((m) => [m.index, m.index + m[0].length] as const);
  const limpa = msg.replace(ENCHIMENTO, (f) => ' '.repeat(f.length));
  const vale = (s: MarkedSpan) => s.seg === 1 && !enche.some(([ini, fim]) => s.ini >= ini && s.ini < fim);

  const acoes = p.acao.filter(vale);
  const fraco = () => acoes.map((a) => verboEm(a.t, verbos, { fracoOk: true })).find((v) => /^(?:do|get)(?: |$)/.test(v)) ?? '';
  const proprio = verboDaMensagem(acoes, limpa, msg, verbos) || (coisas.mensagem.length ? fraco() : ''); // "do the dishes"
  const acoesDaConversa = p.acao.filter((a) => a.seg === 0).map((a) => verboEm(a.t, verbos, { fracoOk: true }));
  const pedida = !proprio || ASSUMIR.test(msg) ? acoesDaConversa.find(Boolean) || (pedido && verboDoPedido(pedido, verbos)) : '';
  const doPedido = pedida !== '' || !proprio;
  let verbo = pedida || proprio;
  if (!verbo) return '';

  let objeto = coisas.mensagem[0] ?? coisas.conversa.at(-1) ?? '';
  if (!objeto && !doPedido && !p.objeto.some((o) => o.seg === 1)) objeto = objetoDepoisDoVerbo(limpa, verbo, verbos);
  const pedidoA = pedirAAlguem(verbo, limpa);
  if (pedidoA?.coisa && !/^(?:me|us)(?!\S)/i.test(pedidoA.quem)) objeto = `to ${pedidoA.coisa}`;
  if (COM_ON.has(verbo)) objeto = objeto && !/^(?:the )?(?:status|answer|reply)/i.test(objeto) ? `on ${objeto}` : '';

  const ditas = p.pessoa.filter((s) => s.seg === 1).map((s) => strip(s.t));
  const falaCom = doPedido || VOCE.test(msg) || EU.test(pedido.replace(SEM_NOME, ''));
  const daConversa = strip(p.pessoa.filter((s) => s.seg === 0).at(-1)?.t ?? '');
  let pessoa =
    (pedidoA && !/^(?:you|u|ya|him|her|them)$/i.test(pedidoA.quem) && pedidoA.quem) ||
    ditas.find((nome) => !NAO_E_PESSOA.test(nome)) ||
    (doPedido && DIRETO.has(verbo) && pessoaDoPedido(pedido, verbo, daConversa)) ||
    (falaCom && quemPediu) ||
    (doPedido || !p.falantes.includes(daConversa) ? daConversa : '');
  if (objeto.toLowerCase().includes(pessoa.toLowerCase())) pessoa = '';
  const [primeira = ''] = verbo.split(' ');
  if (pessoa && !objeto && !DIRETO.has(verbo) && !COM_WITH.has(verbo) && !COM_TO.has(primeira) && ditas.length) {
    objeto = pessoa; // "I'll book Dr Lee"
    pessoa = '';
  }
  verbo = semNomeNoLugarDoVerbo(verbo, objeto, p, verbos);

  // "email the deck" goes to Milo, "email Milo" is about the deck
  const direto = DIRETO.has(verbo) && !(objeto && `${msg} ${pedido}`.toLowerCase().includes(`${verbo} ${objeto}`.toLowerCase()));
  const tarefa = ordenar(verbo, objeto, comPessoa(verbo, pessoa, msg, direto), direto);
  const prazo = strip((p.prazo.find(vale) ?? p.prazo.filter((s) => s.seg === 0).at(-1))?.t ?? '');
  return prazo && !tarefa.toLowerCase().includes(prazo.toLowerCase()) ? `${tarefa} (${prazo})` : tarefa;
}

/** Things that the message and the conversation name. */
function coisasDe(p: TaskPieces) {
  const de = (seg: 0 | 1) =>
    p.objeto
      .filter((o) => o.seg === seg)
      .map((o) => limparObjeto(o.t, !seg))
      .filter((t) => t && !ehPronome(t));
  return { mensagem: de(1), conversa: de(0) };
}

/** "let me know" asks the other side. */
const soPedeAviso = (p: TaskPieces, msg: string): boolean =>
  ME_AVISA.test(msg) && !AVISO_VOCE.test(msg) && p.acao.every((a) => a.seg === 0 || ME_AVISA_PEDACO.test(a.t));

function avisarAlguem(dito: string, quemPediu: string, coisas: ReturnType<typeof coisasDe>, p: TaskPieces): string {
  const quem = /^(?:you|u|ya)$/i.test(dito) ? quemPediu : /^(?:him|her|them)$/i.test(dito) ? '' : dito;
  const coisa = coisas.mensagem[0] ?? coisas.conversa.at(-1);
  const prazo = p.prazo.find((s) => s.seg === 1);
  return `Let ${quem || 'them'} know${coisa ? ` about ${coisa}` : ''}${prazo ? ` (${strip(prazo.t)})` : ''}`;
}

function verboDaMensagem(acoes: MarkedSpan[], limpa: string, msg: string, verbos: Verbos | null | undefined): string {
  const marcados = acoes.map((a) => verboEm(a.t, verbos)).filter(Boolean);
  const marcado = marcados.find((v) => v !== 'try') || marcados[0] || acoes.map((a) => verboDoSpan(a.t)).find(Boolean);
  if (marcado) return marcado;
  if (ACEITE.test(strip(msg))) return '';
  const promete = COMPROMISSO.exec(limpa);
  return (promete && verboEm(limpa.slice(promete.index + promete[0].length), verbos)) || verboEm(limpa, verbos);
}

/** "the landlord" in "someone has to call the landlord" */
function pessoaDoPedido(pedido: string, verbo: string, nome: string): string {
  const dita = nome && palavra(`${escapar(verbo)}\\s+((?:(?:the|my|our|your)\\s+)?${escapar(nome)})`).exec(pedido)?.[1];
  return dita ? dita.replace(/^(?:my|our)\s/i, 'the ') : '';
}

/** "ask Milo to book the room" */
function pedirAAlguem(verbo: string, limpa: string): { quem: string; coisa: string } | null {
  if (!PEDIR_A.test(verbo)) return null;
  const m = new RegExp(`${ANTES}${verbo}\\s+([\\p{L}'-]+(?:\\s+[\\p{L}'-]{2,})?)\\s+to\\s+([^.,;!?]{3,70})`, 'iu').exec(limpa);
  if (!m) return null;
  const corte = QUANDO.exec(m[2]!);
  return { quem: m[1]!, coisa: m[2]!.slice(0, corte?.index).trim() };
}

/** "comment" read from "send you my comments": the verb is in the rest of what was marked. */
function semNomeNoLugarDoVerbo(verbo: string, objeto: string, p: TaskPieces, verbos: Verbos | null | undefined): string {
  const [primeira = ''] = verbo.split(' ');
  const nome = words(objeto).find((w) => !DETERMINANTE.has(w)) ?? '';
  const acoes = p.acao.filter((a) => a.seg === 1);
  if (!nome || _lema(nome, verbos) !== primeira || !acoes.length) return verbo;
  const lista = words(acoes.map((a) => a.t).join(' '));
  const lugar = lista.findIndex((w) => w.startsWith(primeira));
  return verboEm(lista.filter((_, i) => i !== lugar).join(' '), verbos) || 'send';
}

function comPessoa(verbo: string, pessoa: string, msg: string, direto: boolean): string {
  if (!pessoa || /^(?:to|with|for|from) /i.test(pessoa)) return pessoa;
  if (verbo === 'get back' || verbo === 'reply' || verbo === 'respond') return `to ${pessoa}`;
  if (verbo === 'follow up' || verbo === 'follow') return `with ${pessoa}`;
  if (direto) return pessoa;
  if (COM_WITH.has(verbo) && palavra('with').test(msg)) return `with ${pessoa}`;
  if (COM_TO.has(verbo.split(' ')[0]!)) return `to ${pessoa}`;
  return `${COM_WITH.has(verbo) ? 'with' : 'for'} ${pessoa}`;
}

function ordenar(verbo: string, objeto: string, pessoa: string, direto: boolean): string {
  const cabeca = maiuscula(!objeto && / (?:on|at|into|for|with|about|up with)$/.test(verbo) ? `${verbo} it` : verbo);
  let partes = [cabeca, objeto, pessoa];
  if (direto && pessoa && !/^(?:to|with|for) /.test(pessoa)) {
    const sobre = objeto && COM_ABOUT.has(verbo) && !/^(?:about|on|re|to) /i.test(objeto) ? `about ${objeto}` : objeto;
    partes = [cabeca, pessoa, sobre];
  }
  return partes.filter(Boolean).join(' ').replace(/\s+/g, ' ').trim();
}
