import type { Day } from '../3d/zalmir-face.ts';

export type LunaFace = 'focus' | 'yay' | 'joy' | 'happy' | 'shout' | 'sleepy' | 'neutral';
/** `joy`: the whole day was just done. `turn`: the photo pose that faces the cursor, which wears the neutral face. */
export type LunaDay = Day & { joy: boolean; turn: string };

/** What the Moon's face says, the most pressing first; she never blinks. */
export function lunaFace({ mood, cheer, joy, turn, alert, night, hour, done, open }: LunaDay): LunaFace | '' {
  if (mood === 'focus') return 'focus';
  if (cheer) return 'yay';
  if (joy) return 'joy';
  if (turn) return '';
  if (mood === 'happy') return 'happy';
  if (alert) return 'shout';
  if (night || (hour === 'night' && open >= 4 && done <= 1)) return 'sleepy';
  return done >= 3 ? 'joy' : 'neutral';
}
