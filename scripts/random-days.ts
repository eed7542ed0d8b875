/**
 * Lives many days at random over the program's own handlers and stores, with saves refused now and then, and checks after
 * each step that nothing was lost: `node scripts/run.mjs scripts/random-days.ts [days] [seed]`. Ends with 1 and the last
 * steps of the life in which a rule was broken; the same seed lives it again.
 */
import fs from 'node:fs';
import { syncBuiltinESMExports } from 'node:module';
import type { DayPlan, UndoToken } from '../desktop/bridge/records/day.ts';
import { forgetReads } from '../desktop/files/safe-json.ts';
import { filePromises } from '../desktop/radar/file-promises.ts';
import { turnTheDay } from '../desktop/start/minute-jobs.ts';
import { dayKey } from '../desktop/time/day-key.ts';
import { DAY, MINUTE } from '../desktop/time/durations.ts';
import { createWorld, tidyUp, type World } from '../test/desktop/requests/world.ts';

/**
 * Each seed gives one life: a world with its own clock, in which random steps follow each other
 * and each day ends with the turn of the day. Every step passes through `take`, which notes what
 * is open, acts while the disk may refuse a save, and then runs the checks over the stores; the
 * first broken rule comes back as a sentence and ends the run. An empty sentence means that all is
 * well. The one refusing disk is shared by all lives, and stays in place of the real one until the
 * process ends.
 */
const DAYS_OF_A_LIFE = 12;
const STEPS_OF_A_DAY = 25;
/**
 * Few words on purpose of the checks: the same text comes up often, and two entries differ only in
 * a capital letter, which `missing` treats as the same.
 */
const WORDS =
  'regar as plantas|comprar pão|Comprar pão|ligar pro banco|dentista|ler|enviar a proposta|pagar a luz|levar a Bia na natação|lavar a louça|consertar a porta|responder a Teodora|estudar|marcar exame'.split(
    '|',
  );

/** Something that is still to be done, wherever it stands or waits. */
interface Open {
  id: string; // of the task that it is or was
  text: string;
  due: string;
  hour: string; // what else its deadline says
}
interface Step {
  name: string;
  /**
   * An answer of null, false or `ok: false` counts as a refusal; then `asked` and `added` no
   * longer excuse or demand anything.
   */
  act: () => unknown;
  /** Tasks that the person ends or rewrites here. */
  asked?: string[];
  /** What they pour out, each with its later day if it has one. */
  added?: { text: string; due?: string }[];
  /**
   * Lets the step bring today's load above the limit that `take` holds it to.
   */
  mayOverfill?: boolean;
}

/**
 * Days are rounded up to whole lives: 600 make 50 lives, with seeds 1 to 50, and 100 make 9, which
 * are 108 days. To live only seed 37 again, pass `12 37`.
 */
export async function main([days = '600', first = '1']: string[]): Promise<number> {
  const disk = refusingDisk();
  let steps = 0;
  const lives = Math.ceil(Number(days) / DAYS_OF_A_LIFE);
  for (let seed = Number(first); seed < Number(first) + lives; seed++) {
    const life = createLife(seed, disk);
    const fault = await life.live();
    steps += life.told.length;
    tidyUp();
    if (!fault) continue;
    console.log(`seed ${seed}: ${fault}\n${life.told.slice(-12).join('\n')}`);
    return 1;
  }
  console.log(`${lives * DAYS_OF_A_LIFE} days, ${steps} steps, ${disk.refused()} refused saves: nothing lost`);
  return 0;
}

/**
 * All chance in a life comes from `random`, in the order of the calls. One more call, or a step
 * added to the list, shifts every later choice, so a seed noted earlier then lives another life.
 */
