/** The hour that deadline words say, in Portuguese or English. */
import { ESPERA as ESPERA_EM_INGLES, HORAS as HORAS_EM_INGLES } from '../ingles/horas.ts';
import { ESPERA, HORAS } from '../portugues/horas.ts';
import { achador, leitorDeFrases } from '../quando/frases.ts';

const lerHora = leitorDeFrases([...HORAS_EM_INGLES, ...HORAS]);
/** "HH:MM", or an empty text. */
export const horaDoPrazo = (prazo: string): string => lerHora(prazo.trim(), undefined) ?? '';

const espera = achador([ESPERA, ESPERA_EM_INGLES]).primeiro;
/** A span of time tells when, but no clock: "daqui a 2 horas", "in 2 hours". */
export const ehEspera = (t: string): boolean => espera(t) !== null;
