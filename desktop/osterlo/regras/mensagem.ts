/**
 * Turns one sent message into promises. The message decides whether it is one; the conversation beside it
 * only completes what the message leaves open. All steps, in order:
 *
 *   comSim               "not at all", after "would you mind …?", is a yes
 *   semOQueVemAntes      "mando sim, deixa eu achar o óculos" promises nothing about the glasses
 *   corrigirDigitacao    "vou ttrocar o pneu" → "vou trocar o pneu"
 *   frases, porAcao      "ligo pro banco e te passo o saldo" is two promises, each read on its own
 *   comACoisaDoFeito     "preparo a ata e te envio hoje": what is sent is "a ata"
 *   lerParaORadarModelo  the network reads the part alone, and again with the conversation when it names no thing
 *     linhasDeQuemOuve     "Carla, te mando hoje", in a group: only Carla's lines
 *     semChamadoNoFim      "Do the copies Margaret", said to Margaret → Do the copies
 *     feitosPedidos        "deixa os dois comigo", after "rega as plantas e tira o lixo" → Regar as plantas; Tirar o lixo
 *     comVerboDoPedido     "pode deixar", after "me manda a nota?" → Mandar a nota
 *     comObjetoDoPedido    "eu levo", after "quem leva o bolo?" → Levar o bolo
 *     comQuemPede          "levo", after "me leva na escola?", asked by Lia → Levar Lia na escola
 *   completarPelaFrase   "levo a moto no mecânico", marked as "a moto" → Levar a moto no mecânico
 *   verboDepoisDoLugar   "vou na padaria buscar o bolo" → Buscar o bolo na padaria
 *   comNome              "ligo pra ela", after "a Dirce perguntou de você" → Ligar para a Dirce
 *   comAPropriaFrase     "os salgados ficam comigo" is the task as it stands
 *   comDono              "minha nota", asked for by Lia → a nota de Lia
 *   recusa               "sempre pago no dia 5" is a habit
 *   corrigirVerbo, semMuletaNoFim   "Envviar a nota né" → Enviar a nota
 *   comACoisaDeAntes     "tenho o vaso verde, separo um hoje" → Separar um — tenho o vaso verde (hoje)
 *   comAssunto           "o filtro some no menu. vou deixar mais fácil" → Deixar mais fácil — o filtro some no menu
 *   soOFeito             "passo aí às 7 e te pego" is one deed, at 7
 *   comoFoiPedido        the network is unsure which words are meant: "Lia: me empresta a furadeira ou a serra", "Te levo — Lia"
 *   comODiaDeAntes       "I'll ring Ann today and ask her", of what was to be done by Friday: both today
 *   comPrazoInteiro      "Ring Sue (after the)" → Ring Sue (after the cake)
 *   soComPrazo           "Sort out the invoice (thing)" → Sort out the invoice thing
 *   comOQuePediram       "eu faço o bolo" → Fazer o bolo — Neuma: você faz aquele de macaxeira pro bazar?
 *   citadoUmaVez         "Get there early — Sue: the fence is loose" and "Do the fence — Sue: the fence is loose": the second alone quotes it
 */
import { letrasEDigitos, palavra, semAcento, separar } from '../palavras.ts';
import { citadoUmaVez } from './citado-uma-vez.ts';
import { AMBOS, comACoisaDeAntes, soAponta } from './coisa-de-antes.ts';
import { comOQuePediram, comoFoiPedido } from './como-foi-pedido.ts';
import { comAssunto } from './complemento.ts';
import {
  type ContextLine,
  type Conversa,
  comecaAntes,
  contextoParaModelo,
  linhasDeQuemOuve,
  outroLado,
  quemPediu,
  remetente,
} from './conversa.ts';
import { comDono } from './de-quem.ts';
import { corrigirDigitacao, corrigirVerbo } from './digitacao.ts';
import { comNome, completarPelaFrase, dizComQuem, ELE, verboDepoisDoLugar } from './frase.ts';
import { ehTarefa, type MessageReading, type ModelReading, type PartReading, partesPt, type ReadMessage, textoDe } from './leitura.ts';
import { limparTarefa, semChamadoNoFim, semMuletaNoFim, vocativos, vocativosDaMensagem } from './limpeza.ts';
import { semPrazo } from './listas.ts';
import { frases } from './partes.ts';
import { comObjetoDoPedido, comQuemPede, comVerboDoPedido, semObjetoPT } from './pedido.ts';
import { comACoisaDoFeito, porAcao, soAvisa, soOFeito } from './por-acao.ts';
import { comODiaDeAntes, comPrazoInteiro, soComPrazo } from './prazo-da-tarefa.ts';
import { comAPropriaFrase } from './propria-frase.ts';
import { recusa } from './recusas.ts';
import type { Idioma } from './vocabulario.ts';

