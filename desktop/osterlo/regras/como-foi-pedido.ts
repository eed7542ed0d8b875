/** Between the rows of a chat much can be mistaken. There a task says what was asked or what the person wrote, and guesses nothing. */
import { horaDoPrazo } from '../despejo/hora.ts';
import { acharPrazo as acharPrazoEn } from '../ingles/prazos.ts';
import { letras, palavra, semAcento, separar } from '../palavras.ts';
import { juntarFrases } from '../pedido-dito.ts';
import { acharPrazo } from '../portugues/prazos.ts';
import { comoDisse, comoSeDisse, oFeito, quebrada, soOFeito } from './como-disse.ts';
import { type Conversa, contextoParaModelo, dito, FALTA, FRASE, jaRespondida, PEDE, radicais, remetente, temRaiz } from './conversa.ts';
import { type PartReading, type ReadMessage, textoDe } from './leitura.ts';
import { semChamadoNoFim } from './limpeza.ts';
import { dentroDe, semPrazo } from './listas.ts';

type Lida = PartReading & { frase: string };

/**
 * "Lia: alguém leva o bolo?" and                        becomes
 *   "eu levo", with the request's verb                  Levar o bolo
 *   "ok", which says nothing itself                     Lia: alguém leva o bolo?
 *   "passo aí com ele amanhã", a deed of its own        Passar com ele — Lia: alguém leva o bolo? (amanhã)
 */
export function comoFoiPedido<T extends Lida>(lida: T, linhas?: Conversa): T {
  const { texto, prazo } = semPrazo(lida.tarefa);
  const { frase, contextLines } = lida;
  if (!contextLines) return { ...lida, tarefa: comoSeDisse(lida, texto, prazo) };
  const numaConversa = contextLines > 1;
  if (lida.tarefas && (!numaConversa || OS_DOIS.test(frase) || TUDO.test(frase))) return lida;
  const pedido = comOsOutros(lida, linhas);
  const [quando, deOutraFrase] = numaConversa ? prazoDele(frase, pedido, prazo, linhas) : [prazo, false];
  const ficaComigo = FICA_COMIGO.test(frase) && /^deixar /i.test(texto);
  const certa = pedido
    ? !lida.incerto && !(quando && deOutraFrase) && separar(texto).length > 1 && !quebrada(texto)
    : !(numaConversa && adivinhada(lida, texto));
  if (!ficaComigo && (certa || (lida.objetoDoPedido && !numaConversa))) return { ...lida, tarefa: texto + quando };
  const dito = quandoDito(lida, dentroDe(quando));
  const comPedido = { ...lida, pedido };
  const proprio = ficaComigo || !pedido || FALA_POR_SI.some((fala) => fala(comPedido, texto));
  return { ...lida, tarefa: (proprio ? comAPropria(comPedido, texto, dito, linhas) : umDosDois(lida, pedido)) + (dito && ` (${dito})`) };
}

/** When the task is the person's own words, and what was asked only stands behind them. */
const FALA_POR_SI: ((lida: Lida & { pedido: string }, texto: string) => boolean | undefined)[] = [
  ({ doProprio, soACoisa }) => doProprio && soACoisa, // "I'll bring it", after "can I borrow the drill?"
  ({ seguro, frase }) => seguro === false && radicais(frase).length > 1, // "ugh fine the oven's mine"
  soDela,
  escolhe,
];

/** "get Ollie from the station", after "I'll come get you from the station", takes no word from the chat. */
function soDela({ frase, quemPediu = '', lingua }: Lida, texto: string): boolean {
  const ditas = separar(`${frase} ${quemPediu}`).map(letras);
  const palavrasDela = separar(texto)
    .map(letras)
    .slice(lingua === 'en' ? 0 : 1); // "levo" is "Levar"
  return palavrasDela.length > 2 && palavrasDela.every((dita) => ditas.includes(dita));
}

/** "o carvão é comigo", after "falta carvão e pão": one of them */
function escolhe({ frase, partes, pedido }: Lida & { pedido: string }): boolean {
  const coisas = (partes?.objeto ?? []).map(textoDe).filter((coisa) => frase.includes(coisa));
  return VARIAS.test(pedido) && !VARIAS.test(frase) && radicais(coisas.join(' ')).some((raiz) => temRaiz(radicais(pedido), raiz));
}
const VARIAS = / (?:e|and|&|ou|or) |, /i;

