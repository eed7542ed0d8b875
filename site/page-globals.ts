/** What the site's scripts leave on the page for one another; each is missing where its script didn't run. */
import type { ReleaseEntry } from '../panel/release-notes.ts';
import type { mount } from './pets/site-pet.ts';

declare global {
  var SitePets: { mount: typeof mount } | undefined;
  var PEVANTO_RELEASES: Readonly<Record<string, ReleaseEntry>> | undefined;
  /** Adds to a count of this visit. */
  var pevantoConta: ((name: string, n?: number) => void) | undefined;
  /** How far the demo got. */
  var pevantoPasso: ((step: number) => void) | undefined;
}
