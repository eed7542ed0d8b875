/** How much of one version of a task another one keeps, by its words. */
import { conjunto, semAcento, separar } from '../../desktop/osterlo/palavras.ts';

const PARADAS = conjunto(
  'a o as os de da do das dos e em no na nos nas um uma uns umas pra pro para por com que se ao aos ate the to and of for with sobre',
);
const palavras = (texto: string) =>
  separar(semAcento(texto).replace(/[^a-z0-9 ]/g, ' ')).filter((palavra) => palavra.length > 3 && !PARADAS.has(palavra));

/** From 0 to 1; words that begin alike count as one ("revisar", "revisão"). */
export function cobertura(referencia: string, escrita: string): number {
  const esperadas = [...new Set(palavras(referencia))];
  if (!esperadas.length) return 1;
  const escritas = palavras(escrita);
  const achadas = esperadas.filter((esperada) =>
    escritas.some((palavra) => palavra.startsWith(esperada.slice(0, 5)) || esperada.startsWith(palavra.slice(0, 5))),
  );
  return achadas.length / esperadas.length;
}