/** "not at all", after "would you mind putting the bins out?", is a yes. */
const comSim = (mensagem: string, linhas: readonly ContextLine[]): string =>
  linhas.some((linha) => /(?<!\p{L})(?:would|do) you mind \p{L}+ing(?!\p{L})/iu.test(linha))
    ? mensagem.replace(/^(?:(?:no|oh)[, ]+)?(?:not at all|(?:of )?course not)(?!\p{L})/iu, 'yes of course')
    : mensagem;

/** "mando sim, [deixa eu achar o óculos]", "sure, [just putting the baby down]" */
const semOQueVemAntes = (mensagem: string): string => {
  const antes = ANTES.exec(mensagem)?.index ?? 0;
  return antes > 1 ? mensagem.slice(0, antes) : mensagem;
};
const ANTES = /[\s,.](?:(?:só|mas|but|i['’]?m) )?(?:deixa eu (?:achar|pegar|terminar|acabar|chegar)|just \p{L}+ing)(?!\p{L})[^.!?]*$/iu;

export async function lerMensagem(
  leitor: ReadMessage,
  mensagem: string,
  linhas?: Conversa,
  { lingua = 'pt' }: { lingua?: Idioma } = {},
): Promise<MessageReading> {
  const ler = comecaAntes(linhas) ? soOPedidoCerto(leitor) : leitor;
  const inteira = corrigirDigitacao(semOQueVemAntes(comSim(mensagem, contextoParaModelo(linhas))), lingua);
  const todas = frases(inteira, lingua);
  const cortada = todas.length > MUITAS ? [...todas.slice(0, MUITAS), todas.slice(MUITAS).join(' ')] : todas;
  const lidas: (PartReading & { frase: string })[] = [];
  for (const parte of cortada.length > 1 ? cortada : [inteira]) {
    const frase = comACoisaDoFeito(parte, lidas.at(-1));
    const lida = { ...(await lerParaORadar(ler, frase, linhas)), frase };
    if (lida.promessa && lida.tarefas) {
      lidas.push(...lida.tarefas.map((tarefa) => comDono({ ...lida, tarefa }, frase, linhas)));
      continue;
    }
    const feitos: typeof lidas = [];
    for (const dito of lida.promessa ? porAcao(lida, frase) : []) {
      const feito = comACoisaDoFeito(dito, feitos.at(-1));
      feitos.push({ ...(await lerParaORadar(ler, feito, linhas)), frase: feito });
    }
    const antes = lidas.at(-1);
    const contada = antes && !antes.promessa ? antes.frase : '';
    lidas.push(
      ...(feitos.length && feitos.every(ehTarefa) ? feitos : [lida]).map((parte) =>
        comAssunto(comACoisaDeAntes(parte, parte.frase, contada, linhas), contada, linhas),
      ),
    );
  }
  if (cortada.length > 1 && lidas.some(ehTarefa) && lidas.filter(ehTarefa).every(soAvisa)) {
    const frase = inteira; // "vou ver a vaga e te aviso" is about the first half
    lidas.push({ ...(await lerParaORadar(ler, frase, linhas)), frase });
  }
  const feitas = umaVez(soOFeito(lidas.filter(ehTarefa)))
    .map((lida) => comoFoiPedido(lida, linhas))
    .map(comODiaDeAntes);
  const promessas = citadoUmaVez(
    umaVez(await Promise.all(feitas.map((lida) => comOQuePediram(soComPrazo(comPrazoInteiro(lida)), linhas, ler)))),
  );
  // "sábado? infelizmente trabalho, não vou conseguir": one part alone may sound like a yes
  const aceita = cortada.length > 1 && promessas.some(({ contextLines }) => contextLines > 0);
  const nada = aceita && (await ler(inteira, contextoParaModelo(linhas))).confianca < PROMETE;
  return { lidas, promessas: nada ? [] : promessas };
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
  const lida = comDono(
    comNome(verboDepoisDoLugar(doModelo.contextLines ? doModelo : completarPelaFrase(doModelo, frase), frase), frase),
    frase,
    linhas,
  );
  if (!lida.promessa) return comAPropriaFrase(lida, frase);
  const motivo = recusa(frase, lida, contextoParaModelo(linhas));
  if (motivo) return { ...lida, promessa: false, tarefa: '', recusa: motivo };
  return lida.tarefa && lida.lingua !== 'en' ? { ...lida, tarefa: semMuletaNoFim(corrigirVerbo(lida.tarefa)) } : lida;
}

/** "aviso aqui quando terminar": the thing is done in this conversation. */
const AQUI_NA_CONVERSA = /(?<![a-z])(?:aviso|avisa|falo|mando|posto|coloco|passo|mostro|compartilho|respondo)\s+(?:\S+\s+)?aqui(?![a-z])/;

async function lerParaORadarModelo(ler: ReadMessage, mensagem: string, todas: Conversa): Promise<PartReading> {
  const linhas = linhasDeQuemOuve(todas, mensagem);
  const nomes = new Set([...vocativos(linhas), ...vocativosDaMensagem(mensagem)]);
  const crua = await ler(mensagem, []);
  const propria = {
    ...crua,
    ...(crua?.tarefa && { tarefa: semChamadoNoFim(limparTarefa(crua.tarefa, nomes), linhas) }),
    ...(linhas !== todas && { quemPediu: quemPediu(linhas) }),
    contextLines: 0,
  };
  const lidas = contextoParaModelo(linhas);
  if (!lidas.length || !deixaEmAberto(propria) || dizComQuem(propria, mensagem)) return propria;

  const segunda = await ler(mensagem, lidas);
  const ms = (propria.ms ?? 0) + (segunda?.ms ?? 0);
  const confianca = propria.confianca >= PROMETE ? propria.confianca : segunda?.confianca;
  if (segunda?.tarefas?.every(Boolean))
    return { ...segunda, confianca, ms, contextLines: lidas.length, quemPediu: quemPediu(lidas), vistas: marcadas(segunda) };
  const doPedido = lidas[segunda?.daLinha ?? -1];
  const dele = doPedido ? [doPedido] : linhasDe(lidas, propria);
  const comVerbo = comVerboDoPedido({ ...segunda, confianca }, mensagem, dele);
  const { lida: comCoisa, linha } = comObjetoDoPedido(comVerbo, mensagem, dele);
  if (!ehTarefa(comCoisa)) {
    // "sure, when I get home", after "could you measure it?": a yes, whatever was marked
    const aceita = (segunda?.confianca ?? 0) >= ACEITA || (doPedido && FIRME.test(mensagem));
    if (!aceita || lidas.length < 2 || /^[^.!]*\?$/.test(mensagem)) return { ...propria, ms }; // "this thurs or next?"
    return { ...segunda, promessa: true, tarefa: segunda.pedido || mensagem, incerto: true, confianca, ms, contextLines: lidas.length };
  }
  if (propria.tarefa && AQUI_NA_CONVERSA.test(semAcento(mensagem)))
    return { ...comCoisa, tarefa: propria.tarefa, confianca, ms, contextLines: 0, aquiNaConversa: true };

  const vistas = [...marcadas(comCoisa), ...(partesPt(comCoisa)?.palpite ?? [])].filter((vista) => !mensagem.includes(vista));
  const pedido = doPedido ?? linha ?? '';
  const completa = comQuemPede(comCoisa, mensagem, lidas, pedido);
  const { texto, prazo } = semPrazo(limparTarefa(completa.tarefa, nomes));
  const tarefa = texto + (semPrazo(propria.tarefa ?? '').prazo || prazo); // "busco às 18", after "pode buscar a partir das 17h"
  if (AMBOS.test(propria.tarefa ?? '')) return { ...propria, ms, vistas };
  if (tarefa === propria.tarefa && palavrasDaTarefa(tarefa) > 1 && !ELE.test(texto)) return { ...propria, ms, vistas };
  const semVocativo = tarefa !== completa.tarefa;
  const doProprio = !!propria.tarefa;
  return {
    ...completa,
    vistas,
    tarefa,
    semVocativo,
    confianca,
    ms,
    doProprio,
    contextLines: lidas.length,
    quemPediu: quemPediu([pedido]) || outroLado(linhas),
  };
}

/** No small talk, whatever follows: "fechado mana, melhoras pra ela" */
const FIRME =
  /^(?:will do|on it|consider it done|put me down|sure thing|fechado|combinado|pode deixar|deixa comigo|pode contar)(?!\p{L})/iu;
const PROMETE = 0.5;
/** With the conversation, which tells a yes from an answer. */
const ACEITA = 0.6;
/** A bare "sim" is a promise when the conversation makes the network sure. */
const TALVEZ = 0.2;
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
const marcadas = ({ partes }: ModelReading): string[] => [...(partes?.acao ?? []), ...(partes?.objeto ?? [])].map(textoDe);
