// Judges English training batches, line by line: `node scripts/run.mjs ml/ingles/validar.ts batch.jsonl [...]`.
import { basename, resolve } from 'node:path';
import { conjunto, separar } from '../../desktop/osterlo/palavras.ts';
import { batchesIn, isBlank, LOTES, linesOf, PROVAS, sentenceKey, wordCount } from './lotes.ts';

const SHAPES = conjunto(`explicit vague-followup ack-of-request conditional with-deadline two-tasks object-in-ctx done delegated question
  smalltalk sarcasm wish decline reminder-to-other status-update long-thread-reply answer-to-question ack-of-notice request-to-other`);
const ROLES = ['action', 'object', 'person', 'deadline'] as const;

const hasText = (value: unknown): value is string => typeof value === 'string' && value.trim() !== '';
const hasEdges = (text: string) => text !== text.trim();
const listOf = (value: unknown): any[] => (Array.isArray(value) ? value : []);

type Say = (line: string) => unknown;

export function main(files: string[], { lotes = LOTES, provas = PROVAS, log = console.log as Say } = {}): number {
  if (!files.length) {
    log('usage: node scripts/run.mjs ml/ingles/validar.ts <batch.jsonl> [...]');
    return 2;
  }
  // Gathered once for the whole run, since it reads the other batches and the exams from disk.
  const known = sentencesElsewhere(files, lotes, provas);
  // `map` judges and logs each file before `some` looks at the counts, so errors in the first
  // batch don't keep the second from being reported.
  return files.map((file) => judgeBatch(file, known, log)).some((wrong) => wrong > 0) ? 1 : 0;
}

/** Where each sentence of the other batches and of the exams stands; no text of an exam is ever shown. */
function sentencesElsewhere(judged: string[], lotes: string, provas: string): Map<string, string> {
  const known = new Map<string, string>();
  const named = new Set(judged.map((file) => resolve(file)));
  // The judged files are left out, or their lines would be reported as repeating themselves. Paths
  // are resolved first, so that a relative and an absolute spelling of one file match. The exams
  // come last and overwrite: a sentence found in a batch and in an exam is told as "an exam".
  const sources: [string, string][] = [
    ...batchesIn(lotes)
      .filter((file) => !named.has(resolve(file)))
      .map((file): [string, string] => [file, basename(file)]),
    ...batchesIn(provas).map((file): [string, string] => [file, 'an exam']),
  ];
  for (const [file, source] of sources)
    for (const line of linesOf(file)) {
      // Blank or broken lines in the other files are passed over; only the files named on the
      // command line are judged.
      try {
        known.set(keyOf(JSON.parse(line)), source);
      } catch {}
    }
  return known;
}

/**
 * Takes `msg`, or `text` where there is no `msg`. Rows of `ctx` don't enter the key, so two
 * messages with the same context aren't repeats.
 */
const keyOf = (line: any) => sentenceKey(line?.msg ?? line?.text);

/**
 * Judges one batch and returns how many of its lines have errors. The format is settled once for
 * the whole file, then each line is parsed, checked against that format and compared with the
 * sentences seen so far.
 */
function judgeBatch(file: string, known: Map<string, string>, log: Say): number {
  const name = basename(file);
  const lines = linesOf(file);
  // Either sign is enough: "dump" somewhere in the file name, or a `text` field in the first line
  // that isn't blank.
  const isDump = /dump/i.test(name) || startsWithText(lines);
  const earlier = new Map<string, number>();
  const parsed: any[] = [];
  let [wrong, repeated] = [0, 0];

  for (const [index, text] of lines.entries()) {
    if (isBlank(text)) continue;
    const messages: string[] = [];
    try {
      const line = JSON.parse(text);
      if (typeof line !== 'object' || line === null || Array.isArray(line)) messages.push('not an object');
      else {
        // Faulty objects are kept too, so the closing counts include them; the counting functions
        // must therefore bear missing or misshapen fields.
        parsed.push(line);
        messages.push(...(isDump ? judgeDump(line) : judgeMessage(line)));
        const key = keyOf(line);
        const elsewhere = known.get(key);
        const before = earlier.get(key);
        // In a radar batch, messages of one or two words such as "ok thanks" may repeat; in a dump
        // no length is excused. A repeat elsewhere is named before one in this batch.
        if ((isDump || wordCount(key) >= 3) && (elsewhere || before)) {
          repeated++;
          messages.push(elsewhere ? `repeats a sentence of ${elsewhere}: write another one` : `repeats line ${before} of this batch`);
        }
        earlier.set(key, index + 1);
      }
    } catch (error) {
      messages.push(`not JSON (${(error as Error).message.slice(0, 60)})`);
    }
    for (const message of messages) log(`${name}:${index + 1}: ${message}`);
    // Counts lines, not messages: a line with three errors adds one.
    if (messages.length) wrong++;
  }
  const written = lines.filter((line) => !isBlank(line)).length;
  log(`${name} (${isDump ? 'dump' : 'radar'}): ${written} lines, ${wrong} with errors, ${repeated} repeated`);
  log(`  ${JSON.stringify(isDump ? countDumps(parsed) : countMessages(parsed))}`);
  return wrong;
}

