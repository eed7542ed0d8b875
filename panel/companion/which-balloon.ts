/** Which one thing the pet says now: the first of these that has something to say. */
import type { CompanionProps } from '../page/companion-props.ts';

/** What the balloons know beside the page: their own notices and what else is round the pet. */
export interface Around {
  radarNotice: boolean; // the radar's one-time notice is due
  inboxLaterUntil: number;
  ringOpen: boolean;
  speaking: boolean; // the pet listens, or writes down what it heard
}
type Page = Pick<
  CompanionProps,
  | 'data'
  | 'focus'
  | 'health'
  | 'inbox'
  | 'leader'
  | 'meetingNear'
  | 'mobile'
  | 'next'
  | 'now'
  | 'nudge'
  | 'open'
  | 'openCount'
  | 'reviewLeft'
  | 'tour'
  | 'update'
> & {
  /** The phone shows the morning review or another tab than Hoje: what can wait doesn't lie over it. */
  away?: boolean;
};
/** What makes each speak; the first that has something to say is the one. */
const SPEAKS = {
  unsaved: ({ health }) => health?.unsaved, // whatever is offered would be lost again
  tour: ({ tour }) => tour >= 0,
  nudge: ({ nudge }) => nudge,
  radar: (_, { radarNotice }) => radarNotice,
  update: ({ update }) => update,
  health: ({ health }) => health,
  inbox: ({ focus, inbox, now }, { inboxLaterUntil }) => inbox.length && now >= inboxLaterUntil && !focus?.running,
  autoParked: ({ data }) => data.inboxAutoParked > 0,
  review: ({ meetingNear, reviewLeft }) => reviewLeft && !meetingNear,
  // the phone's panel already shows what there is to choose from
  choosing: ({ data, meetingNear, mobile }) => data.choosing?.length && !meetingNear && !mobile,
  idle: (page, { ringOpen }) => !page.open && !page.mobile && !ringOpen && idleLeader(page),
} satisfies Record<string, (page: Page, around: Around) => unknown>;
export type BalloonName = 'voice' | keyof typeof SPEAKS;

/** What each balloon is given. */
export interface BalloonProps {
  page: CompanionProps;
  answerRadar(choice: 'ok' | 'desligar'): void;
  inboxLater(until: number): void;
}

const ORDER = Object.keys(SPEAKS) as (keyof typeof SPEAKS)[];
const CAN_NOT_WAIT: BalloonName[] = ['unsaved', 'tour', 'nudge'];

export function balloonNow(page: Page, around: Around): BalloonName | null {
  if (around.speaking) return 'voice'; // a live microphone is always in sight
  if (page.open && !page.mobile) return null;
  const name = ORDER.find((name) => SPEAKS[name](page, around)) ?? null;
  return name && page.away && !CAN_NOT_WAIT.includes(name) ? null : name;
}

/** What the idle balloon begins with; null when there is nothing open and no meeting ahead. */
export function idleLeader({ leader, meetingNear, next, openCount }: Pick<Page, 'leader' | 'meetingNear' | 'next' | 'openCount'>) {
  if (!next) return openCount ? 'task' : null;
  const meetingFirst = leader === 'meeting' || (leader === 'smart' && meetingNear);
  return meetingFirst || !openCount ? 'meeting' : 'task';
}
