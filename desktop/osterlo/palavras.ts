/** What every reading rule needs of words: tables, whole-word patterns, and the foldings that make two spellings one. */

/** The words of a table, written with blanks between them. */
export const palavras = (lista: string): string[] => lista.trim().split(/\s+/);
export const conjunto = (lista: string): ReadonlySet<string> => new Set(palavras(lista));
/** `pares('do:o da:a')`; a word of two words is written with "_" between them. */
export const pares = (lista: string): ReadonlyMap<string, string> =>
  new Map(palavras(lista).map((par) => par.replaceAll('_', ' ').split(':') as [string, string]));

/** "ligar pra dra. Helena", "Lt. Morales": behind these a dot ends no sentence. */
export const ABREVIADAS = palavras(`
  dra? sra? profa? eng des av apto? depto tel pe cap sgt cel
  mrs? ms st lt capt col rev fr ext re mx apt`).join('|');

// \b and \w know no accents, so edges are written out.
export const ANTES = '(?<![\\p{L}\\p{N}_])';
export const DEPOIS = '(?![\\p{L}\\p{N}_])';
/** A pattern for whole words only: `palavra('ate|antes')` doesn't match inside "latejar". */
export const palavra = (corpo: string, marcas = 'i'): RegExp => new RegExp(`${ANTES}(?:${corpo})${DEPOIS}`, `u${marcas}`);
/** "dr|sra" → "[Dd]r|[Ss]ra", where all other letters count as they are written. */
export const comMaiuscula = (corpo: string): string =>
  corpo.replace(/(^|\|)(.)/g, (_, barra: string, letra: string) => `${barra}[${letra.toUpperCase()}${letra}]`);
/** A text as it stands, inside a pattern. */
export const escapar = (texto: string): string => texto.replace(/[\\^$.*+?()[\]{}|/]/g, '\\$&');

// Three ways to fold a word, each for its own comparisons; the radar's classifier has a fourth, `foldForCompare`.
/** Lower case without accents: "Não" → "nao". Length may change. */
export const semAcento = (texto: string | null | undefined): string =>
  String(texto ?? '')
    .normalize('NFD')
    .replace(/\p{Mn}+/gu, '')
    .toLowerCase();
/** Only the letters a to z of the folded word: "Né?" → "ne". */
export const letras = (texto: string | null | undefined): string => semAcento(texto).replace(/[^a-z]+/g, '');
/** The folded word's letters and digits: "3ª-feira" → "3feira". */
export const letrasEDigitos = (texto: string | null | undefined): string => semAcento(texto).replace(/[^a-z0-9]+/g, '');

export const separar = (texto: string): string[] => texto.split(/\s+/).filter(Boolean);
export const maiuscula = (texto: string): string => {
  const [primeira = ''] = texto;
  return primeira.toUpperCase() + texto.slice(primeira.length);
};

const LETRA = /[\p{L}\p{N}]/u;
export const ehLetraOuDigito = (texto: string, posicao: number): boolean => LETRA.test(texto.charAt(posicao));

/** Takes characters off both ends, each tested alone; a pattern ending in `+$` would crawl through long runs. */
export function aparar(texto: string, noInicio: RegExp, noFim = noInicio): string {
  let ini = 0;
  let fim = texto.length;
  while (ini < fim && noInicio.test(texto.charAt(ini))) ini++;
  while (fim > ini && noFim.test(texto.charAt(fim - 1))) fim--;
  return texto.slice(ini, fim);
}
