/** What only the phone's page does. */
import { PHONE_BACK, PHONE_DISCLOSURE, PHONE_TODAY } from './dom-names.ts';
import { type PhoneFacts, tr } from './globals.ts';
import type { Page } from './page.ts';

/** The service is on in Android, and what it reads was agreed to: it does nothing before. */
export const seesApps = ({ acessibilidade, consentiu }: PhoneFacts): boolean => acessibilidade && consentiu !== false;

/** A dump that was never saved comes back; Accessibility switched on meanwhile is said once. */
export function phoneDuties(page: Page): () => void {
  const { brain, go, place, toast } = page;
  hearPhone(page);
  brain
    .despejoPendente?.()
    .then((text) => {
      if (!text) return;
      // The draft may already hold these words; adding them again would double them, so then the
      // tab is only shown.
      if (place.get().draft.includes(text)) go.show('capture');
      else go.returnWords(text);
      toast.offerNotice(tr('O que você tinha despejado não chegou a ser salvo. Deixei o texto aqui de volta.'));
      // Reported last, when the words are back in the draft.
      brain.despejoPendenteVisto?.();
    })
    .catch(() => {});

  let before: PhoneFacts | undefined;
  const look = async () => {
    if (document.hidden) return;
    const state = await brain.estadoDoCelular?.().catch(() => null);
    if (!state) return;
    const last = before;
    before = state;
    // The first look only sets the baseline, so a service that was already on isn't announced at
    // every start. Later looks go on only if it was off the time before.
    if (!last || seesApps(last)) return;
    if (!seesApps(state)) {
      // Agreed since the last look, but the service is still off.
      if (state.consentiu && !last.consentiu) go.showArea('phone'); // Android may have refused: what helps stands there
      return;
    }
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

function hearPhone({ brain, place }: Page): void {
  addEventListener(PHONE_DISCLOSURE, () => place.set({ disclosure: true }));
  addEventListener(PHONE_TODAY, () => place.set({ palette: false, view: 'now' }));
  // Each press takes away one layer, the topmost first. With the palette open over 'capture', the
  // first press closes the palette, the second goes to 'now', and the third calls `sair`.
  addEventListener(PHONE_BACK, () => {
    const { disclosure, palette, view } = place.get();
    // Going back out of the disclosure counts as a no, so the brain still gets an answer.
    if (disclosure) answerDisclosure({ brain, place }, false);
    else if (palette) place.set({ palette: false });
    else if (view !== 'now') place.set({ view: 'now' });
    else brain.sair?.();
  });
}

export function answerDisclosure({ brain, place }: Pick<Page, 'brain' | 'place'>, ok: boolean): void {
  // Closed before the answer is sent, so it goes away even if that call fails.
  place.set({ disclosure: false });
  brain.respostaAcessibilidade?.(ok).catch(() => {});
}
