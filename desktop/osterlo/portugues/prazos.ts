/** Portuguese deadlines and durations: finding their words, and what day or how many minutes they mean. */
import { ANTES, DEPOIS, palavra, palavras, semAcento } from '../palavras.ts';

export interface PrazoAchado {
  texto: string;
  ini: number;
  fim: number;
}
export interface TempoAchado {
  min: number;
  ini: number;
  fim: number;
}
export interface DataDoPrazo {
  due: string; // "YYYY-MM-DD", or "" when the words name no day
  ateh: boolean; // a limit: the work can start before
}

const DIAS = palavras('domingo segunda terca quarta quinta sexta sabado');
const MESES = palavras('janeiro fevereiro marco abril maio junho julho agosto setembro outubro novembro dezembro');
const NUM = new Map(
  Object.entries({
    ...{ um: 1, uma: 1, dois: 2, duas: 2, tres: 3, quatro: 4, cinco: 5, seis: 6, sete: 7, oito: 8, nove: 9, dez: 10 },
    ...{ quinze: 15, vinte: 20, trinta: 30, quarenta: 40, cinquenta: 50 },
  }),
);

// Written with accents, matched with or without them; a blank is any run of blanks.
export const comOuSem = (forma: string) =>
  forma.replaceAll(' ', '\\s+').replace(/[áàãâéêíóôõúç]/g, (letra) => `[${letra}${semAcento(letra)}]`);
const PARTE_DO_DIA = '(?: (?:cedo|de manhã|à tarde|à noite))?';
const MES = MESES.map((m) => (m === 'marco' ? 'março' : m)).join('|');
const PRAZOS = [
  `(?:até )?depois de amanhã${PARTE_DO_DIA}`,
  `(?:até )?(?:amanhã|amnh)${PARTE_DO_DIA}`,
  '(?:hoje|hj)(?: (?:cedo|de manhã|à tarde|à noite|ainda))?(?: ainda)?',
  `(?:até )?(?:n[ao] )?(?:segunda|terça|quarta|quinta|sexta|sábado|domingo)(?:-feira)?(?: que vem)?${PARTE_DO_DIA}`,
  '(?:na )?(?:semana que vem|próxima semana)',
  '(?:no )?mês que vem',
  '(?:no )?(?:fim de semana|fds)',
  `(?:até (?:o )?)?dia \\d{1,2}(?:/\\d{1,2}| de (?:${MES}))?`,
  'até o fim do dia',
  '(?:ao |até (?:o )?)?meio[ -]dia(?: e meia)?',
  '(?:(?:até )?(?:à|às) )?\\d{1,2}(?:h\\d{0,2}|:\\d{2})? da (?:manhã|tarde|noite)',
  '(?:à|às) \\d{1,2}(?:h\\d{0,2}|:\\d{2})',
];
const PRAZO = new RegExp(`(?<![\\p{L}\\p{N}])(?:${PRAZOS.map(comOuSem).join('|')})(?![\\p{L}\\p{N}])`, 'iu');

/** The first deadline in a text: "pagar a luz amanhã cedo pfv" → "amanhã cedo". */
export function acharPrazo(t: string): PrazoAchado | null {
  const m = PRAZO.exec(t);
  return m && { texto: m[0].trim(), ini: m.index, fim: m.index + m[0].length };
}

const MAXIMO = '(?:m[aá]x(?:imo)?\\.?\\s*)?';
const TEMPO = new RegExp(
  `(?<![\\p{L}\\p{N}])${MAXIMO}(?:(\\d{1,2})\\s*(?:horas?|hrs?|h)(?!\\p{L})(?:\\s*(?:e\\s*)?(\\d{1,2})\\s*(?:min(?:utos?|s)?|m)?)?|(\\d{1,3})\\s*(?:minutos|mins?))(?![\\p{L}\\p{N}])`,
  'iu',
);
/** The first duration written with digits: "terminar o relatório, umas 2 horas" → 120. */
export function acharTempo(t: string): TempoAchado | null {
  const m = TEMPO.exec(t);
  return m && { min: m[3] ? Number(m[3]) : Number(m[1]) * 60 + Number(m[2] ?? 0), ini: m.index, fim: m.index + m[0].length };
}

const AMANHA = palavra('amanha|amnh');
const HOJE = palavra('hoje|hj');
const DIA = new RegExp(`${ANTES}dia (\\d{1,2})(?:\\s*/\\s*(\\d{1,2})| de (${MESES.join('|')}))?`, 'u');
const SEMANA = new RegExp(`${ANTES}(?:${DIAS.join('|')})`, 'gu');

const ATE = new RegExp(`^ate${DEPOIS}`, 'u');

