/** A dump is on the phone's disk before anything reads it, until the day that holds it is saved. */
import { readFileSync, rmSync, writeFileSync } from 'node:fs';
import type { DumpOutcome } from '../../desktop/bridge/records/day.ts';
import { DAY } from '../../desktop/time/durations.ts';
import type { WriteThrough } from './gravacoes.ts';

const GIVEN_BACK_MS = DAY;

interface PendingOptions {
  file: string;
  clock: () => number;
  savedAt: () => number; // when the day last took a dump in
  writes: Pick<WriteThrough, 'terminadas' | 'quantosNaoSalvos'>;
}

export function createPendingDump({ file, clock, savedAt, writes }: PendingOptions) {
  let dumps: { text: string; inDay: boolean }[] = []; // one may be spoken while another is being read
  let wasSeen = false; // what an earlier start left: it is back on the screen

  function write() {
    const kept = { texto: dumps.map(({ text }) => text).join('\n'), em: clock(), varios: dumps.length > 1 };
    if (dumps.length) writeFileSync(file, JSON.stringify(kept));
    else rmSync(file, { force: true });
  }

  /** Once everything else that was changed lies on the disk; asked again when a failing one has recovered. */
  async function letGo(): Promise<void> {
    await writes.terminadas();
    if (writes.quantosNaoSalvos() || !(wasSeen || dumps.length)) return;
    dumps = dumps.filter(({ inDay }) => !inDay);
    write();
    wasSeen = false;
  }

  return {
    letGo,
    seen() {
      wasSeen = true;
      void letGo();
    },
    async during(text: string, save: () => Promise<DumpOutcome>): Promise<DumpOutcome> {
      const dump = { text, inDay: false };
      dumps.push(dump);
      write();
      const outcome = await save();
      dump.inDay = outcome.ok;
      if (outcome.ok) void letGo();
      else dumps = dumps.filter((one) => one !== dump); // the file keeps it for the next start
      return outcome;
    },
    /** What an earlier start left behind; "" when there is nothing, or it is too old to mean today. */
    text(): string {
      try {
        const { texto, em, varios } = JSON.parse(readFileSync(file, 'utf8'));
        const wasSaved = !varios && savedAt() >= em; // the app ended before it could let go
        return !wasSaved && clock() - em < GIVEN_BACK_MS ? String(texto ?? '').trim() : '';
      } catch {
        return '';
      }
    },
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
