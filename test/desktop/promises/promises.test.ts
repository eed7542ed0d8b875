/*
 * Checks the ledger as a keeper of promises: how they are created, follow their tasks, are
 * dismissed, restored and completed, and how all this fares on disk. The tests act through
 * `here.ledger` and compare three views, namely the returned value, the snapshot and the file. The
 * later ones make saves fail or damage the file, to hold the ledger to one rule: what could not be
 * stored did not happen.
 */
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { both, keepState } from '../../../desktop/files/kept-state.ts';
import { createLedger } from '../../../desktop/promises/ledger.ts';
import { aTask, eventTypes, freshLedger, here, onDisk, restart } from './a-ledger.ts';

freshLedger();
const status = () => here.ledger.snapshot().commitments.map((c) => `${c.status} ${c.reviewStatus}`);

test('a promise is recorded once for its task, with what it came from', () => {
  // The input is untidy on purpose: the line break and outer spaces collapse to single spaces, and
  // a confidence of 1.4 is brought down to 1.
  const created = here.ledger.createFromTask(aTask('c1', '  Enviar\n a proposta ', { before: '18:00' }), {
    evidence: 'te mando a proposta',
    person: 'Teodora',
    source: 'Grupo Vela',
    confidence: 1.4,
    origin: 'commitment-radar',
  });
  expect(created).toMatchObject({
    taskId: 'c1',
    text: 'Enviar a proposta',
    action: 'Enviar a proposta',
    person: 'Teodora',
    ownership: 'me',
    status: 'promised',
    reviewStatus: 'pending',
    dueAt: null,
    dueText: '18:00',
    confidence: 1,
    modelText: 'Enviar a proposta',
  });
  expect(created?.id).toMatch(/^co_[0-9a-z]+_[0-9a-z]{1,4}$/);
  // Writing to the returned record must not reach the ledger; the next line still finds the first
  // text, and the second call for the same task adds neither a promise nor an event.
  created!.text = 'a copy';
  expect(here.ledger.createFromTask(aTask('c1', 'Outra coisa'))).toMatchObject({ id: created!.id, text: 'Enviar a proposta' });
  expect(eventTypes()).toEqual(['CREATED']);

  const shown = JSON.stringify([here.ledger.reviews(), here.ledger.openCommitments()]);
  expect(shown).not.toMatch(/modelText/);
  expect(here.ledger.openCommitments()[0]).not.toHaveProperty('evidence');
  expect(here.ledger.createFromTask(null)).toBe(null);
});

test("other people's lines, which were once kept with a promise, leave the file and its backup", () => {
  here.ledger.createFromTask(aTask('c1'), { origin: 'commitment-radar' });
  const stored = onDisk();
  // Puts a field into the file that must go, and two values of the wrong type that loading turns
  // into strings: 5 becomes "5" and null becomes "".
  Object.assign(stored.commitments[0], { context: ['Teodora: e aí?'], person: 5, dueText: null });
  writeFileSync(here.file, JSON.stringify(stored));
  restart();
  expect(here.ledger.snapshot().commitments[0]).toMatchObject({ taskId: 'c1', person: '5', dueText: '' });
  for (const file of [here.file, `${here.file}.bak`]) expect(readFileSync(file, 'utf8')).not.toMatch(/e aí|context/);
});

test('old captured tasks are taken in once, what was captured by hand never', () => {
  const tasks = [
    aTask('c1', 'Ligar', { project: 'Benedita', kind: 'delegated' }),
    aTask('c2', 'Feita', { done: true }),
    aTask('c3', 'À mão', { captureOrigin: 'manual' }),
    aTask('t4', 'De um plano'),
  ];
  // c1 and c2 are taken in, c2 as already completed. c3 stays out for its capture origin, and t4
  // has none, so only its id tells it from a captured task. The second call finds nothing new and
  // says so with false.
  expect(here.ledger.bootstrapFromTasks(tasks)).toBe(true);
  expect(here.ledger.bootstrapFromTasks(tasks)).toBe(false);
  expect(status()).toEqual(['promised pending', 'completed pending']);
  expect(here.ledger.snapshot().commitments[0]).toMatchObject({ person: 'Benedita', ownership: 'them', source: 'captura anterior' });
  expect(here.ledger.reviews()[0]?.explanation).toBe('Captura anterior ainda não auditada.');
});

