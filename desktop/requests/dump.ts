/** A brain dump becomes tasks. Whatever reads it, and whether or not it can: every line of the person is kept. */
import { getLang, tr } from '../../panel/i18n.ts';
import type { DayPlan, DumpOutcome, PlannedTask, Task } from '../bridge/records/day.ts';
import { errorText } from '../files/error-text.ts';
import { dayKey } from '../time/day-key.ts';
import type { Context, RequestHandlers } from './context.ts';
import { type PlanInput, READING_LIMIT } from './services.ts';

const MOST_TO_CHOOSE_FROM = 30;

export function dumpRequests(c: Context) {
  const { day, dumps, cloud, count, log } = c;
  /** What waits to be chosen is still the day. */
  const standing = () => [...day.getTasks(), ...day.getChoosing()].filter(isOpen);
  let broken = false; // it is there, but the last dump couldn't be read
  const linesAsPlan = (dump: string) => planOf((dumps.lines ?? linesOf)(dump));

  function save(plan: DayPlan, outcome: Partial<DumpOutcome>): DumpOutcome {
    count('dump_used');
    const entered = day.savePlan(plan);
    if (entered !== null) return { ok: true, count: entered, ...outcome };
    log('despejo: plano nao salvo');
    return { ok: false, count: 0, error: tr('não consegui salvar o plano') };
  }

  /** The model's plan, and the text that it couldn't make anything of. */
  async function read(dump: string): Promise<{ plans: DayPlan[]; unread: string[] }> {
    const started = c.clock();
    const plans: DayPlan[] = [];
    const pieces = piecesOf(dump);
    const unread: string[] = [];
    while (pieces.length) {
      const piece = pieces.shift()!;
      try {
        const plan = await dumps.read(piece, dayKey(started));
        broken = false;
        plans.push(plan);
        if (!plan.today.length && !plan.parked.length && piece.trim()) unread.push(piece);
      } catch (error) {
        broken = true;
        log('despejo local falhou, linhas mantidas', errorText(error, 120));
        unread.push(piece, ...pieces.splice(0)); // the person has waited long enough for it
      }
    }
    if (plans.length) {
      const { today, parked } = joined(plans);
      count('dump_local');
      if (getLang() === 'en') count('dump_local_en');
      log('despejo local', { hoje: today.length, guardadas: parked.length, ms: c.clock() - started });
    }
    return { plans, unread };
  }

  async function readHere(dump: string): Promise<DumpOutcome> {
    const { plans, unread } = await read(dump);
    const degraded = unread.length > 0;
    if (degraded) count('dump_degraded');
    return save(withOpenTasks(joined([...plans, linesAsPlan(unread.join('\n'))]), standing()), { degraded, local: true });
  }

  async function readOnline(dump: string, planDay: NonNullable<typeof cloud.planDay>): Promise<DumpOutcome> {
    const [first = '', ...rest] = piecesOf(dump);
    try {
      const plan = await planDay(buildPlanInput(c, first));
      return save(withForgottenTasks(joined([plan, linesAsPlan(rest.join('\n'))]), standing()), { degraded: false });
    } catch (error) {
      log('despejo: IA falhou, plano local', errorText(error, 120));
      count('dump_degraded');
      return save(withOpenTasks(linesAsPlan(dump), standing()), { degraded: true });
    }
  }

  return {
    'despejo-local': () => dumps.available() && !broken,
    async capture(text) {
      const dump = String(text ?? '');
      if (dumps.available()) return readHere(dump);
      if (cloud.planDay) return readOnline(dump, cloud.planDay);
      log('despejo sem modelo: linhas viraram tarefas', { idioma: getLang(), modelo: false });
      return save(withOpenTasks(linesAsPlan(dump), standing()), { degraded: false, local: true, linhas: true });
    },
  } satisfies Partial<RequestHandlers>;
}

/** Whole lines, as many as go into one reading; a line that is longer by itself ends at a blank. */
export function piecesOf(dump: string, most = READING_LIMIT): string[] {
  const pieces: string[] = [];
  let rest = dump;
  while (rest.length > most) {
    const end = rest.lastIndexOf('\n', most - 1) + 1 || rest.lastIndexOf(' ', most - 1) + 1 || most;
    pieces.push(rest.slice(0, end));
    rest = rest.slice(end);
  }
  return [...pieces, rest];
}

