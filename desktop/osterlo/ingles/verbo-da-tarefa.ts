/** English: the verb of a promised task, from the message or from the request that it answers. */
import { ANTES, DEPOIS, palavra } from '../palavras.ts';
import type { Cena } from './cena.ts';
import { _lema, DETERMINANTE, NAO_VERBO, strip, words } from './palavras.ts';
import { verboDoSpan, verboEm } from './verbo.ts';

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
const COMPROMISSO = new RegExp(
  `${ANTES}(?:i'll|ill|i will|we'll|well|we will|will|gonna|going to|let me|lemme|i can|we can|i'm|im|i need to|i have to|gotta)\\s`,
  'iu',
);

/** What goes with a marked verb: "up" in "pick him up", "of" in "take care of it", the thing that makes "take" a deed. */
const SEGUE = new RegExp(
  `^\\s+(?:${[
    'of',
    "(?:at|after|for|with|on)(?=\\s+(?:it|them|that|this)(?![\\p{L}']))",
    '(?:(?:it|them|him|her|you|u|that|this)\\s+)?(?:up|out|off|down|back|over|through)',
    `(?:${[...DETERMINANTE].join('|')})\\s+[\\p{L}\\p{N}]+`,
  ].join('|')})(?![\\p{L}'])`,
  'iu',
);

const COM_PARTICULA = /\s(?:up|out|off|down|back|over|through)$/i;
/** " with" in "sit with", "deal with" */
const COM_PREPOSICAO = /\s(?:with|for|at|to)$/i;

/** "will pop over after work to get it", "I'll come and fix it", "I'll go see her": the errand is what one goes for. */
const VOU_PARA = palavra(
  '(?:pop|come|swing|nip|drop|stop|head|go|be there|be round|be in)(?:p?ing|ming)?(?: (?!to |and )[^\\s.,;!?]+){0,5} (?:to|and|n|&)(?= \\p{L}+ )|(?:go|come)(?= (?:see|get|grab|fetch|buy|check|pick|help) )',
);
/** The first of these that holds: a verb marked by the model, one behind "I'll", one that opens the message, "do the dishes". */
export function verboDaMensagem({ acoes, limpa, msg, coisas, pessoas, verbos }: Cena): string {
  const ida = VOU_PARA.exec(limpa);
  const feito = ida ? verboLogo(limpa.slice(ida.index + ida[0].length), verbos, true) : '';
  if (feito) return feito;
  if (ida && /^ let /i.test(limpa.slice(ida.index + ida[0].length))) return 'let'; // "I'll be there on Tuesday to let him in"
  const marcados = acoes
    .map((a) => a.t + (SEGUE.exec(msg.slice(a.fim))?.[0] ?? ''))
    .map((dita) => verboEm(dita, verbos) || (COM_PARTICULA.test(dita) ? verboEm(dita, verbos, { fracoOk: true }) : '')) // "get it down"
    .filter(Boolean);
  const marcado =
    marcados.find((v) => !/^(?:try|pop|come|go|nip|swing|head)(?: |$)/.test(v)) ||
    marcados[0] ||
    acoes.map((a) => (/^(?:get|have|take|make) /i.test(a.t) ? '' : verboDoSpan(a.t))).find(Boolean);
  const com = pessoas.length ? undefined : acoes.map((a) => COM_PREPOSICAO.exec(a.t)?.[0]).find(Boolean);
  if (marcado) return com && !marcado.includes(' ') ? marcado + com.toLowerCase() : marcado;
  const fracos = acoes.filter((a) => coisas.length || PEGO_ISSO.test(msg.slice(a.ini))).map((a) => verboEm(a.t, verbos, { fracoOk: true }));
  const fraco = fracos.find((v) => /^(?:do|get|take|make)(?: |$)/.test(v)) ?? '';
  if (!fraco && !ACEITE.test(strip(msg))) {
    const promete = COMPROMISSO.exec(limpa);
    const dito =
      (promete && verboLogo(limpa.slice(promete.index + promete[0].length), verbos)) ||
      (!promete && !JA_FEITO.test(limpa) && verboLogo(limpa, verbos));
    if (dito) return dito;
  }
  return fraco;
}
/** "I'll get some on my way home", but "I'll get it done" */
const PEGO_ISSO =
  /^(?:get|take|make|getting|taking|making)\s+(?:(?:you|u|him|her|them)\s+)?(?:it|them|['’]?em|some|one|him|her|any|more|both|these|those|(?:an?|the|new|some)(?:\s+\S+)?\s+ones?)(?!\s+(?:done|ready|sorted)|\p{L})/iu;

/** "I told Leila she could have it" */
const JA_FEITO = /^(?:i\s+)?(?:\p{L}+ed|told|said|sent|got|gave|left|took|bought|paid|found|saw)\s/iu;
/** The verb that a text begins with; "the oat milk" further on is none. */
function verboLogo(texto: string, verbos: Cena['verbos'], fracoOk = false): string {
  const verbo = verboEm(texto, verbos, { fracoOk });
  const lista = words(texto);
  const lugar = lista.findIndex((w) => _lema(w, verbos) === verbo.split(' ')[0]);
  return lugar < 0 || lista.slice(0, lugar).every((w) => NAO_VERBO.has(w) || DETERMINANTE.has(w) || w.endsWith('ly')) ? verbo : '';
}

/** "I'll have them ready by 4", "I'll get one done"; "you'll have it tonight" is to send it. */
export function verboFraco({ acoes, coisas, pessoas, ctxTxt, msg, verbos }: Cena): string {
  if (ctxTxt && VOCE_RECEBE.test(msg)) return 'send';
  if (coisas.length || pessoas.length) return '';
  return acoes.map((a) => verboEm(a.t, verbos, { fracoOk: true })).find((v) => /^(?:have|get)$/.test(v)) ?? '';
}
const VOCE_RECEBE = palavra("(?:you|u)(?:['’]?ll| will) (?:have|get|receive)");

/** "comment" read from "send you my comments": the verb is in the rest of what was marked. */
export function semNomeNoLugarDoVerbo({ acoes, verbos }: Cena, verbo: string, objeto: string): string {
  const [primeira = ''] = verbo.split(' ');
  const nome = words(objeto).find((w) => !DETERMINANTE.has(w)) ?? '';
  if (!nome || _lema(nome, verbos) !== primeira || !acoes.length) return verbo;
  const lista = words(acoes.map((a) => a.t).join(' '));
  const lugar = lista.findIndex((w) => w.startsWith(primeira));
  return verboEm(lista.filter((_, i) => i !== lugar).join(' '), verbos) || 'send';
}
