/** From the first event of the host to the last step before the process ends. */

import { errorText } from '../files/error-text.ts';
import type { App } from './app.ts';

/** What must be over before the process ends, in this order. */
type LastSteps = (() => unknown)[];

export function watchLife(app: App, createWindow: () => void, lastSteps: LastSteps) {
  const { shell, log } = app;
  shell.on('second-start', () => {
    if (!app.update.installing) app.showPet({ called: true }); // never in the middle of an install
  });
  shell.on('activate', () => {
    if (!app.win && !app.isQuitting) createWindow();
  });
  let over = false;
  function leaving() {
    if (!over) log('app saindo', { motivo: app.quitMotivo || (app.update.installing ? 'atualizacao' : 'outro') });
    app.isQuitting = true;
  }
  function end() {
    if (over) return;
    over = true;
    for (const step of [...lastSteps, () => shell.releaseShortcuts()]) attempt(log, 'ao sair', step);
  }
  shell.on('quit-asked', leaving);
  shell.on('will-quit', end);
  shell.on('session-end', () => {
    app.quitMotivo ||= 'windows';
    leaving();
    end();
    // An installer may ask this program alone to end, and waits for it. Not with 0: no update may begin while the system goes down.
    setImmediate(() => shell.exit(1));
  });
}

export function logCrashes({ shell, log }: App) {
  shell.on('process-gone', (tipo, motivo, code) => {
    if (motivo !== 'clean-exit') log('processo MORREU', { tipo, motivo, code });
  });
  const failed = (e: unknown) => log('main: promessa rejeitada', errorText(e));
  process.on('unhandledRejection', failed);
  process.on('uncaughtException', failed); // else Electron shows the person a box with it, for a failing timer again and again
}

/** Waits no longer than this, and not at all for a failure. */
export const atMost = (ms: number, work: Promise<unknown>) =>
  Promise.race([work.catch(() => {}), new Promise((done) => setTimeout(done, ms).unref())]);

/** One that fails is logged, and the others go on. */
export function attempt(log: App['log'], name: string, step: () => unknown) {
  const failed = (e: unknown) => log('passo FALHOU', name, errorText(e));
  try {
    const result = step();
    if (result instanceof Promise) result.catch(failed);
  } catch (e) {
    failed(e);
  }
}
