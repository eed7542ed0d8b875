/** English: "I'll put it back up" → "put the fence panel back up": the thing stands where the message has its pronoun. */
import { escapar, letras, palavra, separar } from '../palavras.ts';
import type { Cena } from './cena.ts';
import { _lema, words } from './palavras.ts';
import { LEVAR } from './pedido.ts';
import { ehACoisa } from './pessoa.ts';
import { ateOFim, enxuto, semQuando } from './trecho.ts';

const PREP = 'with|at|into|on|for|after|through';
const COISA =
  "(?:it|them|him|her)(?! (?:an?|the|some|my|new)(?!\\p{L}))|['’]?em|am|that one|this one|that|those|these|this|both|one|some more|some|any|more";
/** "get you one", "bring it over", "help you with it", "order some more" */
const PRONOME = new RegExp(
  `^(?:(you|u|ya|her|him|them) (?=(?:(?:${PREP}) )?(?:${COISA})(?: |$)))?(?:(${PREP}) )?(${COISA})(?= |$)(.*)$`,
  'isu',
);
/** "pick you up", "drive you to the station" */
const VOCE = /^(?:you|u|ya)(?= (?:up|back|home|there|over|to|at|from|in)(?!\p{L})|$)/iu;
const CARREGA = /^(?:pick|take|drive|drop|meet|bring|collect|fetch|join)$/;
const A_VOCE = palavra('(for|to|with) (?:you|u|ya)', 'gi');
/** "put a bolt on it", "add them to the list" */
const ISSO = /^(?:it|them)(?= )|(?<= (?:of|on|for|to|in|with) )(?<!note of )(?:it|them)$/;
/** "go to the bank" */
const VAI = /^(?:go|run|pop|come|nip|swing)$/;
/** "send Gary round to tighten it" */
const ALGUEM_FAZ = /^\p{Lu}\p{L}+ (?:round|over|out|up|down|in) to \p{L}/u;
/** The same in a whole task. */
export const AINDA_APONTA = /^\S+ (?:it|them) |(?<= (?:of|on|for|to|in|with) )(?:it|them)(?= \(|$)/;
/** "buy you a new one" */
const TE = /^(?:you|u|ya)(?= (?:an?|the|some|my|two)(?!\p{L}))/iu;
/** "scan and send you by evening" */
const E_TE = /(?:^| )and \p{L}+ (?:you|u|ya)(?: back)?$/iu;
/** "can I borrow your drill?": it goes to whoever says so. */
const EU = palavra('i|me|my|we|us');
const PRA_MIM = palavra('for (?:me|us)');
const SEM_DESTINO = /^(?:over|round|back|off|up|again|now)?$/i;
const QUANTO = /^(?:some|any|more|some more|one)$/i;
const ARTIGO = /^(?:the|that|those|these|this|a|an|my)\s/i;
/** "out and mail them" in "dig them out and mail them": the first word stays with the verb. */
const PARTICULA = /^(up|out|off|down|in)(?: ((?:and|for|to) .*))?$/i;
const SO_O_NOME = /^\p{Lu}\p{Ll}+$/u;

/** The deed with the thing in its place; with the pronoun, when it is open what that stands for. */
export function comACoisaNoLugar(cena: Cena, verbo: string): string {
  const [base = ''] = verbo.split(' ');
  const depois = depoisDoVerbo(cena, base);
  if (depois === null) return '';
  if (VOCE.test(depois)) return comVoce(cena, base, depois);
  if (cena.coisas.length) return comACoisaPropria(cena, base, depois);
  return PRONOME.test(depois) ? comAntecedente(cena, base, depois) : comSuasPalavras(cena, base, depois);
}

/** What the message says behind its verb, without when and to whom; null when the verb isn't in it as such. */
function depoisDoVerbo({ limpa, acoes, marcadas, quemPediu, verbos }: Cena, base: string): string | null {
  const eOVerbo = (w: string) => base !== '' && (_lema(w, verbos) || w.toLowerCase()) === base;
  const acao = acoes.findLast((a) => separar(a.t).some(eOVerbo));
  const dito = [...limpa.slice(acao?.ini ?? 0).matchAll(/[\p{L}'’]+/gu)].find(([w]) => eOVerbo(w));
  if (!dito) return null;
  const ini = (acao?.ini ?? 0) + dito.index + dito[0].length;
  const prazos = marcadas.prazo.filter((p) => p.seg);
  return semChamar(enxuto(semQuando(limpa, ini, ateOFim(limpa, ini), prazos), /^(?:in|on)$/i), quemPediu).replace(E_TE, '');
}

/** "I'll pick you up at 7", "finishing the list today, then I'll show you" */
function comVoce(cena: Cena, base: string, depois: string): string {
  const mostrada = LEVAR.has(base) ? antecedente(cena, 'it', base) : '';
  const quem = cena.quemPediu || (CARREGA.test(base) || separar(depois).length < 3 ? 'you' : '');
  return [base, depois.replace(VOCE, quem).trim(), mostrada].filter(Boolean).join(' ');
}

/** "I'll put a bolt on it": the message names a thing itself, if perhaps not all of them. */
function comACoisaPropria(cena: Cena, base: string, depois: string): string {
  const [coisa = ''] = cena.coisas;
  const lugar = depois.indexOf(coisa);
  if (lugar < 0) return '';
  const fim = lugar + coisa.length;
  const inteira = depois.slice(0, fim) + depois.slice(fim).replace(/ and (?!\p{Lu}\p{L}+$).*/u, '');
  const semVoce = inteira
    .replace(/^(?:you|u|ya) /i, '')
    .replace(A_VOCE, '')
    .trim();
  return `${base} ${comIsso(cena, base, semVoce)}${PRA_MIM.test(cena.pedido) ? ` for ${cena.quemPediu}` : ''}`;
}

/** "I'll call to rebook", "I'll send Gary round to tighten it" */
function comSuasPalavras(cena: Cena, base: string, depois: string): string {
  const [pessoa = ''] = cena.pessoas;
  if (!cena.ctxTxt || !depois || (pessoa && !ALGUEM_FAZ.test(depois) && !(ehACoisa(base) && depois === pessoa) && !VAI.test(base)))
    return '';
  return `${base} ${comIsso(cena, base, depois.replace(TE, '').replace(A_VOCE, `$1 ${cena.quemPediu}`))}`;
}

const comIsso = (cena: Cena, base: string, texto: string): string =>
  texto.replace(ISSO, (isso) => antecedente(cena, isso.toLowerCase(), base) || isso);

/** "I'll dig it out for you" → "dig out the tent for Jonah" */
function comAntecedente(cena: Cena, base: string, depois: string): string {
  const { pedido, quemPediu } = cena;
  const [, quem = '', preposicao = '', pronome = '', fim = ''] = PRONOME.exec(depois)!;
  const coisa = antecedente(cena, pronome.toLowerCase(), base);
  const inteira = coisa && QUANTO.test(pronome) ? quantidade(coisa, pronome.toLowerCase()) : coisa || pronome;
  const jaDiz = !quemPediu || coisa.includes(quemPediu);
  const onde = fim.trim().replace(/^(?:you|u)$/i, ''); // "give it you"
  const leva = coisa && !jaDiz && !/^(?:him|her)$/i.test(pronome) && LEVAR.has(base) && SEM_DESTINO.test(onde) && EU.test(pedido);
  const resto = `${onde.replace(A_VOCE, jaDiz ? '' : `$1 ${quemPediu}`)}${leva ? ` to ${quemPediu}` : ''}`.trim();
  const [, particula = '', mais = ''] = (coisa && !SO_O_NOME.test(coisa) && PARTICULA.exec(resto)) || [];
  const ajuda = /^(?:you|u|ya)$/i.test(quem) && preposicao ? quemPediu : ''; // "help you with it"
  return (particula ? [base, particula, inteira, mais] : [base, ajuda, preposicao, inteira, resto]).filter(Boolean).join(' ');
}

/** "I'll mow it Grandpa" */
const semChamar = (texto: string, quem: string): string =>
  quem ? texto.replace(new RegExp(`(?<!(?:to|for|with|on|at)) (?:${escapar(quem)}|${escapar(separar(quem)[0]!)})$`, 'iu'), '') : texto;

const quantidade = (coisa: string, pronome: string): string =>
  coisa.includes("'s ") ? coisa : (/more/.test(pronome) ? 'more ' : pronome === 'one' ? 'a ' : '') + coisa.replace(ARTIGO, '');

const FALAR = /^(?:call|ring|phone|text|email|message|ask|tell|meet|remind|visit|see)$/;
const VARIOS = /(?:[^s]s|people|children|men|women)$/i;
/** What a pronoun stands for: the only thing that the other side named, or the only person. */
function antecedente({ coisasDaConversa, pessoaDaConversa, falantes, pedido, verbos }: Cena, pronome: string, verbo: string): string {
  const pessoa = falantes.includes(pessoaDaConversa) ? '' : pessoaDaConversa;
  const [unica = '', ...outras] = new Set(coisasDaConversa);
  const coisa = outras.length ? '' : soACoisa(unica, verbo, verbos);
  if (pronome === 'them') return (VARIOS.test(words(coisa.replace(/ (?:of|for|from|on|in|to) .*/, '')).at(-1) ?? '') && coisa) || pessoa;
  if (pronome === 'one' && /^the /.test(coisa)) return '';
  if (!/^(?:him|her)$/.test(pronome)) return coisa;
  const sobre = coisa && FALAR.test(verbo) ? ` about ${coisa}` : '';
  const deles = /^(?:\p{Lu}|(?:the|my) )/u.test(coisa) && !sobre ? coisa : '';
  return (pessoa && pessoa + sobre) || (NOME.exec(pedido)?.[0] ?? deles);
}
/** "Rufus is ready to go home" */
const NOME = /^\p{Lu}\p{Ll}+(?= (?:is|has|was|needs|got)(?!\p{L}))/u;
/** The thing without "back" in "give me my hoodie back", and "signed" in "sign the signed contract". */
const soACoisa = (coisa: string, verbo: string, verbos: Cena['verbos']): string =>
  separar(coisa.replace(/ (?:back|over|out|up|off|down)$/i, ''))
    .filter((w) => !/ed$/.test(w) || _lema(letras(w), verbos) !== verbo)
    .join(' ');
