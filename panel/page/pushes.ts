/** What the page hears from outside while it is open. Starts with the page and lasts as long. */
import type { PageData, PetLayout } from '../../desktop/bridge/records/page.ts';
import { RESTING, TEST_NOTICE, TEST_VOICE_PRESS } from './dom-names.ts';
import { MOBILE, tr } from './globals.ts';
import type { Page } from './page.ts';

export function hearPushes({ brain, actions, go, notices, toast, focus }: Page, setLayout: (layout: PetLayout) => void): void {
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
  // where what was missing is switched on
  brain.onOpenSettings?.(() => go.showArea(MOBILE ? 'phone' : 'privacy'));
  brain.onUpdateReady?.((version) => notices.versionReady(version || tr('nova versão')));
  brain.onUpdateInstalling?.(notices.versionInstalling);
  brain.onPetLayout?.((layout) => setLayout(sidesOf(layout)));

  addEventListener(TEST_NOTICE, (event) => toast.offerNotice(String((event as CustomEvent).detail ?? '')));
  addEventListener(TEST_VOICE_PRESS, go.listen);
  document.addEventListener('visibilitychange', () => document.hidden || focus.count());
}

export const sidesOf = (layout?: Partial<PetLayout> | PageData['petLayout'] | null): PetLayout => ({
  horizontal: layout?.horizontal === 'right' ? 'right' : 'left',
  vertical: layout?.vertical === 'below' ? 'below' : 'above',
});
