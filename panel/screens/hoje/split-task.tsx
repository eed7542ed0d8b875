/*
 * Offers to break one task into steps and walks through asking, reviewing and saving. A single
 * `phase` value decides what is drawn: a lone button when idle, otherwise a card with a spinner,
 * the steps or an error. The steps come from `brain.suggestSplit` and are held only in the review
 * phase; accepting hands them to `actions.splitTask`.
 */
import { useState } from 'react';
import type { SplitStep, Task } from '../../../desktop/bridge/records/day.ts';
import type { DayActions } from '../../page/actions.ts';
import { type PageBrain, tr } from '../../page/globals.ts';
import { intoView } from '../into-view.ts';

/**
 * The steps exist only in `review` and the text only in `error`, so neither can be read in a phase
 * it doesn't belong to.
 */
type Phase = { at: 'idle' | 'loading' } | { at: 'review'; steps: SplitStep[] } | { at: 'error'; text: string };

/** A task that looks big can be broken into steps to start from. Nothing changes before they are accepted. */
export function SplitTask({ task, brain, actions }: { task: Task; brain: PageBrain; actions: DayActions }) {
  const [phase, setPhase] = useState<Phase>({ at: 'idle' });
  // Uses `||`, so an empty error text also falls back to the plain sentence.
  const fail = (text: string | undefined, plain: string) => setPhase({ at: 'error', text: text || plain });

  async function suggest() {
    setPhase({ at: 'loading' });
    try {
      // `suggestSplit` is optional. Where it is absent the answer is undefined and the error phase
      // follows, the same as for an answer that isn't `ok`; a call that throws ends there too,
      // through the catch.
      const answer = await brain.suggestSplit?.(task.id);
      if (answer?.ok) setPhase({ at: 'review', steps: answer.steps ?? [] });
      else fail(answer?.error, tr('não consegui quebrar agora'));
    } catch (error) {
      fail((error as Error)?.message, tr('não consegui quebrar agora'));
    }
  }
  async function accept(steps: SplitStep[]) {
    setPhase({ at: 'loading' });
    const answer = await actions.splitTask(task.id, steps);
    // Going to `loading` has already dropped the review phase and its steps. Trying again after a
    // failed save therefore asks for a new suggestion.
    if (!answer?.ok) fail(answer?.error, tr('não consegui salvar'));
  }

  if (phase.at === 'idle')
    return (
      <button
        type="button"
        className="split-offer"
        data-tip={tr('posso sugerir por onde começar; o texto da tarefa vai pra internet')}
        onClick={suggest}
      >
        {tr('parece grande — quebrar em passos')}
      </button>
    );
  // The key changes with the phase, so React mounts a new section each time and `intoView` runs
  // again. With one lasting element the ref would run once, and a taller review could end up below
  // the visible part.
  return (
    <section className="split card" aria-live="polite" key={phase.at} ref={intoView}>
      {phase.at === 'loading' && (
        <p className="voice-line">
          <i className="spinner" /> {tr('pensando em por onde começar…')}
        </p>
      )}
      {phase.at === 'review' && (
        <>
          <b>{tr('Começa por aqui:')}</b>
          <ol>
            {phase.steps.map((step, i) => (
              <li key={step.text}>
                <span>{i + 1}</span>
                <span>{step.text}</span>
                {step.timebox_min > 0 && <small>{step.timebox_min} min</small>}
              </li>
            ))}
          </ol>
          <Answers
            no={tr('agora não')}
            yes={tr('usar esses passos')}
            onNo={() => setPhase({ at: 'idle' })}
            onYes={() => accept(phase.steps)}
          />
        </>
      )}
      {phase.at === 'error' && (
        <>
          <p>{phase.text}</p>
          <Answers no={tr('fechar')} yes={tr('tentar de novo')} onNo={() => setPhase({ at: 'idle' })} onYes={suggest} />
        </>
      )}
    </section>
  );
}

function Answers({ no, yes, onNo, onYes }: { no: string; yes: string; onNo(): void; onYes(): void }) {
  return (
    <div className="row after">
      <button type="button" className="btn plain" onClick={onNo}>
        {no}
      </button>
      <button type="button" className="btn accent grow" onClick={onYes}>
        {yes}
      </button>
    </div>
  );
}
