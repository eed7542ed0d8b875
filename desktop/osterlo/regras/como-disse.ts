/** What the person wrote, as a task: their own sentence without its beginning. */
import { aparar, maiuscula, palavra, separar } from '../palavras.ts';
import { semSaudacao } from './limpeza.ts';

const MAIS_LONGA = 18; // words
const PONTAS = /[\s,.!:;-]/;
const SOLTA = / (?:the|an?|in|on|at|to|by|[oa]s?|[dn][oa]s?|de|em|até|às?)$/i;
/** "[no worries I'll] let the landlord know", "[k ill] give it to him" */
const ABERTURA =
  /^(?:(?:ok(?:ay)?|sure(?: thing)?|no (?:worries|problem|probs?)|yeah|yep|yes|alright|cool|beleza|blz|fechado|combinado|tranquilo|certo|tá bom|tá|sim)[\s,.!-]+)*(?:(?:[^—]{0,40}?(?<!\p{L})(?:i['’]?ll?|i (?:will|shall)|i['’]?m (?:gonna|going to)|(?<=(?:^|[.,!] |ok |yes |aye )(?:i )?)(?:will|gonna|can))|vou)\s+)?/iu;
const DISSO = palavra('it|them|that|some|one');
const UMA_COISA = palavra('(?:the|my|your|those) \\p{L}{3,}');

/** The sentence without its "ok, I'll", its day behind it: "Run it over (Friday night)". */
export function comoDisse(frase: string, prazo: string): { texto: string; prazo: string } {
  const toda = semSaudacao(frase);
  const [abertura = ''] = ABERTURA.exec(toda) ?? [];
  const aponta = DISSO.test(toda.slice(abertura.length)) && UMA_COISA.test(abertura); // "leave the rubbish, I'll take it down"
  const dita = separar(aponta ? toda : toda.slice(abertura.length))
    .slice(-MAIS_LONGA)
    .join(' ');
  const antes = prazo && dita.endsWith(prazo) ? aparar(dita.slice(0, -prazo.length), PONTAS) : '';
  const inteira = separar(antes).length > 1 && !SOLTA.test(antes); // not "Levo (mais 5 sacos)"
  return { texto: maiuscula(inteira ? antes : aparar(dita, PONTAS)), prazo: prazo && ` (${prazo})` };
}
