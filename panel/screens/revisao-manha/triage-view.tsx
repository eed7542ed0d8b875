/*
 * Shows one carried task with its age and hands the person's choice back through callbacks.
 * Nothing is stored here: the caller passes the task together with its place in the queue, and the
 * next one arrives as new props.
 */
import type { Task } from '../../../desktop/bridge/records/day.ts';
import { daysLeftOpen } from '../../page/day-texts.ts';
import { tr } from '../../page/globals.ts';
import type { ReviewChoice } from '../../page/morning-review.ts';
import { Dot } from '../dot.tsx';

interface Props {
  task: Task;
  /**
   * Counted from zero and raised by one for display: index 0 of 4 reads 1/4.
   */
  index: number;
  count: number;
  /**
   * Receives fixed values such as 'hoje' or 'guardar'. Only the button labels go through tr, so
   * the choice stays the same in either language.
   */
  act(choice: ReviewChoice): void;
  later(): void;
}

/** Yesterday's leftovers, one at a time. */
export function TriageView({ task, index, count, act, later }: Props) {
  const days = daysLeftOpen(task);
  // From the third day on the text advises a calm decision and the remove link loses its calm
  // look. With 2 days the count is shown without that advice; with 1 or less the text says it was
  // left from yesterday.
  const stale = days >= 3;
  return (
    <div className="triage">
      <div className="triage-top">
        <span>
          {tr('pendências ·')} {index + 1}/{count}
        </span>
        <button type="button" className="triage-later" onClick={later}>
          {tr('revisar depois')}
        </button>
      </div>
      <section className="card" aria-live="polite">
        <span className="tag">
          <Dot tint={task.tint} />
          <span className="few-lines">{task.splitFrom || (task.project === 'Geral' ? tr('Geral') : task.project)}</span>
        </span>
        <h1 className="triage-text">{task.text}</h1>
        <p className={stale ? 'roll stale' : 'roll'}>
          {days > 1 ? tr('está aqui há {a} dias', { a: days }) : tr('ficou de ontem')}
          {stale && <span> {tr('— vale decidir com calma')}</span>}
        </p>
      </section>
      <div className="triage-actions">
        <button type="button" className="btn accent" onClick={() => act('hoje')}>
          {tr('hoje')}
        </button>
        <button type="button" className="btn" onClick={() => act('guardar')}>
          {tr('guardar')}
        </button>
        <button type="button" className="btn" onClick={() => act('feito')}>
          {tr('já fiz')}
        </button>
      </div>
      <p className="hint">
        {tr('Hoje mantém no plano. Guardar tira da frente sem perder. Já fiz conta como feita hoje.')}{' '}
        <button type="button" className={stale ? 'link' : 'link calm'} onClick={() => act('remover')}>
          {tr('remover')}
        </button>
      </p>
    </div>
  );
}
