/** Where the network isn't sure which words are meant, a task is what was said: the request, or the person's own sentence. */
import { aparar, maiuscula, palavra, separar } from '../palavras.ts';
import type { PartReading } from './leitura.ts';
import { semSaudacao } from './limpeza.ts';
import { dentroDe, semPrazo } from './listas.ts';

const MAIS_LONGA = 18; // words
const PONTAS = /[\s,.!:;-]/;
const SOLTA = / (?:the|an?|in|on|at|to|by|[oa]s?|[dn][oa]s?|de|em|até|às?)$/i;
/** "[no worries I'll] let the landlord know", "[k ill] give it to him" */
const ABERTURA =
  /^(?:(?:ok(?:ay)?|sure(?: thing)?|no (?:worries|problem|probs?)|yeah|yep|yes|alright|cool|beleza|blz|fechado|combinado|tranquilo|certo|tá bom|tá|sim)[\s,.!-]+)*(?:(?:[^—]{0,40}?(?<!\p{L})(?:i['’]?ll|i (?:will|shall)|i['’]?m (?:gonna|going to))|will|gonna|vou)\s+)?/iu;
const A_VOCE = palavra('you|your|yours|u|ur|ya');
const QUEM = palavra('her|him|them|el[ae]s?|del[ae]s?');
/** Else the row only tells something, and what others tell stays out of the person's tasks. */
const PEDE = new RegExp(
  `\\?|${
    palavra(
      "needs?|wants?|please|pls|plz|(?:can|could|would|will|did|do|have|has) (?:i|u|ya|you|we|any\\p{L}*)|any chance|who(?:['’]s)?|precis[ao]|precisamos|falt(?:a|am|ou|ando)|quer|quero|queria|quem|algu[ée]m|por favor|pfv|cad[êe]",
    ).source
  }`,
  'iu',
);
/** "(at 9)", told of something else in the chat; a day there is mostly the request's. */
const SO_HORA = /^\D{0,5}\d{1,2}(?:[:.h]\d{0,2})?\s*(?:[ap]m|h)?$/i;

/** The sentence without its "ok, I'll", its day behind it: "Run it over (Friday night)". */
export function comoDisse(frase: string, prazo: string): { texto: string; prazo: string } {
  const dita = separar(semSaudacao(frase).replace(ABERTURA, '')).slice(-MAIS_LONGA).join(' ');
  const antes = prazo && dita.endsWith(prazo) ? aparar(dita.slice(0, -prazo.length), PONTAS) : '';
  const inteira = separar(antes).length > 1 && !SOLTA.test(antes); // not "Levo (mais 5 sacos)"
  return { texto: maiuscula(inteira ? antes : aparar(dita, PONTAS)), prazo: prazo && ` (${prazo})` };
}

/** "busco ela" doesn't fetch "o valor" */
function outroGenero(frase: string, texto: string): boolean {
  const [, dele] = /(?<!\p{L})el(e|a)s?(?!\p{L})/iu.exec(frase) ?? [];
  const [, artigo] = /^\p{L}+ ([oa])s? /iu.exec(texto) ?? [];
  return !!dele && !!artigo && (dele.toLowerCase() === 'e') !== (artigo.toLowerCase() === 'o');
}

export function comoFoiPedido<T extends PartReading & { frase: string }>(lida: T): T {
  const { pedido = '', frase } = lida;
  const { texto, prazo } = semPrazo(lida.tarefa);
  // in English a sentence without its "I'll" is a task as it stands, but for whom it speaks to
  if (!lida.contextLines && lida.propriaIncerta && lida.lingua === 'en' && !A_VOCE.test(frase)) {
    const disse = comoDisse(frase, dentroDe(prazo));
    return { ...lida, tarefa: disse.texto + disse.prazo };
  }
  if (!lida.contextLines || lida.tarefas) return lida;
  const dele = dentroDe(prazo);
  const deOutraFrase = lida.contextLines > 1 && dele !== '' && !frase.includes(dele) && !pedido.includes(dele);
  const quando = deOutraFrase && (!pedido || SO_HORA.test(dele)) ? '' : prazo;
  const soAceita = lida.soACoisa && !lida.doProprio && lida.contextLines > 1; // "ok", after "the bins are full": nobody said what to do with them
  const diz = !lida.incerto && !soAceita && !outroGenero(frase, texto) && !(quando && deOutraFrase) && separar(texto).length > 1;
  if (diz || !pedido) return { ...lida, tarefa: texto + quando };
  const disse = comoDisse(frase, dentroDe(quando));
  const soVerbo = separar(disse.texto.replace(/ sim$/i, '')).length < 2; // "Levo" says no more than "ok"
  const pede = PEDE.test(pedido);
  if (!lida.soACoisa || !lida.doProprio || (soVerbo && pede)) return { ...lida, tarefa: pedido + quando };
  if (soVerbo) return { ...lida, tarefa: texto + quando };
  const quem = QUEM.test(disse.texto) ? '' : ` — ${pedido.replace(/: .*/su, '')}`; // "call her — Mom" would be Mom
  return { ...lida, tarefa: disse.texto + (pede ? ` — ${pedido}` : quem) + quando };
}
