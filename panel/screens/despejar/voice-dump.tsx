/** Speaking into Despejar's box: the microphone, and what is shown while somebody speaks. */
import { useEffect } from 'react';
import { MOBILE, tr } from '../../page/globals.ts';
import { Spoken } from '../../page/spoken.tsx';
import { useValue } from '../../page/state.ts';
import { takesFocus } from '../../page/takes-focus.ts';
import { MicIcon } from '../../voice/mic-icon.tsx';
import { Recording } from '../../voice/recording.tsx';
import type { Speech } from '../../voice/speech.ts';
import { megabytes, type VoiceModel } from '../../voice/voice-model.ts';

interface VoiceDumpProps {
  speech: Speech;
  model: VoiceModel;
  disabled: boolean;
  listen: number; // a new number switches the microphone on once; 0 = none
  onListening(): void; // the number was used
}

/**
 * Joins two state holders: the model, which says whether speech can be understood here, and the
 * speech itself. The words don't pass through this component; it shows states and forwards
 * presses.
 */
export function VoiceDump({ speech, model, disabled, listen, onListening }: VoiceDumpProps) {
  const said = useValue(speech);
  const { status, phase, progress, error: modelError, arrived } = useValue(model);
  // Speech over the pet counts as idle for what is drawn here, but free below still looks at the
  // real phase, so the button stays disabled meanwhile.
  const mine = said.overPet ? 'idle' : said.phase;
  const free = said.phase === 'idle' && phase === 'idle';
  // The microphone starts only if press() gives a truthy answer. Otherwise the model's phase
  // decides what appears, such as the consent card or the download.
  const start = () => model.press() && speech.start();

  // enter and leave come in pairs, and leaving the screen also tells the speech, so both have to
  // be called in the cleanup.
  useEffect(() => {
    model.enter();
    return () => {
      model.leave();
      speech.leave();
    };
  }, [model, speech]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a press counts once, as soon as it is known whether speech is there
  useEffect(() => {
    // With the status still unknown the number is kept, and the effect runs again when the status
    // arrives.
    if (!listen || !status) return;
    // Reported before anything starts, so that listen goes back to 0 and a later change of status
    // can't switch the microphone on again. The number is used up even when speech is unsupported
    // or busy.
    onListening();
    if (!status.supported) speech.cannotHear();
    else if (free && !disabled) start();
  }, [listen, status]);

  // Nothing is drawn until support is known. The effects above still run, so cannotHear can be
  // reached although no button exists.
  if (!status?.supported) return null;
  // A speech error goes before a model error, and either one hides the hint.
  const error = said.error || modelError;
  const hint = said.heard
    ? tr('Confira o texto antes de organizar. O áudio já foi apagado.')
    : arrived && tr('Pronto. Agora é só tocar em falar.');
  // Only the styling depends on this: it is truthy as soon as there is more to show than the bare
  // microphone button.
  const busy = mine !== 'idle' || phase !== 'idle' || error || hint;
  return (
    <div className={busy ? 'voice busy' : 'voice'}>
      <Spoken>{(mine === 'recording' || mine === 'working') && <Recording speech={speech} />}</Spoken>
      {mine !== 'recording' && mine !== 'working' && phase === 'idle' && (
        <button
          type="button"
          className="voice-mic"
          aria-label={tr('falar em vez de escrever')}
          title={MOBILE ? undefined : tr('falar em vez de escrever · o áudio fica no seu computador')}
          disabled={disabled || !free}
          onClick={start}
        >
          <MicIcon size={18} />
        </button>
      )}
      {phase === 'consent' && <Consent size={megabytes(status)} model={model} />}
      {phase === 'downloading' && <Download share={progress} model={model} />}
      {error && (
        <div className="voice-error" role="alert">
          <p className="problem">{error}</p>
          {said.unread.length > 0 && (
            <div className="row">
              <button type="button" className="btn small plain" onClick={speech.forgetUnread}>
                {tr('descartar')}
              </button>
              <button type="button" className="btn small" onClick={speech.readAgain}>
                {tr('tentar de novo')}
              </button>
            </div>
          )}
        </div>
      )}
      <Spoken>{!error && hint && <p className="voice-hint hint">{hint}</p>}</Spoken>
    </div>
  );
}

/**
 * Both buttons only call the model; the card disappears when its phase is no longer 'consent'.
 */
function Consent({ size, model }: { size: number; model: VoiceModel }) {
  return (
    <div className="voice-card card">
      <p>
        {tr('Pra entender sua voz')} <b>{tr('sem mandar o áudio pra lugar nenhum')}</b>
        {tr(', o Pevanto baixa um modelo de voz de')} <b>{size} MB</b>
        {tr(', uma vez só. Depois disso, tudo acontece aqui no seu computador.')}
      </p>
      <div className="row">
        <button type="button" className="btn small plain" ref={takesFocus} onClick={model.refuse}>
          {tr('agora não')}
        </button>
        <button type="button" className="btn small accent grow" onClick={model.download}>
          {tr('baixar agora')}
        </button>
      </div>
    </div>
  );
}

function Download({ share, model }: { share: number; model: VoiceModel }) {
  // share runs from 0 to 1: 0.424 gives 42. The text and the bar use the same rounded number, so
  // they can't disagree.
  const percent = Math.round(share * 100);
  return (
    <div className="voice-card card">
      <p>
        {tr('Baixando o modelo de voz…')} <b>{percent}%</b>
      </p>
      <progress className="voice-bar" max={100} value={percent} aria-label={tr('Baixando o modelo de voz…')} />
      <div className="row">
        <button type="button" className="btn small plain" onClick={model.cancel}>
          {tr('cancelar')}
        </button>
        <p className="grow">{tr('pode continuar usando o Pevanto enquanto isso.')}</p>
      </div>
    </div>
  );
}
