/** The page of what's new. */
import { pageLang } from '../language.ts';
import { timeline } from '../releases.ts';
import { placeStars, writeYear } from './furniture.ts';
import type {} from './page-globals.ts';

placeStars();
writeYear();
document.getElementById('timeline')!.innerHTML = timeline(globalThis.PEVANTO_RELEASES, pageLang());
