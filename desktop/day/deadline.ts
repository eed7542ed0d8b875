/** A deadline's words: the day among them is kept as a date, so that only the rest still holds when it has come. */
import { semDia } from '../osterlo/quando/sem-dia.ts';
import { textOf } from './state.ts';

/** "amanhã às 10h" → "às 10h"; "sexta" → "". Where no date could be kept, as for "em 2040", the words keep the day. */
export const besidesTheDay = (words: unknown, due: string | undefined): string => textOf(due ? semDia(textOf(words)) : words, 40);

/** When a day ends, neither its "amanhã às 10h" nor its "hoje às 17h", which has no date, is true any longer: the hour may be. */
export function leaveTheDay(item: { deadlineText?: string; due?: string }) {
  if (item.deadlineText) item.deadlineText = besidesTheDay(item.deadlineText, item.due || TODAY.exec(item.deadlineText)?.[0]);
}
const TODAY = /(?<!\p{L})(?:hoje|hj|today|tonight)(?!\p{L})/iu;
