import { expect, test, vi } from 'vitest';
import { createBridge } from '../../../desktop/bridge/bridge.ts';

function over(answers: Record<string, unknown> = {}) {
  const sent: unknown[][] = [];
  const listeners = new Map<string, Set<(value: unknown) => void>>();
  const reload = vi.fn();
  const bridge = createBridge(
    {
      ask: async (name, args) => {
        sent.push([name, ...args]);
        return answers[name];
      },
      tell: (name, args) => void sent.push([name, ...args]),
      hear(name, f) {
        const all = listeners.get(name) ?? new Set();
        listeners.set(name, all.add(f));
        return () => void all.delete(f);
      },
    },
    reload,
  );
  const push = (name: string, value?: unknown) => {
    for (const f of listeners.get(name) ?? []) f(value);
  };
  return { ...bridge, sent, push, reload };
}

test('each method sends its own arguments, with a value in place of a missing one', async () => {
  const { brain, petAPI, sent, reload } = over();
  const loose = brain as any;
  await loose.decideInbox('c1', 'today');
  await loose.reorderTask('a');
  await loose.arrangeToday('x');
  await loose.getSettings({ an: 'event' });
  loose.count();
  loose.setPetLeve('true');
  petAPI.panelState(1 as any);
  loose.reload();
  expect(sent).toEqual([
    ['inbox-decide', 'c1', 'today', {}],
    ['task-reorder', 'a', '', '', 'before'],
    ['today-arrange', []],
    ['get-settings'],
    ['count', ''],
    ['set-pet-leve', false],
    ['panel-state', true],
  ]);
  expect(reload).toHaveBeenCalledOnce();
});

test('a data record in an answer becomes what the page draws from; other answers pass as they are', async () => {
  const token = { kind: 'done' };
  const { brain } = over({
    'get-data': { note: 'n' },
    'task-park': { ok: true, token, data: { tasks: [{ id: 't' }] } },
    'set-done': { ok: false, error: 'e' },
    'triage-drop': null,
    'triage-keep': true,
  });
  expect((await brain.getData()).note).toBe('n');
  const parked: any = await brain.parkTask('t');
  expect([parked.ok, parked.token, parked.data.allTasks()]).toEqual([true, token, [{ id: 't' }]]);
  expect(await brain.setDone('t', true)).toEqual({ ok: false, error: 'e' });
  expect([await brain.triageDrop('t'), await brain.triageKeep('t')]).toEqual([null, true]);
});

test('each subscription has its own stop', () => {
  const { brain, push } = over();
  const first = vi.fn();
  const second = vi.fn();
  const stop = brain.onDataChanged(first);
  brain.onDataChanged(second);
  push('data-changed', 'dropped');
  stop();
  push('data-changed');
  expect([first.mock.calls, second.mock.calls]).toEqual([[[]], [[], []]]);
  const calendar = vi.fn();
  brain.onCalendar(calendar);
  push('calendar');
  expect(calendar).toHaveBeenCalledWith([]);
});