function createLife(seed: number, disk: ReturnType<typeof refusingDisk>) {
  const random = chance(seed);
  const upTo = (n: number) => Math.floor(random() * n);
  // Undefined for an empty list, which is why the steps below may give nothing instead of a step.
  const one = <T>(list: readonly T[]): T | undefined => list[upTo(list.length)];
  /** Often the same again, often new. */
  const words = () => `${one(WORDS)}${random() < 0.5 ? '' : ` ${upTo(99)}`}`;
  const told: string[] = [];
  // Entries stay after use, so the same change may be taken back more than once, or long after
  // other steps have touched its task.
  const undos: (() => Step)[] = [];
  let now = new Date(2026, 2, 2, 9).getTime();
  let read: DayPlan | null = null;
  let takeBack: (() => unknown) | null = null; // the latest change
  let w = start();

  // With a folder, the new world is opened over what an earlier one saved there; without one, a
  // life begins afresh.
  function start(folder?: string): World {
    forgetReads();
    const dumps = {
      available: () => read !== null,
      read: async () => read!,
    };
    const world = createWorld({ folder, now: localTime(now), services: { dumps } });
    return world;
  }

  // ---------------------------------------------------------------- what a person does

  const steps: (() => Step | null | undefined)[] = [
    () => {
      const lines = Array.from({ length: 1 + upTo(9) }, () => words());
      const added = lines.map((text) => ({ text, due: random() < 0.25 ? dayKey(now + (1 + upTo(4)) * DAY) : undefined }));
      const today = added.filter(({ due }) => !due).map(({ text }) => ({ text, before: random() < 0.2 ? '18:00' : '' }));
      const parked = added.flatMap(({ text, due }) => (due ? [{ text, due, deadline_text: 'às 9h' }] : []));
      return {
        name: `dump ${JSON.stringify(added)}`,
        added,
        // The plan is set only when the step acts, so the reading service answers with exactly the
        // lines that are captured here.
        async act() {
          read = { today, parked, pushback: [], note: '' };
          return w.ask.capture(lines.join('\n'));
        },
      };
    },
    () => {
      const task = { text: words(), ...(random() < 0.3 && { due: dayKey(now + 2 * DAY), deadline_text: 'às 10h' }) };
      return { name: `a promise: ${task.text}`, act: () => filePromises(w, [task], { evidence: task.text, person: 'Teodora' }) };
    },
    () => ({ name: 'a quick capture', act: () => w.day.addTasks([{ text: words() }]) !== null }),
    ...[0, 1].map(() => () => {
      const task = one(w.day.getTasks());
      if (!task) return null;
      const done = !task.done;
      // Only reopening may overfill today: a finished task comes back into a day that may have
      // filled up meanwhile.
      return { name: `done ${done} ${task.id}`, asked: [task.id], mayOverfill: !done, act: () => w.ask['set-done'](task.id, done) };
    }),
    () => {
      const task = one(w.day.getTasks().filter((t) => !t.done));
      return (
        task && {
          name: `park ${task.id}`,
          ...undoable('triage-undo', () => w.ask['task-park'](task.id)),
        }
      );
    },
    () => {
      const task = one(w.day.getTasks());
      return task && { name: `rewrite ${task.id}`, asked: [task.id], act: () => w.ask['task-update'](task.id, { text: words() }) };
    },
    () => {
      const task = one(w.day.getTasks().filter((t) => !t.done));
      const parts = [words(), words()].map((text) => ({ text, timebox_min: 5 }));
      return (
        task && {
          name: `split ${task.id}`,
          asked: [task.id],
          mayOverfill: true,
          ...undoable('triage-undo', () => w.ask['task-split-apply'](task.id, parts)),
        }
      );
    },
    ...[0, 1].map(() => () => {
      // The tasks that aren't chosen are not in `asked`, so `lost` demands that they are still
      // open somewhere afterwards.
      const waiting = w.day.getChoosing().map(({ id }) => id);
      const ids = waiting.filter(() => random() < 0.6);
      return waiting.length ? { name: `choose ${ids}`, act: () => w.ask['choose-today'](ids) } : null;
    }),
    ...(['parked-promote', 'parked-complete', 'remove-parked'] as const).map((request) => () => {
      const item = one(w.day.getParked());
      if (!item) return null;
      const undo = request === 'remove-parked' ? 'restore-parked' : 'promotion-undo';
      // A promoted item must turn up again as a task, so nothing is excused. The other two end it,
      // under its task's id, because `openIn` lists parked items by that id.
      const asked = request === 'parked-promote' ? [] : [taskOf(item)];
      return { name: `${request} ${item.id}`, ...undoable(undo, () => w.ask[request](item.id)), asked };
    }),
    ...(['today', 'park', 'drop', 'done'] as const).map((decision) => () => {
      const item = one(w.day.getInbox());
      if (!item) return null;
      const corrections = random() < 0.3 ? { text: words(), person: 'Paulo' } : {};
      // Corrected words replace the old ones, so even a decision that keeps the task must excuse
      // the old text.
      const asked = decision === 'drop' || decision === 'done' || 'text' in corrections ? [item.id] : [];
      return {
        name: `inbox ${decision} ${item.id}`,
        ...undoable('inbox-undo', () => w.ask['inbox-decide'](item.id, decision, corrections)),
        asked,
      };
    }),
    ...(['accept', 'reject', 'done'] as const).map((decision) => () => {
      const review = one(w.ledger.reviews());
      if (!review) return null;
      const event = w.ledger.kept.state.events.find(({ id }) => id === review.id);
      // A review is either of an event, which names its promise, or of the promise itself; with no
      // event found, its own id is the promise's.
      const promise = w.ledger.kept.state.commitments.find(({ id }) => id === (event?.commitmentId ?? review.id));
      const act = () => w.ask['commitment-review'](review.id, decision, {});
      return { name: `review ${decision} ${promise?.taskId}`, ...undoable('inbox-undo', act), asked: [promise?.taskId ?? ''] };
    }),
    () => {
      const promise = one(w.ledger.openCommitments());
      const eventType = one(['DELIVERY', 'PROGRESS', 'CANCELLATION'])!;
      return promise ? { name: 'a later message', act: () => w.ledger.proposeTransition({ eventType, message: promise.text }) } : null;
    },
    ...(['triage-keep', 'triage-park', 'triage-drop', 'triage-done'] as const).flatMap((request) =>
      [0, 1].map(() => () => {
        const task = one(w.day.getTriage());
        const asked = request === 'triage-drop' || request === 'triage-done' ? [task?.id ?? ''] : [];
        return task ? { name: `${request} ${task.id}`, ...undoable('triage-undo', () => w.ask[request](task.id)), asked } : null;
      }),
    ),
    () => one(undos)?.() ?? null,
    () => {
      // The world is replaced while the step is being made, before `take` looks, so the comparison
      // starts from the reopened one. That the disk matched the old memory is what `apart` checked
      // after the step before.
      w = start(w.folder);
      return { name: 'a new start', act: () => true };
    },
  ];

  /** The token of the change is kept: it may come back at once, or days later. */
  function undoable(request: 'triage-undo' | 'promotion-undo' | 'restore-parked' | 'inbox-undo', ask: () => unknown) {
    const act = async () => {
      const answer: any = await ask();
      // Some requests answer with the token itself, others with an object that holds it.
      const token: UndoToken & { capped?: boolean } = answer?.token ?? answer;
      // `w` is looked up when the undo runs, so a token kept from before a new start is given to
      // the world that is open by then.
      const undo = () => (w.ask[request] as (token: unknown) => unknown)(token);
      if (typeof token === 'object' && token && answer?.ok !== false) {
        takeBack = undo;
        undos.push(() => ({ name: `${request} ${JSON.stringify(token).slice(0, 90)}`, act: undo, asked: idsIn(token), mayOverfill: true }));
      }
      return answer;
    };
    return { act };
  }

  // ---------------------------------------------------------------- living, and what must hold

  async function live(): Promise<string> {
    for (let day = 0; day < DAYS_OF_A_LIFE; day++) {
      for (let i = 0; i < STEPS_OF_A_DAY; i++) {
        // Twenty-five steps of three minutes take a day from 9:00 to 10:15, so the steps alone
        // never cross midnight.
        now += 3 * MINUTE;
        w.goTo(localTime(now));
        const step = one(steps)!();
        const fault = step ? await take(step) : '';
        if (fault) return fault;
      }
      // One night in five is followed by two skipped days, so the turn of the day must also cope
      // with a gap.
      now = new Date(now).setHours(9, 0) + DAY * (random() < 0.8 ? 1 : 3);
      w.goTo(localTime(now));
      // The clock has already moved on, so `lost` judges by the new day: a task due today may shed
      // its date, one due later may not. `?? true` keeps an empty answer from counting as a
      // refusal.
      const fault = await take({ name: `${dayKey(now)}`, act: () => turnTheDay({ ...w.context, app: w.context.app }) ?? true });
      if (fault) return fault;
    }
    return '';
  }

  async function take(step: Step): Promise<string> {
    // Both must be taken before the step acts: the list of open things for the checks, the full
    // picture for comparing after an undo.
    const before = openIn(w);
    const picture = pictureOf(w);
    takeBack = null;
    const load = w.day.todayLoadNow();
    const refused = disk.refused();
    // About one step in seven meets a refusal, after zero to four writes that still succeed, so
    // that a change of several saves can break off between them.
    if (random() < 0.15) disk.refuse(upTo(5), one(['once', 'always'])!);
    let answer: unknown;
    try {
      answer = await step.act();
    } finally {
      // Also when the step throws, so that the saves that follow aren't refused. The error itself
      // goes on and ends the run.
      disk.accept();
    }
    const wasRefused = disk.refused() > refused;
    const failed = answer === null || answer === false || (answer as { ok?: boolean })?.ok === false;
    told.push(`${step.name}${wasRefused ? ' (a save was refused)' : ''}${failed ? ' → refused' : ''}`);
    // After a refusal, memory may be ahead of the disk. Both stores are made to save again here,
    // or `apart` would report that difference.
    if (wasRefused) for (const { kept } of [w.day, w.ledger]) kept.change(() => true); // the next save settles it
    w.ask['get-data']();

    const after = openIn(w);
    // A refused step has no right to end anything, so everything that was open must still be
    // there.
    const asked = new Set(failed ? [] : step.asked);
    const added = failed ? [] : (step.added ?? []);
    const fault =
      lost(before, after, asked, now) ||
      missing(added, after) ||
      (w.day.todayLoadNow() > Math.max(6, load) && !step.mayOverfill ? `today holds ${w.day.todayLoadNow()}` : '') ||
      twice(w) ||
      apart(w) ||
      unlinked(w);
    // Three in ten of the changes that gave a token are undone at once, and must then leave the
    // very picture from before the step.
    if (fault || !takeBack || random() < 0.7) return fault;
    told.push('taken back at once');
    await (takeBack as () => unknown)();
    w.ask['get-data']();
    const again = pictureOf(w);
    return again === picture ? '' : `taken back, it isn't as before:\n${difference(picture, again)}`;
  }

  return { live, told };
}

