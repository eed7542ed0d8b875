/** What the radar found goes into the inbox, each task with its promise in the ledger: both are saved, or neither. */
import type { AddedTask, CapturedTask } from '../bridge/records/day.ts';
import type { Commitment } from '../bridge/records/promises.ts';
import type { TaskStore } from '../day/task-store.ts';
import { changeTogether } from '../files/kept-state.ts';
import type { Ledger } from '../promises/ledger.ts';
import { type CommitmentMetadata, FROM_RADAR, type PromisedTask } from '../promises/promises.ts';

/** Null when it couldn't be saved. A text that waits or is open already isn't added again. */
export function filePromises(
  { day, ledger }: { day: TaskStore; ledger: Ledger },
  tasks: CapturedTask[],
  about: CommitmentMetadata,
): { added: AddedTask[]; promises: Commitment[] } | null {
  const { changed: added, followed: promises } = changeTogether(
    day,
    () => day.addTasksDetailed(tasks, { origin: FROM_RADAR, to: 'inbox' }),
    ledger,
    (filed) => {
      const made = filed.map((task) => promiseOf(ledger, task, about));
      return made.every((promise) => promise !== null) && made;
    },
  );
  return added && { added, promises };
}

export const promiseOf = (ledger: Ledger, task: PromisedTask, about: CommitmentMetadata) =>
  ledger.createFromTask(task, { ...about, origin: FROM_RADAR, person: about.person || task.person, dueText: task.deadlineText });
