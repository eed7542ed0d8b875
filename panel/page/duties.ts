/** What the page does by itself when its state changes. */
import { useEffect, useState } from 'react';
import type { PetLayout } from '../../desktop/bridge/records/page.ts';
import { countUse, localDayKey } from './day-texts.ts';
import { RETRO } from './dom-names.ts';
import { MOBILE, petAPI } from './globals.ts';
import type { Look } from './look.ts';
import { useLookRun } from './look-run.ts';
import type { Page } from './page.ts';
import { phoneDuties } from './phone.ts';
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
  const { brain, clock, notices, review, store } = page;
  const { open } = useValue(page.place);
  const { now } = useValue(clock);
  const { block } = useValue(page.focus);
  const { tour } = useValue(notices);
  const { health } = useValue(store).data;

  useEffect(() => {
    petAPI.panelState?.(open);
    if (open) brain.refreshCalendar?.().catch(() => {});
    else review.leave();
    return clock.run(open);
  }, [open, brain, clock, review]);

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

  useLookRun(page, look.pixelWish);

  useEffect(() => listenToKeys(page), [page]);
  useEffect(() => (MOBILE ? phoneDuties(page) : undefined), [page]);
}

/** Ctrl+K searches; Ctrl+Z takes back what the notice offers, which is far away for the keyboard and soon gone. */
function listenToKeys({ go, toast }: Page): () => void {
  const onKey = (event: KeyboardEvent) => {
    if (!(event.ctrlKey || event.metaKey) || event.shiftKey || event.altKey) return;
    const key = event.key.toLowerCase();
    const typing = (event.target as Element).matches?.('input, textarea');
    const act = key === 'k' ? () => go.palette() : key === 'z' && !typing && toast.get().notice?.undo ? toast.undo : null;
    if (!act) return;
    event.preventDefault();
    if (!event.repeat) act();
  };
  addEventListener('keydown', onKey);
  return () => removeEventListener('keydown', onKey);
}
