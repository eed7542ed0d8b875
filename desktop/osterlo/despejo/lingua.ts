/** What the dump reader asks of a language. */

import { acharTempos, minutos } from '../portugues/duracoes.ts';
import { acharQuandos, dataDoPrazo, ehRelogio } from '../portugues/prazos.ts';
import { comoTarefa, soFuncional } from '../portugues/tarefa.ts';
import type { DataDoPrazo } from '../quando/calendario.ts';
import type { Achado } from '../quando/frases.ts';
import { infinitivosDe, type Verbos } from '../verbos.ts';
import * as en from './despejo-en.ts';

export interface Lingua {
  minutos(t: string): number;
  /** All words that say when, a day or an hour. */
  acharQuandos(t: string): Achado[];
  /** All that say how long. */
  acharTempos(t: string): Achado[];
  dataDoPrazo(p: string, hoje: Date): DataDoPrazo;
  ehRelogio(t: string): boolean;
  comoTarefa(t: string, verbos: Verbos): string;
  soFuncional(t: string): boolean;
  /** "pagar", "pay": the form that a to-do line begins with. */
  infinitivo(palavra: string, verbos: Verbos): boolean;
}

export const PORTUGUES: Lingua = {
  ...{ minutos, acharQuandos, acharTempos, dataDoPrazo, ehRelogio, comoTarefa, soFuncional },
  infinitivo: (palavra) => /[aei]r$/i.test(palavra),
};
export const INGLES: Lingua = {
  ...en,
  ehRelogio: (t) => en.RELOGIO.test(t),
  infinitivo: (palavra, verbos) => infinitivosDe(verbos).has(palavra.toLowerCase()) && !en.soFuncional(palavra), // the table has "in", too
};