test('a repeat within half an hour tells for whom a promise is', () => {
  const who = { person: 'Grupo Q7 Vela', source: 'Grupo Q7 Vela' };
  here.ledger.createFromTask(aTask('c1', 'Mandar a ata'), { origin: 'commitment-radar', source: 'msedge' });
  // The text has to match and the person has to survive cleaning: "o professor" is no name, so
  // nothing is filled in. Once a person is known, a later repeat doesn't replace them.
  expect(here.ledger.completarQuem('Outra', who)).toBe(null);
  expect(here.ledger.completarQuem('Mandar a ata', { person: 'o professor' })).toBe(null);
  expect(here.ledger.completarQuem('Mandar a ata', who)).toMatchObject(who);
  expect(here.ledger.completarQuem('Mandar a ata', { person: 'Benedita' })).toBe(null);

  here.ledger.createFromTask(aTask('c2', 'Ligar'), { origin: 'commitment-radar' });
  // One minute past the half hour, so the same kind of repeat comes too late.
  here.now += 31 * 60_000;
  expect(here.ledger.completarQuem('Ligar', who)).toBe(null);
});

test('a commitment goes with its task and comes back with it', () => {
  for (const id of ['c1', 'c2', 'c3', 'c4']) here.ledger.createFromTask(aTask(id));
  here.ledger.resolveReview(here.ledger.snapshot().commitments[1]!.id, 'reject', {});
  here.ledger.dismissTaskWithoutLearning('c3');
  const all = ['c1', 'c2', 'c3', 'c4'].map((id) => ({ id }));
  const before = status();
  expect(here.ledger.reconcileTasks(all, [])).toBe(false);
  // c1 is found through the originalTaskId of a waiting item and c4 through its own id. c2 and c3
  // are missing, but they are dismissed already, so nothing changes.
  expect(here.ledger.reconcileTasks([], [{ id: 'p9', originalTaskId: 'c1' }, { id: 'c4' }])).toBe(false);

  expect(here.ledger.reconcileTasks([], [])).toBe(true); // a lost task file
  expect(status()).toEqual(['dismissed skipped', 'dismissed rejected', 'dismissed skipped', 'dismissed skipped']);
  // After the loss c1, c3 and c4 read alike as "dismissed skipped". What tells a lost task from a
  // dropped one must therefore be in the file, or the restart would bring c3 back too.
  restart();
  expect(here.ledger.reconcileTasks(all, [])).toBe(true);
  expect(status()).toEqual(before); // what the person dismissed stays dismissed
  expect(eventTypes().slice(-2)).toEqual(['TASK_RESTORED', 'TASK_RESTORED']);
  expect(here.ledger.reconcileTasks(all, [])).toBe(false);
});

test('a drop teaches nothing and can be taken back', () => {
  here.ledger.createFromTask(aTask('c1'));
  const { learner } = here.ledger.snapshot();
  const token = here.ledger.dismissTaskWithoutLearning('c1');
  expect(token).toMatchObject({ kind: 'commitment-dismiss', status: 'promised', reviewStatus: 'pending' });
  expect([status(), here.ledger.reviews(), here.ledger.snapshot().learner]).toEqual([['dismissed skipped'], [], learner]);
  // A second dismissal has nothing to undo, so its token is of kind "none"; restoring such a token
  // counts as done and leaves the file as it was.
  expect(here.ledger.dismissTaskWithoutLearning('c1')).toEqual({ kind: 'none' });

  const text = readFileSync(here.file, 'utf8');
  for (const nothing of [{ kind: 'none' }, null, undefined] as const) expect(here.ledger.restoreTaskDismissal(nothing)).toBe(true);
  expect(readFileSync(here.file, 'utf8')).toBe(text);
  // A token whose commitment is not in the ledger fails and uses nothing up: the genuine one still
  // works afterwards.
  expect(here.ledger.restoreTaskDismissal({ ...(token as any), commitmentId: 'co_x' })).toBe(false);
  expect(here.ledger.restoreTaskDismissal(token)).toBe(true);
  expect([status(), here.ledger.reviews().length]).toEqual([['promised pending'], 1]);
});

