/*
 * Builds the Moon's map once at load and shares it globally.
 */
import type {} from '../pets/globals.ts';
import { createLunaMapa } from '../pets/luna/luna-mapa.ts';

globalThis.LUNA_MAPA = createLunaMapa();
