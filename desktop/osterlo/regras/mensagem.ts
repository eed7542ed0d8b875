/**
 * Turns one sent message into promises. The message decides whether it is one; the conversation beside it
 * completes what the message leaves open, and may show that nothing was taken on. All steps, in order:
 *
 *   comSim               "not at all", after "would you mind …?", is a yes
 *   semAssinatura        "Envio amanhã. Att., Renata Prado" → "Envio amanhã."
 *   corrigirDigitacao    "vou ttrocar o pneu" → "vou trocar o pneu"
 *   partesDe             "ligo pro banco e te passo o saldo" is two promises, each read on its own
 *   lerParaORadarModelo  the network reads the part alone, and again with the conversation when it names no thing
 *     comVerboDoPedido     "pode deixar", after "me manda a nota?" → Mandar a nota
 *     comObjetoDoPedido    "eu levo", after "quem leva o bolo?" → Levar o bolo
 *   completarPelaFrase   "levo a moto no mecânico", marked as "a moto" → Levar a moto no mecânico
 *   verboDepoisDoLugar   "vou na padaria buscar o bolo" → Buscar o bolo na padaria
 *   recusa               "sempre pago no dia 5" is a habit
 *   corrigirVerbo, semMuletaNoFim   "Envviar a nota né" → Enviar a nota
 *   comAssunto           "o filtro some no menu. vou deixar mais fácil" → Deixar mais fácil — o filtro some no menu
 *   comoFoiDito          where a task put together so may be wrong, it is what the person wrote of it, and what that answers:
 *                        "I'll drop it round — Lia: can I borrow the drill?"
 *   AINDA_ASSIM          "dá sim, a confeitaria é do lado", after "posso pegar o bolo, mas só às 4", takes nothing on
 */
import { letrasEDigitos, palavra, semAcento, separar } from '../palavras.ts';
import { semGritar } from '../preparar.ts';
import { comoFoiDito, type Lida } from './como-foi-dito.ts';
import { comAssunto } from './complemento.ts';
import { type ContextLine, type Conversa, comecaAntes, contextoParaModelo, outroLado, quemPediu, remetente } from './conversa.ts';
import { corrigirDigitacao, corrigirVerbo } from './digitacao.ts';
import { completarPelaFrase, dizComQuem, ELE, verboDepoisDoLugar } from './frase.ts';
import { ehTarefa, type MessageReading, type ModelReading, type PartReading, partesPt, type ReadMessage, textoDe } from './leitura.ts';
import { limparTarefa, semMuletaNoFim, vocativos, vocativosDaMensagem } from './limpeza.ts';
import { NAO_E_COISA, semPrazo } from './listas.ts';
import { partesDe } from './partes.ts';
import { comObjetoDoPedido, comVerboDoPedido, semObjetoPT } from './pedido.ts';
import { recusa } from './recusas.ts';
import { semAssinatura } from './ruido.ts';
import { soAponta } from './so-aponta.ts';
import type { Idioma } from './vocabulario.ts';

/** "not at all", after "would you mind putting the bins out?", is a yes. */
const comSim = (mensagem: string, linhas: readonly ContextLine[]): string =>
  linhas.some((linha) => /(?<!\p{L})(?:would|do) you mind \p{L}+ing(?!\p{L})/iu.test(linha))
    ? mensagem.replace(/^(?:(?:no|oh)[, ]+)?(?:not at all|(?:of )?course not)(?!\p{L})/iu, 'yes of course')
    : mensagem;

export async function lerMensagem(
  leitor: ReadMessage,
  mensagem: string,
  linhas?: Conversa,
  { lingua = 'pt' }: { lingua?: Idioma } = {},
): Promise<MessageReading> {
  const ler = umaVezCada(comecaAntes(linhas) ? soOPedidoCerto(leitor) : leitor);
  const inteira = corrigirDigitacao(comSim(semAssinatura(semGritar(String(mensagem ?? ''))), contextoParaModelo(linhas)), lingua);
  const todas = partesDe(inteira, lingua);
  const resto = todas.slice(MUITAS).map(({ parte }) => parte);
  const partes = resto.length ? [...todas.slice(0, MUITAS), { parte: resto.join(' '), enviada: resto.join(' ') }] : todas;
  const lidas: Lida[] = [];
  for (const { parte, enviada } of partes.length > 1 ? partes : [{ parte: inteira, enviada: inteira }]) {
    const antes = lidas.at(-1);
    const lida = { ...(await lerParaORadar(ler, parte, linhas)), frase: parte, enviada };
    lidas.push(comAssunto(lida, antes && !antes.promessa ? antes.frase : '', linhas));
  }
  const promessas = umaVez(await comoFoiDito(umaVez(lidas.filter(ehTarefa)), inteira, linhas, ler));
  // alone it may have sounded like a promise
  const conversa = promessas.length ? contextoParaModelo(linhas) : [];
  const nada = conversa.length > 0 && (await ler(inteira, conversa)).confianca < AINDA_ASSIM;
  return { lidas, promessas: nada ? [] : promessas };
}

