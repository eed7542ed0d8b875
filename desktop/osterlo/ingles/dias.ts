/** English phrases that name a day. */
import { type Calendario, calendario } from '../quando/calendario.ts';
import { type Frase, leitorDeFrases, umDe } from '../quando/frases.ts';
import { mesPrimeiro } from '../quando/regiao.ts';
import { NUM_PALAVRA, numero } from './duracoes.ts';
import { UNIDADE } from './horas.ts';

/**
 * Each string in the list holds the spellings of one thing, split at blanks, and each spelling
 * maps to the place of its string in the list. In SEMANA both "tuesday" and "tuseday" give 2.
 */
const nomes = (lista: string[]) => new Map(lista.flatMap((doMesmo, i) => doMesmo.split(' ').map((nome) => [nome, i] as const)));
/**
 * Sunday must stay first: the indexes are compared with Date.getDay(), where Sunday is 0 and
 * Saturday 6. Spellings must be lower case and hold no blank.
 */
const SEMANA = nomes([
  ...[
    'sunday sun',
    'monday mon',
    'tuesday tues tue teusday tuseday',
    'wednesday weds wed wensday wednsday',
    'thursday thurs thur thu thrusday thursady',
    'friday fri firday frday',
    'saturday sat saterday saturady',
  ],
]);
/**
 * The index is a zero-based month, so October is 9. It goes to hoje.escrita as it is, while months
 * written in digits have 1 taken off first.
 */
const MESES = nomes([
  ...['january jan', 'february feb', 'march mar', 'april apr', 'may', 'june jun', 'july jul', 'august aug'],
  ...['september sept sep', 'october oct ocotber', 'november nov', 'december dec'],
]);
/**
 * Built from the keys of SEMANA, so a spelling added there is known to the patterns below, and a
 * day they capture has an entry for SEMANA.get to find.
 */
export const DIA = umDe(SEMANA.keys());
const DIA_SEGURO = umDe([...SEMANA.keys()].filter((dia) => dia !== 'sat' && dia !== 'sun')); // those two are words, too
const MES = umDe(MESES.keys());
/** "[Wed.] Oct 21" */
const DIA_CURTO = `(?:(?:${DIA})\\. )?`;
/** As people type and say it. */
export const AMANHA = [
  'tomorrow|tmrw|tmr|tomo|2morrow|2moro|2moz|2mrw|tomoz|tmw|tomoro|tomorra',
  'the m[ao]rra|the morn|tomorow|tommorow|tommorrow|tomorrw|tmorow|tmorrow|tmororw|tomrrow|tomorro',
].join('|');
const ESTA_NOITE = 'tonight|tonite|tnite|2nite|2nyt|toinght|tonigth';
/**
 * The place in the list is the day of the month less one, so the order matters and all 31 have to
 * be there.
 */
const ORDINAIS = [
  ...['first', 'second', 'third', 'fourth', 'fifth', 'sixth', 'seventh', 'eighth', 'ninth', 'tenth', 'eleventh', 'twelfth'],
  ...['thirteenth', 'fourteenth', 'fifteenth', 'sixteenth', 'seventeenth', 'eighteenth', 'nineteenth', 'twentieth', 'twenty-first'],
  ...['twenty-second', 'twenty-third', 'twenty-fourth', 'twenty-fifth', 'twenty-sixth', 'twenty-seventh', 'twenty-eighth'],
  ...['twenty-ninth', 'thirtieth', 'thirty-first'],
];

/**
 * Lets "twenty-first" and "twenty first" both match.
 */
const ORDINAL_DITO = umDe(ORDINAIS).replaceAll('-', '[ -]');
/**
 * "twenty first" gets its hyphen back, is found at index 20 and gives 21. A word that is not in
 * the list gives 0.
 */
const ordinal = (dito: string): number => ORDINAIS.indexOf(dito.replace(' ', '-')) + 1;

const ORDINAL = '(?:st|nd|rd|th)';
/**
 * The year is a capture group, so each pattern that ends in this piece hands vale one more
 * element, undefined when no year was written.
 */
