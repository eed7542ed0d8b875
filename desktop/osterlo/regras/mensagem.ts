/**
 * Turns one sent message into promises. The message decides whether it is one; the conversation beside it
 * only completes what the message leaves open.
 */
import { montarTarefa } from '../montagem.ts';
import { letrasEDigitos, palavra, semAcento, separar } from '../palavras.ts';
import { acharPrazo } from '../portugues/prazos.ts';
import { comACoisaAchada } from './coisa-achada.ts';
import { comACoisaDeAntes } from './coisa-de-antes.ts';
import { comCoisaInteira, comListaDoPedido, comObjetoDoPedido, semObjetoPT } from './coisa-do-pedido.ts';
import { comOndeEComo } from './como-e-onde.ts';
import { comAssunto, comoSeDiz } from './complemento.ts';
import { type ContextLine, type Conversa, contextoParaModelo, quemPediu, remetente, ultimaVez } from './conversa.ts';
import { comDono } from './de-quem.ts';
import { corrigirDigitacao, corrigirVerbo } from './digitacao.ts';
import { comAFalaDoOutro, semFalaRepetida, semVerboSolto } from './fala-do-outro.ts';
import { completarPelaFrase } from './frase.ts';
import { ehTarefa, type MessageReading, type ModelReading, type PartReading, partesPt, type ReadMessage } from './leitura.ts';
import { limparTarefa, semMuletaNoFim, vocativos, vocativosDaMensagem } from './limpeza.ts';
import { dentroDe, semPrazo } from './listas.ts';
import { comOQueFalta } from './o-que-falta.ts';
import { frases } from './partes.ts';
import { comOPedidoInteiro, faltaACoisa } from './pedido-inteiro.ts';
import { porAcao } from './por-acao.ts';
import { comAPropriaFrase } from './propria-frase.ts';
import { recusa } from './recusas.ts';
import { respostaClara } from './resposta-clara.ts';
import { verboDepoisDoLugar } from './verbo-do-lugar.ts';
import { comVerboDoPedido } from './verbo-do-pedido.ts';
import { type Idioma, verbosPt } from './vocabulario.ts';

/** "aviso aqui quando terminar": the thing is done in this conversation. */
const AQUI_NA_CONVERSA = /(?<![a-z])(?:aviso|avisa|falo|mando|posto|coloco|passo|mostro|compartilho|respondo)\s+(?:\S+\s+)?aqui(?![a-z])/;

export async function lerMensagem(
  ler: ReadMessage,
  mensagem: string,
  linhas?: Conversa,
  { lingua = 'pt' }: { lingua?: Idioma } = {},
): Promise<MessageReading> {
  const inteira = respostaClara(corrigirDigitacao(mensagem, lingua), linhas, lingua);
  const cortada = [...new Set(frases(inteira, lingua))]; // what is said twice is read once
  const partes = cortada.length > 1 ? cortada : [inteira];
  const cruas: (PartReading & { frase: string })[] = [];
  for (const parte of partes) {
    const frase = lingua === 'pt' ? comACoisaDoFeito(parte, cruas.at(-1)) : parte;
    const lida = { ...(await lerParaORadar(ler, frase, linhas)), frase };
    const cada: typeof cruas = [];
    for (const acao of lida.promessa ? porAcao(lida, frase) : []) cada.push({ ...(await lerParaORadar(ler, acao, linhas)), frase: acao });
    cruas.push(...(cada.length && cada.every(ehTarefa) ? cada : [lida]));
  }

  let contadas: string[] = []; // what was only told since the last promise
  const lidas = cruas.map((lida) => {
    const inteirada = comOndeEComo(comOQueFalta(comOPedidoInteiro(lida, lida.frase, linhas), lida.frase, linhas), lida.frase);
    const pedida = comAFalaDoOutro(comDono(inteirada, lida.frase, linhas, mensagem), lida.frase, linhas);
    const inteira = comAssunto(comACoisaDeAntes(pedida, lida.frase, contadas.join(' '), linhas), contadas.at(-1) ?? '', linhas);
    contadas = lida.promessa ? [] : [...contadas.slice(-2), lida.frase];
    return inteira;
  });
  const dadas = new Set<string>();
  const promessas = semVerboSolto(semFalaRepetida(lidas.filter(ehTarefa)), mensagem).filter((lida) => {
    const tarefa = lida.tarefa.toLowerCase();
    const nova = !dadas.has(tarefa);
    dadas.add(tarefa);
    return nova;
  });
  return { lidas, promessas: promessas.map((lida) => (lida.lingua === 'en' ? lida : { ...lida, tarefa: comoSeDiz(lida.tarefa) })) };
}

