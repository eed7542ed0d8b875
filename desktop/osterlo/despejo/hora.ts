/** The hour that deadline words say, in Portuguese or English. */
import { ANTES, semAcento } from '../palavras.ts';

const HORAS = '(?:hours?|horas?|hrs?|hs?)(?!\\p{L})';
const MIN = 'min(?:uto|ute)?s?(?!\\p{L})';
const QUASE = '(?:uns|umas|ate|mais ou menos|cerca de|menos de|about|around|less than|the next) ';
const SOMA = `(?:\\s*(?:e |and )?\\d+\\s*(?:${MIN})?)?`;
const ESPERA = new RegExp(
  `${ANTES}(?:daqui(?: a)?|dentro de|em|in|within) (?:${QUASE})?(?:\\d+(?:[.,:]\\d+)?|[a-z]+(?: an?)?)\\s*(?:${HORAS}${SOMA}|${MIN})`.replaceAll(
    ' ',
    '\\s+',
  ),
  'gu',
);
const PARTE = '(am|pm|da tarde|da noite|da manha|tonight|in the (?:morning|afternoon|evening))(?!\\p{L})';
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

const MEIO_DIA = /(?<!\p{L})(?:meio[ -]?dia|noon|midday)( e meia)?(?!\p{L})/gu;
/** "às 18", "antes das 18" */
const DEPOIS_DAS_DOZE = /(?<!\p{L})(?:as|das) (1[3-9]|2[0-3])$/u;
/** "at 5:30", "by 5": nobody's morning begins so early. */
const A_TARDE = /(?<!\p{L})(?:at|by|before|until|till|around) ([1-6])(?::([0-5]\d))?(?= today|$)/u;

/** A span of time tells when, but no clock: "daqui a 2 horas", "in 2 hours". */
export const ehEspera = (t: string): boolean => semAcento(t).search(ESPERA) >= 0;

/** "HH:MM", or an empty text. */
export function horaDoPrazo(prazo: string): string {
  const s = semAcento(prazo)
    .replace(ESPERA, ' ')
    .replace(MEIO_DIA, (_, meia) => (meia ? '12:30' : '12:00'))
    .trim()
    .replace(DEPOIS_DAS_DOZE, ' $1:00')
    .replace(A_TARDE, (_, hora, minutos = '00') => `${Number(hora) + 12}:${minutos}`);
  const doze = DOZE.exec(s);
  const [, hora, minutos, meia] = doze ?? VINTE_E_QUATRO.exec(s) ?? [];
  if (!hora) return '';
  let h = Number(hora);
  if (doze) h = ehDepoisDoMeioDia(doze[3]!, h) ? (h % 12) + 12 : h % 12;
  return `${String(h).padStart(2, '0')}:${minutos === 'meia' || (!doze && meia) ? '30' : (minutos ?? '00')}`;
}

const PARTES_DEPOIS = new Set(['pm', 'da tarde', 'in the afternoon']);
const PARTES_DA_NOITE = new Set(['da noite', 'tonight', 'in the evening']);
/** "12 da noite" is midnight. */
const ehDepoisDoMeioDia = (parte: string, h: number): boolean => PARTES_DEPOIS.has(parte) || (PARTES_DA_NOITE.has(parte) && h < 12);
