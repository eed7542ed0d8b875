import { expect, test } from 'vitest';
import { makeData } from '../../../desktop/bridge/make-data.ts';

const clock = () => new Date(2026, 11, 22, 10, 0);
const at = (day: number, hour: number, minute = 0) => new Date(2026, 11, day, hour, minute).getTime();
const event = (summary: string, start: number, more = {}) => ({ uid: summary, summary, start, ...more });
const parked = (text: string, more: object) => ({ id: text, text, ...more }) as any;

test('an empty record gives a page of defaults', () => {
  const { allTasks, summary, ...fields } = makeData(undefined, clock);
  expect(fields).toEqual({
    RAW_DUMP: '',
    PROJECTS: [],
    note: '',
    pushback: [],
    capturedToday: false,
    planningMode: 'passive',
    events: [],
    tomorrow: [],
    hidden: [],
    calendarIssues: [],
    health: [],
    inbox: [],
    choosing: [],
    todayRoom: 6,
    todayLoad: 0,
    todayCap: 6,
    inboxAutoParked: 0,
    appVersion: '',
    lang: 'pt',
    petLayout: { horizontal: 'left', vertical: 'above' },
    updateReady: null,
    commitment: { commitments: [], reviews: [], events: [], learner: {} },
  });
  expect(allTasks()).toEqual([]);
  expect(summary()).toEqual({ total: 0, mine: 0, parked: 0, choosing: 0, projects: 0, scheduled: [] });
});

test('numbers written as text count for the load, not for the room; a cap of 0 is no cap', () => {
  const data = makeData({ todayRoom: '3', todayLoad: '3', todayCap: 0, inboxAutoParked: 'x' } as any, clock);
  expect([data.todayRoom, data.todayLoad, data.todayCap, data.inboxAutoParked]).toEqual([6, 3, 6, 0]);
});

test("today's meetings stand after the tasks, in the record's order, in the record's language", () => {
  const events = [event('Late', at(22, 14, 5)), event('Early', at(22, 9)), event('Night', at(22, 18)), event('Noon', at(22, 12))];
  const tomorrow = [event('B', at(23, 15), { joinUrl: 'https://x.test' }), event('A', at(23, 0)), event('Far', at(24, 9))];
  const record = { tasks: [{ id: 't1' } as any], parked: [parked('p1', {})], events: [...events, ...tomorrow] };
  const pt = makeData(record, clock);
  expect(pt.allTasks().map((t) => t.id)).toEqual(['t1', 'p1', 'ev0', 'ev1', 'ev2', 'ev3']);
  expect(pt.allTasks()).toBe(pt.allTasks());
  const meetings = pt.allTasks().slice(2) as any[];
  expect(meetings.map((m) => [m.text, m.block])).toEqual([
    ['14:05 · Late', 'afternoon'],
    ['09:00 · Early', 'morning'],
    ['18:00 · Night', 'evening'],
    ['12:00 · Noon', 'afternoon'],
  ]);
  expect([meetings[0].project, meetings[0].tint]).toEqual(['Calendário', '#9a78c8']);
  expect(pt.events.map((e) => e.summary)).toEqual(['Early', 'Noon', 'Late', 'Night', 'A', 'B', 'Far']);
  expect(pt.tomorrow.map((m) => m.text)).toEqual(['00:00 · A', '15:00 · B']);
  expect(record.events[0]!.summary).toBe('Late');
  const en = makeData({ ...record, lang: 'en' }, clock).allTasks() as any[];
  expect([en[2].text, en[2].project, en[2].reasonText, en[5].text]).toEqual([
    '2:05 PM · Late',
    'Calendar',
    "it's on your calendar",
    '12:00 PM · Noon',
  ]);
});

test('the summary counts what is visible; what is dated for later is listed apart', () => {
  const data = makeData(
    {
      tasks: [{ id: 't', projectId: 'acme' } as any],
      choosing: [{ id: 'c' } as any],
      parked: [
        parked('today', { due: '2026-12-22', project: 'ACME' }),
        parked('past', { due: '2026-12-21', project: 'acme' }),
        parked('unreadable', { due: 'soon', project: 'Acme' }),
        parked('far', { due: '2027-01-05' }),
        parked('tomorrow', { due: '2026-12-23' }),
      ],
    },
    clock,
  );
  expect(data.summary()).toEqual({
    total: 5,
    mine: 1,
    parked: 3,
    choosing: 1,
    projects: 2,
    scheduled: [
      { text: 'tomorrow', due: '2026-12-23' },
      { text: 'far', due: '2027-01-05' },
    ],
  });
});
