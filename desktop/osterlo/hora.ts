/** The hour that deadline words say, in Portuguese or English. */
import { ANTES, semAcento } from './palavras.ts';

const HORAS = '(?:hours?|horas?|hrs?|hs?)(?!\\p{L})';
const MIN = 'min(?:uto|ute)?s?(?!\\p{L})';
const QUASE = '(?:uns|umas|ate|mais ou menos|cerca de|menos de|about|around|less than|the next) ';
const SOMA = `(?:\\s*(?:e |and )?\\d+\\s*(?:${MIN})?)?`;
const ESPERA = new RegExp(
  `${ANTES}(?:daqui a|dentro de|em|in|within) (?:${QUASE})?(?:\\d+(?:[.,:]\\d+)?|[a-z]+(?: an?)?)\\s*(?:${HORAS}${SOMA}|${MIN})`.replaceAll(
    ' ',
    '\\s+',
  ),
  'gu',
);
const PARTE = '(am|pm|da tarde|da noite|da manha)(?!\\p{L})';
const MEIA = '([0-5]\\d|meia)';
/** "10 da noite", "8h da noite", "8 e meia da noite", "3:30pm" */
const DOZE = new RegExp(
  `(?<![\\d:])(0?[1-9]|1[0-2])(?:(?:\\s*(?::|h(?:s|oras?)?(?: e)?)| e)\\s*${MEIA}(?:\\s*${MIN})?|\\s*h(?:s|oras?)?)?\\s*${PARTE}`.replaceAll(
    ' ',
    '\\s+',
  ),
  'u',
);
/** "14h30", "até 18h", "15:00" */
const VINTE_E_QUATRO = /(?<![\d:])([01]?\d|2[0-3])\s*(?::|h(?:oras?|ours?|rs?|s)?(?!\p{L}))\s*(?:([0-5]\d)|e\s+(meia)(?!\p{L}))?(?!\d)/u;

/** A span of time tells when, but no clock: "daqui a 2 horas", "in 2 hours". */
export const ehEspera = (t: string): boolean => semAcento(t).search(ESPERA) >= 0;

/** "HH:MM", or an empty text. */
export function horaDoPrazo(prazo: string): string {
  const s = semAcento(prazo).replace(ESPERA, ' ');
  const doze = DOZE.exec(s);
  const [, hora, minutos, meia] = doze ?? VINTE_E_QUATRO.exec(s) ?? [];
  if (!hora) return '';
  let h = Number(hora);
  if (doze) h = ehDepoisDoMeioDia(doze[3]!, h) ? (h % 12) + 12 : h % 12;
  return `${String(h).padStart(2, '0')}:${minutos === 'meia' || (!doze && meia) ? '30' : (minutos ?? '00')}`;
}

/** "12 da noite" is midnight. */
const ehDepoisDoMeioDia = (parte: string, h: number): boolean => parte === 'pm' || parte === 'da tarde' || (parte === 'da noite' && h < 12);
