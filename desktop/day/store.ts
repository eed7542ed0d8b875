/** The program's own day. Importing it reads the file, so the data folder is chosen before (`where`). */
import { join } from 'node:path';
import { DATA_DIR } from '../files/paths.ts';
import { createTaskStore } from './task-store.ts';

export { TODAY_CAP } from './state.ts';

/**
 * The path from the environment wins; unset or empty, it falls back to the file in DATA_DIR. A
 * module is evaluated once, so its importers share this one store and its state.
 */
export const taskStore = createTaskStore({ file: process.env.PEVANTO_STORE_FILE || join(DATA_DIR, 'brivane.json') });
/**
 * Taken off the store as plain functions, these are called without it as their receiver, so none
 * may depend on `this`.
 */
export const {
  getTasks,
  getParked,
  getPushback,
  getNote,
  getCapturedAt,
  getInbox,
  getChoosing,
  getClosedDays,
  todayRoom,
  todayLoadNow,
  getLoadProblem,
  forgetClosedDays,
  savePlan,
  addTasksDetailed,
  addTasks,
  getLearningSummary,
  resetLearning,
  splitTaskInto,
  rollDayIfNeeded,
  getTriage,
  triageKeep,
  triagePark,
  triageDrop,
  triageDone,
  undoTriage,
  takeClearedDone,
  setDone,
  setSnoozedUntil,
  setBlock,
  removeTask,
  clearTasks,
  updateTask,
  reorderTask,
  arrangeToday,
  parkTask,
  promoteParked,
  completeParked,
  undoPromotion,
  removeParked,
  restoreParked,
  decideInbox,
  undoInbox,
  expireInbox,
  chooseToday,
} = taskStore;
