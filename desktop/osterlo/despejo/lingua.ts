/** What the dump reader asks of a language. */

import { acharPrazo, type DataDoPrazo, dataDoPrazo, ehRelogio, minutos, type PrazoAchado } from '../portugues/prazos.ts';
import { comoTarefa, soFuncional } from '../portugues/tarefa.ts';
import { infinitivosDe, type Verbos } from '../verbos.ts';
import * as en from './despejo-en.ts';

export interface Lingua {
  minutos(t: string): number;
  acharPrazo(t: string): PrazoAchado | null;
  dataDoPrazo(p: string, hoje: Date): DataDoPrazo;
  ehRelogio(t: string): boolean;
  comoTarefa(t: string, verbos: Verbos): string;
  soFuncional(t: string): boolean;
  /** "pagar", "pay": the form that a to-do line begins with. */
  infinitivo(palavra: string, verbos: Verbos): boolean;
}

export const PORTUGUES: Lingua = {
  ...{ minutos, acharPrazo, dataDoPrazo, ehRelogio, comoTarefa, soFuncional },
  infinitivo: (palavra) => /[aei]r$/i.test(palavra),
};
export const INGLES: Lingua = {
  ...en,
  ehRelogio: (t) => en.RELOGIO.test(t),
  infinitivo: (palavra, verbos) => infinitivosDe(verbos).has(palavra.toLowerCase()),
};
