import { afterEach, expect, test } from 'vitest';
import { BRAIN } from '../../../desktop/bridge/brain.ts';
import type { RequestHandlers } from '../../../desktop/requests/index.ts';
import { setLang } from '../../../panel/i18n.ts';
import { createWorld, tidyUp, type World } from './world.ts';

afterEach(tidyUp);

const ok = { ok: true, data: { todayCap: 6, lang: 'pt' } };
const no = (error: string, data = true) => (data ? { ok: false, error, data: { todayCap: 6 } } : { ok: false, error });
const parkedId = (w: World, text: string) => {
  w.day.parkTask(w.add(text));
  return w.day.getParked().at(-1)!.id;
};
const carried = (w: World) => {
  const id = w.add('ligar');
  w.goTo('2026-03-11T08:00');
  w.day.rollDayIfNeeded();
  return id;
};
const tooMany = (w: World) => {
  w.day.savePlan({ today: Array.from({ length: 8 }, (_, i) => ({ text: `tarefa ${i}` })), parked: [], pushback: [], note: '' });
  return w.day.getChoosing().map((task) => task.id);
};
const fill = (w: World) => {
  for (let i = 0; i < 6; i++) w.add(`cheia ${i}`);
};

type Case = (w: World) => [args: unknown[], answer: unknown, counts?: Record<string, number>];
/** In the order of the page's own table. */
const CASES: { [K in keyof RequestHandlers]: Case[] } = {
  'open-data-folder': [() => [[], true]],
  'note-see-all': [() => [[], undefined, { see_all_used: 1 }]],
  'set-language': [() => [['es'], { ok: false }], () => [['en'], { ok: true }]],
  count: [() => [['tab_hoje'], undefined, { tab_hoje: 1 }], () => [['app_started'], undefined, {}], () => [[''], undefined, {}]],
  'inbox-decide': [
    (w) => [[w.add('a', {}, 'inbox'), 'today', {}], { ...ok, token: { kind: 'inbox', landed: 'today' } }, { inbox_today: 1 }],
    (w) => [[w.add('a', {}, 'inbox'), 'park', {}], { ...ok, token: { landed: 'parked' } }, { inbox_parked: 1 }],
    (w) => [[w.add('a', {}, 'inbox'), 'drop', {}], { ...ok, token: { landed: 'dropped' } }, { inbox_dropped: 1 }],
    (w) => [[w.add('a', {}, 'inbox'), 'done', {}], { ...ok, token: { landed: 'done' } }, { inbox_done: 1 }],
    (w) => {
      fill(w);
      return [[w.add('a', {}, 'inbox'), 'today', {}], { ...ok, token: { landed: 'parked', capped: true } }, { today_capped: 1 }];
    },
    (w) => [[w.add('a', {}, 'inbox'), 'perhaps', {}], no('não consegui salvar a decisão'), {}],
    () => [['gone', 'today', {}], no('isso já não está mais na entrada'), {}],
  ],
  'inbox-undo': [
    (w) => [[w.day.decideInbox(w.add('a', {}, 'inbox'), 'done')], { ...ok, data: { tasks: [], inbox: [{ text: 'a' }] } }],
    () => [[null], { ok: false, data: { todayCap: 6 } }],
  ],
  'inbox-autoparked-seen': [() => [[], undefined]],
  'choose-today': [(w) => [[tooMany(w).slice(0, 7)], { ...ok, kept: 6, parked: 2 }], () => [[[]], no('não consegui salvar a escolha')]],
  'set-done': [
    (w) => [[w.add('a'), true], { ...ok, data: { tasks: [{ done: true }] } }, { tasks_completed: 1 }],
    (w) => [[w.add('a'), false], ok, {}],
    () => [['gone', true], no('não consegui salvar a alteração'), {}],
  ],
  'commitment-review': [
    (w) => [[w.promise('a').promiseId, 'accept', {}], { ...ok, result: { kind: 'creation', accepted: true } }, { inbox_today: 1 }],
    () => [['gone', 'accept', {}], no('revisão não encontrada', false), {}],
  ],
  'snooze-task': [(w) => [[w.add('a'), Date.UTC(2027, 1)], ok], () => [['gone', 0], no('não consegui salvar o lembrete')]],
  'set-block': [(w) => [[w.add('a'), 'evening'], ok], (w) => [[w.add('a'), 'night'], no('não consegui salvar o período')]],
  'task-update': [
    (w) => [[w.add('a'), { text: 'b', timebox: 15 }], { ...ok, task: { text: 'b', timebox: 15 } }],
    () => [['gone', {}], no('tarefa não encontrada', false)],
  ],
  'task-reorder': [
    (w) => [[w.add('a'), w.add('b'), '', 'after'], { ...ok, task: { text: 'a' }, data: { tasks: [{ text: 'b' }, { text: 'a' }] } }],
    () => [['gone', '', '', 'before'], no('tarefa não encontrada', false)],
  ],
  'today-arrange': [
    (w) => [[[{ id: w.add('a'), importance: 5 }]], { ...ok, arranged: 1 }, { priority_used: 1 }],
    (w) => [[[...Array(200).fill({ id: 'gone' }), { id: w.add('a') }]], no('não consegui salvar a ordem'), {}],
    () => [['no list'], no('não consegui salvar a ordem')],
  ],
  'voice-status': [() => [[], { supported: false, modelReady: false }]],
  'voice-download': [() => [[], { ok: false }, {}]],
  'voice-cancel': [() => [[], false]],
  'voice-remove-model': [() => [[], { ok: false, status: { supported: false } }]],
  'voice-transcribe': [() => [[new Uint8Array()], { ok: false }, { voice_errors: 1 }]],
  'task-park': [
    (w) => [[w.add('a')], { ...ok, token: { kind: 'park', taskIndex: 0 } }],
    () => [['gone'], no('tarefa não encontrada', false)],
  ],
  'parked-promote': [
    (w) => [[parkedId(w, 'a')], { ...ok, token: { kind: 'promote' } }],
    (w) => {
      const id = parkedId(w, 'a');
      fill(w);
      return [[id], { ...no('Hoje já tem 6. Conclua ou guarde uma antes.'), capped: true }, { today_capped: 1 }];
    },
    () => [['gone'], no('item guardado não encontrado', false)],
  ],
  'task-split-suggest': [
    (w) => [[w.add('a')], no('não consegui quebrar essa agora', false)],
    (w) => [[w.add('a', {}, 'inbox')], no('tarefa não encontrada', false)],
  ],
  'task-split-apply': [
    (w) => [[w.add('a'), [{ text: 'b' }, { text: 'c' }]], { ...ok, data: { tasks: [{ text: 'b' }, { text: 'c' }] } }, { split_used: 1 }],
    (w) => [[w.add('a'), [{ text: ' ' }]], no('não consegui salvar os passos', false), {}],
  ],
  'parked-complete': [
    (w) => [[parkedId(w, 'a')], { ...ok, token: { kind: 'promote', done: true } }, { tasks_completed: 1 }],
    () => [['gone'], no('item guardado não encontrado', false), {}],
  ],
  'promotion-undo': [
    (w) => [[w.day.promoteParked(parkedId(w, 'a'))], { ...ok, data: { tasks: [], parked: [{ text: 'a' }] } }],
    () => [[{ kind: 'promote', capped: true }], { ok: false, data: { todayCap: 6 } }],
  ],
  capture: [() => [['a\nb'], { ok: true, count: 2, degraded: false, local: true, linhas: true }, { dump_used: 1 }]],
  'despejo-local': [() => [[], false]],
  'radar-aviso': [() => [[], false]],
  'radar-aviso-visto': [() => [['ok'], { ok: true }, { radar_notice_ok: 1 }]],
  'get-data': [() => [[], { tasks: [], lang: 'pt', petLayout: { horizontal: 'left' } }]],
  'focus-choice': [() => [['work', 'youtube'], undefined]],
  'focus-session-state': [() => [[true], undefined]],
  'get-settings': [() => [[], { usageCounts: true, focusGuardMinutes: 30 }]],
  'save-settings': [() => [[{ usageCounts: false }], { ok: true, hasKey: false, events: 0 }]],
  'reset-task-learning': [() => [[], { ok: true, summary: { durationCorrections: 0, orderCorrections: 0 } }]],
  'triage-keep': [
    (w) => [[carried(w)], true, { triage_kept: 1 }],
    (w) => {
      const id = carried(w);
      fill(w);
      return [[id], { kind: 'park', capped: true }, { today_capped: 1 }];
    },
    () => [['gone'], false, {}],
  ],
  'triage-park': [(w) => [[carried(w)], { kind: 'park' }, { triage_parked: 1 }], () => [['gone'], null, {}]],
  'triage-drop': [
    (w) => [[carried(w)], { kind: 'drop', commitmentToken: { kind: 'none' } }, { triage_dropped: 1 }],
    () => [['gone'], null, {}],
  ],
  'triage-done': [(w) => [[carried(w)], { kind: 'done' }, { triage_done: 1, tasks_completed: 1 }], () => [['gone'], null, {}]],
  'triage-undo': [(w) => [[w.day.parkTask(w.add('a'))], true], () => [[null], false]],
  'remove-parked': [
    (w) => [[parkedId(w, 'a')], { ...ok, token: { item: { text: 'a' }, index: 0 } }],
    () => [['gone'], no('item guardado não encontrado', false)],
  ],
  'restore-parked': [
    (w) => [[w.day.removeParked(parkedId(w, 'a'))], { ...ok, data: { parked: [{ text: 'a' }] } }],
    (w) => [[w.day.removeParked(parkedId(w, 'a'))!.item], { ...ok, data: { parked: [{ text: 'a' }] } }],
    () => [[null], no('não consegui restaurar o item')],
  ],
  'refresh-calendar': [() => [[], 0]],
  'hide-meeting': [() => [['uid', 'a'], []]],
  'unhide-meeting': [() => [['uid'], []]],
  'oauth-connect': [() => [['google'], { ok: false }]],
  'oauth-remove': [() => [['id'], { ok: false }]],
  'open-public-page': [() => [['privacy'], { ok: true }], () => [['constructor'], { ok: false }]],
  'open-meeting': [() => [['https://meet.example'], { ok: false }]],
  'send-feedback': [() => [['olá'], { ok: false, error: 'feedback ainda não configurado (Formspree)' }, {}]],
};

test.each(Object.entries(CASES))('%s answers', async (name, cases) => {
  for (const prepare of cases) {
    const w = createWorld();
    const [args, expected, counts] = prepare(w);
    const answer = await (w.ask[name as keyof RequestHandlers] as (...args: unknown[]) => unknown)(...args);
    if (expected && typeof expected === 'object') expect(answer).toMatchObject(expected);
    else expect(answer).toBe(expected);
    if (expected && typeof expected === 'object' && 'ok' in expected && !('data' in expected)) expect(answer).not.toHaveProperty('data');
    if (counts) expect(w.counts).toEqual(counts);
    setLang('pt');
  }
});

test("only what is about the page's own window is left to others", () => {
  const sent = Object.values(BRAIN).flatMap((o) => (o.kind === 'ask' || o.kind === 'tell' ? [o.name] : []));
  expect(sent.filter((name) => !(name in CASES))).toEqual([
    'report-error',
    'watch-pet-cursor',
    'snooze-pet',
    'set-pet-leve',
    'pet-leve-estado',
    'install-update',
    'set-tray-icon',
  ]);
});
