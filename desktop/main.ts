/** Everything that starts, in order. Each line's work is in the module that it names. */
import { join } from 'node:path';
import { createApp, type Start } from './app.ts';
import { createCalendarPoll } from './calendars/poll.ts';
import { registerCaptureHotkey } from './capture-shortcut.ts';
import * as commitmentStore from './commitment-store.ts';
import type { LoadProblem } from './contract.ts';
import { boot, LOG_FILE, log } from './diag.ts';
import { handlerContext } from './handler-context.ts';
import { backEnd } from './launch.ts';
import { attempt, logCrashes, watchLife } from './life.ts';
import { countVisibleMinutes, turnTheDay } from './minute-jobs.ts';
import { APP_DIR } from './paths.ts';
import { mayUse } from './permissions.ts';
import { createQuickCapture } from './quick-capture.ts';
import { createRequests } from './requests/index.ts';
import { decideLanguage } from './requests/language.ts';
import { setWriteFailListener } from './safe-json.ts';
import { createServices } from './services.ts';
import { readSettingsFile, setProblemListener, writeSettingsFile } from './settings-file.ts';
import type { Shell } from './shell/shell.ts';
import { createShotRun } from './shot/flow.ts';
import { bump, flush, max, SIGNALS_FILE, sendClosedDays } from './signals.ts';
import { applyOpenAtLogin, readOpenAtLogin } from './start-at-login.ts';
import { taskStore } from './store.ts';
import { createTrayMenu } from './tray.ts';
import { createUpdates } from './updates.ts';
import { createUsageSending } from './usage-sending.ts';
import { chooseVideoCard } from './window/look.ts';
import { createPetWindow } from './window/pet-window.ts';
import { reportWriteFailures } from './write-failures.ts';

const MINUTE = 60_000;

/** Answers what is left to do once the host is ready. */
export function main(shell: Shell, start: Start): () => Promise<void> {
  boot(shell.facts);
  const app = createApp(start, shell, { log, count: bump, settings: { read: readSettingsFile, write: writeSettingsFile } });
  if (app.platform === 'linux') log('display', backEnd(start));
  chooseVideoCard(app);
  tellDataProblems();

  const { services, model, captureShot, meetings, sources, health } = createServices(app);
  app.health = health;
  const pet = createPetWindow(app, {
    boot: () => requests['get-data'](),
    shotRun: createShotRun({
      app,
      day: taskStore,
      counts: { flush, file: SIGNALS_FILE },
      tray: () => tray.trayTemplate(),
      folder: app.env.PEVANTO_SHOT_DIR || APP_DIR,
      anchor: () => pet.place.currentPetAnchor(),
    }),
  });
  const context = handlerContext(app, services, pet.petLayout);
  const requests = createRequests(context);
  const sendToPet = createQuickCapture(app, { day: taskStore, captureShot });
  const { installUpdate, setupAutoUpdate } = createUpdates(app, { flush });
  const tray = createTrayMenu(app, {
    imageFile: join(APP_DIR, 'desktop', 'tray.png'),
    logFile: LOG_FILE,
    radarRuns: services.radar.running,
    focusRuns: services.focus.running,
    sendToPet,
    installUpdate,
    clearTasks: taskStore.clearTasks,
  });
  const ofTheWindow = {
    ...pet.handlers,
    'set-tray-icon': tray.setTrayIcon,
    'install-update'() {
      installUpdate();
      return true;
    },
  };
  for (const [name, answer] of Object.entries({ ...requests, ...ofTheWindow })) shell.answer(name, answer);
  pet.startClickThrough();
  watchLife(app, pet.createWindow, [flush, services.radar.stop, model.quit, services.focus.stop]);

  return async () => {
    await shell.ready();
    bump('app_started');
    setWriteFailListener(reportWriteFailures({ log, count: bump }));
    logCrashes(app);
    countVisibleMinutes(app);
    shell.permissions(mayUse(shell.facts.pageAddress));
    decideLanguage(context);
    if (!app.shot) await atMost(3000, meetings.refreshCalendars(true)); // the first page already shows today's meetings
    pet.createWindow();
    if (app.shot) return;

    const step = (name: string, f: () => unknown) => attempt(log, name, f);
    const every = (ms: number, name: string, f: () => unknown) => setInterval(() => step(name, f), ms);
    step('bandeja', () => {
      tray.createTray();
      registerCaptureHotkey(app, sendToPet);
      app.refreshTray();
    });
    step('agenda', () => {
      const { checkCalendar } = createCalendarPoll({
        meetings,
        enabledAccounts: () => sources.listAccounts().filter((a) => a.enabled).length,
        push: (events) => app.push('calendar', events),
        showPet: app.showPet,
        notify: (title, text) => shell.notify(title, text),
        max,
        log,
      });
      every(5 * MINUTE, 'agenda', checkCalendar);
      return checkCalendar();
    });
    step('contagens', () => {
      const enviarSinais = createUsageSending(context, sendClosedDays);
      setTimeout(enviarSinais, MINUTE);
      every(6 * 60 * MINUTE, 'contagens', enviarSinais);
    });
    step('dia', () => turnTheDay(app, taskStore));
    step('atualizacoes', setupAutoUpdate);
    step('inicio com o sistema', () => applyOpenAtLogin(app, readOpenAtLogin(app)));
    step('radar', services.radar.start);
    step('descanso', pet.setupPetRest);
    step('aviso de distracao', services.focus.start);
  };
}

/** Damaged files were met before there was a log. */
function tellDataProblems() {
  const tell = (nome: string) => (problem: LoadProblem | null) => {
    if (!problem) return;
    log('dados ilegiveis', { nome, ...problem });
    bump('data_problems');
  };
  tell('tarefas')(taskStore.getLoadProblem());
  tell('compromissos')(commitmentStore.getLoadProblem());
  setProblemListener(tell('ajustes'));
}

/** A slow or failing start of one thing holds up nothing else. */
const atMost = (ms: number, work: Promise<unknown>) =>
  Promise.race([work.catch(() => {}), new Promise((done) => setTimeout(done, ms).unref())]);
