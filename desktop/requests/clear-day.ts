/** "Limpar todas as tarefas": the day's words go, and those of its promises, from the backups too. */
import { changeTogether } from '../files/kept-state.ts';
import type { Context } from './context.ts';

export function clearDay({ day, ledger }: Pick<Context, 'day' | 'ledger'>): boolean {
  const { changed } = changeTogether(day, day.clearTasks, ledger, ledger.forgetWords);
  if (!changed) return false;
  for (const { kept } of [day, ledger]) kept.renewBackup();
  return true;
}
