import { type Day, isTired } from '../3d/zalmir-face.ts';

type LunaFace = 'focus' | 'yay' | 'joy' | 'happy' | 'shout' | 'sleepy' | 'neutral';
/** `joy`: the whole day was just done. `turn`: the photo pose that faces the cursor, which wears the neutral face. */
type LunaDay = Day & { joy: boolean; turn: string };

/** What the Moon's face says, the most pressing first; she never blinks. */
export function lunaFace(day: LunaDay): LunaFace | '' {
  const { mood, cheer, joy, turn, alert, done } = day;
  if (mood === 'focus') return 'focus';
  if (cheer) return 'yay';
  if (joy) return 'joy';
  if (turn) return '';
  if (mood === 'happy') return 'happy';
  if (alert) return 'shout';
  if (isTired(day)) return 'sleepy';
  return done >= 3 ? 'joy' : 'neutral';
}
