/** How text is cut, compared and taken apart. */
import { textOf } from '../day/state.ts';

const MAX_WORDS = 80;
const STOP_WORDS = new Set(
  'para com uma uns das dos que isso essa esse hoje amanha depois sobre pelo pela vou fazer the and for with this that will'.split(' '),
);

/** One line without blanks around it, cut. */
export function clean(value: unknown, most = 240): string {
  return textOf(String(value ?? '').replace(/\s+/g, ' '), most);
}

/** Small letters without accents. */
export function fold(value: unknown): string {
  return clean(value, 2000)
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .toLowerCase();
}

/** A text's telling words, then its pairs of neighbours, each once. */
export function tokens(text: unknown): string[] {
  const words = (fold(text).match(/[a-z0-9]{2,}/g) ?? []).filter((word) => !STOP_WORDS.has(word)).slice(0, MAX_WORDS);
  const found = new Set(words);
  for (let i = 1; i < words.length; i++) found.add(`${words[i - 1]}_${words[i]}`);
  return [...found];
}
