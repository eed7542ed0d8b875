import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterEach, expect, test } from 'vitest';
import { clearDay } from '../../../desktop/requests/clear-day.ts';
import { createWorld, tidyUp } from './world.ts';

afterEach(tidyUp);

test('a promise ends with its task, not with the day', async () => {
  const w = createWorld();
  const { id } = w.promise('enviar proposta', 'today');
  const waiting = w.promise('ligar pro banco', 'inbox');
  w.day.setDone(id, true);
  w.goTo('2026-03-11T08:00');
  w.day.rollDayIfNeeded();
  expect(w.tasks()).toEqual([]);

  w.breakNextSave('ledger'); // a full disk must not turn the kept promise into a dropped one
  await w.ask['get-data']();
  expect(w.promiseOf(id)?.status).toBe('promised');

  const { commitment } = await w.ask['get-data']();
  await w.ask['get-data']();
  expect(w.promiseOf(id)?.status).toBe('completed');
  expect(w.promiseOf(waiting.id)).toMatchObject({ status: 'promised', reviewStatus: 'pending' });
  expect(commitment.commitments).toHaveLength(2);
  expect(JSON.stringify(commitment)).not.toMatch(/"modelText"/);
});

test('a promise waits with its task in the choosing list, and follows the last step of a split', async () => {
  const w = createWorld();
  const { id } = w.promise('enviar proposta', 'today');
  await w.ask.capture(Array.from({ length: 9 }, (_, i) => `linha ${i}`).join('\n'));
  const { choosing, tasks } = await w.ask['get-data']();
  expect([tasks.length, choosing[0]?.id, choosing.length]).toEqual([0, id, 10]);
  expect(w.promiseOf(id)?.status).toBe('promised');

  await w.ask['choose-today']([id]);
  const { data } = (await w.ask['task-split-apply'](
    id,
    ['abrir', 'escrever', 'enviar'].map((text) => ({ text, timebox_min: 5 })),
  )) as any;
  expect(w.promiseOf(data.tasks[2].id)).toMatchObject({ status: 'promised', text: 'enviar proposta' });
  await w.ask['set-done'](data.tasks[2].id, true);
  expect(w.promiseOf(data.tasks[2].id)?.status).toBe('completed');
});

test('a split is taken back whole, with its promise, until a step is decided', () => {
  const w = createWorld();
  w.add('antes');
  const { id } = w.promise('enviar proposta', 'today');
  w.add('depois');
  const before = w.onDisk('day').tasks;
  const steps = ['abrir', 'enviar'].map((text) => ({ text, timebox_min: 5 }));
  const split = () => (w.ask['task-split-apply'](id, steps) as any).token;

  const token = split();
  expect([w.ask['triage-undo'](token), w.onDisk('day').tasks]).toEqual([true, before]);
  expect([w.ask['triage-undo'](token), w.onDisk('day').tasks]).toEqual([false, before]);
  w.ask['get-data']();
  expect(w.promiseOf(id)?.status).toBe('promised');

  const again = split();
  w.ask['set-done'](again.steps[0].id, true);
  expect([w.ask['triage-undo'](again), w.tasks()]).toEqual([false, ['antes', 'abrir', 'enviar', 'depois']]);
});

test('the last step of a split promise keeps it through a dump that overfills the day', async () => {
  const w = createWorld();
  const { id } = w.promise('enviar proposta', 'today');
  const steps = ['abrir', 'enviar'].map((text) => ({ text, timebox_min: 5 }));
  await w.ask['task-split-apply'](id, steps);
  await w.ask.capture('1\n2\n3\n4\n5\n6\n7');
  const { choosing } = await w.ask['get-data']();
  expect(w.promiseOf(choosing[1]!.id)).toMatchObject({ status: 'promised', text: 'enviar proposta' });
});

test('clearing the day takes its words from the promises and from every backup', async () => {
  const w = createWorld();
  w.promise('enviar proposta', 'today');
  w.promise('ligar pro banco', 'inbox');
  w.ledger.proposeTransition({ eventType: 'DELIVERY', message: 'enviei a proposta', person: 'Teodora' });
  const again = createWorld({ folder: w.folder }); // a good start makes the backups
  w.breakNextSave('ledger');
  expect([clearDay(again), again.tasks()]).toEqual([false, ['enviar proposta']]);
  expect(clearDay(again)).toBe(true);
  const { commitment } = await again.ask['get-data']();
  expect([commitment.commitments.map((one) => one.status), commitment.reviews]).toEqual([['dismissed', 'dismissed'], []]);
  const { learner, ...ledger } = again.onDisk('ledger');
  expect(JSON.stringify([again.onDisk('day'), ledger])).not.toMatch(/proposta|banco|Teodora/i);
  for (const file of readdirSync(w.folder)) expect(readFileSync(join(w.folder, file), 'utf8'), file).not.toMatch(/proposta|banco|Teodora/i);
});

test('what the record tells of the program around it', async () => {
  const w = createWorld();
  const record = () => w.ask['get-data']() as Record<string, any>;
  expect(record()).toMatchObject({ capturedToday: false, updateReady: null, planningMode: 'passive', appVersion: '1.2.3', todayRoom: 6 });

  await w.ask.capture('uma coisa');
  Object.assign(w.context.app, { update: { ready: true, version: '' }, inboxAutoParked: 2 });
  await w.ask['save-settings']({ planningMode: 'daily-dump' });
  expect(record()).toMatchObject({ capturedToday: true, updateReady: 'nova versão', planningMode: 'daily-dump', inboxAutoParked: 2 });

  await w.ask['inbox-autoparked-seen']();
  w.context.app.update.version = '1.3.0';
  w.goTo('2026-03-11T08:00');
  expect(record()).toMatchObject({ capturedToday: false, updateReady: '1.3.0', inboxAutoParked: 0 });
});
