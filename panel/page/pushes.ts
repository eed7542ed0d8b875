/** What the page hears from outside while it is open. Starts with the page and lasts as long. */
import type { PageData, PetLayout } from '../../desktop/contract.ts';
import { PHONE_BACK, PHONE_DISCLOSURE, PHONE_TODAY, RESTING, TEST_NOTICE, TEST_VOICE_PRESS } from './dom-names.ts';
import { tr } from './globals.ts';
import type { Page } from './page.ts';

export function hearPushes({ brain, actions, go, notices, toast, place, focus }: Page, setLayout: (layout: PetLayout) => void): void {
  brain.onPetRest?.((resting) => document.documentElement.classList.toggle(RESTING, Boolean(resting)));
  brain.onNudge?.((nudge) => {
    if (nudge?.kind !== 'focus-drift') return;
    go.close();
    notices.nudge(nudge);
  });
  // each of these means: the whole record may have changed
  brain.onCommitmentDetected?.(actions.refresh);
  brain.onCalendar?.(actions.refresh);
  brain.onDataChanged?.(actions.refresh);
  brain.onOpenSettings?.(() => go.showArea('privacy'));
  brain.onUpdateReady?.((version) => notices.versionReady(version || tr('nova versão')));
  brain.onUpdateInstalling?.(notices.versionInstalling);
  brain.onPetLayout?.((layout) => setLayout(sidesOf(layout)));

  addEventListener(TEST_NOTICE, (event) => toast.offerNotice(String((event as CustomEvent).detail ?? '')));
  addEventListener(TEST_VOICE_PRESS, go.listen);
  document.addEventListener('visibilitychange', () => document.hidden || focus.count());

  // phone only
  addEventListener(PHONE_DISCLOSURE, () => place.set({ disclosure: true }));
  addEventListener(PHONE_TODAY, () => place.set({ palette: false, view: 'now' }));
  addEventListener(PHONE_BACK, () => {
    const { disclosure, palette, view } = place.get();
    if (disclosure) answerDisclosure({ brain, place }, false);
    else if (palette) place.set({ palette: false });
    else if (view !== 'now') place.set({ view: 'now' });
    else brain.sair?.();
  });
}

export function answerDisclosure({ brain, place }: Pick<Page, 'brain' | 'place'>, ok: boolean): void {
  place.set({ disclosure: false });
  brain.respostaAcessibilidade?.(ok).catch(() => {});
}

export const sidesOf = (layout?: Partial<PetLayout> | PageData['petLayout'] | null): PetLayout => ({
  horizontal: layout?.horizontal === 'right' ? 'right' : 'left',
  vertical: layout?.vertical === 'below' ? 'below' : 'above',
});
