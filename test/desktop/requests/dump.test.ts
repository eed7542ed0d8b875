import { afterEach, expect, test } from 'vitest';
import type { DayPlan } from '../../../desktop/bridge/records/day.ts';
import { buildPlanInput, linesOf, piecesOf } from '../../../desktop/requests/dump.ts';
import { type DumpPlanner, withoutServices } from '../../../desktop/requests/services.ts';
import { setLang } from '../../../panel/i18n.ts';
import { createWorld, tidyUp, type World } from './world.ts';

afterEach(tidyUp);

const lines = (n: number, text = 'linha') => Array.from({ length: n }, (_, i) => `${text} ${i}`);
const plan = (today: string[], more: Partial<DayPlan> = {}): DayPlan => ({
  today: today.map((text) => ({ text })),
  parked: [],
  pushback: [],
  note: '',
  ...more,
});
const withModel = (read: DumpPlanner['read']) => createWorld({ services: { dumps: { available: () => true, read } } });
const kept = ({ day }: World) => [...day.getTasks(), ...day.getChoosing(), ...day.getParked()].map((one) => one.text);

test('40 lines without a model: every line is kept, 30 of them to choose from', async () => {
  const w = createWorld();
  const dump = lines(40).join('\r\n  \r\n');
  expect(await w.ask.capture(dump)).toEqual({ ok: true, count: 0, degraded: false, local: true, linhas: true });
  expect([w.day.getChoosing().length, w.day.getParked().length]).toEqual([30, 10]);
  expect(kept(createWorld({ folder: w.folder }))).toEqual(lines(40));
});

test('a dump adds to the day: what is open stays the same task, and is not added twice', async () => {
  const w = createWorld();
  const [first, second] = [w.add('Ligar pro banco', { project: 'casa' }), w.add('comprar pão')];
  await w.ask['task-update'](first, { timebox: 20, importance: 5 });
  const before = structuredClone(w.day.getTasks());
  expect(await w.ask.capture('lavar a louça\n  LIGAR PRO BANCO ')).toMatchObject({ ok: true, count: 3 });
  expect(w.tasks()).toEqual(['Ligar pro banco', 'comprar pão', 'lavar a louça']);
  expect(w.day.getTasks().slice(0, 2)).toEqual(before);
  expect(w.day.getTasks().map((task) => task.id)).toEqual([first, second, expect.any(String)]);
});

test('the model reads the dump, with the day as it is once it has read', async () => {
  const asked: unknown[] = [];
  const w = withModel(async (dump, today) => {
    asked.push([dump, today]);
    w.day.addTasks([{ text: 'chegou antes' }]);
    return plan(['ligar pro banco'], { parked: [{ text: 'pagar a conta', due: '2026-03-20' }] });
  });
  w.goTo('2026-03-10T22:30'); // already the next day in UTC
  expect(await w.ask['despejo-local']()).toBe(true);
  expect(await w.ask.capture('ligar pro banco, e dia 20 pagar a conta')).toEqual({ ok: true, count: 2, degraded: false, local: true });
  expect(asked).toEqual([['ligar pro banco, e dia 20 pagar a conta', '2026-03-10']]);
  expect(w.tasks()).toEqual(['chegou antes', 'ligar pro banco']);
  expect(w.day.getParked()).toMatchObject([{ text: 'pagar a conta', due: '2026-03-20' }]);
  expect(w.counts).toEqual({ dump_local: 1, dump_used: 1 });

  setLang('en');
  await w.ask.capture('call the bank');
  expect(w.counts).toMatchObject({ dump_local: 2, dump_local_en: 1 });
});

test.each<[string, DumpPlanner['read'], object]>([
  ['fails', () => Promise.reject(new Error('osterlo: "ligar pro banco"')), {}],
  ['finds nothing', async () => plan([]), { dump_local: 1 }],
])('the lines are kept when the model %s', async (_, read, counts) => {
  const w = withModel(read);
  expect(await w.ask.capture('ligar pro banco\ncomprar pão')).toEqual({ ok: true, count: 2, degraded: true, local: true });
  expect(w.tasks()).toEqual(['ligar pro banco', 'comprar pão']);
  expect(w.counts).toEqual({ ...counts, dump_degraded: 1, dump_used: 1 });
  expect(JSON.stringify(w.logs)).not.toContain('banco');
});

