/** Everything that starts, in order. Each line's work is in the module that it names. */
import { join } from 'node:path';
import { createApp, type Start } from '../app/app.ts';
import { atMost, attempt, logCrashes, watchLife } from '../app/life.ts';
import type { Handlers, Messages, Requests } from '../bridge/contract.ts';
import { taskStore } from '../day/store.ts';
import { boot, LOG_FILE, log } from '../files/diag.ts';
import { APP_DIR, closeDataFolder } from '../files/paths.ts';
import { setWriteFailListener } from '../files/safe-json.ts';
import { readSettingsFile, writeSettingsFile } from '../files/settings-file.ts';
import { tellDataProblems } from '../health/data-problems.ts';
import { reportWriteFailures } from '../health/write-failures.ts';
import { clearDay } from '../requests/clear-day.ts';
import { createRequests } from '../requests/index.ts';
import { decideLanguage } from '../requests/language.ts';
import type { Shell } from '../shell/shell.ts';
import { createShotRun } from '../shot/flow.ts';
import { removeLostRecordings } from '../speech/voice.ts';
import { HOUR, MINUTE } from '../time/durations.ts';
import { followTimeZone } from '../time/time-zone.ts';
import { registerCaptureHotkey } from '../tray/capture-shortcut.ts';
import { createQuickCapture } from '../tray/quick-capture.ts';
import { createTray } from '../tray/tray.ts';
import { createUpdates } from '../tray/updates.ts';
import { bump, flush, SIGNALS_FILE, sendClosedDays } from '../usage/signals.ts';
import { createUsageSending } from '../usage/usage-sending.ts';
import { mayUse } from '../window/permissions.ts';
import { createPetWindow } from '../window/pet-window.ts';
import { backEnd } from './display-server.ts';
import { handlerContext } from './handler-context.ts';
import { countVisibleMinutes, createReminders, turnTheDayInTime } from './minute-jobs.ts';
import { createServices } from './services.ts';
import { applyOpenAtLogin, readOpenAtLogin } from './start-at-login.ts';

/** Loads what the program stands on; answers what is left to do once the host is `ready`. */
export function main(shell: Shell, start: Start, ready: Promise<void>): () => Promise<void> {
  // The log is set up ahead of all that follows, since the app and the services are handed log and
  // use it.
  boot(shell.facts);
  closeDataFolder();
  const app = createApp(start, shell, { log, count: bump, settings: { read: readSettingsFile, write: writeSettingsFile } });
  if (app.platform === 'linux') log('display', backEnd(start));
  log('aceleracao de video', { ligada: !app.petLeve });
  tellDataProblems(app);

  const { services, model, captureShot, meetings, checkCalendar, drainRadar, health } = createServices(app);
  // The health comes out of the services, which need the app first, so it is put on the app here.
  // It has to happen before handlerContext, which copies app.health as it stands at that moment.
  app.health = health;
  // The small functions given here name requests, tray and pet itself, which have no value yet.
  // They may be called only once main has got past those lines; a call during createPetWindow
  // would throw. The window can't come later instead, as the context needs its petLayout.
  const pet = createPetWindow(app, {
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
    imageFile: join(APP_DIR, 'desktop', 'tray', 'tray.png'),
    logFile: LOG_FILE,
    sendToPet,
    installUpdate: updates.installUpdate,
    clearTasks: () => clearDay(context),
  });

  // Where two groups hold the same name, the later one wins. All are registered before the window
  // is created, so the page finds an answer to its first request.
  const handlers: Handlers<Requests & Messages> = { ...requests, ...pet.handlers, ...tray.handlers, ...updates.handlers };
  for (const [name, answer] of Object.entries(handlers)) shell.answer(name, answer);
  pet.startClickThrough();
  watchLife(app, pet.createWindow, [flush, services.radar.stop, model.quit, services.focus.stop, services.speech.stop]);

  // Up to here the work ran while the host was still getting ready; what needs the host comes
  // after the wait. If ready fails, the error goes to whoever awaits this function and none of the
  // steps below begin.
  return async () => {
    await ready;
    bump('app_started');
    setWriteFailListener(reportWriteFailures({ log, count: bump }));
    logCrashes(app);
    countVisibleMinutes(app);
    shell.permissions(mayUse(shell.facts.pageAddress));
    decideLanguage(context);
    if (!app.shot) await atMost(3000, meetings.refreshCalendars(true)); // the first page already shows today's meetings
    pet.createWindow();
    // A run for a shot has its window now and needs no more: it gets no tray icon, shortcut,
    // calendar check or login entry.
    if (app.shot) return;

    // one that fails leaves the others alone
    const step = (name: string, f: () => unknown) => attempt(log, name, f);
    // The first run comes only after a full period. What is wanted sooner has a step of its own
    // besides, as the calendar does: once now, then every five minutes.
    const every = (ms: number, name: string, f: () => unknown) => setInterval(() => step(name, f), ms);
    step('bandeja', tray.show);
    step('atalho', () => registerCaptureHotkey(app, sendToPet));
    step('agenda', checkCalendar);
    every(5 * MINUTE, 'agenda', checkCalendar);
    shell.on('resume', () => setTimeout(() => step('agenda', () => checkCalendar(true)), MINUTE / 2)); // the network is back by then
    // One sender serves both timers. The interval counts from the start and not from the first
    // sending, so the sendings fall at about 1 minute, 6 hours and 12 hours.
    const enviarSinais = createUsageSending(context, sendClosedDays);
    setTimeout(() => step('contagens', enviarSinais), MINUTE);
    every(6 * HOUR, 'contagens', enviarSinais);
    // Set up ahead of the day's own timer of the same length, so that as a rule the zone is looked
    // up before the day is judged.
    every(MINUTE, 'fuso horario', followTimeZone); // the day turns by it
    // This step only sets the timer: the first turn comes a minute later, and its errors are
    // caught in there. The context fits because its inboxAutoParked writes through to the app.
    step('dia', () => turnTheDayInTime(context));
    // createReminders is called once and its result repeated. Its set of reminders already told
    // must outlive the minute; made anew each time, it would be empty and hold nothing back.
    every(MINUTE, 'lembretes', createReminders({ app, day: taskStore }));
    step('atualizacoes', updates.setupAutoUpdate);
    // Applied at each start and not only when the setting changes: on Linux this writes the entry
    // again with the program's present path, or removes it when the setting is off.
    step('inicio com o sistema', () => applyOpenAtLogin(app, readOpenAtLogin(app)));
    step('gravacoes perdidas', removeLostRecordings);
    step('radar', services.radar.start);
    every(MINUTE, 'promessas guardadas', drainRadar);
    step('descanso', pet.setupPetRest);
    step('aviso de distracao', services.focus.start);
  };
}
