import type { HourBand } from '../sky.ts';

export interface Day {
  mood: string;
  cheer: boolean; // a task was just done
  alert: boolean; // a meeting is near
  night: boolean;
  hour: HourBand;
  done: number;
  open: number;
}

/** Late at night, or at the end of an evening that leaves much open. */
export const isTired = ({ night, hour, done, open }: Day) => night || (hour === 'night' && open >= 4 && done <= 1);

/** What the ringed pet's face says, the most pressing first; nothing undone ever makes it frown. */
export function zalmirFace(day: Day): 'focus' | 'happy' | 'surprise' | 'tired' | 'neutral' {
  const { mood, cheer, alert, done } = day;
  if (mood === 'focus') return 'focus';
  if (cheer || mood === 'happy') return 'happy';
  if (alert) return 'surprise';
  if (isTired(day)) return 'tired';
  return done >= 3 ? 'happy' : 'neutral';
}
