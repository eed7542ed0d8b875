/*
 * Checks that judging a promise, through commitment-review or inbox-decide, changes the task and
 * the ledger's record together, and that inbox-undo takes the verdict back. PLACES moves a fresh
 * inbox task into one of four lists, the request under test runs, and the result is read from the
 * day store and the ledger. Worlds are built inside the tests, one for each case, so cases share
 * no stores. The token in a successful answer is what a later undo needs.
 */
import { afterEach, expect, test } from 'vitest';
import type { Radar } from '../../../desktop/radar/service.ts';
import { withoutServices } from '../../../desktop/requests/services.ts';
import { createWorld, tidyUp, type World } from './world.ts';

afterEach(tidyUp);

/** Where the task of a promise can be when the promise is judged. */
const PLACES: Record<string, (w: World, id: string) => unknown> = {
  inbox: () => {},
  today: (w, id) => w.day.decideInbox(id, 'today'),
  // Four days pass, from the world's start on 10 March to the 14th. The clock has to move first,
  // because until then the item is brand new and has no reason to expire.
  parked: (w) => {
    w.goTo('2026-03-14T10:00');
    w.day.expireInbox();
  },
  // The task goes to today first, then six more lines are captured. That makes seven tasks where
  // the cap is 6, so a choice is due and the task turns up in getChoosing.
  choosing: async (w, id) => {
    w.day.decideInbox(id, 'today');
    await w.ask.capture('1\n2\n3\n4\n5\n6');
  },
};
/**
 * A parked item has an id of its own and points back through originalTaskId, so it can't be found
 * by the task's id like the others. A list without the task gives undefined.
 */
const everywhere = ({ day }: World, id: string) => ({
  inbox: day.getInbox().find((item) => item.id === id),
  today: day.getTasks().find((task) => task.id === id),
  parked: day.getParked().find((item) => item.originalTaskId === id),
  choosing: day.getChoosing().find((task) => task.id === id),
});
const CORRECTED = { text: 'enviar a proposta nova', person: 'Teodora Quirino' };

test.each(Object.keys(PLACES))('the task of a judged promise follows it from: %s', async (place) => {
  for (const decision of ['accept', 'reject', 'done'] as const) {
    const w = createWorld();
    const { id, promiseId } = w.promise('enviar proposta');
    await PLACES[place]!(w, id);
    expect(await w.ask['commitment-review'](promiseId, decision, CORRECTED)).toMatchObject({ ok: true, data: { todayCap: 6 } });
    expect(w.done).toContainEqual(['push', 'data-changed']);

    const { today, ...waiting } = everywhere(w, id);
    // Accepting leaves a parked or choosing task in its list; from the inbox it goes on to today.
    const stays = place === 'parked' || place === 'choosing' ? place : 'today';
    if (decision === 'reject') expect([today, ...Object.values(waiting)].filter(Boolean)).toEqual([]);
    if (decision === 'accept') expect(everywhere(w, id)[stays]).toMatchObject({ text: CORRECTED.text, project: CORRECTED.person });
    // Done brings the task into today even from parked or choosing, and leaves no second copy
    // behind.
    if (decision === 'done') expect([today?.done, today?.text, Object.values(waiting).filter(Boolean)]).toEqual([true, CORRECTED.text, []]);
  }
});

test('a promise accepted as it was captured leaves the words that its task got since', async () => {
  const w = createWorld();
  const { id, promiseId } = w.promise('enviar proposta', 'today');
  // This goes to the day store directly, so the promise still has its captured words. Accepting
  // with those same words is no correction, and must not overwrite the newer text and project.
  w.day.updateTask(id, { text: 'enviar proposta até sexta', project: 'Vendas' });
  await w.ask['commitment-review'](promiseId, 'accept', { text: 'enviar proposta', person: 'Teodora' }); // as the page sends them
  expect(w.day.getTasks()[0]).toMatchObject({ text: 'enviar proposta até sexta', project: 'Vendas' });

  // Sixty times seven characters, less the last space, is 419. With an empty correction the task
  // has to keep its own text, since the ledger's shortened one would cut it.
  const long = 'enviar '.repeat(60).trim(); // the ledger keeps its beginning
  await w.ask['inbox-decide'](w.promise(long).id, 'today', {});
  expect(w.tasks()).toContain(long);
});

