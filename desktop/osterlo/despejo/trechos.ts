/** From the model's tag for each word piece to stretches of the dump: tasks, deadlines, durations. */
import { aparar, conjunto, ehLetraOuDigito } from '../palavras.ts';
import type { Trecho } from '../tokenizer.ts';
import { separarEmendadas } from './emendadas.ts';

/** HOJE: to do today; OUTRA: waits on somebody else; DATA: to do on a later day; PRAZO, TEMPO: words of a deadline, a duration. */
export interface DumpSpan {
  tipo: string;
  ini: number;
  fim: number;
  tarefa: boolean;
  prazo?: string; // the deadline and duration words that belong to a task
  tempo?: string;
  aoLado?: boolean; // its deadline stands right beside it, or above it as a title
  comoEsta?: true; // its words stay as written
}
export interface Marcado {
  ini: number;
  fim: number;
  tag: string;
  duvida?: number; // how much it looks like part of a task
  corte?: number; // how sure it is that a task begins here, and doesn't go on
}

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
const CERTEZA = 2;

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
    const { ini, tag: primeira, corte = CERTEZA } = grupo[0]!;
    const fim = grupo.at(-1)!.fim;
    if (ilegivel(texto, ini)) {
      palavras.push({ ini, fim, tag: daTarefaAntes(texto, palavras, ini) });
      continue;
    }
    const antes = palavras.at(-1);
    const aoLado = antes && /^[ \t]*$/.test(texto.slice(antes.fim, ini)) ? tipoDe(antes.tag) : FORA;
    const colada = ehTarefa(aoLado) && (dentroDe(links, fim - 1) || (antes?.fim === ini && HIFEN.test(texto.slice(ini - 1, fim + 1))));
    const tipo = colada ? aoLado : maisVotado(grupo);
    const segue = colada || (ehTarefa(tipo) && tipo === aoLado && corte < CERTEZA && !ehVerbo(texto.slice(ini, fim)));
    palavras.push({ ini, fim, tag: tipo === FORA ? FORA : `${primeira === `B-${tipo}` && !segue ? 'B' : 'I'}-${tipo}` });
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
  for (const { ini, fim, tag } of palavras) {
    const barra = texto.slice(ini - 1, fim + 1) === ' / '; // "café / certidão" are two lines in one
    if (barra || /[\r\n]/.test(texto.slice(anterior, ini))) aberto = pausada = null;
    anterior = fim;
    if (barra) continue;
    const tipo = tipoDe(tag);
    const continua = tag.startsWith('I-');
    if (continua && aberto?.tipo === tipo) {
      aberto.fim = fim;
    } else if (continua && pausada?.tipo === tipo && !/[,;.]/.test(texto.slice(pausada.fim, ini))) {
      aberto = pausada;
      pausada = null;
      aberto.fim = fim;
    } else {
      const fechado = aberto;
      aberto = tipo === FORA ? null : { tipo, ini, fim, tarefa: ehTarefa(tipo) };
      if (aberto) lista.push(aberto);
      if (!aberto || aberto.tarefa) pausada = null;
      else if (fechado?.tarefa) pausada = fechado;
    }
  }
  return lista;
}

const PONTA = /[\s,;:.!?/–-]/;
/** Without the punctuation at its ends. */
export function semPontas(texto: string, t: DumpSpan): DumpSpan[] {
  const s = { ...t };
  while (s.ini < s.fim && PONTA.test(texto.charAt(s.ini))) s.ini++;
  while (s.fim > s.ini && PONTA.test(texto.charAt(s.fim - 1))) s.fim--;
  return s.ini < s.fim ? [s] : [];
}

/** No task ends in one of these, and none begins with "da": "abrir a carta do [banco]". */
const LIGA = conjunto(`
  de do da dos das no na nos nas em pro pra pros pras para pelo pela com o a os as um uma aquele aquela meu minha meus minhas
  of the an my your his her our for with from at to se ta tá can could would should pode`);
/** "ligar pra dra. [Helena]" */
const ABREVIADA = /(?:^|\s)(?:dra?|sra?|profa?|av|mrs?|ms|st|sgt|ext|re)$/i;
const CONTINUA = /^[ \t]+(?:(?:e|and) )?(?:d[aeo]s?|of)[ \t]/i;

/** "Levar" marked one way and "o gato na vacina" another are one task; two of one kind side by side are two. */
export function juntar(texto: string, trechos: readonly DumpSpan[], infinitivo: (palavra: string) => boolean = () => false): DumpSpan[] {
  const lista: DumpSpan[] = [];
  let antes: DumpSpan | undefined; // the last task, with the deadlines inside it
  let comPrazo: DumpSpan | undefined; // the last task, when a deadline has come behind it
  for (const t of trechos) {
    if (comPrazo && t.tarefa && ondeFica(texto, comPrazo, t, infinitivo)) {
      comPrazo.fim = t.fim;
      continue;
    }
    if (antes && t.tarefa && continua(texto, antes, t, infinitivo)) {
      if (t.fim - t.ini > antes.fim - antes.ini) antes.tipo = t.tipo;
      antes.fim = t.fim;
      continue;
    }
    const s = { ...t };
    lista.push(s);
    if (s.tarefa) [antes, comPrazo] = [s, undefined];
    else if (antes && s.fim > antes.fim) [antes, comPrazo] = [undefined, antes];
  }
  return lista
    .map((t) => (ehMinha(texto, t, infinitivo) ? { ...t, tipo: 'HOJE' } : t))
    .flatMap((t) => separarEmendadas(texto, t, infinitivo))
    .sort((a, b) => a.ini - b.ini);
}

