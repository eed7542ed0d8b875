/** English phrases that name an hour. */
import type { Frase } from '../quando/frases.ts';
import { daTarde, type Hora, hhmm } from '../quando/relogio.ts';
import { NUM_PALAVRA, numero } from './duracoes.ts';

const FIM = '(?![a-z])';
export const HORA = '(?:2[0-4]|1\\d|0?\\d)';
const FALADA = '(?:one|two|three|four|five|six|seven|eight|nine|ten|eleven|twelve)';
const MIN = '[0-5]\\d';
/** "nine [fifty two]" */
const MINUTOS = '(?:ten|fifteen|(?:twenty|thirty|forty|fifty)(?: (?:one|two|three|four|five|six|seven|eight|nine))?)';
const PARTE = 'in the (?:morning|afternoon|evening)|tonight|at night';
const DESTE_DIA = '(?:this|tomorrow|tmrw) (?:morning|afternoon|evening)';
export const PREP = '(?:at|by|before|until|till|til|around|no later than|not later than|not after)';
/** "3 hours", "4 people": no hour of the clock. */
export const UNIDADE = `(?:minutes?|mins?|hours?|hrs?|h|people|persons?|pages?|items?|things|tasks?|days?|weeks?|months?|years?|times|kg|km|miles?|dollars?|bucks|grand|quid|pounds?|euros?|reais|k|x|pcs)${FIM}`;
const NAO_UNIDADE = `(?! *(?:%|${UNIDADE}))(?![.,/:]\\d)`;

/** From seven on it may be either half of the day: better no hour than a wrong one. */
const semParte = (h: number, minutos = 0): Hora => (h >= 7 && h <= 11 && !minutos ? '' : hhmm(daTarde(h), minutos));

/** "8 tonight" is 20 o'clock, "12am" midnight. */
const naParte = (h: number, parte: string): number =>
  (h % 12) + (/p\.?m|afternoon/.test(parte) || (/evening|night/.test(parte) && h < 12) ? 12 : 0);

/** "in 2 hours", "within half an hour" */
export const ESPERA = `(?:in|within) (?:(?:about|around|less than|the next) )?(?:\\d{1,3}(?:\\.\\d)?|half an?|an?|a couple of|${NUM_PALAVRA}) ?(?:hours?|hrs?|h|min(?:ute)?s?)(?: (?:and )?(?:\\d{1,2}|${NUM_PALAVRA}|a half)(?: min(?:ute)?s?)?)?`;

