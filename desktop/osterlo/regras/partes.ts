/** Cuts a message into sentences, and a sentence of two promises into both. */
import { conjunto, letras, palavra, semAcento, separar } from '../palavras.ts';
import { NOMES_COMO_VERBOS } from './listas.ts';
import { dobrar, ehHabito } from './recusas.ts';
import { ehConjugado } from './vocabulario.ts';

const PULA_ANTES = conjunto('te lhe ja depois tambem ai entao eu hoje amanha');
const MARCA_INICIO = palavra('vou|vamos|posso|podemos|preciso|consigo|deixa eu|deixa que eu|eu vou|a gente vai');
/** The blank after "Dr." ends no sentence. */
const ENTRE_FRASES = /(?<=[.!?])(?<!(?<!\p{L})(?:dra?|sra?|profa?)\.)\s+|[\r\n]+/iu;

/** "vou revisar o texto hoje. amanhã te mando a proposta" → two; less than three words are no sentence. */
export const frases = (texto: string): string[] =>
  texto
    .split(ENTRE_FRASES)
    .map((frase) => frase.trim())
    .filter((frase) => separar(frase).length >= 3)
    .flatMap(acoes);

/** "vou te mandar a planilha e colocar na pasta" → "vou te mandar a planilha", "vou colocar na pasta" */
export function acoes(frase: string): string[] {
  if (ehHabito(dobrar(frase), 'pt')) return [frase];
  const lista = separar(frase);
  const cortes = lista.flatMap((_, i) => {
    const tipo = tipoDeCorte(lista, i);
    return tipo ? [{ i, tipo }] : [];
  });
  const pedacos = [{ i: -1 }, ...cortes].map(({ i }, n) => lista.slice(i + 1, cortes[n]?.i));
  if (!cortes.length || pedacos.some((pedaco) => pedaco.length < 2)) return [frase];
  const marca = MARCA_INICIO.exec(pedacos[0]!.join(' '))?.[0];
  if (!marca && !pedacos[0]!.some((w) => ehConjugado(letras(w)))) return [frase];

  const feitas = [pedacos[0]!.join(' ')];
  for (const [n, { tipo }] of cortes.entries()) {
    const pedaco = pedacos[n + 1]!.join(' ');
    if (tipo === 'conjugado' || MARCA_INICIO.test(pedaco)) feitas.push(pedaco);
    else if (marca) feitas.push(`${marca} ${pedaco}`);
    else feitas.push(`${feitas.pop()} e ${pedaco}`);
  }
  return feitas;
}

/** An "e" before a verb: names and nouns that end like one ("e Valter", "e açúcar") don't count. */
function tipoDeCorte(lista: readonly string[], i: number): 'infinitivo' | 'conjugado' | null {
  if (i < 1 || i > lista.length - 2 || semAcento(lista[i]) !== 'e') return null;
  let verbo = i + 1;
  while (verbo < lista.length - 1 && PULA_ANTES.has(letras(lista[verbo]))) verbo++;
  const w = letras(lista[verbo]);
  if (/^\p{Lu}\p{Ll}/u.test(lista[verbo]!) || NOMES_COMO_VERBOS.has(w)) return null;
  if (/...[aei]r$/.test(w)) return 'infinitivo';
  return ehConjugado(w) ? 'conjugado' : null;
}