/** The steps ask for the same words again, alone or with the conversation. */
function umaVezCada(ler: ReadMessage): ReadMessage {
  const lidas = new Map<string, ReturnType<ReadMessage>>();
  return (mensagem, linhas) => {
    const chave = [mensagem, ...linhas].join('\n');
    const lida = lidas.get(chave) ?? ler(mensagem, linhas);
    lidas.set(chave, lida);
    return lida;
  };
}

/** Where older lines are out of sight, two in three unsure requests weren't what was answered. */
const soOPedidoCerto =
  (ler: ReadMessage): ReadMessage =>
  async (mensagem, linhas) => {
    const lida = await ler(mensagem, linhas);
    return lida?.pedido && !lida.seguro ? { ...lida, pedido: '', daLinha: -1, ouEntao: '' } : lida;
  };

/** Nobody sends so many sentences at once; what comes after them is read as one. */
const MUITAS = 80;

/** "Take Harold to the clinic (on the 14th)" and "Take Harold", "Ask Phil" and "Ask Phil if …": the whole one, once. */
function umaVez<T extends PartReading>(lidas: readonly T[]): T[] {
  const feitas: T[] = [];
  for (const lida of lidas) {
    const { texto, prazo } = semPrazo(lida.tarefa);
    const lugar = feitas.findIndex((outra) => {
      const deOutra = semPrazo(outra.tarefa);
      const [uma = '', duas = ''] = [texto, deOutra.texto].map((dito) => `${dito.toLowerCase()} `);
      const doPedido = outra.contextLines > 0 && lida.contextLines > 0;
      return (uma.startsWith(duas) || duas.startsWith(uma)) && (doPedido || !prazo || !deOutra.prazo || prazo === deOutra.prazo);
    });
    const antes = feitas[lugar];
    if (!antes) feitas.push(lida);
    else {
      const inteira = texto.length > semPrazo(antes.tarefa).texto.length ? lida : antes;
      feitas[lugar] = { ...inteira, tarefa: semPrazo(inteira.tarefa).texto + (prazo || semPrazo(antes.tarefa).prazo) };
    }
  }
  return feitas;
}

/** One part of a message: read, repaired from its own words, and refused when it only sounds like a promise. */
export async function lerParaORadar(ler: ReadMessage, mensagem: string, linhas?: Conversa): Promise<PartReading> {
  const frase = String(mensagem ?? '');
  const doModelo = await lerParaORadarModelo(ler, frase, linhas);
  const lida = verboDepoisDoLugar(doModelo.contextLines ? doModelo : completarPelaFrase(doModelo, frase), frase);
  if (!lida.promessa) return semVerbo(lida, frase);
  const motivo = recusa(frase, lida, contextoParaModelo(linhas));
  if (motivo === 'sem-verbo' && lida.confianca >= SEGURA) return { ...lida, tarefa: frase, semVerbo: true }; // "já tô ligando pro veterinário"
  if (motivo) return { ...lida, promessa: false, tarefa: '', recusa: motivo };
  return lida.tarefa && lida.lingua !== 'en' ? { ...lida, tarefa: semMuletaNoFim(corrigirVerbo(lida.tarefa)) } : lida;
}

/** "os salgados ficam na minha conta": a promise that the network is sure of needs no verb. */
function semVerbo(lida: PartReading, frase: string): PartReading {
  if (!(lida.confianca >= SEGURA) || recusa(frase, { ...lida, promessa: true })) return lida;
  const temCoisa = (lida.partes?.objeto ?? []).map(textoDe).some((coisa) => !NAO_E_COISA.has(coisa.toLowerCase()) && frase.includes(coisa));
  return temCoisa || separar(frase).length >= DIZ_O_BASTANTE ? { ...lida, promessa: true, tarefa: frase, semVerbo: true } : lida;
}
const SEGURA = 0.9;
/** "sorry about the poster, doing it tonight" marks no thing, but says it. */
const DIZ_O_BASTANTE = 7;