const ANO = '(?:,? (20\\d\\d))?'; // "2 Oct 0640" is an hour
const QUANTOS = `(?:${NUM_PALAVRA}|\\d{1,2}|a couple of|a couple|an|a|one)`;
/**
 * Refuses an ordinal that counts something else, as in "by the 3rd draft". The closing lookahead
 * makes it a whole word, so "place" does not also block "placement".
 */
const NAO_E_DATA = `(?! (?:floor|time|try|attempt|round|draft|version|chapter|page|step|item|place|grade|quarter|edition|day|week|option|one|street|avenue|ave|birthday|anniversary)(?![a-z]))`;
const FIM_DE_SEMANA = '(?:sat|sun)';

/**
 * Months are counted on the calendar, not as a fixed number of days. A unit that begins with "w"
 * counts seven days, so "week" and "wk" both work and "3 weeks" is 21 days ahead; what is left
 * counts single days.
 */
function daquiA(quantos: string, unidade: string, hoje: Calendario): Date {
  const n = numero(quantos);
  return unidade === 'month' ? hoje.emMeses(n) : hoje.em(/^w/.test(unidade) ? 7 * n : n);
}

/** "before Christmas", but not "Christmas cards" */
const EM = '(?<=(?:by|before|until|till|til|on|at|over) )';
/**
 * Months are zero-based here too: (24, 11) is 24 December. Order matters, because the "day after"
 * entry in DIAS joins these patterns into one alternation, which is tried from left to right:
 * "christmas eve" has to come before plain "christmas", and "easter monday" before "easter".
 */
const FERIADOS: Frase<Date | null, Calendario>[] = [
  { diz: '(?:christmas|xmas) eve', vale: (_, hoje) => hoje.escrita(24, 11) },
  {
    diz: 'christmas(?: day)?|xmas(?: day)?',
    noTexto: `(?:christmas|xmas) day|${EM}(?:christmas|xmas)(?! [a-z])`,
    vale: (_, hoje) => hoje.escrita(25, 11),
  },
  { diz: "st\\.? stephen'?s day", vale: (_, hoje) => hoje.escrita(26, 11) },
  { diz: 'bonfire night|guy fawkes', vale: (_, hoje) => hoje.escrita(5, 10) },
  { diz: 'boxing day', vale: (_, hoje) => hoje.escrita(26, 11) },
  { diz: "new year'?s eve|nye", vale: (_, hoje) => hoje.escrita(31, 11) },
  { diz: "new year'?s(?: day)?", noTexto: `new year'?s day|${EM}new year'?s(?! [a-z])`, vale: (_, hoje) => hoje.escrita(1, 0) },
  { diz: 'halloween', noTexto: `${EM}halloween(?! [a-z])`, vale: (_, hoje) => hoje.escrita(31, 9) },
  { diz: "valentine'?s day", vale: (_, hoje) => hoje.escrita(14, 1) },
  { diz: 'good friday', vale: (_, hoje) => hoje.daPascoa(-2) },
  { diz: 'easter monday', vale: (_, hoje) => hoje.daPascoa(1) },
  { diz: 'easter(?: sunday)?', noTexto: `easter sunday|${EM}easter(?! [a-z])`, vale: (_, hoje) => hoje.daPascoa(0) },
];

/**
 * A reader for the holidays alone, so that "the day after Halloween" can first find Halloween's
 * own date.
 */
const lerFeriado = leitorDeFrases(FERIADOS);

/**
 * Each entry pairs a pattern with the function that turns its captures into a date. The list that
 * vale takes apart follows the capture groups of diz from left to right, so adding or moving a
 * group there means changing vale as well.
 */
