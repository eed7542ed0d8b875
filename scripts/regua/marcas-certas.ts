// What the rules make of dumps whose marks are all right, as if the model never erred: each thing missing is a rule's fault.
// `node scripts/run.mjs scripts/regua/marcas-certas.ts [--detalhe]` reads the marked dumps that the models are trained on.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { APP_DIR } from '../../desktop/files/paths.ts';
import { criarDespejoNeural } from '../../desktop/osterlo/despejo/despejo-neural.ts';
import { comoARedeVe } from '../../desktop/osterlo/despejo/janelas.ts';
import { INGLES, PORTUGUES } from '../../desktop/osterlo/despejo/lingua.ts';
import { semVoltas } from '../../desktop/osterlo/despejo/voltou-atras.ts';
import { lerJson } from '../../desktop/osterlo/leitor.ts';
import { osterloDir } from '../../desktop/osterlo/local-model.ts';
import { carregarTokenizador } from '../../desktop/osterlo/tokenizer.ts';
import { DIA_DE_REFERENCIA, dobrar } from './despejos.ts';
import { semMarcas } from './marcas.ts';

/**
 * The sign that opens a mark, and the name that follows "B-" or "I-" in the `tags` of
 * `cabeca.json`. The names must agree with that list, or a marked piece gets no high score at all.
 */
const TIPOS: Record<string, string> = { '[': 'HOJE', '<': 'OUTRA', '{': 'DATA', '^': 'PRAZO', '%': 'TEMPO' };
/** "[ ]" is a box to tick. */
const MARCADA = /\[[ x]?\]|\[([^\]\n]+)\]|<([^>\n]+)>|\{([^}\n]+)\}|\^([^^\n]+)\^|%([^%\n]+)%/g;
const UMA_JANELA = 190; // pieces; the marks are given for one window only

export async function main(args: string[]) {
  for (const lingua of ['pt', 'en'] as const) {
    const dir = osterloDir(lingua);
    const { comoTarefa } = lingua === 'en' ? INGLES : PORTUGUES;
    const verbos = lerJson(dir, 'verbos.json');
    const { tags } = lerJson(dir, 'cabeca.json') as { tags: string[] };
    const { encodePar } = carregarTokenizador(join(dir, 'tokenizer.json'));
    // Shared with `sessao`, whose `run` looks at no input and hands back whatever stands here. It
    // must therefore be filled for a dump before `despejar` is called on it.
    let saida: { dims: number[]; data: number[] };
    const sessao = { inputNames: [], outputNames: ['despejo'], run: async () => ({ despejo: saida }) };
    const leitor = await criarDespejoNeural(dir, { ort: { Tensor: Array } as any, sessao });
    // A line of comment is emptied but its line break stays, so one in the middle of a dump cuts
    // it in two at the split below.
    const despejos = readFileSync(join(APP_DIR, 'ml', 'modelo', lingua, 'despejos.txt'), 'utf8').replace(/^# .*$/gm, '');
    const nota = { coisas: 0, faltam: 0, sobram: 0 };
    for (const marcado of despejos.split(/\n\s*\n/)) {
      const { texto, marcas } = semMarcas(marcado.trim(), MARCADA);
      // A line break becomes one single character, so this step leaves the offsets of the pieces
      // where they were.
      const { offsets, seq } = encodePar('', comoARedeVe(texto).replaceAll('\n', '|'), Number.POSITIVE_INFINITY);
      if (!texto || offsets.length > UMA_JANELA || texto.split(/\s+/).length > 100) continue;
      if (semVoltas(texto, lingua === 'en' ? INGLES : PORTUGUES, DIA_DE_REFERENCIA()) !== texto) continue; // the marks would slip
      // Gives each piece the tag of the first mark it starts in. Inner marks come first in
      // `marcas`, so they win: in "[pagar a luz ^hoje^]" a piece at 0 gets B-HOJE, one at 8 I-HOJE
      // and one at 12 B-PRAZO. Pieces of no width, or outside the second text, get "O".
      const data = offsets.flatMap(([ini, fim], i) => {
        const marca = seq[i] === 1 && fim > ini ? marcas.find((m) => m.ini <= ini && ini < m.fim) : undefined;
        const tag = marca ? `${ini === marca.ini ? 'B' : 'I'}-${TIPOS[marca.sinal]}` : 'O';
        // One row of scores for each piece, laid end to end as `dims` says; 10 against 0 leaves no
        // doubt about the tag.
        return tags.map((nome) => (nome === tag ? 10 : 0));
      });
      saida = { dims: [1, offsets.length, tags.length], data };
      const { hoje, guardadas } = await leitor.despejar(texto, { hoje: DIA_DE_REFERENCIA() });
      const lidas = [...hoje, ...guardadas].map(({ text }) => text);
      // Deadlines and durations belong to a thing and are not looked for as lines of their own.
      // `dito` has already lost such inner marks.
      const coisas = marcas.filter(({ sinal }) => !'^%'.includes(sinal)).map(({ dito }) => dito);
      // A line that matches is taken out of `lidas`, so two equal things need two lines, and what
      // remains at the end are the lines too many. `splice` returns an array, which is truthy even
      // when empty, so a thing that was found is never listed as missing.
      const faltam = coisas.filter((coisa) => {
        const lida = lidas.findIndex((text) => [coisa, comoTarefa(coisa, verbos)].some((dita) => diz(text, dita)));
        return lida < 0 || !lidas.splice(lida, 1);
      });
      nota.coisas += coisas.length;
      nota.faltam += faltam.length;
      nota.sobram += lidas.length;
      if (args.includes('--detalhe') && faltam.length)
        console.log(`\n${texto}\n   falta: ${faltam.join(' | ')}\n   sobra: ${lidas.join(' | ')}`);
    }
    console.log(`${lingua}: de ${nota.coisas} coisas faltam ${nota.faltam}; ${nota.sobram} linhas a mais`);
  }
}

/** Whether a line holds most words of a thing; verbs may have changed their ends. */
function diz(linha: string, coisa: string): boolean {
  const palavras = (texto: string) => dobrar(texto).match(/[a-z][a-z0-9]{2,}/g) ?? [];
  // Only what stands before the first " — " is compared, so words after it can't make a match.
  const ditas = palavras(linha.split(' — ')[0]!);
  const querem = palavras(coisa);
  // Words are compared by their first four letters: "pagar" finds "pagamento". Of three words two
  // must be there, as 1.8 are needed; of two words both. A thing with no word of three letters
  // asks for nothing and takes the first line left.
  return querem.filter((w) => ditas.some((dita) => dita.startsWith(w.slice(0, 4)))).length >= querem.length * 0.6;
}
