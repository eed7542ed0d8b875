/** What the page does by itself when its state changes. */
import { useEffect, useState } from 'react';
import type { PetLayout } from '../../desktop/contract.ts';
import { countUse, localDayKey } from './day-texts.ts';
import { RETRO } from './dom-names.ts';
import { MOBILE, petAPI, tr } from './globals.ts';
import type { Look } from './look.ts';
import type { Page } from './page.ts';
import { hearPushes, sidesOf } from './pushes.ts';
import { useReleaseOnce } from './release-once.ts';
import { useValue } from './state.ts';

/** Subscribes once; answers the side that the panel opens toward. */
export function usePushes(page: Page): PetLayout {
  const [layout, setLayout] = useState(() => sidesOf(page.store.get().data.petLayout));
  useEffect(() => hearPushes(page, setLayout), [page]);
  return layout;
}

export function useDuties(page: Page, look: Look): void {
  const { brain, clock, notices, review, store, toast } = page;
  const { open } = useValue(page.place);
  const { now } = useValue(clock);
  const { block } = useValue(page.focus);
  const { tour } = useValue(notices);
  const { health } = useValue(store).data;

  useEffect(() => {
    petAPI.panelState?.(open);
    if (open) brain.refreshCalendar?.().catch(() => {});
    return clock.run(open);
  }, [open, brain, clock]);

  // also says "no block" after a reload, so that nobody waits for one that is gone
  const running = Boolean(block?.running);
  useEffect(() => brain.setFocusSession?.(running), [running, brain]);

  const day = localDayKey(now);
  useEffect(() => review.newDay(day), [day, review]);
  useEffect(() => notices.forgetHealed(health), [health, notices]);
  useReleaseOnce(page, tour >= 0);

  document.documentElement.classList.toggle(RETRO, !look.pet3d); // the icons ask for it as they are drawn
  // biome-ignore lint/correctness/useExhaustiveDependencies: once a start, with the look it began with
  useEffect(() => countUse(`look_${look.kind.startsWith('luna') ? 'luna' : 'pevanto'}_${look.pet3d ? '3d' : 'pixel'}`), []);

  // The pixel look runs without the video card: the program reopens when the person's choice asks for the other kind of run.
  useEffect(() => {
    let timer = setTimeout(async () => {
      const run = await brain.petLeveEstado?.().catch(() => null);
      if (stopped || !run || run.leve === look.pixelWish) return;
      toast.offerNotice(tr('Trocando de roupinha… já volto.'));
      timer = setTimeout(() => brain.setPetLeve?.(look.pixelWish), 1400);
    }, 1500);
    let stopped = false;
    return () => {
      stopped = true;
      clearTimeout(timer);
    };
  }, [look.pixelWish, brain, toast]);
  useEffect(() => {
    brain
      .petLeveEstado?.()
      .then((run) => run?.roupaNova && setTimeout(() => toast.offerNotice(tr('Roupinha nova!')), 900))
      .catch(() => {});
  }, [brain, toast]);

  useEffect(() => {
    const onKey = (event: KeyboardEvent) => {
      if (!(event.ctrlKey || event.metaKey) || event.shiftKey || event.altKey || event.key.toLowerCase() !== 'k') return;
      event.preventDefault();
      page.go.palette();
    };
    addEventListener('keydown', onKey);
    return () => removeEventListener('keydown', onKey);
  }, [page]);

  useEffect(() => (MOBILE ? phoneDuties(page) : undefined), [page]);
}

/** A dump that was never saved comes back; Accessibility switched on meanwhile is said once. */
function phoneDuties({ brain, go, place, toast }: Page): () => void {
  brain
    .despejoPendente?.()
    .then((text) => {
      if (!text) return;
      if (place.get().draft.includes(text)) go.show('capture');
      else go.returnWords(text);
      toast.offerNotice(tr('O que você tinha despejado não chegou a ser salvo. Deixei o texto aqui de volta.'));
      brain.despejoPendenteVisto?.();
    })
    .catch(() => {});

  let before: boolean | undefined;
  const look = async () => {
    if (document.hidden) return;
    const state = await brain.estadoDoCelular?.().catch(() => null);
    if (!state) return;
    const switchedOn = before === false && state.acessibilidade;
    before = state.acessibilidade;
    if (!switchedOn) return;
    const settings = await brain.getSettings?.().catch(() => null);
    toast.offerNotice(
      settings?.radarConsent
        ? tr('Radar ligado. Quando você prometer algo numa conversa, eu pergunto aqui.')
        : tr('Acessibilidade ligada. O pet flutuante e o aviso de distração já funcionam.'),
    );
  };
  look();
  document.addEventListener('visibilitychange', look);
  return () => document.removeEventListener('visibilitychange', look);
}
