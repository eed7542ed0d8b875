/*
 * Shows two correction counts from the settings state and has the main process clear them. The
 * summary it answers with goes back through `adopt`, which redraws the counts.
 */
import { useState } from 'react';
import { tr } from '../../page/globals.ts';
import { useValue } from '../../page/state.ts';
import type { Settings } from './settings.ts';

/** What Pevanto learned from the person's corrections; deleting it takes two clicks. */
export function Learned({ settings }: { settings: Settings }) {
  const { durationCorrections = 0, orderCorrections = 0 } = useValue(settings).choices.taskLearning;
  const [armed, setArmed] = useState(false);

  async function reset() {
    if (!armed) return setArmed(true);
    const answer = await settings.brain.resetTaskLearning?.().catch(() => null);
    // A missing method, a rejected call and a refusal all end here. `armed` stays true, so the
    // next click tries again without asking for a new confirmation.
    if (!answer?.ok) return settings.say('privacy', tr('não consegui apagar o aprendizado'), true);
    settings.adopt({ taskLearning: answer.summary });
    setArmed(false);
  }
  return (
    <div className="learned card">
      <b>{tr('Aprendizado pessoal local')}</b>
      <p>
        {durationCorrections} {tr('ajustes de duração ·')} {orderCorrections} {tr('ajustes de ordem. Fica somente neste computador.')}
      </p>
      <button type="button" className={armed ? 'btn small armed' : 'btn small'} onClick={reset}>
        {armed ? tr('confirmar exclusão') : tr('apagar aprendizado')}
      </button>
    </div>
  );
}
