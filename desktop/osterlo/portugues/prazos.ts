/** Portuguese deadlines: finding their words, and what day they mean. */
import { DEPOIS, semAcento } from '../palavras.ts';
import { calendario, type DataDoPrazo, iso } from '../quando/calendario.ts';
import { achador, leitorDeFrases, noTexto } from '../quando/frases.ts';
import { DIAS } from './dias.ts';
import { DEPOIS_DO_DIA, ENTRE_HORAS, HORAS } from './horas.ts';

/** "antes que renove dia 22", "antes de fechar às 18h" */
const ANTES_QUE = 'antes (?:que|q|de) (?:(?:el[ae]s?|[oa]) )?[a-z]{4,} ';
const ANTES_DO_DIA = `(?:${ANTES_QUE}(?:n[ao] )?|(?:(?:até|pr[ao]|para)(?: [oa])?|n[ao]|n?es[ts][ae]|antes d[aeo]|depois d[aeo]|a partir d[aeo]|só) )?`;
const PARTE =
  '(?: (?:bem )?(?:cedo|cedinho|de manhã|pela manhã|à tarde|de tarde|à noite|de noite|no almoço|no (?:fim|final) d[ao] (?:dia|tarde)))?';
const DIA = `${ANTES_DO_DIA}(?:${noTexto(DIAS)})${PARTE}`;
/** A day in words known to say when. */
export const QUE_DIA = `${ANTES_DO_DIA}(?:${DIAS.map(({ diz }) => diz).join('|')})`;
const RELOGIO_ESCRITO = `(?:${ENTRE_HORAS}|${noTexto(HORAS)})`;
/** "hoje à noite, 1h30 de trabalho" is no hour of the clock. */
const COM_HORA = `(?:,? (?!0?[1-5]h)(?:${RELOGIO_ESCRITO}|${DEPOIS_DO_DIA}))?`;

/** The first deadline in a text: "pagar a luz amanhã cedo pfv" → "amanhã cedo". An hour alone is one after "às", or written "9:30". */
export const acharPrazo = achador([
  `${DIA}${COM_HORA}`,
  `(?<!(?:até|antes das?) )(?!até|antes|depois|das )${RELOGIO_ESCRITO}(?: (?:d[eo] |n[ao] )?${DIA})?`,
]).primeiro;
/** "às 5 [sábado às 7]", "às 8 [amanhã] é a Regina": the day begins another clause. */
const SEM_OUTRA = `(?! (?:${RELOGIO_ESCRITO}|${DEPOIS_DO_DIA}|(?:é|eh|tem|eu) ))`;
/** All words that say when, with any hour: "até 18h", "antes das 9", "18h de quinta". */
export const acharQuandos = achador([
  `${DIA}${COM_HORA}`,
  `(?:${ANTES_QUE})?${RELOGIO_ESCRITO}(?: (?:d[eo] |n[ao] )?${DIA}${SEM_OUTRA})?`,
  `(?!0?[1-5] ?h)(?:${DEPOIS_DO_DIA}) (?:d[eo] |n[ao] )?${DIA}${SEM_OUTRA}`, // "2h hoje" is how long
]).todos;

const LIMITE = new RegExp(
  `^(?:ate|n?es[st]a semana|antes (?:d[aeo]s?|que|q)|(?:el[ae] )?(?:vencem?|fecha|expira|encerra|termina|acaba|vai (?:vencer|acabar|expirar))|prazo|ultimo dia)${DEPOIS}|no maximo`,
  'u',
);
const lerDia = leitorDeFrases(DIAS);

/** The day that deadline words mean, counted from `hoje`. */
export function dataDoPrazo(p: string, hoje: Date): DataDoPrazo {
  const dia = lerDia(p, calendario(hoje));
  return { due: dia ? iso(dia) : '', ateh: LIMITE.test(semAcento(p)) };
}

const RELOGIO = /^\s*(?:at[ée]|às|as|à|a|antes\s+d(?:e|a|es|as))\s+\d/i;
/** A clock time used as a deadline: "até 18h". */
export const ehRelogio = (t: string): boolean => RELOGIO.test(t);
