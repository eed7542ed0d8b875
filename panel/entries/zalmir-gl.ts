/** The live renderer of the ringed pet, for the page, the site and its card. */
import { ZalmirGL } from '../pets/3d/zalmir-gl.ts';

globalThis.ZalmirGL = ZalmirGL;
