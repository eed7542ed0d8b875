/** The pixel look runs without the video card: the program reopens when the person's choice asks for the other kind of run. */
import { useEffect } from 'react';
import { tr } from './globals.ts';
import type { Page } from './page.ts';

export function useLookRun({ brain, toast }: Page, pixel: boolean): void {
  // a quick back and forth between the looks reopens nothing
  useEffect(() => {
    let stopped = false;
    let timer = setTimeout(async () => {
      const run = await brain.petLeveEstado?.().catch(() => null);
      if (stopped || !run) return;
      if (run.leve === pixel) return brain.setPetLeve?.(pixel); // a reopening that waits for its minute is off
      toast.offerNotice(tr('Trocando de roupinha… já volto.'));
      timer = setTimeout(() => brain.setPetLeve?.(pixel), 1400);
    }, 1500);
    return () => {
      stopped = true;
      clearTimeout(timer);
    };
  }, [pixel, brain, toast]);

  useEffect(() => {
    brain
      .petLeveEstado?.()
      .then((run) => run?.roupaNova && setTimeout(() => toast.offerNotice(tr('Roupinha nova!')), 900))
      .catch(() => {});
  }, [brain, toast]);
}
