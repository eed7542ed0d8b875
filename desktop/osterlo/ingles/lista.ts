/** English: the model often marks only the beginning of a thing, or the first of several things or people. */
import { conjunto } from '../palavras.ts';
import type { Verbos } from '../verbos.ts';
import { FIM_DO_NOME } from './objeto.ts';
import { _lema, DETERMINANTE, strip, words } from './palavras.ts';
import type { MarkedSpan, TaskPieces } from './pedacos.ts';

const SEPARA = /((?<!\s)(?:\s*,\s*(?:and\s+)?|\s+and\s+))/i;
/** "the printer on the second floor" ends before " is jammed". */
const VERBO_DA_FRASE =
  "is|are|was|were|has|have|had|will|won|can|needs?|looks?|keeps?|goes|went|came|got|gone|been|do|does|did|its|just|still|again|now|all|or|which|that|who|\\p{L}+n['’]t";
const NOME = `(?!(?:${[...FIM_DO_NOME].join('|')})(?!\\p{L}))[\\p{L}\\p{N}'’-]+`;
const PALAVRA = `(?!(?:${VERBO_DA_FRASE})(?!\\p{L}))${NOME}`;
const COISA = new RegExp(`^${NOME}(?:\\s+${NOME}){0,3}`, 'iu');
/** These begin another sentence, not another thing. */
const OUTRA_FRASE = conjunto(
  "i i'll ill i'm you you'll he she we we'll they it them him her me us then also will let can is are has was come back",
);

/** "milk" in "I'll buy milk, eggs and bread" → "milk, eggs and bread" */
export function comListas(p: TaskPieces, msg: string, ctxTxt: string, verbos: Verbos | null | undefined): TaskPieces {
  const verbosMarcados = p.acao.filter((s) => _lema(s.t, verbos));
  /** `s` with what follows it, as far as no other marked piece begins there. */
  const crescer = (s: MarkedSpan, outros: MarkedSpan[], resto: (depois: string) => number): MarkedSpan => {
    const texto = s.seg ? msg : ctxTxt;
    const ate = Math.min(texto.length, ...outros.filter((o) => o.seg === s.seg && o.ini >= s.fim).map((o) => o.ini));
    const fim = s.fim + resto(texto.slice(s.fim, ate));
    return fim > s.fim ? { ...s, fim, t: strip(texto.slice(s.ini, fim)) } : s;
  };
  const comLista = (s: MarkedSpan) => crescer(s, [...p.prazo, ...verbosMarcados], (depois) => restoDaLista(depois, verbos));
  const inteira = (s: MarkedSpan) =>
    crescer(desdeOArtigo(s, ctxTxt), [...p.prazo, ...verbosMarcados, ...p.pessoa], (depois) => restoDaCoisa(s.t, depois, s.seg === 1));
  const [objeto, pessoa] = [p.objeto.map(inteira).map(comLista), p.pessoa.map((s) => desdeOArtigo(s, ctxTxt)).map(comLista)];
  const aParte = (s: MarkedSpan) => ![...objeto, ...pessoa].some((o) => o.seg === s.seg && o.ini < s.ini && o.fim >= s.fim);
  return { ...p, objeto: objeto.filter(aParte), pessoa: pessoa.filter(aParte) };
}

