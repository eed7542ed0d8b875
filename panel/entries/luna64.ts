/*
 * Puts the imported `LUNA64` on `globalThis` when the script runs.
 */
import type {} from '../pets/globals.ts';
import { LUNA64 } from '../pets/luna/luna64.ts';

globalThis.LUNA64 = LUNA64;