/** "preparo a proposta [e] te envio amanhã" → "te envio a proposta amanhã" */
function comACoisaDoFeito(frase: string, antes: (PartReading & { frase: string }) | undefined): string {
  const [coisa = ''] =
    antes && !/[.!?]$/.test(antes.frase) && ehTarefa(antes) ? (partesPt(antes)?.objeto ?? []).filter((c) => antes.frase.includes(c)) : [];
  return /^(?:[oa]s?|uma?|meus?|minhas?|[st]eus?|[st]uas?) /.test(coisa)
    ? frase.replace(SEM_A_COISA, (feito) => `${feito} ${coisa.replace(/^um(a?) /, (_, a) => `${a || 'o'} `)}`)
    : frase;
}
const SEM_A_COISA =
  /^((?:(?:te|lhe) )?(?:mando|envio|entrego|devolvo|deixo|compartilho|levo|encaminho))(?= (?:a[ií] )?(?:com|pr[ao]|para|n[ao]|em|hoje|amanh[ãa]|at[ée]|segunda|terça|quarta|quinta|sexta|sábado|domingo)(?!\p{L}))/iu;

/** One part of a message: read, repaired from its own words, and refused when it only sounds like a promise. */
export async function lerParaORadar(ler: ReadMessage, mensagem: string, linhas?: Conversa): Promise<PartReading> {
  const frase = String(mensagem ?? '');
  const lida = comACoisaAchada(verboDepoisDoLugar(completarPelaFrase(await lerComAConversa(ler, frase, linhas), frase), frase), frase);
  if (!lida.promessa) return comAPropriaFrase(lida, frase, linhas);
  const motivo = recusa(frase, lida);
  if (motivo) return { ...lida, promessa: false, tarefa: '', recusa: motivo };
  return lida.tarefa && lida.lingua !== 'en' ? { ...lida, tarefa: semMuletaNoFim(corrigirVerbo(lida.tarefa)) } : lida;
}

async function lerComAConversa(ler: ReadMessage, mensagem: string, linhas: Conversa): Promise<PartReading> {
  const nomes = new Set([...vocativos(linhas), ...vocativosDaMensagem(mensagem)]);
  const crua = await ler(mensagem, []);
  const propria = { ...crua, ...(crua?.tarefa && { tarefa: limparTarefa(crua.tarefa, nomes) }), contextLines: 0 };
  const lidas = contextoParaModelo(linhas);
  const vez = ultimaVez(lidas);
  if (!vez.length || !deixaEmAberto(propria)) return propria;

  let segunda = await ler(mensagem, vez);
  if (lidas.length > vez.length && semObjetoEn(propria) && !coisaDaConversa(segunda)) segunda = await ler(mensagem, lidas);
  const ms = (propria.ms ?? 0) + (segunda?.ms ?? 0);
  segunda = comOProprioVerbo(segunda, propria, mensagem);
  let completa = comCoisaInteira(comListaDoPedido(completar(segunda, mensagem, vez).lida, vez), mensagem, vez);
  let pedido = linhas;
  const alvo = [completa, propria].find(ehTarefa);
  const antigas = linhasDe(lidas.slice(0, -vez.length), propria);
  if (alvo && !alvo.objetoDoPedido) {
    const tentativa = completar(alvo, mensagem, antigas);
    if (tentativa.linha) {
      completa = tentativa.lida;
      pedido = [tentativa.linha];
    }
  }

  if (outraAcao(propria, completa)) return { ...propria, ms };
  const { confianca } = propria.confianca < 0.5 ? completa : propria;
  if (!ehTarefa(completa) || (propria.confianca < 0.5 && confianca < COM_A_CONVERSA))
    return { ...propria, ms, ...(segunda && { certeza: segunda.confianca }) };
  if (propria.tarefa && AQUI_NA_CONVERSA.test(semAcento(mensagem)))
    return { ...completa, tarefa: propria.tarefa, confianca, ms, contextLines: 0, aquiNaConversa: true };
  const tarefa = comOProprioPrazo(limparTarefa(completa.tarefa, nomes), propria);
  const mudou = tarefa !== propria.tarefa || completa.verboDoPedido || completa.objetoDoPedido;
  const inteira = palavrasDaTarefa(tarefa) > 1 && !faltaACoisa(tarefa) && !semObjetoEn(propria);
  if (!mudou && propria.promessa && inteira) return { ...propria, ms };
  const semVocativo = tarefa !== completa.tarefa;
  return { ...completa, tarefa, semVocativo, confianca, ms, contextLines: vez.length, quemPediu: quemPediu(pedido) };
}

