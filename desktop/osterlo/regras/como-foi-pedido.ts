/** Between the rows of a chat much can be mistaken. There a task says what was asked or what the person wrote, and guesses nothing. */
import { aparar, letras, maiuscula, palavra, semAcento, separar } from '../palavras.ts';
import { soAponta } from './coisa-de-antes.ts';
import { comoDisse, comoSeDisse, oFeito, quebrada, soOFeito } from './como-disse.ts';
import { type Conversa, contextoParaModelo, dito, radicais, remetente, temRaiz } from './conversa.ts';
import { type PartReading, type ReadMessage, textoDe } from './leitura.ts';
import { semChamadoNoFim } from './limpeza.ts';
import { dentroDe, semPrazo } from './listas.ts';
import { diaDito, prazoDele, quandoDito } from './prazo-da-tarefa.ts';

type Lida = PartReading & { frase: string };

/**
 * "Lia: alguém leva o bolo?" and                        becomes
 *   "eu levo", with the request's verb                  Levar o bolo
 *   "ok", which says nothing itself                     Lia: alguém leva o bolo?
 *   "passo aí com ele amanhã", a deed of its own        Passar com ele — Lia: alguém leva o bolo? (amanhã)
 */
export function comoFoiPedido<T extends Lida>(lida: T, linhas?: Conversa): T {
  const { texto, prazo } = semPrazo(lida.tarefa);
  const { frase, contextLines, pedido = '' } = lida;
  if (!contextLines) return { ...lida, tarefa: comoSeDisse(lida, texto, prazo || diaDito(lida)) };
  const numaConversa = contextLines > 1;
  if (lida.tarefas && (!numaConversa || OS_DOIS.test(frase) || TUDO.test(frase))) return lida;
  const [quando, deOutraFrase] = numaConversa ? prazoDele(lida, prazo, linhas) : [prazo, false];
  const ficaComigo = FICA_COMIGO.test(frase) && /^deixar /i.test(texto);
  const certa = pedido
    ? !lida.incerto && !(quando && deOutraFrase) && separar(texto).length > 1 && !quebrada(texto)
    : !(numaConversa && adivinhada(lida, texto));
  if (!ficaComigo && (certa || (lida.objetoDoPedido && !numaConversa)))
    return { ...lida, tarefa: (numaConversa && !pedido ? comQuemFalava(lida, texto, linhas) : texto) + quando };
  const dito = quandoDito(lida, dentroDe(quando));
  const proprio = ficaComigo || !pedido || FALA_POR_SI.some((fala) => fala(lida, texto));
  return { ...lida, tarefa: (proprio ? comAPropria(lida, texto, dito, linhas) : umDosDois(lida)) + (dito && ` (${dito})`) };
}

/** "on it", "levo ele", where nothing that the program sees was answered: at least in which chat. */
function comQuemFalava({ lingua, frase }: Lida, texto: string, linhas: Conversa): string {
  const nomes = new Set(contextoParaModelo(linhas).map((linha) => remetente(linha).replace(/^~\s*/, '')));
  const basta =
    texto !== frase && radicais(texto).length > 0 && !soUma(texto.replace(/^(?:eu|i) /i, '')) && !soAponta(texto) && !QUEM.test(texto);
  return basta || !nomes.size
    ? maiuscula(texto)
    : `${maiuscula(texto)} — ${lingua === 'en' ? 'in the chat with' : 'na conversa com'} ${[...nomes].join(', ')}`;
}

/** When the task is the person's own words, and what was asked only stands behind them. */
const FALA_POR_SI: ((lida: Lida, texto: string) => boolean | undefined)[] = [
  ({ doProprio, soACoisa }) => doProprio && soACoisa, // "I'll bring it", after "can I borrow the drill?"
  ({ ouEntao, frase }) => !!ouEntao && radicais(frase).length > 1, // "ugh fine the oven's mine"
  dizMaisQueOPedido,
  soDela,
  escolhe,
];

/** "put me down for a lemon drizzle", after "we need cakes for the stall" */
function dizMaisQueOPedido({ frase, partes, pedido = '' }: Lida): boolean {
  const ditas = [...(partes?.acao ?? []), ...(partes?.objeto ?? [])].map(textoDe).filter((dita) => frase.includes(dita));
  const pedidas = radicais(dito(pedido));
  return radicais(ditas.join(' ')).some((raiz) => !temRaiz(pedidas, raiz));
}

/** "get Ollie from the station", after "I'll come get you from the station", takes no word from the chat. */
function soDela({ frase, quemPediu = '', lingua }: Lida, texto: string): boolean {
  const ditas = separar(`${frase} ${quemPediu}`).map(letras);
  const palavrasDela = separar(texto)
    .map(letras)
    .slice(lingua === 'en' ? 0 : 1); // "levo" is "Levar"
  return palavrasDela.length > 2 && palavrasDela.every((dita) => ditas.includes(dita));
}

