/** Deadline words without the day among them, or that day alone, in either language. */
import { QUE_DIA as QUE_DIA_EM_INGLES } from '../ingles/prazos.ts';
import { QUE_DIA } from '../portugues/prazos.ts';
import { achador, tirador } from './frases.ts';

const DIA = `(?:d[aeo] |of )?(?:${QUE_DIA}|${QUE_DIA_EM_INGLES})`;
/** "sexta às 14h" → "às 14h"; "amanhã" → "" */
export const semDia = tirador([DIA]);
const dia = achador([DIA]).primeiro;
/** "6am tomorrow" → "tomorrow" */
export const soDia = (texto: string): string => dia(texto)?.texto ?? texto;