/** "fico sim": with the conversation the model marks only what it is about. */
function comOProprioVerbo(segunda: ModelReading, propria: ModelReading, mensagem: string): ModelReading {
  const [partes, acao] = [partesPt(segunda), partesPt(propria)?.acao ?? []];
  if (!partes || partes.acao.length || !acao.length || !ehTarefa(propria) || segunda.confianca < 0.5) return segunda;
  const tarefa = montarTarefa({ ...partes, acao }, verbosPt(), mensagem);
  return { ...segunda, promessa: tarefa !== '', tarefa };
}

/** "pode sim, vou avisar minha esposa", after "posso trocar o dia?": what is promised is to tell her. */
const outraAcao = (propria: ModelReading, completa: ModelReading): boolean =>
  propria.lingua !== 'en' &&
  ehTarefa(propria) &&
  palavrasDaTarefa(propria.tarefa) > 1 &&
  separar(propria.tarefa)[0] !== separar(completa?.tarefa ?? '')[0];

/** "busco às 18", after "pode buscar a partir das 17h" */
function comOProprioPrazo(tarefa: string, propria: ModelReading): string {
  const [{ texto, prazo }, dito] = [semPrazo(tarefa), dentroDe(semPrazo(propria.tarefa).prazo)];
  return !dito || propria.lingua === 'en' || prazo.includes(dito) || !(prazo || acharPrazo(dito)) ? tarefa : `${texto} (${dito})`;
}

const completar = (lida: ModelReading, mensagem: string, linhas: readonly ContextLine[]) =>
  comObjetoDoPedido(comVerboDoPedido(lida, mensagem, linhas), mensagem, linhas);

/** "I'll take you, when's the coach?" is one when the conversation makes the model surer. */
const MEIA_PROMESSA = 0.2;
const COM_A_CONVERSA = 0.8;
/** Perhaps a promise, but without a task, or with one that names nothing to act on. */
function deixaEmAberto(lida: ModelReading): boolean {
  if (!lida.promessa) return lida.confianca >= MEIA_PROMESSA;
  return palavrasDaTarefa(lida.tarefa) <= 1 || faltaACoisa(lida.tarefa) || semObjetoEn(lida) || semObjetoPT(lida);
}
const semObjetoEn = (lida: ModelReading): boolean => lida.lingua === 'en' && lida.semObjeto;
/** English: whether the lines read with a message gave it its thing. */
const coisaDaConversa = (lida: ModelReading): boolean => lida.lingua !== 'en' || lida.partes.objeto.some(({ seg }) => seg === 0);
const palavrasDaTarefa = (tarefa: string): number => separar(tarefa.replace(/\([^)]*\)/g, ' ')).length;

/** When the message names a person, only that person's lines can hold the request. */
function linhasDe(linhas: ContextLine[], lida: ModelReading): ContextLine[] {
  const pessoa = partesPt(lida)?.pessoa?.join(' ') ?? '';
  if (!separar(pessoa).some((w) => /^\p{Lu}/u.test(w))) return linhas;
  return linhas.filter((linha) => {
    const nome = letrasEDigitos(separar(remetente(linha).replace(/^~/, ''))[0]);
    return nome !== '' && palavra(nome).test(semAcento(pessoa));
  });
}
