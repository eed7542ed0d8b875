/** The program's own ledger. Importing it reads the file, so the data folder is chosen before (`where`). */
import { join } from 'node:path';
import { DATA_DIR } from '../files/paths.ts';
import { createLedger } from './ledger.ts';

export type { Ledger } from './ledger.ts';

export const ledger = createLedger({ file: process.env.PEVANTO_COMMITMENT_FILE || join(DATA_DIR, 'commitments.json') });
export const {
  getLoadProblem,
  createFromTask,
  completarQuem,
  bootstrapFromTasks,
  reconcileTasks,
  dismissTaskWithoutLearning,
  restoreTaskDismissal,
  markTaskDone,
  followTask,
  proposeTransition,
  resolveReview,
  reviews,
  learnedProbability,
  openCommitments,
  snapshot,
} = ledger;
