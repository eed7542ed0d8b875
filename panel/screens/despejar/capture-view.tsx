/** "Despejar": a head that is too full empties itself here, typed or spoken, in any order. */
import { useEffect, useRef, useState } from 'react';
import { Icon } from '../../icons/icon.tsx';
import { brain, MOBILE, tr } from '../../page/globals.ts';
import type { Page } from '../../page/page.ts';
import { Spoken } from '../../page/spoken.tsx';
import { useValue } from '../../page/state.ts';
import { DoneView } from './done-view.tsx';
import { VoiceDump } from './voice-dump.tsx';

export function CaptureView({ page }: { page: Page }) {
  const { dump, notices, place, speech, store, voiceModel } = page;
  // A nonzero listen asks for the microphone; VoiceDump sets it back to 0 through onListening.
  const { draft, listen, shown } = useValue(place);
  const { phase, failed } = useValue(dump);
  const speaking = useValue(speech);
  const asking = useValue(voiceModel).phase !== 'idle';
  const local = useLocalReader();
  const { health } = useValue(store).data;
  // The value is dropped: the call is there to render again when notices change, because
  // notices.health is read below.
  useValue(notices);
  // biome-ignore lint/correctness/useExhaustiveDependencies: whoever goes to it again has more to say
  useEffect(() => dump.leave, [dump, shown]);
  // Leaving the dump when listen is set takes the screen from the result back to the box, so that
  // VoiceDump is mounted and can start the microphone.
  useEffect(() => {
    if (listen) dump.leave(); // somebody wants to say more
  }, [listen, dump]);
  const sorting = phase === 'sorting';
  // Any text in the draft brings the box back, even while the dump still counts as done.
  const done = phase === 'done' && !draft;
  const speechOver = speaking.phase === 'idle';
  // The box is free for typing only when nobody speaks, no model question or download is open,
  // nothing is being sorted and the result is not showing. Otherwise the focus would be pulled
  // away from those.
  const { box, readyToType } = useBox(draft.length, speechOver && !listen && !asking && !sorting && !done, shown);

  // This return stands below the hooks, which React needs to be called in the same order on each
  // render.
  if (done) return <DoneView page={page} local={local} />;
  // the pet says it too, until it is told "not now"
  const unsaved = sorting && !notices.health(health)?.unsaved && health.find((issue) => issue.unsaved);
  // Words still on their way from the microphone would miss the sorting, so the button waits for
  // them. Speech that runs over the pet does not hold it back.
  const wordsToCome = !speaking.overPet && !speechOver;
  return (
    <div className="panel-body capture">
      <h1 className="title">{tr('Despejar')}</h1>
      <p className="sub">{tr('Escreva ou fale sem preparar nem ordenar. Eu organizo; quem escolhe é você.')}</p>
      <div className="cap-box">
        <textarea
          className="cap-text field"
          aria-label={tr('Despejar')}
          spellCheck={false}
          placeholder={tr(
            'O que tá na sua cabeça hoje? Joga tudo do seu jeito, bagunçado. Ex.: terminar o relatório até as 18h, responder os emails parados…',
          )}
          ref={box}
          disabled={sorting}
          value={draft}
          onChange={(event) => place.set({ draft: event.target.value })}
        />
        <Spoken>{sorting && <Progress local={local} />}</Spoken>
      </div>
      <div className="cap-actions">
        <VoiceDump speech={speech} model={voiceModel} disabled={sorting} listen={listen} onListening={() => place.set({ listen: 0 })} />
        <button
          type="button"
          className="btn accent cap-go"
          disabled={sorting || wordsToCome}
          onClick={() => {
            // The focus has to move before organise, because the textarea is disabled while
            // sorting and a disabled field can't take it.
            readyToType();
            dump.organise();
          }}
        >
          <Icon name="spark" />
          {tr('organiza pra mim')}
        </button>
      </div>
      <p className="hint cap-note">
        <span className="badge">{tr('LOCAL')}</span>{' '}
        {local
          ? tr('o texto e a voz ficam no seu computador: quem lê é o Osterlo, aqui mesmo.')
          : tr('o texto e a voz ficam no seu computador: cada linha vira uma tarefa.')}
      </p>
      {unsaved && (
        <p className="problem cap-error" role="alert">
          {unsaved.text}
        </p>
      )}
      {failed && (
        <p className="problem cap-error" role="alert">
          {tr('Não consegui organizar agora. Sua anotação continua aqui; tente novamente.')}
        </p>
      )}
    </div>
  );
}

/** Whoever goes to Despejar begins to type; so does whoever gets their words back. On the phone that would bring the keyboard up. */
function useBox(end: number, free: boolean, shown: number) {
  const box = useRef<HTMLTextAreaElement>(null);
  const readyToType = () => {
    // A box that already has the focus is left alone, so the caret stays where the person put it.
    if (MOBILE || !box.current || box.current === document.activeElement) return;
    box.current.focus({ preventScroll: true });
    // end is the draft's length, so typing goes on behind the words that are already there.
    box.current.setSelectionRange(end, end);
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: only at the moment when the box is there for them
  useEffect(() => {
    // Runs when free or shown changes, not when end does; otherwise each typed letter would count
    // as a new arrival.
    if (free) readyToType();
  }, [free, shown]);
  return { box, readyToType };
}

/**
 * Stays false until the bridge says yes. Where despejoLocal is missing, the ?. skips the whole
 * chain, and a rejected call is swallowed, so both end in the wording for "not local".
 */
function useLocalReader(): boolean {
  const [local, setLocal] = useState(false);
  useEffect(() => {
    brain
      .despejoLocal?.()
      .then((is) => setLocal(Boolean(is)))
      .catch(() => {});
  }, []);
  return local;
}

/** The lines go by the clock; the last one stays until the day is saved. */
function Progress({ local }: { local: boolean }) {
  const lines = local
    ? [tr('lendo suas notas aqui no computador…'), tr('separando o que é de hoje…'), tr('guardando o que tem data ou é de outra pessoa…')]
    : [
        tr('lendo suas notas…'),
        tr('achando os projetos…'),
        tr('tirando um próximo passo de cada…'),
        tr('guardando o que tá com os outros…'),
      ];
  const [step, setStep] = useState(0);
  useEffect(() => {
    // No timer is set on the last line. At 520 ms a step, three lines reach it after about 1040 ms
    // and four after about 1560 ms.
    if (step >= lines.length - 1) return;
    const timer = setTimeout(() => setStep(step + 1), 520);
    // Clears the timer when the sorting ends early and this goes away.
    return () => clearTimeout(timer);
  }, [step, lines.length]);
  // The index is capped because the list can get shorter when local turns true late: step 3 of
  // four lines becomes index 2 of three.
  return (
    <div className="cap-veil">
      <p>
        <i className="spinner" />
        {lines[Math.min(step, lines.length - 1)]}
      </p>
    </div>
  );
}
