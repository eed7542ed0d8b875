/** What the pets' own scripts leave on the page; each is missing where its script didn't load. */
import type { ZALMIR64 as Zalmir64 } from './pixel/zalmir64.ts';

declare global {
  var ZALMIR64: typeof Zalmir64 | undefined;
  var LUNA64: { phaseFraction(date?: Date): number; composePNG(phase: number): string } | undefined;
  var ZALMIR3D: object | undefined;
  var LUNA3D: object | undefined;
}