test('a text longer than one reading is read in pieces, and what the model misses is kept line by line', async () => {
  const all = lines(600, 'uma linha de tamanho comum, número');
  const read: number[] = [];
  const w = withModel(async (dump) => {
    read.push(dump.length);
    if (read.length === 2) throw new Error('sem resposta');
    return plan(dump.trim().split('\n'));
  });
  expect(await w.ask.capture(all.join('\n'))).toMatchObject({ ok: true, degraded: true });
  expect(read).toHaveLength(2);
  expect(Math.max(...read)).toBeLessThanOrEqual(8000);
  expect(kept(w)).toEqual(all);

  expect(piecesOf(`${'a'.repeat(7)} ${'b'.repeat(14)}\nc`, 10)).toEqual(['aaaaaaa ', 'bbbbbbbbbb', 'bbbb\nc']);
});

test('a day that cannot be saved stays as it was', async () => {
  const w = createWorld();
  w.add('comprar pão');
  w.breakNextSave('day');
  expect(await w.ask.capture('ligar')).toEqual({ ok: false, count: 0, error: 'não consegui salvar o plano' });
  expect([w.tasks(), w.counts]).toEqual([['comprar pão'], { dump_used: 1 }]);
});

test('the online planner: its order stands, nothing that it leaves out is lost, and a failure keeps the lines', async () => {
  const events = () => [
    { uid: 'b', summary: 'Dentista', start: new Date('2026-03-11T09:05').getTime() },
    { uid: 'a', summary: 'Equipe', start: new Date('2026-03-10T23:30').getTime() },
  ];
  let answer: () => Promise<DayPlan> = async () => plan(['ligar', 'comprar pão']);
  const w = createWorld({
    now: '2026-03-10T22:30',
    services: { cloud: { ...withoutServices.cloud, planDay: () => answer() }, calendars: { ...withoutServices.calendars, events } },
  });
  const id = w.add('comprar pão');
  w.add('regar as plantas');
  expect(buildPlanInput(w.context, 'ligar')).toEqual({
    today: '2026-03-10',
    weekday: 'Tuesday',
    dump: 'ligar',
    meetings_today: [{ time: '23:30', title: 'Equipe' }],
    meetings_tomorrow: [{ time: '09:05', title: 'Dentista' }],
    backlog: [
      { id, text: 'comprar pão', rank: 1 },
      { id: expect.any(String), text: 'regar as plantas', rank: 2 },
    ],
  });
  expect(await w.ask.capture('ligar')).toEqual({ ok: true, count: 3, degraded: false });
  expect(w.tasks()).toEqual(['ligar', 'comprar pão', 'regar as plantas']);

  answer = () => Promise.reject(new Error('proxy 500'));
  expect(await w.ask.capture('dormir')).toEqual({ ok: true, count: 4, degraded: true });
});

test('lines are trimmed, blank ones dropped, however they end', () => {
  const texts = linesOf('  a \r\n\r\n \n b\rc\n');
  expect(texts).toEqual(['a', 'b', 'c']);
});

test('what waits to be chosen is still the day: two dumps on a full one clear nothing', async () => {
  const w = createWorld();
  await w.ask.capture('1\n2\n3\n4\n5\n6');
  const six = w.day.getTasks().map(({ id }) => id);
  w.day.kept.change(({ tasks }) => Object.assign(tasks[2]!, { before: '18:00', urgency: 'charged' }));
  await w.ask.capture('7');
  await w.ask.capture('8');
  const { choosing, parked, tasks } = await w.ask['get-data']();
  expect([tasks, parked, choosing.map(({ text }) => text)]).toEqual([[], [], ['1', '2', '3', '4', '5', '6', '7', '8']]);
  expect(choosing.slice(0, 6).map(({ id }) => id)).toEqual(six);
  expect(choosing[2]).toMatchObject({ before: '18:00', urgency: 'charged' });

  w.goTo('2026-03-11T08:00');
  w.day.rollDayIfNeeded();
  expect([w.day.getTriage().map(({ id }) => id), w.day.getParked().map(({ text }) => text)]).toEqual([six, ['7', '8']]);
});
