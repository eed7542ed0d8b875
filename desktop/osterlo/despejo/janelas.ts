/** A dump in windows that fit the model: whole lines and sentences, at most `MAX_PALAVRAS` words together. */
import type { Trecho } from '../tokenizer.ts';

export const MAX_PALAVRAS = 110; // the model learned from windows like these

interface Unidade {
  ini: number;
  fim: number;
  palavras: number[]; // where each word starts
}

export function _janelas(texto: string): Trecho[] {
  const janelas: Trecho[] = [];
  let cheias = 0;
  for (const u of unidades(texto).flatMap(emPedacos)) {
    const ultima = janelas.at(-1);
    if (ultima && cheias + u.palavras.length <= MAX_PALAVRAS) {
      ultima[1] = u.fim;
      cheias += u.palavras.length;
    } else {
      janelas.push([u.ini, u.fim]);
      cheias = u.palavras.length;
    }
  }
  return janelas;
}

/** Two halves of a window that holds more pieces than the model takes: cut between units, or else between words. */
export function metades(texto: string, [ini, fim]: Trecho): [Trecho, Trecho] | null {
  const dentro = texto.slice(ini, fim);
  const meio = dentro.length / 2;
  const perto = (cortes: number[]) => cortes.filter((c) => c > 0).sort((a, b) => Math.abs(a - meio) - Math.abs(b - meio))[0];
  const us = unidades(dentro);
  const corte = perto(us.slice(1).map((u) => u.ini)) ?? perto(us.flatMap((u) => u.palavras).slice(1));
  return corte
    ? [
        [ini, ini + corte],
        [ini + corte, fim],
      ]
    : null;
}

/** Lines and sentences; a sentence ends at its mark when a blank follows. */
function unidades(texto: string): Unidade[] {
  const cortes = [0, ...[...texto.matchAll(/[\r\n]+|(?<![.!?])[.!?]+\s+/g)].map((m) => m.index + m[0].length), texto.length];
  const lista: Unidade[] = [];
  for (let i = 1; i < cortes.length; i++) {
    const [ini, fim] = [cortes[i - 1]!, cortes[i]!];
    const palavras = [...texto.slice(ini, fim).matchAll(/\S+/g)].map((m) => ini + m.index);
    if (palavras.length) lista.push({ ini, fim, palavras });
  }
  return lista;
}

function emPedacos(u: Unidade): Unidade[] {
  const pedacos: Unidade[] = [];
  for (let i = 0; i < u.palavras.length; i += MAX_PALAVRAS) {
    pedacos.push({
      ini: i ? u.palavras[i]! : u.ini,
      fim: u.palavras[i + MAX_PALAVRAS] ?? u.fim,
      palavras: u.palavras.slice(i, i + MAX_PALAVRAS),
    });
  }
  return pedacos;
}

/** "(a) call mum (b) bins out" is a list, written on one line. */
export const comLetrasEmLinhas = (texto: string): string =>
  /(?:^|\s)\(?a\) /i.test(texto) && /\s\(?b\) /i.test(texto) ? texto.replace(/(?:^|[ \t]+)\(?[a-j]\) /gi, '\n').trimStart() : texto;

const PERGUNTA =
  /^\W*(?:cad[êe]|onde|quando|quem|qua(?:l|is)|quant[oa]s?|que horas|o que|por ?qu[eê]|pq|como|ser[áa]|where|when|who|what|why|which|how)(?!\p{L})/iu;
/** "academia???" is a task that somebody isn't sure of: the model reads it with a full stop, unless a question word begins it. */
const semInterrogacao = (texto: string): string =>
  texto.replace(/\?+/g, (marcas, posicao: number) => {
    const oracao = texto
      .slice(Math.max(0, posicao - MAIOR_PERGUNTA), posicao)
      .split(/[\r\n.!?,;]/)
      .at(-1)!;
    return PERGUNTA.test(oracao) ? marcas : '.'.repeat(marcas.length);
  });
const MAIOR_PERGUNTA = 200;

/** "buy: milk, eggs, soap" is one errand, as "buy milk, eggs, soap" is. */
const semDoisPontos = (texto: string): string => texto.replace(/^([ \t]*(?:comprar?|buy|get)):/gim, '$1 ');

/** A dump as the network sees it; each letter keeps its place. */
export const comoARedeVe = (texto: string): string => semInterrogacao(semDoisPontos(texto));