export const HORAS: Frase<Hora, undefined>[] = [
  { diz: ESPERA, vale: () => '' },
  {
    // "at 5 to 6", but not "from 5 to 6"
    diz: `(?<=at )(5|10|20|25) to (${FALADA}|${HORA})(?!\\d)`,
    vale: ([minutos, hora]) => hhmm(daTarde(numero(hora!)) - 1, 60 - Number(minutos)),
  },
  {
    // "2-3pm", "11-1 p.m.", "4 till 7 pm", "from 7 till 9 tonight"
    diz: `(${HORA})(?:[:.](${MIN}))? ?(?:-|–|to|till|til|until) ?(${HORA})(?:[:.]${MIN})? ?([ap]\\.?m|tonight)`,
    vale([hora, minutos, ate, parte]) {
      const [de, fim] = [Number(hora) % 12, Number(ate) % 12];
      return hhmm(de + (!parte!.startsWith('a') && de < fim ? 12 : 0), Number(minutos ?? 0));
    },
  },
  {
    // "7 til 3", "11 to 11.30", "three to eleven thirty": who is there until three has begun in the morning; "8-10" may be either half of the day
    diz: `(?<!past |quarter |[\\d:.-])(${HORA}|(?!(?:five|ten) to )${FALADA})(?:[:.](${MIN}))? ?(?:-|–|to|till|til|until) ?(?:half )?(${HORA}|${FALADA})(?:[:.]${MIN})?(?! ?[ap]m|[\\d:]| (?:jan|feb|mar|apr|may|jun|jul|aug|sep|oct|nov|dec))`,
    noTexto: '',
    vale([hora, minutos, ate]) {
      const [de, fim] = [numero(hora!), numero(ate!)];
      if (de > 12 && de > fim) return ''; // "16-10" is a day
      return (de >= 5 && de > fim) || (de >= 7 && fim === 12) || de >= 10
        ? hhmm(de, Number(minutos ?? 0))
        : semParte(de, Number(minutos ?? 0));
    },
  },
  {
    // "between 8 and 8.30"
    diz: `between (${HORA}|${FALADA})(?:[:.](${MIN}))? and`,
    noTexto: '',
    vale: ([hora, minutos]) => semParte(numero(hora!), Number(minutos ?? 0)),
  },
  {
    // "3pm", "10:30 a.m.", "5.30pm", "8 tonight", "seven in the evening"
    diz: `(?<![\\d:.]|half |past |(?:quarter|five|ten|twenty|\\d) to |ty )(0?[1-9]|1[0-2]|${FALADA})(?:[:.](${MIN}))? ?(am|pm|(?<=\\d[:.]\\d\\d ?)[ap]\\.m|${PARTE})`,
    noTexto: `(?<!\\d (?:and|or|to) )${HORA}(?:[:.]${MIN})? *(?:(?:[ap]m|[ap]\\.m\\.?)${FIM}|(?<= )(?:${PARTE}))|${FALADA} (?:${PARTE}|pm|am(?! i(?![a-z])))`,
    vale: ([hora, minutos, parte]) => hhmm(naParte(numero(hora!), parte!), Number(minutos ?? 0)),
  },
  {
    // "at 4.30 tomorrow morning"
    diz: `(?<!half |past |to )(0?[1-9]|1[0-2]|${FALADA})(?:[:.](${MIN}))? (?:tomorrow|tmrw|(?:mon|tues|wednes|thurs|fri|satur|sun)day|this) (morning|afternoon|evening|night)`,
    noTexto: '',
    vale: ([hora, minutos, parte]) => hhmm(naParte(numero(hora!), parte!), Number(minutos ?? 0)),
  },
  {
    // "tomorrow morning at 9", "friday evening 7.30"
    diz: `(morning|afternoon|evening|night|tonight),? (?:${PREP} |from |@ ?)?(0?[1-9]|1[0-2]|${FALADA})(?:[:.](${MIN})| (${MINUTOS}))?(?![\\d:.-]| (?:to|past) )`,
    noTexto: '',
    vale: ([parte, hora, minutos, ditos]) => hhmm(naParte(numero(hora!), parte!), numero(minutos || ditos || '0')),
  },
  { diz: `([01]\\d|2[0-3])(${MIN}) ?(?:hrs?|hours)`, vale: ([hora, minutos]) => hhmm(Number(hora), Number(minutos)) }, // "0900hrs"
  { diz: 'noon|midday|12 ?nn', vale: () => '12:00' },
  { diz: 'midnight', vale: () => '' },
  {
    // "half eight", "half past 3", "half seven tonight", "half six this morning"
    diz: `half(?: past)? (${FALADA}|${HORA})(?: ?(am|pm|${PARTE}|${DESTE_DIA}))?`,
    noTexto: `half(?: past)? (?:${FALADA}|${HORA})(?!\\d)${NAO_UNIDADE}`,
    vale: ([hora, parte]) =>
      parte ? hhmm(naParte(numero(hora!), parte), 30) : numero(hora!) === 7 ? '' : hhmm(daTarde(numero(hora!)), 30), // a talk, or the school bus
  },
  {
    // "quarter past ten", "ten to five", "quarter of four", "5 past 4"; "from two to four" and "ten till two" are none
    diz: `(?<!(?:from|between) )(?:(?:a )?(quarter|five|ten|twenty(?:[ -]five)?)(?: minutes| mins?)? (past|after|to|(?<=quarter )(?:of|till?))|(\\d{1,2}) past) (${FALADA}|${HORA})(?!\\d)(?: (${PARTE}|${DESTE_DIA}|am|pm))?${NAO_UNIDADE}`,
    vale([dito, lado, min, hora, parte]) {
      const minutos = dito || min;
      const m = minutos === 'quarter' ? 15 : numero(minutos!);
      const h = parte ? naParte(numero(hora!), parte) : daTarde(numero(hora!));
      return /^[to]/.test(lado!) ? hhmm(h - 1, 60 - m) : hhmm(h, m);
    },
  },
  {
    // "3 o'clock", "7ish", "8.15 sharp"
    diz: `(?<![\\d:.])(${FALADA}|${HORA})(?:[:.](${MIN}))?(?: ?o ?'? ?clock| ?ish| sharp)(?: (${PARTE}))?`,
    vale: ([hora, minutos, parte]) =>
      parte ? hhmm(naParte(numero(hora!), parte), Number(minutos ?? 0)) : semParte(numero(hora!), Number(minutos ?? 0)),
  },
  {
    // "at seven ten", "one thirty", "at six forty in the morning", "five forty five pm"
    diz: `(${FALADA}) (${MINUTOS})(?: (${PARTE}|am|pm))?`,
    noTexto: `${PREP} ${FALADA} ${MINUTOS}(?: (?:${PARTE}|am|pm))?${NAO_UNIDADE}`,
    vale: ([hora, minutos, parte]) => hhmm(parte ? naParte(numero(hora!), parte) : daTarde(numero(hora!)), numero(minutos!)),
  },
  {
    // "at 5:30", "by 4", "from seven", "@4"
    diz: `(?:(?:${PREP}|from|after|b4) |@ ?)(${FALADA}|${HORA})(?:[:.](${MIN}))?(?= today| tomorrow|$)`,
    noTexto: '',
    vale: ([hora, minutos]) => semParte(numero(hora!), Number(minutos ?? 0)),
  },
  {
    // "15:00"; "1:30h" is a duration, and "10:30 da noite" no English
    diz: `(?<![\\d:.])([01]?\\d|2[0-3])[:.](${MIN})(?!\\d| ?h| da )`,
    noTexto: `${HORA}:${MIN}(?!\\d)(?! *(?:hours?|hrs?|h)${FIM})`,
    // "2:45" is in the afternoon, "02:45" on a 24-hour clock
    vale: ([hora = '', minutos]) => hhmm(hora.startsWith('0') ? Number(hora) : daTarde(Number(hora)), Number(minutos)),
  },
];
const SEGUE = `(?= *(?:$|[.,;:!?)\\n–-](?!\\d)|(?:today|tonight|tomorrow|tmrw|this (?:morning|afternoon|evening)|on|and|then|because|cos|so)(?![a-z])))`;
/** "at 5", "before 9.40", "from seven": an hour that only its preposition tells from any number. */
export const HORA_COM_PREP = [
  `(?:${PREP} |@ *)${HORA}\\.${MIN}(?!\\d)(?! (?:each|per|an?|quid|euros?)(?![a-z]))`,
  `(?:${PREP} |@ *)${HORA}(?!\\d)${NAO_UNIDADE}`,
  `(?:${PREP} |(?:from|after|b4) |@ *)(?:${FALADA}|${HORA}(?:\\.${MIN})?(?!\\d))${SEGUE}`,
].join('|');
const UMA = `(?:${HORA}(?:[:.]${MIN})?(?: ?[ap]m)?|${FALADA})`;
/** "between 10 and 2", "from eleven to three" */
export const ENTRE_HORAS = `(?:between ${UMA} and|from ${UMA} (?:to|till|til)) ${UMA}(?!\\d)${NAO_UNIDADE}`;
/** "parents evening 4 till 7" */
export const ATE_A_HORA = `${UMA} (?:till|til|until) (?:half )?${UMA}(?!\\d)${NAO_UNIDADE}`;
/** Behind a day no preposition is needed: "sat 2-10". */
export const DE_ATE = `${UMA} ?(?:-|–|to|till|til) ?(?:half )?${UMA}(?!\\d)${NAO_UNIDADE}`;
/** "dentist 8.15", which is no price */
export const COM_PONTO = `(?<![£$€] ?)${HORA}\\.[0-5][05](?= *(?:$|[,;:!?()\\n]|\\. ))`;
