// Finds sentences of the English exams in what the models are trained on:
// `node scripts/run.mjs ml/ingles/sobreposicao.ts [--limpar]`, the option taking the leaking lines out of the batches.
import { existsSync, readdirSync, writeFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import { APP_DIR } from '../../desktop/files/paths.ts';
import { batchesIn, isBlank, LOTES, linesOf, PROVAS, sentenceKey, wordCount } from './lotes.ts';

/** Sentences of a public collection of e-mails; not everybody has it. */
const EMAILS = join(APP_DIR, 'data', 'emails-publicos', 'prova.jsonl');
/** What the shipped models were trained on. */
const TEXTOS = join(APP_DIR, 'ml', 'modelo', 'en');

export function main(
  args: string[],
  { lotes = LOTES, provas = PROVAS, emails = EMAILS, textos = TEXTOS, log = console.log as (line: string) => unknown } = {},
): number {
  for (const folder of [lotes, provas]) if (!existsSync(folder)) throw new Error(`no folder ${folder}`);
  const training = new Map<string, string>([...trainerTexts(textos), ...batchesIn(lotes).flatMap(sentencesWithName)]);
  const long = [...training].filter(([sentence]) => wordCount(sentence) >= 8);
  const forbidden = new Set<string>();
  let leaks = 0;

  for (const exam of [...batchesIn(provas), ...(existsSync(emails) ? [emails] : [])]) {
    const name = basename(exam);
    let found = 0;
    const leak = (what: string) => {
      found++;
      log(`${name}:${what}`);
    };
    for (const [index, line] of writtenLines(exam).entries())
      for (const sentence of sentencesOf(line)) {
        forbidden.add(sentence);
        const batch = training.get(sentence);
        if (batch) leak(`${index + 1} is also in ${batch}`);
        if (wordCount(sentence) <= 40) continue; // more is a whole e-mail, which may hold what somebody trained on
        for (const [inside, from] of long) {
          if (!sentence.includes(inside)) continue;
          forbidden.add(inside);
          leak(`${index + 1} contains a sentence of ${from}`);
        }
      }
    log(`${name}: ${found} sentences also in a training batch`);
    leaks += found;
  }
  if (!args.includes('--limpar')) return leaks ? 1 : 0;
  if (leaks) for (const batch of batchesIn(lotes)) clean(batch, forbidden, log);
  return 0;
}

const writtenLines = (file: string) => linesOf(file).filter((line) => !isBlank(line));

/** Short replies repeat by nature, so only sentences of five words or more count; a row of the conversation loses its speaker. */
function sentencesOf(line: string): string[] {
  const { msg, text, ctx } = JSON.parse(line);
  const rows = (Array.isArray(ctx) ? ctx : []).map((row) => String(row).replace(/^[^:\n]{1,40}: /, ''));
  return [msg ?? text, ...rows].map(sentenceKey).filter((sentence) => wordCount(sentence) >= 5);
}

const sentencesWithName = (batch: string): [string, string][] =>
  writtenLines(batch).flatMap((line) => sentencesOf(line).map((sentence): [string, string] => [sentence, basename(batch)]));

/** Plain texts with marks around their parts; `prova.txt` isn't trained on. */
const trainerTexts = (folder: string): [string, string][] =>
  existsSync(folder)
    ? readdirSync(folder)
        .filter((name) => name !== 'prova.txt')
        .flatMap((name) =>
          linesOf(join(folder, name)).map((line): [string, string] => [sentenceKey(line.replace(/[*_~^%[\]<>{}]/g, '')), name]),
        )
        .filter(([sentence]) => wordCount(sentence) >= 5)
    : [];

function clean(batch: string, forbidden: Set<string>, log: (line: string) => unknown) {
  const lines = writtenLines(batch);
  const kept = lines.filter((line) => !sentencesOf(line).some((sentence) => forbidden.has(sentence)));
  if (kept.length === lines.length) return;
  writeFileSync(batch, kept.map((line) => `${line}\n`).join(''));
  log(`${basename(batch)}: removed ${lines.length - kept.length} line(s)`);
}
