/** "Desculpa, te mando amanhã": what this person waits for already stays one promise, and its new day waits to be confirmed. */
import { tr } from '../../panel/i18n.ts';
import type { CapturedTask } from '../bridge/records/day.ts';
import type { TaskStore } from '../day/task-store.ts';
import type { Ledger } from '../promises/ledger.ts';
import { cleanPerson } from '../promises/persons.ts';
import { clean } from '../promises/text.ts';

interface Stores {
  day: TaskStore;
  ledger: Ledger;
}

/** The tasks that are new; null when a new day couldn't be saved. */
export function withoutPutOff(
  stores: Stores,
  tasks: CapturedTask[],
  { person, message, confidence }: { person: string; message: string; confidence: number },
): CapturedTask[] | null {
  const fresh: CapturedTask[] = [];
  for (const task of tasks) {
    const isOne = tasks.filter(({ text }) => text === task.text).length === 1; // "terça e quinta" are two
    const known = isOne && openBefore(stores, task, person);
    if (!known) {
      fresh.push(task);
      continue;
    }
    const newDay = stores.ledger.proposeTransition({
      eventType: 'DEADLINE_CHANGE',
      relatedCommitmentId: known.id,
      message,
      confidence,
      explanation: tr('Esta mensagem pode mudar um compromisso aberto.'),
      dueText: task.deadline_text,
      due: task.due,
    });
    if (!newDay) return null;
  }
  return fresh;
}

function openBefore({ day, ledger }: Stores, task: CapturedTask, person: string) {
  const [who, text] = [cleanPerson(person || task.person), clean(task.text, 300)];
  if (!who || !task.due) return;
  return ledger.openCommitments().find((one) => {
    const place = one.text === text && one.person === who && day.getPlace(one.taskId);
    return place && place.list !== 'parked' && !place.record.done && place.record.due !== task.due;
  });
}
