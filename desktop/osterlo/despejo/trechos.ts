/** From the model's tag for each word piece to stretches of the dump: tasks, deadlines, durations. */
import { aparar, ehLetraOuDigito } from '../palavras.ts';
import type { Trecho } from '../tokenizer.ts';
import { CERTEZA, type DumpSpan, type Marcado } from './marcas.ts';

const FORA = 'O';
const tipoDe = (tag: string): string => (tag === FORA ? FORA : tag.slice(2));
const ehTarefa = (tipo: string): boolean => tipo !== FORA && tipo !== 'PRAZO' && tipo !== 'TEMPO';

const LINK = /:\/\/|www\.|\S@\S|\.(?:com|br|net|org|io|app|dev|gov|edu)(?![\p{L}\p{N}])/iu;
const NUMERO = /(?<!\d)\d+(?:[:.,/-]\d+)+/g; // "15:30", "1.500", "5/10", "98765-4321"
/** "11 98765-4321", a tax number, the figures under a bar code */
const CODIGO = /(?<!\d)\d(?:[ .-]?\d){8,}/g;
/** "R$ 1.250,00", "£70", the number of a fine */
const QUANTIA = /(?:R\$|[£$€]) ?\d[\d.,]*|(?<![\d.,])\d{1,3}(?:\.\d{3})+(?:,\d+)?|\d+,\d{2}(?!\d)|\d{3,}-\d{2,}/g;
const HIFEN = /^\p{L}?[-'’]\p{L}/u; // "wi-fi"

/**
 * Pieces of one written word vote on its type; the first piece breaks a tie. A link, a long number, and what hangs on a hyphen
 * go with the task before them, and so does a word that isn't surely a new task and is no verb: "começar aquele [trabalho]".
 */
export function porPalavra(texto: string, pedacos: readonly Marcado[], ehVerbo: (palavra: string) => boolean = () => true): Marcado[] {
  const links = achados(texto, /\S+/g).filter(([ini, fim]) => LINK.test(texto.slice(ini, fim)));
  links.push(...achados(texto, CODIGO), ...achados(texto, QUANTIA));
  const inteiros = [...links, ...achados(texto, NUMERO)];
  const grupos: Marcado[][] = [];
  for (const p of pedacos) {
    const grupo = grupos.at(-1);
    const letras = ehLetraOuDigito(texto, p.ini - 1) && ehLetraOuDigito(texto, p.ini);
    if (grupo?.at(-1)?.fim === p.ini && (letras || dentroDe(inteiros, p.ini))) grupo.push(p);
    else grupos.push([p]);
  }
  const palavras: Marcado[] = [];
  for (const grupo of grupos) {
    const { ini, tag: primeira, corte = CERTEZA, duvida } = grupo[0]!;
    const fim = grupo.at(-1)!.fim;
    if (ilegivel(texto, ini)) {
      palavras.push({ ini, fim, tag: daTarefaAntes(texto, palavras, ini) });
      continue;
    }
    const antes = palavras.at(-1);
    const aoLado = antes && /^[ \t]*$/.test(texto.slice(antes.fim, ini)) ? tipoDe(antes.tag) : FORA;
    const colada = ehTarefa(aoLado) && (dentroDe(links, fim - 1) || (antes?.fim === ini && HIFEN.test(texto.slice(ini - 1, fim + 1))));
    const tipo = colada ? aoLado : maisVotado(grupo);
    const liga = /(?<!\p{L})(?:e|and)(?: |$)/iu.test(texto.slice(Math.max(0, ini - 4), fim)); // "a lamp and [a gift]"
    const segue = colada || (ehTarefa(tipo) && tipo === aoLado && corte < CERTEZA && !liga && !ehVerbo(texto.slice(ini, fim)));
    const abre = primeira === `B-${tipo}` && !segue;
    palavras.push({ ini, fim, tag: tipo === FORA ? FORA : `${abre ? 'B' : 'I'}-${tipo}`, corte: abre ? corte : 0, duvida });
  }
  return palavras;
}

/** The model can't read "хлеб", nor what "- 🎂" adds to a cake. */
const ilegivel = (texto: string, ini: number): boolean =>
  /^(?!\p{Script=Latin})\p{L}/u.test(texto.slice(ini, ini + 2)) ||
  (/^(?![✅☑✔])\p{Extended_Pictographic}/u.test(texto.slice(ini, ini + 2)) &&
    /\S[^\S\n]+[-–—][^\S\n]*$/.test(texto.slice(Math.max(0, ini - 5), ini)));
/** Such words go on with the task before them, dash included; alone they are one. */
function daTarefaAntes(texto: string, palavras: Marcado[], ini: number): string {
  const i = palavras.findLastIndex((p) => !/^[-–—"“(]$/.test(texto.slice(p.ini, p.fim)));
  const antes = palavras[i];
  if (!antes || !ehTarefa(tipoDe(antes.tag)) || /[\r\n]/.test(texto.slice(antes.fim, ini))) return 'B-HOJE';
  const tag = `I-${tipoDe(antes.tag)}`;
  for (const p of palavras.slice(i + 1)) p.tag = tag;
  return tag;
}

function maisVotado(grupo: readonly Marcado[]): string {
  const votos = new Map<string, number>();
  for (const { tag } of grupo) votos.set(tipoDe(tag), (votos.get(tipoDe(tag)) ?? 0) + 1);
  return [...votos].reduce((a, b) => (b[1] > a[1] ? b : a))[0];
}

const achados = (texto: string, padrao: RegExp): Trecho[] =>
  Array.from(texto.matchAll(padrao), (m) => [m.index, m.index + aparar(m[0], /(?!)/, /[.,;:!?)\]]/).length]);
const dentroDe = (lista: readonly Trecho[], posicao: number): boolean => lista.some(([ini, fim]) => ini < posicao && posicao < fim);

/** A task goes on after the deadline inside it: "mandar o relatório [até sexta] pro Nuno" is one task. */
export function _trechos(texto: string, palavras: readonly Marcado[]): DumpSpan[] {
  const lista: DumpSpan[] = [];
  let aberto = null as DumpSpan | null;
  let pausada = null as DumpSpan | null;
  let anterior = 0;
  for (const { ini, fim, tag, corte, duvida = CERTEZA } of palavras) {
    const barra = texto.slice(ini - 1, fim + 1) === ' / '; // "café / certidão" are two lines in one
    if (barra || /[\r\n]/.test(texto.slice(anterior, ini))) aberto = pausada = null;
    anterior = fim;
    if (barra) continue;
    const tipo = tipoDe(tag);
    const continua = tag.startsWith('I-');
    if (continua && aberto?.tipo === tipo) {
      aberto.fim = fim;
      aberto.duvida = Math.max(aberto.duvida!, duvida);
    } else if (continua && pausada?.tipo === tipo && !/[,;.](?!\p{L}|\d)/u.test(texto.slice(pausada.fim, fim))) {
      aberto = pausada;
      pausada = null;
      aberto.fim = fim;
    } else {
      const fechado = aberto;
      aberto = tipo === FORA ? null : { tipo, ini, fim, tarefa: ehTarefa(tipo), corte, duvida };
      if (aberto) lista.push(aberto);
      if (!aberto || aberto.tarefa) pausada = null;
      else if (fechado?.tarefa) pausada = fechado;
    }
  }
  return lista;
}

const SOBRA = 1.5;
const ABRE = /(?:^|[\r\n.,;!?]| \/)[^\p{L}\d]*$/u;
/** "I'm a [plumber] for God's sake": a weak mark that should go on with a task, but stands alone, is none. */
export function semSobras(texto: string, trechos: readonly DumpSpan[]): DumpSpan[] {
  let antes: DumpSpan | undefined;
  return trechos.filter((t) => {
    const segue = antes && /^[ \t]*(?:\p{L}{1,4}[ \t]+){0,2}$/u.test(texto.slice(antes.fim, t.ini));
    if (t.tarefa && !segue && t.corte === 0 && t.duvida! < SOBRA && !ABRE.test(texto.slice(Math.max(0, t.ini - 10), t.ini))) return false;
    antes = t.tarefa ? t : undefined;
    return true;
  });
}
