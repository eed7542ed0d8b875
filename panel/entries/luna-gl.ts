/** The live renderer of the Moon, for the page and the site. */
import type {} from '../pets/globals.ts';
import { LunaGL } from '../pets/luna/luna-gl.ts';

globalThis.LunaGL = LunaGL;