/** The day that deadline words mean, counted from `hoje`. */
export function dataDoPrazo(p: string, hoje: Date): DataDoPrazo {
  const s = semAcento(p);
  const dia = diaDoPrazo(s, hoje);
  return { due: dia ? iso(dia) : '', ateh: ATE.test(s) };
}

function diaDoPrazo(s: string, hoje: Date): Date | null {
  const [ano, mes, dia, semana] = [hoje.getFullYear(), hoje.getMonth(), hoje.getDate(), hoje.getDay()];
  const em = (dias: number) => new Date(ano, mes, dia + dias);
  if (s.includes('depois de amanha')) return em(2);
  if (AMANHA.test(s)) return em(1);
  if (HOJE.test(s) || s.includes('fim do dia')) return em(0);
  if (s.includes('semana que vem') || s.includes('proxima semana')) return em((8 - semana) % 7 || 7);
  if (s.includes('mes que vem')) return new Date(ano, mes + 1, 1);
  if (s.includes('fim de semana') || s.includes('fds')) return em((6 - semana + 7) % 7);
  const numero = DIA.exec(s);
  if (numero) {
    const n = Number(numero[1]);
    const nomeado = numero[3] ? MESES.indexOf(numero[3]) : Number(numero[2] ?? 0) - 1;
    if (nomeado < 0 || nomeado > 11) return new Date(ano, n >= dia ? mes : mes + 1, n);
    const passou = nomeado < mes || (nomeado === mes && n < dia);
    return new Date(passou ? ano + 1 : ano, nomeado, n);
  }
  const nomes: string[] = s.match(SEMANA) ?? [];
  const qual = DIAS.findIndex((nome) => nomes.includes(nome));
  return qual < 0 ? null : em(((qual - semana + 7) % 7) + (s.includes('que vem') ? 7 : 0));
}

const valor = (palavraOuNumero = ''): number => NUM.get(palavraOuNumero) ?? (Number(palavraOuNumero) || 0);
const DEZENA_E = /(vinte|trinta|quarenta|cinquenta) e (um|uma|dois|duas|tres|quatro|cinco|seis|sete|oito|nove)(?![a-z])/g;
// Numbers and words are taken whole: a start inside a long run would make the search crawl.
const QUANTAS = '(?<![a-z0-9])(\\d+|[a-z]+)';
const E_MEIA = /(?:(?<!\d)(\d+)\s*|(?<![a-z])([a-z]+)\s+)?(?:horas?|hrs?|h) e meia/;
const H_MIN = /(?<!\d)(\d+)\s*h\s*(\d{2})/;
const POMODORO = /(?:(?<!\d)(\d+)\s*)?pomodoros?\s+de\s+(\d+)/;
const HORAS = new RegExp(`${QUANTAS}\\s+hor(?:a|inha)[a-z]*(?:\\s+(?:e\\s+)?(\\d+|[a-z]+))?`);
const HORINHA = palavra('horinha');
const MINUTOS = new RegExp(`${QUANTAS}\\s+(?:minutinhos?|minutos?|mins?)${DEPOIS}`, 'u');

/** The minutes that duration words say: "umas duas horas" → 120, "uns quarenta minutos" → 40. */
export function minutos(t: string): number {
  const s = semAcento(t).replace(DEZENA_E, (_, dezena, unidade) => String(valor(dezena) + valor(unidade)));
  const meia = E_MEIA.exec(s);
  if (meia) return (valor(meia[1] ?? meia[2]) || 1) * 60 + 30;
  if (s.includes('meia hora')) return 30;
  const hMin = H_MIN.exec(s);
  if (hMin) return Number(hMin[1]) * 60 + Number(hMin[2]);
  const pomodoro = POMODORO.exec(s);
  if (pomodoro) return (Number(pomodoro[1]) || 1) * Number(pomodoro[2]);
  const horas = HORAS.exec(s);
  if (valor(horas?.[1])) return valor(horas![1]) * 60 + valor(horas![2]);
  if (HORINHA.test(s)) return 60;
  const min = MINUTOS.exec(s);
  return valor(min?.[1]) || acharTempo(t)?.min || 0;
}

const RELOGIO = /^\s*(?:at[ée]|às|as|à|a|antes\s+d(?:e|a|es|as))\s+\d/i;
/** A clock time used as a deadline: "até 18h". */
export const ehRelogio = (t: string): boolean => RELOGIO.test(t);

export const iso = (d: Date): string =>
  [String(d.getFullYear()).padStart(4, '0'), ...[d.getMonth() + 1, d.getDate()].map((n) => String(n).padStart(2, '0'))].join('-');
