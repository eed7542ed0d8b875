/*
 * Puts the imported `LUNA3D` on `globalThis` when the script runs.
 */
import type {} from '../pets/globals.ts';
import { LUNA3D } from '../pets/luna/luna3d.ts';

globalThis.LUNA3D = LUNA3D;
