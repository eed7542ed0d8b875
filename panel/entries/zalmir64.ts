import { ZALMIR64 as renderer } from '../pets/pixel/zalmir64.ts';

declare global {
  var ZALMIR64: typeof renderer | undefined;
}
globalThis.ZALMIR64 = renderer;
