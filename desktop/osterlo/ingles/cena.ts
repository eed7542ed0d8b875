/** English: what the model marked in a message and in the conversation before it, sorted for whoever writes the task. */
import { palavra } from '../palavras.ts';
import { SEP_CTX } from '../preparar.ts';
import type { Verbos } from '../verbos.ts';
import { _lema, ehPronome, strip, words } from './palavras.ts';
import type { MarkedSpan, TaskPieces } from './pedacos.ts';
import { coisaInteira, comArtigo, prazoInteiro } from './trecho.ts';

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
/** A broken end is no deadline. */
const SOLTA =
  /^(?:at|on|by|for|in|the|from|until|till|s|are|i['’]m|when|when['’]?s.*|closes|opens|starts|ends|leaves|next|come|by the way|be late|o['’]?clock|.*(?<!\p{L})last (?:week|night|month|year|\p{L}+day)|\d|ten)$/iu;

/** A row of the conversation and its place. */
export interface Linha {
  ini: number;
  fim: number;
  quem: string;
}
export interface Cena {
  msg: string; // with blanks in place of chat fillers
  ctxTxt: string;
  verbos: Verbos | null | undefined;
  p: TaskPieces;
  acoes: MarkedSpan[]; // in the message
  coisas: string[]; // that the message names
  coisasDaConversa: string[];
  pessoaDaConversa: string;
  linha: Linha; // that the message answers
  chamados: ReadonlySet<string>; // the words of the speakers' names: "I can do that Valerie"
  prazo: string;
}

export function prepararCena(marcadas: TaskPieces, verbos: Verbos | null | undefined, msg: string, ctxTxt: string): Cena {
  const p = { ...marcadas, prazo: marcadas.prazo.map((s) => prazoInteiro(s, s.seg ? msg : ctxTxt)).filter((s) => !SOLTA.test(s.t)) };
  const limpa = msg.replace(ENCHIMENTO, (f) => ' '.repeat(f.length));
  const daMensagem = (lista: MarkedSpan[]) => lista.filter((s) => s.seg === 1 && /\S/.test(limpa.charAt(s.ini)));
  const daConversa = (lista: MarkedSpan[]) => lista.filter((s) => s.seg === 0);
  const acoes = daMensagem(p.acao);
  const base = (s: MarkedSpan) => _lema(words(s.t)[0] ?? '', verbos);
  const pedidos = daConversa(p.acao);
  const linha = linhaDe(
    ctxTxt,
    pedidos.findLast((s) => acoes.some((a) => base(a) === base(s))) ?? pedidos.at(-1) ?? daConversa(p.objeto).at(-1),
  );
  const nela = (s: MarkedSpan) => s.ini >= linha.ini && s.ini < linha.fim;
  const coisas = (lista: MarkedSpan[]) =>
    lista
      .map((o) => (o.seg ? coisaInteira(o, msg) : naBocaDaPessoa(coisaInteira(o, ctxTxt), linhaDe(ctxTxt, o).quem)))
      .filter((coisa) => coisa && !ehPronome(coisa));
  const pedidas = daConversa(p.objeto).filter(nela);
  const pessoas = daConversa(p.pessoa).filter((s) => /\p{L}/u.test(s.t) && !ehPronome(s.t));
  const quandos = daMensagem(p.prazo);
  return {
    msg: limpa,
    ctxTxt,
    verbos,
    p,
    acoes,
    coisas: coisas(daMensagem(p.objeto)),
    coisasDaConversa: coisas(pedidas.length ? pedidas : daConversa(p.objeto).filter((o) => o.ini < linha.fim)),
    pessoaDaConversa: naBocaDaPessoa(comArtigo(strip(pessoas.at(-1)?.t ?? '')), linha.quem),
    linha,
    chamados: new Set(ctxTxt.split(SEP_CTX).flatMap((dita) => words(FALANTE.exec(dita)?.[1] ?? ''))),
    prazo: strip(
      (quandos.find((s) => s.ini > (acoes[0]?.ini ?? 0)) ?? quandos[0] ?? daConversa(p.prazo).findLast(nela) ?? daConversa(p.prazo).at(-1))
        ?.t ?? '',
    ),
  };
}

/** What somebody else says of themselves and of the person, as the person would: "my drill", said by Rob, is "Rob's drill". */
export const naBocaDaPessoa = (texto: string, quem: string): string =>
  texto
    .replace(palavra('mine', 'gi'), quem ? `${quem}'s` : 'theirs')
    .replace(palavra("i['’]ll|i will", 'gi'), quem ? `${quem} will` : 'they will')
    .replace(palavra('my', 'gi'), quem ? `${quem}'s` : 'the')
    .replace(palavra('your|ur', 'gi'), 'my')
    .replace(palavra('yourself', 'gi'), 'myself')
    .replace(palavra('yours', 'gi'), 'mine')
    .replace(palavra('our', 'gi'), 'the');

const FALANTE = /^([^:]{1,40}):\s+/;
/** The row that a marked piece stands in. */
export function linhaDe(ctxTxt: string, marcada: MarkedSpan | undefined): Linha {
  const antes = ctxTxt.lastIndexOf(SEP_CTX, marcada?.ini);
  const de = antes < 0 ? 0 : antes + SEP_CTX.length;
  const [dito = '', quem = ''] = FALANTE.exec(ctxTxt.slice(de)) ?? [];
  const fim = ctxTxt.indexOf(SEP_CTX, de);
  return { ini: de + dito.length, fim: fim < 0 ? ctxTxt.length : fim, quem: /\p{L}.*$/u.exec(quem)?.[0].trim() ?? (quem && 'them') }; // "~ Ana"
}
