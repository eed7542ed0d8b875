/** Everything that starts, in order. Each line's work is in the module that it names. */
import { join } from 'node:path';
import { createApp, type Start } from './app.ts';
import { registerCaptureHotkey } from './capture-shortcut.ts';
import type { Handlers, Messages, Requests } from './contract.ts';
import { tellDataProblems } from './data-problems.ts';
import { boot, LOG_FILE, log } from './diag.ts';
import { backEnd } from './display-server.ts';
import { HOUR, MINUTE } from './durations.ts';
import { handlerContext } from './handler-context.ts';
import { atMost, attempt, logCrashes, watchLife } from './life.ts';
import { countVisibleMinutes, turnTheDayInTime } from './minute-jobs.ts';
import { APP_DIR } from './paths.ts';
import { mayUse } from './permissions.ts';
import { createQuickCapture } from './quick-capture.ts';
import { createRequests } from './requests/index.ts';
import { decideLanguage } from './requests/language.ts';
import { setWriteFailListener } from './safe-json.ts';
import { createServices } from './services.ts';
import { readSettingsFile, writeSettingsFile } from './settings-file.ts';
import type { Shell } from './shell/shell.ts';
import { createShotRun } from './shot/flow.ts';
import { bump, flush, SIGNALS_FILE, sendClosedDays } from './signals.ts';
import { applyOpenAtLogin, readOpenAtLogin } from './start-at-login.ts';
import { taskStore } from './store.ts';
import { createTray } from './tray.ts';
import { createUpdates } from './updates.ts';
import { createUsageSending } from './usage-sending.ts';
import { chooseVideoCard } from './window/look.ts';
import { createPetWindow } from './window/pet-window.ts';
import { reportWriteFailures } from './write-failures.ts';

/** Loads what the program stands on; answers what is left to do once the host is ready. */
export function main(shell: Shell, start: Start): () => Promise<void> {
  boot(shell.facts);
  const app = createApp(start, shell, { log, count: bump, settings: { read: readSettingsFile, write: writeSettingsFile } });
  if (app.platform === 'linux') log('display', backEnd(start));
  chooseVideoCard(app);
  tellDataProblems(app);

  const { services, model, captureShot, meetings, checkCalendar, drainRadar, health } = createServices(app);
  // createServices needs the app first, so health can only be attached afterwards; code that reads
  // it while the services are being built would not find this value.
  app.health = health;
  const pet = createPetWindow(app, {
    // This arrow and those for tray and anchor read constants that are assigned only further down,
    // pet by this very call. They must not run before main has got past those lines, or they throw
    // a ReferenceError.
    boot: () => requests['get-data'](),
    shotRun: createShotRun(app, {
      day: taskStore,
      counts: { flush, file: SIGNALS_FILE },
      tray: () => tray.trayTemplate(),
      folder: app.env.PEVANTO_SHOT_DIR || APP_DIR,
      anchor: () => pet.place.currentPetAnchor(),
    }),
  });
  const context = handlerContext(app, services, pet.petLayout);
  const requests = createRequests(context);
  const updates = createUpdates(app, { flush });
  const sendToPet = createQuickCapture(app, { day: taskStore, captureShot });
  const tray = createTray(app, {
    ...services,
    imageFile: join(APP_DIR, 'desktop', 'tray.png'),
    logFile: LOG_FILE,
    sendToPet,
    installUpdate: updates.installUpdate,
    clearTasks: taskStore.clearTasks,
  });

  // Where two groups share a name, the later spread silently replaces the earlier one, so names
  // must stay distinct across the four.
  const handlers: Handlers<Requests & Messages> = { ...requests, ...pet.handlers, ...tray.handlers, ...updates.handlers };
  // Answers are registered before the host is ready and before the window is created, so a page
  // finds them in place when it starts asking.
  for (const [name, answer] of Object.entries(handlers)) shell.answer(name, answer);
  pet.startClickThrough();
  // The functions are handed over uncalled and without their objects, so a stop or quit passed
  // here must not depend on `this`.
  watchLife(app, pet.createWindow, [flush, services.radar.stop, model.quit, services.focus.stop]);

  return async () => {
    await shell.ready();
    bump('app_started');
    // Called once, because the returned listener holds the memory of which failures were already
    // told; a new one for each report would log and count every time.
    setWriteFailListener(reportWriteFailures({ log, count: bump }));
    logCrashes(app);
    countVisibleMinutes(app);
    shell.permissions(mayUse(shell.facts.pageAddress));
    decideLanguage(context);
    // The window is created only after this wait, so a slow calendar delays it; 3000 is the limit
    // in milliseconds. A shot run skips the refresh.
    if (!app.shot) await atMost(3000, meetings.refreshCalendars(true)); // the first page already shows today's meetings
    pet.createWindow();
    // A shot run ends here with its window: no tray icon, hotkey, timers, usage sending or update
    // setup.
    if (app.shot) return;

    // one that fails leaves the others alone
    const step = (name: string, f: () => unknown) => attempt(log, name, f);
    // The first call comes after a full interval, not at once, so work that is also due at the
    // start needs its own step. The timer handles are not kept, so nothing here can cancel them.
    const every = (ms: number, name: string, f: () => unknown) => setInterval(() => step(name, f), ms);
    step('bandeja', tray.show);
    step('atalho', () => registerCaptureHotkey(app, sendToPet));
    step('agenda', checkCalendar);
    every(5 * MINUTE, 'agenda', checkCalendar);
    const enviarSinais = createUsageSending(context, sendClosedDays);
    // Both timers count from this moment: the first sending comes after 1 minute, the next after 6
    // hours, which is 5 hours 59 minutes later, then every 6 hours.
    setTimeout(() => step('contagens', enviarSinais), MINUTE);
    every(6 * HOUR, 'contagens', enviarSinais);
    step('dia', () => turnTheDayInTime(context));
    step('atualizacoes', updates.setupAutoUpdate);
    step('inicio com o sistema', () => applyOpenAtLogin(app, readOpenAtLogin(app)));
    step('radar', services.radar.start);
    // Nothing is drained at the start; the first run comes a minute after the radar step above.
    every(MINUTE, 'promessas guardadas', drainRadar);
    step('descanso', pet.setupPetRest);
    step('aviso de distracao', services.focus.start);
  };
}