test('a done task completes its commitment, a reopened one opens it again', () => {
  // A task without a commitment is no failure, and it doesn't even create the file.
  expect(here.ledger.markTaskDone('c1', true)).toBe(true);
  expect(existsSync(here.file)).toBe(false);
  here.ledger.createFromTask(aTask('c1'));
  here.ledger.markTaskDone('c1', true);
  here.ledger.markTaskDone('c1', false, 'system');
  expect([status(), eventTypes()]).toEqual([['promised pending'], ['CREATED', 'COMPLETED', 'REOPENED']]);
  // Completing taught one example; the reopening by "system" added none.
  expect(here.ledger.snapshot().learner.completionExamples).toBe(1);

  // The commitment moves to the new task id, so the old id leads nowhere and a second move from it
  // gives null.
  expect(here.ledger.followTask('c1', 'sp2')).toMatchObject({ taskId: 'sp2' });
  expect([here.ledger.followTask('c1', 'sp3'), here.ledger.markTaskDone('sp2', true), status()]).toEqual([
    null,
    true,
    ['completed pending'],
  ]);
});

test('the oldest records leave at the caps, what is still owed last', () => {
  here.ledger.bootstrapFromTasks(Array.from({ length: 502 }, (_, i) => aTask(`c${i}`)));
  // Leaves four times the events in the ledger's state, enough to pass their cap at the next save.
  here.ledger.kept.note(({ events }) => events.push(...events, ...events, ...events));
  here.ledger.markTaskDone('c9', true);
  const { commitments, events } = onDisk();
  // Of 502 promises c0 and c1 have left, so c2 is now the first. The newest event survives the cut
  // because events leave from the front.
  expect([commitments.length, commitments[0].taskId, events.length, events.at(-1).type]).toEqual([500, 'c2', 2000, 'COMPLETED']);
  // The clock stood still for all of them, so time alone could not have kept these ids apart.
  expect(new Set(commitments.map((c: any) => c.id)).size).toBe(500);
  here.ledger.createFromTask(aTask('c600'));
  const left = here.ledger.snapshot().commitments.map(({ taskId }) => taskId);
  // c9 is younger than c2 but completed, so it makes room for c600 while c2, still owed, stays.
  expect(['c2', 'c9', 'c600'].map((id) => left.includes(id))).toEqual([true, false, true]);
});

/** Each makes every save fail, on the real file system. */
const refusals: Record<string, () => void> = {
  'its folder is a file': () => {
    rmSync(here.folder, { recursive: true });
    writeFileSync(here.folder, '');
  },
  'the disk is full': () => symlinkSync('/dev/full', `${here.file}.tmp`),
};
// Calls that return a record or a token answer null, those that return a yes or no answer false.
// In both cases the snapshot has to equal the one taken before, so a change held in memory must be
// rolled back when its save fails.
test.each(Object.entries(refusals))('a change that cannot be saved is none: %s', (_, refuse) => {
  here.ledger.createFromTask(aTask('c1', 'constructor'));
  const { id } = here.ledger.snapshot().commitments[0]!;
  const attempts: [() => unknown, unknown][] = [
    [() => here.ledger.createFromTask(aTask('c2')), null],
    [() => here.ledger.bootstrapFromTasks([aTask('c3')]), false],
    [() => here.ledger.reconcileTasks([], []), false],
    [() => here.ledger.dismissTaskWithoutLearning('c1'), null],
    [() => here.ledger.markTaskDone('c1', true), false],
    [() => here.ledger.followTask('c1', 'c2'), null],
    [() => here.ledger.resolveReview(id, 'accept', { text: 'Outro texto' }), null],
    [() => here.ledger.proposeTransition({ eventType: 'DELIVERY', relatedCommitmentId: id }), null],
  ];
  const before = here.ledger.snapshot();
  for (const [attempt, failure] of attempts) {
    // Set up again for each attempt. With the full disk this also shows that a failed save clears
    // its .tmp: symlinkSync throws when the name still exists.
    refuse();
    expect(attempt()).toBe(failure);
    expect(here.ledger.snapshot()).toEqual(before);
  }
});

