/** From the model's tag for each word piece to stretches of the dump: tasks, deadlines, durations. */
import { ehLetraOuDigito } from './palavras.ts';

/** HOJE: to do today; OUTRA: waits on somebody else; DATA: to do on a later day; PRAZO, TEMPO: words of a deadline, a duration. */
export interface DumpSpan {
  tipo: string;
  ini: number;
  fim: number;
  tarefa: boolean;
  prazo?: string; // the deadline and duration words that belong to a task
  tempo?: string;
  comoEsta?: true; // its words stay as written
}
export interface Marcado {
  ini: number;
  fim: number;
  tag: string;
  duvida?: number; // how much it looks like part of a task
}

const FORA = 'O';
const tipoDe = (tag: string): string => (tag === FORA ? FORA : tag.slice(2));

/** Pieces of one written word vote on its type; the first piece breaks a tie. */
export function porPalavra(texto: string, pedacos: readonly Marcado[]): Marcado[] {
  const grupos: Marcado[][] = [];
  for (const p of pedacos) {
    const grupo = grupos.at(-1);
    const junto = grupo?.at(-1)?.fim === p.ini && ehLetraOuDigito(texto, p.ini - 1) && ehLetraOuDigito(texto, p.ini);
    if (grupo && junto) grupo.push(p);
    else grupos.push([p]);
  }
  return grupos.map((grupo) => {
    const votos = new Map<string, number>();
    for (const { tag } of grupo) votos.set(tipoDe(tag), (votos.get(tipoDe(tag)) ?? 0) + 1);
    const [tipo] = [...votos].reduce((a, b) => (b[1] > a[1] ? b : a));
    const tag = tipo === FORA ? FORA : `${grupo[0]!.tag === `B-${tipo}` ? 'B' : 'I'}-${tipo}`;
    return { ini: grupo[0]!.ini, fim: grupo.at(-1)!.fim, tag };
  });
}

/** A task goes on after the deadline inside it: "mandar o relatório [até sexta] pro Nuno" is one task. */
export function _trechos(texto: string, palavras: readonly Marcado[]): DumpSpan[] {
  const lista: DumpSpan[] = [];
  let aberto = null as DumpSpan | null;
  let pausada = null as DumpSpan | null;
  let anterior = 0;
  for (const { ini, fim, tag } of palavras) {
    if (/[\r\n]/.test(texto.slice(anterior, ini))) aberto = pausada = null;
    anterior = fim;
    const tipo = tipoDe(tag);
    const continua = tag.startsWith('I-');
    if (continua && aberto?.tipo === tipo) {
      aberto.fim = fim;
    } else if (continua && pausada?.tipo === tipo) {
      aberto = pausada;
      pausada = null;
      aberto.fim = fim;
    } else {
      const fechado = aberto;
      aberto = tipo === FORA ? null : { tipo, ini, fim, tarefa: tipo !== 'PRAZO' && tipo !== 'TEMPO' };
      if (aberto) lista.push(aberto);
      if (!aberto || aberto.tarefa) pausada = null;
      else if (fechado?.tarefa) pausada = fechado;
    }
  }
  return lista;
}

/** "Levar" marked one way and "o gato na vacina" another are one task; two of one kind side by side are two. */
export function juntar(texto: string, trechos: readonly DumpSpan[]): DumpSpan[] {
  const lista: DumpSpan[] = [];
  for (const t of trechos) {
    const antes = lista.at(-1);
    const colado = antes?.tarefa && t.tarefa && antes.tipo !== t.tipo && /^[ \t]*$/.test(texto.slice(antes.fim, t.ini));
    if (colado) {
      if (t.fim - t.ini > antes.fim - antes.ini) antes.tipo = t.tipo;
      antes.fim = t.fim;
    } else lista.push({ ...t });
  }
  return lista;
}
