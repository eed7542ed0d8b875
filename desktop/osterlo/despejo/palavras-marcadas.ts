/** From the network's mark for each piece of a word to one mark a word. */
import { maisVotado, type Palavra } from './coisa.ts';

/** A piece of a word with its numbers, one a tag. */
export interface Peca {
  ini: number;
  fim: number;
  valores: readonly number[];
}

/** Letters and digits with what holds them together: "wi-fi", "15:30", "km/h" (but not "pão/leite"), "R$ 1.250,00", "dr.ana@mail.com" */
const PALAVRA =
  /(?:https?:|www\.)\S+|w\/(?= )|(?<=[-–—] )(?![✅☑✔])\p{Extended_Pictographic}+|R\$ ?\d[\d.,]*\d|[\p{L}\p{N}£$€#@](?:[\p{L}\p{M}\p{N}_%&@]|[.,:](?=\d)|['’+-](?=[\p{L}\p{N}])|\/(?=\p{N}|\p{L}{1,2}(?!\p{L}))|\.(?=\p{Ll}))*/gu;

/** Links, and what isn't in Latin letters, go on with the word before them: the network can't read "хлеб". */
const LEGIVEL = /^(?!https?:|www\.)[\p{Script=Latin}\p{N}£$€#@]/u;

export function palavrasMarcadas(texto: string, pecas: readonly Peca[], tags: readonly string[]): Palavra[] {
  const tipos = tags.map((tag) => tag.slice(2));
  const fora = tags.indexOf('O');
  const maior = (valores: readonly number[], quais: (i: number) => boolean) => Math.max(...valores.filter((_, i) => quais(i)));
  let i = 0;
  let antes: Palavra | undefined;
  return Array.from(texto.matchAll(PALAVRA)).flatMap((m) => {
    const [ini, fim] = [m.index, m.index + m[0].length];
    while (i < pecas.length && pecas[i]!.fim <= ini) i++;
    const dela: Peca[] = [];
    for (let j = i; j < pecas.length && pecas[j]!.ini < fim; j++) dela.push(pecas[j]!);
    if (!dela.length) return [];
    const votos = dela.map(({ valores }) => tipos[valores.indexOf(Math.max(...valores))]!);
    const tipo = maisVotado(votos);
    const { valores } = dela[0]!;
    const abre = valores[tags.indexOf(`B-${tipo}`)]! - valores[tags.indexOf(`I-${tipo}`)]!;
    const quase = Math.max(...dela.map(({ valores }) => maior(valores, (k) => /HOJE|OUTRA|DATA/.test(tags[k]!)) - valores[fora]!));
    const p = { ini, fim, tipo, abre: tipo ? Math.max(0, abre) : 0, quase };
    if (!LEGIVEL.test(m[0])) {
      const segue = antes && !/[\r\n]/.test(texto.slice(antes.fim, ini));
      [p.tipo, p.abre] = segue ? [antes!.tipo, 0] : ['HOJE', 0];
    }
    antes = p;
    return [p];
  });
}