/**
 * Parked items go by the id of the task they once were, so a task keeps its id here when it is
 * parked or promoted. Finished tasks are left out.
 */
function openIn({ day }: Pick<World, 'day'>): Open[] {
  const tasks = [...day.getTasks().filter((task) => !task.done), ...day.getInbox(), ...day.getChoosing()];
  const parked = day.getParked().map((item) => ({ ...item, id: taskOf(item), before: '' }));
  return [...tasks, ...parked].map(({ id, text, due = '', before, deadlineText = '' }) => ({
    id,
    text,
    due,
    hour: before || deadlineText,
  }));
}

/** The day and its promises, without what only tells how they came about. */
function pictureOf({ day, ledger }: World): string {
  const lists = { tasks: day.getTasks(), parked: day.getParked(), inbox: day.getInbox(), choosing: day.getChoosing() };
  const isOpen = new Set(openIn({ day }).map(({ id }) => id));
  const heard = ledger.kept.state.commitments.filter(({ origin }) => origin !== 'legacy-capture'); // others are taken in with their task
  const promises = heard.map(({ updatedAt, ...promise }) => ({
    ...promise,
    // an old change that was taken back may have opened a task whose promise was kept
    status: promise.status === 'completed' && isOpen.has(promise.taskId) ? 'promised' : promise.status,
  }));
  // The indent of 1 puts each field on its own line, which `difference` relies on to show the
  // place where two pictures part.
  return JSON.stringify({ ...lists, promises }, (key, value) => (key === 'sortOrder' || key === 'orderSource' ? undefined : value), 1);
}

