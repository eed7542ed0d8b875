/*
 * Drives the whole program from outside, through scripts run in its page, and checks that what a
 * person entered outlasts the process. The first test passes one data folder from copy to copy: a
 * clean end, a new start, a third copy that gives way, and a kill. The second checks that a long
 * dump loses no line.
 */
import { execFileSync } from 'node:child_process';
import { expect, test, vi } from 'vitest';
import { startProgram } from './program.ts';

/**
 * The answer crosses a process boundary, which functions can't, so allTasks and summary are called
 * in the page and their results sent instead. allTasks itself is overwritten with 0.
 */
const DAY = `brain.getData().then((d) => ({ ...d, all: d.allTasks().map((t) => [t.text, !!t.done]), allTasks: 0, summary: d.summary() }))`;
/**
 * The data folder's path stands in the arguments of the processes that belong to it, which tells
 * them from other copies on the computer.
 */
const children = (profile: string) =>
  execFileSync('ps', ['-eo', 'args'], { encoding: 'utf8' })
    .split('\n')
    .filter((line) => line.includes(profile));

test('the day is as it was after the program has ended and started again', async () => {
  const first = await startProgram();
  // One task is done, one is parked and brought back by its token, one stays parked. That makes
  // the summary below: 2 mine, the done one included, and 1 parked.
  const before = await first.run(`(async () => {
    const dump = await brain.capture('Ligar pro dentista\\nEnviar a proposta\\nComprar pão');
    const [call, send, buy] = (await brain.getData()).allTasks();
    await brain.setDone(call.id, true);
    const parked = await brain.parkTask(send.id);
    await brain.triageUndo(parked.token);
    await brain.parkTask(buy.id);
    return { dump, early: typeof ZALMIR_DATA.allTasks };
  })()`);
  expect(before).toEqual({ dump: expect.objectContaining({ ok: true, count: 3 }), early: 'function' });
  const day = await first.run(DAY);
  expect(day.summary).toMatchObject({ mine: 2, parked: 1 });
  expect(await first.quit()).toBe(0);
  expect(first.log()).toContain('app saindo {"motivo":"outro"}');
  expect(children(first.folder)).toEqual([]);

  const second = await startProgram({ folder: first.folder });
  const again = await second.run(DAY);
  expect([again.all, again.summary]).toEqual([day.all, day.summary]);

  const log = second.log();
  const third = await startProgram({ folder: first.folder });
  expect(await third.ended).toBe(0); // it handed over to the running copy
  expect(second.log().startsWith(log.slice(0, 200))).toBe(true); // and left its log alone
  // A killed process can't end its own children, so they are given up to five seconds to notice
  // and go.
  second.process.kill('SIGKILL');
  await second.ended;
  await vi.waitFor(() => expect(children(first.folder)).toEqual([]), 5000);
});

test('forty lines are all kept: thirty to choose from, the rest put away', async () => {
  const program = await startProgram();
  const lines = Array.from({ length: 40 }, (_, i) => `Tarefa número ${i + 1}`);
  const { choosing, parked } = await program.run(`(async () => {
    await brain.capture(${JSON.stringify(lines.join('\n'))});
    const data = await brain.getData();
    return { choosing: data.choosing.map((t) => t.text), parked: data.allTasks().map((t) => t.text) };
  })()`);
  // 30 and 10 with 40 different texts means that no line is lost and none stands in both lists.
  expect([choosing.length, parked.length, new Set([...choosing, ...parked]).size]).toEqual([30, 10, 40]);
  await program.quit();
});
