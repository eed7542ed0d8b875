/** English: the model often marks only the beginning of a thing, or the first of several things or people. */
import { conjunto } from '../palavras.ts';
import type { Verbos } from '../verbos.ts';
import { FIM_DO_NOME } from './objeto.ts';
import { _lema, DETERMINANTE, strip, words } from './palavras.ts';
import type { MarkedSpan, TaskPieces } from './pedacos.ts';

const SEPARA = /(\s*,\s*(?:and\s+)?|\s+and\s+)/i;
const PALAVRA = `(?!(?:${[...FIM_DO_NOME].join('|')})(?!\\p{L}))[\\p{L}\\p{N}'’-]+`;
const COISA = new RegExp(`^${PALAVRA}(?:\\s+${PALAVRA}){0,3}`, 'iu');
/** These begin another sentence, not another thing. */
const OUTRA_FRASE = conjunto(
  "i i'll ill i'm you you'll he she we we'll they it them him her me us then also will let can is are has was come back",
);

/** "milk" in "I'll buy milk, eggs and bread" → "milk, eggs and bread" */
export function comListas(p: TaskPieces, msg: string, verbos: Verbos | null | undefined): TaskPieces {
  const outros = [...p.prazo, ...p.acao.filter((s) => _lema(s.t, verbos))].filter((s) => s.seg === 1).map((s) => s.ini);
  const crescer = (s: MarkedSpan): MarkedSpan => {
    const ate = Math.min(msg.length, ...outros.filter((ini) => ini >= s.fim));
    const fim = s.seg ? s.fim + restoDaLista(msg.slice(s.fim, ate), verbos) : s.fim;
    return fim > s.fim ? { ...s, fim, t: strip(msg.slice(s.ini, fim)) } : s;
  };
  const inteiro = (s: MarkedSpan): MarkedSpan => {
    const ate = Math.min(msg.length, ...outros.filter((ini) => ini >= s.fim), ...p.pessoa.filter((o) => o.ini >= s.fim).map((o) => o.ini));
    const fim = s.seg ? s.fim + restoDaCoisa(s.t, msg.slice(s.fim, ate)) : s.fim;
    return fim > s.fim ? { ...s, fim, t: strip(msg.slice(s.ini, fim)) } : s;
  };
  const [objeto, pessoa] = [p.objeto.map(inteiro).map(crescer), p.pessoa.map(crescer)];
  const aParte = (s: MarkedSpan) => ![...objeto, ...pessoa].some((o) => o.seg === s.seg && o.ini < s.ini && o.fim >= s.fim);
  return { ...p, objeto: objeto.filter(aParte), pessoa: pessoa.filter(aParte) };
}

const SEGUE_COISA = new RegExp(`^\\s+(?:about|of|from)\\s+(?!(?:you|u|me|it|this|that)(?!\\p{L}))${PALAVRA}(?:\\s+${PALAVRA}){0,3}`, 'iu');
const UMA_PALAVRA = new RegExp(`^\\s+${PALAVRA}`, 'iu');
/** "the" goes on with " job", "an answer" with " about the job". */
function restoDaCoisa(coisa: string, depois: string): number {
  const falta = DETERMINANTE.has(words(coisa).at(-1) ?? '') ? (UMA_PALAVRA.exec(depois)?.[0].length ?? 0) : 0;
  return falta + (SEGUE_COISA.exec(depois.slice(falta))?.[0].length ?? 0);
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
