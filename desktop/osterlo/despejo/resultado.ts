/** What the reading of a dump gives. */
export interface TarefaDeHoje {
  text: string;
  prazo: string; // the deadline words as written
  due: string; // their day, "YYYY-MM-DD" or ""
  timebox_min: number;
  importance: number;
  fonte: string;
}
export type Guardada = { text: string; por: 'outra pessoa'; due: '' } | { text: string; por: 'data'; due: string; prazo: string };
export interface DumpResult {
  hoje: TarefaDeHoje[];
  guardadas: Guardada[];
  ignorados: { text: string; por: string }[];
}
