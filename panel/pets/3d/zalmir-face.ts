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

/** What the ringed pet's face says, the most pressing first; nothing undone ever makes it frown. */
export function zalmirFace({ mood, cheer, alert, night, hour, done, open }: Day): 'focus' | 'happy' | 'surprise' | 'tired' | 'neutral' {
  if (mood === 'focus') return 'focus';
  if (cheer || mood === 'happy') return 'happy';
  if (alert) return 'surprise';
  const longEvening = hour === 'night' && open >= 4 && done <= 1;
  if (night || longEvening) return 'tired';
  return done >= 3 ? 'happy' : 'neutral';
}
