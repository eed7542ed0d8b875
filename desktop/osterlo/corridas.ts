/** Neighbouring tokens of one role are one run, grown to whole words. */
import { ehLetraOuDigito } from './palavras.ts';
import type { PairEncoding, Trecho } from './tokenizer.ts';

interface Corrida {
  papel: string;
  seq: 0 | 1; // the conversation or the message
  ini: number;
  fim: number;
}

/** `tags` are names like "B-objeto" and "I-objeto"; "O", or none, ends a run. */
export function corridas(offsets: readonly Trecho[], seq: PairEncoding['seq'], tags: readonly (string | undefined)[]): Corrida[] {
  const lista: Corrida[] = [];
  let aberta = false;
  for (const [i, lado] of seq.entries()) {
    const [ini, fim] = offsets[i]!;
    const [prefixo, papel] = (tags[i] ?? 'O').split('-');
    const atual = aberta ? lista.at(-1) : undefined;
    aberta = lado !== null && !!papel && fim > ini;
    if (lado === null || !papel || !aberta) continue;
    if (prefixo === 'I' && atual?.papel === papel && atual.seq === lado) atual.fim = fim;
    else lista.push({ papel, seq: lado, ini, fim });
  }
  return lista;
}

/** `tambem` tells what else stands inside a word, besides letters and digits. */
export function palavrasInteiras(
  texto: string,
  [ini, fim]: Trecho,
  tambem: (i: number, paraTras: boolean) => boolean = () => false,
): Trecho {
  let [de, ate] = [ini, fim];
  const dentro = (i: number) => ehLetraOuDigito(texto, i) || /^\d[:.,]\d/.test(texto.slice(i - 1, i + 2)); // "2:40", "8.50"
  while (de > 0 && (dentro(de - 1) || tambem(de - 1, true))) de--;
  while (ate < texto.length && (dentro(ate) || tambem(ate, false))) ate++;
  return [de, ate];
}
