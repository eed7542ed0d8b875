/** The English table: one file an area of the program, joined here. */
import { ajustes } from './english/ajustes.ts';
import { calendars } from './english/calendars.ts';
import { cloud } from './english/cloud.ts';
import { companion } from './english/companion.ts';
import { desktop } from './english/desktop.ts';
import { despejar } from './english/despejar.ts';
import { health } from './english/health.ts';
import { hoje } from './english/hoje.ts';
import { moon } from './english/moon.ts';
import { page } from './english/page.ts';
import { phone } from './english/phone.ts';
import { radar } from './english/radar.ts';
import { requests } from './english/requests.ts';
import { revisar } from './english/revisar.ts';
import { stored } from './english/stored.ts';
import { voice } from './english/voice.ts';

/**
 * The order of the spreads counts: a key that stands in two areas takes the text of the later one,
 * without any error. A key in both `stored` and `phone`, for instance, ends with the text from
 * `phone`, so moving a line can change what is shown.
 */
export const EN: Record<string, string> = {
  ...stored,
  ...cloud,
  ...calendars,
  ...voice,
  ...page,
  ...hoje,
  ...requests,
  ...health,
  ...moon,
  ...companion,
  ...desktop,
  ...despejar,
  ...revisar,
  ...ajustes,
  ...radar,
  ...phone,
};
