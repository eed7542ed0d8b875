/*
 * Puts the imported `ZALMIR64` on `globalThis` when the script runs.
 */
import type {} from '../pets/globals.ts';
import { ZALMIR64 } from '../pets/pixel/zalmir64.ts';

globalThis.ZALMIR64 = ZALMIR64;
