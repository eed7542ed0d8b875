/** English: the deed that a message names, and the one that the conversation asks for. */
import { conjunto, palavra, separar } from '../palavras.ts';
import type { Cena } from './cena.ts';
import { _lema, DETERMINANTE, NAO_VERBO, words } from './palavras.ts';
import { ateOFim, coisaInteira, comArtigo, enxuto, fimDoFeito, semQuando } from './trecho.ts';

/** A verb and what is said behind it: "pick", "you up" */
export interface Feito {
  verbo: string;
  fala: string;
  inteira: boolean; // it names its thing or person
  antes?: string; // the thing that stands before the verb: "drinks I settle"
}
interface VerboDito {
  verbo: string;
  ini: number;
  fim: number;
}

/** Going somewhere is on the way to the deed: "pop over after work to get it", "go see her", "try to fix it". */
const IR = /^(?:go|come|pop|swing|nip|run|head|drop|stop|be|try)$/;
const PARA_FAZER = /^\s$|^(?:\s+(?!to |and |n |& )[^\s.,;!?]+){0,5}(?<! way)\s+(?:to|and|n|&)\s+$/iu;
const PROMETE = palavra(
  "i['’]?ll|i will|we['’]?ll|we will|will|gonna|going to|let me|lemme|i can|we can|you['’]?ll|you will|i['’]?m|need to|have to|gotta|shall",
  'gi',
);
const VOCE_RECEBE = palavra("(?:you|u)(?:['’]?ll| will) (?:have|get|receive)");

/** The deed that the message names. */
export function feitoDaMensagem(cena: Cena): Feito | null {
  const { msg, p, coisasDaConversa } = cena;
  const dito = verboDaMensagem(cena);
  if (!dito) return null;
  const feito = feitoEm(cena, dito, 1);
  const { verbo, fala, inteira } = feito;
  if (!inteira && ((verbo === 'do' && !FAZ_ALGO.test(fala)) || (verbo === 'be' && !/^there/i.test(fala)))) return null; // "will do babe"
  if (VOCE_RECEBE.test(msg) && /^(?:have|get|receive)$/.test(verbo))
    return inteira || coisasDaConversa.length
      ? { ...feito, verbo: 'send', fala: `you ${fala.replace(/^(it|them|that) .*/is, '$1')}` }
      : null;
  const antes = p.objeto.find((o) => o.seg && o.ini < dito.ini && /\S/.test(msg.charAt(o.ini)));
  return { ...feito, antes: antes && coisaInteira(antes, msg) };
}

/** The marked verb, or the one behind "I'll"; what one goes somewhere for comes first. */
function verboDaMensagem({ msg, p, acoes, verbos }: Cena): VerboDito | undefined {
  if (!acoes.length && p.acao.length) return; // "I will, thank you" thanks nobody tomorrow: the deed stands in the conversation
  const depoisDe = (fim: number) => verbosEm(msg, { ini: fim, fim: Math.min(fim + 60, msg.length) }, verbos);
  const soAdverbios = (de: number, ate: number) => words(msg.slice(de, ate)).every((w) => NAO_VERBO.has(w) || w.endsWith('ly'));
  const promete = [...msg.matchAll(PROMETE)].at(-1);
  const comeca = promete ? promete.index + promete[0].length : /^\p{L}+ing?(?!\p{L})/u.test(msg) ? 0 : msg.length; // "resending now"
  const [dito] = acoes.length
    ? acoes.flatMap((a) => verbosEm(msg, a, verbos))
    : depoisDe(comeca).filter(({ ini }, n) => n === 0 && soAdverbios(comeca, ini));
  const paraFazer = dito && IR.test(dito.verbo) && depoisDe(dito.fim).find(({ ini }) => PARA_FAZER.test(msg.slice(dito.fim, ini)));
  return paraFazer || dito;
}

const FAZ_ALGO = new RegExp(`^(?:${[...DETERMINANTE].join('|')}|it|them|both|one)(?!\\p{L})`, 'iu');

