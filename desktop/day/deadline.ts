/** A deadline's words: the day among them is kept as a date, so that only the rest still holds when it has come. */
import { textOf } from './state.ts';

const WEEKDAYS = [
  '(?:segunda|ter[çc]a|quarta|quinta|sexta)(?:[ -]feira)?|s[áa]bado|domingo|(?:seg|ter|qua|qui|sex|s[áa]b|dom)\\b\\.?',
  '(?:mon|tues|wednes|thurs|fri|satur|sun)day|(?:mon|tue|wed|thu|fri|sat|sun)\\b\\.?',
].join('|');
const MONTHS = [
  'janeiro|fevereiro|mar[çc]o|abril|maio|junho|julho|agosto|setembro|outubro|novembro|dezembro',
  'january|february|march|april|may|june|july|august|september|october|november|december',
].join('|');
const DAYS = [
  'depois de amanh[ãa]|amanh[ãa]|amnh|hoje|hj', // "amanhã às 10h"
  'the day after tomorrow|tomorrow|today',
  `(?:next |this )?(?:${WEEKDAYS})(?: que vem)?`, // "na sexta que vem, 9:30"
  '(?:na |no )?(?:semana|m[êe]s|fim de semana) que vem|pr[óo]xim[ao] (?:semana|m[êe]s)|next (?:week|month|weekend)',
  `(?:dia )?\\d{1,2}(?:º|st|nd|rd|th)?(?: de| of)? (?:${MONTHS})|(?:${MONTHS}) \\d{1,2}(?:st|nd|rd|th)?`,
  '(?:dia )?\\d{1,2}/\\d{1,2}(?:/\\d{2,4})?|dia \\d{1,2}|\\d{4}-\\d\\d-\\d\\d', // "dia 12 de manhã"
].join('|');
const THE_DAY = new RegExp(
  `(?<![\\p{L}\\p{N}])(?:(?:at[ée]|antes|n[ao]|d[aeo]|em|o|by|on|of|until|before) )*(?:${DAYS})(?![\\p{L}\\p{N}])`,
  'giu',
);

/** "amanhã às 10h" → "às 10h"; "sexta" → "". */
export function besidesTheDay(words: unknown): string {
  const rest = textOf(words)
    .replace(THE_DAY, ' ')
    .replace(/\s+/g, ' ')
    .replace(/^[\s,;.·-]+|[\s,;·-]+$/g, '');
  return textOf(rest, 40);
}
