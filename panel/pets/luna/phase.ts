/** The Moon's phase by the date alone: 0 new, 0.25 first quarter, 0.5 full, 0.75 last quarter. */

const SYNODIC_DAYS = 29.530588853;
const REFERENCE_NEW_MOON = Date.UTC(2000, 0, 6, 18, 14);
const DAY = 86_400_000;

export function phaseFraction(date: Date | number = Date.now()): number {
  const phase = (((Number(date) - REFERENCE_NEW_MOON) / DAY) % SYNODIC_DAYS) / SYNODIC_DAYS;
  return phase < 0 ? phase + 1 : phase;
}

/** An eighth of the way each; from one new moon to the next. */
const PHASE_NAMES = [
  'Lua nova',
  'Crescente',
  'Quarto crescente',
  'Gibosa crescente',
  'Lua cheia',
  'Gibosa minguante',
  'Quarto minguante',
  'Minguante',
  'Lua nova',
];
/** To be shown through `tr`. */
export const phaseName = (phase: number): string => PHASE_NAMES[Math.ceil(phase * 8 - 0.5)] ?? PHASE_NAMES[0]!;
