/** The page of what's new. */

import { placeStars, writeYear } from '../furniture.ts';
import { pageLang } from '../language.ts';
import type {} from '../page-globals.ts';
import { timeline } from '../releases.ts';

placeStars();
writeYear();
// The releases come from a global, which has to be set before this line runs.
document.getElementById('timeline')!.innerHTML = timeline(globalThis.PEVANTO_RELEASES, pageLang());
