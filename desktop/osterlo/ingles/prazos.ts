/** English deadlines: finding their words, and what day they mean. */
import { palavra } from '../palavras.ts';
import { type DataDoPrazo, iso, type PrazoAchado } from '../portugues/prazos.ts';
import { NUM_PALAVRA, numero } from './duracoes.ts';

const DIAS = new Map(
  ['sunday sun', 'monday mon', 'tuesday tues tue', 'wednesday weds wed', 'thursday thurs thur thu', 'friday fri', 'saturday sat'].flatMap(
    (nomes, i) => nomes.split(' ').map((nome) => [nome, i] as const),
  ),
);
const MESES = new Map(
  [
    ...['january jan', 'february feb', 'march mar', 'april apr', 'may', 'june jun', 'july jul', 'august aug'],
    ...['september sept sep', 'october oct', 'november nov', 'december dec'],
  ].flatMap((nomes, i) => nomes.split(' ').map((nome) => [nome, i] as const)),
);
/** Longer names first, so that "thursday" isn't read as "thu". */
const umDe = (nomes: Iterable<string>) => [...nomes].sort((a, b) => b.length - a.length).join('|');
const DIA = umDe(DIAS.keys());
const DIA_SEGURO = umDe([...DIAS.keys()].filter((d) => d !== 'sat' && d !== 'sun')); // those two are words, too
const MES = umDe(MESES.keys());

// Building blocks of the finder; a blank stands for any run of blanks.
const FIM = '(?!\\p{L})';
const LEAD = '(?:(?:by|before|until|till|til|no later than|not later than|due by|due on|due|on|for) )?';
const HORA = '(?:2[0-4]|1\\d|0?\\d)';
const AMPM = `(?:[ap]\\.?m\\.?)${FIM}`;
const CLOCK = `(?:${HORA}(?::[0-5]\\d)?\\s*${AMPM}|${HORA}:[0-5]\\d(?!\\d)(?!\\s*(?:hours?|hrs?|h)${FIM})|noon|midday|midnight)`;
const UNIDADE = `(?:minutes?|mins?|hours?|hrs?|h|people|persons?|pages?|items?|things|tasks?|days?|weeks?|months?|years?|times|kg|km|miles?|dollars?|bucks|euros?|reais|k|x|pcs)${FIM}`;
const HORA_SO = `(?:${HORA}(?!\\d)(?:\\s*o['’]?clock)?(?!\\s*(?:%|${UNIDADE}))(?![.,/:]\\d))`;
const PREP = '(?:at|by|before|until|till|til|around|no later than|not later than|not after)';
const COM_HORA = `(?:,? (?:${PREP} |@\\s*)(?:${CLOCK}|${HORA_SO})|,? ${CLOCK})?`;
const PARTE = '(?: (?:morning|afternoon|evening|night|lunchtime|lunch|first thing|eod|cob))?';
const DEPOIS_DIA = `(?:,? (?:on )?(?:today|tonight|tomorrow|tmrw|tmr|${DIA}))?`;
const ORDINAL = '(?:st|nd|rd|th)';
const ANO = '(?:,? \\d{4})?';
const FIM_DE_SEMANA = '(?:sat|sun)';
const NAO_E_DATA = `(?! (?:floor|time|try|attempt|round|draft|version|chapter|page|step|item|place|grade|quarter|edition|day|week|option|one)${FIM})`;
const QUANTOS = `(?:${NUM_PALAVRA}|\\d{1,2}|a couple of|a couple|an|a|one)`;

