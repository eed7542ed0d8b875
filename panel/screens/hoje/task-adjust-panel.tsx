/*
 * Draws the panel that changes one task's length, priority or place. Choices are held as local
 * state and sent together by the save button, while the smaller buttons act at once. All of these
 * go through `closeWhen`, which closes the panel if the action resolves to true and keeps it open
 * with its choices if not.
 */
import { useState } from 'react';
import type { Task } from '../../../desktop/bridge/records/day.ts';
import type { DayActions } from '../../page/actions.ts';
import { matrixKey, matrixOptions } from '../../page/day-texts.ts';
import { tr } from '../../page/globals.ts';
import { takesFocus } from '../../page/takes-focus.ts';
import { Choices } from '../choices.tsx';
import { intoView } from '../into-view.ts';

interface Props {
  task: Task;
  /**
   * Decides whether the third small button wakes the task now or puts it off.
   */
  sleeps: boolean;
  actions: DayActions;
  close(): void;
}

/** One task's length, priority and place. */
export function TaskAdjustPanel({ task, sleeps, actions, close }: Props) {
  // none until one is chosen: what is saved counts as the person's word
  const [minutes, setMinutes] = useState<number>();
  // Undefined means untouched. The panel then shows the task's present value through `matrixKey`,
  // but that value isn't sent on save.
  const [priority, setPriority] = useState<string>();
  const [saving, setSaving] = useState(false);

  const options = matrixOptions();
  // Takes a promise that is already running. While it is pending the save button and the three
  // small ones are disabled, so a second press can't start another action; a false result enables
  // them again.
  const closeWhen = async (done: Promise<boolean>) => {
    setSaving(true);
    if (await done) close();
    else setSaving(false);
  };
  const save = () => {
    // With no priority chosen nothing is found and both fields stay undefined. Picking just 30
    // minutes sends a `timebox` of 30 and leaves importance and urgency undefined.
    const { importance, urgency } = options.find((o) => o.value === priority) ?? {};
    return closeWhen(actions.adjustTask(task.id, { timebox: minutes, importance, urgency }));
  };

  // The link back to the suggested length shows only while it differs from the length on display.
  // With 30 shown and 45 suggested, pressing it sets `minutes` to 45 and the link goes away;
  // nothing is saved until the save button is pressed.
  return (
    <section className="task-adjust card" ref={intoView}>
      <div className="card-head">
        {tr('Ajustar tarefa')}
        <button type="button" className="close" ref={takesFocus} aria-label={tr('fechar ajustes')} onClick={close}>
          ×
        </button>
      </div>
      <span className="label">{tr('duração que funciona para você')}</span>
      <Choices
        name={tr('duração que funciona para você')}
        options={[5, 15, 30, 60, 90].map((value) => ({ value, text: `${value}m` }))}
        value={minutes ?? task.timebox}
        choose={setMinutes}
      />
      {Number(task.modelTimebox) > 0 && task.modelTimebox !== (minutes ?? task.timebox) && (
        <button type="button" className="link" onClick={() => setMinutes(task.modelTimebox!)}>
          {tr('voltar à sugestão de')} {task.modelTimebox}m
        </button>
      )}
      {task.timeboxSource === 'learned' && <p className="hint">{tr('estimativa ajustada pelo que você corrigiu neste computador')}</p>}
      <span className="label">{tr('prioridade')}</span>
      <Choices name={tr('prioridade')} options={options} value={priority ?? matrixKey(task)} choose={setPriority} two />
      <div className="now-actions">
        <button type="button" className="btn small plain" disabled={saving} onClick={() => closeWhen(actions.moveToTop(task))}>
          {tr('colocar no topo')}
        </button>
        <button type="button" className="btn small plain" disabled={saving} onClick={() => closeWhen(actions.parkTask(task.id))}>
          {tr('guardar')}
        </button>
        <button
          type="button"
          className="btn small plain"
          disabled={saving}
          onClick={() => closeWhen(sleeps ? actions.wakeNow(task.id) : actions.notNow(task.id))}
        >
          {sleeps ? tr('trazer de volta agora') : tr('lembrar em 1h')}
        </button>
      </div>
      <button type="button" className="btn accent wide" disabled={saving} onClick={save}>
        {saving ? tr('salvando…') : tr('salvar ajustes')}
      </button>
    </section>
  );
}