function difference(a: string, b: string): string {
  const [was, is] = [a.split('\n'), b.split('\n')];
  const at = was.findIndex((line, i) => line !== is[i]);
  return `- ${was.slice(Math.max(0, at - 3), at + 4).join(' ')}\n+ ${is.slice(Math.max(0, at - 3), at + 4).join(' ')}`;
}

const taskOf = (item: { id: string; originalTaskId?: string }) => item.originalTaskId || item.id;
/**
 * Picks the values of keys that end in `id` or `Id`, or in `was`, at any depth:
 * `{"taskId":"a","was":"b"}` gives a and b. Ids in a plain array are not found.
 */
const idsIn = (token: unknown): string[] => JSON.stringify(token).match(/(?<=(?:[iI]d|was)":")[^"]+/g) ?? [];

/** No open word vanishes unasked, and none loses its later day. */
function lost(before: Open[], after: Open[], asked: Set<string>, now: number): string {
  const today = dayKey(now);
  for (const was of before) {
    if (asked.has(was.id)) continue;
    const is = after.find(({ id }) => id === was.id);
    // If the task still has its words, only that task counts. Otherwise any open one with the same
    // text may stand for it, as when two equal entries have become one.
    const same = is?.text === was.text ? [is] : after.filter(({ text }) => text === was.text);
    if (!same.length) return `"${was.text}" (${was.id}) is gone`;
    // Days are compared as text; a task without one has an empty string, which is never later than
    // today, so it skips both checks.
    if (was.due > today && !same.some(({ due }) => due === was.due)) return `"${was.text}" (${was.id}) lost its day, ${was.due}`;
    // Some hour must remain, though not in the same words: `hour` may come from `before` or from
    // the deadline's text.
    if (was.due > today && was.hour && !same.some(({ hour }) => hour)) return `"${was.text}" (${was.id}) lost its hour, ${was.hour}`;
  }
  return '';
}

/**
 * An equal entry that was open before the dump counts too, since the dump need not add it a second
 * time. A later day must match exactly.
 */
function missing(added: NonNullable<Step['added']>, after: Open[]): string {
  const isThere = ({ text, due }: { text: string; due?: string }) =>
    after.some((open) => open.text.toLowerCase() === text.toLowerCase() && (!due || open.due === due));
  const gone = added.find((entry) => !isThere(entry));
  return gone ? `${JSON.stringify(gone)} of the dump is missing` : '';
}

function twice({ day }: World): string {
  const tasks = [...day.getTasks(), ...day.getInbox(), ...day.getChoosing()].map(({ id }) => id);
  const parked = day.getParked();
  // Two separate counts: a task may not be open and also be the origin of a parked item, nor may
  // two items share an origin, while the parked items' own ids need only differ among themselves.
  const lists = [[...tasks, ...parked.flatMap((item) => item.originalTaskId ?? [])], parked.map(({ id }) => id)];
  for (const ids of lists) {
    const again = ids.find((id, i) => ids.indexOf(id) < i);
    if (again) return `${again} is there twice`;
  }
  return '';
}

/** Memory and disk say the same; an unplanned day's mark and the numbering wait for the next change. */
function apart(w: World): string {
  for (const store of ['day', 'ledger'] as const) {
    const plain = (state: unknown) => JSON.stringify(state, (key, value) => (key === 'savedAt' || key === 'sortOrder' ? undefined : value));
    // Until the promises' file exists there is nothing to compare, and the empty text skips the
    // check. The day has no such exception.
    const text = store === 'ledger' && !fs.existsSync(`${w.folder}/commitments.json`) ? '' : plain(w.onDisk(store));
    if (text && text !== plain(w[store].kept.state)) return `the ${store} in memory isn't the one on the disk`;
  }
  return '';
}

/** A promise lives as long as its task. */
function unlinked({ day, ledger }: World): string {
  // Unlike in `openIn`, finished tasks count here as well, so a promise may stay open beside a
  // task that is done.
  const open = new Set([...day.getTasks(), ...day.getInbox(), ...day.getChoosing()].map(({ id }) => id));
  for (const item of day.getParked()) open.add(taskOf(item));
  for (const promise of ledger.snapshot().commitments) {
    const isOpen = !['completed', 'cancelled', 'dismissed'].includes(promise.status);
    if (isOpen && !open.has(promise.taskId)) return `the promise of ${promise.taskId} has no task`;
    const last = ledger.kept.state.events.findLast(({ commitmentId }) => commitmentId === promise.id);
    // A promise may be dismissed while its task stays, but only if the person rejected it or
    // caused its latest event.
    const byThePerson = promise.reviewStatus === 'rejected' || last?.actor === 'user';
    if (promise.status === 'dismissed' && !byThePerson && open.has(promise.taskId)) {
      return `the promise of ${promise.taskId} was dismissed, though its task is there`;
    }
  }
  return '';
}

/** The real disk; it refuses the n-th write or rename from now on, once or until it accepts again. */
function refusingDisk() {
  const real = { writeFileSync: fs.writeFileSync, renameSync: fs.renameSync };
  let left = Number.POSITIVE_INFINITY;
  let always = false;
  let refused = 0;
  const mayRefuse = () => {
    // With `left` at 2, two calls pass and the third, which finds 0, is refused and leaves -1. The
    // fourth leaves -2, which passes again after `once` but not after `always`. Infinity stays
    // infinite when counted down, so nothing is refused by default.
    if (left-- > 0 || (left < -1 && !always)) return;
    refused++;
    throw Object.assign(new Error('refused'), { code: 'ENOSPC' });
  };
  fs.writeFileSync = (file, data, options) => {
    // Comes before the real write, so a refused save leaves the file as it was.
    mayRefuse();
    real.writeFileSync(file, data, { ...(options as object), flush: false }); // there is no power to lose here
  };
  fs.renameSync = (from, to) => {
    mayRefuse();
    real.renameSync(from, to);
  };
  // Carries the replaced functions over to modules that import them from `node:fs` by name;
  // without it those would go on writing to the real disk unrefused.
  syncBuiltinESMExports();
  return {
    refuse(after: number, how: string) {
      left = after;
      always = how === 'always';
    },
    accept() {
      left = Number.POSITIVE_INFINITY;
    },
    // A total over all lives, so `take` compares it before and after a step.
    refused: () => refused,
  };
}

/**
 * `toISOString` writes UTC, so the time is first shifted by the zone's offset. Three hours behind
 * UTC, 9:00 is 12:00 UTC; less 180 minutes it prints as 09:00, and the cut drops seconds and zone.
 */
const localTime = (ms: number) => new Date(ms - new Date(ms).getTimezoneOffset() * MINUTE).toISOString().slice(0, 16);

/** The same numbers for the same seed. */
function chance(seed: number): () => number {
  let a = seed * 2654435761;
  return () => {
    a = (a + 0x6d2b79f5) | 0;
    let t = Math.imul(a ^ (a >>> 15), 1 | a);
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t;
    // `>>> 0` makes the number unsigned, so the result is at least 0 and below 1, and `upTo(n)`
    // stays below n.
    return ((t ^ (t >>> 14)) >>> 0) / 2 ** 32;
  };
}
