/** What the demo's buttons and its story may do with the small desktop. */
import type { Say } from '../language.ts';
import type { PetKind, SitePetHandle } from '../pets/site-pet.ts';
import type { DemoDay } from './day.ts';

export type Tab = 'hoje' | 'despejar' | 'revisar';

export interface Demo {
  t: Say;
  el(id: string): HTMLElement;
  pet: SitePetHandle | undefined;
  day: DemoDay;
  activePet: PetKind;
  readonly petName: string;
  playing: boolean; // the story

  /** The text where the ringed pet shows, else nothing. */
  ring(text: string): string;
  /** What the last click did; the step line belongs to the story while it plays. */
  cap(text: string): void;
  /** A line of the story, and the dot that it belongs to. */
  say(text: string, step?: number): void;

  goto(tab: Tab): void;
  setPanel(open: boolean): void;
  /** The possible delivery waits in Review, with its badge. */
  setEntrega(waits: boolean): void;
  updateBubble(): void;
  placeBalloons(): void;
  /** The example day, as the page was loaded. */
  resetDemo(): void;
}