/** The verbs in a stretch of text, in their base form; of a marked one that the table lacks, the first word: "repot". */
function verbosEm(texto: string, { ini, fim, t = '' }: { ini: number; fim: number; t?: string }, verbos: Cena['verbos']): VerboDito[] {
  const achados: VerboDito[] = [];
  let antes = '';
  for (const { 0: dito, index } of texto.slice(ini, fim).matchAll(/[\p{L}\p{N}'’]+/gu)) {
    const w = dito.toLowerCase();
    const verbo = DETERMINANTE.has(antes) ? '' : baseDe(w, verbos);
    antes = w;
    if (verbo && (!NAO_VERBO.has(w) || FRACO.test(w))) achados.push({ verbo, ini: ini + index, fim: ini + index + w.length });
  }
  const [so = ''] = separar(t);
  const serve = /^\p{L}{2,}$/u.test(so) && !/...(?:ing|ed|[^s]s)$/.test(so) && !NAO_VERBO.has(so.toLowerCase());
  return achados.length || !serve ? achados : [{ verbo: so, ini, fim: ini + so.length }];
}
const FRACO = /^(?:do|doing|did|have|having|get|getting|got|make|making|take|taking|be|let)$/;
/** "textin", "resending" */
const baseDe = (w: string, verbos: Cena['verbos']): string => {
  const base = _lema(w, verbos) || (/in$/.test(w) ? _lema(`${w}g`, verbos) : '');
  const denovo = !base && /^re...+/.test(w) ? _lema(w.slice(2), verbos) : '';
  return base || (denovo && `re${denovo}`);
};

/** What is said belongs to these, with its "if" and its day: "tell Sam the rehearsal moved to friday", "see if Ann has the key". */
const DIZER = /^(?:tell|remind|ask|warn|check|see|let|get|confirm)$/;
const SE = /^\s*(?:if|whether)(?!\p{L})/iu;

function feitoEm({ msg, ctxTxt, p, verbos, chamados }: Cena, { verbo, fim }: VerboDito, seg: 0 | 1): Feito {
  const texto = seg ? msg : ctxTxt;
  const daqui = (lista: Cena['p']['objeto']) => lista.filter((s) => s.seg === seg);
  const prazos = daqui(p.prazo);
  const diz = DIZER.test(verbo);
  let ate = diz ? ateOFim(texto, fim) : fimDoFeito(texto, fim, daqui([...p.objeto, ...p.pessoa]), verbos, seg === 1);
  if (diz && SE.test(texto.slice(ate))) ate = ateOFim(texto, ate + 4);
  const inteira = daqui([...p.objeto, ...p.pessoa]).some((s) => s.ini >= fim && s.ini < ate);
  return { ...semRodeio(verbo, enxuto(semQuando(texto, fim, ate, prazos), chamados), verbos), inteira };
}

/** "have a look at it" → "look at it", "have the slides finished" → "finish the slides" */
function semRodeio(verbo: string, fala: string, verbos: Cena['verbos']): Omit<Feito, 'inteira'> {
  if (!/^(?:have|get|take)$/.test(verbo)) return { verbo, fala };
  const [olhar, resto] = /^an? (?:\p{L}+ )?look(?: at)?(?= |$)(.*)$/iu.exec(fala) ?? [];
  if (olhar) return { verbo: 'look', fala: /^ for /.test(resto!) ? resto!.trim() : `at${resto || ' it'}` };
  const [, coisa = '', feito = ''] = /^((?:it|them|the|my|your|our|that)(?: .+)?) (\p{L}+)$/iu.exec(fala) ?? [];
  const fazer = /(?:ed|en|nt|ut)$/.test(feito) ? _lema(feito, verbos) : '';
  return fazer ? { verbo: fazer, fala: coisa } : { verbo, fala };
}

/** "do it", "get it done", "take care of it" say only that the deed is taken on. */
const ASSUMIR = /^(?:do|make|have|get|take|handle|sort|deal|come|go|pop|be|send)$/;
const SO_ISSO =
  /^(?:you )?(?:care of |with )?(?:it|that|this|these|those|both|one|some|them|him|her|there|round|over|down|)(?: one)?(?: (?:done|sorted|ready))?$/i;
const BUSCAR = conjunto('get fetch grab collect pick');

/** What was asked for, when the message only takes it on: "on it", or "I'll ring her" to "can you ring Ann?" */
export function feitoDaConversa(cena: Cena, proprio: Feito | null): Feito | null {
  if (!cena.ctxTxt || cena.coisas.length || (proprio && !SO_ISSO.test(proprio.fala))) return null;
  const dito = verboPedido(cena, proprio?.verbo ?? '');
  if (!dito) return null;
  const feito = feitoEm(cena, dito, 0);
  const [, sujeito, coisa] = PRECISA.exec(cena.ctxTxt.slice(cena.linha.ini, dito.ini)) ?? [];
  const precisa = /(?:ing|ed|t|en)$/i.test(cena.ctxTxt.slice(dito.ini, dito.fim)) ? (sujeito ?? coisa ?? '').trim() : '';
  const [, particula = '', resto = ''] = /^(up|out|off|down|in)?\s*(.*)$/is.exec(feito.fala)!;
  return precisa ? { ...feito, inteira: true, fala: [particula, comArtigo(precisa), resto].filter(Boolean).join(' ') } : feito;
}

/** The verb that the answer takes up, `meu`; for an answer that only says yes, the one that is asked for. */
function verboPedido({ ctxTxt, p, verbos, linha }: Cena, meu: string): VerboDito | undefined {
  const marcados = p.acao.filter((a) => !a.seg && a.ini >= linha.ini && !/^need/i.test(a.t)).flatMap((a) => verbosEm(ctxTxt, a, verbos));
  const pedidos = marcados.length ? marcados : semMarca(ctxTxt, linha, verbos);
  const igual = ({ verbo }: VerboDito) => verbo === meu || (BUSCAR.has(verbo) && BUSCAR.has(meu));
  const contado = () => verbosEm(ctxTxt, linha, verbos).findLast((v) => igual(v) && ctxTxt.slice(v.ini, v.fim) === v.verbo); // "I can't get Molly"
  const repetido = pedidos.find(igual) ?? (meu === 'do' ? undefined : contado());
  if (repetido || (meu && !ASSUMIR.test(meu))) return repetido;
  const frase = (ini: number) => ctxTxt.slice(linha.ini, ini).replace(/.*[.!?,;]/s, '');
  return pedidos.find(({ ini }) => PEDE.test(frase(ini))) ?? pedidos[0]; // "the client wants to move the call, can you tell Mike?"
}

/** "Mia needs picking up from netball", "the milk hasn't been cancelled", "we need the spreadsheet updated" */
const PRECISA =
  /(?:^|[.,;:!?]\s+)((?:[^\s.,;:!?]+\s+){1,6}?)(?:still |just |really )*(?:needs?(?: to be)?|has to be|must be|should be|(?:hasn['’]?t|has not|have|has) been)\s+$|(?:we|i) (?:need|want) ((?:the|my|your|our) (?:[^\s.,;:|!?]+\s+){1,4})$/iu;
const PEDE = palavra('(?:can|could|would|will) (?:you|u|ya|someone|somebody|anyone)|please|pls|plz|need (?:you|someone|somebody)');
const PEDIR = palavra(
  [
    "(?:can|could|would|will|did|have|has) (?:you|u|ya|someone|somebody|anyone|anybody)|please|pls|plz|kindly|who(?:['’]?s| is| will| can)",
    '(?:need|want|needs|wants) (?:you|u|someone|somebody) to|(?:someone|somebody|we|you|u) (?:still )?(?:has to|have to|needs? to|must|should)|needs?(?: to be)?',
  ].join('|'),
  'gi',
);
/** The verb behind "can you", when the model marked none. */
const semMarca = (ctxTxt: string, { ini, fim }: { ini: number; fim: number }, verbos: Cena['verbos']): VerboDito[] =>
  [...ctxTxt.slice(ini, fim).matchAll(PEDIR)].flatMap(({ 0: pede, index }) => {
    const de = ini + index + pede.length;
    const [dito] = verbosEm(ctxTxt, { ini: de, fim }, verbos);
    return dito && separar(ctxTxt.slice(de, dito.ini)).every((w) => NAO_VERBO.has(words(w)[0] ?? '')) ? [dito] : [];
  });
