/** English deadlines: finding their words, and what day they mean. */
import { palavra } from '../palavras.ts';
import { calendario, type DataDoPrazo, iso } from '../quando/calendario.ts';
import { achador, leitorDeFrases, noTexto } from '../quando/frases.ts';
import { AMANHA, DIA, DIAS } from './dias.ts';
import { ATE_A_HORA, COM_PONTO, DE_ATE, ENTRE_HORAS, HORA_COM_PREP, HORAS, PREP } from './horas.ts';

/** "before it renews on the 22nd", "before she leaves at 5" */
const ANTES_QUE = '(?:before|b4) (?:it|they|he|she|we|i|the [a-z]+) [a-z]+ ';
const ANTES_DO_DIA = `(?:${ANTES_QUE}(?:on )?|(?:by|before|until|till|til|no later than|not later than|due by|due on|due|on|for) )?`;
/** A day in words known to say when. */
export const QUE_DIA = `${ANTES_DO_DIA}(?:the )?(?:${DIAS.map(({ diz }) => diz).join('|')})`;
const PARTE = '(?: (?:morning|afternoon|evening|night|lunchtime|lunch(?! (?:at|with|w)(?![a-z]))|first thing|eod|cob|[ap]m|[ap]\\.m\\.?))?';
const RELOGIO_ESCRITO = `(?:${noTexto(HORAS)})`;
const SO_NUMERO = '(?:\\d{1,2}\\.[0-5]\\d|[012]\\d[0-5]\\d|1?\\d(?= *(?:$|[,.;:!?)\\n])))(?!\\d)'; // "tues 6", "thurs 0930"
const COM_HORA = `(?:,? (?:${ENTRE_HORAS}|${DE_ATE}|(?:(?:${PREP}|from|about) |@ *)?${RELOGIO_ESCRITO}|${HORA_COM_PREP}|${SO_NUMERO}))?`;
const DE_QUE_DIA = `,? (?:on )?(?:today|tonight|this (?:morning|afternoon|evening)|${AMANHA}|${DIA})${PARTE}`;

const prazos = achador([
  `${ANTES_DO_DIA}(?:(?:first thing|early|late|later|sometime) )?(?:${noTexto(DIAS)})${PARTE}${COM_HORA}(?: at the latest)?`,
  `(?:${ANTES_QUE})?(?:(?:${PREP}|from|before the|by the|until the) |@ *)?${RELOGIO_ESCRITO}(?:${DE_QUE_DIA})?`,
  `(?:${ENTRE_HORAS}|${ATE_A_HORA})(?:${DE_QUE_DIA})?`,
  `(?:${ANTES_QUE})?(?:${HORA_COM_PREP})(?:${DE_QUE_DIA})?`,
  COM_PONTO,
  `(?:\\d{1,2}\\.|${PREP} [012]\\d|0\\d)[0-5]\\d${DE_QUE_DIA}`, // "10.30 tmrw", "0645 thursday", but not "pay 1200 friday"
]);
/** The first deadline in a text: "tomorrow at 9am stand-up" → "tomorrow at 9am". */
export const acharPrazo = prazos.primeiro;
export const acharQuandos = prazos.todos;

/** Whether a span opens with a clock time used as a deadline: "before the 3pm", but not "2 hours". */
const relogio = achador([`(?:${PREP} (?:the )?|@ *)?${RELOGIO_ESCRITO}|${HORA_COM_PREP}`]).primeiro;
export const RELOGIO = { test: (t: string): boolean => relogio(t.trim())?.ini === 0 };

const LIMITE = [
  /^(?:needs? to be|by|before|b4|until|till|til|within|is due|due|(?:(?:it|that) )?(?:expires?|renews?|runs out|lapses|ends|closes?)|last da(?:y|te)|latest|deadline|cut-?off|no later than|not later than|not after)(?![\p{L}\p{N}_])/u,
  palavra('at the latest|eod|eow|eom|cob|end of|close of business'),
  /^(?:(?:early|late|later|sometime) )?this week(?![\p{L}\p{N}_])/u,
];
const lerDia = leitorDeFrases(DIAS);

/** The day that deadline words mean, counted from `hoje`. */
export function dataDoPrazo(p: string, hoje: Date): DataDoPrazo {
  const dia = lerDia(p, calendario(hoje));
  const s = p.toLowerCase().replace(/\s+/g, ' ').trim();
  return { due: dia ? iso(dia) : '', ateh: LIMITE.some((padrao) => padrao.test(s)) };
}