/** "aviso aqui quando terminar": the thing is done in this conversation. */
const AQUI_NA_CONVERSA = /(?<![a-z])(?:aviso|avisa|falo|mando|posto|coloco|passo|mostro|compartilho|respondo)\s+(?:\S+\s+)?aqui(?![a-z])/;

async function lerParaORadarModelo(ler: ReadMessage, mensagem: string, linhas: Conversa): Promise<PartReading> {
  const nomes = new Set([...vocativos(linhas), ...vocativosDaMensagem(mensagem)]);
  const crua = await ler(mensagem, []);
  const propria = { ...crua, ...(crua?.tarefa && { tarefa: limparTarefa(crua.tarefa, nomes) }), contextLines: 0 };
  const lidas = contextoParaModelo(linhas);
  if (!lidas.length || !deixaEmAberto(propria) || dizComQuem(propria, mensagem)) return propria;

  const segunda = await ler(mensagem, lidas);
  const ms = (propria.ms ?? 0) + (segunda?.ms ?? 0);
  const confianca = propria.confianca >= PROMETE ? propria.confianca : segunda?.confianca;
  const doPedido = lidas[segunda?.daLinha ?? -1];
  const dele = doPedido ? [doPedido] : linhasDe(lidas, propria);
  const comVerbo = comVerboDoPedido({ ...segunda, confianca }, mensagem, dele);
  const { lida: comCoisa, linha } = comObjetoDoPedido(comVerbo, mensagem, dele);
  if (!ehTarefa(comCoisa)) {
    // "sure, when I get home", after "could you measure it?": a yes, whatever was marked
    const aceita = (segunda?.confianca ?? 0) >= ACEITA;
    if (!aceita || lidas.length < 2 || /^[^.!]*\?$/.test(mensagem)) return { ...propria, ms }; // "this thurs or next?"
    return { ...segunda, promessa: true, tarefa: segunda.pedido || mensagem, incerto: true, confianca, ms, contextLines: lidas.length };
  }
  if (propria.tarefa && AQUI_NA_CONVERSA.test(semAcento(mensagem)))
    return { ...comCoisa, tarefa: propria.tarefa, confianca, ms, contextLines: 0, aquiNaConversa: true };

  const pedido = doPedido ?? linha ?? '';
  const { texto, prazo } = semPrazo(limparTarefa(comCoisa.tarefa, nomes));
  const tarefa = texto + (semPrazo(propria.tarefa ?? '').prazo || prazo); // "busco às 18", after "pode buscar a partir das 17h"
  if (tarefa === propria.tarefa && palavrasDaTarefa(tarefa) > 1 && !ELE.test(texto)) return { ...propria, ms };
  return {
    ...comCoisa,
    tarefa,
    semVocativo: tarefa !== comCoisa.tarefa,
    confianca,
    ms,
    doProprio: !!propria.tarefa,
    contextLines: lidas.length,
    quemPediu: quemPediu([pedido]) || outroLado(linhas),
  };
}

const PROMETE = 0.5;
/** So surely must it still be one beside the conversation. */
const AINDA_ASSIM = 0.15;
/** With the conversation, which tells a yes from an answer. */
const ACEITA = 0.6;
/** "combinado, doutora, a senhora é um anjo" is none by itself, but after "traga ela segunda": only where this unlikely the conversation isn't asked. */
const TALVEZ = 0.001;
/** Perhaps a promise, but without a task, or with one that names nothing to act on. */
function deixaEmAberto(lida: ModelReading): boolean {
  if (!lida.promessa) return lida.confianca >= TALVEZ;
  return (
    palavrasDaTarefa(lida.tarefa) <= 1 ||
    soAponta(lida.tarefa) ||
    semObjetoPT(lida) ||
    (lida.lingua === 'en' ? lida.semObjeto : ELE.test(semPrazo(lida.tarefa).texto))
  );
}
/** When the message names a person, only that person's lines can hold the request. */
function linhasDe(linhas: ContextLine[], lida: ModelReading): ContextLine[] {
  const pessoa = partesPt(lida)?.pessoa?.join(' ') ?? '';
  if (!separar(pessoa).some((w) => /^\p{Lu}/u.test(w))) return linhas;
  return linhas.filter((linha) => {
    const nome = letrasEDigitos(separar(remetente(linha).replace(/^~/, ''))[0]);
    return nome !== '' && palavra(nome).test(semAcento(pessoa));
  });
}
const palavrasDaTarefa = (tarefa: string): number => separar(tarefa.replace(/\([^)]*\)/g, ' ')).length;
