/** Between the rows of a chat much can be mistaken. There a task says what was asked or what the person wrote, and guesses nothing. */
import { horaDoPrazo } from '../despejo/hora.ts';
import { acharPrazo as acharPrazoEn } from '../ingles/prazos.ts';
import { palavra, separar } from '../palavras.ts';
import { juntarFrases } from '../pedido-dito.ts';
import { acharPrazo } from '../portugues/prazos.ts';
import { comoDisse } from './como-disse.ts';
import { type Conversa, contextoParaModelo, dito, FRASE, jaRespondida, PEDE, radicais, remetente, temRaiz } from './conversa.ts';
import { type PartReading, textoDe } from './leitura.ts';
import { dentroDe, semPrazo } from './listas.ts';

type Lida = PartReading & { frase: string };

/**
 * "Lia: alguém leva o bolo?" and                        becomes
 *   "eu levo", with the request's verb                  Levar o bolo
 *   "ok", which says nothing itself                     Lia: alguém leva o bolo?
 *   "passo aí com ele amanhã", a deed of its own        Passo aí com ele — Lia: alguém leva o bolo? (amanhã)
 */
export function comoFoiPedido<T extends Lida>(lida: T, linhas?: Conversa): T {
  const pedido = comOsOutros(lida, linhas);
  const { frase } = lida;
  const { texto, prazo } = semPrazo(lida.tarefa);
  const dele = dentroDe(prazo);
  const como = (tarefa: string, quando = ''): T => ({ ...lida, tarefa: tarefa + quando });
  if (!lida.contextLines) {
    // "I'll do the hall on Monday and look at that radiator this afternoon"
    const dias = lida.partes.prazo.map(textoDe).filter((dia) => frase.includes(dia));
    if (dias.length > 1 && E_MAIS.test(texto)) return como(comoDisse(frase, '').texto);
    if (lida.lingua === 'en' && !texto.includes(' — ') && !naOrdem(texto, frase)) return como(comoDisse(frase, dele).texto, prazo);
    // an English sentence without its "I'll" is a task as it stands, unless it speaks to somebody
    if (!lida.propriaIncerta || lida.lingua !== 'en' || A_VOCE.test(frase)) return lida;
    const disse = comoDisse(frase, dele);
    return como(disse.texto, disse.prazo);
  }
  const numaConversa = lida.contextLines > 1;
  if (lida.tarefas && (!numaConversa || OS_DOIS.test(frase))) return lida;
  if (FICA_COMIGO.test(frase) && /^deixar /i.test(texto))
    return como(comoDisse(frase, dele).texto, dele && frase.includes(dele) ? prazo : '');
  const daConversa = linhas?.some((linha) => linha?.includes(dele)) ?? true; // and not told in another sentence of the message
  const deOutraFrase = numaConversa && dele !== '' && daConversa && !frase.includes(dele) && !pedido.includes(dele);
  const quando = deOutraFrase && (!pedido || (TEM_HORA.test(dele) && (SO_HORA.test(dele) || !E_LA.test(pedido)))) ? '' : prazo;
  const diz = pedido ? !lida.incerto && !(quando && deOutraFrase) && separar(texto).length > 1 : !(numaConversa && adivinhada(lida, texto));
  if (diz || (lida.objetoDoPedido && !numaConversa)) return como(texto, quando);
  const dito = quandoDito(lida, dentroDe(quando));
  return como(lida.doProprio && (lida.soACoisa || !pedido) ? comAPropria({ ...lida, pedido }, texto, dito) : pedido, dito && ` (${dito})`);
}

/** "can you call Ben? and get milk": with what else was asked, unless the person answered it before. */
function comOsOutros({ pedido = '', outros = [] }: Lida, linhas: Conversa): string {
  const primeira = dito(pedido).match(FRASE)?.[0].trim() ?? '';
  const abertos = outros.filter((outro) => !jaRespondida(linhas, outro, primeira));
  return abertos.length ? `${remetente(pedido)}: ${juntarFrases([dito(pedido), ...abertos])}` : pedido;
}

