/** A deadline's words: the day among them is kept as a date, so that only the rest still holds when it has come. */
import { semDia } from '../osterlo/quando/sem-dia.ts';
import { textOf } from './state.ts';

/** "amanhã às 10h" → "às 10h"; "sexta" → "". */
export const besidesTheDay = (words: unknown): string => textOf(semDia(textOf(words)), 40);
