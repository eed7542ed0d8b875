/*
 * Ends the app after each write of a change and checks that a task and its promise are then both
 * old or both new. Every recorded disk is started as a new life and reduced by seen to what a
 * person would notice, which must equal the state before or the state after. A last test checks
 * that a change still noted on the disk is not applied again over later ones.
 */
import { expect, test } from 'vitest';
import { emptyDisk, foundPromise, moments, start } from './phone.ts';

type App = Awaited<ReturnType<typeof start>>;

/** The day and its promises, as the person sees them. */
async function seen(app: App) {
  const { tasks, parked, inbox, commitment } = await app.data();
  // Gives 0 for tasks, 1 for parked, 2 for the inbox and -1 for nowhere. The steps of a split task
  // count as the task through originalTaskId.
  const place = (id: string) =>
    [tasks, parked, inbox].findIndex((list) => list.some((one: any) => one.id === id || one.originalTaskId === id));
  return {
    day: [tasks, parked, inbox].map((list) => list.map(({ text, done }: any) => [text, done])),
    promises: commitment.commitments.map((one: any) => [one.status, one.reviewStatus, place(one.taskId)]),
  };
}

const decide = (app: App, id: string) => app.ask['inbox-decide'](id, 'today');

// The third entry brings the promise to the state the action needs and runs before the recording
// that counts. The first row has none, since deciding is itself the action.
test.each<[string, (app: App, id: string) => Promise<unknown>, first?: typeof decide]>([
  ['a decided promise', decide],
  ['a task in steps', (app, id) => app.ask['task-split-apply'](id, [{ text: 'abrir a planilha' }, { text: 'mandar' }]), decide],
  ['a finished task', (app, id) => app.ask['set-done'](id, true), decide],
  ['a dropped task', (app, id) => app.ask['triage-drop'](id), decide],
])('%s and its promise change together, whenever Android ends the app', async (_, act, first) => {
  const disk = emptyDisk();
  disk.promises = [foundPromise()];
  const { all, kept } = moments(disk);
  const app = await start(disk, { kept });
  await app.collectPromises();
  const [item] = (await app.data()).inbox;
  await first?.(app, item.id);
  await app.settled();
  // Read through a new life, so it shows what is stored and not what the running app remembers.
  // That life has no kept and adds no moments.
  const before = await seen(await start(disk));
  const from = all.length;
  await act(app, item.id);
  await app.settled();
  const after = await seen(await start(disk));
  // An action that changed nothing would make the last check pass without proving anything.
  expect(after).not.toEqual(before);
  // At least two writes are needed, or there would be no moment between old and new.
  expect(all.length).toBeGreaterThan(from + 1);
  for (const moment of all.slice(from)) expect([before, after]).toContainEqual(await seen(await start(moment)));
});

test('a change that was finished long ago is not made again over newer ones', async () => {
  const disk = emptyDisk();
  disk.promises = [foundPromise()];
  const apagar = () => Promise.reject(new Error('EIO')); // so the phone still holds what it needed to finish it
  const app = await start(disk, { answers: { apagar } });
  await app.collectPromises();
  const [{ id }] = (await app.data()).inbox;
  await decide(app, id);
  // The newer change: it must survive although the older one is still noted in juntos.json.
  await app.ask['snooze-task'](id, Date.now() + 60_000);
  await app.settled();
  expect(disk.files).toHaveProperty('/data/juntos.json');
  const now = (await app.data()).tasks;
  // The second start runs over whatever the first one left on the disk, so a replay that comes a
  // start later shows as well.
  for (const _ of [1, 2]) expect((await (await start(disk)).data()).tasks).toEqual(now);
});
