/** Turns the main process's record into the one the page draws from. Pure: the phone's bridge uses it too. */
import type { CalendarEvent } from './records/calendars.ts';
import type { ParkedItem } from './records/day.ts';
import type { Lang } from './records/language.ts';
import type { MeetingTask, PageData, PageSummary, RendererData, TomorrowMeeting } from './records/page.ts';

/** A field that isn't listed here never reaches the screen. */
export function makeData(record?: Partial<RendererData> | null, clock = () => new Date()): PageData {
  const r = record ?? {};
  // Read once, so that today and tomorrow below belong together even if midnight passes in
  // between.
  const now = clock();
  // Anything but exactly 'en' becomes Portuguese, so the lookup in `CALENDAR` can't miss.
  const lang: Lang = r.lang === 'en' ? 'en' : 'pt';
  const tasks = r.tasks ?? [];
  const parked = r.parked ?? [];
  const choosing = r.choosing ?? [];
  const events = r.events ?? [];
  // Counted in calendar days, since a day on which the clocks change doesn't last 24 hours. `Date`
  // carries the overflow: 32 January is 1 February.
  const tomorrow = new Date(now.getFullYear(), now.getMonth(), now.getDate() + 1);
  // Numbered after the filter, so `ev0` is the first of today's events in the order given, not the
  // earliest.
  const all = [...tasks, ...parked, ...events.filter((e) => isOn(e, now)).map((e, i) => meetingTask(e, i, lang))];
  return {
    RAW_DUMP: '',
    PROJECTS: [],
    note: r.note ?? '',
    pushback: r.pushback ?? [],
    capturedToday: !!r.capturedToday,
    planningMode: r.planningMode === 'daily-dump' ? 'daily-dump' : 'passive',
    events: byStart(events),
    tomorrow: byStart(events.filter((e) => isOn(e, tomorrow))).map((e) => tomorrowMeeting(e, lang)),
    hidden: r.hidden ?? [],
    calendarIssues: r.calendarIssues ?? [],
    health: r.health ?? [],
    inbox: r.inbox ?? [],
    choosing,
    todayRoom: typeof r.todayRoom === 'number' && Number.isFinite(r.todayRoom) ? r.todayRoom : 6,
    todayLoad: Number(r.todayLoad) || 0,
    todayCap: Number(r.todayCap) || 6,
    inboxAutoParked: Number(r.inboxAutoParked) || 0,
    appVersion: r.appVersion ?? '',
    lang,
    petLayout: r.petLayout ?? { horizontal: 'left', vertical: 'above' },
    updateReady: r.updateReady ?? null,
    commitment: r.commitment ?? { commitments: [], reviews: [], events: [], learner: {} },
    // The same array at each call: copy it before sorting or changing it.
    allTasks: () => all,
    summary: () => summary(tasks, parked, choosing, clock()),
  };
}

const TINT = '#9a78c8';
const CALENDAR: Record<Lang, { label: string; reason: string }> = {
  pt: { label: 'Calendário', reason: 'está no seu calendário' },
  en: { label: 'Calendar', reason: "it's on your calendar" },
};

/**
 * Gives a meeting the shape of a task, so that both fit in one list. `id` is only its position and
 * may differ in the next record; `uid` is what hiding a meeting goes by.
 */
function meetingTask(e: CalendarEvent, index: number, lang: Lang): MeetingTask {
  const hour = new Date(e.start).getHours();
  return {
    id: `ev${index}`,
    uid: e.uid,
    summary: e.summary,
    start: e.start,
    joinUrl: e.joinUrl || '',
    text: `${clockTime(e.start, lang)} · ${e.summary}`,
    project: e.calLabel || CALENDAR[lang].label,
    projectId: 'calendar',
    tint: e.tint || TINT,
    mine: true,
    isMeeting: true,
    block: hour < 12 ? 'morning' : hour < 18 ? 'afternoon' : 'evening',
    reason: 'deadline',
    reasonText: CALENDAR[lang].reason,
    urgency: 'stirring',
    done: false,
  };
}

const tomorrowMeeting = (e: CalendarEvent, lang: Lang): TomorrowMeeting => ({
  uid: e.uid,
  summary: e.summary,
  joinUrl: e.joinUrl || '',
  tint: e.tint || TINT,
  text: `${clockTime(e.start, lang)} · ${e.summary}`,
});

/** By hand: Intl puts other blanks before AM and PM from one engine to the next. */
function clockTime(at: number, lang: Lang): string {
  const d = new Date(at);
  const minutes = String(d.getMinutes()).padStart(2, '0');
  // Hours 0 and 12 both leave 0, which becomes 12: 0:05 is "12:05 AM", 12:05 is "12:05 PM", 15:05
  // is "3:05 PM".
  if (lang === 'en') return `${d.getHours() % 12 || 12}:${minutes} ${d.getHours() < 12 ? 'AM' : 'PM'}`;
  return `${String(d.getHours()).padStart(2, '0')}:${minutes}`;
}

/**
 * Goes by the local day of the start alone: a meeting that runs past midnight doesn't count for
 * the second day.
 */
const isOn = (e: CalendarEvent, day: Date) => new Date(e.start).toDateString() === day.toDateString();
/**
 * Sorts a copy, because `sort` would reorder the record's own list.
 */
const byStart = (events: CalendarEvent[]) => [...events].sort((a, b) => a.start - b.start);

function summary(tasks: RendererData['tasks'], parked: ParkedItem[], choosing: RendererData['choosing'], now: Date): PageSummary {
  const endOfToday = new Date(now).setHours(23, 59, 59, 999);
  // The added time makes it local midnight; a bare date would be read as UTC. On 10 May, an item
  // due on the 10th is visible and one due on the 11th is later.
  const isLater = (p: ParkedItem) => !!p.due && new Date(`${p.due}T00:00:00`).getTime() > endOfToday;
  const visible = parked.filter((p) => !isLater(p));
  // Meetings are left out, and later items appear only in `scheduled`. Without a `projectId`,
  // "Casa" and "casa" count as one project.
  const counted = [...tasks, ...visible, ...choosing];
  return {
    total: counted.length,
    mine: tasks.length,
    parked: visible.length,
    choosing: choosing.length,
    projects: new Set(counted.map((t) => t.projectId || t.project?.toLowerCase() || 'inbox')).size,
    scheduled: parked
      .filter(isLater)
      .map((p) => ({ text: p.text, due: p.due as string }))
      .sort((a, b) => a.due.localeCompare(b.due)),
  };
}
