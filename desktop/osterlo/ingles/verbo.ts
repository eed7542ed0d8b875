/** English: which verb a piece of text holds, in its base form and with its particle. */
import { palavras } from '../palavras.ts';
import { particulasDe, type Verbos } from '../verbos.ts';
import { _lema, DETERMINANTE, NAO_VERBO, PRONOME_PALAVRA, VERBO_FRACO, words } from './palavras.ts';

const PARTICULAS_COMUNS = palavras('up out back over off by through around into down');
const PARTICULAS_PROPRIAS = new Map([
  ['work', ['on']],
  ['look', ['at', 'after', 'for']],
  ['deal', ['with']],
  ['focus', ['on']],
  ['kick', ['off']],
  ['come', ['up with']],
  ['reach', ['out']],
]);
const PARTICULA_SPAN = new Set([...PARTICULAS_COMUNS, 'in', 'on', 'away']);

const FIM = "(?![a-z0-9'])";
const frase = (corpo: string) => new RegExp(`^(?:${corpo})${FIM}`);
/** Phrases whose action is a noun: "have a quick look" is "look at". */
const LOCUCAO: [RegExp, string][] = [
  [frase('(?:take|have|give it|give that)(?: a)?(?: (?:quick|proper|closer))? look'), 'look at'],
  [frase('have a (?:quick )?(?:word|chat)'), 'talk'],
  [frase('have a think'), 'think about'],
  [frase('tak(?:e|ing) care of'), 'take care of'],
  [frase("give(?: [a-z0-9']+)? a (?:call|ring|bell|buzz|shout)"), 'call'],
  [frase("(?:drop|shoot|send)(?: [a-z0-9']+)? an? (?:email|e mail|line)"), 'email'],
];
const COISA = 'the|a|an|my|your|our|this|that|it|them';
/** "get the plans to the team" */
const LEVAR_A_ALGUEM = frase(
  `\\S+ (?:${COISA}|those|these)(?: \\S+){0,5}? to (?:you|u|ya|him|her|them|the|your|his|their|everyone|everybody)`,
);
/** "have the budget finalised" */
const TER_FEITO = frase(`\\S+ (?:${COISA}|everything|all)(?: \\S+){0,4}? ([a-z0-9']*(?<!e)ed)`);

/** The verb of a text, or an empty text. `fracoOk`: a weak verb counts without a thing. */
export function verboEm(texto: string, verbos: Verbos | null | undefined, { fracoOk = false } = {}): string {
  const lista = words(texto);
  let resto = lista.join(' ');
  let tentativa = '';
  for (const [i, w] of lista.entries()) {
    if (i) resto = resto.slice(lista[i - 1]!.length + 1);
    const seguinte = lista[i + 1] ?? '';
    const locucao = LOCUCAO.find(([padrao]) => padrao.test(resto));
    if (locucao) return locucao[1];
    const base = _lema(w, verbos);
    if (base === 'get' && seguinte === 'back') return 'get back';
    if (base === 'get' || base === 'have') {
      if (LEVAR_A_ALGUEM.test(resto)) return 'send';
      const feito = _lema(TER_FEITO.exec(resto)?.[1] ?? '', verbos);
      if (feito && !VERBO_FRACO.has(feito)) return feito;
    }
    if (DETERMINANTE.has(lista[i - 1] ?? '')) continue; // a noun
    const fraco = VERBO_FRACO.has(base);
    if (!base || (NAO_VERBO.has(w) && !(fracoOk && fraco))) continue;
    const verbo = comParticula(base, lista.slice(i + 1, i + 12), verbos);
    if (base === 'try' && /^(?:to|and|n)$/.test(seguinte)) {
      tentativa = verbo; // "try to fix it" is "fix", if there is such a verb
      continue;
    }
    const semCoisa = /^(?:it|them|one)?$/.test(seguinte) || (/^(?:that|this)$/.test(seguinte) && i + 2 >= lista.length);
    if (fraco && !fracoOk && semCoisa) continue;
    return verbo;
  }
  return tentativa;
}

/** "dig it up" → "dig up" */
function comParticula(base: string, depois: string[], verbos: Verbos | null | undefined): string {
  const candidatas = [...particulasDe(verbos, base), ...(PARTICULAS_PROPRIAS.get(base) ?? []), ...PARTICULAS_COMUNS];
  const aponta = PRONOME_PALAVRA.has(depois[0] ?? '') || /^(?:him|her|you|u)$/.test(depois[0] ?? '');
  const segue = (lista: string[]) => candidatas.find((p) => `${lista.join(' ')} `.startsWith(`${words(p).join(' ')} `));
  const particula = segue(depois) ?? (aponta ? segue(depois.slice(1)) : undefined);
  return particula ? `${base} ${particula}` : base;
}

/** "consider it sorted, ready for 12" */
const ESTADO = new Set(['ready', 'sorted', 'done', 'home', 'there', 'here', 'mine', 'on']);
/** The verb of an action that the model marked but the verb table lacks, as written: "repot". */
export function verboDoSpan(pedaco: string): string {
  const lista = words(pedaco);
  const i = lista.findIndex((w) => !NAO_VERBO.has(w) && !DETERMINANTE.has(w) && !PRONOME_PALAVRA.has(w));
  const w = lista[i] ?? '';
  if (w.length < 2 || ESTADO.has(w) || /(?:ing|ed|'s|[^s]s)$|^\d/.test(w)) return '';
  const particula = lista[PRONOME_PALAVRA.has(lista[i + 1] ?? '') ? i + 2 : i + 1] ?? '';
  return PARTICULA_SPAN.has(particula) ? `${w} ${particula}` : w;
}
