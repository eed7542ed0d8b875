/*
 * Draws the one line that shows how far a spoken recording has come, taking everything from the
 * state of the speech object passed in and keeping none of its own. While it records, two buttons
 * call that object's discard and finish; in other phases a spinner and a short text take their
 * place.
 */
import { stopwatch } from '../page/day-texts.ts';
import { tr } from '../page/globals.ts';
import { useValue } from '../page/state.ts';
import { takesFocus } from '../page/takes-focus.ts';
import type { Speech } from './speech.ts';

/** A live microphone is always in sight, with both ways out; then what becomes of the words. */
export function Recording({ speech }: { speech: Speech }) {
  const { phase, seconds, overPet } = useValue(speech);
  if (phase === 'recording')
    return (
      <div className="voice-line">
        <i className="live" />
        <span className="grow">
          {tr('gravando')} <span aria-hidden="true">{stopwatch(seconds)}</span>
        </span>
        <button type="button" className="btn small plain" onClick={speech.discard}>
          {tr('descartar')}
        </button>
        <button type="button" className="btn small accent" ref={takesFocus} onClick={speech.finish}>
          {tr('pronto')}
        </button>
      </div>
    );
  // Every phase but 'recording' lands here, so whoever mounts this decides whether it shows at
  // all.
  return (
    <p className="voice-line">
      <i className="spinner" />
      {phase === 'sorting'
        ? tr('organizando…')
        : overPet
          ? tr('escrevendo o que você falou…')
          : tr('transcrevendo aqui no seu computador…')}
    </p>
  );
}