/** In the order in which they are tried at one place. */
const PRAZOS = [
  `${LEAD}(?:first thing )?(?:the )?day after (?:tomorrow|tmrw|tmr|tomo)${PARTE}${COM_HORA}`,
  `${LEAD}(?:first thing )?(?:tomorrow|tmrw|tmr|tomo|2morrow|2moro)${PARTE}${COM_HORA}`,
  `${LEAD}(?:(?:the )?end of (?:the )?(?:(?:next|this) )?(?:business )?(?:day|week|month|today)|close of business|eod|eow|eom|cob)(?: (?:on )?(?:today|tomorrow|tmrw|tmr|${DIA}))?`,
  `${LEAD}(?:(?:later|sometime) )?(?:today|tonight|tonite|this morning|this afternoon|this evening)${PARTE}${COM_HORA}`,
  `${LEAD}(?:this coming|this|next|over the|the) weekend`,
  '^\\s*weekend\\s*$',
  `${LEAD}(?:(?:early|late|later|sometime) )?(?:next|this|the following) (?:week|month)`,
  `(?:in|within) ${QUANTOS} (?:days?|weeks?|months?)`,
  '\\d{4}-\\d{2}-\\d{2}',
  `${LEAD}(?<![\\d/])(?!24/7)[0-3]?\\d/[0-3]?\\d(?:/(?:\\d{4}|\\d{2}))?(?![\\d/])(?!\\s*(?:an? )?(?:hours?|hrs?|h|cups?|tsp|tbsp|lbs?|kg|price|off|of)${FIM})`,
  `${LEAD}(?:${MES})\\.? \\d{1,2}(?!\\d)${ORDINAL}?(?!\\s*(?:%|${UNIDADE}))${ANO}`,
  `${LEAD}(?:the )?\\d{1,2}${ORDINAL}? (?:of )?(?:${MES})${ANO}`,
  `${LEAD}(?:(?:this coming|the coming|this|next|coming) )?(?:${DIA_SEGURO})(?:,? (?:the )?\\d{1,2}${ORDINAL})?${PARTE}${COM_HORA}`,
  `(?:(?:by|before|until|till|til|on|for|due) (?:(?:this|next|coming) )?|(?:this|next|coming) )${FIM_DE_SEMANA}${PARTE}${COM_HORA}`,
  `${FIM_DE_SEMANA}(?=\\s*[:–-]| (?:morning|afternoon|evening|night|at \\d|\\d{1,2}(?::\\d{2})?\\s*[ap]m))${PARTE}${COM_HORA}`,
  `^\\s*${FIM_DE_SEMANA}\\s*$`,
  `(?:by|before|until|till|til|due by|due on|on|due) (?:the )?\\d{1,2}${ORDINAL}${NAO_E_DATA}`,
  `the \\d{1,2}${ORDINAL}(?=$|\\s*[.,;:!?)–-]| (?:at|by|before|morning|afternoon|evening|night)${FIM})`,
  `(?:(?:${PREP}|before the|by the|until the) |@\\s*)?${CLOCK}${DEPOIS_DIA}`,
  `(?:${PREP} |@\\s*)${HORA_SO}${DEPOIS_DIA}`,
].map((forma) => forma.replaceAll(' ', '\\s+'));
const PRAZO = new RegExp(`(?<![\\p{L}\\p{N}'’])(?:${PRAZOS.join('|')})(?![\\p{L}\\p{N}])`, 'iu');

/** The first deadline in a text: "tomorrow at 9am stand-up" → "tomorrow at 9am". */
export function acharPrazo(t: string): PrazoAchado | null {
  const m = PRAZO.exec(t);
  return m && { texto: m[0].trim(), ini: m.index, fim: m.index + m[0].length };
}

/** Whether a span opens with a clock time used as a deadline: "before the 3pm", but not "2 hours". */
export const RELOGIO = new RegExp(
  `^\\s*(?:${PREP} (?:the )?(?:${CLOCK}|${HORA_SO})|@\\s*(?:${CLOCK}|${HORA_SO})|${CLOCK})`.replaceAll(' ', '\\s+'),
  'iu',
);

const LIMITE = [
  /^(?:by|before|until|till|til|within|due|no later than|not later than|not after)(?![\p{L}\p{N}_])/u,
  palavra('eod|eow|eom|cob|end of|close of business'),
  /^(?:(?:early|late|later|sometime) )?this week(?![\p{L}\p{N}_])/u,
];
const ISO = /(\d{4})-(\d{2})-(\d{2})/;
const BARRAS = /(?<![\d/])(\d{1,2})\/(\d{1,2})(?:\/(\d{4}|\d{2}))?(?![\d/])/;
const MES_DIA = palavra(`(${MES})\\.? (\\d{1,2})${ORDINAL}?(?![\\p{L}\\p{N}_])(?:,? (\\d{4}))?`);
const DIA_MES = palavra(`(\\d{1,2})${ORDINAL}? (?:of )?(${MES})(?![\\p{L}\\p{N}_])(?:,? (\\d{4}))?`);
const NO_DIA = palavra(`(\\d{1,2})${ORDINAL}`);
const DAQUI_A = palavra(`(?:in|within) (${QUANTOS}) (day|week|month)s?`);
const SEMANA = palavra(`(this coming |the coming |this |next |coming )?(${DIA})`);

