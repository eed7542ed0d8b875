/** "Elevador: [cobrar a empresa]", "florist - [confirm numbers]": the thing that a task is about stays in its line. */
import { palavra, semAcento } from '../palavras.ts';
import { AREAS, LOJAS } from './cabecalhos.ts';
import type { Lingua } from './lingua.ts';
import type { DumpSpan } from './marcas.ts';

type Infinitivo = (palavra: string) => boolean;

/** Up to four words, and what may stand between them and the task: "condomínio - falta [pagar]". */
const ROTULO =
  /^(?:[-*•·]|\d{1,2}[.)]|\[ ?\])?\s*(\p{L}[^\s:()]*(?: (?![-–—] )[^\s:()]+){0,3})( ?: *| [-–—] )(?:(?:ainda|still|falta|precisa|tem que|needs?|have|gotta|must|to) )*$/iu;
/** "to do:", "preciso:", "não esquecer:" open a list, and name nothing. */
const SO_ABRE = palavra(
  "o que|what|i|i['’]?\\p{L}+|we|you|me|eu|preciso|tenho|temos|need|must|have|to ?do|to-do|do|don['’]?t|n[ãa]o|remember|reminder|lembr\\p{L}+|urgente?|important[e]?|also|tamb[ée]m|ok|then|depois|agora|now|later|next|priorit\\p{L}+|prioridade|tarefas?|tasks?|things?|coisas?",
);

const SO_ANOTA = /^(?:lista?|notes?|notas?|obs|ps)$/i;

/** "The car is [booked in for its service]", "minha mãe tem [consulta]" */
const DE_QUEM =
  /^(?:the|my|our|his|her|[oa]s?|minhas?|meus?|noss[oa]s?) (?:\p{L}+ ){1,3}(?:is|are|has|est[áa]|t[áa]|tem) (?:an? |uma? |marcad[oa] )?$/iu;
/** "o cachorro precisa de [vacina]", "the kids need [new shoes]" */
const DO_QUE_PRECISA =
  /(?:^|\s(?:e|and) )((?:the|my|our|[oa]s?|minhas?|meus?) (?:\p{L}+ ){1,2}(?:precisam? d[aeo]|needs?) (?:an? |uma? |his |her |their )?)$/iu;

/** Beside "eu: fazer a ata", "Pri: ver o reembolso" says who does it. */
const DIVIDE = /(?:^|[.;]\s)[^\p{L}\n]*(?:eu|me): /imu;
/** "orders - Jye's job", "carro - é com o Pedro" */
export const E_COM_OUTRO = / [-–] (?:\p{L}+['’]s (?:job|turn|on it)|(?:é|eh|fica) com [oa] \p{L}+)$/iu;

export function comRotulos(texto: string, trechos: readonly DumpSpan[], lingua: Lingua, infinitivo: Infinitivo): DumpSpan[] {
  const lista: DumpSpan[] = [];
  for (const [i, t] of trechos.entries()) {
    const antes = lista.at(-1);
    const ini = t.tarefa && !abreLista(texto, t, trechos[i + 1]) ? inicioDoRotulo(texto, t, antes, lingua, infinitivo) : t.ini;
    const livre = !antes || antes.fim <= ini;
    const marcado = antes?.tarefa && antes.ini === ini; // the model took the label for a task of its own
    if (marcado && ini < t.ini) lista.pop();
    const deOutro = (marcado && antes.tipo === 'OUTRA' && DIVIDE.test(texto)) || (t.tarefa && E_COM_OUTRO.test(texto.slice(ini, t.fim)));
    lista.push(livre || marcado ? { ...t, ini, tipo: deOutro ? 'OUTRA' : t.tipo } : t);
  }
  return lista;
}

/** "festa: [comprar balão], encomendar o bolo": a heading of what follows in its line. */
const abreLista = (texto: string, t: DumpSpan, seguinte: DumpSpan | undefined): boolean =>
  !!seguinte?.tarefa &&
  /^(?:, ?(?:e |and )?| e | and )$/i.test(texto.slice(t.fim, seguinte.ini)) &&
  !/: /.test(texto.slice(seguinte.ini, seguinte.fim));

function inicioDoRotulo(
  texto: string,
  { tipo, ini, fim }: DumpSpan,
  antes: DumpSpan | undefined,
  lingua: Lingua,
  infinitivo: Infinitivo,
): number {
  const linha = texto.lastIndexOf('\n', ini - 1) + 1;
  const oracao = texto
    .slice(linha, ini)
    .split(/(?<=[.,;!?])(?<!(?:^|\s)(?:dra?|sra?|profa?|mrs?|ms)\.)\s/i)
    .at(-1)!;
  const dono = DO_QUE_PRECISA.exec(oracao)?.[1];
  if (dono && (!antes || antes.fim <= ini - dono.length)) return ini - dono.length;
  if (tipo === 'DATA' && DE_QUEM.test(oracao)) return ini - oracao.length;
  const [, rotulo = '', sinal = ''] = ROTULO.exec(oracao) ?? [];
  if (!rotulo || SO_ABRE.test(rotulo) || SO_ANOTA.test(rotulo) || lingua.soFuncional(rotulo) || lingua.acharQuandos(rotulo).length)
    return ini;
  const [primeira = '', ...outras] = semAcento(rotulo).split(' ');
  const rotuloMarcado = antes?.tarefa === true && antes.fim > ini - oracao.length; // "Kids: dentist", with the kids as a task
  if (!rotuloMarcado && !outras.length && sinal.includes(':') && (AREAS.has(primeira) || LOJAS.has(primeira))) return ini;
  // "call Ann - buy milk" are two, "lift: call the company" and "book club: read" one
  const doisPedidos = outras.length ? !sinal.includes(':') : !infinitivo(texto.slice(ini, fim).split(' ', 1)[0]!);
  return infinitivo(primeira) && doisPedidos ? ini : ini - oracao.length + oracao.indexOf(rotulo);
}
