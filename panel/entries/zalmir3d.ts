/*
 * Puts the imported `ZALMIR3D` on `globalThis` when the script runs.
 */
import { ZALMIR3D } from '../pets/3d/zalmir3d.ts';

globalThis.ZALMIR3D = ZALMIR3D;