/** Behind a quotation stands a day, an hour, or the person's own "after tea"; the request's "when you come" is in its words. */
const quandoDito = ({ lingua, pedido = '' }: Lida, marcado: string): string =>
  (lingua === 'en' ? acharPrazoEn : acharPrazo)(marcado) || horaDoPrazo(marcado) || (!pedido.includes(marcado) && DIZ_QUANDO.test(marcado))
    ? marcado
    : '';
const DIZ_QUANDO = palavra(
  'when|once|after|before|first|later|now|soon|asap|morning|afternoon|evening|night|lunch|tea|dinner|break|work|way|bit|minute|sec|close|' +
    'quando|qdo|qnd|depois|dps|antes|assim|j[áa]|agora|hj|cedo|cedinho|tarde|noite|madruga|volta|caminho|almo[çc]o',
);
/** "see if I got the extras", after "I'll go through the extras and see if I got it", says something else. */
function naOrdem(tarefa: string, frase: string): boolean {
  const dita = frase.toLowerCase();
  let desde = 0;
  return separar(tarefa.toLowerCase()).every((palavra) => {
    const lugar = dita.indexOf(palavra, desde);
    if (lugar < 0) return !dita.includes(palavra); // "him" for "you"
    desde = lugar + palavra.length;
    return true;
  });
}
const E_MAIS = / (?:and|e) \p{L}/iu;
/** "deixa o compressor comigo" is no "deixar o compressor". */
const FICA_COMIGO = /(?<!\p{L})deix[ae] .*comigo/iu;
const A_VOCE = palavra('you|your|yours|u|ur|ya');
/** Two deeds are two tasks, where the answer says that there are two. */
const OS_DOIS = palavra('both|all (?:of it|three)|os dois|as duas|ambos|tudo');
const TEM_HORA = /\d[:.h]|\dh?$/i;
const SO_HORA = /^\D{0,5}\d/;
/** An hour that was told of something else in the chat is the request's where it happens there: "please bring the x-ray". */
const E_LA = /(?<!\p{L})(?:bring|wear|open|come|traga|traz|leve|leva|abr[ae]|abrir|ler)(?!\p{L})/iu;

/** No word of the chat was marked, and the thing is none of the message's: "procurar o cabelo", after "vou procurar em casa" */
function adivinhada({ lingua, frase }: Lida, texto: string): boolean {
  const [, ...coisa] = separar(texto).filter((dita, i) => !i || dita.length > 3);
  return lingua !== 'en' && coisa.length > 0 && !coisa.some((dita) => frase.includes(dita));
}

/** "I'll bring it", with what was asked, or at least with who is meant: "Bring it — Lia: can I borrow the drill?" */
function comAPropria(lida: Lida, texto: string, prazo: string): string {
  const { pedido = '' } = lida;
  const disse = comoDisse(lida.frase, prazo).texto;
  const pede = PEDE.test(pedido);
  if (separar(disse.replace(/ sim$/i, '')).length < 2) return pede ? pedido : texto; // "Levo" says no more than "ok"
  const quem = lida.quemPediu || pedido.replace(/: .*/su, '');
  const aQuem = disse.replace(A_ELE, `$1 ${quem}`);
  if (pede) return `${aQuem} — ${pedido}`;
  return aQuem !== disse || QUEM.test(disse) || lida.emGrupo || !quem ? aQuem : `${aQuem} — ${quem}`; // "call her — Mom" would be Mom
}
const A_ELE = /(?<!\p{L})(to|for|with) (?:you|u|ya)(?!\p{L})/iu;
const QUEM = palavra('her|him|them|el[ae]s?|del[ae]s?');

/** "I'll do the pitch", after "did you book the pitch for tuesday?": few words say more with what was asked. */
export function comOQuePediram<T extends Lida>(lida: T, linhas: Conversa): T {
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
