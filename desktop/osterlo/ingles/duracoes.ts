/** English durations: finding their words, and how many minutes they mean. */
import { achador, type Frase, leitorDeFrases, noTexto, SO_M, type TempoAchado } from '../quando/frases.ts';

const NUMS = new Map(
  Object.entries({
    ...{ one: 1, two: 2, three: 3, four: 4, five: 5, six: 6, seven: 7, eight: 8, nine: 9, ten: 10, eleven: 11, twelve: 12, fifteen: 15 },
    ...{ twenty: 20, 'twenty five': 25, thirty: 30, forty: 40, 'forty five': 45, fifty: 50, sixty: 60, ninety: 90 },
  }),
);
/** Any number word, longer ones first; "forty-five" has a hyphen or a blank. */
export const NUM_PALAVRA = `(?:${[...NUMS.keys()]
  .sort((a, b) => b.length - a.length)
  .map((nome) => nome.replace(' ', '[ -]+'))
  .join('|')})`;

/** The value of a number as written: "1.5", "an", "a couple of", "forty-five". */
export function numero(texto: string): number {
  const t = texto
    .toLowerCase()
    .replace(/[\s-]+/g, ' ')
    .trim();
  if (/^\d/.test(t)) return Number.parseFloat(t);
  if (/^(?:an?|one)$/.test(t)) return 1;
  if (t.includes('couple')) return 2;
  return NUMS.get(t) ?? t.split(' ').reduce((soma, dita) => soma + (NUMS.get(dita) ?? 0), 0); // "fifty two"
}

const QUANTAS = `(\\d{1,3}(?:\\.\\d{1,2})?|${NUM_PALAVRA}|a couple of|a couple|couple of|couple|an|a)`;
const HORAS = '(?:hours?|hrs?|h)';
const MIN = '(?:minutes?|mins?)';

const TEMPOS: Frase<number>[] = [
  // "three pomodoros"
  { diz: `(?:${QUANTAS} ?)?pomodoros?`, vale: ([quantos]) => numero(quantos || 'one') * 25 },
  // "1:30h", "1h30"
  { diz: `(\\d{1,2}):([0-5]\\d) ?${HORAS}`, vale: ([horas, min]) => Number(horas) * 60 + Number(min) },
  { diz: '(\\d{1,2})h([0-5]\\d)m?', vale: ([horas, min]) => Number(horas) * 60 + Number(min) },
  { diz: '(?:a |(three) )?quarters? of an hour', vale: ([tres]) => (tres ? 45 : 15) },
  // "two and a half hours"
  { diz: `${QUANTAS} and a half[ -]+${HORAS}`, vale: ([horas]) => numero(horas!) * 60 + 30 },
  { diz: '(?:half an?|a half|half|1/2(?: an?)?)[ -]{0,3}(?:hour|hr)', vale: () => 30 },
  // "an hour and a half", "1 hr 15 min"
  {
    diz: `(?:${QUANTAS}[ -]{0,3}(?:hours?|hrs?)|(\\d{1,2}(?:\\.\\d{1,2})?) ?h)(?: ?(?:and )?(?:(a half)|(\\d{1,2}|${NUM_PALAVRA})[ -]{0,3}(?:${MIN}|m)))?`,
    vale: ([horas, h, meia, min]) => Math.round(numero(horas || h!) * 60) + (meia ? 30 : numero(min!)),
  },
  { diz: `${QUANTAS}[ -]{0,3}${MIN}`, vale: ([min]) => numero(min!) },
  SO_M,
  // "a quick 10"
  { diz: `(?:a )?quick (\\d{1,3}|${NUM_PALAVRA})(?! *(?:${HORAS}|${MIN}|pomodoros?)(?![a-z]))`, vale: ([min]) => numero(min!) },
];

const ler = leitorDeFrases(TEMPOS);
export const minutos = (t: string): number => ler(t, undefined) ?? 0;

const MAIS_OU_MENOS =
  '(?:(?:max\\.?|maximum\\.?|about|around|approx\\.?|approximately|roughly|like|up to|at most|for|a quick|quick) |~ ?){0,5}';
const achar = achador([`${MAIS_OU_MENOS}(?:${noTexto(TEMPOS)})`]);
export const acharTempos = achar.todos;
/** The first duration in a text: "write the intro for 2 hours tomorrow" → 120, "for 2 hours". */
export function acharTempo(t: string): TempoAchado | null {
  const achado = achar.primeiro(t);
  const min = achado ? minutos(achado.texto) : 0;
  return achado && min ? { min, ini: achado.ini, fim: achado.fim } : null;
}
