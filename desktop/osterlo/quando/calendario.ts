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
  /** A date as written: none when there is no such day, next year's once it has passed by more than a month: until then it is overdue. */
  escrita(dia: number, mes: number, ano?: string): Date | null;
  /** "the last friday of october", which is -1, "the first", which is 0 */
  qualDoMes(diaDaSemana: number, mes: number, qual: number): Date;
  /** The next last day of a month, "fim de outubro", and of the days that are counted from Easter. */
  fimDe(mes: number): Date;
  daPascoa(dias: number): Date;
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
    noDia(n) {
      let daqui = n < dia ? 1 : 0;
      while (n <= 31 && doMes(daqui, n).getDate() !== n) daqui++; // "dia 31" in September
      return doMes(daqui, n);
    },
    escrita(n, doAno, escrito) {
      const anoDito = escrito ? Number(escrito) + (escrito.length === 2 ? 2000 : 0) : ano;
      const noAno = (qual: number) => new Date(qual, doAno, n);
      if (doAno < 0 || doAno > 11 || n < 1 || noAno(anoDito).getMonth() !== doAno) return null;
      return escrito ? noAno(anoDito) : ([ano - 1, ano].map(noAno).find((data) => data >= em(-31)) ?? noAno(ano + 1));
    },
    qualDoMes(diaDaSemana, doAno, qual) {
      const daqui = (doAno - mes + 12) % 12;
      const [primeiro, ultimo] = [doMes(daqui, 1).getDay(), doMes(daqui + 1, 0)];
      return qual < 0
        ? doMes(daqui, ultimo.getDate() - ((ultimo.getDay() - diaDaSemana + 7) % 7))
        : doMes(daqui, 1 + ((diaDaSemana - primeiro + 7) % 7) + 7 * qual);
    },
    fimDe: (qual) => doMes(((qual - mes + 12) % 12) + 1, 0),
    daPascoa(dias) {
      const noAno = (qual: number) => new Date(qual, 2, pascoa(qual) + dias);
      return noAno(ano) < em(0) ? noAno(ano + 1) : noAno(ano);
    },
  };
}

/** Counted from a day as `iso` writes it. */
export const contadoDe = (due: string): Calendario => calendario(new Date(`${due}T00:00`));

/** Easter Sunday as a day of March, after Gauss; good until 2099. */
function pascoa(ano: number): number {
  const lua = (19 * (ano % 19) + 24) % 30;
  const dias = lua + ((2 * (ano % 4) + 4 * (ano % 7) + 6 * lua + 5) % 7);
  return 22 + dias - (dias === 35 || (dias === 34 && lua === 28 && ano % 19 > 10) ? 7 : 0);
}

export const iso = (d: Date): string =>
  [String(d.getFullYear()).padStart(4, '0'), ...[d.getMonth() + 1, d.getDate()].map((n) => String(n).padStart(2, '0'))].join('-');

export interface DataDoPrazo {
  due: string; // "YYYY-MM-DD", or "" when the words name no day
  ateh: boolean; // a limit: the work can start before
}
