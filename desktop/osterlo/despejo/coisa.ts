/** What a dump names, from the network's marks to the day's plan: one record, which every step reads and changes. */
import type { Verbos } from '../verbos.ts';
import type { Lingua } from './lingua.ts';
import type { Lugares } from './lugares.ts';

export interface Coisa {
  ini: number; // its words in the dump
  fim: number;
  tipo: 'HOJE' | 'OUTRA' | 'DATA'; // to do today; somebody else does it; on a later day
  quando: Dito[]; // its days and hours
  leva?: Dito; // how long it takes
  certeza: number; // how surely it begins where it does
  comoEsta?: boolean; // its words stay as written
  falta?: string; // what is still to be done, where the dump says that it isn't: "não paguei o jardineiro" → "pagar o jardineiro"
}

/** Words that say when or how long: "até sexta às 11", "uns 40 min", "antes da missa". */
export interface Dito {
  ini: number;
  fim: number;
  texto: string;
  due: string; // "YYYY-MM-DD", or "" when they name no day
  ateh: boolean; // a limit: the work can start before
  hora: string; // "HH:MM" or ""
  min: number; // 0 when they don't say how long
  junto?: boolean; // it stands right beside its thing, or above it as a title
}

/** A word of the dump with the network's mark. */
export interface Palavra {
  ini: number;
  fim: number;
  tipo: string; // as in `Coisa`, PRAZO, TEMPO, or "" for none
  abre: number; // how surely a new thing begins here
  quase: number; // how much it looks like part of a thing
  dita?: boolean; // it stands in a `Dito`
}

export interface Despejo {
  texto: string;
  palavras: Palavra[];
  ditos: Dito[];
  lugar: Lugares;
  lingua: Lingua;
  verbos: Verbos;
  hoje: string;
  duvida: number; // from here on a word that the network passed over may be part of a thing
  /** "pagar", "pay" */
  infinitivo(palavra: string): boolean;
  /** "paguei" too */
  verbo(palavra: string): boolean;
}

/** One question about the things of a dump, and what follows from its answer. */
export type Passo = (coisas: Coisa[], despejo: Despejo) => Coisa[];

/** From here on a new thing begins, whatever the words say. */
export const CERTO = 4;
export const ehCoisa = (tipo: string): tipo is Coisa['tipo'] => tipo === 'HOJE' || tipo === 'OUTRA' || tipo === 'DATA';
export const cruza = (a: { ini: number; fim: number }, b: { ini: number; fim: number }): boolean => a.ini < b.fim && b.ini < a.fim;
/** The first of those that are there most often. */
export function maisVotado<T>(votos: readonly T[]): T {
  const conta = new Map<T, number>();
  for (const voto of votos) conta.set(voto, (conta.get(voto) ?? 0) + 1);
  return [...conta].reduce((a, b) => (b[1] > a[1] ? b : a))[0];
}
/** "2. call Bo tomorrow [3]. order flowers": how many characters before a place are the next number of a list. */
export function numeroDaLista(texto: string, fim: number): number {
  const [tudo, numero] = /^[.)] /.test(texto.slice(fim, fim + 2)) ? (/ (\d{1,2})$/.exec(texto.slice(Math.max(0, fim - 3), fim)) ?? []) : [];
  const antes = texto.slice(Math.max(0, fim - 200), fim);
  return tudo && [`${Number(numero) - 1}. `, `${Number(numero) - 1}) `].some((outro) => antes.includes(outro)) ? tudo.length : 0;
}
export const primeira = (dito: string): string => /^\P{L}*([\p{L}'’-]+)/u.exec(dito)?.[1] ?? '';

/** Words that only lead over to a clause. */
const ABRE =
  /^(?:(?:e|and|mas|but|also|so|ent[ãa]o|a[íi]|tamb[ée]m|tb|then|i|we|eu|a gente|still|ainda|até agora|ah|oh|uh|um|right|q)[\s,]+)+/i;
/** Where the clause (or the sentence) around a place begins, at most so many characters before it. */
export function inicioDaOracao({ texto, lugar }: Despejo, posicao: number, desde = 0, parte = lugar.oracao): number {
  let ini = posicao;
  while (ini > Math.max(desde, posicao - 120) && parte(ini - 1) === parte(posicao)) ini--;
  ini += /^.*[:(→](?= )/.exec(texto.slice(ini, posicao))?.[0].length ?? 0;
  const antes = texto.slice(ini, posicao);
  const vazio = /^[^\p{L}\p{N}]*/u.exec(antes)![0].length;
  return ini + vazio + (ABRE.exec(antes.slice(vazio))?.[0].length ?? 0);
}

/** Of places in their order, the first that ends after this one. */
export function primeiraDesde(lugares: readonly Pick<Palavra, 'fim'>[], posicao: number): number {
  let [de, ate] = [0, lugares.length];
  while (de < ate) {
    const meio = (de + ate) >> 1;
    if (lugares[meio]!.fim > posicao) ate = meio;
    else de = meio + 1;
  }
  return de;
}