/** "on it", after "the staging cert expires friday" and "someone has to call the bank": the person knows which. Small talk is no request. */
function umDosDois({ seguro, ouEntao = '', frase }: Lida, pedido: string, antes = ''): string {
  const osDois = OS_DOIS.test(frase) && separar(dito(ouEntao)).length > 2; // "deixa os dois comigo"
  if ((seguro && !osDois) || !ouEntao || pedido.includes(dito(ouEntao))) return pedido;
  if (!osDois && pede(ouEntao) !== pede(pedido)) return pede(pedido) ? pedido : ouEntao;
  const dois = `${pedido} / ${remetente(ouEntao) === remetente(pedido) ? dito(ouEntao) : ouEntao}`;
  return antes.length + dois.length <= CABEM ? dois : pedido;
}
const pede = (dita: string): boolean => PEDE.test(dita) || FALTA.test(dita);
const CABEM = 130; // as much as the balloon shows

/** The deadline, and whether it was told in another row than the request: there an hour is mostly another thing's. */
function prazoDele(frase: string, pedido: string, prazo: string, linhas: Conversa): [prazo: string, deOutraFrase: boolean] {
  const dele = dentroDe(prazo);
  const daConversa = linhas?.some((linha) => linha?.includes(dele)) ?? true; // not from another sentence of the message
  const deOutraFrase = dele !== '' && daConversa && !frase.includes(dele) && !pedido.includes(dele);
  if (dele && !frase.includes(dele) && linhas?.some((linha) => deOutroFato(linha ?? '', dele))) return ['', deOutraFrase];
  const doPedido = deOutraFrase && (acharPrazo(pedido) ?? acharPrazoEn(pedido));
  if (doPedido) {
    const antes = pedido.slice(0, doPedido.ini);
    const eDele = !/ (?:d[aeo]|of|from) $/i.test(antes) && !deOutroFato(pedido, doPedido.texto); // not "o atestado do dia 12"
    return [eDele ? ` (${doPedido.texto})` : '', false];
  }
  const deOutraCoisa = !pedido || (TEM_HORA.test(dele) && (SO_HORA.test(dele) || !E_LA.test(pedido)));
  return [deOutraFrase && deOutraCoisa ? '' : prazo, deOutraFrase];
}

/** "dá comida pro Mingau? volto segunda", "we're away til Tuesday", "pergunta por você desde domingo", but "send it back by Friday" */
function deOutroFato(linha: string, dia: string): boolean {
  const [antes = '', depois] = linha.split(dia);
  if (depois === undefined) return false;
  if (/^(?:till?|until|até) /i.test(dia) && SEM.test(antes)) return true; // "I'm without a car til Friday"
  return (!/^(?:by|before|até) /i.test(dia) && VOLTO.test(antes)) || / (?:desde|since) $/i.test(antes) || /^ vez/i.test(depois);
}
const SEM = /\s(?:sem|without|out|off|away|gone|fora|fechad[oa]|closed)(?: \S+){0,2} $/i;
const VOLTO = /(?:^|\s)(?:volt(?:o|a|amos)|viaj(?:o|amos)|back|til+|until|away) (?:s[óo] |em |n[ao] |on |the )?$/i;

/** "can you call Ben? and get milk": with what else was asked, unless the person answered it before. */
function comOsOutros({ pedido = '', outros = [] }: Lida, linhas: Conversa): string {
  const primeira = dito(pedido).match(FRASE)?.[0].trim() ?? '';
  const abertos = outros.filter((outro) => !jaRespondida(linhas, outro, primeira));
  return abertos.length ? `${remetente(pedido)}: ${juntarFrases([dito(pedido), ...abertos])}` : pedido;
}

/** Behind a quotation stands a day, an hour, or the person's own "after tea"; the request's "when you come" is in its words. */
const quandoDito = ({ lingua, pedido = '' }: Lida, marcado: string): string =>
  ehDiaOuHora(lingua, marcado) || (!pedido.includes(marcado) && DIZ_QUANDO.test(marcado)) ? marcado : '';
const ehDiaOuHora = (lingua: string, marcado: string): boolean =>
  ((lingua === 'en' ? acharPrazoEn : acharPrazo)(marcado) || horaDoPrazo(marcado)) !== '';
