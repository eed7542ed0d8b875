/** English: what the model marked in a message and in the conversation before it, sorted for whoever writes the task. */
import { conjunto, DEPOIS, palavra } from '../palavras.ts';
import { SEP_CTX } from '../preparar.ts';
import type { Trecho } from '../tokenizer.ts';
import type { Verbos } from '../verbos.ts';
import { comListas } from './lista.ts';
import { limparObjeto } from './objeto.ts';
import { ehPronome, strip } from './palavras.ts';
import type { MarkedSpan, TaskPieces } from './pedacos.ts';

const UNIDADE = 'secs?|seconds?|mins?|minutes?|moment|mo|bit|while|chance|hours?|hrs?';
/** Chat fillers, and what only says yes: "give me two minutes" and "count me in" are no tasks. */
const ENCHIMENTO = palavra(
  [
    `give (?:me|us) (?:[\\p{L}\\d]+ ){0,3}(?:${UNIDADE})|stay tuned|bear with (?:me|us)|hold on|hang on|wait a (?:sec|second|min|minute|moment)`,
    'copy that|copy(?=,)|count me in|put me down(?: for it)?|consider it (?:done|sorted)|leave (?:it|that|this)(?: one)? (?:with|to) me',
  ]
    .join('|')
    .replaceAll(' ', '\\s+'),
  'gi',
);
const FALANTE = /^([^:]{1,40}):\s+/;
/** "with the " in "raise it with the registrar" */
const PREPOSICAO = /(?<!\S)((?:with|to|for|from|past|by)\s+(?:(?:the|my|our|your|his|her|their)\s+)?)$/i;
/** "for " in "wait for the parcel", "with " in "help you with the homework" */
const DO_VERBO = /^\s+(?:(?:you|u|him|her|them)\s+)?((?:for|with|to|on|in|into|at|through|by|over)\s+)$/i;
/** "what happened " in "talk about what happened yesterday" */
const O_QUE = /(?<= (?:about|on) )(?:what|how|why|where|who) (?:\S+ ){1,4}$/i;
/** A broken end is no deadline. */
const SOLTA = /^(?:at|on|by|for|in|the|from|until|till|s|are|when|when['’]s|\d|ten)$/i;
const SOBRA = /^(?:in|on|over|round|back|up|off)\s+(?=(?:tomorrow|today|tonight|at|on|by|in|this|next)(?!\p{L}))/iu;
/** "until you are" goes on with " back on your feet", "on your" with " way back". */
const QUANDO_ALGUEM =
  /^(?:when|until|till|before|b4|after|once|while|as soon as)(?:\s+(?:i|you|u|he|she|we|they|it)(?:['’]?\p{L}+)?(?:\s+\p{L}+){0,2})?$/iu;
const SEGUE_QUANDO = /^(?:\s+(?!(?:and|but|so|or|then|please|xx?)(?!\p{L}))[\p{L}\p{N}'’-]+){1,6}/iu;
/** "before the month" goes on with " is out". */
const ATE_QUE = /^(?:when|until|till|before|after|once|while) /i;
const SEGUE_VERBO = /^\s+(?:is|are|gets?|comes?|starts?|ends?|closes?|opens?|leaves?|arrives?)(?:\s+\p{L}+){0,2}/iu;
const SEGUE_CAMINHO = /^\s+away(?!\p{L})|^(?:\s+(?:your|ur|my|the))?\s+way(?:\s+(?:back|home|in|over|there))?(?!\p{L})/iu;
const NAO_E_PESSOA = conjunto("you u ya y'all");

export interface Cena {
  msg: string;
  ctxTxt: string;
  marcadas: TaskPieces;
  limpa: string; // the message, with blanks in place of chat fillers
  pedido: string; // the line of the conversation that asks, without its speaker
  quemPediu: string;
  verbos: Verbos | null | undefined;
  acoes: MarkedSpan[]; // in the message
  acoesDaConversa: MarkedSpan[];
  coisas: string[]; // that the message names
  aponta: string; // "it" in "I'll print it"
  marcouCoisa: boolean; // also a mere "it"
  coisasDaConversa: string[];
  pessoas: string[];
  pessoaDaConversa: string;
  falantes: string[];
  prazo: string;
}

export function prepararCena(marcadas: TaskPieces, verbos: Verbos | null | undefined, msg: string, ctxTxt: string): Cena {
  const prazos = marcadas.prazo.map((s) => prazoInteiro(s, s.seg ? msg : ctxTxt)).filter((s) => !SOLTA.test(s.t));
  const p = comListas({ ...marcadas, prazo: prazos }, msg, ctxTxt, verbos);
  const enche = [...msg.matchAll(ENCHIMENTO)].map((m) => [m.index, m.index + m[0].length] as const);
  const vale = (s: MarkedSpan) => s.seg === 1 && !enche.some(([ini, fim]) => s.ini >= ini && s.ini < fim);
  const acoes = p.acao.filter((s) => vale(s) && !pedeAoOutro(msg, s));
  const daConversa = (lista: MarkedSpan[]) => lista.filter((s) => s.seg === 0);
  /** "the class is on at two, I'll send the link tonight": what follows the verb comes first. */
  const doVerbo = (lista: MarkedSpan[]) => {
    const antes = (s: MarkedSpan) => Number(s.ini < (acoes[0]?.ini ?? 0));
    return lista.filter(({ seg }) => seg === 1).sort((a, b) => antes(a) - antes(b));
  };
  const coisas = (lista: MarkedSpan[]) =>
    lista.flatMap((o) => {
      const coisa = limparObjeto(o.t, !o.seg, o.seg ? '' : falanteEm(ctxTxt, o.ini));
      const preposicao = o.seg && acoes[0] ? DO_VERBO.exec(msg.slice(acoes[0].fim, o.ini))?.[1] : '';
      const oQue = o.seg ? O_QUE.exec(msg.slice(0, o.ini))?.[0] : '';
      return coisa && !ehPronome(coisa) ? `${oQue || preposicao || ''}${coisa}` : [];
    });
  const [de, ate] = linhaDoPedido(ctxTxt, daConversa(p.acao).at(-1) ?? daConversa(p.objeto).at(-1));
  const linha = ctxTxt.slice(de, ate);
  const pedidas = daConversa(p.objeto).filter((o) => o.ini >= de && o.ini < ate);
  return {
    msg,
    ctxTxt,
    marcadas: p,
    limpa: msg.replace(ENCHIMENTO, (f) => ' '.repeat(f.length)),
    pedido: linha.replace(FALANTE, ''),
    quemPediu: chamado(FALANTE.exec(linha)?.[1] ?? ''),
    verbos,
    acoes,
    acoesDaConversa: daConversa(p.acao),
    coisas: coisas(doVerbo(p.objeto)).filter((coisa) => !/^(?:a (?:call|ring|bell|buzz|shout)|copy)$/i.test(coisa)), // "give you a ring"
    aponta: /^\s+(it|them|that|this)(?![\p{L}'])/iu.exec(msg.slice(acoes[0]?.fim ?? msg.length))?.[1]?.toLowerCase() ?? '',
    marcouCoisa: p.objeto.some((o) => o.seg === 1),
    coisasDaConversa: coisas(pedidas.length ? pedidas : daConversa(p.objeto)),
    pessoas: doVerbo(p.pessoa)
      .map((s) => `${PREPOSICAO.exec(msg.slice(0, s.ini))?.[1] ?? ''}${strip(s.t)}`)
      .filter((nome) => !NAO_E_PESSOA.has(nome.toLowerCase()) && !/^you guys$/i.test(nome)),
    pessoaDaConversa: strip(daConversa(p.pessoa).at(-1)?.t ?? ''),
    falantes: p.falantes,
    prazo: strip((doVerbo(p.prazo).find(vale) ?? daConversa(p.prazo).at(-1))?.t ?? ''),
  };
}

function prazoInteiro({ seg, ini, fim, t }: MarkedSpan, texto: string): MarkedSpan {
  const depois = texto.slice(fim);
  const segue = (
    /(?:^|\s)(?:on|my|your|ur|the|straight)$/i.test(t)
      ? SEGUE_CAMINHO
      : QUANDO_ALGUEM.test(t)
        ? SEGUE_QUANDO
        : ATE_QUE.test(t)
          ? SEGUE_VERBO
          : null
  )?.exec(depois);
  const de = ini + (SOBRA.exec(t)?.[0].length ?? 0); // "screw it back [on at the weekend]"
  const ate = fim + (segue?.[0].length ?? 0);
  return { seg, ini: de, fim: ate, t: strip(texto.slice(de, ate)) };
}

/** "~ Ana" is Ana, and somebody without a name is "them". */
const chamado = (quem: string): string => /\p{L}.*$/u.exec(quem)?.[0].trim() ?? (quem && 'them');

/** The line that asks: where the network marked a deed, or a thing. */
const linhaDoPedido = (ctxTxt: string, marcada: MarkedSpan | undefined): Trecho => {
  const antes = ctxTxt.lastIndexOf(SEP_CTX, marcada?.ini);
  const de = antes < 0 ? 0 : antes + SEP_CTX.length;
  const fim = ctxTxt.indexOf(SEP_CTX, de);
  return [de, fim < 0 ? ctxTxt.length : fim];
};

/** Who says what stands at a place of the conversation. */
const falanteEm = (ctxTxt: string, lugar: number): string => {
  const nome = FALANTE.exec(ctxTxt.slice(0, lugar).split(SEP_CTX).at(-1)!.trimStart())?.[1]?.trim() ?? '';
  return /^\p{Lu}[\p{L}'-]+$/u.test(nome) ? nome : '';
};

const IMPERATIVO = /^(?:send|bring|leave|give|drop|text|call|pass|show|hand|tell)(?!\p{L})/iu;
const FACO = palavra("i['’]?ll|i will", '');
/** "I'll do it, leave a key with reception", "bring it over and I'll fix it": the other side's deed. */
function pedeAoOutro(msg: string, { ini, t }: MarkedSpan): boolean {
  const [antes, depois] = [msg.slice(0, ini).toLowerCase(), msg.slice(ini + t.length).toLowerCase()];
  if (!IMPERATIVO.test(t)) return false;
  return antes.trim() === '' ? FACO.test(depois) : /(?:i['’]?ll|i will|can) do (?:it|that|this)\s*[,.;!-]\s*(?:just )?$/.test(antes);
}

const ME_AVISA = palavra('[Ll]et (?:me|us) know', '');
const ME_AVISA_PEDACO = /let (?:me|us) know/i;
const AVISO_VOCE = palavra(`(?:i'll|ill|i will|will|gonna)${DEPOIS}[^.?!]*(?<![\\p{L}\\p{N}_])let (?:you|u) know`);
/** "let me know" asks the other side. */
export const soPedeAviso = ({ msg, acoes }: Cena): boolean =>
  ME_AVISA.test(msg) && !AVISO_VOCE.test(msg) && acoes.every((a) => ME_AVISA_PEDACO.test(a.t));
