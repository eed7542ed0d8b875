/**
 * How long a change of the ledger with its save takes at its caps, with records as long as they can be, and how long a
 * look that changes nothing: `node scripts/run.mjs scripts/measure/measure-ledger.ts`. Ends with 1 when one takes 60 ms or more.
 */
import { mkdtempSync, rmSync, statSync } from 'node:fs';
import { join, resolve } from 'node:path';
import type { Task } from '../../desktop/bridge/records/day.ts';
import { createTaskStore } from '../../desktop/day/task-store.ts';
import { both } from '../../desktop/files/kept-state.ts';
import { createLedger } from '../../desktop/promises/ledger.ts';
import { MAX_COMMITMENTS, MAX_EVENTS } from '../../desktop/promises/records.ts';

/**
 * Compared with the median of each measurement, not with its slowest run.
 */
const LIMIT_MS = 60;
// on the disk that holds the project: a temporary folder may lie in memory
const folder = mkdtempSync(resolve('node_modules', '.measure-'));
const file = join(folder, 'commitments.json');
const ledger = createLedger({ file });

let n = 0;
/**
 * The counter runs on over all calls, so successive records get different words: 5 gives `waaaa5`.
 * After 2,600 words the row starts again.
 */
const words = (letters: number) => Array.from({ length: letters / 8 }, () => `w${(n++ % 2600).toString(36).padStart(5, 'a')}`).join(' ');
const taskOf = (i: number) => ({ id: `c${i}`, text: words(300) }) as Task;
const tasks = Array.from({ length: MAX_COMMITMENTS }, (_, i) => taskOf(i));
// Fills the ledger in one change of its state instead of one call per promise. The ids follow a
// pattern, task `c7` and promise `co_c7`, by which the measurements below find their records.
ledger.kept.note((state) => {
  for (const { id, text } of tasks) {
    state.commitments.push({
      ...{ id: `co_${id}`, taskId: id, text, action: text, object: words(200), person: words(100), company: '', source: words(180) },
      ...{ ownership: 'me', status: 'promised', dueAt: null, dueText: '', confidence: 0.9, reviewStatus: 'pending', createdAt: 1 },
      ...{ updatedAt: 1, evidence: words(500), origin: 'commitment-radar', modelText: text },
    });
  }
  for (let i = 0; i < MAX_EVENTS; i++) {
    // The events are spread over the first 500 promises: event 501 belongs to `co_c1`.
    state.events.push({
      ...{ id: `ev_${i}`, at: i, type: 'CREATED', commitmentId: `co_c${i % 500}`, actor: 'system', confidence: 0.9 },
      ...{ explanation: words(360), evidence: words(500), fromStatus: '', toStatus: 'promised' },
    });
  }
});

function measure(what: string, f: (i: number) => unknown) {
  const times = Array.from({ length: 25 }, (_, i) => {
    const start = performance.now();
    // A change that was refused would look fast, so a falsy result stops the script. `look` is
    // exempt, because finding nothing to change is what it is there for.
    if (!f(i) && f !== look) throw new Error(`${what} failed`);
    return performance.now() - start;
  }).sort((a, b) => a - b);
  console.log(`${what.padEnd(28)} median ${times[12]!.toFixed(1)} ms, slowest ${times.at(-1)!.toFixed(1)} ms`);
  // Index 12 is the middle of 25 sorted times. Setting the exit code, rather than exiting, lets
  // the other measurements run and the folder be removed.
  if (times[12]! >= LIMIT_MS) process.exitCode = 1;
}
/**
 * The second call runs only if the first reports no change, so a quiet look pays for both.
 */
const look = () => ledger.bootstrapFromTasks(tasks) || ledger.reconcileTasks(tasks, []);

measure('a task marked done', (i) => ledger.markTaskDone(`c${i}`, true));
// Starts at 100, and the messages below at 200, so these runs meet promises that the earlier ones
// did not touch.
measure('a promise judged', (i) => ledger.resolveReview(`co_c${i + 100}`, 'accept', {}));
measure('a message matched', (i) => ledger.proposeTransition({ eventType: 'DELIVERY', message: tasks[i + 200]!.text }));
measure('a look that changes nothing', look);
measure('a copy for the page', () => ledger.snapshot());
measure('a new promise', (i) => ledger.createFromTask(taskOf(1000 + i), { evidence: words(500) }));

const day = createTaskStore({ file: join(folder, 'brivane.json') });
day.addTasks(tasks.slice(0, 200));
const today = day.getTasks()[0]!.id;
// The ledger needs a promise for this task, or marking it done there would find nothing.
ledger.createFromTask(day.getTasks()[0]);
// Done and not done take turns, so each run is a real change in both stores.
measure('a task done in both stores', (i) =>
  both(day, ledger, () => day.setDone(today, i % 2 === 0) && ledger.markTaskDone(today, i % 2 === 0)),
);
console.log(`${(statSync(file).size / 1e6).toFixed(1)} MB on the disk`);
rmSync(folder, { recursive: true });
