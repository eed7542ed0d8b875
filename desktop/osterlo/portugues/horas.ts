/** Portuguese phrases that name an hour. */
import { type Frase, umDe } from '../quando/frases.ts';
import { daTarde, type Hora, hhmm } from '../quando/relogio.ts';
import { MES, NUMERO, numero } from './numeros.ts';

const H = '(?:[01]?\\d|2[0-3])';
const HS = '(?:h(?:oras?|rs?|s)?)';
const MIN = '(?:[0-5]\\d)';
export const FALADA = umDe([
  ...['uma', 'duas', 'três', 'quatro', 'cinco', 'seis', 'sete', 'oito', 'nove', 'dez', 'onze', 'doze', 'treze', 'quatorze', 'quinze'],
  ...['dezesseis', 'dezessete', 'dezoito', 'dezenove', 'vinte', 'vinte e uma', 'vinte e duas', 'vinte e três'],
]);
const PARTE = 'da manhã|da tarde|da noite|da madrugada|da matina';
/** "às nove e vinte" */
const MINUTOS =
  'mei[ao]|um quarto|(?:vinte|trinta|quarenta|cinquenta) e (?:uma?|dois|três|quatro|cinco|seis|sete|oito|nove)|cinco|dez|quinze|vinte|trinta|quarenta|cinquenta';
/** "às", "até as", "lá pelas": an hour follows. */
const PREP = '(?:às|pras|para as|até(?: às| as)?|antes das?|depois das?|a partir das?|por volta das?|(?:lá )?pelas?|desde as|das)';

/** "às 9 com a Ana", but not "às 9 caixas". */
const SEGUE = '(?! ?[%/]|[.,:]\\d| (?!(?:com|da|de|do|na|no|em|pra|pro|e|ou|hoje|amanh[a-z]+|eu|pois|porque|pq)(?![a-z]))[a-z])';

const UMA = `(?:${H}(?::${MIN}|${HS}${MIN}?)?|${FALADA})`;

const minutosDe = (dito?: string): number => (dito === 'meia' || dito === 'meio' ? 30 : dito === 'um quarto' ? 15 : numero(dito));

/** "daqui a 2 horas", "em 2h30" */
export const ESPERA = `(?:daqui(?: a)?|dentro de|em) (?:(?:até|uns|umas|mais ou menos|cerca de|menos de) )?(?:\\d{1,3}(?:[.,]\\d)?|meia|${NUMERO}) ?(?:${HS}|horinhas?|min(?:uto|utinho)?s?)(?: ?(?:e )?(?:\\d{1,2}|meia|${NUMERO})(?: ?min(?:uto)?s?)?)?`;

