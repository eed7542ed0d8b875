/*
 * Checks that a request which touches both the day and the ledger changes both or neither. Each
 * entry of CHANGES prepares a world and returns the request as a function, together with the
 * refusal expected when either store can't be saved. The one test at the end runs that request
 * with the day's save broken, then with the ledger's, and finally with both working. The three
 * runs share one world, so a refusal that left something behind would spoil the next run.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterEach, expect, test } from 'vitest';
import { createWorld, tidyUp, type World } from './world.ts';

afterEach(tidyUp);

const HISTORY = 'não consegui atualizar o histórico da tarefa';
const DECISION = 'não consegui salvar a decisão';

/** What is done before, the request, and what it answers when the day or the ledger can't be saved. */
const CHANGES: Record<string, { make: (w: World) => () => unknown; refusal: Record<'day' | 'ledger', unknown> }> = {
  'set-done': {
    // The preparation runs at once and only the returned function is the request, so the broken
    // save can't hit the preparation.
    make: (w) => {
      const { id } = w.promise('enviar proposta', 'today');
      return () => w.ask['set-done'](id, true);
    },
    refusal: { day: 'não consegui salvar a alteração', ledger: HISTORY },
  },
  'parked-complete': {
    make: (w) => {
      const { id } = w.promise('enviar proposta', 'today');
      w.day.parkTask(id);
      return () => w.ask['parked-complete'](w.day.getParked()[0]!.id);
    },
    refusal: { day: 'item guardado não encontrado', ledger: HISTORY },
  },
  'promotion-undo': {
    // The completion has to succeed here, since its token is what the request takes back.
    make: (w) => {
      const { id } = w.promise('enviar proposta', 'today');
      w.day.parkTask(id);
      const { token } = w.ask['parked-complete'](w.day.getParked()[0]!.id) as any;
      return () => w.ask['promotion-undo'](token);
    },
    refusal: { day: undefined, ledger: undefined },
  },
  'task-split-apply': {
    make: (w) => {
      const { id } = w.promise('enviar proposta', 'today');
      return () => w.ask['task-split-apply'](id, [{ text: 'abrir', timebox_min: 5 }]);
    },
    refusal: { day: 'não consegui salvar os passos', ledger: 'não consegui salvar os passos' },
  },
  'inbox-decide': {
    // The corrected text gives both stores something to write: the task's words and the promise's.
    make: (w) => {
      const { id } = w.promise('enviar proposta');
      return () => w.ask['inbox-decide'](id, 'today', { text: 'enviar a proposta nova' });
    },
    refusal: { day: DECISION, ledger: DECISION },
  },
  'commitment-review': {
    make: (w) => {
      const { promiseId } = w.promise('enviar proposta');
      return () => w.ask['commitment-review'](promiseId, 'accept', {});
    },
    refusal: { day: DECISION, ledger: 'revisão não encontrada' },
  },
  'triage-drop': {
    make: (w) => {
      const { id } = w.promise('enviar proposta', 'today');
      return () => w.ask['triage-drop'](id);
    },
    refusal: { day: null, ledger: null },
  },
  'triage-done': {
    make: (w) => {
      const { id } = w.promise('enviar proposta', 'today');
      return () => w.ask['triage-done'](id);
    },
    refusal: { day: null, ledger: null },
  },
  'triage-undo': {
    // The whole answer of triage-drop is the token, unlike the split below, which wraps its token
    // in an answer.
    make: (w) => {
      const { id } = w.promise('enviar proposta', 'today');
      const token = w.ask['triage-drop'](id) as any;
      return () => w.ask['triage-undo'](token);
    },
    refusal: { day: false, ledger: false },
  },
  'triage-undo of a split': {
    make: (w) => {
      const { id } = w.promise('enviar proposta', 'today');
      const { token } = w.ask['task-split-apply'](id, [{ text: 'abrir', timebox_min: 5 }]) as any;
      return () => w.ask['triage-undo'](token);
    },
    refusal: { day: false, ledger: false },
  },
};

test.each(Object.entries(CHANGES))('%s: both stores change or neither', (_, { make, refusal }) => {
  const w = createWorld();
  const request = make(w);
  // Memory, the raw text of both files and the usage counts are compared, so a rollback in memory
  // alone would not pass. The two file texts are at positions 2 and 3, which the end of the test
  // relies on.
  const stand = () => [
    w.day.kept.state,
    w.ledger.kept.state,
    ...['brivane.json', 'commitments.json'].map((name) => readFileSync(join(w.folder, name), 'utf8')),
    w.counts,
  ];
  const before = structuredClone(stand());

  for (const store of ['day', 'ledger'] as const) {
    w.breakNextSave(store);
    // There is no await: these handlers answer directly, and a promise would fail the check for
    // ok: false.
    const answer: any = request();
    if (answer && typeof answer === 'object') expect(answer).toMatchObject({ ok: false });
    // Refusals come in several forms. An object with ok: false is judged by its error, which may
    // be undefined; null and false are compared as they are.
    expect(answer?.ok === false ? answer.error : answer).toEqual(refusal[store]);
    expect(stand()).toEqual(before);
  }

  const answer: any = request();
  // A drop answers with a bare token that has no ok, so the answer itself has to count as success
  // there.
  expect(answer?.ok ?? answer).toBeTruthy();
  expect(w.onDisk('day')).not.toEqual(JSON.parse(before[2] as string));
  expect(w.onDisk('ledger')).not.toEqual(JSON.parse(before[3] as string));
});
