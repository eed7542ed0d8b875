/** What the reading rules make of the model's answer for one part of a message. */
import type { RadarReading } from '../leitor.ts';
import type { TaskPieces } from '../montagem.ts';
import type { ContextLine } from './conversa.ts';

/** The model of one language: a text, and the conversation lines to read with it. */
export type ReadMessage = (mensagem: string, linhas: ContextLine[]) => Promise<ModelReading>;
export type ModelReading = RadarReading & Partial<PartFacts>;

export type RefusalReason =
  'habito' | 'fala-de-outro' | 'vaga' | 'desejo' | 'hipotese' | 'descricao' | 'so-tentar' | 'sem-verbo' | 'nao-fazer';

interface PartFacts {
  ms: number; // time in the model
  contextLines: number; // lines of the other side's last turn, when they changed the answer
  quemPediu: string;
  semVocativo: boolean;
  verboDoPedido: true; // the task's verb, or its thing, is the request's
  objetoDoPedido: true;
  semVerbo: true; // the task is the sentence itself
  doProprio: boolean; // the message names a deed itself
  aquiNaConversa: true; // the promise is to report right here
  pelaFrase: true; // the task was rebuilt from the message's own words
  verboDoLugar: true; // "passar na padaria buscar o bolo" is about the cake
  assunto: true; // a vague task got its subject
  recusa: RefusalReason;
}
export type PartReading = ModelReading & { contextLines: number };

export interface MessageReading {
  lidas: (PartReading & { frase: string })[];
  promessas: (PartReading & { frase: string })[];
}

/** The pieces of a Portuguese reading; an English one is completed by its own assembly. */
export const partesPt = (lida: ModelReading | undefined): TaskPieces | null => (lida && lida.lingua !== 'en' && lida.partes) || null;
export const ehTarefa = (lida: ModelReading | undefined): boolean => !!lida?.promessa && lida.tarefa !== '';
/** A marked piece, as either language keeps it. */
export const textoDe = (marcada: string | { t: string }): string => (typeof marcada === 'string' ? marcada : marcada.t);
