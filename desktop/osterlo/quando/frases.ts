/** Phrases that name a day or an hour. A new one is an entry in its language's list: what people write, and what it means. */
import { aparar, semAcento } from '../palavras.ts';

export interface Frase<Valor, Contexto = undefined> {
  /** Its pattern: a blank is any run of blanks, and an accented letter matches without its accent, too. */
  diz: string;
  /** What tells it from other words in running text, where `diz` would find too much: "sat", "sexta". Empty: nothing does. */
  noTexto?: string;
  /** From its groups, in lower case without accents. */
  vale(partes: string[], contexto: Contexto): Valor;
}

/** Any of some words, longer ones first, so that "thursday" isn't read as "thu". */
export const umDe = (nomes: Iterable<string>): string => [...nomes].sort((a, b) => b.length - a.length).join('|');

/** Lower case without accents, each character in its place; every blank within a line is a plain one. */
const dobrar = (texto: string): string =>
  texto
    .replace(/[^ -~\r\n]/g, (letra) => (/\s/.test(letra) ? ' ' : letra === '’' ? "'" : semAcento(letra).slice(0, 1) || letra))
    .toLowerCase();
const OLHA_PARA_TRAS = /\(\?<[!=](?:[^()]|\([^()]*\))*\)/g;
/** Whole words only. Folded text needs neither case nor accents, which makes the search several times as fast. */
const padrao = (forma: string, marcas = ''): RegExp =>
  new RegExp(
    `(?<![a-z0-9'])(?:${forma
      .replaceAll('[ -]', '[\\x20-]')
      .replace(OLHA_PARA_TRAS, (antes) => antes.replaceAll(' ', '\\x20')) // at each place: a run there would be read again and again
      .replace(/ ([?*])?/g, (_, talvez) => (talvez ? ' *' : ' +')) // bounded runs take five times as long to compile
      .replace(/[áàãâéêíóôõúç]/g, semAcento)})(?![a-z0-9])`,
    marcas,
  );

/** The first phrase of a list that stands in words known to say when; null when none does. */
export function leitorDeFrases<Valor, Contexto>(frases: readonly Frase<Valor, Contexto>[]) {
  let padroes: RegExp[] | undefined; // made with the first text: the program starts without them
  return (texto: string, contexto: Contexto): Valor | null => {
    padroes ??= frases.map(({ diz }) => padrao(diz));
    const dito = dobrar(texto.normalize().replace(/\s+/g, ' '));
    for (const [i, frase] of frases.entries()) {
      const m = padroes[i]!.exec(dito);
      if (m)
        return frase.vale(
          m.slice(1).map((parte) => parte ?? ''),
          contexto,
        );
    }
    return null;
  };
}

/** All phrases of a list as one pattern for running text, without their groups. */
export const noTexto = (frases: readonly Frase<any, any>[]): string =>
  frases
    .map(({ diz, noTexto = diz }) => noTexto.replace(/(?<!\\)\((?!\?)/g, '(?:'))
    .filter(Boolean)
    .join('|');

/** "45m", "(5m)": minutes, where "400m", "5m of rope" and "swim 50m" are metres. */
export const SO_M: Frase<number> = {
  diz: '(\\d{1,2})m',
  noTexto:
    '(?<!(?:run|swim|sprint|row|correr|nadar|de) )(?<![£$€])(?:(?<=\\()\\d{1,2}m(?=\\))|(?<=^|[.,;\\n] ?)[1-9][05]m(?= [a-z])|[1-9][05]m(?= *(?:$|[),.;:\\n-])))',
  vale: ([min]) => Number(min),
};

export interface TempoAchado {
  min: number;
  ini: number;
  fim: number;
}
export interface Achado {
  texto: string;
  ini: number;
  fim: number;
}
/** Finds forms in running text: the first of them, or all. */
export function achador(formas: readonly string[]) {
  let forma: RegExp | undefined;
  function* achados(texto: string): Generator<Achado> {
    forma ??= padrao(formas.join('|'), 'g');
    for (const m of dobrar(texto).matchAll(forma)) {
      const [ini, fim] = [m.index, m.index + m[0].length];
      yield { texto: texto.slice(ini, fim).trim(), ini, fim };
    }
  }
  return {
    primeiro: (texto: string): Achado | null => achados(texto).next().value ?? null,
    todos: (texto: string): Achado[] => [...achados(texto)],
  };
}

/** Takes forms out of words, with the commas that they leave: "sexta, às 9" → "às 9". */
export function tirador(formas: readonly string[]): (texto: string) => string {
  const { todos } = achador(formas);
  return (texto) => {
    const resto = todos(texto).reduceRight((t, { ini, fim }) => `${t.slice(0, ini)} ${t.slice(fim)}`, texto);
    return aparar(resto.replace(/\s+/g, ' '), /[\s,;:.()–-]/);
  };
}
