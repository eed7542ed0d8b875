/** What the pets' own scripts leave on the page; each is missing where its script didn't load. */
import type { ZalmirGL as LiveZalmir } from './3d/zalmir-gl.ts';
import type { PhotoSet } from './3d/zalmir3d.ts';
import type { ZALMIR64 as Zalmir64 } from './pixel/zalmir64.ts';

declare global {
  var ZALMIR64: typeof Zalmir64 | undefined;
  var LUNA64: { phaseFraction(date?: Date): number; composePNG(phase: number): string } | undefined;
  var ZALMIR3D: PhotoSet | undefined;
  var ZalmirGL: typeof LiveZalmir | undefined;
  var LUNA3D: object | undefined;
}
