/** Portuguese durations: finding their words, and how many minutes they mean. */
import { achador, type Frase, leitorDeFrases, noTexto, SO_M, type TempoAchado } from '../quando/frases.ts';
import { NUMERO, numero } from './numeros.ts';

const QUANTAS = `(\\d{1,3}(?:[.,]\\d)?|${NUMERO})`;
const HORAS = 'h(?:oras?|orinhas?|rs?|s)?';
const MIN = 'min(?:uto|utinho)?s?';

const TEMPOS: Frase<number>[] = [
  // "hora e meia", "2h e meia"
  { diz: `(?:${QUANTAS} ?)?${HORAS} e meia`, vale: ([quantas]) => (numero(quantas) || 1) * 60 + 30 },
  { diz: 'meia hor(?:a|inha)', vale: () => 30 },
  // "1h30", "1:30h"
  { diz: `(\\d{1,2})(?: ?h ?([0-5]\\d) ?(?:${MIN}|m)?|:([0-5]\\d) ?${HORAS})`, vale: ([h, m, n]) => Number(h) * 60 + Number(m || n) },
  // "três pomodoros de 25"
  { diz: `(?:${QUANTAS} )?pomodoros?(?: de (\\d{1,2}))?`, vale: ([quantos, min]) => (numero(quantos) || 1) * (Number(min) || 25) },
  // "duas horas", "1,5h", "uma hora e quinze"
  {
    diz: `${QUANTAS} ?${HORAS}(?: ?(?:e )?(?:(\\d{1,2})|(${NUMERO}))(?: ?(?:${MIN}|m))?)?`,
    vale: ([horas, mais, dito]) => Math.round(numero(horas) * 60) + numero(mais || dito),
  },
  { diz: 'horinha', vale: () => 60 },
  // "uns quarenta minutos", "30min"
  { diz: `${QUANTAS} ?${MIN}`, vale: ([quantos]) => numero(quantos) },
  SO_M,
];

const ler = leitorDeFrases(TEMPOS);
/** The minutes that duration words say: "umas duas horas" → 120, "uns quarenta minutos" → 40. */
export const minutos = (t: string): number => ler(t, undefined) ?? 0;

const achar = achador([`(?:máx(?:imo)?\\.? ?)?(?:${noTexto(TEMPOS)})`]);
export const acharTempos = achar.todos;
/** The first duration in a text: "terminar o relatório, umas 2 horas" → 120. */
export function acharTempo(t: string): TempoAchado | null {
  const achado = achar.primeiro(t);
  return achado && { min: minutos(achado.texto), ini: achado.ini, fim: achado.fim };
}
