/** English durations: finding their words, and how many minutes they mean. */
import type { TempoAchado } from '../quando/frases.ts';

const NUMS = new Map(
  Object.entries({
    ...{ one: 1, two: 2, three: 3, four: 4, five: 5, six: 6, seven: 7, eight: 8, nine: 9, ten: 10, eleven: 11, twelve: 12, fifteen: 15 },
    ...{ twenty: 20, 'twenty five': 25, thirty: 30, forty: 40, 'forty five': 45, fifty: 50, sixty: 60, ninety: 90 },
  }),
);
/** Any number word, longer ones first; "forty-five" has a hyphen or a blank. */
export const NUM_PALAVRA = `(?:${[...NUMS.keys()]
  .sort((a, b) => b.length - a.length)
  .map((nome) => nome.replace(' ', '(?:\\s+|-)'))
  .join('|')})`;

/** The value of a number as written: "1.5", "an", "a couple of", "forty-five". */
export function numero(texto: string): number {
  const t = texto
    .toLowerCase()
    .replace(/[\s-]+/g, ' ')
    .trim();
  if (/^\d/.test(t)) return Number.parseFloat(t);
  if (/^(?:an?|one)$/.test(t)) return 1;
  return t.includes('couple') ? 2 : (NUMS.get(t) ?? 0);
}

const FIM = '(?!\\p{L})';
const HORA = '(?:hours?|hrs?)';
const MIN = '(?:minutes?|mins?)';
const ENTRE = '[\\s-]+';
const PAR = '(?:a couple of|a couple|couple of|couple)';
const ANTES = '(?:(?:max\\.?|maximum\\.?|about|around|approx\\.?|approximately|roughly|like|up to|at most|for|a quick|quick) |~\\s*){0,5}';
/** "1h30", "2 hours and 30 minutes", "an hour and a half" */
const E_MAIS = `(?:(?<=h)\\d{2}(?![\\p{L}\\p{N}])|\\s*(?:and )?(?:a half${FIM}|\\d{1,2}\\s*(?:${MIN}|m)${FIM}|${NUM_PALAVRA}${ENTRE}${MIN}${FIM}))?`;
const QUALQUER = `${HORA}|${MIN}|h|pomodoros?`;

/** In the order in which they are tried at one place. */
const TEMPOS = [
  `\\d{1,2}:[0-5]\\d\\s*(?:${HORA}|h)${FIM}`,
  `(?:half an|half a|a half|half|1/2 an|1/2 a|1/2)\\s*-?\\s*(?:hour|hr)${FIM}`,
  `\\d{1,2}(?:\\.\\d{1,2})?\\s*(?:${HORA}|h)${FIM}${E_MAIS}`,
  `(?:${NUM_PALAVRA}|${PAR}|an|a)(?: and a half)?${ENTRE}${HORA}${FIM}${E_MAIS}`,
  `\\d{1,3}\\s*${MIN}${FIM}`,
  `(?:${NUM_PALAVRA}|${PAR})${ENTRE}${MIN}${FIM}`,
  `(?:\\d{1,2}\\s*|(?:${NUM_PALAVRA}|an|a) )?pomodoros?${FIM}`,
  `(?:a )?quick (?:\\d{1,3}|${NUM_PALAVRA})(?![\\p{L}\\p{N}])(?!\\s*(?:${QUALQUER})${FIM})`,
].map((forma) => forma.replaceAll(' ', '\\s+'));
const TEMPO = new RegExp(`(?<![\\p{L}\\p{N}'’])${ANTES.replaceAll(' ', '\\s+')}(?:${TEMPOS.join('|')})(?![\\p{L}\\p{N}])`, 'iu');

/** The first duration in a text: "write the intro for 2 hours tomorrow" → 120, "for 2 hours". */
export function acharTempo(t: string): TempoAchado | null {
  const m = TEMPO.exec(t);
  const min = m ? contar(m[0]) : 0;
  return m && min ? { min, ini: m.index, fim: m.index + m[0].length } : null;
}
export const minutos = (t: string): number => acharTempo(t)?.min ?? 0;

const VALOR = `(?:\\d+(?:\\.\\d+)?|${NUM_PALAVRA}|a couple of|a couple|couple of|couple|an|a)`;
const POMODORO = new RegExp(`(?:(\\d{1,2}|${NUM_PALAVRA}|an?) ?)?pomodoros?$`, 'u');
const H_MM = new RegExp(`(\\d{1,2}):(\\d{2}) ?(?:${HORA}|h)$`, 'u');
const MEIA_HORA = /(?<!\p{L}|and |and a )(?:half an?|a half|half|1\/2(?: an?)?) *(?:hour|hr)$/u;
const HORAS = new RegExp(`(${VALOR})( and a half)? ?(?:${HORA}|h)(?: ?(?:and )?(a half|\\d{1,2}|${NUM_PALAVRA}))?`, 'u');
const MINUTOS = new RegExp(`(${VALOR}) ?${MIN}`, 'u');
const RAPIDO = new RegExp(`quick (\\d{1,3}|${NUM_PALAVRA})`, 'u');

/** The minutes of a match of the finder. */
function contar(achado: string): number {
  const t = achado
    .toLowerCase()
    .replace(/[\s-]+/g, ' ')
    .trim();
  const pomodoro = POMODORO.exec(t);
  if (pomodoro) return (pomodoro[1] ? numero(pomodoro[1]) : 1) * 25;
  const relogio = H_MM.exec(t);
  if (relogio) return Number(relogio[1]) * 60 + Number(relogio[2]);
  if (MEIA_HORA.test(t)) return 30;
  const horas = HORAS.exec(t);
  if (horas) {
    const [, quantas = '', meia, mais = ''] = horas;
    return Math.round(numero(quantas) * 60) + (meia ? 30 : 0) + (mais === 'a half' ? 30 : numero(mais));
  }
  return numero(MINUTOS.exec(t)?.[1] ?? RAPIDO.exec(t)?.[1] ?? '');
}
