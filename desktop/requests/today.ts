/** What the person does with today's list. */
import { tr } from '../../panel/i18n.ts';
import { errorText } from '../files/error-text.ts';
import { changeTogether } from '../files/kept-state.ts';
import type { Answers } from './answers.ts';
import type { Context, RequestHandlers } from './context.ts';

/**
 * Carries out changes to today's list and answers with `saved`, `refused` or `failed`. Ticking a
 * task and splitting it also change the ledger, through `changeTogether`; the other changes are
 * the day's alone. A split takes two requests: the first only suggests steps and stores nothing,
 * the second applies the steps it is given.
 */
export function todayRequests(c: Context, { saved, refused, failed }: Answers) {
  const { day, ledger, count, log } = c;
  return {
    'set-done'(id, done) {
      const { changed, refusedBy } = changeTogether(
        day,
        () => day.setDone(id, done),
        ledger,
        () => ledger.markTaskDone(id, done, 'user'),
      );
      if (!changed)
        return refused(refusedBy === day ? tr('não consegui salvar a alteração') : tr('não consegui atualizar o histórico da tarefa'));
      // Only ticking counts; unticking takes nothing back from the count.
      if (done) count('tasks_completed');
      return saved();
    },
    'task-update'(id, patch = {}) {
      const task = day.updateTask(id, patch);
      return task ? saved({ task }) : failed(tr('tarefa não encontrada'));
    },
    'task-reorder'(id, targetId = '', block = '', placement = 'before') {
      const task = day.reorderTask(id, targetId, block, placement);
      return task ? saved({ task }) : failed(tr('tarefa não encontrada'));
    },
    'today-arrange'(entries) {
      // No result and zero arranged tasks are both answered as a refusal, and neither counts as
      // use.
      const arranged = day.arrangeToday(entries)?.arranged;
      if (!arranged) return refused(tr('não consegui salvar a ordem'));
      count('priority_used');
      log('prioridades salvas', { tarefas: arranged });
      return saved({ arranged });
    },
    'snooze-task': (id, until) => (day.setSnoozedUntil(id, until) ? saved() : refused(tr('não consegui salvar o lembrete'))),
    'set-block': (id, block) => (day.setBlock(id, block) ? saved() : refused(tr('não consegui salvar o período'))),
    'task-park'(id) {
      const token = day.parkTask(id);
      return token ? saved({ token }) : failed(tr('tarefa não encontrada'));
    },
    async 'task-split-suggest'(id) {
      // The text, project and timebox sent to the cloud come from the stored task, not from the
      // page. An unknown id ends before the cloud is asked.
      const task = day.getTasks().find((one) => one.id === id);
      if (!task) return failed(tr('tarefa não encontrada'));
      try {
        const steps = await c.cloud.splitTask({ text: task.text, project: task.project, timebox: task.timebox });
        // No steps means that the service couldn't split it, as in a program without a cloud,
        // whose `splitTask` gives an empty list. A service that fails lands in the catch, with a
        // message about the connection.
        if (!steps.length) return failed(tr('não consegui quebrar essa agora'));
        log('split suggested', { steps: steps.length });
        return { ok: true, steps };
      } catch (error) {
        log('split ERRO', errorText(error));
        return failed(tr('não consegui quebrar agora — confira a conexão'));
      }
    },
    'task-split-apply'(id, steps) {
      // Looked up before the split, because the undo token has to hold the task as it was.
      const task = day.getTasks().find((one) => one.id === id)!;
      const { changed } = changeTogether(
        day,
        () => day.splitTaskInto(id, steps),
        ledger,
        (made) => {
          ledger.followTask(id, made.at(-1)!.id); // the promise is kept once the last step is done
          return true;
        },
      );
      if (!changed) return failed(tr('não consegui salvar os passos'));
      count('split_used');
      // `restorePromise` reads this kind of token: it takes the last of `steps` and gives its
      // promise back to `task`. With three steps, that is the third.
      return saved({ token: { kind: 'split' as const, task, steps: changed } });
    },
    'choose-today'(ids) {
      const choice = day.chooseToday(ids);
      if (!choice) return refused(tr('não consegui salvar a escolha'));
      // The log gets the numbers kept and parked and the day's load, without the tasks' texts.
      log('despejo escolhido', { ficaram: choice.kept, guardadas: choice.parked, carga: day.todayLoadNow() });
      return saved(choice);
    },
  } satisfies Partial<RequestHandlers>;
}
