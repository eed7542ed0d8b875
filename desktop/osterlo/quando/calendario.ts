/** Days counted from today, for the phrases of both languages. */

export interface Calendario {
  hoje: Date;
  semana: number; // today's weekday; Sunday is 0
  em(dias: number): Date;
  emMeses(meses: number): Date;
  /** The next day of that name; today counts. With `semanas`, so many weeks after it. */
  proximo(diaDaSemana: number, semanas?: number): Date;
  segunda: number; // days until next Monday
  /** Day 0 is the last of the month before. */
  doMes(daqui: number, dia: number): Date;
  /** "dia 5", "the 5th": next month's once this month's has passed. */
  noDia(dia: number): Date;
  /** A date as written: none when there is no such day, next year's once it has passed. */
  escrita(dia: number, mes: number, ano?: string): Date | null;
}

export function calendario(agora: Date): Calendario {
  const [ano, mes, dia, semana] = [agora.getFullYear(), agora.getMonth(), agora.getDate(), agora.getDay()];
  const em = (dias: number) => new Date(ano, mes, dia + dias);
  const doMes = (daqui: number, n: number) => new Date(ano, mes + daqui, n);
  return {
    hoje: em(0),
    semana,
    em,
    emMeses: (meses) => doMes(meses, dia),
    proximo: (qual, semanas = 0) => em(((qual - semana + 7) % 7) + 7 * semanas),
    segunda: (8 - semana) % 7 || 7,
    doMes,
    noDia: (n) => doMes(n < dia ? 1 : 0, n),
    escrita(n, doAno, escrito) {
      const anoDito = escrito ? Number(escrito) + (escrito.length === 2 ? 2000 : 0) : ano;
      const data = new Date(anoDito, doAno, n);
      if (doAno < 0 || doAno > 11 || n < 1 || data.getMonth() !== doAno) return null;
      return !escrito && data < em(0) ? new Date(ano + 1, doAno, n) : data;
    },
  };
}

export const iso = (d: Date): string =>
  [String(d.getFullYear()).padStart(4, '0'), ...[d.getMonth() + 1, d.getDate()].map((n) => String(n).padStart(2, '0'))].join('-');

export interface DataDoPrazo {
  due: string; // "YYYY-MM-DD", or "" when the words name no day
  ateh: boolean; // a limit: the work can start before
}
