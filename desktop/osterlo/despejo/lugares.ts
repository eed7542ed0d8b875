/** In which line, sentence and clause each place of a dump is, so that two places can be compared. */
import { ABREVIADAS } from '../palavras.ts';

const PONTO = `[.!?](?=\\s)(?<!(?<!\\p{L})(?:${ABREVIADAS})\\.)`;
const LINHA = /[\r\n]| \/ /g;
const FRASE = new RegExp(`${LINHA.source}|${PONTO}`, 'giu');
const ORACAO = new RegExp(
  `${FRASE.source}|[,;](?=\\s)|\\s(?:e|and|a[íi]|ent[ãa]o|depois|then|porque|pq|because|so(?=\\s(?:i|we|must|have|gotta|need)\\s))(?=\\s)`,
  'giu',
);

export interface Lugares {
  linha(posicao: number): number;
  frase(posicao: number): number;
  oracao(posicao: number): number; // a comma divides like a sentence's end
}
export function lugares(texto: string): Lugares {
  const contar = (padrao: RegExp) => {
    const contagem = new Uint32Array(texto.length + 2);
    for (const m of texto.matchAll(padrao)) contagem[m.index + 1] = 1;
    for (let i = 1; i < contagem.length; i++) contagem[i]! += contagem[i - 1]!;
    return (posicao: number) => contagem[posicao]!;
  };
  return { linha: contar(LINHA), frase: contar(FRASE), oracao: contar(ORACAO) };
}
