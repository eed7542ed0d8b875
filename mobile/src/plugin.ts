/** The way to the Android part. A page outside the app finds what plays it in `PEVANTO_SUBSTITUTO`. */
import { registerPlugin } from '@capacitor/core';
import type { NativePart } from './native.ts';

const outside = globalThis as { PEVANTO_SUBSTITUTO?: NativePart };
/** Never returned from an async function: it answers to any name, "then" included. */
export const Pevanto = registerPlugin<NativePart>('Pevanto', { web: () => outside.PEVANTO_SUBSTITUTO });
