/** Where the network isn't sure which words are meant, a task is what was said: the request, or the person's own sentence. */
import { aparar, maiuscula, palavra, separar } from '../palavras.ts';
import { type Conversa, contextoParaModelo, dito, FRASE, PEDE, radicais, remetente, temRaiz } from './conversa.ts';
import type { PartReading } from './leitura.ts';
import { semSaudacao } from './limpeza.ts';
import { dentroDe, semPrazo } from './listas.ts';

const MAIS_LONGA = 18; // words
const PONTAS = /[\s,.!:;-]/;
const SOLTA = / (?:the|an?|in|on|at|to|by|[oa]s?|[dn][oa]s?|de|em|até|às?)$/i;
/** "[no worries I'll] let the landlord know", "[k ill] give it to him" */
const ABERTURA =
  /^(?:(?:ok(?:ay)?|sure(?: thing)?|no (?:worries|problem|probs?)|yeah|yep|yes|alright|cool|beleza|blz|fechado|combinado|tranquilo|certo|tá bom|tá|sim)[\s,.!-]+)*(?:(?:[^—]{0,40}?(?<!\p{L})(?:i['’]?ll?|i (?:will|shall)|i['’]?m (?:gonna|going to)|(?<=(?:^|[.,!] |ok |yes |aye )(?:i )?)(?:will|gonna|can))|vou)\s+)?/iu;
const DISSO = palavra('it|them|that|some|one');
const UMA_COISA = palavra('(?:the|my|your|those) \\p{L}{3,}');
const A_VOCE = palavra('you|your|yours|u|ur|ya');
const A_ELE = /(?<!\p{L})(to|for|with) (?:you|u|ya)(?!\p{L})/iu;
const QUEM = palavra('her|him|them|el[ae]s?|del[ae]s?');
/** "(at 9)", told of something else in the chat; a day there is mostly the request's. */
const SO_HORA = /^\D{0,5}\d{1,2}(?:[:.h]\d{0,2})?\s*(?:[ap]m|h)?$/i;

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

export function comoFoiPedido<T extends PartReading & { frase: string }>(lida: T): T {
  const { pedido = '', frase } = lida;
  const { texto, prazo } = semPrazo(lida.tarefa);
  const dele = dentroDe(prazo);
  const como = (tarefa: string, quando = ''): T => ({ ...lida, tarefa: tarefa + quando });
  // in English a sentence without its "I'll" is a task as it stands, but for whom it speaks to
  if (!lida.contextLines) {
    const disse = lida.propriaIncerta && lida.lingua === 'en' && !A_VOCE.test(frase) ? comoDisse(frase, dele) : { texto, prazo };
    return como(disse.texto, disse.prazo);
  }
  if (lida.tarefas && (lida.contextLines === 1 || OS_DOIS.test(frase))) return lida; // two deeds are two tasks, where it is sure that there are two
  const deOutraFrase = lida.contextLines > 1 && dele !== '' && !frase.includes(dele) && !pedido.includes(dele);
  const quando = deOutraFrase && (!pedido || SO_HORA.test(dele)) ? '' : prazo;
  const diz = pedido ? !lida.incerto && !(quando && deOutraFrase) && separar(texto).length > 1 : !adivinhada(lida, texto);
  if (diz || lida.objetoDoPedido) return como(texto, quando);
  return como(lida.doProprio && (lida.soACoisa || !pedido) ? comAPropria(lida, texto, dentroDe(quando)) : pedido, quando);
}

const OS_DOIS = palavra('both|all (?:of it|three)|os dois|as duas|ambos|tudo');
/** "I'll do the pitch", after "did you book the pitch for tuesday?": few words say more with what was asked. */
export function comOQuePediram<T extends PartReading & { frase: string }>(lida: T, linhas: Conversa): T {
  const { texto, prazo } = semPrazo(lida.tarefa);
  const ditas = contextoParaModelo(linhas);
  if (lida.contextLines || ditas.length < 2 || separar(texto).length > POUCAS || texto.includes(' — ')) return lida;
  const nela = radicais(texto);
  const pedido = ditas
    .flatMap((linha) => (dito(linha).match(FRASE) ?? []).map((frase) => ({ quem: remetente(linha), frase: frase.trim() })))
    .findLast(({ frase }) => PEDE.test(frase) && radicais(frase).some((raiz) => temRaiz(nela, raiz)));
  const dizMais = pedido && radicais(pedido.frase).filter((raiz) => !temRaiz(nela, raiz)).length > 1;
  return dizMais ? { ...lida, tarefa: `${texto} — ${pedido.quem}: ${pedido.frase}${prazo}` } : lida;
}
const POUCAS = 5; // words

/** No word of the chat was marked, and the thing is none of the message's: "procurar o cabelo", after "vou procurar em casa" */
const adivinhada = ({ lingua, contextLines, frase }: PartReading & { frase: string }, texto: string): boolean => {
  const [, ...coisa] = separar(texto).filter((dita, i) => !i || dita.length > 3);
  return contextLines > 1 && lingua !== 'en' && coisa.length > 0 && !coisa.some((dita) => frase.includes(dita));
};

/** "I'll bring it", with what was asked, or at least with who is meant: "Bring it — Lia: can I borrow the drill?" */
function comAPropria(lida: PartReading & { frase: string }, texto: string, prazo: string): string {
  const { pedido = '' } = lida;
  const disse = comoDisse(lida.frase, prazo).texto;
  const pede = PEDE.test(pedido);
  if (separar(disse.replace(/ sim$/i, '')).length < 2) return pede ? pedido : texto; // "Levo" says no more than "ok"
  const quem = lida.quemPediu || pedido.replace(/: .*/su, '');
  const aQuem = disse.replace(A_ELE, `$1 ${quem}`);
  if (pede) return `${aQuem} — ${pedido}`;
  return aQuem !== disse || QUEM.test(disse) || lida.emGrupo || !quem ? aQuem : `${aQuem} — ${quem}`; // "call her — Mom" would be Mom
}