export const DIAS: Frase<Date | null, Calendario>[] = [
  { diz: '(\\d{4})-(\\d{2})-(\\d{2})', vale: ([ano, mes, dia], hoje) => hoje.escrita(Number(dia), Number(mes) - 1, ano) },
  {
    // "Fri 2/10": the weekday tells which of them is the month
    diz: `(${DIA})[.,]? (\\d{1,2})/(\\d{1,2})(?![\\d/])`,
    // Both readings are built: for "Fri 2/10", 2 October and 10 February. The one that falls on a
    // Friday wins, and the day-first one if both do. If neither does, the region decides, and a
    // reading that gave no date ends as null.
    vale([dia, a, b], hoje) {
      const lidas = [hoje.escrita(Number(a), Number(b) - 1), hoje.escrita(Number(b), Number(a) - 1)];
      const [inglesa, americana] = lidas;
      return lidas.find((data) => data?.getDay() === SEMANA.get(dia!)) ?? (mesPrimeiro() ? (americana ?? null) : (inglesa ?? null));
    },
  },
  {
    // "10/5" is October in New York and May in London; "10/14" and "14/10" are October everywhere
    diz: '(?<![\\d/])(\\d{1,2})/(\\d{1,2})(?:/(\\d{4}|\\d{2}))?(?![\\d/])',
    noTexto:
      '(?<![\\d/])(?!24/7)[0-3]?\\d/[0-3]?\\d(?:/(?:\\d{4}|\\d{2}))?(?![\\d/])(?! *(?:an? )?(?:hours?|hrs?|h|cups?|tsp|tbsp|lbs?|kg|price|off|of)(?![a-z]))',
    vale([a, b, ano], hoje) {
      // A second number above 12 can only be a day, so "10/14" has its month first in either
      // region. The test on the first number keeps "14/10" day-first even where months usually
      // lead; only when both are 12 or less does the region count.
      const [mes, dia] = Number(b) > 12 || (Number(a) <= 12 && mesPrimeiro()) ? [a, b] : [b, a];
      return hoje.escrita(Number(dia), Number(mes) - 1, ano);
    },
  },
  {
    // "9.10.26", "16-10-2026"
    diz: '(?<![\\d.-])(\\d{1,2})([.-])(0?[1-9]|1[0-2])\\2((?:20)?[2-9]\\d)(?![\\d.])',
    noTexto: '(?<![\\d.-])(?:\\d{1,2}\\.(?:0?[1-9]|1[0-2])\\.(?:20)?[2-9]\\d|\\d{1,2}-(?:0?[1-9]|1[0-2])-20[2-9]\\d)(?![\\d.])',
    // The skipped element is the separator, captured so that \2 can demand the same one again:
    // "9.10-26" does not match. In noTexto the form with hyphens needs a four-digit year.
    vale: ([dia, , mes, ano], hoje) => hoje.escrita(Number(dia), Number(mes) - 1, ano),
  },
  {
    // "the last friday of october", "2nd tues in November"
    diz: `(?:the )?(first|1st|second|2nd|third|3rd|fourth|4th|last) (${DIA})\\.? (?:of|in) (${MES})`,
    vale([qual = '', dia, mes], hoje) {
      // "first" and "1st" both give 0, "4th" gives 3. "last" is not found, and its -1 is what
      // tells qualDoMes to take the last one.
      const n = ['first', 'second', 'third', 'fourth'].findIndex((dito, i) => dito === qual || qual.startsWith(`${i + 1}`));
      return hoje.qualDoMes(SEMANA.get(dia!)!, MESES.get(mes!)!, n);
    },
  },
  {
    // "08.10. at 9:12", "5.10. between 8 and 12", as the Germans write it
    diz: `(?:(?:${DIA})[.,]? )?(?<![\\d.])(\\d{1,2})\\.(0?[1-9]|1[0-2])\\.(?= (?:(?:at|from|by|between|around) )?\\d)`,
    // The weekday is matched but not captured, so it is not checked against the date. The hour
    // behind the date is only looked at, which leaves it outside the match.
    vale: ([dia, mes], hoje) => hoje.escrita(Number(dia), Number(mes) - 1),
  },
  {
    // "14 Oct", "the 3rd of november", "17-18 Oct", "2 Oct 06:40"; "at 3:30 Oct 2" is the second
    diz: `${DIA_CURTO}(?:the )?(?<!\\d[:.]|(?<![a-z])at |@ ?)(\\d{1,2})${ORDINAL}?(?: ?(?:-|–|to|and) ?\\d{1,2}${ORDINAL}?)? ?(?:of )?(${MES})${ANO}`,
    // In a range such as "17-18 Oct" the second number has no capture group, so the date is the
    // first day, the 17th.
    vale: ([dia, mes, ano], hoje) => hoje.escrita(Number(dia), MESES.get(mes!)!, ano),
  },
  {
    // "Oct 14", "October 14th, 2027"; "march 5 miles" and "Oct 6:40" are no dates
    diz: `(${MES})\\.? (\\d{1,2})${ORDINAL}?(?![a-z0-9]|[:.]\\d)${ANO}`,
    noTexto: `${DIA_CURTO}(?:${MES})\\.? \\d{1,2}(?!\\d|[:.]\\d)${ORDINAL}?(?! *(?:%|${UNIDADE}))${ANO}`,
    // The lookahead in diz also bars a further digit; without that, "Oct 16:40" could be cut down
    // to "Oct 1".
    vale: ([mes, dia, ano], hoje) => hoje.escrita(Number(dia), MESES.get(mes!)!, ano),
  },
  {
    // "by the 20th", "haircut the 3rd"; not "on the 3rd floor"
    diz: `(\\d{1,2})${ORDINAL}`,
    noTexto: `(?:by|before|until|till|til|due by|due on|on|due) (?:the )?\\d{1,2}${ORDINAL}${NAO_E_DATA}|(?<=[a-z]\\x20)\\d{1,2}${ORDINAL}(?= at \\d| *(?:$|[,;\\n]))|the \\d{1,2}${ORDINAL}(?=$| *[.,;:!?)–-]| (?:at|by|before|morning|afternoon|evening|night)(?![a-z]))`,
    // Only the number is known here, so noDia has to settle the month. That is why noTexto wants a
    // word such as "by" or "on" before it, or a fitting end or hour after it.
    vale: ([dia], hoje) => hoje.noDia(Number(dia)),
  },
  {
    // "the twelfth of October", "october the twenty first"
    diz: `(?:the )?(${ORDINAL_DITO}) (?:of )?(${MES})|(${MES}) (?:the )?(${ORDINAL_DITO})`,
    // The two word orders fill different groups: "the twelfth of October" the first pair, "october
    // the twenty first" the second, which gives day 21 and month 9.
    vale: ([dia, mes, antes, depois], hoje) => hoje.escrita(ordinal(dia || depois!), MESES.get(mes || antes!)!),
  },
  {
    // "by the thirtieth"
    diz: `the (${ORDINAL_DITO})`,
    noTexto: `(?:on|for|by|before|until|due) the (?:${ORDINAL_DITO})(?=$|[.,;:!?)\\n]| at )`,
    // A spelled ordinal is often no date ("the second option"), so noTexto asks for a preposition
    // before it and an end, punctuation or "at" after it.
    vale: ([dia], hoje) => hoje.noDia(ordinal(dia!)),
  },
  { diz: `(?:the )?day after (?:${AMANHA})`, vale: (_, hoje) => hoje.em(2) },
  { diz: `(?:${AMANHA}) week`, vale: (_, hoje) => hoje.em(8) },
  { diz: `(${DIA}) fortnight`, vale: ([dia], hoje) => hoje.proximo(SEMANA.get(dia!)!, 2) },
  { diz: `(${DIA}) the week after next`, vale: ([dia], hoje) => hoje.em(hoje.segunda + 7 + ((SEMANA.get(dia!)! + 6) % 7)) },
  {
    diz: `(?:${DIA})[.,]? the (${ORDINAL_DITO}|\\d{1,2}(?:st|nd|rd|th))(?! (?:of )?(?:${MES}))`,
    // parseInt reads "3rd" as 3. For "twelfth" it gives NaN, which is falsy, so the list of
    // ordinals answers with 12. The weekday is not captured: the number decides.
    vale: ([dia], hoje) => hoje.noDia(Number.parseInt(dia!, 10) || ordinal(dia!)),
  },
  {
    // "a week on Tuesday", "a week from tomorrow", "a fortnight on Saturday"; not "once a week on Tuesday"
    diz: `(?<!(?:once|twice|times) )(?:(${QUANTOS}) )?(week|fortnight)s? (?:on |from )?(?:(${DIA})|(${AMANHA})|today|now)`,
    noTexto: `(?<!(?:once|twice|times) )${QUANTOS} (?:week|fortnight)s? (?:on |from )?(?:${DIA}|${AMANHA}|today|now)`,
    vale([quantos, unidade, dia, amanha], hoje) {
      // A missing count is read as "a", and a count that comes out as 0 becomes 1. A fortnight is
      // two weeks, so "two fortnights" makes 4.
      const semanas = (numero(quantos || 'a') || 1) * (unidade === 'week' ? 1 : 2);
      // With a weekday, the weeks are added to its next occurrence. Otherwise they count from
      // today, or from tomorrow: "a week from tomorrow" is 7 + 1 = 8 days ahead.
      return dia ? hoje.proximo(SEMANA.get(dia)!, semanas) : hoje.em(7 * semanas + (amanha ? 1 : 0));
    },
  },
  // "Wednesday next", which is never today
  { diz: `(${DIA}) next(?! w)`, vale: ([dia], hoje) => hoje.em(((SEMANA.get(dia!)! - hoje.semana + 6) % 7) + 1) },
  // "Tuesday after next"
  { diz: `(${DIA}) after next`, vale: ([dia], hoje) => hoje.em(hoje.segunda + 7 + ((SEMANA.get(dia!)! + 6) % 7)) },
  { diz: `(?:end|last day) of (${MES})`, vale: ([mes], hoje) => hoje.fimDe(MESES.get(mes!)!) },
  {
    // "the day after Halloween"
    diz: `(?:the )?day (after|before) (${FERIADOS.map(({ diz }) => diz).join('|')})`,
    // A new calendar is built on the holiday itself and moved by one day, so the step crosses
    // month ends: the day after Halloween is 1 November. If the holiday cannot be read, that empty
    // result is passed on.
    vale([lado, feriado = ''], hoje) {
      const dia = lerFeriado(feriado, hoje);
      return dia && calendario(dia).em(lado === 'after' ? 1 : -1);
    },
  },
  ...FERIADOS,
  { diz: AMANHA, vale: (_, hoje) => hoje.em(1) },
  {
    // "3 weeks from now"
    diz: `(${QUANTOS}) (day|week|wk|month)s? (?:from (?:now|today)|today)`,
    vale: ([quantos, unidade], hoje) => daquiA(quantos!, unidade!, hoje),
  },
  { diz: '(?:in )?a fortnight', vale: (_, hoje) => hoje.em(14) },
  {
    // "in 3 days", "in a couple of weeks", "within a month"
    diz: `(?:in|within) (${QUANTOS}) (day|week|month)s?`,
    // "within" is read like "in": the date is the last day of the span.
    vale: ([quantos, unidade], hoje) => daquiA(quantos!, unidade!, hoje),
  },
  {
    diz: 'n(?:e)?xt w(?:ee)?kend',
    // Five days after next Monday is the Saturday of that week.
    vale: (_, hoje) => hoje.em(hoje.segunda + 5),
  },
  {
    diz: 'w(?:ee)?kend',
    noTexto: '(?:at the |this coming |this |over the |the )w(?:ee)?kend|^ *weekend *$',
    // The remainder is 0 for both Sunday (0) and Saturday (6), so on a weekend the answer is
    // today. From Monday to Friday it is the coming Saturday.
    vale: (_, hoje) => (hoje.semana % 6 ? hoje.proximo(6) : hoje.hoje),
  },
  {
    // "Thursday week"
    diz: `(${DIA_SEGURO}) w(?:ee)?k`,
    noTexto: `(?:${DIA_SEGURO}) w(?:ee)?k(?= *(?:$|[,.;:!?)\\n]|at |from ))`,
    // The 1 adds a week to the coming Thursday. In noTexto the phrase must end there or go on with
    // "at" or "from", so "friday week plan" is not taken.
    vale: ([dia], hoje) => hoje.proximo(SEMANA.get(dia!)!, 1),
  },
  {
    // "next friday": of the week that begins next Monday
    diz: `ne?xt (?:w(?:ee)?k,? (?:on )?)?(${DIA})|(${DIA}) (?:of )?ne?xt w(?:ee)?k`,
    // Adding 6 modulo 7 turns the Sunday-first index into days after Monday: Friday 5 becomes 4,
    // and Sunday 0 becomes 6, the end of that week. Said on a Wednesday, "next friday" is 5 + 4 =
    // 9 days ahead.
    vale: ([dia, antes], hoje) => hoje.em(hoje.segunda + ((SEMANA.get(dia || antes!)! + 6) % 7)),
  },
  {
    diz: `(${DIA})`,
    noTexto: [
      `(?<!black |cyber )(?:(?:this coming|the coming|this|coming) )?(?:${DIA_SEGURO})(?:,? (?:the )?\\d{1,2}${ORDINAL}(?: (?:of )?(?:${MES}))?)?`,
      `(?:(?:by|before|until|till|til|on|for|due) (?:(?:this|coming) )?|(?:this|coming) )${FIM_DE_SEMANA}`,
      `${FIM_DE_SEMANA}(?= *[:–-]|,? \\d{1,2}(?:${ORDINAL})?(?: of)? (?:${MES})| (?:morning|afternoon|evening|night|at \\d|\\d{1,2}(?: ?[-–]| (?:till?|until) |[:.]\\d{2}|(?::\\d{2})? *[ap]m)))`,
      `${FIM_DE_SEMANA},? (?:the )?\\d{1,2}${ORDINAL}${NAO_E_DATA}`, // "parade is sat 31st"
      `(?<=^|\\n)${FIM_DE_SEMANA}(?=$|\\n)`, // a heading
    ].join('|'),
    // The other day names may stand alone in noTexto, but "sat" and "sun" need a word such as "on"
    // before them, a date or hour after them, or a line of their own, so "we sat down" names no
    // day. "black friday" is refused too.
    vale: ([dia], hoje) => hoje.proximo(SEMANA.get(dia!)!),
  },
  { diz: 'end of (?:the )?next week', vale: (_, hoje) => hoje.em(hoje.segunda + 4) },
  { diz: 'end of (?:the )?next month', vale: (_, hoje) => hoje.doMes(2, 0) },
  { diz: 'the week after next', vale: (_, hoje) => hoje.em(hoje.segunda + 7) },
  { diz: 'next week|nxt (?:week|wk)|next wk|the following week', vale: (_, hoje) => hoje.em(hoje.segunda) },
  { diz: 'next month|the following month', vale: (_, hoje) => hoje.doMes(1, 1) },
  {
    diz: 'eow|end of (?:the |this )?week|this week',
    noTexto: '(?:(?:the )?end of (?:the |this )?(?:business )?week|eow|this week)',
    // The week ends on Friday here (5), and "this week" counts as its end.
    vale: (_, hoje) => hoje.proximo(5),
  },
  { diz: 'eom|end of (?:the |this )?month', noTexto: '(?:the )?end of (?:the |this )?month|eom', vale: (_, hoje) => hoje.doMes(1, 0) },
  {
    diz: `today|2day|todya|${ESTA_NOITE}|eod|cob|close of business|this (?:morning|afternoon|arvo|aft|evening)|end of (?:the )?(?:business )?day`,
    noTexto: `today|2day|${ESTA_NOITE}|this (?:morning|afternoon|arvo|aft|evening)|(?:eod|cob|close of business|(?:the )?end of (?:the )?(?:business )?(?:day|today))(?: (?:on )?(?:today|${AMANHA}|${DIA}))?`,
    // Only the date comes from here: "tonight" and "eod" give the same value as "today", with no
    // hour.
    vale: (_, hoje) => hoje.hoje,
  },
];