const DIZ_QUANDO = palavra(
  'when|while|till? \\p{L}+|until \\p{L}+|once|after|before|first|later|now|soon|asap|morning|afternoon|evening|night|lunch|tea|dinner|break|work|way|bit|minute|sec|close|' +
    'quando|enquanto|at[ée] \\p{L}+|qdo|qnd|depois|dps|antes|assim|j[áa]|agora|hj|cedo|cedinho|tarde|noite|madruga|volta|caminho|almo[çc]o',
);
/** "show Amara around" and "sort out the invoice thing" have no deadline at their end: what was taken for one stands in its place. */
export function soComPrazo<T extends Lida>(lida: T): T {
  const { texto, prazo } = semPrazo(lida.tarefa);
  const dito = dentroDe(prazo);
  if (!dito || ehDiaOuHora(lida.lingua, dito) || DIZ_QUANDO.test(dito)) return lida;
  if (texto.includes(dito)) return { ...lida, tarefa: texto };
  const antes = separar(lida.frase.split(dito)[0]!).at(-1) ?? '';
  const [disse = '', ...pediram] = texto.split(' — ');
  const palavras = separar(disse);
  const lugar = lida.frase.includes(dito) ? palavras.lastIndexOf(antes) + 1 || Number(palavras.length === 1) : 0; // "consigo [umas 10]"
  return lugar ? { ...lida, tarefa: [palavras.toSpliced(lugar, 0, dito).join(' '), ...pediram].join(' — ') } : lida;
}
/** "deixa o compressor comigo" is no "deixar o compressor". */
const FICA_COMIGO = /(?<!\p{L})deix[ae] .*comigo/iu;
/** Two deeds are two tasks, where the answer says that there are two. */
const OS_DOIS = palavra('both|os dois|as duas|ambos');
const TUDO = palavra('all (?:of it|three)|tudo');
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
function comAPropria(lida: Lida, texto: string, prazo: string, linhas: Conversa): string {
  const { pedido = '' } = lida;
  const quem = lida.quemPediu || remetente(pedido);
  const comQuem = (disse: string) => disse.replace(A_ELE, `$1 ${quem}`);
  const dele = semChamadoNoFim(soOFeito(lida).replace(/[^\p{L}\p{N})]+$/u, ''), linhas); // "type it up tonight Sue"
  const inteira = comoDisse(dele, prazo).texto.replace(/ sim$/i, '');
  const feito = oFeito(lida, prazo);
  const disse = comQuem(feito || inteira);
  const dito = umDosDois(lida, pedido, disse);
  if (lida.seguro || pede(dito)) return dizMais(disse, pedido) ? `${disse} — ${dito}` : dito;
  if (soUma(inteira)) return texto; // "Levo" says no more than "ok"
  const sozinha = soUma(feito) ? inteira : feito;
  const aQuem = comQuem(sozinha);
  return aQuem !== sozinha || QUEM.test(aQuem) || lida.emGrupo || !quem ? aQuem : `${aQuem} — ${quem}`; // "call her — Mom" would be Mom
}
const soUma = (disse: string): boolean => separar(disse).length < 2;
/** "Tapar", after "a goteira voltou", but not "Fazer", nor "Levar" after "quem leva o bolo?" */
function dizMais(disse: string, pedido: string): boolean {
  const [feito = ''] = radicais(disse);
  return !soUma(disse) || (feito !== '' && !/^faz/.test(feito) && !palavra(`${feito.slice(0, 3)}\\p{L}*`).test(semAcento(pedido)));
}
const A_ELE = /(?<!\p{L})(to|for|with|get|pick|meet|call|ring|text|drive|take|help|collect|fetch|join) (?:you|u|ya)(?!\p{L})/iu;
const QUEM = palavra('her|him|them|el[ae]s?|del[ae]s?');

/** "I'll do the pitch", after "did you book the pitch for tuesday?": few words say more with what was asked. */
export async function comOQuePediram<T extends Lida>(lida: T, linhas: Conversa, ler: ReadMessage): Promise<T> {
  const { texto, prazo } = semPrazo(lida.tarefa);
  const ditas = contextoParaModelo(linhas);
  const aponta = DISSO.test(texto);
  if (lida.contextLines || ditas.length < 2 || (separar(texto).length > POUCAS && !aponta) || texto.includes(' — ')) return lida;
  const nela = radicais(texto);
  const { seguro, pedido = '' } = await ler(lida.frase, ditas);
  const dela = seguro || (aponta && pede(pedido)) ? pedido : '';
  const dizMais = radicais(dito(dela)).filter((raiz) => !temRaiz(nela, raiz)).length > 1;
  return dizMais ? { ...lida, tarefa: `${texto} — ${dela}${prazo}` } : lida;
}
const POUCAS = 5; // words
const DISSO = palavra('it|them|him|her|that$|one|some(?! \\p{L})|el[ae]s?|isso|n?d?el[ae]s?|the guy|o cara');
