/*
 * Takes a written message and sends it through the bridge. The text and the sending flag live in
 * `settings`, so they outlast this component, while the hint after a failure is local to it. The
 * field is read-only during sending, so that the success path can't empty out words typed
 * meanwhile.
 */
import { useState } from 'react';
import { Icon } from '../../icons/icon.tsx';
import { tr } from '../../page/globals.ts';
import { useValue } from '../../page/state.ts';
import type { AreaProps } from './areas.ts';
import { Status } from './controls.tsx';

const LONGEST = 5000; // what the form takes

export function FeedbackArea({ settings }: AreaProps) {
  const { feedback, sending } = useValue(settings);
  const [failed, setFailed] = useState(false);

  async function send() {
    // Spaces alone count as empty, but what is sent keeps its spaces.
    if (!feedback.trim()) return;
    settings.set({ sending: true });
    settings.say('feedback', tr('enviando…'));
    // A rejected call is turned into the same shape as a refusal, so one branch below handles
    // both; a missing method ends there too, with "?" as its error.
    const answer = await settings.brain.sendFeedback?.(feedback).catch((error: Error) => ({ ok: false, error: error.message }));
    if (answer?.ok) {
      settings.set({ feedback: '' });
      settings.keepTyped(); // also when the screen has closed meanwhile
      settings.say('feedback', tr('valeu! recebido ✓'));
    } else settings.say('feedback', tr('erro: {a}', { a: answer?.error || '?' }), true);
    setFailed(!answer?.ok);
    settings.set({ sending: false });
  }

  return (
    <>
      <p className="sub">{tr('o que tá bom, o que te irritou, uma ideia — vai direto pro desenvolvedor.')}</p>
      <textarea
        className="field"
        rows={6}
        spellCheck={false}
        maxLength={LONGEST}
        readOnly={sending}
        placeholder={tr('manda ver…')}
        value={feedback}
        onChange={(event) => settings.set({ feedback: event.target.value })}
      />
      <div className="after">
        <button type="button" className="btn accent wide" disabled={sending} onClick={send}>
          <Icon name="arrow" size={15} /> {tr('enviar feedback')}
        </button>
      </div>
      <Status settings={settings} area="feedback" />
      {failed && !sending && <p className="hint">{tr('Sua mensagem continua aqui; dá pra tentar de novo mais tarde.')}</p>}
    </>
  );
}
