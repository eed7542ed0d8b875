/** Everything that starts, in order. Each line's work is in the module that it names. */
import { createApp, type Start } from './app.ts';
import type { LoadProblem } from './contract.ts';
import { boot, log } from './diag.ts';
import { backEnd } from './launch.ts';
import { attempt, logCrashes, watchLife } from './life.ts';
import { countVisibleMinutes, turnTheDay } from './minute-jobs.ts';
import { mayUse } from './permissions.ts';
import { setWriteFailListener } from './safe-json.ts';
import { readSettingsFile, setProblemListener, writeSettingsFile } from './settings-file.ts';
import type { Shell } from './shell/shell.ts';
import { bump, flush } from './signals.ts';
import { applyOpenAtLogin, readOpenAtLogin } from './start-at-login.ts';
import { taskStore } from './store.ts';
import { chooseVideoCard } from './window/look.ts';
import { createPetWindow } from './window/pet-window.ts';
import { reportWriteFailures } from './write-failures.ts';

/** Answers what is left to do once the host is ready. */
export function main(shell: Shell, start: Start): () => Promise<void> {
  boot(shell.facts);
  const app = createApp(start, shell, { log, count: bump, settings: { read: readSettingsFile, write: writeSettingsFile } });
  if (app.platform === 'linux') log('display', backEnd(start));
  chooseVideoCard(app);
  tellDataProblems();

  const pet = createPetWindow(app, { boot: () => ({ tasks: taskStore.getTasks(), parked: taskStore.getParked() }) });
  for (const [name, f] of Object.entries(pet.handlers)) shell.answer(name, f);
  pet.startClickThrough();
  watchLife(app, pet.createWindow, [flush]);

  return async () => {
    await shell.ready();
    bump('app_started');
    setWriteFailListener(reportWriteFailures({ log, count: bump }));
    logCrashes(app);
    countVisibleMinutes(app);
    shell.permissions(mayUse(shell.facts.pageAddress));
    pet.createWindow();
    if (app.shot) return;

    const step = (name: string, f: () => unknown) => attempt(log, name, f);
    step('dia', () => turnTheDay(app, taskStore, () => {}));
    step('inicio com o sistema', () => applyOpenAtLogin(app, readOpenAtLogin(app)));
    step('descanso', pet.setupPetRest);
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
  setProblemListener(tell('ajustes'));
}
