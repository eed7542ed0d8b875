/*
 * Draws a focus block as completed, as run out, or as a clock that runs or is paused. No state is
 * kept here: the block comes in through props, the buttons call the controls, and the next block
 * drawn shows the result. SprintView puts a hidden status line beside the visible part. That line
 * stays mounted while the part below it is swapped, so screen readers can announce the end of a
 * block.
 */
import { Icon } from '../../icons/icon.tsx';
import { stopwatch } from '../../page/day-texts.ts';
import type { FocusBlock, FocusBlockControls } from '../../page/focus-block.ts';
import { tr } from '../../page/globals.ts';

interface Props {
  block: FocusBlock;
  controls: FocusBlockControls;
}

/** One task, a clock and nothing else. */
export const SprintView = (props: Props) => (
  <>
    <p className="unseen" role="status">
      {props.block.completed ? tr('Tarefa concluída.') : props.block.finished && tr('Bloco encerrado.')}
    </p>
    <Block {...props} />
  </>
);

/**
 * completed is tested before finished, in the same order as in the status line, so a block with
 * both set is shown and announced as a completed task.
 */
function Block({ block, controls }: Props) {
  if (block.completed)
    return (
      <div className="sprint over">
        <p className="sprint-text">{block.text}</p>
        <h2 className="completed">{tr('Tarefa concluída.')}</h2>
      </div>
    );
  // Time running out doesn't complete the task, so the person decides here: stop, take another
  // block or complete it.
  if (block.finished)
    return (
      <div className="sprint over">
        <p className="sprint-text">{block.text}</p>
        <h2>{tr('Bloco encerrado.')}</h2>
        <p className="hint">{tr('O tempo terminou; a tarefa pode não ter terminado.')}</p>
        <div className="sprint-actions">
          <button type="button" className="btn" onClick={controls.stop}>
            {tr('guardar por agora')}
          </button>
          <button type="button" className="btn" onClick={controls.again}>
            {tr('mais um bloco')}
          </button>
        </div>
        <button type="button" className="btn accent wide" onClick={controls.complete}>
          {tr('concluí')}
        </button>
      </div>
    );

  // The part already used: with total 1500 and left 300 it is 1 - 0.2, so 80. A total of 0 gives 0
  // instead of a division by zero, whose NaN would be no valid width.
  const share = block.total ? Math.round((1 - block.left / block.total) * 100) : 0;
  // The clock text is filled up to five characters, so a text like "4:05" is shown as "04:05" and
  // doesn't change its width when the minutes drop to one digit.
  return (
    <div className="sprint compact">
      <div className="sprint-top">
        <span className="kicker">
          <Icon name="deadline" />
          {block.running ? tr('Foco') : tr('Foco · pausado')}
        </span>
        <button type="button" className="close" aria-label={tr('parar o foco')} onClick={controls.stop}>
          ×
        </button>
      </div>
      <div className={block.running ? 'sprint-clock' : 'sprint-clock paused'} role="timer">
        {stopwatch(block.left).padStart(5, '0')}
      </div>
      <div className="sprint-bar">
        <i style={{ width: `${share}%` }} />
      </div>
      <p className="sprint-text">{block.text}</p>
      <div className="sprint-actions">
        <button type="button" className="btn accent" onClick={controls.toggle}>
          {block.running ? tr('Pausar') : tr('Continuar')}
        </button>
        <button type="button" className="btn sprint-alt" onClick={controls.complete}>
          <Icon name="check" /> {tr('Feito')}
        </button>
        <button type="button" className="btn sprint-alt" onClick={controls.stop}>
          {tr('Parar')}
        </button>
      </div>
      <p className="hint">{block.running ? tr('um bloco. tô aqui com você.') : tr('pausado — volte quando quiser.')}</p>
    </div>
  );
}
