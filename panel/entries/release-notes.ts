/*
 * Puts the imported release notes on `globalThis` under the same name.
 */
import { PEVANTO_RELEASES } from '../release-notes.ts';

Object.assign(globalThis, { PEVANTO_RELEASES });
