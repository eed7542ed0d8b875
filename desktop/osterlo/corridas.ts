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

const FEITO = /^(?:acao|ACTION)$/;
const COISA = /^(?:objeto|pessoa|OBJECT|PERSON)$/;
const QUANDO = /prazo|DEADLINE/;
const MAIS_UM = /(?<!\p{L})(?:e|and|n|também|also|plus|depois|then)(?!\p{L})|[&+|]/iu;
const ABRE_LINHA = /^\s*:/;
const VAI_LA = /^(?:(?:pass[ae]r?|vai|vá) n[oa]s?|(?:go|pop|nip|swing|stop|run) (?:to|by|into|in|past|at|round))(?!\p{L})/iu;

/**
 * "compra o pão e liga pra Ana?", answered with "os dois": the tags of each deed alone, and of the days.
 * None when the message names a deed itself, or when less than two deeds of the conversation have their thing.
 */
export function feitosPedidos(
  offsets: readonly Trecho[],
  seq: PairEncoding['seq'],
  tags: readonly number[],
  nomes: readonly string[],
  ctxTxt: string,
): number[][] {
  const ditas = tags.map((tag) => nomes[tag]);
  const todas = corridas(offsets, seq, ditas);
  const falantes = todas.filter(({ seq, fim }) => !seq && ABRE_LINHA.test(ctxTxt.slice(fim)));
  const acoes = todas.filter(({ papel }) => FEITO.test(papel));
  if (acoes.length < 2 || acoes.some(({ seq }) => seq)) return [];
  const ate = (n: number) => acoes[n + 1]?.ini ?? ctxTxt.length;
  const doFeito = (n: number, ini: number) => ini >= acoes[n]!.ini && ini < ate(n);
  const temCoisa = ({ ini: de }: Corrida, n: number) =>
    todas.some(
      (marca) =>
        !marca.seq &&
        COISA.test(marca.papel) &&
        !falantes.includes(marca) &&
        doFeito(n, marca.ini) &&
        !ctxTxt.slice(de, marca.ini).includes('|'),
    );
  // "the client wants to move the call, can you tell Mike?" asks for one
  const maisUm = ({ ini }: Corrida, n: number) => !n || MAIS_UM.test(ctxTxt.slice(acoes[n - 1]!.fim, ini));
  if (!acoes.every(temCoisa) || !acoes.every(maisUm)) return [];
  const deTodos = (i: number) =>
    seq[i] !== 0 || QUANDO.test(ditas[i] ?? '') || falantes.some(({ ini, fim }) => offsets[i]![0] >= ini && offsets[i]![0] < fim);
  const soVaiLa = ({ ini }: Corrida) => VAI_LA.test(ctxTxt.slice(ini)); // "passa na feira e traz limão"
  return acoes.flatMap((acao, n) =>
    soVaiLa(acao) ? [] : [tags.map((tag, i) => (deTodos(i) || doFeito(n, offsets[i]![0]) ? tag : nomes.indexOf('O')))],
  );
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
