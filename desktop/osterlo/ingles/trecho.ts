/** English: how far a deed goes in what somebody wrote, and what of that is worth keeping. */
import { conjunto, letras, separar } from '../palavras.ts';
import { strip } from './palavras.ts';
import type { MarkedSpan } from './pedacos.ts';

/** Where another sentence begins, or why and when. */
const ACABA = new RegExp(
  `[.!?;:|\\n\\p{Extended_Pictographic}]|,(?! (?:and|or) )|\\s(?:[-–—]|(?:${[
    "when|if|whether|because|cause|cos|cuz|since|unless|but|so|while|before|after|until|asap|please|pls|plz|thanks|thx|its (?:in|on|at|not|an?|the|my|your)|it['’]s|i['’]?m|(?:will|would|can) you",
    "and (?:i|we|you|u|it|then|will|let)(?:['’]?ll)?|or (?:(?:it|they|he|she)|(?:will|shall|should|do|can|am) i|i|is|are|have|did|what|not|something)|no (?:problem|probs|worries)",
  ].join('|')})(?!\\p{L}))`,
  'iu',
);
/** Words that hang loose at the end. */
const SOLTA = conjunto(`
  to for with of in on at by about and or the a an my your me us again too also yet now then myself promise x xx xxx`);
/** "I'll mow it grandpa", but "call your grandma" and "ring mum" */
const CHAMADA = conjunto('hun love mate babe bro dear mum mom dad gran grandma grandad grandpa nan nana papa ma sir boss');
const LIGA = conjunto('to for with of about and or the my your his her our');

/** How far the sentence goes that a place stands in; a marked list stays whole. */
export function ateOFim(texto: string, desde: number, coisas: readonly MarkedSpan[] = []): number {
  let fim = desde;
  while (fim < texto.length) {
    const acaba = ACABA.exec(texto.slice(fim + 1));
    if (!acaba) return texto.length;
    fim += 1 + acaba.index;
    const coisa = acaba[0] === ',' && coisas.find((c) => c.ini < fim && c.fim > fim);
    if (!coisa) break;
    fim = coisa.fim - 1;
  }
  return fim;
}

/** A stretch of text without the marked pieces that say when. */
export const semQuando = (texto: string, ini: number, fim: number, prazos: readonly MarkedSpan[]): string =>
  prazos
    .filter((p) => p.ini >= ini && p.ini < fim)
    .toReversed()
    .reduce((resto, p) => `${resto.slice(0, p.ini - ini)} ${resto.slice(p.fim - ini).replace(OUTRO_FAZ, '')}`, texto.slice(ini, fim));
/** "I'll make dinner tonight you rest" */
const OUTRO_FAZ = /^\s+(?:you|u|i|we|he|she|they|so)\s.*$/isu;

/** Single blanks between the words, and no loose ones at the end; `ficam` belong to a verb, "in" to "fill it in". */
export function enxuto(texto: string, ficam = /^$/): string {
  const lista = separar(strip(texto).replace(/ this time$/i, ''));
  const chama = () => lista.length > 1 && CHAMADA.has(letras(lista.at(-1))) && !LIGA.has(letras(lista.at(-2)));
  while (chama() || (SOLTA.has(letras(lista.at(-1))) && !ficam.test(lista.at(-1)!))) lista.pop();
  return lista.join(' ');
}
