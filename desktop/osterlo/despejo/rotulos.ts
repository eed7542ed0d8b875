/** What is it about? "Elevador: [cobrar a empresa]" and "aquário → [trocar a água]" keep their label. */
import { palavra, semAcento } from '../palavras.ts';
import type { Coisa, Despejo } from './coisa.ts';
import { AREAS, LOJAS } from './titulos.ts';

/** Up to four words, and what may stand between them and the thing: "condomínio - falta [pagar]". */
const ROTULO =
  /^(?:[-*•·]|\d{1,2}[.)]|\[ ?\])?\s*(\p{L}[^\s:()]*(?: (?![-–—→] )[^\s:()]+){0,3})( ?: *| [-–—→] )(?:(?:ainda|still|falta|precisa|tem que|needs?|have|gotta|must|to) )*$/iu;
/** "to do:", "preciso:", "não esquecer:" open a list, and name nothing. */
const SO_ABRE = palavra(
  "o que|what|not|pendentes?|pending|falta[mr]?|i|i['’]?\\p{L}+|we|you|me|eu|preciso|tenho|temos|need|must|have|to ?do|to-do|do|don['’]?t|n[ãa]o|remember|reminder|lembr(?!anc)\\p{L}+|urgente?|important[e]?|also|tamb[ée]m|ok|then|depois|agora|now|later|next|priorit\\p{L}+|prioridade|tarefas?|tasks?|things?|coisas?",
);
/** Beside "eu: fazer a ata", "Pri: ver o reembolso" says who does it. */
const DIVIDE = /^\W*(?:eu|me): /imu;
/** "putz esqueci: amanhã 10h call" */
const LEMBROU = /^(?:\S+ ){0,2}(?:esque[cç]i|lembrei|forgot|remembered)$/iu;
/** "note to self: eat something green" */
export const PRA_MIM =
  '(?:notes?|reminders?) to (?:self|myself)|(?:lembretes?|recados?|notas?) pr[ao] mim(?: mesm[oa])?|notas? mental|notas? mentais';
const SO_ANOTA = new RegExp(`^(?:lista?|notes?|notas?|lembretes?|reminders?|obs|ps|${PRA_MIM})$`, 'i');

export function comRotulo(coisas: Coisa[], d: Despejo): Coisa[] {
  const lista: Coisa[] = [];
  for (const [i, c] of coisas.entries()) {
    c.ini -= faltaDoRotulo(c, d);
    if (LEMBROU.test(d.texto.slice(c.ini, c.fim)) && /^ ?[:.,!]/.test(d.texto.slice(c.fim))) continue;
    const rotulo = abreLista(c, coisas[i + 1], d) ? undefined : rotuloDe(c, d);
    const antes = lista.at(-1);
    if (rotulo === undefined || (antes && antes.fim > rotulo && antes.ini < rotulo)) lista.push(c);
    else {
      const marcado = antes && antes.ini >= rotulo ? lista.pop() : undefined; // the network took the label for a thing of its own
      lista.push({ ...c, ini: rotulo, tipo: marcado?.tipo === 'OUTRA' && DIVIDE.test(d.texto) ? 'OUTRA' : c.tipo });
    }
  }
  return lista;
}

/** "multa [da Dutra: recorrer]", "letter from [the bank: answer it]": how much of its label a thing lacks */
function faltaDoRotulo({ ini, fim }: Coisa, { texto }: Despejo): number {
  const linha = texto
    .slice(Math.max(0, ini - CURTO), ini)
    .split('\n')
    .at(-1)!;
  const antes = linha.length < CURTO && !linha.includes(':') ? linha.replace(/^\P{L}+/u, '') : '';
  return antes && NOME_DE_ALGO.test(antes + texto.slice(ini, Math.min(fim, ini + 2 * CURTO))) ? antes.length : 0;
}
const CURTO = 30;
const NOME_DE_ALGO = /^\p{L}{3,20} (?:d[aeo]s?|n[ao]s?|pr[ao]|com|of|from|for|at|with) (?:the |my )?[^\s:]{1,20}(?: [^\s:]{1,20})?: /iu;
/** "festa: [comprar balão], encomendar o bolo": a heading of what follows in its line. */
const abreLista = (c: Coisa, seguinte: Coisa | undefined, { texto }: Despejo): boolean =>
  !!seguinte && /^(?:, ?(?:e |and )?| e | and )$/i.test(texto.slice(c.fim, seguinte.ini));

function rotuloDe(c: Coisa, { texto, lingua, infinitivo }: Despejo): number | undefined {
  const desde = Math.max(texto.lastIndexOf('\n', c.ini - 1) + 1, c.ini - 80);
  const frase = texto
    .slice(desde, c.ini)
    .split(/(?<=[.,;!?])(?<!(?:^|\s)(?:dra?|sra?|profa?|mrs?|ms)\.)\s/i)
    .at(-1)!;
  const [, rotulo = '', sinal = ''] = ROTULO.exec(frase) ?? [];
  const palavras = semAcento(rotulo).split(' ');
  if (
    !rotulo ||
    SO_ANOTA.test(rotulo) ||
    SO_ABRE.test(rotulo) ||
    lingua.soFuncional(rotulo) ||
    LEMBROU.test(rotulo) ||
    lingua.acharQuandos(rotulo).length
  )
    return;
  if (palavras.length === 1 && sinal.includes(':') && (AREAS.has(palavras[0]!) || LOJAS.has(palavras[0]!))) return;
  // "call Ann - buy milk" are two
  if (palavras.length > 1 && infinitivo(palavras[0]!) && !sinal.includes(':')) return;
  return c.ini - frase.length + frase.indexOf(rotulo);
}