const ofText = (text: string) => ({ text, project: '', importance: 3, kind: 'admin' });

export const linesOf = (dump: string): string[] =>
  dump
    .split(/[\r\n]+/)
    .map((line) => line.trim())
    .filter(Boolean);

/** Nobody can choose from a hundred lines: those after the 30th wait in the guardadas. */
function planOf(lines: string[]): DayPlan {
  const today = lines.slice(0, MOST_TO_CHOOSE_FROM).map((line) => ({ ...ofText(line), timebox_min: 0, before: '', reason: '' }));
  const parked = lines.slice(MOST_TO_CHOOSE_FROM).map((line) => ({ ...ofText(line), ownership: 'me' as const, est_min: 0, why: '' }));
  return { big_rock: null, today, parked, pushback: [], note: '' };
}

function joined(plans: DayPlan[]): DayPlan {
  return {
    big_rock: plans.find((plan) => plan.big_rock)?.big_rock ?? null,
    today: plans.flatMap((plan) => plan.today),
    parked: plans.flatMap((plan) => plan.parked),
    pushback: plans.flatMap((plan) => plan.pushback),
    note: plans.find((plan) => plan.note)?.note ?? '',
  };
}

const isOpen = (task: Task) => !task.done && task.mine && !task.isMeeting && task.text.trim() !== '';
const keyOf = (task: { text?: string } | null | undefined) => (task?.text ?? '').trim().toLowerCase();

/** A dump adds to the day: the tasks that are open now come first. */
function withOpenTasks(plan: DayPlan, open: Task[]): DayPlan {
  const known = new Set(open.map(keyOf));
  const again = new Map(plan.today.map((entry) => [keyOf(entry), entry]));
  const standing = open.map((task) => asPlanned(task, again.get(keyOf(task))));
  return { ...plan, today: [...standing, ...plan.today.filter((entry) => !known.has(keyOf(entry)))] };
}

/** The online planner was given the open tasks and answers with them in its own order; one that it left out stays. */
function withForgottenTasks(plan: DayPlan, open: Task[]): DayPlan {
  const named = new Set([plan.big_rock, ...plan.today].map(keyOf));
  return { ...plan, today: [...plan.today, ...open.filter((task) => !named.has(keyOf(task))).map((task) => asPlanned(task))] };
}

/** Said again with an hour, it gets that hour. */
function asPlanned(task: Task, again?: PlannedTask): PlannedTask {
  return {
    text: task.text,
    project: task.project === 'Geral' ? '' : task.project,
    ownership: task.ownership ?? 'me',
    importance: Number(task.importance) || 3,
    kind: task.kind || 'admin',
    timebox_min: task.modelTimebox || task.timebox || 0,
    before: task.before || again?.before || '',
    due: again?.due,
    deadline_text: again?.deadline_text,
    reason: task.reasonText === 'no seu tempo' ? '' : task.reasonText,
  };
}

export function buildPlanInput({ day, calendars, clock }: Context, dump: string): PlanInput {
  const now = new Date(clock());
  const tomorrow = new Date(now.getFullYear(), now.getMonth(), now.getDate() + 1);
  const meetingsOn = (date: Date) =>
    calendars
      .events()
      .filter((event) => dayKey(event.start) === dayKey(date))
      .toSorted((a, b) => a.start - b.start)
      .map((event) => ({ time: new Date(event.start).toTimeString().slice(0, 5), title: event.summary }));
  return {
    today: dayKey(now),
    weekday: now.toLocaleDateString('en-US', { weekday: 'long' }),
    dump: dump.slice(0, READING_LIMIT),
    meetings_today: meetingsOn(now),
    meetings_tomorrow: meetingsOn(tomorrow),
    backlog: [...day.getTasks(), ...day.getChoosing()].filter(isOpen).map(({ id, text }, i) => ({ id, text, rank: i + 1 })),
  };
}