test('the day and the ledger change together or not at all', () => {
  here.ledger.createFromTask(aTask('c1'));
  const file = join(here.folder, 'brivane.json');
  const day = { kept: keepState({ file, state: { done: [] as string[] } }) };
  // The day changes first and the ledger second, so a failing ledger has to undo a day that had
  // already changed.
  const finish = () => both(day, here.ledger, () => day.kept.change((s) => s.done.push('c1')) && here.ledger.markTaskDone('c1', true));

  symlinkSync('/dev/full', `${here.file}.tmp`);
  expect(finish()).toBe(null);
  // The day's file was never created, and its list in memory is empty again. The second run
  // succeeds because the failed save took the link to /dev/full with it.
  expect([day.kept.state.done, status(), existsSync(file)]).toEqual([[], ['promised pending'], false]);
  expect(finish()).toBe(true);
  expect([onDisk().commitments[0].status, JSON.parse(readFileSync(file, 'utf8')).done]).toEqual(['completed', ['c1']]);
});

test('a damaged file comes back from its backup, one of another shape is kept aside', () => {
  here.ledger.createFromTask(aTask('c1'));
  const good = readFileSync(here.file, 'utf8');
  restart(); // a good start leaves a backup
  // Cut off in the middle, the text is no longer valid JSON.
  writeFileSync(here.file, good.slice(0, 200));
  expect(restart().getLoadProblem()).toMatchObject({ kind: 'restored', from: 'commitments.json.bak' });
  expect(status()).toEqual(['promised pending']);

  // Without a backup there is nothing to restore from. The shapes below parse as JSON but hold no
  // list of commitments, so the ledger starts empty and leaves the file untouched.
  rmSync(`${here.file}.bak`);
  for (const shape of ['[1]', '{"commitments":{}}', '"text"']) {
    writeFileSync(here.file, shape);
    expect(restart().getLoadProblem()?.kind).toBe('unusable');
    expect([status(), readFileSync(here.file, 'utf8')]).toEqual([[], shape]);
  }
  expect(readdirSync(here.folder).filter((name) => name.includes('corrompido'))).not.toHaveLength(0);

  rmSync(here.file);
  mkdirSync(here.file); // can't be copied aside
  // When the unusable file can't be set aside, the ledger refuses to record anything.
  expect([restart().createFromTask(aTask('c1')), status()]).toEqual([null, []]);
});

test('what another version stored travels along', () => {
  const commitment = { id: 'co_1', taskId: 'c1', text: 'Ligar', status: 'promised', mood: 'calm' };
  writeFileSync(here.file, JSON.stringify({ theme: 'x', commitments: [commitment, null], learner: { labels: { creation: { hue: 1 } } } }));
  const ledger = createLedger({ file: here.file });
  expect(ledger.markTaskDone('c1', true)).toBe(true);
  // Unknown fields survive at each level and the null entry is dropped. The completion count reads
  // 2 after one example, and creation, untouched here, reads 1: these counts begin at one, those
  // of a word at zero.
  expect(onDisk()).toMatchObject({
    theme: 'x',
    version: 1,
    commitments: [{ mood: 'calm', status: 'completed' }],
    learner: {
      labels: { creation: { hue: 1, positive: 1 }, completion: { positive: 2, tokens: { ligar: { positive: 1, negative: 0 } } } },
    },
  });
});
