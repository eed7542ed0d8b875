/** The shapes that the model is asked to answer in. */
const STRING = { type: 'STRING' };
const INTEGER = { type: 'INTEGER' };
const BOOLEAN = { type: 'BOOLEAN' };
/**
 * Wraps the given object itself, not a copy, so a shape that is passed in by name stays shared
 * with its other users.
 */
const list = (items: object) => ({ type: 'ARRAY', items });

/**
 * With no required list, each property is optional to the model: a task can come back without even
 * its text.
 */
export const TASK_SCHEMA = {
  type: 'OBJECT',
  properties: {
    text: STRING,
    project: STRING,
    ownership: STRING,
    importance: INTEGER,
    kind: STRING,
    timebox_min: INTEGER,
    before: STRING,
    reason: STRING,
  },
};
/**
 * The entries of today are TASK_SCHEMA itself, so a field added there is asked for here too.
 * Parked entries have their own shape, with est_min where a task has timebox_min.
 */
export const PLAN_SCHEMA = {
  type: 'OBJECT',
  properties: {
    today: list(TASK_SCHEMA),
    parked: list({
      type: 'OBJECT',
      properties: { text: STRING, project: STRING, ownership: STRING, est_min: INTEGER, why: STRING, due: STRING },
    }),
    pushback: list({ type: 'OBJECT', properties: { text: STRING, message: STRING } }),
    note: STRING,
  },
};
/**
 * Text and ownership are required within a task, but tasks is not, so an answer may lack the list
 * altogether.
 */
export const CAPTURE_SCHEMA = {
  type: 'OBJECT',
  properties: {
    tasks: list({
      type: 'OBJECT',
      properties: {
        text: STRING,
        project: STRING,
        person: STRING,
        ownership: STRING,
        importance: INTEGER,
        kind: STRING,
        timebox_min: INTEGER,
        reason: STRING,
      },
      required: ['text', 'ownership'],
    }),
    source: STRING,
  },
};
export const SPLIT_SCHEMA = {
  type: 'OBJECT',
  properties: { steps: list({ type: 'OBJECT', properties: { text: STRING, timebox_min: INTEGER }, required: ['text'] }) },
};
/**
 * All five are required, so a verdict can't be left out. The schema sets no range for score.
 */
export const JUDGE_SCHEMA = {
  type: 'OBJECT',
  properties: { promise: BOOLEAN, right: BOOLEAN, concrete: BOOLEAN, hasDue: BOOLEAN, score: INTEGER },
  required: ['promise', 'right', 'concrete', 'hasDue', 'score'],
};
/**
 * The answer is an array at its top level, not an object that holds one.
 */
export const DUMP_SCHEMA = list({
  type: 'OBJECT',
  properties: { project: STRING, action: STRING, trigger: STRING, deadline_text: STRING },
  required: ['action'],
});
