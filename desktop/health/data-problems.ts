/** Damaged data files: met when the stores load, before there was a log; the settings' also later. */
import type { App } from '../app/app.ts';
import type { LoadProblem } from '../bridge/records/health.ts';
import { taskStore } from '../day/store.ts';
import { setProblemListener } from '../files/settings-file.ts';
import * as ledger from '../promises/commitment-store.ts';

export function tellDataProblems({ log, count }: App) {
  const tell = (nome: string) => (problem: LoadProblem | null) => {
    if (!problem) return;
    log('dados ilegiveis', { nome, ...problem });
    count('data_problems');
  };
  tell('tarefas')(taskStore.getLoadProblem());
  tell('compromissos')(ledger.getLoadProblem());
  setProblemListener(tell('ajustes'));
}
