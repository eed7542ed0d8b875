/** The hour that deadline words say, in Portuguese or English. */
import { HORAS as INGLESAS } from '../ingles/horas.ts';
import { ANTES, semAcento } from '../palavras.ts';
import { HORAS } from '../portugues/horas.ts';
import { leitorDeFrases } from '../quando/frases.ts';

const HS = '(?:hours?|horas?|hrs?|hs?)(?!\\p{L})';
const MIN = 'min(?:uto|ute)?s?(?!\\p{L})';
const QUASE = '(?:uns|umas|ate|mais ou menos|cerca de|menos de|about|around|less than|the next) ';
const SOMA = `(?:\\s*(?:e |and )?\\d+\\s*(?:${MIN})?)?`;
const ESPERA = new RegExp(
  `${ANTES}(?:daqui(?: a)?|dentro de|em|in|within) (?:${QUASE})?(?:\\d+(?:[.,:]\\d+)?|[a-z]+(?: an?)?)\\s*(?:${HS}${SOMA}|${MIN})`.replaceAll(
    ' ',
    '\\s+',
  ),
  'gu',
);
/** A span of time tells when, but no clock: "daqui a 2 horas", "in 2 hours". */
export const ehEspera = (t: string): boolean => semAcento(t).search(ESPERA) >= 0;

const lerHora = leitorDeFrases([...INGLESAS, ...HORAS]);
/** "HH:MM", or an empty text. */
export const horaDoPrazo = (prazo: string): string => lerHora(semAcento(prazo).replace(ESPERA, ' ').trim(), undefined) ?? '';