/** "o carvão é comigo", after "falta carvão e pão": one of them */
function escolhe({ frase, partes, pedido = '' }: Lida): boolean {
  const coisas = (partes?.objeto ?? []).map(textoDe).filter((coisa) => frase.includes(coisa));
  return VARIAS.test(pedido) && !VARIAS.test(frase) && radicais(coisas.join(' ')).some((raiz) => temRaiz(radicais(pedido), raiz));
}
const VARIAS = / (?:e|and|&|ou|or) |, /i;

/** "on it", after "the staging cert expires friday" and "someone has to call the bank": the person knows which. */
function umDosDois({ pedido = '', ouEntao = '' }: Lida, antes = ''): string {
  if (!ouEntao || pedido.includes(dito(ouEntao))) return pedido;
  const dois = `${pedido} / ${remetente(ouEntao) === remetente(pedido) ? dito(ouEntao) : ouEntao}`;
  return antes.length + dois.length <= CABEM ? dois : pedido;
}
const CABEM = 130; // as much as the balloon shows

/** "deixa o compressor comigo" is no "deixar o compressor". */
const FICA_COMIGO = /(?<!\p{L})deix[ae] .*comigo/iu;
/** Two deeds are two tasks, where the answer says that there are two. */
const OS_DOIS = palavra('both|os dois|as duas|ambos');
const TUDO = palavra('all (?:of it|three)|tudo');
/** Nothing was answered, and the thing is none of the message's: "Dig out 200 quid", after "will dig it out" */
function adivinhada({ lingua, frase, partes, emGrupo }: Lida, texto: string): boolean {
  const nela = (dita: string) => frase.toLowerCase().includes(dita.toLowerCase());
  const marcadas = (partes?.objeto ?? []).map(textoDe);
  if (lingua === 'en' && (!emGrupo || marcadas.length)) return !!emGrupo && !marcadas.some(nela);
  const [, ...coisa] = separar(texto).filter((dita, i) => !i || dita.length > 3);
  return coisa.length > 0 && !coisa.some(nela);
}

/** "I'll bring it", with what was asked, or at least with who is meant: "Bring it — Lia: can I borrow the drill?" */
function comAPropria(lida: Lida, texto: string, prazo: string, linhas: Conversa): string {
  const { pedido = '' } = lida;
  const quem = lida.quemPediu || remetente(pedido);
  const comQuem = (disse: string) => disse.replace(A_ELE, `$1 ${quem}`);
  const dele = semChamadoNoFim(aparar(soOFeito(lida), NADA, SEM_LETRA), linhas); // "type it up tonight Sue"
  const inteira = comoDisse(dele, prazo).replace(FIM, '');
  const feito = oFeito(lida, prazo).replace(FIM, '');
  const disse = comQuem(feito || inteira);
  const dito = umDosDois(lida, disse);
  if (dito) return dizMais(disse, pedido) ? `${disse} — ${dito}` : dito;
  const sozinha = soUma(feito) ? inteira : feito;
  if (lida.emGrupo) return comQuemFalava(lida, soUma(sozinha) ? disse : sozinha, linhas);
  if (soUma(inteira)) return texto; // "Levo" says no more than "ok"
  const aQuem = comQuem(sozinha);
  return aQuem !== sozinha || QUEM.test(aQuem) || !quem ? aQuem : `${aQuem} — ${quem}`; // "call her — Mom" would be Mom
}
const NADA = /(?!)/;
const SEM_LETRA = /[^\p{L}\p{N})]/u;
/** "levo [sim senhor]", "te mando [amor]" */
const FIM = /(?: sim(?: \p{L}+)?|(?<! e) amor| vida| amiga?| mana| mano)$/iu;
const soUma = (disse: string): boolean => separar(disse).length < 2;
/** "Tapar", after "a goteira voltou", but not "Fazer", nor "Levar" after "quem leva o bolo?" */
function dizMais(disse: string, pedido: string): boolean {
  if (/^(?:(?:i['’]?m )?doing|do|sort) (?:it|that)$/i.test(disse) || (disse === 'Levar' && /(?<!\p{L})tra[gz]/iu.test(pedido)))
    return false;
  const [feito = ''] = radicais(disse);
  return (
    !soUma(disse) || (feito !== '' && !/^(?:fa[zc]|cuid)/.test(feito) && !palavra(`${feito.slice(0, 3)}\\p{L}*`).test(semAcento(pedido)))
  );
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
  const dela = seguro || aponta ? pedido : '';
  const dizMais = radicais(dito(dela)).filter((raiz) => !temRaiz(nela, raiz)).length > 1;
  return dizMais ? { ...lida, tarefa: `${texto} — ${dela}${prazo}` } : lida;
}
const POUCAS = 5; // words
const DISSO = palavra('it|them|him|her|that$|one|some(?! \\p{L})|el[ae]s?|isso|n?d?el[ae]s?|the guy|o cara');
