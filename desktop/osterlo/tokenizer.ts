/** WordPiece as BERT models read it: the same ids and offsets as the library that wrote `tokenizer.json`. */
import { readFileSync } from 'node:fs';

export type Trecho = [ini: number, fim: number];
/** A word before it is cut into pieces; `letras` are its normalised code points, `vaos` the caller's characters under them. */
interface Palavra {
  texto: string;
  start: number;
  end: number;
  letras: string[];
  vaos: Trecho[];
}
interface Token {
  id: number;
  start: number;
  end: number;
}
/** One entry per token in every list; `seq` tells the text it came from, null for [CLS] and [SEP]. */
export interface PairEncoding {
  ids: number[];
  typeIds: number[];
  attention: number[];
  seq: (0 | 1 | null)[];
  offsets: Trecho[];
}
export interface WordPieceTokenizer {
  encodePar(a: string, b: string, maxLen?: number): PairEncoding;
  tokens(texto: string): Token[];
  tamanhoVocab: number;
  minusculas: boolean;
}

/** What is read of `tokenizer.json`. */
interface Arquivo {
  model: { vocab: Record<string, number>; continuing_subword_prefix?: string; max_input_chars_per_word?: number; unk_token?: string };
  normalizer?: { lowercase?: boolean } | null;
}

export function carregarTokenizador(origem: string | object): WordPieceTokenizer {
  const arquivo = (typeof origem === 'string' ? JSON.parse(readFileSync(origem, 'utf8')) : origem) as Arquivo;
  // A Map, so that a piece spelled "constructor" is found only if the vocabulary has it.
  const vocab = new Map(Object.entries(arquivo.model.vocab));
  const continua = arquivo.model.continuing_subword_prefix || '##';
  const maiorPalavra = arquivo.model.max_input_chars_per_word || 100;
  const minusculas = arquivo.normalizer?.lowercase === true;
  const especial = (nome: string): number => {
    const id = vocab.get(nome);
    if (id === undefined) throw new Error(`tokenizer.json: ${nome} missing`);
    return id;
  };
  const unk = especial(arquivo.model.unk_token || '[UNK]');
  const cls = especial('[CLS]');
  const sep = especial('[SEP]');
  let maiorPedaco = 0;
  // Counted in UTF-16 units with the prefix included, so it can only overshoot the code points a
  // piece covers; `cortar` starts its search there without missing a longer match.
  for (const pedaco of vocab.keys()) maiorPedaco = Math.max(maiorPedaco, pedaco.length);

  // Greedy, longest match first: with "lev" and "##ar" but nothing longer in the vocabulary,
  // "levar" gives those two. Pieces after the first are looked up with the continuation prefix.
  function cortar(p: Palavra): Token[] {
    const inteira = [{ id: unk, start: p.start, end: p.end }];
    const n = p.letras.length;
    if (n > maiorPalavra) return inteira;
    const pedacos: Token[] = [];
    for (let de = 0; de < n; ) {
      let ate = Math.min(n, de + maiorPedaco);
      let id: number | undefined;
      for (; ate > de; ate--) {
        id = vocab.get((de ? continua : '') + p.letras.slice(de, ate).join(''));
        if (id !== undefined) break;
      }
      // One stretch without a match makes the whole word unknown; pieces already found are
      // dropped.
      if (id === undefined) return inteira;
      pedacos.push({ id, start: p.vaos[de]![0], end: p.vaos[ate - 1]![1] });
      de = ate;
    }
    return pedacos;
  }
  const tokens = (texto: string): Token[] => _palavras(texto, minusculas).flatMap(cortar);

  function encodePar(a: string, b: string, maxLen = 192): PairEncoding {
    const A = a ? tokens(a) : [];
    const B = tokens(b);
    // Three places are kept for [CLS] and both [SEP]. The longer text loses its last token, `b` on
    // a tie: with maxLen 10, lengths 6 and 4 become 4 and 3.
    while (A.length + B.length > maxLen - 3) (A.length > B.length ? A : B).pop();
    const r: PairEncoding = { ids: [], typeIds: [], attention: [], seq: [], offsets: [] };
    const por = (id: number, tipo: number, seq: 0 | 1 | null, vao: Trecho) => {
      r.ids.push(id);
      r.typeIds.push(tipo);
      r.attention.push(1);
      r.seq.push(seq);
      r.offsets.push(vao);
    };
    // Special tokens carry the offsets [0, 0], which also look like a place in the text; `seq`
    // null tells them apart. Type 0 runs through the first [SEP], type 1 covers `b` and the last
    // one, and an empty `a` still leaves both separators.
    por(cls, 0, null, [0, 0]);
    for (const t of A) por(t.id, 0, 0, [t.start, t.end]);
    por(sep, 0, null, [0, 0]);
    for (const t of B) por(t.id, 1, 1, [t.start, t.end]);
    por(sep, 1, null, [0, 0]);
    return r;
  }
  return { encodePar, tokens, tamanhoVocab: vocab.size, minusculas };
}

const ESPACO = /[\t\n\r\p{Zs}\p{Zl}\p{Zp}]/u;
const SOME = /[\0\uFFFD\p{C}]/u;
const MARCA = /\p{Mn}/gu;
/**
 * The ASCII ranges are spelled out because signs such as "$", "+" and "~" are symbols to Unicode,
 * not \p{P}.
 */
const SOZINHO =
  /[!-/:-@[-`{-~\p{P}\u{4E00}-\u{9FFF}\u{3400}-\u{4DBF}\u{20000}-\u{2A6DF}\u{2A700}-\u{2B73F}\u{2B740}-\u{2B81F}\u{2B820}-\u{2CEAF}\u{F900}-\u{FAFF}\u{2F800}-\u{2FA1F}]/u;

/** Normalises and splits a text: blanks end a word, punctuation and CJK signs stand alone. */
export function _palavras(texto: string, minusculas: boolean): Palavra[] {
  const lista: Palavra[] = [];
  let aberta: Palavra | null = null;
  let pos = 0;
  for (const letra of texto) {
    // Offsets count UTF-16 units, so `slice` on the caller's text works with them: an emoji
    // outside the basic plane moves `pos` by 2.
    const vao: Trecho = [pos, pos + letra.length];
    pos = vao[1];
    // Must come before the `SOME` test: tab and line breaks are control characters too, and would
    // otherwise vanish and join two words.
    if (ESPACO.test(letra)) {
      aberta = null;
      continue;
    }
    if (SOME.test(letra)) continue; // the letters on both sides join
    // One character may become several or none: "é" turns into "e", a lone accent into nothing.
    // Whatever comes out shares the span of the original character.
    const normal = minusculas ? letra.normalize('NFD').replace(MARCA, '').toLowerCase() : letra;
    for (const c of normal) {
      const sozinho = SOZINHO.test(c);
      if (!aberta || sozinho) {
        aberta = { texto: '', start: vao[0], end: vao[1], letras: [], vaos: [] };
        lista.push(aberta);
      }
      aberta.texto += c;
      aberta.end = vao[1];
      aberta.letras.push(c);
      aberta.vaos.push(vao);
      // Closed at once, so the next letter opens a new word: "a-b" gives three.
      if (sozinho) aberta = null;
    }
  }
  return lista;
}
