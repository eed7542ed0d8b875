/** English: from the model's tag for each token to pieces of text with their places. */
import { corridas, palavrasInteiras } from '../corridas.ts';
import { ehLetraOuDigito } from '../palavras.ts';
import type { PairEncoding, Trecho } from '../tokenizer.ts';
import { strip } from './palavras.ts';

const PAPEIS = { ACTION: 'acao', OBJECT: 'objeto', PERSON: 'pessoa', DEADLINE: 'prazo' } as const;
type Papel = (typeof PAPEIS)[keyof typeof PAPEIS];

export interface MarkedSpan {
  t: string;
  seg: 0 | 1; // the conversation or the message
  ini: number;
  fim: number;
}
export type TaskPieces = Record<Papel, MarkedSpan[]>;

/** "the invoice" goes on with " #204". */
const NUMERO = /\s+#?\s?\d[\p{L}\p{N}\-/.]*/uy;
const ABERTO = /^(?:the|an?|my|your|our|his|her|their|mrs?|ms|dr|prof)$/i;
/** "Ella'" before "s trip money" */
const DONO = /\p{L}+['’]$/u;

export function pedacos(
  offsets: readonly Trecho[],
  seq: PairEncoding['seq'],
  tags: readonly number[],
  tagNames: readonly string[],
  ctxTxt: string,
  msg: string,
): TaskPieces {
  const p: TaskPieces = { acao: [], objeto: [], pessoa: [], prazo: [] };
  const nomes = tags.map((id) => tagNames[id]);
  for (const { papel, seq: seg, ini, fim } of corridas(offsets, seq, nomes)) {
    const texto = seg ? msg : ctxTxt;
    const lista = Object.hasOwn(PAPEIS, papel) ? p[PAPEIS[papel as keyof typeof PAPEIS]] : null;
    const [desde, ate] = palavrasInteiras(
      texto,
      [ini, fim],
      (i, paraTras) =>
        paraTras ? /^(?:\d[.,]|.[£$€])\d/su.test(texto.slice(i - 1, i + 2)) : texto.charAt(i) === "'" && ehLetraOuDigito(texto, i + 1), // "£8.50", "Milo's"
    );
    const de = /^s\s/.test(texto.slice(desde)) ? desde - (DONO.exec(texto.slice(0, desde))?.[0].length ?? 0) : desde;
    const fimTodo = lista === p.objeto ? comNumero(texto, ate) : ate;
    const t = strip(texto.slice(de, fimTodo));
    if (!seg && /^[^\p{L}|]*:\s/u.test(texto.slice(fimTodo))) continue; // who speaks
    const antes = lista?.at(-1);
    // "[the] [doorman]", "[Dr] [Reynolds]", "[poster] [board]" are one
    const seguida = lista === p.objeto && /^(?!(?:the|an?|my|your|our|his|her|their)\s)\p{Ll}/iu.test(t);
    if (t && antes?.seg === seg && (seguida || ABERTO.test(antes.t)) && /^\.? $/.test(texto.slice(antes.fim, de)))
      lista!.splice(-1, 1, { t: strip(texto.slice(antes.ini, fimTodo)), seg, ini: antes.ini, fim: fimTodo });
    else if (t) lista?.push({ t, seg, ini: de, fim: fimTodo });
  }
  return p;
}

function comNumero(texto: string, fim: number): number {
  NUMERO.lastIndex = fim;
  const cauda = NUMERO.exec(texto)?.[0] ?? '';
  return fim + cauda.replace(/\.+$/, '').length;
}
