/** The same two meetings in every scripted run; a measured pet has none on its clock. */
import type { CalendarEvent } from '../bridge/records/calendars.ts';
import { MINUTE } from '../time/durations.ts';
import { shotSwitches } from './switches.ts';

export function shotMeetings(args: string[], now = Date.now()): CalendarEvent[] {
  if (shotSwitches(args).view === 'perf') return [];
  return [
    { uid: 'shot-standup', summary: 'Standup', start: now + 12 * MINUTE, joinUrl: 'https://meet.google.com/abc-defg-hij' },
    { uid: 'shot-review', summary: 'Client review', start: now + 26 * 60 * MINUTE },
  ];
}