/** "ver se o João vai", "ring the dentist for him": who is told to do it is the person, unless a name stands before, "Márcio: ver o reembolso". */
function ehMinha(texto: string, t: DumpSpan, infinitivo: (palavra: string) => boolean): boolean {
  if (t.tipo !== 'OUTRA' || !/(?:^|[\r\n.,;!?(/-]|\s(?:e|and|then|depois))\s*$/i.test(texto.slice(Math.max(0, t.ini - 10), t.ini)))
    return false;
  const dito = texto.slice(t.ini, t.fim);
  return infinitivo((MANDA.exec(dito) ?? MANDA_ALGUEM.exec(dito))?.[1] ?? '') && !ESPERA.test(dito);
}
/** "esperar a Jana", "ver se o Rui pagou" */
const ESPERA = /^(?:esperar|aguardar|wait) |\s(?:se|if|whether) .*(?:\p{L}{2}(?:ou|iu|eu|ed)|has|have)(?!\p{L})/iu;
const MANDA_ALGUEM = /^(\p{Ll}+) \p{Lu}/u;
const MANDA = /^(\p{L}+) (?:[oa]s?|uma?|se|com|quem|pr[ao]|para|n[ao]|the|an?|my|your|his|her|our|if|who|whether|with|up) /iu;

const LUGAR =
  /^(?:n[ao]s? )?(?:sala|bloco|port[ãa]o|bar|restaurante|caf[ée]|shopping|escrit[óo]rio|cl[íi]nica|hospital|cart[óo]rio|clube|room|gate)(?!\p{L})/iu;
/** "jantar 19h [com a Ana]", "sign up tomorrow [at the desk]" */
const SEGUE = /^(?:re|com|pr[ao]|para|em|n[ao]s?|d[aeo]s?|sobre|at|on|with|in|about|from) /i;
/** "confirmar quinta 19h [no bar do Zeca]", "prova 8h [sala 203]" */
function ondeFica(texto: string, antes: DumpSpan, t: DumpSpan, infinitivo: (palavra: string) => boolean): boolean {
  const [lugar, ...resto] = texto
    .slice(t.ini, t.fim)
    .replace(/^n[ao]s? /i, '')
    .split(' ');
  const [entre, dito] = [texto.slice(antes.fim, t.ini), texto.slice(t.ini, t.fim)];
  if (!/^(?!.* (?:e|and|but|mas) )[^;.!?()\r\n]{1,30}$/i.test(entre)) return false;
  if (entre.includes(',')) return /\d/.test(entre) && /^(?:n[ao]|at|in) (?:the )?\p{L}+$/iu.test(dito); // "terça, 14h15, [no fórum]"
  const praIsso = /^(?:pr[ao]|para|to) /i.test(dito) || (antes.tipo === 'OUTRA' && /\s(?:pr[ao]|para|to) $/i.test(entre)); // "vem às 7 pra [pegar a escada]"
  const aberto = /\s(?:n[ao]s?|em|com|d[aeo]s?|at|in|with|for|of) $/i.test(entre); // "no sábado no [meu lugar]"
  return praIsso || aberto || ((LUGAR.test(lugar!) || SEGUE.test(dito)) && !resto.some(infinitivo));
}

function continua(texto: string, antes: DumpSpan, t: DumpSpan, infinitivo: (palavra: string) => boolean): boolean {
  const [dita, entre] = [texto.slice(antes.ini, antes.fim), texto.slice(antes.fim, t.ini)];
  const abre = (de: number) => infinitivo(texto.slice(de, t.fim).split(/\s/, 1)[0]!);
  const nova = /\s/.test(dita) && abre(antes.ini) && abre(t.ini); // "fill in the sheet [call Perth]"
  const aberta = (antes.tipo !== t.tipo && !nova) || / \d{1,2}$/.test(dita) || LIGA.has(dita.split(/\s/).at(-1)!.toLowerCase());
  if (ABREVIADA.test(dita) && /^[.:][ \t]*$/.test(entre)) return true;
  return (
    ((aberta || SEGUE.test(texto.slice(t.ini, t.fim))) && /^[ \t]*$/.test(entre)) ||
    (!/^d[aeo]s? /i.test(dita) && CONTINUA.test(texto.slice(antes.fim, t.ini + 4)))
  );
}
