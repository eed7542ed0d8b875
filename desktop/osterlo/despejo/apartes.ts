/** What somebody adds to a thing stays in its line: "a padaria (pão, queijo)", "library fines, pay that". */
import { conjunto, palavra } from '../palavras.ts';
import type { DumpSpan } from './trechos.ts';

export function comApartes(texto: string, trechos: readonly DumpSpan[]): DumpSpan[] {
  const lista: DumpSpan[] = [];
  let antes: DumpSpan | undefined; // the last task
  for (const t of trechos) {
    const fim = antes && t.tarefa ? fimDoAparte(texto, antes, t) : 0;
    if (antes && fim) {
      antes.fim = Math.max(antes.fim, fim);
      continue;
    }
    const s = { ...t };
    lista.push(s);
    if (s.tarefa) antes = s;
    else if (antes && s.ini >= antes.fim && !/[\r\n(]/.test(texto.slice(antes.fim, s.ini))) antes = undefined; // what follows has a day of its own
  }
  return lista;
}

const PERTO = 30;
/** Where the line of the task before ends when this one is only said of it; 0 when it is a task of its own. */
function fimDoAparte(texto: string, antes: DumpSpan, t: DumpSpan): number {
  if (t.ini < antes.fim) return t.fim;
  const entre = texto.slice(antes.fim, t.ini);
  if (/[\r\n]/.test(entre)) return 0;
  if (/^[^\S\n]*\([^)]*$/.test(entre)) return texto.indexOf(')', t.fim) + 1 || t.fim;
  return antes.tipo === t.tipo && antes.tipo !== 'OUTRA' && entre.length < PERTO && soRetoma(texto.slice(t.ini, t.fim)) ? t.fim : 0;
}

/** "scan it", "write that up" */
const RETOMA = /^(?:(?:and|then|so|just|also) )*\p{L}+(?: \p{L}{2,3})? (?:it|that|them|this)(?: \p{L}{2,4})?$/iu;
/** "meia de compressão, comprar": verbs that say nothing without their thing */
const PEDE_COISA = conjunto(`
  comprar mandar enviar renovar trocar pagar buscar pegar levar entregar devolver resolver marcar remarcar agendar imprimir assinar
  buy send get renew book fix return sign print`);
const ISSO = palavra('isso|isto|disso|nisso');
const soRetoma = (dito: string): boolean =>
  RETOMA.test(dito) || PEDE_COISA.has(dito.toLowerCase()) || (ISSO.test(dito) && dito.split(/\s+/).length < 4);
