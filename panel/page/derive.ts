/** The lists that the screens show, from the page's data and the clock. */
import type { CalendarEvent } from '../../desktop/bridge/records/calendars.ts';
import type { InboxItem, ParkedItem, ReviewCorrections, Task } from '../../desktop/bridge/records/day.ts';
import type { MeetingTask } from '../../desktop/bridge/records/page.ts';
import type { Commitment, LedgerSnapshot, ReviewItem } from '../../desktop/bridge/records/promises.ts';
import type { PetMood } from '../pets/contract.ts';
import { type Band, isDueNow, MIN, mtgBand, URANK } from './day-texts.ts';
import type { FocusBlock } from './focus-block.ts';
import type { Day } from './store.ts';

export interface Lists {
  own: (Task | MeetingTask)[]; // today's tasks, done ones and meetings included
  open: Task[]; // neither done nor a meeting
  carried: Task[]; // yesterday's leftovers, for the morning review
  parked: ParkedItem[];
  scheduled: ParkedItem[]; // dated for a later day, soonest first
  next: CalendarEvent | null;
  nextMinutes: number | null;
  nextBand: Band | null;
  meetingNear: boolean; // 30 minutes away or less
  hiddenIds: ReadonlySet<string>;
  commitmentOf: ReadonlyMap<string, Commitment>; // by task id
  peopleWaiting: number;
  inbox: InboxItem[];
  reviews: ReviewItem[];
  cap: number;
  full: boolean;
}

const OVER = new Set(['completed', 'cancelled', 'dismissed']);
const OWED = new Set(['promised', 'in_progress', 'waiting_on_me']);

/** What is to be done and for whom, as the person corrected it. */
export type Words = Required<ReviewCorrections>;
export type Corrected = Readonly<Record<string, Words>>; // by the id of what waits in "Revisar"

export function derive({ data, done, events, hidden }: Day, now: number, corrected: Corrected = {}): Lists {
  const all = data.allTasks();
  const own = all.filter((t): t is Task | MeetingTask => t.mine);
  const later = all.filter((t): t is ParkedItem => !t.mine);
  const open = own.filter((t): t is Task => !t.isMeeting && !done.has(t.id));
  const waits = (item: ParkedItem) => Boolean(item.due) && !isDueNow(item.due);

  const hiddenIds = new Set(hidden.map((h) => h.uid));
  const next = events.find((e) => e.start > now && !hiddenIds.has(e.uid)) ?? null;
  const nextMinutes = next && Math.round((next.start - now) / MIN);

  const commitments = data.commitment?.commitments ?? [];
  const inbox = (data.inbox ?? []).map((item) => {
    const { text = '', person = '' } = corrected[item.id] ?? {};
    return { ...item, text: text.trim() || item.text, person: person.trim() || item.person };
  });
  return {
    own,
    open,
    carried: open.filter((t) => t.carried),
    parked: later.filter((item) => !waits(item)),
    scheduled: later.filter(waits).sort((a, b) => (a.due! < b.due! ? -1 : 1)),
    next,
    nextMinutes,
    nextBand: mtgBand(nextMinutes),
    meetingNear: nextMinutes !== null && nextMinutes <= 30,
    hiddenIds,
    commitmentOf: new Map(
      commitments.filter((c) => c.taskId && c.reviewStatus !== 'rejected' && !OVER.has(c.status)).map((c) => [c.taskId, c]),
    ),
    peopleWaiting: new Set(
      commitments
        .filter((c) => c.person && c.reviewStatus === 'accepted' && c.ownership === 'me' && OWED.has(c.status))
        .map((c) => c.person.toLocaleLowerCase()),
    ).size,
    inbox,
    reviews: stillAsked(data.commitment, inbox, done),
    cap: Number(data.todayCap) || 6,
    full: data.todayRoom === 0,
  };
}

/** The inbox list decides its own promises, and of one that is kept or over no change is left to confirm. */
function stillAsked({ reviews = [], commitments = [], events = [] }: Partial<LedgerSnapshot> = {}, inbox: InboxItem[], done: Day['done']) {
  const waiting = new Set(inbox.map((item) => item.id));
  const inInbox = new Set(commitments.filter((c) => waiting.has(c.taskId)).map((c) => c.id));
  const settled = new Set(commitments.filter((c) => OVER.has(c.status) || done.has(c.taskId)).map((c) => c.id));
  const moot = new Set(events.filter((event) => settled.has(event.commitmentId)).map((event) => event.id));
  return reviews.filter(({ kind, id }) => (kind === 'creation' ? !inInbox.has(id) : !moot.has(id)));
}

/** Open work never ramps the pet up: only a meeting does, and not during a focus block. */
export function bandOf(block: FocusBlock | null, { open, nextBand }: Pick<Lists, 'open' | 'nextBand'>): Band {
  const tasks: Band = open.length ? 'settled' : 'calm';
  if (block) return 'settled';
  return nextBand && URANK[nextBand] > URANK[tasks] ? nextBand : tasks;
}
export function moodOf(block: FocusBlock | null, cheer: boolean, open: number): PetMood {
  if (block) return block.finished ? 'happy' : 'focus';
  if (cheer) return 'happy';
  return open ? 'wide' : 'calm';
}
