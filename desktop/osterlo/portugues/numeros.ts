/** Portuguese number words and months, as durations, days and hours use them. */
import { palavras, semAcento } from '../palavras.ts';
import { umDe } from '../quando/frases.ts';

const NUMEROS = new Map(
  Object.entries({
    ...{ um: 1, uma: 1, dois: 2, duas: 2, tres: 3, quatro: 4, cinco: 5, seis: 6, sete: 7, oito: 8, nove: 9, dez: 10, onze: 11, doze: 12 },
    ...{ treze: 13, quatorze: 14, catorze: 14, quinze: 15, dezesseis: 16, dezessete: 17, dezoito: 18, dezenove: 19, vinte: 20 },
    ...{ trinta: 30, quarenta: 40, cinquenta: 50 },
  }),
);
/** Any number word, "quarenta e cinco" too. */
export const NUMERO = `(?:(?:vinte|trinta|quarenta|cinquenta) e (?:um|uma|dois|duas|três|quatro|cinco|seis|sete|oito|nove)|${umDe(NUMEROS.keys()).replace('tres', 'três')})`;
/** "três" → 3, "1,5" → 1.5; 0 for any other word. */
export const numero = (dito = ''): number =>
  semAcento(dito)
    .split(' e ')
    .reduce((soma, parte) => soma + (NUMEROS.get(parte) ?? (Number(parte.replace(',', '.')) || 0)), 0);

export const MESES = palavras('janeiro fevereiro março abril maio junho julho agosto setembro outubro novembro dezembro');
/** "outubro", "out" */
export const MES = umDe(MESES.flatMap((mes) => [mes, mes.slice(0, 3)]));