export const HORAS: Frase<Hora, undefined>[] = [
  { diz: ESPERA, vale: () => '' },
  { diz: `cada (?:\\d{1,2}|${NUMERO}) ?${HS}`, noTexto: '', vale: () => '' }, // "a cada 6 horas"
  // "entre 8 e 12": from eight on, and not at 8:12
  {
    diz: `entre (?:as )?(${H}|${FALADA})(?:${HS}|:)?(${MIN})? e (?:as |o )?(?:${UMA}|meio[ -]?dia)(?![a-z0-9])`,
    noTexto: '',
    vale: ([hora, minutos]) => hhmm(daTarde(numero(hora)), numero(minutos)),
  },
  {
    // "19h até 7 da manhã" begins at seven in the evening
    diz: `(?<![\\d:])(${H}) ?${HS}(${MIN})? (?:até|às)(?: as| às)? (?:${UMA})`,
    noTexto: '',
    vale: ([hora, minutos]) => hhmm(Number(hora), numero(minutos)),
  },
  {
    // "quinze pras oito da noite"
    diz: `(\\d{1,2}|${NUMERO})(?: minutos)? (?:pras?|para as?) (\\d{1,2}|${FALADA}) (${PARTE})`,
    vale: ([minutos, hora, parte]) => hhmm((numero(hora) % 12) + (/tarde|noite/.test(parte!) ? 12 : 0) - 1, 60 - numero(minutos)),
  },
  {
    // "das duas às cinco da tarde", "das 9 às 5 da tarde"
    diz: `das (${H}|${FALADA})(?: ?${HS})?(?: e (meia))? (?:às|até as) (${H}|${FALADA})(?: ?${HS})?(?: e meia)? (${PARTE})`,
    noTexto: '',
    vale([hora, minutos, ate, parte]) {
      const h = numero(hora);
      return hhmm(h < 12 && h < numero(ate) && /tarde|noite/.test(parte!) ? h + 12 : h, minutosDe(minutos));
    },
  },
  {
    // "8h30 da noite", "8 e meia da noite", "nove da manhã"; "12 da noite" is midnight
    diz: `(${H}|${FALADA})(?: ?(?:${HS}|:))?(?: ?(?:e )?(${MIN}|${MINUTOS}))?(?: ?${HS})? (${PARTE})`,
    noTexto: `(?:${PREP} |as )?(?:${H}|${FALADA})(?: ?(?:${HS}|:))?(?: ?(?:e )?(${MIN}|${MINUTOS}))?(?: ?${HS})? (${PARTE})`,
    vale([hora, minutos, parte]) {
      const h = numero(hora);
      const depois = parte === 'da tarde' || (parte === 'da noite' && h < 12);
      return h > 12 ? hhmm(h, minutosDe(minutos)) : hhmm(depois ? (h % 12) + 12 : h % 12, minutosDe(minutos));
    },
  },
  {
    // "amanhã à noite às 8", "de madrugada, umas 4", "amanhã cedo às cinco"
    diz: `(?:(?:à|de) |(?=cedo))(tarde|noite|manhã|madrugada|cedo),? (?:${PREP}|as|umas) (${H}|${FALADA})(?: ?(?:${HS}|:))?(?: e )?(${MIN}|meia)?`,
    noTexto: '',
    vale: ([parte, hora, minutos]) => hhmm((numero(hora) % 12) + (/^ma|^cedo/.test(parte!) ? 0 : 12), minutosDe(minutos)),
  },
  { diz: '(5|10|15|20|cinco|dez|quinze|vinte) pr[ao] meio[ -]?dia', vale: ([minutos]) => hhmm(11, 60 - numero(minutos)) },
  { diz: `meio[ -]?dia(?: e (${MINUTOS}))?`, vale: ([minutos]) => hhmm(12, minutosDe(minutos)) },
  {
    // "quinze pras três"
    diz: `(\\d{1,2}|${NUMERO})(?: minutos)? (?:pras?|para as?) (\\d{1,2}|${FALADA})`,
    noTexto: `(?:às )?(?:5|10|15|20|cinco|dez|quinze|vinte) (?:pras|para as) (?:\\d{1,2}|${FALADA})(?![:h]| [a-z]{3,}s)`,
    vale: ([minutos, hora]) => hhmm(daTarde(numero(hora)) - 1, 60 - numero(minutos)),
  },
  {
    // "14h30", "15:00", "9 horas", "18h"
    diz: `(?<![\\d:])(${H}) ?(?::|${HS}(?![a-z])) ?(?:(${MIN})|e (meia)(?![a-z]))?(?!\\d)`,
    noTexto: `(?:${PREP} )?(?<![\\d:])(?!0?[1-6]:${MIN} ?h)${H}(?::${MIN}(?:${HS})?|h${MIN}(?:min)?)(?!\\d)|${PREP} ${H} ?${HS}(?: e meia)?`,
    vale: ([hora, minutos, meia]) => hhmm(Number(hora), minutosDe(meia || minutos)),
  },
  // "sexta nove horas": nothing takes so long
  {
    diz: `(sete|oito|nove|dez|onze|doze|treze|quatorze|quinze|dezesseis|dezessete|dezoito|dezenove|vinte e uma|vinte e duas|vinte e três|vinte) horas(?: e (${MINUTOS}))?`,
    noTexto: `${PREP} (?:${FALADA}) horas(?: e (?:${MINUTOS})(?: minutos)?)?`,
    vale: ([hora, minutos]) => hhmm(numero(hora), minutosDe(minutos)),
  },
  {
    // "até 9 de outubro" is a day; "às 9", "às 8 e meia", "às nove", "@ 4"; nobody's "às 3" is in the night
    diz: `(?:(?:${PREP}|as|umas|@) ?(${H}|${FALADA})|à (uma))(?: e (${MINUTOS}|${MIN}))?(?!/|\\d|[ªa](?![a-z])| (?:de )?(?:${MES})| dias?)`,
    noTexto: `(?:${PREP}|@) ?(?:(?:${FALADA}) e (?:${MINUTOS})(?![a-z])|(?:${H}|${FALADA})(?: e (?:${MINUTOS}|${MIN}))?${SEGUE})`,
    vale: ([hora, uma, minutos]) => hhmm(daTarde(numero(hora || uma)), minutosDe(minutos)),
  },
  // "nove e meia", "5 e 20"
  {
    diz: `(?<!dias? )(${H}|${FALADA}) e (${MINUTOS}|${MIN})(?! (?:de )?(?:${MES}))`,
    noTexto: '',
    vale: ([hora, minutos]) => hhmm(daTarde(numero(hora)), minutosDe(minutos)),
  },
  // "às 1930"
  { diz: `^(?:${PREP} )?(${H})(${MIN})$`, noTexto: `${PREP} ${H}${MIN}`, vale: ([hora, minutos]) => hhmm(Number(hora), Number(minutos)) },
];
/** "das 9 às 11", "entre 14h e 16h" */
export const ENTRE_HORAS = `(?:das ${UMA} (?:às|ao|até as)|entre (?:as )?${UMA} e(?: as| o)?) (?:${UMA}|meio[ -]?dia)(?![a-z0-9])`;
/** Behind a day no more is needed: "amanhã 18h", "sexta as 9", "sexta 7 e meia", "sábado 9h-12h". */
export const DEPOIS_DO_DIA = `umas ${H}(?= *(?:$|[,.;!?)\\n]))|${H} ?${HS}? ?[-–] ?${H} ?${HS}|${H} às ${H}(?: ?${HS})?|${H} e ${MIN}|(?:${H}|${FALADA}) e meia(?! hora| de )|(?:as |a |@ ?)?${H} ?${HS}(?: e meia)?|(?:as |@ ?)(?:${H}|${FALADA})(?: e (?:${MINUTOS}|${MIN}))?`;