test('a verdict is taken back whole, from wherever the task was, and alone when something else has changed since', async () => {
  for (const [place, move] of Object.entries(PLACES)) {
    for (const decision of ['accept', 'reject', 'done'] as const) {
      const w = createWorld();
      const { id, promiseId } = w.promise('enviar proposta');
      await move(w, id);
      w.ask['get-data']();
      // A copy, because both stores change after it. It is taken after get-data, so anything that
      // request may settle in the stores belongs to the state to return to.
      const before = structuredClone([w.day.kept.state, w.ledger.snapshot()] as const);
      const stood = w.day.getPlace(id);
      const answer = await w.ask['commitment-review'](promiseId, decision, CORRECTED);
      if (!answer.ok) throw new Error(answer.error);
      expect(await w.ask['inbox-undo'](answer.token), `${place} ${decision}`).toMatchObject({ ok: true });
      expect([w.day.kept.state, w.ledger.snapshot()]).toEqual(before);
      expect([w.onDisk('day').tasks, w.onDisk('ledger').commitments]).toEqual([w.day.getTasks(), w.ledger.snapshot().commitments]);
      // A token works once.
      expect(await w.ask['inbox-undo'](answer.token)).toMatchObject({ ok: false });

      const again = await w.ask['commitment-review'](promiseId, decision, {});
      // The added task rules out a plain return to the old state, which would lose it. The undo
      // now has to put back just the judged task and its promise.
      w.day.addTasks([{ text: 'outra coisa' }]);
      expect(again.ok && (await w.ask['inbox-undo'](again.token)).ok).toBe(true);
      expect(w.day.getPlace(id)).toMatchObject({ list: stood!.list, record: { text: 'enviar proposta' } });
      expect(w.promiseOf(id)).toEqual(before[1].commitments[0]);
      expect(w.day.getTasks().some((task) => task.text === 'outra coisa')).toBe(true);
    }
  }
});

test('an accepted change of state ends the task only when nothing is left to do', async () => {
  for (const [eventType, done] of [
    ['DELIVERY', true],
    ['PROGRESS', false],
  ] as const) {
    const w = createWorld();
    const { id } = w.promise('enviar proposta', 'today');
    // No task id is passed: the ledger has to find the promise from the message and the person.
    const proposal = w.ledger.proposeTransition({ eventType, message: 'a proposta', person: 'Teodora' })!;
    expect(await w.ask['commitment-review'](proposal.id, 'accept', {})).toMatchObject({ ok: true, result: { kind: 'transition' } });
    expect(w.day.getTasks().find((task) => task.id === id)?.done).toBe(done);
    expect(w.ledger.reviews()).toHaveLength(done ? 0 : 1); // whether it was a promise at all
    expect(await w.ask['commitment-review'](proposal.id, 'accept', {})).toEqual({ ok: false, error: 'revisão não encontrada' });
  }
});

test.each(Object.keys(PLACES))('an accepted new deadline is the one of the task, and can be taken back: %s', async (place) => {
  const w = createWorld();
  const { id } = w.promise('enviar proposta');
  await PLACES[place]!(w, id);
  const stood = w.day.getPlace(id);
  const news = { eventType: 'DEADLINE_CHANGE', message: 'a proposta', person: 'Teodora', dueText: 'quinta às 10h', due: '2026-03-19' };
  const answer = await w.ask['commitment-review'](w.ledger.proposeTransition(news)!.id, 'accept', {});
  // The date goes to due and its word is cut from the text: 19 March is the Thursday meant, so
  // 'quinta às 10h' leaves 'às 10h'.
  expect(w.day.getPlace(id)).toMatchObject({ list: stood!.list, record: { due: '2026-03-19', deadlineText: 'às 10h' } });
  if (answer.ok) await w.ask['inbox-undo'](answer.token);
  expect(w.day.getPlace(id)).toEqual(stood);
});

test("an inbox decision is also the verdict on the item's promise", async () => {
  const verdicts: unknown[] = [];
  for (const [decision, status, reviewStatus] of [
    ['today', 'promised', 'accepted'],
    ['park', 'promised', 'accepted'],
    ['drop', 'dismissed', 'rejected'],
    ['done', 'completed', 'accepted'],
  ] as const) {
    const countVerdict: Radar['countVerdict'] = (promise, kept) => verdicts.push([promise?.reviewStatus, kept]);
    const w = createWorld({ services: { radar: { ...withoutServices.radar, countVerdict } } });
    const { id } = w.promise('enviar proposta');
    const answer: any = await w.ask['inbox-decide'](id, decision, CORRECTED);
    expect(w.promiseOf(id)).toMatchObject({ status, reviewStatus });
    // The token carries the item from before the correction, which is what the undo restores.
    expect(answer.token.item.text).toBe('enviar proposta');
    if (decision !== 'drop') expect(JSON.stringify(answer.data)).toContain(CORRECTED.text);

    const undone: any = await w.ask['inbox-undo'](answer.token);
    expect(undone.data.inbox).toMatchObject([{ id, text: 'enviar proposta' }]);
    expect(w.promiseOf(id)).toMatchObject({ status: 'promised', reviewStatus: 'pending', text: 'enviar proposta', person: 'Teodora' });
    expect(undone.data.commitment).toMatchObject({ reviews: [{ text: 'enviar proposta' }], learner: { creationExamples: 0 } });
  }
  // Four decisions and four undos leave four entries, so taking a verdict back isn't counted.
  // 'pending' shows that the radar gets the promise as it stood before the verdict.
  expect(verdicts).toEqual([
    ['pending', true],
    ['pending', true],
    ['pending', false],
    ['pending', true],
  ]);
});
