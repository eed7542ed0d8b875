/** English: from the model's tag for each token to pieces of text with their places. */
import { corridas, palavrasInteiras } from '../corridas.ts';
import { ehLetraOuDigito } from '../palavras.ts';
import type { PairEncoding, Trecho } from '../tokenizer.ts';
import { strip } from './palavras.ts';

/**
 * A role that is no key here gets no list in `pedacos`, so its runs are dropped.
 */
const PAPEIS = { ACTION: 'acao', OBJECT: 'objeto', PERSON: 'pessoa', DEADLINE: 'prazo' } as const;
type Papel = (typeof PAPEIS)[keyof typeof PAPEIS];

/**
 * `ini` and `fim` count in the text that `seg` picks. `t` has its edges stripped and can be
 * shorter than that slice.
 */
export interface MarkedSpan {
  t: string;
  seg: 0 | 1; // the conversation or the message
  ini: number;
  fim: number;
}
export type TaskPieces = Record<Papel, MarkedSpan[]>;

/** "the invoice" goes on with " #204". */
const NUMERO = /\s+#?\s?\d[\p{L}\p{N}\-/.]*/uy;
/** Another thing or person begins here. */
const COMECA = /^(?:the|an?|my|your|our|his|her|their|\p{Lu}\p{L}*)\s/u;
/**
 * No letter and no "|" may stand between the span and the colon.
 */
const QUEM_FALA = /^[^\p{L}|]*:\s/u;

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
    const [de, ate] = palavrasInteiras(
      texto,
      [ini, fim],
      (i, paraTras) =>
        paraTras
          ? /[£$€]/.test(texto.charAt(i)) && /\d/.test(texto.charAt(i + 1))
          : texto.charAt(i) === "'" && ehLetraOuDigito(texto, i + 1), // "£8.50", "Milo's"
    );
    const fimTodo = lista === p.objeto ? comNumero(texto, ate) : ate;
    // In the conversation, "Mia" in "Mia: can you call" only labels the line, so it is no piece.
    if (!lista || (!seg && QUEM_FALA.test(texto.slice(fimTodo)))) continue;
    const antes = lista.at(-1);
    // Only a gap of exactly one space joins two runs. A determiner or capitalised word with more
    // text after it starts a new piece.
    const junto = antes?.seg === seg && texto.slice(antes.fim, de) === ' ' && !COMECA.test(texto.slice(de)); // "[the] [doorman]"
    // The earlier piece leaves the list and lends its start, so the joined text is cut afresh.
    const desde = junto ? lista.pop()!.ini : de;
    const t = strip(texto.slice(desde, fimTodo));
    if (t) lista.push({ t, seg, ini: desde, fim: fimTodo });
  }
  return p;
}

function comNumero(texto: string, fim: number): number {
  // The sticky pattern is shared and keeps its position between calls, so it must be set each
  // time.
  NUMERO.lastIndex = fim;
  const cauda = NUMERO.exec(texto)?.[0] ?? '';
  // "the invoice #204." with `fim` 11 finds " #204.", loses the full stop and gives 16.
  return fim + cauda.replace(/\.+$/, '').length;
}
