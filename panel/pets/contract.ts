/** What every pet is given and how it reads it, whichever companion and look is on the desktop. */

export type PetKind = 'pevanto' | 'pevanto3d' | 'luna' | 'luna3d';
export type PetMood = 'calm' | 'wide' | 'happy' | 'focus';

/** Where the cursor is, in steps: x −6..6 toward its side, up −1 (below the pet) to 3. */
export interface CursorLook {
  x: number;
  up: number;
}
/** One mouse-wheel play gesture; each new record starts one reaction, a positive turn rocks clockwise. */
export interface PlayPulse {
  turn: number;
}
export interface PetProps {
  mood: PetMood;
  px?: number; // the pet's square box is px × 15 px
  kind?: PetKind;
  done?: number;
  total?: number;
  look?: CursorLook | null;
  alert?: boolean; // a meeting starts within 5 minutes
  playPulse?: PlayPulse | null;
}

/** The look of the pixel drawings: half degrees, and whole pixels by which the face slides. */
export interface PetLook {
  yaw: number;
  pitch: number;
  fx: number;
  fy: number;
}

/** The detail of the page event "z64done", sent when a task is completed. */
export interface TaskDoneDetail {
  count?: number;
  reward?: number; // 0 to 10; absent means full strength
  dayDone?: boolean;
}
/** The detail of the page event "pet-test", by which the program's own checks hold a pet in one state. */
export interface PetTestState {
  mood?: string;
  phase?: number;
  night?: boolean;
}

declare global {
  interface WindowEventMap {
    z64done: CustomEvent<TaskDoneDetail | null>;
    'pet-test': CustomEvent<PetTestState | null>;
  }
}

export const clamp = (value: number, low: number, high: number) => Math.min(high, Math.max(low, value));
const number = (value: unknown) => Number(value) || 0;

/** The ring's lights: one for each open task, and "Hoje" holds six at most. */
export const z64Open = (done?: number, total?: number) => clamp(number(total) - number(done), 0, 6);

/** How strongly a pet answers a completed task (0 to 1), and whether it closed the day. */
export function doneDetail(event: { detail?: TaskDoneDetail | null }): { a: number; dayDone: boolean } {
  const { reward, dayDone } = event.detail ?? {};
  const strength = Number(reward ?? Number.NaN);
  return { a: Number.isFinite(strength) ? clamp(strength / 10, 0, 1) : 1, dayDone: Boolean(dayDone) };
}

const FACE_RADIUS = 20; // px on the 96 px drawing: the sliding face never leaves the disc
const halfDegree = (angle: number) => Math.round(angle * 2) / 2 + 0;
const slide = (angle: number) => FACE_RADIUS * Math.sin((angle * Math.PI) / 180);

export function lookAt(yaw: number, pitch: number): PetLook {
  const turn = halfDegree(yaw);
  const lean = halfDegree(pitch);
  return { yaw: turn, pitch: lean, fx: Math.round(slide(turn)) + 0, fy: Math.round(-slide(lean)) + 0 };
}

/** Where a pixel pet looks; one that must face front is `still`. */
export function pixelLook(look: CursorLook | null | undefined, still: boolean): PetLook {
  if (still || !look) return lookAt(0, 0);
  const up = number(look.up);
  return lookAt(3 * clamp(number(look.x), -6, 6), up > 0 ? 5 * Math.min(3, up) : up < 0 ? -6 : 0);
}
