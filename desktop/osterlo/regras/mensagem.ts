/** Turns one sent message, with the conversation beside it, into promises. */
import type { RadarReading } from '../leitor.ts';
import type { ContextLine, Conversa } from './conversa.ts';
import { corrigirDigitacao } from './digitacao.ts';
import { type RefusalReason, recusa } from './recusas.ts';
import type { Idioma } from './vocabulario.ts';

/** What the rules add to the model's reading of one part of a message. */
export interface PartFacts {
  contextLines: number; // lines of the other side's last turn, when they changed the answer
  ms?: number; // time in the model
  quemPediu?: string;
  semVocativo?: boolean;
  verboDoPedido?: true; // the task's verb, or its thing, comes from the request
  objetoDoPedido?: true;
  aquiNaConversa?: true; // it is promised to report right here
  pelaFrase?: true; // the task was rebuilt from the message's own words
  verboDoLugar?: true;
  assunto?: true; // a vague task got its subject
  recusa?: RefusalReason;
}
export type PartReading = RadarReading & PartFacts;
export interface MessageReading {
  lidas: (PartReading & { frase: string })[];
  promessas: (PartReading & { frase: string })[];
}
/** The model of one language: a text, and the conversation lines to read with it. */
export type ReadMessage = (mensagem: string, linhas: ContextLine[]) => Promise<RadarReading & { ms?: number }>;

export async function lerMensagem(
  ler: ReadMessage,
  mensagem: string,
  linhas?: Conversa,
  { lingua = 'pt' }: { lingua?: Idioma } = {},
): Promise<MessageReading> {
  const frase = corrigirDigitacao(mensagem, lingua);
  const lida = { ...(await lerParaORadar(ler, frase, linhas)), frase };
  return { lidas: [lida], promessas: lida.promessa ? [lida] : [] };
}

export async function lerParaORadar(ler: ReadMessage, mensagem: string, _linhas?: Conversa): Promise<PartReading> {
  const lida = { ...(await ler(mensagem, [])), contextLines: 0 };
  const motivo = recusa(mensagem, lida);
  return motivo ? { ...lida, promessa: false, tarefa: '', recusa: motivo } : lida;
}
