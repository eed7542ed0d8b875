/** The hour that deadline words say, in Portuguese or English. */
import { ESPERA as ESPERA_EM_INGLES, HORAS as HORAS_EM_INGLES } from '../ingles/horas.ts';
import { palavra } from '../palavras.ts';
import { ESPERA, HORAS } from '../portugues/horas.ts';
import { achador, leitorDeFrases } from './frases.ts';
import { semDia } from './sem-dia.ts';

const lerHora = leitorDeFrases([...HORAS_EM_INGLES, ...HORAS]);
/** "HH:MM", or an empty text. */
export function horaDoPrazo(prazo: string): string {
  const lida = lerHora(prazo.replace(DATA, ' ').trim(), undefined);
  const [h = 0] = (lida ?? '').split(':').map(Number);
  const dita = h > 4 && h < 12 && A_NOITE.test(prazo) ? `${h + 12}${lida!.slice(2)}` : lida; // "tonight at half eight"
  const numero = dita === null && /\d/.test(prazo) ? semDia(prazo).replace(/^(?:at|by|from) /i, '') : ''; // "friday 2", "thur 0500", "1430 today"
  return dita ?? (/^(?:\d{1,2}|[012]\d[0-5]\d)$/.test(numero) ? (lerHora(numero.length > 2 ? numero : `@${numero}`, undefined) ?? '') : '');
}

/** "16-10-2026" holds no hour. */
const DATA = /\d{1,4}([./-])\d{1,2}\1\d{2,4}/g;
const A_NOITE = palavra('tonight|tonite|evening|night|[àa] noite|de noite|da noite');
const espera = achador([ESPERA, ESPERA_EM_INGLES]).primeiro;
/** A span of time tells when, but no clock: "daqui a 2 horas", "in 2 hours". */
export const ehEspera = (t: string): boolean => espera(t) !== null;
