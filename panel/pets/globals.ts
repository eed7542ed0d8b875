/** What the pets' own scripts leave on the page; each is missing where its script didn't load. */
import type { ZalmirGL as LiveZalmir } from './3d/zalmir-gl.ts';
import type { PhotoSet } from './3d/zalmir3d.ts';
import type { LunaGL as LiveLuna } from './luna/luna-gl.ts';
import type { LunaMapa } from './luna/luna-mapa.ts';
import type { LunaSet } from './luna/luna3d.ts';
import type { LUNA64 as Luna64 } from './luna/luna64.ts';
import type { ZALMIR64 as Zalmir64 } from './pixel/zalmir64.ts';

declare global {
  var ZALMIR64: typeof Zalmir64 | undefined;
  var LUNA64: typeof Luna64 | undefined;
  var LUNA_MAPA: LunaMapa | undefined;
  var ZALMIR3D: PhotoSet | undefined;
  var ZalmirGL: typeof LiveZalmir | undefined;
  var LUNA3D: LunaSet | undefined;
  var LunaGL: typeof LiveLuna | undefined;
}
