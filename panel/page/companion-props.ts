/**
 * All that the pet, its ring, its balloons and its window know of the page: values to draw from, callbacks to act with.
 * What only they need (ring open, drag, wheel play, cursor look, tray, breath) they keep themselves.
 */
import type { ReactNode } from 'react';
import type { CalendarEvent } from '../../desktop/bridge/records/calendars.ts';
import type { InboxDecision, InboxItem } from '../../desktop/bridge/records/day.ts';
import type { FocusDriftNudge } from '../../desktop/bridge/records/focus.ts';
import type { HealthIssue } from '../../desktop/bridge/records/health.ts';
import type { PageData, PetLayout } from '../../desktop/bridge/records/page.ts';
import type { PetKind, PetMood } from '../pets/contract.ts';
import type { Speech } from '../voice/speech.ts';
import type { Band } from './day-texts.ts';
import type { FocusBlock } from './focus-block.ts';
import type { Routes } from './routes.ts';
import type { Toast } from './toast.ts';

export type PetChoice = 'pevanto' | 'luna';
export type BalloonLeader = 'smart' | 'task' | 'meeting';

export interface CompanionProps {
  mobile: boolean;
  away: boolean; // on the phone: the morning review or another tab than Hoje is before the person
  children: ReactNode; // the panel, or nothing while it is closed; stands before the pet dock
  toast: ReactNode; // stands inside the pet dock

  // the pet
  choice: PetChoice;
  kind: PetKind;
  pet3d: boolean;
  accent: string;
  layout: PetLayout;
  mood: PetMood;
  band: Band; // the companion carries the class `u-${band}`
  burst: boolean; // sparks round a pixel pet
  reward: number;
  crackle: boolean;
  ringMic: 'here' | 'panel';

  // the day
  data: PageData;
  now: number;
  openCount: number;
  doneToday: number;
  next: CalendarEvent | null; // the next meeting, hidden series left out
  nextMinutes: number | null;
  meetingNear: boolean; // 30 minutes away or less
  inbox: InboxItem[];
  inboxBusy: boolean;
  full: boolean; // today has no room
  cap: number;
  reviewLeft: number; // tasks that the morning review still asks about; 0 = not waiting
  leftFrom: string; // when they were left: "de ontem"
  focus: FocusBlock | null;

  // what the balloons say
  tour: number; // step from 0; -1 = no tour
  leader: BalloonLeader;
  update: { version: string; installing: boolean } | null; // null when there is none or it was put off
  health: HealthIssue | null;
  nudge: FocusDriftNudge | null;

  // the panel
  open: boolean;
  speech: Speech; // somebody may speak to the pet itself

  // callbacks
  go: Routes; // open, close, toggle, show(view), showArea(area), listen(), returnWords(text)
  say: Toast['offerNotice'];
  adopt(fresh: PageData): void;
  refresh(): Promise<PageData | null>;
  openMeeting(meeting: CalendarEvent): Promise<boolean>;
  toggleFocus(): void;
  decideInbox(id: string, decision: InboxDecision): Promise<unknown>;
  answerNudge(choice: 'return' | 'work' | 'break'): void;
  setTour(step: number): void;
  endTour(how: 'done' | 'skipped'): void;
  installUpdate(): void;
  putOffUpdate(): void;
  dismissHealth(): void;
}
