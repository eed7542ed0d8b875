/** A marked stretch of a dump, and a marked piece of a word. */

/** HOJE: to do today; OUTRA: waits on somebody else; DATA: to do on a later day; PRAZO, TEMPO: words of a deadline, a duration. */
export interface DumpSpan {
  tipo: string;
  ini: number;
  fim: number;
  tarefa: boolean;
  prazo?: string; // the deadline and duration words that belong to a task
  tempo?: string;
  aoLado?: boolean; // its deadline stands right beside it, or above it as a title
  comoEsta?: boolean; // its words stay as written
  corte?: number; // as below, for its first word
  duvida?: number; // as below, for its surest word
}
export interface Marcado {
  ini: number;
  fim: number;
  tag: string;
  duvida?: number; // how much it looks like part of a task
  corte?: number; // how sure it is that a task begins here, and doesn't go on
}

/** From here on no rule joins a task to the one before it. */
export const CERTEZA = 4;

const PONTA = /[\s,;:.!?/–-]/;
const PONTA_DO_FIM = /[\s,;:.!?/(–-]/;
/** Without the punctuation at its ends. */
export function semPontas(texto: string, t: DumpSpan): DumpSpan[] {
  const s = { ...t };
  while (s.ini < s.fim && PONTA.test(texto.charAt(s.ini))) s.ini++;
  while (s.fim > s.ini && PONTA_DO_FIM.test(texto.charAt(s.fim - 1))) s.fim--;
  return s.ini < s.fim ? [s] : [];
}