/** The day that deadline words mean, counted from `hoje`. */
export function dataDoPrazo(p: string, hoje: Date): DataDoPrazo {
  const s = p.toLowerCase().replaceAll('’', "'").replace(/\s+/g, ' ').trim();
  const dia = diaDoPrazo(s, hoje);
  return { due: dia ? iso(dia) : '', ateh: LIMITE.some((padrao) => padrao.test(s)) };
}

function diaDoPrazo(s: string, hoje: Date): Date | null {
  const [ano, mes, dia, semana] = [hoje.getFullYear(), hoje.getMonth(), hoje.getDate(), hoje.getDay()];
  const em = (dias: number) => new Date(ano, mes, dia + dias);
  const segunda = (8 - semana) % 7 || 7; // days until next Monday
  const tem = (corpo: string) => palavra(corpo).test(s);

  const escrita = dataEscrita(s);
  if (escrita) return naData(hoje, escrita);
  const noDia = NO_DIA.exec(s);
  if (noDia) return new Date(ano, Number(noDia[1]) < dia ? mes + 1 : mes, Number(noDia[1]));
  if (tem('day after (?:tomorrow|tmrw|tmr|tomo)')) return em(2);
  if (tem('tomorrow|tmrw|tmr|tomo|2morrow|2moro')) return em(1);
  const daqui = DAQUI_A.exec(s);
  if (daqui) {
    const n = numero(daqui[1]!);
    return daqui[2] === 'month' ? new Date(ano, mes + n, dia) : em(daqui[2] === 'week' ? n * 7 : n);
  }
  if (tem('weekend')) return tem('next weekend') ? em(segunda + 5) : em(semana % 6 ? 6 - semana : 0);
  const nomeado = SEMANA.exec(s);
  if (nomeado) {
    const qual = DIAS.get(nomeado[2]!)!;
    return em(nomeado[1] === 'next ' ? segunda + ((qual + 6) % 7) : (qual - semana + 7) % 7);
  }
  if (tem('end of (?:the )?next week')) return em(segunda + 4);
  if (tem('end of (?:the )?next month')) return new Date(ano, mes + 2, 0);
  if (tem('next week|the following week')) return em(segunda);
  if (tem('next month|the following month')) return new Date(ano, mes + 1, 1);
  if (tem('eow|end of (?:the |this )?week|this week')) return em((5 - semana + 7) % 7);
  if (tem('eom|end of (?:the |this )?month')) return new Date(ano, mes + 1, 0);
  const deHoje = 'today|tonight|tonite|eod|cob|close of business|this (?:morning|afternoon|evening)|end of (?:the )?(?:business )?day';
  return tem(deHoje) ? em(0) : null;
}

interface Escrita {
  mes: number; // January is 0
  dia: number;
  ano?: number;
}
function dataEscrita(s: string): Escrita | null {
  const daIso = ISO.exec(s);
  if (daIso) return { ano: Number(daIso[1]), mes: Number(daIso[2]) - 1, dia: Number(daIso[3]) };
  const barras = BARRAS.exec(s);
  if (barras) {
    let [a, b] = [Number(barras[1]), Number(barras[2])];
    if (a > 12 && b <= 12) [a, b] = [b, a]; // day/month
    return { mes: a - 1, dia: b, ...anoDe(barras[3]) };
  }
  const mesDia = MES_DIA.exec(s);
  if (mesDia) return { mes: MESES.get(mesDia[1]!)!, dia: Number(mesDia[2]), ...anoDe(mesDia[3]) };
  const diaMes = DIA_MES.exec(s);
  return diaMes && { mes: MESES.get(diaMes[2]!)!, dia: Number(diaMes[1]), ...anoDe(diaMes[3]) };
}
const anoDe = (escrito?: string) => (escrito ? { ano: Number(escrito) + (escrito.length === 2 ? 2000 : 0) } : {});

/** An impossible date is none; one that has passed this year is next year's. */
function naData(hoje: Date, { mes, dia, ano }: Escrita): Date | null {
  const data = new Date(ano ?? hoje.getFullYear(), mes, dia);
  if (mes < 0 || mes > 11 || dia < 1 || data.getMonth() !== mes) return null;
  const passou = ano === undefined && data < new Date(hoje.getFullYear(), hoje.getMonth(), hoje.getDate());
  return passou ? new Date(data.getFullYear() + 1, mes, dia) : data;
}
