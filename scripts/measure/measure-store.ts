/**
 * How long one change of the day with its save takes, over 500 tasks and parked items: `node scripts/run.mjs scripts/measure/measure-store.ts`.
 * Ends with 1 when the slowest twentieth takes 10 ms or more.
 */
import { mkdtempSync, rmSync, statSync } from 'node:fs';
import { resolve } from 'node:path';
import { createTaskStore } from '../../desktop/day/task-store.ts';

const CHANGES = 300;
const LIMIT_MS = 10;

// on the disk that holds the project: a temporary folder may lie in memory
const folder = mkdtempSync(resolve('node_modules', '.measure-'));
try {
  const file = `${folder}/brivane.json`;
  const day = createTaskStore({ file });
  const text = (n: number) => ({
    text: `Responder a mensagem número ${n} sobre o contrato`,
    project: `Projeto ${n % 12}`,
    person: 'Valdemar',
  });
  const many = Array.from({ length: 500 }, (_, n) => text(n));
  day.addTasks(many);
  const ids = day.getTasks().map((task) => task.id);

  const times: number[] = [];
  for (let n = 0; n < CHANGES; n++) {
    const start = performance.now();
    const saved = n % 2 ? day.setDone(ids[n % 6]!, n % 4 === 1) : day.updateTask(ids[n % 6]!, { timebox: 5 + (n % 90) });
    times.push(performance.now() - start);
    if (!saved) throw new Error('a change was not saved');
  }
  times.sort((a, b) => a - b);
  const at = (part: number) => times[Math.floor(part * (times.length - 1))]!;
  const records = day.getTasks().length + day.getParked().length;
  console.log(`${records} tasks and parked items, ${Math.round(statSync(file).size / 1024)} KB`);
  console.log(
    `one change with its save: median ${at(0.5).toFixed(1)} ms, 95 % under ${at(0.95).toFixed(1)} ms, slowest ${at(1).toFixed(1)} ms`,
  );
  if (at(0.95) >= LIMIT_MS) process.exitCode = 1;
} finally {
  rmSync(folder, { recursive: true });
}
