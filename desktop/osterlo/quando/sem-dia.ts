/** Deadline words without the day among them, in either language. */
import { QUE_DIA as QUE_DIA_EM_INGLES } from '../ingles/prazos.ts';
import { QUE_DIA } from '../portugues/prazos.ts';
import { tirador } from './frases.ts';

/** "sexta às 14h" → "às 14h"; "amanhã" → "" */
export const semDia = tirador([`(?:d[aeo] |of )?(?:${QUE_DIA}|${QUE_DIA_EM_INGLES})`]);
