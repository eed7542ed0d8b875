import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { attempt, watchLife } from '../../../desktop/app/life.ts';
import { countVisibleMinutes, turnTheDayInTime } from '../../../desktop/start/minute-jobs.ts';
import { createPetWindow } from '../../../desktop/window/pet-window.ts';
import { testApp } from './test-app.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

function running() {
  const t = testApp();
  const pet = createPetWindow(t.app, { boot: () => null });
  const ended: string[] = [];
  const steps = ['counts', 'radar', 'model'].map((name) => () => {
    ended.push(name);
    if (name === 'radar') throw new Error('stuck');
  });
  watchLife(t.app, pet.createWindow, steps);
  return { ...t, pet, ended };
}

test.each([
  ['bandeja', {}],
  ['atualizacao', { installing: true }],
  ['outro', {}],
] as const)('quitting says why: %s', (reason, update) => {
  const { app, shell, logged, ended } = running();
  if (reason === 'bandeja') app.quitMotivo = reason;
  Object.assign(app.update, update);
  shell.quit();
  expect(logged).toContainEqual(['app saindo', { motivo: reason }]);
  expect(ended).toEqual(['counts', 'radar', 'model']); // one that fails holds up nothing
  expect(shell.asked.at(-1)).toEqual(['releaseShortcuts']);
});

test('the end of the session is the last that some systems tell: all is done then, and once', () => {
  const { app, shell, logged, ended } = running();
  shell.fire('session-end');
  expect([app.isQuitting, ended]).toEqual([true, ['counts', 'radar', 'model']]);
  vi.runAllTimers();
  expect(shell.asked.at(-1)).toEqual(['exit', 1]);
  shell.quit();
  expect([ended.length, logged.filter(([phrase]) => phrase === 'app saindo')]).toEqual([3, [['app saindo', { motivo: 'windows' }]]]);
});

test('a second start calls the pet, but neither while it is on its way nor during an install', () => {
  const { app, shell, pet } = running();
  shell.fire('second-start');
  expect(shell.windows).toEqual([]);
  pet.createWindow();
  const window = shell.windows[0]!;
  app.update.installing = true;
  shell.fire('second-start');
  expect(window.visible).toBe(false);
  app.update.installing = false;
  shell.fire('second-start');
  expect([window.visible, shell.windows.length]).toEqual([true, 1]);
});

test('minutes count while the pet can be seen', () => {
  const { app, pet, shell, counted } = running();
  countVisibleMinutes(app);
  pet.createWindow();
  shell.windows[0]!.fire('ready');
  vi.advanceTimersByTime(120_000);
  app.resting = true;
  vi.advanceTimersByTime(60_000);
  app.resting = false;
  app.hidePet();
  vi.advanceTimersByTime(60_000);
  expect(counted.pet_visible_min).toBe(2);
});

test('each minute puts away what waited too long, then turns the day; a failure waits for the next minute', () => {
  const { app, pet, shell, counted, logged } = running();
  pet.createWindow();
  const day = { expireInbox: vi.fn(() => 2), rollDayIfNeeded: vi.fn(() => true), getTriage: () => [] };
  day.expireInbox.mockImplementationOnce(() => {
    throw new Error('broken');
  });
  turnTheDayInTime({ ...app, app, day });
  vi.advanceTimersByTime(120_000);
  expect(logged.filter(([phrase]) => /rollover|rolled|entrada/.test(String(phrase)))).toEqual([
    ['day rollover ERRO', 'broken'],
    ['entrada: guardei sozinho', { quantas: 2 }],
    ['day rolled over', { pendingForTriage: 0 }],
  ]);
  expect([app.inboxAutoParked, counted.inbox_expired, shell.windows[0]!.pushed]).toEqual([2, 2, [['data-changed'], ['data-changed']]]);
});

test('a step that fails later is logged too', async () => {
  const log = vi.fn();
  attempt(log, 'agenda', async () => {
    throw new Error('late');
  });
  await vi.runAllTimersAsync();
  expect(log).toHaveBeenCalledWith('passo FALHOU', 'agenda', 'late');
});
