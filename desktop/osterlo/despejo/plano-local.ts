/** From the model's readings to what the task store saves. Nothing here ranks, cuts or reorders. */
import type { DayPlan, PlannedTask, PlanParkedItem } from '../../bridge/records/day.ts';
import * as en from '../ingles/prazos.ts';
import { semAcento } from '../palavras.ts';
import * as pt from '../portugues/prazos.ts';
import { iso } from '../quando/calendario.ts';
import { horaDoPrazo } from '../quando/hora.ts';
import type { DumpResult, Guardada, TarefaDeHoje } from './resultado.ts';

/** `hoje`, "YYYY-MM-DD": an hour on a later day is no limit for today. */
export function planoDoDespejo(r?: Partial<DumpResult> | null, hoje = ''): DayPlan {
  // A missing list becomes an empty one, and null or blank entries drop out here, because `deHoje`
  // and `guardada` read `t.text` without a check.
  const comTexto = <T extends { text: string }>(lista: T[] | undefined): T[] =>
    Array.isArray(lista) ? lista.filter((t) => t && String(t.text ?? '').trim()) : [];
  return {
    big_rock: null,
    today: comTexto(r?.hoje).map((t) => deHoje(t, hoje)),
    parked: comTexto(r?.guardadas).map((t) => guardada(t, hoje)),
    pushback: [],
    note: '',
  };
}

/**
 * Dates compare as strings, which works because "YYYY-MM-DD" sorts by day. With an empty `hoje` or
 * no `due`, the hour in `prazo` is kept.
 */
const deHoje = (t: TarefaDeHoje, hoje: string): PlannedTask => ({
  text: t.text.trim(),
  project: '',
  ownership: 'me',
  importance: 3,
  kind: 'admin',
  timebox_min: Number(t.timebox_min) || 0,
  ...(t.timebox_min && { timebox_said: true }),
  before: hoje && t.due > hoje ? '' : horaDoPrazo(t.prazo),
  reason: '',
  due: t.due ?? '',
  deadline_text: String(t.prazo ?? '').trim(),
});

function guardada(t: Guardada, hoje: string): PlanParkedItem {
  const deOutro = t.por === 'outra pessoa';
  const [ano = '', mes, dia] = (t.due ?? '').split('-');
  // The year shows only when it differs from that of `hoje`: "2026-01-05" seen from "2025-12-30"
  // ends in "05/01/2026", seen from "2026-01-02" in "05/01".
  const volta = t.due ? `volta sozinha dia ${dia}/${mes}${hoje && !hoje.startsWith(ano) ? `/${ano}` : ''}` : '';
  return {
    text: t.text.trim(),
    project: '',
    ownership: deOutro ? 'them' : 'me',
    est_min: 0,
    kind: deOutro ? 'delegated' : 'admin',
    why: deOutro ? 'depende de outra pessoa' : volta,
    due: t.due ?? '',
    deadline_text: t.por === 'data' ? t.prazo : '',
  };
}

export interface DeadlineSplit {
  texto: string;
  prazo: string; // the deadline words
  before: string; // "HH:MM" for today; never together with `due`
  due: string; // a later day, "YYYY-MM-DD"
}

const NAO_DIZ_QUANDO = new Set(['ainda', 'assim que', 'ja', 'so', 'mesmo', 'tambem', 'logo que', 'quando']);

/** "Revisar as notas (amanhã)" → the task without its deadline, and what the deadline says. */
export function separarPrazo(tarefa: string, { lingua = 'pt', hoje = new Date() }: { lingua?: string; hoje?: Date } = {}): DeadlineSplit {
  const texto = String(tarefa ?? '').trim();
  // Looks for the "(" after the last earlier ")", so "Pagar (luz) (sexta)" splits into "Pagar
  // (luz)" and "sexta". Nested brackets, as in "x (a (b))", find none and leave the text whole.
  const abre = texto.endsWith(')') ? texto.indexOf('(', texto.slice(0, -1).lastIndexOf(')') + 1) : -1;
  const antes = texto.slice(0, Math.max(0, abre)).trim();
  // Also catches a text that is all brackets: "(amanhã)" stays the task, which would otherwise be
  // empty.
  if (!antes) return { texto, prazo: '', before: '', due: '' };
  const prazo = texto.slice(abre + 1, -1).trim();
  // Accents go first: the filter would cut "já" to "j", which is not in the set.
  const so = semAcento(prazo)
    .replace(/[^a-z ]/g, '')
    .trim();
  if (NAO_DIZ_QUANDO.has(so)) return { texto: antes, prazo: '', before: '', due: '' };
  const { due } = (lingua === 'en' ? en : pt).dataDoPrazo(prazo, hoje);
  // Today's date or an empty `due` is not later, so then only the hour is returned.
  const depois = due > iso(hoje);
  return { texto: antes, prazo, before: depois ? '' : horaDoPrazo(prazo), due: depois ? due : '' };
}
