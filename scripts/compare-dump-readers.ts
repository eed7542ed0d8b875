// What the model and the rules alone make of Portuguese brain dumps:
// `node scripts/run.mjs scripts/compare-dump-readers.ts FILE`, with an empty line between two dumps.
import { readFileSync } from 'node:fs';
import { criarDespejoNeural } from '../desktop/osterlo/despejo/despejo-neural.ts';
import type { DumpResult } from '../desktop/osterlo/despejo/resultado.ts';
import { ARQUIVOS, criarLeitor, lerJson } from '../desktop/osterlo/leitor.ts';
import { despejar } from './regua/despejo-regras.ts';

const [file] = process.argv.slice(2);
if (!file) throw new Error('Name a file of dumps');
const folder = 'vendor/osterlo';
/**
 * The model and the reader are loaded once, before the loop, and serve every dump.
 */
const model = await criarDespejoNeural(folder);
const { ler } = await criarLeitor(folder);
const verbos = lerJson(folder, ARQUIVOS.verbos);

/**
 * Both readers' results pass through here, so their blocks compare line by line. A timebox of 0 is
 * left out. prazo has to be a string: when it is falsy its own value is printed, which only for an
 * empty one is nothing.
 */
const lines = ({ hoje, guardadas, ignorados }: DumpResult) => [
  ...hoje.map((t) => `  today    ${t.text}${t.prazo && ` (${t.prazo})`}${t.timebox_min ? `, ${t.timebox_min} min` : ''}`),
  ...guardadas.map((t) => `  later    ${t.text} (${t.due || t.por})`),
  ...ignorados.map((t) => `  nothing  ${t.text} (${t.por})`),
];
// Blank lines that hold spaces also separate, and several in a row count as one gap. Gaps at the
// start or end of the file leave empty pieces, skipped below.
for (const dump of readFileSync(file, 'utf8').split(/\n\s*\n/)) {
  if (!dump.trim()) continue;
  console.log(
    [dump.trim(), ' model', ...lines(await model.despejar(dump)), ' rules', ...lines(await despejar(dump, { ler, verbos })), ''].join('\n'),
  );
}