const ARTIGO_ANTES =
  /(?<![\p{L}'’])(?:the|an?|my|your|our|his|her|their|(?:(?:mrs?|ms|miss|dr|aunt|auntie|uncle)\.? )?(?!(?:it|that|what|there|here|where|who|how|he|she|let|\p{L}+(?:one|body))['’])\p{L}+['’]s)\s+(?:[\p{L}-]+\s+){0,2}$/iu;
/** "report" in "where's the site visit report?" → "the site visit report" */
function desdeOArtigo(s: MarkedSpan, ctxTxt: string): MarkedSpan {
  const antes =
    s.seg || DETERMINANTE.has(words(s.t)[0] ?? '') ? '' : (ARTIGO_ANTES.exec(ctxTxt.slice(Math.max(0, s.ini - 40), s.ini))?.[0] ?? '');
  const segue = words(antes)
    .slice(1)
    .some((w) => FIM_DO_NOME.has(w) || /^(?:is|are|has|have|needs?|of)$/.test(w));
  return antes && !segue ? { ...s, ini: s.ini - antes.length, t: antes + s.t } : s;
}

/** Words that lead on to where, whose or what for; not to "for you" and "in a bit". */
const LEVA_A = 'about|of|from|in|on|under|at|into|onto|behind|over|through|for|with|to|by|next to|near';
const NAO_LEVA =
  '(?:you|u|me|us|it|this|that|them|now|sure|once|all|lunch|noon|half|\\d+|today|tonight|tomorrow|my (?:way|break)|an? (?:sec|bit|min|mo|while|hour)|the (?:way|morning|afternoon|evening|meantime|weekend))(?!\\p{L})';
export const SEGUE_COISA = new RegExp(`^(?:\\s+(?:${LEVA_A})\\s+(?!${NAO_LEVA})${PALAVRA}(?:\\s+${PALAVRA}){0,3}){1,2}`, 'iu');
const AS_PALAVRAS = new RegExp(`^(?:\\s+${PALAVRA}){1,2}(?=\\s*(?:$|[.,!?]))|^\\s+${PALAVRA}`, 'iu');
const PARTICULA = /^\s+(?:(?:up|out|off|down|back|away|round)(?!\s+(?:to|of)\s)(?![\p{L}\p{N}'])|in(?=\s*$))/iu;
/** "my bike's got a puncture" */
const E_VERBO =
  /^\s+(?:got|gone|been|not|a|an|the|still|just|back|nearly|almost|all|so|too|very|really|out|off|down|on|in|at|due|broken|empty|full|dead|dirty|\p{L}+(?:ing|ed))(?!\p{L})/iu;
/** "bathroom" in "bathroom tap won't stop dripping", "the washing" in "the washing machine broke" */
const NOME_COMPOSTO =
  /^\s+(?!(?:is|are|has|have|still|just|never|keeps?|won|isn|hasn|doesn|needs?)(?![\p{L}]))[\p{L}-]+(?=['’]s\s|\s+(?:is|isn['’]?t|has|hasn['’]?t|won['’]?t|doesn['’]?t|needs?|keeps|broke|died|stopped)(?![\p{L}]))/iu;
/** "the" goes on with " job", "the teacher's" with " present", "an answer" with " about the job", "the boat" with " down" in "hose the boat down". */
function restoDaCoisa(coisa: string, depois: string, daMensagem: boolean): number {
  let tamanho =
    DETERMINANTE.has(words(coisa).at(-1) ?? '') || (daMensagem && /['’]s$/.test(coisa) && !E_VERBO.test(depois))
      ? (AS_PALAVRAS.exec(depois)?.[0].length ?? 0)
      : 0;
  for (const segue of [/^\s+ones?(?!\p{L})/iu, NOME_COMPOSTO, SEGUE_COISA, PARTICULA, SEGUE_COISA])
    tamanho += segue.exec(depois.slice(tamanho))?.[0].length ?? 0;
  return tamanho;
}

/** How much of a text goes on with a list, up to the thing after its "and". */
function restoDaLista(texto: string, verbos: Verbos | null | undefined): number {
  const [antes, ...resto] = texto.split(SEPARA);
  let tamanho = 0;
  for (let i = 0; !antes && i < resto.length; i += 2) {
    const [separa = '', depois = ''] = resto.slice(i, i + 2);
    const coisa = COISA.exec(depois)?.[0] ?? '';
    const [primeira = ''] = words(coisa);
    const verbo = !DETERMINANTE.has(primeira) && _lema(primeira, verbos) !== '';
    if (!coisa || verbo || words(coisa).some((w) => OUTRA_FRASE.has(w))) return 0;
    tamanho += separa.length + coisa.length;
    if (/and/i.test(separa)) return tamanho;
    if (coisa.length < depois.length) return 0;
  }
  return 0;
}
