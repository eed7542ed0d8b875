/** Damaged data files: met when the stores load, before there was a log; the settings' also later. */
import type { App } from './app.ts';
import * as ledger from './commitment-store.ts';
import type { LoadProblem } from './contract.ts';
import { setProblemListener } from './settings-file.ts';
import { taskStore } from './store.ts';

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
