/** English: "I'll put it back up" → "put the fence panel back up": the thing stands where the message has its pronoun. */
import { escapar, letras, palavra, separar } from '../palavras.ts';
import type { Cena } from './cena.ts';
import { _lema, words } from './palavras.ts';
import { LEVAR } from './pedido.ts';
import { ateOFim, enxuto, semQuando } from './trecho.ts';

const PREP = 'with|at|into|on|for|after|through';
const COISA = "it|them|['’]?em|am|that one|this one|that|those|these|this|both|him|her|one|some more|some|any|more";
/** "get you one", "bring it over", "help you with it", "order some more" */
const PRONOME = new RegExp(
  `^(?:(you|u|ya|her|him|them) (?=(?:(?:${PREP}) )?(?:${COISA})(?: |$)))?(?:(${PREP}) )?(${COISA})(?= |$)(.*)$`,
  'isu',
);
/** "pick you up", "drive you to the station" */
const VOCE = /^(?:you|u|ya)(?= (?:up|back|home|there|over|to|at|from|in)(?!\p{L})|$)/iu;
const A_VOCE = palavra('(for|to|with) (?:you|u|ya)', 'gi');
/** "buy you a new one" */
const TE = /^(?:you|u|ya)(?= (?:an?|the|some|my|two)(?!\p{L}))/iu;
/** "scan and send you by evening" */
const E_TE = /(?:^| )and \p{L}+ (?:you|u|ya)(?: back)?$/iu;
/** "can I borrow your drill?": it goes to whoever says so. */
const EU = palavra('i|me|my|we|us');
const SEM_DESTINO = /^(?:over|round|back|off|up|again|now)?$/i;
const QUANTO = /^(?:some|any|more|some more|one)$/i;
const ARTIGO = /^(?:the|that|those|these|this|a|an|my)\s/i;
/** "out and mail them" in "dig them out and mail them": the first word stays with the verb. */
const PARTICULA = /^(up|out|off|down|in)(?: ((?:and|for|to) .*))?$/i;

/** The deed with the thing in its place; with the pronoun, when it is open what that stands for. */
export function comACoisaNoLugar(cena: Cena, verbo: string): string {
  const { limpa, ctxTxt, acoes, pessoas, marcadas, pedido, quemPediu, verbos } = cena;
  const [base = ''] = verbo.split(' ');
  const eOVerbo = (w: string) => (_lema(w, verbos) || w.toLowerCase()) === base;
  const acao = acoes.findLast((a) => separar(a.t).some(eOVerbo));
  const dito = separar(acao?.t ?? '').find(eOVerbo);
  if (!acao || !dito) return '';
  const ini = limpa.indexOf(dito, acao.ini) + dito.length;
  const prazos = marcadas.prazo.filter((p) => p.seg);
  const depois = semChamar(enxuto(semQuando(limpa, ini, ateOFim(limpa, ini), prazos), /^(?:in|on)$/i), quemPediu).replace(E_TE, '');
  if (VOCE.test(depois)) {
    const mostrada = LEVAR.has(base) ? antecedente(cena, 'it', base) : ''; // "finishing the list today, then I'll show you"
    return [base, depois.replace(VOCE, quemPediu || 'you'), mostrada].filter(Boolean).join(' ');
  }
  const [, quem = '', preposicao = '', pronome = '', fim = ''] = PRONOME.exec(depois) ?? [];
  if (!pronome) return ctxTxt && depois && !pessoas.length ? `${base} ${depois.replace(TE, '').replace(A_VOCE, `$1 ${quemPediu}`)}` : ''; // "I'll call to rebook"
  const coisa = antecedente(cena, pronome.toLowerCase(), base);
  const inteira = coisa && QUANTO.test(pronome) ? quantidade(coisa, pronome.toLowerCase()) : coisa || pronome;
  const delas = !quemPediu || coisa.includes(quemPediu);
  const praQuem = !delas && coisa && LEVAR.has(base) && SEM_DESTINO.test(fim.trim()) && EU.test(pedido) ? ` to ${quemPediu}` : '';
  const resto = fim.trim().replace(A_VOCE, delas ? '' : `$1 ${quemPediu}`) + praQuem;
  const [, particula = '', mais = ''] = (coisa && PARTICULA.exec(resto.trim())) || [];
  const ajuda = /^(?:you|u|ya)$/i.test(quem) && preposicao ? quemPediu : '';
  return (particula ? [base, particula, inteira, mais] : [base, ajuda, preposicao, inteira, resto.trim()]).filter(Boolean).join(' ');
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
