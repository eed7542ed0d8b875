/** A dump is on the phone's disk before anything reads it, until the day that holds it is saved. */
import { readFileSync, rmSync, writeFileSync } from 'node:fs';
import type { DumpOutcome } from '../../desktop/contract.ts';

const GIVEN_BACK_MS = 24 * 60 * 60 * 1000;

export function createPendingDump(file: string, clock: () => number) {
  let unsaved: string[] = []; // one that is spoken while another is being read

  function write() {
    if (unsaved.length) writeFileSync(file, JSON.stringify({ texto: unsaved.join('\n'), em: clock() }));
    else rmSync(file, { force: true });
  }

  return {
    async during(text: string, save: () => Promise<DumpOutcome>): Promise<DumpOutcome> {
      unsaved.push(text);
      write();
      const outcome = await save();
      unsaved = unsaved.filter((one) => one !== text);
      if (outcome.ok) write(); // else the words stay for the next start
      return outcome;
    },
    /** What an earlier start left behind; "" when there is nothing, or it is too old to mean today. */
    text(): string {
      try {
        const { texto, em } = JSON.parse(readFileSync(file, 'utf8'));
        return clock() - em < GIVEN_BACK_MS ? String(texto ?? '').trim() : '';
      } catch {
        return '';
      }
    },
    forget: () => rmSync(file, { force: true }),
  };
}

const END = /(?<=[.!?;])\s+(?=\S)/;
const bare = (text: string) =>
  text
    .trim()
    .replace(/[.;]+$/, '')
    .trim();

/** What is spoken comes as one paragraph: without a model each of its sentences is a task. */
export const linhasDoDespejo = (dump: string): string[] =>
  dump
    .split(/[\r\n]+/)
    .flatMap((line) => sentences(line.trim()))
    .filter(Boolean);

function sentences(line: string): string[] {
  const found: string[] = [];
  let begun = ''; // "A. comprar pão": a letter alone is no task
  for (const piece of line.split(END)) {
    begun = begun ? `${begun} ${piece}` : piece;
    if (bare(begun).length < 2) continue;
    found.push(bare(begun));
    begun = '';
  }
  if (begun) found.push([found.pop(), begun].filter(Boolean).join(' '));
  return found;
}