function startsWithText(lines: string[]): boolean {
  // A file with no written line ends in the catch, since an empty text isn't JSON, and is then
  // judged as a radar batch.
  try {
    const first = JSON.parse(lines.find((line) => !isBlank(line)) ?? '');
    return typeof first === 'object' && first !== null && 'text' in first;
  } catch {
    return false;
  }
}

function judgeMessage(line: any): string[] {
  const messages: string[] = [];
  // Notes the message when the condition fails and returns the condition, so that a caller can
  // make a further check depend on it.
  const must = (right: boolean, message: string) => {
    if (!right) messages.push(message);
    return right;
  };
  must(hasText(line.msg), 'msg: empty');
  const ctxIsList = Array.isArray(line.ctx) && line.ctx.length <= 4 && line.ctx.every((row: unknown) => typeof row === 'string');
  // A malformed `ctx` is reported once and then treated as empty, so the checks below can rely on
  // a list of strings.
  const ctx: string[] = must(ctxIsList, 'ctx: 0 to 4 strings') ? line.ctx : [];
  for (const [i, row] of ctx.entries()) must(/^[^:\n]{1,40}: \S/.test(row), `ctx[${i}]: must be "Name: text"`);
  must(typeof line.promise === 'boolean', 'promise: true or false');
  must(Array.isArray(line.items), 'items: a list');
  const items = listOf(line.items);
  // Comparing with true and false exactly keeps both rules quiet when `promise` is neither, which
  // has been reported above.
  must(line.promise !== true || items.length > 0, 'promise without items');
  must(line.promise !== false || !items.length, 'items on a line that is not a promise');
  must(SHAPES.has(line.shape), `shape: "${line.shape}" is not in the list`);
  must(['clean', 'runon', 'sloppy'].includes(line.style), `style: "${line.style}"`);
  must(typeof line.ambiguous === 'boolean', 'ambiguous: true or false');

  for (const [i, item] of items.entries()) {
    const at = `items[${i}].`;
    if (must(hasText(item?.task), `${at}task: empty`)) must(separar(item.task).length <= 12, `${at}task: more than 12 words`);
    must(typeof item?.verb === 'string' && /^[a-z][a-z' -]*$/.test(item.verb), `${at}verb: base form, lowercase`);
    for (const role of ROLES) {
      const mark = item?.[role] ?? null;
      // Only `action` is required; another role may be null or left out. An empty result from
      // `markFault` means that the mark is right.
      const wrong = mark === null ? (role === 'action' ? ': missing' : '') : markFault(mark, line.msg, ctx);
      if (wrong) messages.push(`${at}${role}${wrong}`);
      // A span with a space at its edge was still found in the text, so its person can be checked
      // as well: " me " gives two messages. After other faults `mark.t` may not even be a string.
      const found = mark !== null && (!wrong || wrong === EDGES);
      if (role === 'person' && found) must(!/^(?:i|me|myself|you:)$/i.test(mark.t.trim()), `${at}person: never the author`);
    }
  }
  return messages;
}

/**
 * Kept as a constant because `judgeMessage` compares the result with it.
 */
const EDGES = ': span starts or ends with a space';

/**
 * Returns the first fault only, as each test relies on the ones before: the shape, then the place
 * named by `where`, then the span inside that text. With two rows in `ctx`, `where` may be "msg",
 * 0 or 1; 2 and "0" are refused.
 */
function markFault(mark: any, msg: unknown, ctx: string[]): string {
  if (typeof mark !== 'object' || typeof mark.t !== 'string' || !mark.t) return ': must be {"t","where"}';
  const { t, where } = mark;
  const inCtx = Number.isInteger(where) && where >= 0 && where < ctx.length;
  if (where !== 'msg' && !inCtx) return `: "where" must be "msg" or a ctx line number (0..${ctx.length - 1})`;
  const text = where === 'msg' ? msg : ctx[where];
  if (typeof text !== 'string' || !text.includes(t)) return `: span "${t}" is not in ${inCtx ? `ctx[${where}]` : 'msg'} exactly like that`;
  return hasEdges(t) ? EDGES : '';
}

function judgeDump({ text, items, style, persona }: any): string[] {
  // The spans below are looked up in this text, so without it there is nothing more to check.
  if (!hasText(text)) return ['text: empty'];
  const messages: string[] = [];
  if (separar(text).length > 190) messages.push('text: longer than ~150 words');
  if (!Array.isArray(items)) return [...messages, 'items: a list'];
  if (!['clean', 'runon', 'sloppy', 'spoken'].includes(style)) messages.push(`style: "${style}"`);
  if (!hasText(persona)) messages.push('persona: missing');

  const placed: [number, number][] = [];
  for (const [i, item] of items.entries()) {
    const say = (message: string) => messages.push(`items[${i}].${message}`);
    if (!['today', 'other', 'date'].includes(item?.type)) say(`type: "${item?.type}"`);
    if (!hasText(item?.task)) say('task: empty');
    const t = item?.t;
    if (typeof t !== 'string' || !t) {
      say('t: missing');
      continue;
    }
    if (hasEdges(t)) say('t: starts or ends with a space');
    // Tasks claim their places in list order. Two tasks with the same span therefore need it twice
    // in the text.
    const start = freePlace(text, t, placed);
    if (start < 0) {
      say(text.includes(t) ? `t: "${t}" overlaps another task` : `t: "${t}" is not in the text exactly like that`);
      continue;
    }
    placed.push([start, start + t.length]);
    // These spans claim no place: two tasks may share one "tomorrow", and it may lie inside a
    // task's own span.
    for (const field of ['deadline', 'duration'] as const) {
      const span = item[field] ?? null;
      if (span === null) continue;
      if (typeof span !== 'string' || !span) say(`${field}: a span or null`);
      else if (!text.includes(span)) say(`${field}: "${span}" is not in the text exactly like that`);
    }
  }
  return messages;
}

/** The first place of a span that no task before it has taken, or -1. */
function freePlace(text: string, span: string, taken: [number, number][]): number {
  let start = text.indexOf(span);
  // Ranges leave out their end, so spans that only touch don't overlap. In "buy milk, buy milk"
  // the first task takes 0 to 8; for the second, place 0 collides and the search from 1 finds 10.
  while (start >= 0 && taken.some(([from, to]) => start < to && from < start + span.length)) start = text.indexOf(span, start + 1);
  return start;
}

const count = (lines: any[], holds: (line: any) => unknown) => lines.filter(holds).length;
/**
 * Lines lacking the field are counted under "undefined", which makes them visible in the summary.
 */
function perValue(lines: any[], field: string): Record<string, number> {
  const counts = new Map<string, number>();
  for (const line of lines) counts.set(String(line[field]), (counts.get(String(line[field])) ?? 0) + 1);
  return Object.fromEntries(counts);
}

/**
 * A numeric `where` points to a row of the context, "msg" to the message itself. Each figure
 * counts lines: two items with a deadline in one line add one to `withDeadline`.
 */
const countMessages = (lines: any[]) => ({
  promises: count(lines, (line) => line.promise === true),
  objectOrPersonInCtx: count(lines, (line) =>
    listOf(line.items).some((item) => [item?.object?.where, item?.person?.where].some((where) => typeof where === 'number')),
  ),
  withDeadline: count(lines, (line) => listOf(line.items).some((item) => item?.deadline)),
  ambiguous: count(lines, (line) => line.ambiguous === true),
  styles: perValue(lines, 'style'),
  shapes: perValue(lines, 'shape'),
});

/**
 * `tasks` adds up items while the other figures count dumps: three dumps with 2, 0 and 1 items
 * give 3 tasks and 1 dump with no task.
 */
const countDumps = (lines: any[]) => ({
  tasks: lines.reduce((sum, line) => sum + listOf(line.items).length, 0),
  dumpsWithNoTask: count(lines, (line) => !listOf(line.items).length),
  dumpsWithDuration: count(lines, (line) => listOf(line.items).some((item) => item?.duration)),
  styles: perValue(lines, 'style'),
});
