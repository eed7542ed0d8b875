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
  writes: Pick<WriteThrough, 'tudoSalvo'>;
}

export function createPendingDump({ file, clock, savedAt, writes }: PendingOptions) {
  const dumps = new Set<{ text: string }>(); // one may be spoken while another is being read

  function write() {
    const texts = [...dumps].map(({ text }) => text);
    if (texts.length) writeFileSync(file, JSON.stringify({ texto: texts.join('\n'), em: clock(), varios: texts.length > 1 }));
    else rmSync(file, { force: true });
  }

  return {
    /** What an earlier start left is back on the screen, which keeps it like all that is typed. */
    async seen() {
      await writes.tudoSalvo();
      if (!dumps.size) write();
    },
    /** Answers once the day that holds the dump is on the disk: nobody hears "done" of words that the phone could still lose. */
    async during(text: string, save: () => Promise<DumpOutcome>): Promise<DumpOutcome> {
      const dump = { text };
      dumps.add(dump);
      write();
      const outcome = await save();
      if (outcome.ok) await writes.tudoSalvo();
      dumps.delete(dump);
      if (outcome.ok) write(); // else the file keeps it for the next start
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
