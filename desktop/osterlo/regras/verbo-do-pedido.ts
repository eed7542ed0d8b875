/** "pode deixar" leaves open what is done: the verb is that of the request it answers. Portuguese only. */
import { montarTarefa, verboDePerifrase } from '../montagem.ts';
import { ANTES, conjunto, palavra, semAcento, separar } from '../palavras.ts';
import { formaDe } from '../verbos.ts';
import { temCoisa } from './coisa-do-pedido.ts';
import { type ContextLine, dito } from './conversa.ts';
import { type ModelReading, partesPt } from './leitura.ts';
import { IR, VOU_AI } from './listas.ts';
import { ehInfinitivo, verbosPt } from './vocabulario.ts';

const VERBO_LEVE = conjunto('ficar deixar poder contar');
/** "fico com essa", "pode deixar": the verb is the request's. */
const LEVE_NA_MENSAGEM = palavra(
  'podem? deixar|deixa (?:comigo|que eu|eu)|(?:fico|ficamos|fica) (?:com|responsavel|responsaveis)|contar? comigo',
  '',
);
const NAO_E_O_PEDIDO = conjunto('poder deixar ficar contar ser estar ter ir haver');
/** "alguém pode revisar"; looked for at every place, as one sign may follow another. */
const PEDIDO = new RegExp(
  [
    `${ANTES}(?=(?:consegue|conseguiria|pode|podia|poderia|podes|da pra|tem como|teria como|quem|alguem`,
    '|tem que|precisa|precisamos|falta|lembra de|esquece de)\\s+(?:(?:me|nos|te|lhe|ainda|so|ja|vc|voce)\\s+)*([a-z]+))',
  ].join(''),
  'gu',
);
const PEDIDO_ME = new RegExp(`${ANTES}(?:me|nos)\\s+([a-z]+)`, 'u');

/** "eu fico com essa", after "quem leva o projetor?" → "Levar o projetor" */
export function comVerboDoPedido<T extends ModelReading | undefined>(lida: T, mensagem: string, linhas: readonly ContextLine[]): T {
  const partes = partesPt(lida);
  if (!lida || !partes || !verbosPt() || !(lida.confianca >= 0.5)) return lida;
  const verbo = semAcento(separar(lida.tarefa)[0]);
  const daMensagem = partes.objeto.filter((coisa) => mensagem.includes(coisa));
  const soVai = IR.test(verbo) && VOU_AI.test(mensagem) && !temCoisa(daMensagem); // "subo aí depois da janta"
  const leve = soVai || (VERBO_LEVE.has(verbo) && (verbo === 'poder' || LEVE_NA_MENSAGEM.test(semAcento(mensagem))));
  const soFazer = verbo === 'fazer' && !temCoisa(daMensagem);
  if (/[aeio]r$/.test(verbo) && !leve && !soFazer) return lida;
  const comCoisa = linhas.filter((linha) => partes.objeto.some((coisa) => linha.includes(coisa)));
  const pedido = verboDoPedidoPT(comCoisa) || (soFazer && comCoisa.length ? '' : verboDoPedidoPT(linhas));
  const tarefa = pedido && montarTarefa({ ...partes, acao: [pedido] }, verbosPt(), mensagem);
  return tarefa ? { ...lida, promessa: true, tarefa, verboDoPedido: true } : lida;
}

/** The infinitive of what the newest request asks for. */
export function verboDoPedidoPT(linhas: readonly ContextLine[]): string {
  for (const linha of linhas.toReversed()) {
    const texto = semAcento(dito(linha));
    for (const pedida of [...texto.matchAll(PEDIDO), PEDIDO_ME.exec(texto)]) {
      const infinitivo = infinitivoDoPedido(pedida?.[1] ?? '');
      const verbo = infinitivo === 'dar' ? verboDePerifrase([], texto) : infinitivo;
      if (verbo && !NAO_E_O_PEDIDO.has(verbo)) return verbo;
    }
  }
  return '';
}

/** "pega" → "pegar" */
export const infinitivoDoPedido = (w: string): string => formaDe(verbosPt(), w) || ([w, `${w}r`].find(ehInfinitivo) ?? '');
