/** The distraction warning's question and its answers. */

/** The distraction warning's question. It counts the open tasks and never names one. */
export interface FocusDriftNudge {
  kind: 'focus-drift';
  site: string;
  label: string;
  minutes: number;
  open: number;
}
export type FocusChoice = 'work' | 'break' | 'return' | 'ignored';
