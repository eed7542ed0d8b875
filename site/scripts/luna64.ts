/** Luna in pixels, for visitors whose browser can't draw her live. */
import type {} from '../../panel/pets/globals.ts';
import { createLuna64 } from '../../panel/pets/luna/luna64.ts';
import { flatMoon } from '../pets/flat-moon.ts';

const luna = createLuna64(flatMoon());
globalThis.LUNA64 = { ...luna, renderBody: (canvas, phase, expression) => luna.renderBody(canvas, phase, expression) };
